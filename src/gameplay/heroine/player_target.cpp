// The heroine takes aim: she raises the weapon, keeps it on a target, and lowers it.
#include "gameplay/heroine/player_target.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/heroine/player_weapon_tables.h"
#include "gameplay/items/equipment.h"
#include "main/models/coord_math.h"
#include "main/pads/pad.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Raises, holds and lowers the heroine's weapon, and turns and tilts her towards a locked target.
// The weapon rises in _playerActorNormalState1, which goes on to the stance when a battle is due,
// and otherwise waits while the button is held and then lowers it. In the stance,
// _playerActorNormalState2 follows the pad and the lock. The lock is targetNode in her GameActor;
// aimTrackingState says apart from it whether she keeps turning to it, so a lock can last while
// she runs. Yaw and tilt move by a limited step each time.
constexpr u16 PAD_DIRECTIONS = PAD_UP | PAD_RIGHT | PAD_DOWN | PAD_LEFT;

// A target that is nearer on the ground doesn't turn her.
constexpr s32 GROUND_DISTANCE_MIN = 384, GUNBLADE_GROUND_DISTANCE_MIN = 512;

// The way to the target's height, in 4096ths: so far in a frame, and so far in all.
constexpr s32 PLAYER_ACTOR_LOCK_ELEVATION_STEP = 48;
constexpr s32 PART2_LIMIT = 288, PART3_LIMIT = 256, PART6_LIMIT = 640, PART6_TOLERANCE = 31;
constexpr SVECTOR ABOVE_PART2 = {0, -1024, 0, 0};

bool _isDark() {
    return gPlayerStatus.statusFlags & PLAYER_STATUS_DARKNESS;
}

void _playAim(Task* task, PlayerAnimation clip, s32 blendFrames) {
    if (blendFrames) {
        playerActorPlayChildSlotsWithBlend(task, clip, 0, blendFrames);
    } else {
        playerActorResetChildSlots(task, clip);
    }
}

/// Something to fight, or a fight.
bool _isBattleDue(const WorldTargetNode* target) {
    // A target is enough until the battle is finished. An engaged battle needs none, so the weapon
    // stays up even when no target is found.
    const u8 phase = gSceneCombatState.signals.parts.battlePhase;
    return (target && phase < SCENE_COMBAT_BATTLE_FINISHED) || phase == SCENE_COMBAT_BATTLE_ENGAGED ||
           gMcSaveData[0].state.field_929;
}

// --- The line to the target

/// From a point of the frame to the target's body, in the room's axes.
VECTOR3 _wayToTarget(const WorldTargetNode* target, GfxCoord* frame, const SVECTOR& point) {
    // The point is given in the frame's own axes, so it swings with the part. Y points down: a
    // target above gives a negative vy, which callers turn round to get the rise.
    GfxCoord from;
    actorRenderPlaceCoordOffset(frame, &from, &point);
    VECTOR3 to, way;
    worldTargetGetBodyPosition(target, &to);
    playerActorGetPointDelta(&from, &to, &way);
    return way;
}

/// The heroine's, or the companion's.
s32 _weaponOf(const GameActor& actor) {
    return actor.companionWork ? companionWeapon() : gPlayerStatus.weapon;
}

bool _canAim(const GameActor& actor) {
    return actor.targetNode && actor.equipmentTasks[1];
}

/// One frame of the way; what would go beyond the limit stays.
s16 _tilted(s16 angle, s32 wanted, s32 limit) {
    // From 0 towards -20 it goes the whole way, towards 300 only to 48. At 240, with 300 wanted
    // and a limit of 256, it stays, as 288 would be too far.
    const s32 next = angle + std::clamp(wanted - angle, -PLAYER_ACTOR_LOCK_ELEVATION_STEP,
                                        PLAYER_ACTOR_LOCK_ELEVATION_STEP);
    return next >= -limit && next <= limit ? static_cast<s16>(next) : angle;
}

/// The parts 2 and 3 share the way up, each a bit more than half.
s32 _share(s32 rise, const VECTOR3& way) {
    // Divides before it multiplies: a slope of 45 degrees is 512, and 512 / 7 * 4 = 73 * 4 = 292.
    return ratan2(rise, playerActorPlanarLength(way.vx, way.vz)) / 7 * 4;
}

