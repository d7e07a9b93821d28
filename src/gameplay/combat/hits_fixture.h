// What tests and pictures hit creatures with: attacks of the heroine's, as strong from any distance.
#pragma once

#include "gameplay/combat/damage_tables.h"
#include "gameplay/heroine/player_weapon.h"

namespace hits {

constexpr s32 of(s32 attack) {
    return weaponAttackKey(PLAYER_ACTOR_WEAPON_TONFA_BATON, attack);
}

constexpr s32 GRAZE = of(WEAPON_ATTACK_9MM_PB);       // 10 points
constexpr s32 SHOT = of(WEAPON_ATTACK_44_MAGNUM);     // 40 points
constexpr s32 POISON = of(WEAPON_ATTACK_44_VARDO_SP); // 70 points, and poisons
constexpr s32 FELL = of(37);                          // 30 points, and staggers
constexpr s32 HEAVY = of(44);                         // 60 points, and staggers
constexpr s32 STUN = of(WEAPON_ATTACK_PARALIZER);
constexpr s32 FLASH = of(WEAPON_ATTACK_FLASHBOMB);
constexpr s32 GRENADE = of(WEAPON_ATTACK_GRENADE_ROUND);
constexpr s32 DEADLY = of(WEAPON_ATTACK_DEADLY);

} // namespace hits
