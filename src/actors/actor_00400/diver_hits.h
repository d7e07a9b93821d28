// How attacks tell on all divers.
#pragma once

#include "gameplay/combat/damage.h"

/// An attack that only stings, and ends a stagger.
constexpr bool diverIsStung(s32 key) {
    return (key & (DAMAGE_PLAYER_ATTACK_ATTACHMENT | DAMAGE_PLAYER_ATTACK_ROW_MASK)) == 0x1C;
}
