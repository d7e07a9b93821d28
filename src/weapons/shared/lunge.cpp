/*
 * Readies the actor for an attack on the spot, and shifts her root along its own forward axis when
 * the attack calls for a step.
 */
#include "weapons/shared/lunge.h"

#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "main/models/gfx.h"

void standToAttack(GameActor& actor) {
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.state = PLAYER_ACTOR_NORMAL_ATTACK_STATE;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
}

void lunge(Task* player, s32 times, s32 divisor) {
    gameActorOf(player)->movementSign = times < 0 ? -1 : 1;
    MATRIX& place = playerActorRoot(player).coord;
    SVECTOR ahead;
    gfxReadMatrixZAxis(&place, &ahead);
    // Multiplying first keeps the fraction: 3 and 128 give 4096 * 3 / 128 = 96 units. The divisor
    // must not be 0.
    moveBy(place, ahead.vx * times / divisor, ahead.vy * times / divisor, ahead.vz * times / divisor);
}
