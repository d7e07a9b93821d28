// What each attack of the heroine does, row by row.
#pragma once

#include "gameplay/collision/collision.h"

/// The rows of gWeaponAttackRows. What a weapon has loaded hits with the row of PlayerStatus::weaponSlotItem.
enum WeaponAttack : s32 {
    WEAPON_ATTACK_NONE = 0,
    WEAPON_ATTACK_9MM_PB = 1,
    WEAPON_ATTACK_9MM_HYDRA = 2,
    WEAPON_ATTACK_9MM_SPARTAN = 3,
    WEAPON_ATTACK_DEADLY = 4, // no weapon has it
    WEAPON_ATTACK_44_MAGNUM = 7,
    WEAPON_ATTACK_44_VARDO_SP = 8,
    WEAPON_ATTACK_44_POISON = 9,
    WEAPON_ATTACK_GRENADE_ROUND = 10,
    WEAPON_ATTACK_AIRBURST = 11,
    WEAPON_ATTACK_RIOT = 12,
    WEAPON_ATTACK_BUCKSHOT = 13,
    WEAPON_ATTACK_FIREFLY = 14,
    WEAPON_ATTACK_SLUG = 15,
    WEAPON_ATTACK_RIFLE_ROUND = 16,
    WEAPON_ATTACK_PARALIZER = 17,
    WEAPON_ATTACK_FLASHBOMB = 18,
    WEAPON_ATTACK_BATON_COMBO = 21,
    WEAPON_ATTACK_BATTERY_SHOT = 22, // of the P229 and the MP5A5
    WEAPON_ATTACK_BATON = 23,
    WEAPON_ATTACK_CHARGED_BUCKSHOT = 24, // set off in the gunblade's blow, as the next one and the slug
    WEAPON_ATTACK_CHARGED_FIREFLY = 25,
    WEAPON_ATTACK_HYPERVELOCITY = 26,
    WEAPON_ATTACK_GUNBLADE = 27,
    WEAPON_ATTACK_HAMMER = 28,
    WEAPON_ATTACK_BAYONET = 29,
    WEAPON_ATTACK_PYKE = 30,
    WEAPON_ATTACK_JAVELIN = 31,
    WEAPON_ATTACK_CHARGED_SLUG = 32,
    // Behind them: what creatures do to each other. Their keys have the row in place of the weapon, too.
};
constexpr s32 WEAPON_ATTACK_ROWS = 47;

/// What a body carries that hits with this weapon (PlayerStatus::weapon) and attack.
constexpr s32 weaponAttackKey(s32 weapon, s32 attack) {
    return WORLD_COLLISION_KIND_PLAYER_ATTACK << 16 | weapon << 8 | attack;
}

struct WeaponAttackRow {
    u16 amount;
    u16 reserved;
    u16 hitReaction; // DamagePlayerReaction
    u16 effectId;
    u16 hitCooldown; // frames
};
extern const WeaponAttackRow gWeaponAttackRows[WEAPON_ATTACK_ROWS];

constexpr s32 DAMAGE_DISTANCE_CLASSES = 6;
/// What a weapon makes of its attacks, in percent.
struct AttackDistanceRow {
    u16 damage[DAMAGE_DISTANCE_CLASSES];
    u16 critical[2]; // [1] with DAMAGE_PLAYER_ATTACK_ALTERNATE_CRITICAL
};
/// By PlayerStatus::weapon.
extern const AttackDistanceRow gDamageAttackDistanceRows[WEAPON_ATTACK_ROWS];
