/*
 * Sorts a hit into an answer: the weapon's reaction decides first, and the damage counts only
 * where the reaction asks for nothing.
 */
#include "shared/hits/hit_answer.h"

#include "gameplay/combat/damage.h"

HitAnswer answerToWeapon(s32 reaction) {
    switch (reaction) {
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        return ANSWER_BLAST;
    case DAMAGE_PLAYER_REACTION_PIERCING:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        return ANSWER_RECOIL;
    case DAMAGE_PLAYER_REACTION_REPEL:
    case DAMAGE_PLAYER_REACTION_FLASH:
        return ANSWER_STUN;
    default:
        return ANSWER_NONE;
    }
}

HitAnswer answerToHit(const CreatureHit& hit, s32 heavyDamage) {
    const HitAnswer answer = answerToWeapon(hit.reaction);
    if (answer != ANSWER_NONE) {
        return answer;
    }
    // With a `heavyDamage` of 50, 49 makes it flinch and 50 recoil.
    return hit.damage < heavyDamage ? ANSWER_FLINCH : ANSWER_RECOIL;
}
