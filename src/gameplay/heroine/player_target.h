// The heroine takes aim: the weapon's rise and fall, and the lock on a target.
#pragma once

#include "gameplay/heroine/game_actor.h"

// States of GAME_ACTOR_MODE_NORMAL
void _playerActorNormalState1(Task* task); // the weapon rises
void _playerActorNormalState2(Task* task); // the aim stance
void _playerActorUpdateAimExit(Task* task);

/// True when the pad asks for it, and nothing speaks against it.
bool playerActorWantsToAim(const GameActor& actor);
/// Begins to raise the weapon. Clips start without blending when `blendFrames` is 0, as everywhere here.
void playerActorEnterAim(Task* task, s32 blendFrames);
void playerActorExitAim(Task* task);
/// Brings her into the aim stance.
void _playerActorEnterAimLocomotion(Task* task, s32 blendFrames);

/// Null takes the lock away and touches nothing else.
void playerActorSetLockTarget(Task* task, WorldTargetNode* target);
void playerActorClearLockTarget(Task* task);
void playerActorTrackLockTarget(Task* task);
void playerActorAimYawToLock(Task* task, s32 minGroundDistance);
void playerActorAimPitchToLock(Task* task);
void playerActorAimPart6PitchToLock(Task* task, s32 minGroundDistance);
void _playerActorUpdateLockTargetFromPad(Task* task);
