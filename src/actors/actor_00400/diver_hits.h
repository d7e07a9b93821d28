// How attacks tell on all divers.
#pragma once

#include "gameplay/combat/damage.h"

/// Beside DamagePlayerReaction
enum DiverHitReaction : s32 { DIVER_HIT_HEAVY = 5, DIVER_HIT_LIGHT = 9 };

/// An attack that only stings, and ends a stagger.
constexpr bool diverIsStung(s32 key) {
    return (key & (DAMAGE_PLAYER_ATTACK_ATTACHMENT | DAMAGE_PLAYER_ATTACK_ROW_MASK)) == 0x1C;
}
