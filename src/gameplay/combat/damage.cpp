// What a hit costs: hits by the heroine on creatures, and by creatures and rooms on her.
#include "gameplay/combat/damage.h"

#include "gameplay/collision/collision.h"
#include "gameplay/collision/geometry.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/damage_tables.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/enemy.h"
#include "main/memory/random.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

// Chances, and some factors, are out of 4096; the others are out of 256.
constexpr s32 DAMAGE_CHANCE_FRACTION_BITS = 12;
constexpr s32 DAMAGE_CHANCE_DRAW_MASK = 4095;
// One band is a thousand units. A distance is divided by this first, and the band then picks a
// class, so 3999 units are band 3 and class 2, while 4000 are band 4 and class 3.
constexpr s32 DAMAGE_DISTANCE_BAND = 1000;
// The band table goes no higher than class 4. This class is for bands past its end, from 16000
// units on.
constexpr s32 DAMAGE_DISTANCE_FARTHEST_CLASS = 5;

// From this row on an attack does not count as the heroine's own, so berserk, the energy shot
// combo and the skull crystal leave it alone.
constexpr u32 FIRST_PLAIN_ROW = 33; // companions' and others' weapons
constexpr u32 DAMAGE_LIFE_DRAIN_FIRST_ROW = 25, DAMAGE_LIFE_DRAIN_LEVEL_COUNT = 3;
// The low half of a creature's attack key: twelve bits of power, then four of reaction. 0x4303C is
// kind 4, reaction 3, power 60.
constexpr s32 POWER_MASK = 0xFFF, REACTION_SHIFT = 12, REACTION_MASK = 0xF;

// By the distance in bands.
constexpr u16 _gDamageDistanceBandClasses[16] = {0, 1, 2, 2, 3, 3, 3, 3, 4, 4, 4, 4, 4, 4, 4, 4};
// Takes the place of the weapon's own distance percents when an explosion rolls for a critical
// hit; its damage still goes by the weapon's row.
constexpr u16 _gDamageExplosionCriticalDistancePercent[DAMAGE_DISTANCE_CLASSES] = {120, 100, 80, 40, 40, 40};

// By difficulty.
constexpr u16 gDamageAttackDifficultyPercent[6] = {100, 75, 75, 60, 100, 0};
constexpr struct DamageReceivedScaleRow {
    u16 companionPercent[5], playerPercent[5]; // by the victim's hit points
} gDamageReceivedScaleRows[] = {
    {{20, 30, 40, 50, 60}, {50, 60, 70, 80, 100}},     {{20, 30, 40, 50, 60}, {100, 120, 140, 160, 200}},
    {{20, 30, 40, 50, 60}, {150, 180, 210, 240, 300}}, {{20, 30, 40, 50, 60}, {150, 180, 210, 240, 300}},
    {{10, 15, 20, 25, 30}, {25, 30, 35, 40, 50}},
};
// By tens of hit points; from 60 on the last counts.
constexpr u8 gDamageReceivedHpBands[] = {0, 0, 1, 2, 3, 3, 4};

// By what _comboRow() gives.
constexpr struct AttachmentEnergyShotComboScale {
    u16 damagePercent, criticalPercent;
} gAttachmentEnergyShotComboScales[] = {{100, 100}, {130, 125}, {140, 140}, {140, 125},
                                        {150, 140}, {150, 125}, {160, 140}};
// The last entry brings the scale to 0, but damageComputeReceived() still takes one hit point.
constexpr u16 gDamageAntibodyComboPercent[] = {100, 75, 70, 70, 60, 60, 50, 0};

// By hazard.
constexpr u16 _gDamageHazardPlayerRows[11] = {0, 0, 10, 15, 20};
constexpr u16 _gDamageHazardEnemyRows[11] = {0, 0, 180, 240, 520};

/// Of a combo, (level << 4) + count.
s32 _comboRow(s8 combo) {
    // A level moves on by two rows and a count by one: level 2, count 1 is row 3, and level 3,
    // count 2 is row 6. Callers test for combo 0 first, as it would give -2.
    return 2 * (combo / 16) + combo % 16 - 2;
}