s16 _tiltedPart2(const GameActor& actor, Task* task, s16 angle) {
    const VECTOR3 way = _wayToTarget(actor.targetNode, &task->extra.tmd->coords[2], ABOVE_PART2);
    return _tilted(angle, _share(-way.vy / 2, way), PART2_LIMIT);
}

/// The aim origin lies far before the hand and swings with it. So it comes no nearer to the target than half
/// way, and the angle half way to the wanted one in each frame: else she aims past whoever stands near, and
/// shakes.
s16 _tiltedPart3(const GameActor& actor, s16 angle) {
    GfxCoord* const hand = &playerActorRoot(actor.equipmentTasks[1]);
    const VECTOR3 wayFromHand = _wayToTarget(actor.targetNode, hand, {});
    const s32 halfWay = playerActorPlanarLength(wayFromHand.vx, wayFromHand.vz) / 2;
    SVECTOR origin = _gPlayerActorWeaponAimOrigins[_weaponOf(actor)];
    // Shrinks the origin alike in all three axes, so its direction stays: (0, 200, 1200) with a
    // half way of 300 becomes (0, 50, 300). `ahead` is greater than halfWay here and so above 0,
    // which the division needs.
    if (const s32 ahead = std::max(origin.vy, origin.vz); ahead > halfWay) {
        origin = shortVector(origin.vx * halfWay / ahead, origin.vy * halfWay / ahead,
                             origin.vz * halfWay / ahead);
    }
    const VECTOR3 way = _wayToTarget(actor.targetNode, hand, origin);
    return _tilted(angle, (angle + _share(-way.vy, way)) / 2, PART3_LIMIT);
}

} // namespace

bool playerActorWantsToAim(const GameActor& actor) {
    return actor.padHeld & PAD_SQUARE && gAttachmentState.effectPhase == ATTACHMENT_PHASE_NONE &&
           gPlayerStatus.weapon && !actor.restrictRunAndAim;
}

// --- The lock

void playerActorSetLockTarget(Task* task, WorldTargetNode* target) {
    WorldTargetNode*& locked = gameActorOf(task)->targetNode;
    // The old node has to lose its mark here, or both would stay marked. Locking the same node
    // again leaves its mark alone.
    if (locked && locked != target) {
        locked->state.parts.targeted = 0;
    }
    locked = target;
    if (target) {
        target->state.parts.targeted = 1;
    }
}

// Unlike a lock set to null, this also stops the tracking, so she isn't turned any further.
void playerActorClearLockTarget(Task* task) {
    playerActorSetLockTarget(task, nullptr);
    gameActorOf(task)->aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
}

// With a lock, cross drops it and wins over square; a new press of square, or of left or right
// while square is held, asks for another node. Without a lock it takes a new press of square, and
// she must not be in the dark.
void _playerActorUpdateLockTargetFromPad(Task* task) {
    GameActor& actor = *gameActorOf(task);
    const bool isSquarePressed = actor.padPressed & PAD_SQUARE;
    if (actor.targetNode) {
        const bool isSidePressed = actor.padHeld & PAD_SQUARE && actor.padPressed & (PAD_LEFT | PAD_RIGHT);
        if (actor.padPressed & PAD_CROSS) {
            playerActorClearLockTarget(task);
        } else if (isSquarePressed || isSidePressed) {
            playerActorSetLockTarget(task, worldTargetFindLockNodeFromPad(task));
        }
    } else if (isSquarePressed && !_isDark()) {
        actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_TARGET;
        playerActorSetLockTarget(task, worldTargetFindLockNode(task));
    }
}

// --- Turning and tilting

