// The heroine walks: by her own directions on the pad, as fast as her clips carry her.
#include "gameplay/heroine/player_motion.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_actor_states.h"
#include "gameplay/heroine/player_target.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "vantic/libgte.h"

#include <cstdlib>
#include <initializer_list>

namespace {

/// A frame's way is 4096 / divisor; by GameActorMovement.
constexpr s32 _gPlayerActorMovementSpeedDivisors[] = {0, 112, 170, 50, 128, 248, 48, 170};
/// By PlayerActorTurnRate.
constexpr s16 _gPlayerActorBodyTurnRates[] = {0, 64, 40, 88};

// Tells whether a direction is held at all; _walkOrStand() counts idle time only while none is.
constexpr u16 PAD_DIRECTIONS = PAD_UP | PAD_RIGHT | PAD_DOWN | PAD_LEFT;
constexpr s16 IDLE_TICKS_MAX = 32767, HEALTH_IDLE_TICKS = 300;
constexpr s32 PART_DECAY = 32;

// --- Locomotion

bool _runs(const GameActor& actor) {
    const bool isRunOption = gMcSaveData[0].state.moveMode == MEMORY_CARD_OPTION_MOVEMENT_RUN;
    // The run button turns the option round: with the option on run she runs until cross is held,
    // otherwise she runs while it is held. The restriction outweighs both.
    return !actor.restrictRunAndAim && ((actor.padHeld & PAD_CROSS) != 0) != isRunOption;
}

/// Gives the clip.
s32 _chooseStanding(GameActor& actor) {
    // Choosing also writes the movement mode and the turn rate, so the clip it gives should be
    // played. Standing she turns by 88 a frame, against 64 while she moves.
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_STANDING;
    return actor.turnSign > 0   ? PLAYER_ANIMATION_TURN_RIGHT
           : actor.turnSign < 0 ? PLAYER_ANIMATION_TURN_LEFT
                                : PLAYER_ANIMATION_IDLE;
}

s32 _chooseMovement(GameActor& actor) {
    if (actor.movementSign == 0) {
        return _chooseStanding(actor);
    }
    actor.turnRateIndex = PLAYER_ACTOR_TURN_MOVING;
    // Tested before the run button, so she walks backward at one pace whatever is held.
    if (actor.movementSign < 0) {
        actor.movementMode = GAME_ACTOR_MOVEMENT_BACKWARD_WALK;
        return PLAYER_ANIMATION_BACKWARD_WALK;
    }
    if (_runs(actor)) {
        actor.movementMode = GAME_ACTOR_MOVEMENT_RUN;
        return PLAYER_ANIMATION_RUN;
    }
    actor.movementMode = GAME_ACTOR_MOVEMENT_WALK;
    // Only the forward walk has a clip for empty hands; running and walking backward look the same
    // with or without equipment.
    return actor.equipmentTasks[1] ? PLAYER_ANIMATION_WALK : PLAYER_ANIMATION_UNARMED_WALK;
}

/// How she stands after a while tells how she is.
void _idle(GameActor& actor, Task* task) {
    // The clip starts on the one tick where the count reaches 300, not on each later one. The
    // count then stops at 32767, so it can't wrap round and reach 300 a second time.
    if (actor.idleTicks == IDLE_TICKS_MAX || ++actor.idleTicks != HEALTH_IDLE_TICKS) {
        return;
    }
    // With 100 points at most, 51 and above is high, 26 to 50 is middle, and 25 or less is low.
    const s32 hp = gPlayerStatus.hp, hpMax = gPlayerStatus.hpMax;
    playerActorPlayChildSlotsWithBlend(task,
                                       hp * 2 > hpMax    ? PLAYER_ANIMATION_HIGH_HEALTH_IDLE
                                       : hp * 4 <= hpMax ? PLAYER_ANIMATION_LOW_HEALTH_IDLE
                                                         : PLAYER_ANIMATION_MID_HEALTH_IDLE,
                                       0, 5);
}

void _walkOrStand(GameActor& actor, Task* task) {
    // A change of the run button matters only on the way forward. Standing or going backward it
    // would restart the same clip for nothing.
    const bool hasChangedPace = actor.movementSign > 0 && actor.runButtonHeld != actor.previousRunButtonHeld;
    if (actor.movementSign != actor.previousMovementSign || hasChangedPace) {
        playerActorEnterLocomotion(task, 0);
    } else if (actor.movementSign == 0 && actor.turnSign != actor.previousTurnSign) {
        // Starting or ending a turn on the spot counts as activity, so the wait for the health
        // pose begins again. The state stays as it is; only the clip, mode and turn rate are
        // chosen anew.
        actor.idleTicks = 0;
        playerActorPlayChildSlotsWithBlend(task, _chooseStanding(actor), 0, 5);
    } else if (!(actor.padHeld & PAD_DIRECTIONS)) {
        _idle(actor, task);
    }
}

// --- The way of a frame

/// Along the forward axis of a rotation; a divisor of 0 is nowhere.
VECTOR3 _wayAlong(const MATRIX& rotation, s32 sign, s32 divisor) {
    SVECTOR forward;
    gfxReadMatrixZAxis(&rotation, &forward);
    // Brings the axis to a length of 4096, which the divisors count on: 4096 / 50 gives 81 whole
    // units a frame. Height is left out, so a tilted frame doesn't lift her.
    VectorNormalSS(&forward, &forward);
    return divisor ? VECTOR3{forward.vx * sign / divisor, 0, forward.vz * sign / divisor} : VECTOR3{};
}

// A change to a frame and the clearing of its composeStamp belong together; the same pair stands
// wherever these functions write a coord.
void _go(GfxCoord& root, const VECTOR3& way) {
    moveBy(root.coord, way);
    root.composeStamp = 0;
}

/// Around what she aims at: ahead, then to the side, a little inwards.
VECTOR3 _circle(const GameActor& actor, GfxCoord& root) {
    constexpr s32 DIVISOR = _gPlayerActorMovementSpeedDivisors[GAME_ACTOR_MOVEMENT_CIRCLE];
    // The step ahead is made here, before the distance is measured, and only the way to the side
    // is given back. The caller makes that second step and keeps it as the velocity.
    _go(root, _wayAlong(root.coord, actor.movementSign, DIVISOR));
    if (!actor.targetNode) {
        return {};
    }
    VECTOR3 target;
    worldTargetGetBodyPosition(actor.targetNode, &target);
    VECTOR3 delta;
    playerActorGetPointDelta(&root, &target, &delta);
    const s32 distance = static_cast<u16>(std::abs(delta.vx) + std::abs(delta.vz));
    // The distance is a divisor below, so standing on the target has to end here.
    if (distance == 0) {
        return {};
    }
    // A copy, because only the direction of the step is turned; her own facing must stay.
    MATRIX sideways = root.coord;
    // An angle a little short of a quarter turn, 1024, and shorter the nearer the target is. At a
    // distance of 1000 it is (2048 - 10) / 2 = 1019, at 100 it is (2048 - 104) / 2 = 972.
    gfxRotMatrixY(&sideways, (2048 - 6553600 / (628 * distance)) / 2, 0);
    return _wayAlong(sideways, actor.turnSign, DIVISOR);
}

// --- The parts that aim

struct PartAim {
    s32 part;
    s16 pitch, yaw, roll;
};

/// On top of the clip, which the slots' tick wrote; a part that never had one stays as it is.
void _bend(const GameActor& actor, const Task* task, const PartAim& aim) {
    GfxCoord& part = task->extra.tmd->coords[aim.part];
    // Cleared before the early return, since the clip may have written the part even when there is
    // nothing to bend.
    part.composeStamp = 0;
    // The rotations are applied to the part in place. On a part that no clip writes anew they
    // would add up frame after frame.
    if (!(aim.pitch || aim.yaw || aim.roll) || actor.animationSlots[aim.part].poseEncoding == 0) {
        return;
    }
    gfxRotMatrixX(&part.coord, aim.pitch, 0);
    gfxRotMatrixY(&part.coord, aim.yaw, 0);
    gfxRotMatrixZ(&part.coord, aim.roll, 0);
    // Three rotations in fixed point leave rounding errors in the axes, which this evens out.
    MatrixNormal(&part.coord, &part.coord);
}

void _relaxAim(GameActor& actor) {
    bool isAtRest = true;
    // The yaw of the aim isn't among these: it doesn't fade here, nor does it hold up the end of
    // the decay.
    for (s16* const angle :
         {&actor.part2Pitch, &actor.part2Roll, &actor.part3Pitch, &actor.part3Roll, &actor.part6Pitch}) {
        // Looks at each angle before it shrinks, so tracking goes off one frame after the last of
        // them has reached 0.
        isAtRest = isAtRest && *angle == 0;
        *angle = static_cast<s16>(playerActorRelax(*angle, *angle / 8, PART_DECAY));
    }
    if (isAtRest) {
        actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_OFF;
    }
}

} // namespace