bool _hasKind(u32 key, WorldCollisionKeyKind kind) {
    return key >> 16 == kind;
}
bool _isLifeDrain(u32 row) {
    // The subtraction is unsigned, so a row below the first wraps to a huge number and fails the
    // same comparison that shuts out the rows above. Rows 25 to 27 pass.
    return row - DAMAGE_LIFE_DRAIN_FIRST_ROW < DAMAGE_LIFE_DRAIN_LEVEL_COUNT;
}
const WeaponAttackRow& _weaponRow(u32 key) {
    return gWeaponAttackRows[key & DAMAGE_PLAYER_ATTACK_ROW_MASK];
}
const AttachmentLevelRow& _powerRow(u32 key) {
    return gAttachmentLevelTable[key & DAMAGE_PLAYER_ATTACK_ROW_MASK];
}
const AttackDistanceRow& _distanceRow(u32 key) {
    return gDamageAttackDistanceRows[key >> DAMAGE_PLAYER_ATTACK_DISTANCE_ROW_SHIFT &
                                     DAMAGE_PLAYER_ATTACK_DISTANCE_ROW_MASK];
}
s32 _distanceClass(u32 band) {
    return band < std::size(_gDamageDistanceBandClasses) ? _gDamageDistanceBandClasses[band]
                                                         : DAMAGE_DISTANCE_FARTHEST_CLASS;
}

// Powers take no account of distance, and have no least damage of one point.
u32 _computePowerAttack(u32 key) {
    const SceneCombatState& combat = gSceneCombatState;
    u32 amount = _powerRow(key).amount;
    if (_isLifeDrain(key & DAMAGE_PLAYER_ATTACK_ROW_MASK)) {
        // The targets share the amount in whole points: 250 among three is 83 each. With no target
        // counted the result is 0, which also keeps the division from failing.
        amount = combat.cyTargetCount ? amount / combat.cyTargetCount : 0;
    }
    // Adds 0 to 9 percent. The number is drawn even when the amount is 0, so a power always moves
    // the random sequence on by one.
    u32 damage = amount * static_cast<u32>(100 + randomNext() % 10) / 100;
    if (equipmentHasEffect(EQUIPMENT_EFFECT_OFUDA)) {
        damage = damage * 150 / 100;
    }
    return damage * gDamageAttackDifficultyPercent[combat.difficulty] / 100;
}

// Works in 256ths until the shift by 16, so that small rows keep their fractions through the
// percentages. Row 8 with 70 points and a draw of 15 goes 17920, then 20608, and at full force
// close by comes out as 80.
u32 _computeWeaponAttack(u32 key, u32 playerDistance, s32 scaledReaction, s32 reactionScale) {
    const WeaponAttackRow& row = _weaponRow(key);
    const bool isHers =
        !(key & DAMAGE_PLAYER_ATTACK_PLAIN) && (key & DAMAGE_PLAYER_ATTACK_ROW_MASK) < FIRST_PLAIN_ROW;
    const bool isBerserk = isHers && playerIsBerserk();
    // 384 in 256ths is one and a half times the amount.
    const u32 amount = row.amount * (isBerserk ? 384u : 256u);
    const u32 base = static_cast<u32>(100 + randomNext() % 20) * amount / 100;

    // The band has eight bits: very far away it begins anew.
    const s32 distanceClass = _distanceClass(playerDistance / DAMAGE_DISTANCE_BAND & 0xFF);
    const u32 percent = _distanceRow(key).damage[distanceClass] * 256u / 100;
    // A scaled reaction of 0 means none, so attacks without a reaction can't be singled out.
    // Without a match 256 leaves the damage as it is.
    const u32 scale =
        scaledReaction && scaledReaction == row.hitReaction ? static_cast<u32>(reactionScale) : 256;
    u32 damage = (percent * base >> 8) * scale >> 16;

    // These come after the fraction is gone, so each step rounds down to whole points: 80 with a
    // combo of 140 percent is 112, and the crystal then makes it 134.
    if (isHers) {
        if (const s8 combo = gAttachmentState.energyShotCombo) {
            damage = damage * gAttachmentEnergyShotComboScales[_comboRow(combo)].damagePercent / 100;
        }
        if (equipmentHasEffect(EQUIPMENT_EFFECT_SKULL_CRYSTAL)) {
            damage = damage * 120 / 100;
        }
    }
    damage = damage * gDamageAttackDifficultyPercent[gSceneCombatState.difficulty] / 100;
    // Distance or difficulty may round a weak hit down to nothing, yet it takes one point. A row
    // whose amount is 0 stays at 0.
    return amount ? std::max(damage, 1u) : damage;
}

