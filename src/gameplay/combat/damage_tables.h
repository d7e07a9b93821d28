// What each attack of the heroine does, row by row.
#pragma once

#include "vantic/types.h"

constexpr s32 WEAPON_ATTACK_ROWS = 47;

struct WeaponAttackRow {
    u16 amount;
    u16 reserved;
    u16 hitReaction; // DamagePlayerReaction
    u16 effectId;
    u16 hitCooldown; // frames
};
extern const WeaponAttackRow gWeaponAttackRows[WEAPON_ATTACK_ROWS];

constexpr s32 DAMAGE_DISTANCE_CLASSES = 6;
/// In percent.
struct AttackDistanceRow {
    u16 damage[DAMAGE_DISTANCE_CLASSES];
    u16 critical[2]; // [1] with DAMAGE_PLAYER_ATTACK_ALTERNATE_CRITICAL
};
extern const AttackDistanceRow gDamageAttackDistanceRows[WEAPON_ATTACK_ROWS];
