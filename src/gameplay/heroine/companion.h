// Who goes with the heroine: what the soldier, the dog and the girl have in common. A companion has the
// heroine's record and plays, walks, turns and is hit by her routines; what he does of his own is his
// module's.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "main/tasks/messages.h"

/// McSaveState::companionType. Only the soldier has weapons, by companionVariant, and only he loses hit
/// points to blows.
enum CompanionType : u8 {
    COMPANION_NONE = 0,
    COMPANION_SOLDIER = 1,
    COMPANION_DOG = 2,
    COMPANION_GIRL = 3,
};

/// The soldier's companionVariant tells his weapon; 0 is none.
constexpr s32 COMPANION_SOLDIER_VARIANTS = 5;

/// What he remembers besides his GameActor.
struct CompanionWork {
    struct {
        GfxCoord coord;
        WorldCollisionBody body;
        WorldCollisionCapsule shape;
        WorldCollisionContact contact;
    } probe; // what lies ahead of him
    s16 decisionTimer;
    s16 scanAngle, targetHeading, scanClearance; // of his search for a free way
    union {
        struct {
            u8 repeatsRemaining, attacksRemaining; // attacks of this kind, rounds before he reloads
        } combat;
        struct {
            u8 flinchInterval, flinchCount;
        } distress;
    } activity;
    u8 waypointIndex;
    u8 routeComplete;
    s8 turnDir;
    bool hasFallen;
};

/// By companionVariant + gCompanionAnimationBankBases: 47 sets each, then room for the 32 that a scene may
/// add. Without a bank he stands still.
constexpr s32 COMPANION_ANIMATION_BANKS = 8;
extern AnimationSet** gCompanionAnimationBanks[COMPANION_ANIMATION_BANKS];
inline AnimationSet** companionAnimationBank(s32 index) {
    return index >= 0 && index < COMPANION_ANIMATION_BANKS ? gCompanionAnimationBanks[index] : nullptr;
}
/// By companionVariant: the upper body bends to aim up and down. Else the arm does.
extern const u8 gCompanionVariantUsesTorsoPitch[8];

/// What the story has him do in the rooms to come; 0 when he isn't there.
s32 companionSchedule(s32 companionType);
/// Takes him out of this room at once. The story tells whether he comes into the next one.
void companionLeave();

void companionInitNativeAnimation(Task* task);
/// He stands. The clip starts at once instead of blending when `resetAnimation` isn't 0.
void companionEnterIdle(Task* task, s16 resetAnimation);
/// Puts him on the floor, after playerActorSettle(): that one feels only just below his feet, and would leave
/// him in the air on a way down.
void companionStepDown(Task* task);

// Hits
void companionEnterDamageReaction(Task* task);
void companionRecoverToIdle(Task* task);
/// He falls, and stays there whatever scenes still want of him.
void companionDie(Task* task);
enum CompanionHealthBand : s32 {
    COMPANION_HEALTH_BAND_ABOVE_HALF = 0,
    COMPANION_HEALTH_BAND_ABOVE_QUARTER = 1,
    COMPANION_HEALTH_BAND_AT_MOST_QUARTER = 2,
};
s32 companionGetHealthBand();

// Decisions
/// `randomMask` is a power of two less 1.
void companionSetDecisionDelay(Task* task, s32 baseTicks, s32 randomMask);
constexpr s32 COMPANION_LOCK_TRACK_YAW = 1, COMPANION_LOCK_TRACK_PITCH = 2;
void companionTrackLockTarget(Task* task, s32 trackingAxes);
/// What lies ahead of him is felt from the near end to the same point at another depth, both in his root's
/// frame.
void companionBindCollisionProbe(Task* task, const SVECTOR* nearEndpoint, s32 farEndpointZ);
/// How far the heroine is, without the height.
s32 companionGetPlayerPlanarDistance(const GfxCoord* coord);
/// How far he has to turn to look at the point, the short way.
s32 playerActorGetTurnToPoint(Task* task, const VECTOR3* targetPoint);
/// Turns his body, or his head, by one frame's step.
void playerActorTurnBodyTowardPoint(Task* task, const VECTOR3* targetPoint);
void playerActorTurnAimTowardPoint(Task* task, const VECTOR3* targetPoint);

// What he holds
/// The weapon of the soldier who is there; 0 for none.
s32 companionWeapon();
/// How often he fires with it before he reloads.
u8 companionRounds();
/// Puts his weapon into his right hand, loaded.
void companionTakeWeapon(Task* task);

// Answers to the messages of message_ids.h, for the modules' tables. The others are the heroine's own.
#define COMPANION_ANSWER(name)                                                                               \
    s32 name(Task* task, s32 messageId, TaskMessageWord firstArg, TaskMessageWord secondArg)
COMPANION_ANSWER(companionApplyDamage);
COMPANION_ANSWER(companionPlayScriptedAnimation);
COMPANION_ANSWER(companionInstallScriptedAnimation);
COMPANION_ANSWER(companionTurnToYaw);
COMPANION_ANSWER(companionMoveTo);
COMPANION_ANSWER(companionRunTo);
COMPANION_ANSWER(companionMoveBy);
COMPANION_ANSWER(companionAwaitButtonPresses);
COMPANION_ANSWER(companionEndScriptedMotion);
COMPANION_ANSWER(animationCopyCompanionBankExtension);
#undef COMPANION_ANSWER