void playerActorEnterLocomotion(Task* task, s32 resetAnimation) {
    GameActor& actor = *gameActorOf(task);
    actor.state = PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE;
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.statePhase = 0;
    actor.idleTicks = 0;
    // Reads the signs of movement and turning, so a caller who wants her to stand has to clear
    // them first.
    const s32 clip = _chooseMovement(actor);
    if (resetAnimation) {
        playerActorResetChildSlots(task, clip);
    } else {
        playerActorPlayChildSlotsWithBlend(task, clip, 0, 4);
    }
}

void _playerActorNormalState0(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // Asked anew each frame in this state. The wish to aim goes before walking, so a frame that
    // raises the weapon doesn't start a walking clip too.
    if (playerActorWantsToAim(actor)) {
        actor.aimTransitionPending = 1;
        actor.aimControl = GAME_ACTOR_AIM_REQUEST_ENTER;
        playerActorEnterAim(task, 4);
    } else {
        actor.aimControl = GAME_ACTOR_AIM_REQUEST_EXIT;
        _walkOrStand(actor, task);
    }
    // Comes after the choice between walking and aiming, because it saves the state it finds as
    // the one to return to when the cast is over.
    playerActorTryEnterCyAction(task);
    playerActorPlayFootstepCue(task);
}

void playerActorStepMovement(Task* task) {
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    // Circling goes first, as it has its own two steps and doesn't ask for a running clip.
    if (actor.movementMode == GAME_ACTOR_MOVEMENT_CIRCLE) {
        actor.velocity = _circle(actor, root);
    } else if (actor.movementMode != GAME_ACTOR_MOVEMENT_STOPPED && playerActorCurrentRecord(actor)) {
        // The mask keeps the index within the eight divisors.
        actor.velocity = _wayAlong(root.coord, actor.movementSign,
                                   _gPlayerActorMovementSpeedDivisors[actor.movementMode & 7]);
    } else {
        actor.velocity = {};
    }
    _go(root, actor.velocity);
}

