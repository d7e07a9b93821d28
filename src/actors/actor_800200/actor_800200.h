// Brask, the dog that goes with the heroine: what his files share.
#pragma once

#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "shared/companion/moves.h"

namespace actor_800200 {

/// Of GameActor::state while nothing is scripted. Whatever he does leads back to idle, and his schedule goes
/// on there.
enum BraskState : u16 {
    BRASK_IDLE = COMPANION_IDLE,
    BRASK_FOLLOW = COMPANION_FOLLOW,
    BRASK_TURN = COMPANION_TURN, // to his target or to her; with barks left he barks then
    BRASK_BARK = 4,
    BRASK_REST = 7,
    BRASK_GO = 8,   // to his destination
    BRASK_WAIT = 9, // until he barks
    BRASK_WAY_OUT = COMPANION_WAY_OUT,
    BRASK_ACT = 11, // on a route: his nose shows the way
};

/// Behind CompanionClip.
enum BraskClip : s32 {
    BRASK_CLIP_LIE_DOWN = 7,
    BRASK_CLIP_GET_UP = 8,
    BRASK_CLIP_LIE = 9,
    BRASK_CLIP_BARK = 10, // at her; the next one is for creatures
    BRASK_CLIP_ACT = 14,
};

/// Gives whoever is nearest ahead while they fight, else null.
WorldTargetNode* targetInBattle(Task* task);
s32 distanceToHer(const Task* task);

/// Ends all that he did before.
GameActor& enterState(Task* task, BraskState state);
void enterTurn(Task* task);
void enterBarks(Task* task, u8 barks);
void enterGo(Task* task, const VECTOR3& destination, GameActorMovement pace);
void enterFollow(Task* task);

void follow(Task* task);
void turn(Task* task);
void bark(Task* task);
void rest(Task* task);
void go(Task* task);
void wait(Task* task);
void findWayOut(Task* task);

/// His schedule, the low half of a byte in his task's argument: he roams, or leads her along a route.
void idle(Task* task);
/// What he does where he has no route.
void roam(Task* task);

} // namespace actor_800200