/// From the heroine to the creature's middle.
u32 _distanceToPlayer(const Enemy* enemy, GfxCoord* player) {
    // Both frames are composed before their workm is read below, since the two places can only be
    // compared in the same space.
    actorRenderComposeCoord(enemy->coord);
    actorRenderComposeCoord(player);
    // The middle is given in the creature's own frame, so it has to go through the creature's
    // matrix; the heroine's place is just the translation of hers.
    const VECTOR middle = {enemy->bodyPos.vx, enemy->bodyPos.vy, enemy->bodyPos.vz, 0};
    const s32* const place = player->workm.t;
    const VECTOR way = collision::operator-
        (collision::toView(enemy->coord->workm, middle), {place[0], place[1], place[2], 0});
    return static_cast<u32>(std::sqrt(static_cast<double>(collision::squaredLength(way))));
}

} // namespace

u32 damageComputePlayerAttack(u32 attackKey, u32 playerDistance, s32 scaledReaction, s32 reactionScale) {
    // A key of another kind leaves here before any random number is drawn.
    if (!_hasKind(attackKey, WORLD_COLLISION_KIND_PLAYER_ATTACK)) {
        return 0;
    }
    return attackKey & DAMAGE_PLAYER_ATTACK_ATTACHMENT
               ? _computePowerAttack(attackKey)
               : _computeWeaponAttack(attackKey, playerDistance, scaledReaction, reactionScale);
}

s32 damageComputeReceived(s32 attackKey, s32, s32* outReaction, s32 victimIsCompanion) {
    // Written before the kind and the power are looked at, so the caller gets the reaction bits
    // even when the result is 0.
    if (outReaction) {
        *outReaction = attackKey >> REACTION_SHIFT & REACTION_MASK;
    }
    const s32 power = attackKey & POWER_MASK;
    if (!_hasKind(static_cast<u32>(attackKey), WORLD_COLLISION_KIND_ENEMY_ATTACK) || !power) {
        return 0;
    }
    const DamageReceivedScaleRow& row = gDamageReceivedScaleRows[gSceneCombatState.difficulty];
    const s32 hp = victimIsCompanion ? gMcSaveData[0].state.companionHp : gPlayerStatus.hp;
    // Clamped at both ends: hit points below zero count as the lowest band, and 60 or more as the
    // highest. 59 gives entry 5, which is band 3.
    const s32 band =
        gDamageReceivedHpBands[std::clamp<s32>(hp / 10, 0, std::size(gDamageReceivedHpBands) - 1)];
    s32 scale = 256 * (victimIsCompanion ? row.companionPercent : row.playerPercent)[band];
    // The combo protects the heroine alone; a companion's damage ignores it.
    if (const s8 combo = gAttachmentState.antibodyCombo; combo && !victimIsCompanion) {
        scale = scale * gDamageAntibodyComboPercent[_comboRow(combo)] / 100;
    }
    // The division comes before the power, which rounds down a little: at 80 percent 20480 becomes
    // 204, and a power of 60 costs 47. Any attack that has power costs at least one point.
    return std::max(scale / 100 * power >> 8, 1);
}

