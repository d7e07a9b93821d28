// Rooms, scripts and creatures take the heroine over, and give her back.
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/heroine_clips.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

namespace {

// A weapon's bank has room for the sets of a scene behind its own.
constexpr s32 RATE_MIN = 1, RATE_MAX = 127;
// Handlers here answer 0 when they have done what was asked and 1 when they left her as she was.
// playerActorMoveBy() and playerActorIsScriptedMotionPending() answer with a fact instead, so a 1
// from them is no refusal.
constexpr s32 REFUSED = 1;

// A message word carries the record's address. Nothing in it tells the type, so sender and handler
// must agree on the record by the message alone.
template <typename Record> const Record* _requestOf(TaskMessageWord word) {
    return reinterpret_cast<const Record*>(word);
}

// Control is taken first, which also puts statePhase back to 0, so the tick of the new state
// begins with its first phase. Handlers fill in their own fields after this call, as it clears
// several of them.
void _enter(Task* task, PlayerActorScriptedState state) {
    playerActorEnterScripted(task);
    gameActorOf(task)->state = state;
}

/// Walls and floors let her through until the control goes back.
void _startMotion(GameActor& actor) {
    // Stays 1 until the motion's tick arrives or playerActorEndScripted() clears it; scripts poll
    // it through playerActorIsScriptedMotionPending().
    actor.scriptedMotionPending = 1;
    actor.pendingCollisionUpdates = PLAYER_ACTOR_WORLD_COLLISION_DISABLE;
}

// Takes the sets straight from the request instead of from a weapon's bank. Sets and index go in
// before the context is initialised, and the clip starts last. With a blend the context is left as
// it runs.
void _playInstalled(Task* task, const AnimationPlayRequest& request) {
    GameActor& actor = *gameActorOf(task);
    actor.animationSets = request.source.sets;
    actor.animationBankIndex = PLAYER_ACTOR_DIRECT_ANIMATION_BANK;
    if (!request.blend) {
        playerActorInitAnimationContext(task);
    }
    playerActorPlayRequest(task, request);
}

// Without clips both fields become 0, which the move tick reads as "use the usual ones": the walk
// or run of the state, and idle on arrival. A clip id of 0 in the record therefore means the same
// as no clip.
void _enterMoveTo(Task* task, PlayerActorScriptedState state, const VECTOR3& destination,
                  const GameActorMoveAnim* clips) {
    _enter(task, state);
    GameActor& actor = *gameActorOf(task);
    _startMotion(actor);
    actor.destination = destination;
    actor.actionArgument = clips ? static_cast<u16>(clips->approachAnimId) : u16{0};
    actor.actionValue = clips ? static_cast<s16>(clips->arrivalAnimId) : s16{0};
}

/// Whether a push leads her forward or back.
s8 _signOfPush(const GfxCoord& root, const VECTOR& push) {
    // The yaw is read back from the matrix, whose third row holds -sin and cos of it. Facing along
    // +z gives 0: a push of (0, 0, 100) leaves a turn of 0 and answers 1, one of (0, 0, -100)
    // leaves half a turn and answers -1. A push exactly sideways counts as back.
    const s32 facing = ratan2(-root.coord.m[2][0], root.coord.m[2][2]);
    const s16 turn =
        playerActorShortestTurn(static_cast<s16>(facing), static_cast<s16>(ratan2(push.vx, push.vz)));
    return std::abs(turn) < QUARTER_TURN ? 1 : -1;
}

// In a battle she comes back aiming. The context is initialised for every mode, so the default and
// the reset end alike here.
void _resumeBattle(Task* task, TaskMessageWord mode) {
    playerActorInitAnimationContext(task);
    if (mode == PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET) {
        _playerActorEnterAimLocomotion(task, 0);
    } else {
        playerActorEnterAim(task, 0);
    }
}

// Outside a battle only the reset mode initialises the context, and it tells the locomotion so.
// Keeping the root offset leaves by way of the aim instead, without a fresh context.
void _resume(Task* task, TaskMessageWord mode) {
    if (mode == PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET) {
        playerActorExitAim(task);
        return;
    }
    const bool isReset = mode == PLAYER_ACTOR_END_SCRIPTED_RESET_ANIMATION;
    if (isReset) {
        playerActorInitAnimationContext(task);
    }
    playerActorEnterLocomotion(task, isReset);
}

} // namespace

