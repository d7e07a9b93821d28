// What a hit costs: hits by the heroine on creatures, and by creatures and rooms on her.
#pragma once

#include "gameplay/combat/combat.h"

struct Enemy;

// An attack's key tells its kind in the high half (WorldCollisionKeyKind), and its row in the low one. Keys of
// another kind cost nothing.

/// Draws once. The damage is scaled by `reactionScale` / 256 for attacks with `scaledReaction`; 0, 0 for none.
u32 damageComputePlayerAttack(u32 attackKey, u32 playerDistance, s32 scaledReaction, s32 reactionScale);
/// `outReaction` may be null.
s32 damageComputeReceived(s32 attackKey, s32 unused, s32* outReaction, s32 victimIsCompanion);
s32 damageRollCriticalHit(const Enemy* enemy, u32 attackKey, s32 chanceMultiplier);
/// 0 without attacks.
s32 damagePackEnemyAttackKey(const Enemy* enemy, s32 attackIndex);
s32 damagePackAttackKey(const DamageAttack* attacks, s32 attackIndex);
/// Before the damage is taken off the creature's hit points.
void damageAccumulateLifeDrainHp(const Enemy* enemy, s32 attackKey, s32 damage, s32 unused);

enum DamageHazardVictim : s32 { DAMAGE_HAZARD_VICTIM_PLAYER = 0, DAMAGE_HAZARD_VICTIM_ENEMY = 1 };
u16 damageGetHazardDamage(s32 hazardKey, s32 victim);

// Of an attack's row, whatever the key's kind
s32 damageGetPlayerAttackReaction(s32 attackKey);
u16 damageGetPlayerAttackEffectId(s32 attackKey);
s32 damageGetPlayerAttackHitCooldown(s32 attackKey);
