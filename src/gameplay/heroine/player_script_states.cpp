// What the heroine does frame by frame while others control her: turns, walks, climbs, struggles, poses.
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/models/gfx.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Per tick, with 4096 to a full turn: about 5.6 degrees, so half a turn takes 32 ticks.
constexpr s32 SCRIPTED_TURN_STEP = 64;
// A square, not a circle: 104 off in both x and z still counts as arrived, about 147 away. Height
// isn't compared.
constexpr s32 ARRIVAL_DISTANCE = 104; // on each axis
constexpr u16 PAD_FACE_AND_DIRECTIONS = 0xF0F0;

// The unarmed walk is for when equipmentTasks[1] is empty.
s32 _walkClip(const GameActor& actor) {
    return actor.equipmentTasks[1] ? PLAYER_ANIMATION_WALK : PLAYER_ANIMATION_UNARMED_WALK;
}

/// She waits in `clip` for what comes next.
void _endMotion(GameActor& actor, Task* task, s32 clip) {
    // The motion is over for the script that polls it, but her mode stays scripted and collision
    // isn't switched on again: both wait for playerActorEndScripted().
    actor.scriptedMotionPending = 0;
    actor.state = PLAYER_ACTOR_SCRIPTED_ANIMATION_STATE;
    actor.movementSign = 0;
    playerActorPlayChildSlotsWithBlend(task, clip, 0, 5);
}

/// Turns her a frame's step nearer; gives what was left before.
s16 _turnToward(GameActor& actor, s32 yaw) {
    // A rest of 100 turns her 64 and gives 100, the next tick turns the last 36 and gives 36, and
    // the one after gives 0. So a 0 means that she already faced the yaw before this tick.
    const s16 rest = playerActorShortestTurn(actor.rotation.vy, static_cast<s16>(yaw));
    const s32 step = std::clamp<s32>(rest, -SCRIPTED_TURN_STEP, SCRIPTED_TURN_STEP);
    actor.rotation.vy = static_cast<s16>((actor.rotation.vy + step) & YAW_MASK);
    return rest;
}

// --- To a point

enum MovePhase : u16 { MOVE_TURN_BEGINS, MOVE_TURNS, MOVE_GOES };

// Arrival is tested before the step, so she doesn't move on the tick that ends the motion. An
// actionValue of 0 means that no arrival clip was asked for.
void _goToDestination(GameActor& actor, Task* task) {
    const s32* const place = playerActorRoot(task).coord.t;
    const bool isThere = std::abs(place[0] - actor.destination.vx) <= ARRIVAL_DISTANCE &&
                         std::abs(place[2] - actor.destination.vz) <= ARRIVAL_DISTANCE;
    if (isThere) {
        _endMotion(actor, task, actor.actionValue ? actor.actionValue : s32{PLAYER_ANIMATION_IDLE});
        return;
    }
    actor.movementSign = 1;
    playerActorStepMovement(task);
    if (actor.movementMode < GAME_ACTOR_MOVEMENT_COMPANION_WALK) { // paws sound otherwise
        playerActorPlayFootstepCue(task);
    }
}

// --- Stairs

enum ClimbPhase : u16 { CLIMB_BEGINS, CLIMB_UP, CLIMB_ARRIVES, CLIMB_DOWN };

// 33.75 degrees; positive leads up, negative down.
constexpr s32 STAIRS_PITCH = 384;
// A frame's way is 4096 / divisor along the stairs; the last step leads to level ground.
constexpr s32 DIVISOR_UP = 110, DIVISOR_DOWN = 100, DIVISOR_LAST_UP = 180, DIVISOR_LAST_DOWN = 58;

/// Along where she faces, or up or down from there.
VECTOR3 _wayAhead(const Task* task, s32 pitch, s32 divisor) {
    // Pitches a copy, so she herself stays upright on the stairs. The normalised axis has a length
    // of 4096: on level ground, facing along z, a divisor of 180 gives 4096 / 180 = 22 a frame,
    // cut to whole units.
    MATRIX facing = playerActorRoot(task).coord;
    gfxRotMatrixX(&facing, pitch, 0);
    SVECTOR ahead;
    gfxReadMatrixZAxis(&facing, &ahead);
    VectorNormalSS(&ahead, &ahead);
    return {ahead.vx / divisor, ahead.vy / divisor, ahead.vz / divisor};
}

/// One frame of a step's way; false when she stands.
bool _takeClimbFrame(GameActor& actor, Task* task) {
    // The last frame of a step still moves her and gives true with stateTimer at 0; false comes
    // one call later. _climbUp() needs that difference to count each step once.
    if (actor.stateTimer <= 0) {
        return false;
    }
    actor.stateTimer--;
    GfxCoord& root = playerActorRoot(task);
    moveBy(root.coord, actor.velocity);
    root.composeStamp = 0;
    return true;
}