// Also runs when she is scripted already, so a new request cuts off the one before it and starts
// from phase 0. The state itself is left to the caller, and so is scriptedMotionPending, which
// keeps its old value.
void playerActorEnterScripted(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_SCRIPTED;
    actor.statePhase = 0;
    actor.movementSign = actor.turnSign = 0;
    gPlayerStatus.interactionPressed = 0;
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_OFF;
    playerActorClearAimPose(actor);
    actor.hitRegion = 0;
    playerActorDisarmWeaponBody(actor);
    playerActorResetWeaponAttack(task, gPlayerStatus.weapon);
    // During an event her root body loses this flag; playerActorEndScripted() sets it again,
    // whether or not it was cleared here.
    if (gGameSession->eventState) {
        actor.collisionBodies[GAME_ACTOR_BODY_ROOT].flags &=
            static_cast<u16>(~WORLD_COLLISION_BODY_CROSSES_VIEWS);
    }
}

// --- What the companions share

void playerActorPlayRequest(Task* task, const AnimationPlayRequest& request) {
    GameActor& actor = *gameActorOf(task);
    // A rate set by playerActorSetAnimationRate() doesn't outlast the next clip: send the rate
    // after the clip, not before.
    actor.animationRate = ANIMATION_RATE_ONE;
    if (request.blend) {
        playerActorPlayChildSlotsWithBlend(task, request.animationId, 0, request.blendFrames);
    } else {
        playerActorResetChildSlots(task, request.animationId);
    }
    // Written for both answers, so a request that doesn't ask for collision switches it off,
    // whatever applied before.
    actor.pendingCollisionUpdates = request.enableWorldCollision ? PLAYER_ACTOR_WORLD_COLLISION_ENABLE
                                                                 : PLAYER_ACTOR_WORLD_COLLISION_DISABLE;
}

// The body's offset is in the root's own axes, so it is turned by the root's matrix before it is
// added. With the root a quarter turn round, an offset of (0, -900, 100) becomes (100, -900, 0):
// the root moves 100 along x, and the body keeps only its -900.
void playerActorTakeRootToBody(Task* task) {
    GfxCoord& root = playerActorRoot(task);
    GfxCoord& body = task->extra.tmd->coords[1];
    const VECTOR offset = {body.coord.t[0], body.coord.t[1], body.coord.t[2], 0};
    VECTOR turned;
    ApplyMatrixLV(&root.coord, &offset, &turned);
    // Height stays with the body; the root keeps its level on the ground.
    root.coord.t[0] += turned.vx;
    root.coord.t[2] += turned.vz;
    body.coord.t[0] = body.coord.t[2] = 0;
    // Both were written, so both stamps go to 0, as after the other direct changes to a coord
    // here.
    root.composeStamp = body.composeStamp = 0;
}

// Starting a clip can leave the old offset in the body or in the pose that the blend starts from.
// As the root has already moved by it, it would count twice and she would seem to jump. Only x and
// z are cleared, the height stays.
void playerActorSettleBodyOnRoot(Task* task) {
    constexpr u8 POSE_MOVES = 1;
    GameActor& actor = *gameActorOf(task);
    GfxCoord& body = task->extra.tmd->coords[1];
    body.coord.t[0] = body.coord.t[2] = 0;
    body.composeStamp = 0;
    // Only in this encoding does the slot's pose begin with a place of three s16; in another one
    // those bytes are left alone.
    if (actor.animationSlots[1].poseEncoding == POSE_MOVES) {
        s16 place[3];
        std::memcpy(place, actor.poseBuffer[1], sizeof(place));
        place[0] = place[2] = 0;
        std::memcpy(actor.poseBuffer[1], place, sizeof(place));
    }
}