// Multiplies three chances, of the attack, the creature and the distance, and draws once against
// the product. Without a player, for powers, and for creatures with no chance of their own it
// returns 0 and draws nothing.
s32 damageRollCriticalHit(const Enemy* enemy, u32 attackKey, s32 chanceMultiplier) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    GfxCoord* const playerFrame = player ? modelObjectFrameOf(player) : nullptr;
    if (!playerFrame || attackKey & DAMAGE_PLAYER_ATTACK_ATTACHMENT || !enemy->param->critChance) {
        return 0;
    }
    const auto fraction = [](s32 percent) { return (percent << DAMAGE_CHANCE_FRACTION_BITS) / 100; };
    const AttackDistanceRow& row = _distanceRow(attackKey);
    // Sixteen bits of the band are kept here, so 256000 units still count as farthest, where the
    // damage would begin anew.
    const s32 distanceClass =
        _distanceClass(_distanceToPlayer(enemy, playerFrame) / DAMAGE_DISTANCE_BAND & 0xFFFF);
    // For the chance, too, the distance percents of the weapon's damage are used, unless the
    // attack explodes.
    const s32 byDistance = _weaponRow(attackKey).hitReaction == DAMAGE_PLAYER_REACTION_EXPLOSION
                               ? _gDamageExplosionCriticalDistancePercent[distanceClass]
                               : row.damage[distanceClass];
    const s32 byAttack = row.critical[attackKey & DAMAGE_PLAYER_ATTACK_ALTERNATE_CRITICAL ? 1 : 0];

    // With 40 percent for the attack, 50 for the creature and 90 for the distance: 1638 times 2048
    // gives 819, and times 3686 gives 737 of 4096, about 18 percent.
    s32 chance = fraction(byAttack) * fraction(enemy->param->critChance) >> DAMAGE_CHANCE_FRACTION_BITS;
    chance = chance * fraction(byDistance) >> DAMAGE_CHANCE_FRACTION_BITS;
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP) {
        chance *= 2;
    }
    if (const s8 combo = gAttachmentState.energyShotCombo) {
        chance = chance * gAttachmentEnergyShotComboScales[_comboRow(combo)].criticalPercent / 100;
    }
    // The draw is 0 to 4095, so a chance of 0 never hits and one of 4096 or more always does. A
    // multiplier of 0 counts as 1.
    return (randomNext() & DAMAGE_CHANCE_DRAW_MASK) < chance * (chanceMultiplier ? chanceMultiplier : 1);
}

s32 damagePackEnemyAttackKey(const Enemy* enemy, s32 attackIndex) {
    // The key 0 is of no attack's kind, so damageComputeReceived() makes it cost nothing.
    return enemy->param ? damagePackAttackKey(enemy->param->attacks, attackIndex) : 0;
}

// Packs what damageComputeReceived() takes apart. The index is not checked against the list, so it
// must name an attack that is there. Power above 4095 loses its upper bits.
s32 damagePackAttackKey(const DamageAttack* attacks, s32 attackIndex) {
    if (!attacks) {
        return 0;
    }
    const DamageAttack& attack = attacks[attackIndex];
    return WORLD_COLLISION_KIND_ENEMY_ATTACK << 16 | (attack.reaction & REACTION_MASK) << REACTION_SHIFT |
           (attack.power & POWER_MASK);
}

void damageAccumulateLifeDrainHp(const Enemy* enemy, s32 attackKey, s32 damage, s32) {
    if (_isLifeDrain(static_cast<u32>(attackKey) & DAMAGE_PLAYER_ATTACK_ROW_MASK)) {
        // Capped at the hit points that are left: a hit of 87 on a creature with 40 adds 40. Once
        // the damage is taken off, the cap would be too low.
        gSceneCombatState.lifeDrainHp +=
            static_cast<s32>(std::min(static_cast<u32>(damage), static_cast<u32>(enemy->hp)));
    }
}

// The row is the low half of the key and must be below 11, the length of both tables. Rows without
// a value of their own cost 0, as does an unknown victim.
u16 damageGetHazardDamage(s32 hazardKey, s32 victim) {
    const s32 row = hazardKey & 0xFFFF;
    switch (victim) {
    case DAMAGE_HAZARD_VICTIM_PLAYER:
        return _gDamageHazardPlayerRows[row];
    case DAMAGE_HAZARD_VICTIM_ENEMY:
        return _gDamageHazardEnemyRows[row];
    default:
        return 0;
    }
}

// The attachment bit decides which table the row belongs to, here and in the two functions below;
// the same row number means different attacks in each.
s32 damageGetPlayerAttackReaction(s32 attackKey) {
    const u32 key = static_cast<u32>(attackKey);
    return key & DAMAGE_PLAYER_ATTACK_ATTACHMENT ? _powerRow(key).outcome.hitReaction
                                                 : _weaponRow(key).hitReaction;
}

u16 damageGetPlayerAttackEffectId(s32 attackKey) {
    const u32 key = static_cast<u32>(attackKey);
    return key & DAMAGE_PLAYER_ATTACK_ATTACHMENT ? _powerRow(key).effectId : _weaponRow(key).effectId;
}

s32 damageGetPlayerAttackHitCooldown(s32 attackKey) {
    const u32 key = static_cast<u32>(attackKey);
    return key & DAMAGE_PLAYER_ATTACK_ATTACHMENT ? _powerRow(key).hitCooldown : _weaponRow(key).hitCooldown;
}
