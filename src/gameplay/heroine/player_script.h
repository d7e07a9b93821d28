// Rooms, scripts and creatures take the heroine over: what they ask of her by message, and the states in
// which she does it.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "main/tasks/messages.h"

/// GameActor::state in GAME_ACTOR_MODE_SCRIPTED.
enum PlayerActorScriptedState : u16 {
    PLAYER_ACTOR_SCRIPTED_ANIMATION_STATE = 1,
    PLAYER_ACTOR_SCRIPTED_TURN_STATE = 2,
    PLAYER_ACTOR_SCRIPTED_STAIR_CLIMB_STATE = 3,
    PLAYER_ACTOR_SCRIPTED_MOVE_TO_STATE = 4,
    PLAYER_ACTOR_SCRIPTED_WALK_STEPS_STATE = 5,
    PLAYER_ACTOR_SCRIPTED_PRESS_HOLD_STATE = 6,
    PLAYER_ACTOR_SCRIPTED_PRESENTATION_STATE = 7,
    PLAYER_ACTOR_SCRIPTED_RUN_TO_STATE = 8,
    PLAYER_ACTOR_SCRIPTED_ATTACK_STATE = 10,
    PLAYER_ACTOR_SCRIPTED_ITEM_USE_STATE = 11,
};

/// What GAME_ACTOR_MESSAGE_END_SCRIPTED carries. Her companions don't read it.
enum PlayerActorEndScripted : s32 {
    PLAYER_ACTOR_END_SCRIPTED_DEFAULT = 0, // where the clip has carried her
    PLAYER_ACTOR_END_SCRIPTED_RESET_ANIMATION = 1,
    PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET = 2, // and the weapon stays raised
};

/// What every request begins with: her own motion, aim and attack end.
void playerActorEnterScripted(Task* task);

// The companions use these, too.
/// Plays the clip of a request, from the actor's own bank.
void playerActorPlayRequest(Task* task, const AnimationPlayRequest& request);
/// Moves the root to the body, which a clip may have carried away from it.
void playerActorTakeRootToBody(Task* task);
/// To be called once the next clip has begun: lets its blend start from where the body was before the root
/// followed.
void playerActorSettleBodyOnRoot(Task* task);
/// Adds a scene's sets to a bank. 1 when there are more than it has room for: it then stays as it is.
s32 playerActorCopyBankExtension(AnimationSet** bank, const AnimationBankCopyRequest& request);

void playerActorScriptedState0(Task* task);
void playerActorTickScriptedAnimation(Task* task);
void playerActorMode2State2(Task* task); // turns
void _playerActorTickScriptedStairClimb(Task* task);
void playerActorTickScriptedMoveTo(Task* task);
/// As playerActorTickScriptedMoveTo(), at another pace and with a clip of his own.
void playerActorTickMoveTo(Task* task, GameActorMovement pace, s32 clip);
void _playerActorTickScriptedWalkSteps(Task* task);
void playerActorMode2State6(Task* task); // presses buttons to get free
void _playerActorTickScriptedPresentation(Task* task);
void _playerActorTickScriptedRunTo(Task* task);
void _playerActorScriptedState9(Task* task);
void _playerActorTickScriptedItemUse(Task* task);

// Answers to the messages of message_ids.h; the first argument is the record that game_actor.h or script.h
// has for it.
#define PLAYER_ACTOR_ANSWER(name)                                                                            \
    s32 name(Task* task, s32 messageId, TaskMessageWord firstArg, TaskMessageWord secondArg)
PLAYER_ACTOR_ANSWER(_playerActorPlayScriptedAnimation);
PLAYER_ACTOR_ANSWER(playerActorPlace);
PLAYER_ACTOR_ANSWER(playerActorTurnToYaw);
PLAYER_ACTOR_ANSWER(_playerActorClimbStairs);
PLAYER_ACTOR_ANSWER(playerActorIsScriptedMotionPending);
PLAYER_ACTOR_ANSWER(playerActorEndScripted);
PLAYER_ACTOR_ANSWER(playerActorMoveTo);
PLAYER_ACTOR_ANSWER(playerActorInstallScriptedAnimation);
PLAYER_ACTOR_ANSWER(playerActorAttachToCoord);
PLAYER_ACTOR_ANSWER(playerActorWalkSteps);
PLAYER_ACTOR_ANSWER(_animationCopyPlayerBankExtension);
PLAYER_ACTOR_ANSWER(_playerActorAwaitButtonPresses);
PLAYER_ACTOR_ANSWER(_playerActorEnterScriptedPresentation);
PLAYER_ACTOR_ANSWER(_playerActorRunTo);
PLAYER_ACTOR_ANSWER(_playerActorSetRunMovement);
PLAYER_ACTOR_ANSWER(playerActorSetAnimationRate);
PLAYER_ACTOR_ANSWER(playerActorMoveBy);
PLAYER_ACTOR_ANSWER(_playerActorReplaceAnimation);
PLAYER_ACTOR_ANSWER(_playerActorEnterItemUse);
#undef PLAYER_ACTOR_ANSWER