s32 playerActorCopyBankExtension(AnimationSet** bank, const AnimationBankCopyRequest& request) {
    // Tested before the first write, so a refused request leaves no half-filled extension.
    if (request.count > ANIMATION_BANK_EXTENSION_CAPACITY) {
        return REFUSED;
    }
    // The sets go behind the bank's own. A count of 2 fills the first two extension places and
    // leaves what earlier scenes put in the later ones. Only pointers are copied, so the sets must
    // stay loaded as long as their clips can be asked for.
    for (s32 i = 0; i < request.count; i++) {
        bank[ANIMATION_BANK_BASE_SET_COUNT + i] = const_cast<AnimationSet*>(request.sets[i]);
    }
    return 0;
}

// --- Clips

s32 _playerActorPlayScriptedAnimation(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    // Here the request's source is read as an index into the weapon banks; the two handlers below
    // read it as a pointer to sets.
    const auto& request = *_requestOf<AnimationPlayRequest>(word);
    _enter(task, PLAYER_ACTOR_SCRIPTED_ANIMATION_STATE);
    GameActor& actor = *gameActorOf(task);
    AnimationSet** const sets = gPlayerActorWeaponAnimationBanks[request.source.index];
    // The context is initialised only when the bank changes, so a clip from the same bank can
    // blend out of the running one. After directly installed sets the pointers differ, and the
    // bank is put back.
    if (sets != actor.animationSets) {
        actor.animationSets = sets;
        actor.animationBankIndex = static_cast<u16>(request.source.index);
        playerActorInitAnimationContext(task);
    }
    playerActorPlayRequest(task, request);
    return 0;
}

// Takes control before the clip starts, unlike _playerActorReplaceAnimation().
s32 playerActorInstallScriptedAnimation(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    _enter(task, PLAYER_ACTOR_SCRIPTED_ANIMATION_STATE);
    _playInstalled(task, *_requestOf<AnimationPlayRequest>(word));
    return 0;
}

// Swaps sets and clip without entering a state: her mode, phase and pending motion go on as they
// were, with another clip.
s32 _playerActorReplaceAnimation(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    _playInstalled(task, *_requestOf<AnimationPlayRequest>(word));
    return 0;
}

// The bank follows from her weapon, not from the request, and her state isn't touched, so a scene
// can add its sets before it takes control.
s32 _animationCopyPlayerBankExtension(Task*, s32, TaskMessageWord word, TaskMessageWord) {
    const auto& request = *_requestOf<AnimationBankCopyRequest>(word);
    s32 bank;
    playerActorWriteWeaponAnimationBankIndex(&bank);
    return playerActorCopyBankExtension(gPlayerActorWeaponAnimationBanks[bank], request);
}

s32 playerActorSetAnimationRate(Task* task, s32, TaskMessageWord rate, TaskMessageWord) {
    GameActor& actor = *gameActorOf(task);
    // A rate of 0 becomes 1 and one of 200 becomes 127, the most that the s8 of a slot can hold.
    actor.animationRate = static_cast<u8>(std::clamp<s32>(static_cast<s32>(rate), RATE_MIN, RATE_MAX));
    // Clips already running change at once; slot 0 is left out.
    for (s32 slot = 1; slot < actor.animationSlotCount; slot++) {
        actor.animationSlots[slot].rate = static_cast<s8>(actor.animationRate);
    }
    return 0;
}

// --- Places

s32 playerActorPlace(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    const auto& place = *_requestOf<ActorTransform>(word);
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    placeAt(root.coord, place.pos);
    // Kept in step with the matrix, because the scripted turns work from actor.rotation; otherwise
    // the next turn would start from the old yaw.
    actor.rotation = place.rot;
    RotMatrix(&actor.rotation, &root.coord);
    MatrixNormal(&root.coord, &root.coord);
    root.composeStamp = 0;
    // Composed at once, so what runs later in this frame finds her at the new place.
    actorRenderComposeCoord(&root);
    return 0;
}

// The word is the parent coord itself, not a record. playerActorEndScripted() doesn't touch the
// parent, so giving control back doesn't detach her.
s32 playerActorAttachToCoord(Task* task, s32, TaskMessageWord coord, TaskMessageWord) {
    gfxReparentCoord(reinterpret_cast<GfxCoord*>(coord), &playerActorRoot(task));
    return 0;
}