void _beginClimb(GameActor& actor, Task* task) {
    if (actor.jumpVariant) {
        // Down, she moves from the first frame on; up, the timer of 0 keeps her in place until the
        // first footstep.
        actor.statePhase = CLIMB_DOWN;
        actor.stateTimer = 5;
        actor.velocity = _wayAhead(task, -STAIRS_PITCH, DIVISOR_DOWN);
    } else {
        actor.statePhase = CLIMB_UP;
        actor.stateTimer = 0;
        // Odd or even is noted now, because jumpSteps is counted down on the way, and the
        // finishing clip depends on which foot comes last.
        actor.actionValue = actor.scriptMotion.jumpSteps & 1;
        actor.velocity = _wayAhead(task, STAIRS_PITCH, DIVISOR_UP);
    }
}

void _climbUp(GameActor& actor, Task* task) {
    s32 sound;
    // Each footstep starts the way of one step, and the step is counted when that way ends. Three
    // steps take 10, 10 and 11 frames, then 8 level ones in the next phase. The sound isn't used
    // here; only that a foot came down.
    if (playerActorTakeFootstep(task, &sound)) {
        actor.stateTimer = actor.scriptMotion.jumpSteps == 1 ? 11 : 10;
    } else if (_takeClimbFrame(actor, task) && actor.stateTimer == 0 && --actor.scriptMotion.jumpSteps <= 0) {
        actor.stateTimer = 8;
        actor.statePhase = CLIMB_ARRIVES;
        actor.velocity = _wayAhead(task, 0, DIVISOR_LAST_UP);
        playerActorPlayChildSlotsWithBlend(task,
                                           actor.actionValue ? PLAYER_ANIMATION_STAIR_ASCENT_FINISH_ODD
                                                             : PLAYER_ANIMATION_STAIR_ASCENT_FINISH_EVEN,
                                           0, 3);
    }
}

// The end of the clip ends the climb, not the timer: after her 8 frames she stands while the clip
// plays out.
void _arriveUpstairs(GameActor& actor, Task* task) {
    playerActorPlayFootstepCue(task);
    _takeClimbFrame(actor, task);
    if (!playerActorIsAnimationPlaying(task, 0, 0, 0)) {
        _endMotion(actor, task, PLAYER_ANIMATION_IDLE);
    }
}

void _climbDown(GameActor& actor, Task* task) {
    s16& steps = actor.scriptMotion.jumpSteps;
    s32 sound;
    // Here a step is counted when the foot comes down, not when its way ends. Two steps give 5
    // frames from _beginClimb(), then 9, then 5, and she stops when that last way is done.
    if (playerActorTakeFootstep(task, &sound) && steps > 0) {
        if (steps == 1) {
            // On the last step only x and z change to the level pace; vy keeps the slope, so she
            // still comes down to the floor.
            const VECTOR3 level = _wayAhead(task, 0, DIVISOR_LAST_DOWN);
            actor.velocity.vx = level.vx;
            actor.velocity.vz = level.vz;
        }
        actor.stateTimer = steps == 1 ? 5 : 9;
        // Between two steps the timer may run out first; she then waits for the next footstep, as
        // long as steps are left.
        steps--;
    } else if (!_takeClimbFrame(actor, task) && steps <= 0) {
        _endMotion(actor, task, PLAYER_ANIMATION_IDLE);
    }
}

// statePhase indexes this directly, so the order must stay that of ClimbPhase.
constexpr void (*_gClimbPhases[])(GameActor&, Task*) = {_beginClimb, _climbUp, _arriveUpstairs, _climbDown};

} // namespace

// Ticks the slots one by one instead of through playerActorTickChildSlots(), from slot 1 on.
void playerActorScriptedState0(Task* task) {
    GameActor& actor = *gameActorOf(task);
    for (s32 slot = 1; slot < actor.animationSlotCount; slot++) {
        animationTickPlayerSlot(&actor.animationContext, &actor.animationSlots[slot]);
    }
    playerActorPlayFootstepCue(task);
}

// Has no end of its own: motions that are done wait here until another message comes.
void playerActorTickScriptedAnimation(Task* task) {
    playerActorTickChildSlots(task);
    playerActorPlayFootstepCue(task);
}

void _playerActorScriptedState9(Task* task) {
    playerActorTickChildSlots(task);
}

void playerActorMode2State2(Task* task) {
    playerActorTickChildSlots(task);
    GameActor& actor = *gameActorOf(task);
    if (std::abs(_turnToward(actor, actor.scriptMotion.targetYaw)) <= SCRIPTED_TURN_STEP) {
        // With 64 or less to go, _turnToward() has already made the whole turn; this stores the
        // yaw just as it was asked for, without the mask.
        actor.rotation.vy = actor.scriptMotion.targetYaw;
        _endMotion(actor, task, PLAYER_ANIMATION_IDLE);
    }
}

