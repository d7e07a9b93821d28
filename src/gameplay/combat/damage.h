// What a hit costs: hits by the heroine on creatures, and by creatures and rooms on her.
#pragma once

#include "gameplay/combat/combat.h"

struct Enemy;

// An attack's key tells its kind in the high half (WorldCollisionKeyKind), and its row in the low one. Keys
// of another kind cost nothing.

/// The low half of a key of the heroine's attacks.
constexpr u32 DAMAGE_PLAYER_ATTACK_ROW_MASK = 0x7F;
constexpr u32 DAMAGE_PLAYER_ATTACK_PLAIN = 0x80; // nothing of hers makes it stronger
constexpr s32 DAMAGE_PLAYER_ATTACK_DISTANCE_ROW_SHIFT = 8;
constexpr u32 DAMAGE_PLAYER_ATTACK_DISTANCE_ROW_MASK = 0x3F;
constexpr u32 DAMAGE_PLAYER_ATTACK_ALTERNATE_CRITICAL = 0x4000;
constexpr u32 DAMAGE_PLAYER_ATTACK_ATTACHMENT = 0x8000; // the row is that of a power

/// What a hit does to a creature. Some answer to a few of them alone.
enum DamagePlayerReaction : s32 {
    DAMAGE_PLAYER_REACTION_NONE = 0,
    DAMAGE_PLAYER_REACTION_STAGGER = 1,
    DAMAGE_PLAYER_REACTION_BUILDUP = 2,
    DAMAGE_PLAYER_REACTION_POISON = 3,
    DAMAGE_PLAYER_REACTION_BURST = 4,
    DAMAGE_PLAYER_REACTION_PIERCING = 5,
    DAMAGE_PLAYER_REACTION_EXPLOSION = 6,
    DAMAGE_PLAYER_REACTION_INCENDIARY = 7,
    DAMAGE_PLAYER_REACTION_REPEL = 8,
    DAMAGE_PLAYER_REACTION_FLASH = 9,
};

/// Takes one random number. The damage is scaled by `reactionScale` / 256 for attacks with `scaledReaction`;
/// 0, 0 for none.
u32 damageComputePlayerAttack(u32 attackKey, u32 playerDistance, s32 scaledReaction, s32 reactionScale);
/// `outReaction` may be null.
s32 damageComputeReceived(s32 attackKey, s32 unused, s32* outReaction, s32 victimIsCompanion);
s32 damageRollCriticalHit(const Enemy* enemy, u32 attackKey, s32 chanceMultiplier);
/// The key of one of the creature's attacks; 0 when it has none.
s32 damagePackEnemyAttackKey(const Enemy* enemy, s32 attackIndex);
s32 damagePackAttackKey(const DamageAttack* attacks, s32 attackIndex);
/// Gives her what life drain takes from the creature. Call it before the damage is taken off the creature's
/// hit points.
void damageAccumulateLifeDrainHp(const Enemy* enemy, s32 attackKey, s32 damage, s32 unused);

enum DamageHazardVictim : s32 { DAMAGE_HAZARD_VICTIM_PLAYER = 0, DAMAGE_HAZARD_VICTIM_ENEMY = 1 };
u16 damageGetHazardDamage(s32 hazardKey, s32 victim);

// What the row of an attack says, whatever the key's kind
s32 damageGetPlayerAttackReaction(s32 attackKey);
u16 damageGetPlayerAttackEffectId(s32 attackKey);
s32 damageGetPlayerAttackHitCooldown(s32 attackKey);
