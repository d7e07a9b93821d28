// How stalkers and chasers answer a hit.
#pragma once

#include "shared/hits/hits.h"

enum HitAnswer : s16 {
    ANSWER_NONE,
    ANSWER_FLINCH,
    ANSWER_RECOIL,
    ANSWER_STUN,
    ANSWER_BLAST, // recoils, or bursts
    ANSWER_FALL,
};
/// What a weapon's reaction asks for, whatever its damage: a blast, a recoil, a stun, or ANSWER_NONE.
HitAnswer answerToWeapon(s32 reaction);
/// As answerToWeapon(). Where the weapon asks for nothing, the creature flinches, and recoils from
/// `heavyDamage` on.
HitAnswer answerToHit(const CreatureHit& hit, s32 heavyDamage);
