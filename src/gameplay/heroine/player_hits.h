// What hurts the heroine: contacts become hits, and hits the way she takes them.
#pragma once

#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"

/// GameActor::hitRegion
enum PlayerActorHitRegion : s16 {
    PLAYER_ACTOR_HIT_REGION_NONE = 0,
    PLAYER_ACTOR_HIT_REGION_PART4 = 1,
    PLAYER_ACTOR_HIT_REGION_OTHER_BODY = 2,
    PLAYER_ACTOR_HIT_REGION_STOPPED = 3, // she doesn't get up again
};
/// Frames after a hit in which nothing hurts her.
constexpr u8 PLAYER_ACTOR_HIT_RECOVERY_TICKS = 18;

void playerActorResolveBodyContacts(Task* task, const WorldCollisionContact* contacts);
/// Each frame.
void playerActorCheckContactDamage(Task* task);
void playerActorEnterPendingHit(Task* task);
void playerActorClearPendingHit(Task* task);
void playerActorEnterStoppedPose(Task* task, s32 blendFrames);
/// Lets her go back to what she did. Nothing hurts her for a moment.
void playerActorResumeAfterHit(Task* task);

// Each frame of GAME_ACTOR_MODE_DAMAGE, by reaction
void playerActorFinishDamageReaction(Task* task);
void playerActorTickHitFlashes(Task* task);
void playerActorTickPoisonHit(Task* task);

/// Once in each frame in which she is confused.
void playerActorApplyConfusionInput(Task* task);
/// The frames until her legs take another direction. Takes one random number.
u8 playerActorDrawConfusionTicks();

/// `effectKind` 0 shows blasts along her body, 1 a puff.
void effectSpawnPlayerBodyHit(s32 effectKind, s32 effectArgument);

/// What the last effect on her body was made with.
extern EffectSpawnArg gEffectPlayerHitSpawnArg;