void playerActorAimYawToLock(Task* task, s32 minGroundDistance) {
    GameActor& actor = *gameActorOf(task);
    if (!_canAim(actor)) {
        return;
    }
    // From the axis about which she turns. The aim origin lies before it, and swings with her: from there she
    // would turn too far, to and fro.
    const VECTOR3 way = _wayToTarget(actor.targetNode, &playerActorRoot(task), {});
    // So near, a small step aside changes the angle a lot, and she would swing about.
    if (playerActorPlanarLength(way.vx, way.vz) <= minGroundDistance) {
        return;
    }
    // The quick-fire effect adds half: 112 becomes 168. From 3000 towards a much smaller angle she
    // gets to 2888 in one call, or to 2832 with the effect.
    s32 step = _gPlayerActorWeaponAimYawSteps[_weaponOf(actor)];
    if (equipmentHasEffect(EQUIPMENT_EFFECT_QUICK_FIRE)) {
        step += step / 2;
    }
    const s32 turn = playerActorShortestTurn(actor.rotation.vy, static_cast<s16>(ratan2(way.vx, way.vz)));
    actor.rotation.vy = static_cast<s16>((actor.rotation.vy + std::clamp(turn, -step, step)) & YAW_MASK);
}

void playerActorAimPitchToLock(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (!_canAim(actor)) {
        return;
    }
    actor.part2Pitch = _tiltedPart2(actor, task, actor.part2Pitch);
    // Roll follows from pitch, and dividing first drops the remainder: a pitch of 48 gives 48 / 5
    // * 3 = 27 here, and 48 / 5 * 2 = 18 for part 3.
    actor.part2Roll = static_cast<s16>(actor.part2Pitch / 5 * 3);
    actor.part3Pitch = _tiltedPart3(actor, actor.part3Pitch);
    actor.part3Roll = static_cast<s16>(actor.part3Pitch / 5 * 2);
}

void playerActorAimPart6PitchToLock(Task* task, s32 minGroundDistance) {
    GameActor& actor = *gameActorOf(task);
    if (!_canAim(actor)) {
        return;
    }
    // From the shoulder, as the weapon swings with the arm.
    const VECTOR3 way = _wayToTarget(actor.targetNode, &task->extra.tmd->coords[6], {});
    const s32 distance = playerActorPlanarLength(way.vx, way.vz);
    const s32 wanted = ratan2(-way.vy, distance), change = wanted - actor.part6Pitch;
    // Differences of up to 31 are left alone, so small swings of the shoulder don't move the arm:
    // from 100 a wanted 120 changes nothing, while a wanted 200 leads to 148.
    if (distance > minGroundDistance && (change < -PART6_TOLERANCE || change > PART6_TOLERANCE)) {
        actor.part6Pitch = _tilted(actor.part6Pitch, wanted, PART6_LIMIT);
    }
}

void playerActorTrackLockTarget(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (!actor.targetNode || actor.targetNode->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE) {
        playerActorClearLockTarget(task);
        return;
    }
    if (actor.aimTrackingState != GAME_ACTOR_AIM_TRACKING_TARGET) {
        return;
    }
    if (gPlayerStatus.weapon != PLAYER_ACTOR_WEAPON_GUNBLADE) {
        playerActorAimYawToLock(task, GROUND_DISTANCE_MIN);
        playerActorAimPitchToLock(task);
        return;
    }
    // It is held across her body.
    playerActorAimYawToLock(task, GUNBLADE_GROUND_DISTANCE_MIN);
    // With the weapon across her body the same angles go into roll instead of pitch. The yaw
    // method checks for itself, but the tilts below read the target and the weapon task, so they
    // need the check here.
    if (_canAim(actor)) {
        actor.part2Roll = _tiltedPart2(actor, task, actor.part2Roll);
        actor.part3Roll = _tiltedPart3(actor, actor.part3Roll);
    }
}

// --- Up

void playerActorEnterAim(Task* task, s32 blendFrames) {
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.state = PLAYER_ACTOR_NORMAL_AIM_ENTRY_STATE;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    actor.animationState = PLAYER_ACTOR_ANIMATION_AIM_ENTRY;
    actor.attackControl.cooldownTicks = 0;
    _playAim(task, PLAYER_ANIMATION_AIM_ENTER, blendFrames);
}

