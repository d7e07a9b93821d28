/*
 * Sorts a hit into the way a creature answers it: the kind of attack decides first, and only an
 * attack without an answer of its own is judged by its damage.
 */
#include "shared/actor/hit_answer.h"

#include "gameplay/combat/damage.h"

HitAnswer answerToWeapon(s32 reaction) {
    switch (reaction) {
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        return ANSWER_BLAST;
    case 5:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        return ANSWER_RECOIL;
    case DAMAGE_PLAYER_REACTION_REPEL:
    case HIT_REACTION_HEAVY_STAGGER:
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
    // Damage equal to heavyDamage already makes it recoil.
    return hit.damage < heavyDamage ? ANSWER_FLINCH : ANSWER_RECOIL;
}