s32 playerActorMoveBy(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    const auto& request = *_requestOf<GameActorMoveBy>(word);
    const VECTOR& push = request.displacement;
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    // With keepControl she is only pushed, and her own state goes on. Otherwise the push takes her
    // over, and the motion stays pending, as the animation state's tick doesn't clear it.
    if (!request.keepControl) {
        _enter(task, PLAYER_ACTOR_SCRIPTED_ANIMATION_STATE);
        actor.scriptedMotionPending = 1;
    }
    actor.pendingCollisionUpdates = static_cast<u8>(request.collisionRequests);
    moveBy(root.coord, push);
    root.composeStamp = 0;
    // A push with neither x nor z has no direction to compare with her facing, so the sign is left
    // alone.
    if (request.collisionRequests == PLAYER_ACTOR_WORLD_COLLISION_ENABLE && (push.vx || push.vz)) {
        actor.movementSign = _signOfPush(root, push); // walls push her back the way that she came
    }
    // Tells whether she touches a wall, so that a sender who pushes her step by step can stop.
    return playerActorHasWallContact(task);
}

// --- Ways that she goes herself

s32 playerActorTurnToYaw(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    _enter(task, PLAYER_ACTOR_SCRIPTED_TURN_STATE);
    GameActor& actor = *gameActorOf(task);
    _startMotion(actor);
    actor.scriptMotion.targetYaw = _requestOf<ActorTransform>(word)->rot.vy;
    // The shorter way decides the clip. With 4096 to a full turn, from yaw 0 to 3072 it is -1024,
    // a left turn; a turn of 0 takes the right one and ends at the first tick.
    const bool isLeft = playerActorShortestTurn(actor.rotation.vy, actor.scriptMotion.targetYaw) < 0;
    playerActorPlayChildSlots(task, isLeft ? PLAYER_ANIMATION_TURN_LEFT : PLAYER_ANIMATION_TURN_RIGHT);
    return 0;
}

// Only the record's position counts; its rotation isn't read. She arrives facing the way she went.
s32 playerActorMoveTo(Task* task, s32, TaskMessageWord word, TaskMessageWord clips) {
    const VECTOR& pos = _requestOf<ActorTransform>(word)->pos;
    _enterMoveTo(task, PLAYER_ACTOR_SCRIPTED_MOVE_TO_STATE, {pos.vx, pos.vy, pos.vz},
                 _requestOf<GameActorMoveAnim>(clips));
    return 0;
}

// The first word is a bare VECTOR3 here, not the ActorTransform that playerActorMoveTo() takes.
s32 _playerActorRunTo(Task* task, s32, TaskMessageWord point, TaskMessageWord clips) {
    _enterMoveTo(task, PLAYER_ACTOR_SCRIPTED_RUN_TO_STATE, *_requestOf<VECTOR3>(point),
                 _requestOf<GameActorMoveAnim>(clips));
    return 0;
}

s32 playerActorWalkSteps(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    const auto& request = *_requestOf<GameActorWalkSteps>(word);
    _enter(task, PLAYER_ACTOR_SCRIPTED_WALK_STEPS_STATE);
    GameActor& actor = *gameActorOf(task);
    _startMotion(actor);
    // Counted down at each footstep. The count is tested after the footstep, so 0 steps take her
    // as far as 1.
    actor.actionValue = static_cast<s16>(request.stepCount);
    actor.stateTimer = request.second;
    return 0;
}

// The clip starts here, but the way is worked out at the first tick, in the phase CLIMB_BEGINS.
// Going down is kept in jumpVariant, the steps left in jumpSteps.
s32 _playerActorClimbStairs(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    const auto& request = *_requestOf<GameActorStairClimb>(word);
    _enter(task, PLAYER_ACTOR_SCRIPTED_STAIR_CLIMB_STATE);
    GameActor& actor = *gameActorOf(task);
    _startMotion(actor);
    actor.jumpVariant = static_cast<s16>(request.descend);
    actor.scriptMotion.jumpSteps = static_cast<s16>(request.stepCount);
    playerActorPlayChildSlots(task, request.descend ? PLAYER_ANIMATION_STAIR_DESCENT
                                                    : PLAYER_ANIMATION_STAIR_ASCENT);
    return 0;
}