// Follows a lock she already has, then decides from target, battle and button. When a battle is
// due, statePhase 0 keeps her in this state even if the button is let go. Without a battle the
// weapon stays up just as long as playerActorWantsToAim says so.
void _playerActorNormalState1(Task* task) {
    GameActor& actor = *gameActorOf(task);
    playerActorTrackLockTarget(task);
    WorldTargetNode* const target = worldTargetFindLockNode(task);
    actor.movementSign = 0;
    if (_isBattleDue(target)) {
        // From 1 on the weapon is up. After a hit it was up before, and she needn't raise it.
        if (actor.statePhase == 0) {
            return;
        }
        sceneEngageBattle();
        if (actor.aimTransitionPending) {
            actor.aimTransitionPending = 0;
            if (target) {
                playerActorSetLockTarget(task, target);
            }
        }
        _playerActorEnterAimLocomotion(task, 3);
        return;
    }
    if (playerActorWantsToAim(actor)) {
        actor.aimControl = GAME_ACTOR_AIM_REQUEST_ENTER;
    } else {
        actor.aimControl = GAME_ACTOR_AIM_REQUEST_EXIT;
        actor.aimTransitionPending = 0;
        playerActorExitAim(task);
    }
}

// --- The stance

void _playerActorEnterAimLocomotion(Task* task, s32 blendFrames) {
    // movementSign must be up to date, as it decides clip, turn rate and movement mode. turnSign
    // chooses the clip only while she stands.
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.state = PLAYER_ACTOR_NORMAL_AIM_STATE;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = actor.movementSign ? PLAYER_ACTOR_TURN_MOVING : PLAYER_ACTOR_TURN_STANDING;
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
    actor.statePhase = 0;
    if (_isDark()) {
        playerActorClearLockTarget(task);
    } else {
        actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_TARGET;
    }
    PlayerAnimation clip = actor.turnSign ? PLAYER_ANIMATION_AIM_BACKWARD : PLAYER_ANIMATION_AIM_IDLE;
    if (actor.movementSign > 0) {
        actor.movementMode = GAME_ACTOR_MOVEMENT_RUN;
        // Running forward, she stops turning to the target but keeps it, so the tracking can go on
        // when she stands again.
        actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
        clip = PLAYER_ANIMATION_AIM_FORWARD;
    } else if (actor.movementSign < 0) {
        actor.movementMode = GAME_ACTOR_MOVEMENT_BACKWARD_WALK;
        clip = PLAYER_ANIMATION_AIM_BACKWARD;
    }
    _playAim(task, clip, blendFrames);
}

void _playerActorNormalState2(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // A change of movement enters the stance anew. Starting or ending a turn on the spot just
    // swaps the clip and leaves lock and tracking alone.
    if (actor.movementSign != actor.previousMovementSign) {
        _playerActorEnterAimLocomotion(task, 4);
    } else if (actor.movementSign == 0 && actor.turnSign != actor.previousTurnSign) {
        actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
        actor.turnRateIndex = PLAYER_ACTOR_TURN_STANDING;
        actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
        actor.statePhase = 0;
        _playAim(task, actor.turnSign ? PLAYER_ANIMATION_AIM_BACKWARD : PLAYER_ANIMATION_AIM_IDLE, 5);
    }
    if (playerActorTryEnterCyAction(task)) {
        return;
    }
    // While a direction is held the pad leads her, and tracking would pull against it.
    if (!(actor.padHeld & PAD_DIRECTIONS)) {
        playerActorTrackLockTarget(task);
    }
    // Comes before the attack, so that an attack begun in this frame finds the new lock.
    _playerActorUpdateLockTargetFromPad(task);
    playerActorTryStartAttack(task);
    playerActorPlayFootstepCue(task);
}

// --- Down

void playerActorExitAim(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.state = PLAYER_ACTOR_NORMAL_AIM_EXIT_STATE;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_AIM;
    actor.animationState = PLAYER_ACTOR_ANIMATION_AIM_EXIT;
    actor.statePhase = 0;
    _playAim(task, PLAYER_ANIMATION_AIM_EXIT, 6);
    playerActorClearLockTarget(task);
}

// A new wish to aim turns the movement round before the weapon is down. Until then movementSign is
// held at 0.
void _playerActorUpdateAimExit(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.movementSign = 0;
    if (playerActorWantsToAim(actor)) {
        actor.aimControl = GAME_ACTOR_AIM_REQUEST_ENTER;
        playerActorEnterAim(task, 4);
    } else {
        actor.aimControl = GAME_ACTOR_AIM_REQUEST_EXIT;
    }
}