void playerActorUpdateFacing(Task* task) {
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    const s32 turn = _gPlayerActorBodyTurnRates[actor.turnRateIndex & 3] * actor.turnSign;
    if (turn) {
        // The mask brings the sum back into one turn, for a turn below 0 as well as for one past
        // the end.
        actor.rotation.vy = static_cast<s16>((actor.rotation.vy + turn) & YAW_MASK);
    }
    // The rotation is built afresh from the angles each frame instead of being turned a bit
    // further, so rounding errors don't pile up.
    RotMatrix(&actor.rotation, &root.coord);
    MatrixNormal(&root.coord, &root.coord);
    root.composeStamp = 0;
    // Before the bending, so the parts already show this frame's smaller angles.
    if (actor.aimTrackingState == GAME_ACTOR_AIM_TRACKING_DECAY) {
        _relaxAim(actor);
    }
    _bend(actor, task, {.part = 2, .pitch = actor.part2Pitch, .roll = actor.part2Roll});
    _bend(actor, task, {.part = 3, .pitch = actor.part3Pitch, .roll = actor.part3Roll});
    _bend(actor, task, {.part = 4, .yaw = actor.aimYaw});
    _bend(actor, task, {.part = 6, .pitch = actor.part6Pitch});
}

// At once, where _relaxAim() takes several frames, and with the yaw. The tracking state is left to
// the caller.
void playerActorClearAimPose(GameActor& actor) {
    actor.part2Pitch = actor.part2Roll = actor.part3Pitch = actor.part3Roll = 0;
    actor.aimYaw = actor.part6Pitch = 0;
}

s16 playerActorShortestTurn(s16 currentAngle, s16 targetAngle) {
    // With a full turn of 4096, from 100 to 4000 is 3900 directly, but -196 the other way, and
    // that is the one given. At exactly half a turn the direct way stays. Only one full turn is
    // added or taken, so both angles should lie within the same turn.
    const s32 direct = targetAngle - currentAngle;
    s32 shortest = direct;
    for (const s32 turn : {direct + FULL_TURN, direct - FULL_TURN}) {
        shortest = std::abs(turn) < std::abs(shortest) ? turn : shortest;
    }
    return static_cast<s16>(shortest);
}

s32 playerActorPlanarLength(s32 x, s32 z) {
    // The squares are added in 32 bits, which holds for differences of up to 32767 on both axes.
    return SquareRoot0(x * x + z * z);
}

s32 playerActorPlanarDistance(const VECTOR3* first, const VECTOR3* second) {
    // Height plays no part: two points above each other are 0 apart.
    return playerActorPlanarLength(first->vx - second->vx, first->vz - second->vz);
}

// Subtracts the frame's own translation and no parent's, so the point has to be in the space of
// the frame's parent. The result isn't turned into the frame's axes.
void playerActorGetPointDelta(const GfxCoord* coord, const VECTOR3* point, VECTOR3* delta) {
    *delta = {point->vx - coord->coord.t[0], point->vy - coord->coord.t[1], point->vz - coord->coord.t[2]};
}

void playerActorSetPendingDisplacement(const VECTOR3* displacement) {
    // Without a heroine the request is dropped. A second call before she moves replaces the first
    // instead of adding to it.
    if (Task* const heroine = gPlayerActorTasks[0]) {
        gameActorOf(heroine)->pendingDisplacement = *displacement;
    }
}