s32 playerActorIsScriptedMotionPending(Task* task, s32, TaskMessageWord, TaskMessageWord) {
    return gameActorOf(task)->scriptedMotionPending;
}

// Changes only the pace, without taking control. A scripted walk or run sets its own pace when it
// starts to go.
s32 _playerActorSetRunMovement(Task* task, s32, TaskMessageWord runs, TaskMessageWord) {
    gameActorOf(task)->movementMode = runs ? GAME_ACTOR_MOVEMENT_RUN : GAME_ACTOR_MOVEMENT_WALK;
    return 0;
}

// --- Poses

s32 _playerActorAwaitButtonPresses(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    GameActor& actor = *gameActorOf(task);
    // Tested before she is taken over, so a refused hold leaves her motion alone. Breaking free
    // sets recoveryTicks, which keeps the next hold off until they have run out.
    if (actor.recoveryTicks || gPlayerStatus.hp < 1) {
        return REFUSED;
    }
    _enter(task, PLAYER_ACTOR_SCRIPTED_PRESS_HOLD_STATE);
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    // Not a time here: stateTimer holds the presses needed and actionValue those counted so far.
    actor.stateTimer = _requestOf<GameActorButtonPressHold>(word)->pressCount;
    actor.actionValue = 0;
    return 0;
}

s32 _playerActorEnterScriptedPresentation(Task* task, s32, TaskMessageWord variant, TaskMessageWord) {
    _enter(task, PLAYER_ACTOR_SCRIPTED_PRESENTATION_STATE);
    // The tick reads it once, in its first phase: 0 plays the enter clip, any other value the exit
    // clip.
    gameActorOf(task)->stateTimer = static_cast<s32>(variant);
    return 0;
}

s32 _playerActorEnterItemUse(Task* task, s32, TaskMessageWord, TaskMessageWord) {
    // A script that already has her keeps her; using an item must not cut it short.
    if (gameActorOf(task)->mode == GAME_ACTOR_MODE_SCRIPTED) {
        return REFUSED;
    }
    _enter(task, PLAYER_ACTOR_SCRIPTED_ITEM_USE_STATE);
    return 0;
}

// --- The way back

s32 playerActorEndScripted(Task* task, s32, TaskMessageWord mode, TaskMessageWord) {
    GameActor& actor = *gameActorOf(task);
    // A second end is refused, so it can't restart the motion that she has already gone back to.
    if (actor.mode != GAME_ACTOR_MODE_SCRIPTED) {
        return REFUSED;
    }
    // Three steps hang on this order: the root follows the body, the next clip begins, and only
    // then does the body settle on the root.
    const bool followsBody = mode != PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET;
    if (followsBody) {
        playerActorTakeRootToBody(task);
    }
    const s32* const place = playerActorRoot(task).coord.t;
    // Read after the root has followed the body, so previous and present place agree and the way
    // that the clip carried her isn't left as one leap.
    actor.previousPosition = {place[0], place[1], place[2]};
    // Comes before the resume, which may initialise the context and start a clip: both need her
    // weapon's sets, not those of the scene.
    playerActorSelectWeaponBank(actor);
    actor.animationRate = ANIMATION_RATE_ONE;
    actor.pendingCollisionUpdates = PLAYER_ACTOR_WORLD_COLLISION_ENABLE;
    actor.collisionBodies[GAME_ACTOR_BODY_ROOT].flags |= WORLD_COLLISION_BODY_CROSSES_VIEWS;
    actor.scriptedMotionPending = 0;
    // The battle is looked up now, not when she was taken over, so a script that starts one gives
    // her back aiming.
    if (gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED) {
        _resumeBattle(task, mode);
    } else {
        _resume(task, mode);
    }
    if (followsBody) {
        playerActorSettleBodyOnRoot(task);
    }
    return 0;
}