// Turns in place first, even when she is close enough already, then goes. The yaw to the point is
// worked out anew on each tick, so she also corrects her course while walking.
void playerActorTickMoveTo(Task* task, GameActorMovement pace, s32 clip) {
    playerActorTickChildSlots(task);
    GameActor& actor = *gameActorOf(task);
    VECTOR3 delta;
    playerActorGetPointDelta(&playerActorRoot(task), &actor.destination, &delta);
    actor.scriptMotion.targetYaw = static_cast<s16>(ratan2(delta.vx, delta.vz));
    const s16 turn = _turnToward(actor, actor.scriptMotion.targetYaw);
    if (actor.statePhase == MOVE_GOES) {
        _goToDestination(actor, task);
        return;
    }
    if (actor.statePhase == MOVE_TURN_BEGINS) {
        actor.statePhase = MOVE_TURNS;
        // A turn that one step covers gets no turning clip, which would only flash up.
        if (std::abs(turn) > SCRIPTED_TURN_STEP) {
            playerActorPlayChildSlots(task,
                                      turn < 0 ? PLAYER_ANIMATION_TURN_LEFT : PLAYER_ANIMATION_TURN_RIGHT);
        }
    }
    // Waits until nothing was left before this tick, so she sets off squarely facing the point, a
    // tick later. The clip of the request comes before the usual one.
    if (turn == 0) {
        actor.movementMode = pace;
        actor.statePhase = MOVE_GOES;
        playerActorPlayChildSlotsWithBlend(task, actor.actionArgument ? actor.actionArgument : clip, 0, 5);
    }
}

void playerActorTickScriptedMoveTo(Task* task) {
    playerActorTickMoveTo(task, GAME_ACTOR_MOVEMENT_WALK, _walkClip(*gameActorOf(task)));
}

// Differs from the walk only in pace and usual clip.
void _playerActorTickScriptedRunTo(Task* task) {
    playerActorTickMoveTo(task, GAME_ACTOR_MOVEMENT_RUN, PLAYER_ANIMATION_RUN);
}

void _playerActorTickScriptedWalkSteps(Task* task) {
    playerActorTickChildSlots(task);
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == 0) {
        actor.statePhase = 1;
        actor.movementMode = GAME_ACTOR_MOVEMENT_WALK;
        playerActorPlayChildSlots(task, _walkClip(actor));
    }
    // A step counts on silent ground, too.
    s32 sound;
    // On the tick of a footstep she is counted, not moved. With a count of 3, the third footstep
    // ends the walk.
    if (!playerActorTakeFootstep(task, &sound)) {
        actor.movementSign = 1;
        playerActorStepMovement(task);
    } else if (--actor.actionValue <= 0) {
        _endMotion(actor, task, PLAYER_ANIMATION_IDLE);
    }
}

void _playerActorTickScriptedStairClimb(Task* task) {
    playerActorTickChildSlots(task);
    GameActor& actor = *gameActorOf(task);
    // A phase changed in this call gets its first frame on the next tick.
    _gClimbPhases[actor.statePhase](actor, task);
}

void playerActorMode2State6(Task* task) {
    playerActorTickChildSlots(task);
    GameActor& actor = *gameActorOf(task);
    if (actor.actionValue < actor.stateTimer) {
        // A tick adds one at most, however many buttons go down together, and holding them adds
        // nothing. A count of 0 frees her at the first tick.
        actor.actionValue += (actor.padPressed & PAD_FACE_AND_DIRECTIONS) != 0;
    }
    if (actor.actionValue < actor.stateTimer) {
        return;
    }
    // Renewed on each tick while she stays in this state, so the recovery starts to run down only
    // after she has left it.
    actor.recoveryTicks = PLAYER_ACTOR_HIT_RECOVERY_TICKS;
    // The release goes out once. She doesn't leave the state herself; whoever holds her gives her
    // back by message.
    if (actor.statePhase == 0) {
        actor.statePhase = 1;
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_BROADCAST_TO_ACTORS, 0,
                            ACTOR_MESSAGE_RELEASE_HOLD);
    }
}

void _playerActorTickScriptedPresentation(Task* task) {
    playerActorTickChildSlots(task);
    GameActor& actor = *gameActorOf(task);
    // The clip starts once and the state then stays, until a message takes her out of it.
    if (actor.statePhase == 0) {
        actor.statePhase = 1;
        playerActorPlayChildSlots(task, actor.stateTimer ? PLAYER_ANIMATION_EXAMINE_EXIT
                                                         : PLAYER_ANIMATION_EXAMINE_ENTER);
    }
    // Contact damage is looked for in this state and in item use; the other ticks here leave it
    // out.
    playerActorCheckContactDamage(task);
}

void _playerActorTickScriptedItemUse(Task* task) {
    playerActorTickChildSlots(task);
    GameActor& actor = *gameActorOf(task);
    // Which part is the hand depends on the character; the same number picks its animation slot
    // below.
    const s32 hand = gPlayerActorAttachmentParentParts[gMcSaveData[0].state.characterId][1];
    if (actor.statePhase == 0) {
        actor.statePhase = 1;
        playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_ITEM_USE, 0, 6);
    } else if (playerActorCurrentRecord(actor) && !playerActorIsSlotAdvancingLinearly(task, hand, 0, 0)) {
        _playerActorEnterAimLocomotion(task, 4);
    }
    playerActorCheckContactDamage(task);
}
