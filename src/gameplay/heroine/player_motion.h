// How the heroine and her companions walk, turn and are pushed out of walls.
#pragma once

#include "gameplay/heroine/game_actor.h"

/// GameActor::turnRateIndex: how fast the pad turns her.
enum PlayerActorTurnRate : u16 {
    PLAYER_ACTOR_TURN_NONE = 0,
    PLAYER_ACTOR_TURN_MOVING = 1,
    PLAYER_ACTOR_TURN_AIM = 2, // while she raises or lowers the weapon
    PLAYER_ACTOR_TURN_STANDING = 3,
};

/// Gives her to the pad's control, with the clip for what she does. It starts at once instead of blending
/// when `resetAnimation` isn't 0.
void playerActorEnterLocomotion(Task* task, s32 resetAnimation);
/// Moves her by one frame's way. Without a clip she stands: the clips carry her.
void playerActorStepMovement(Task* task);
/// Turns her, and bends the parts of her that aim.
void playerActorUpdateFacing(Task* task);
/// Begins the cast of a power that was confirmed, out of locomotion or the aim stance. False when there is
/// none.
bool playerActorTryEnterCyAction(Task* task);

/// Pushes the frame out of what it touches. Gives a WorldCollisionPush, and the class of the ground or wall
/// unless it is null.
s32 worldCollisionApplyResponsePushback(GfxCoord* coord, const WorldCollisionContact* contacts,
                                        s32 contactCount, s32* surfaceClassOut);
s32 playerActorHasWallContact(Task* task);

/// Plays the sound of a step where a foot comes down, and gives it; 0 without one.
s32 playerActorPlayFootstepCue(Task* task);
/// As playerActorPlayFootstepCue(), but true for every step, even a silent one: for who counts them.
bool playerActorTakeFootstep(Task* task, s32* soundOut);

s16 playerActorShortestTurn(s16 currentAngle, s16 targetAngle);
s32 playerActorPlanarLength(s32 x, s32 z);
s32 playerActorPlanarDistance(const VECTOR3* first, const VECTOR3* second);
/// The way from the frame to the point.
void playerActorGetPointDelta(const GfxCoord* coord, const VECTOR3* point, VECTOR3* delta);
/// Moves the heroine in her next frame; walls still stop her.
void playerActorSetPendingDisplacement(const VECTOR3* displacement);

// Puts the parts of her that aim back to rest.
void playerActorClearAimPose(GameActor& actor);
