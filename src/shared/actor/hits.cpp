// What the heroine's attacks do to every creature alike.
#include "shared/actor/hits.h"

#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scenes/enemy.h"
#include "shared/actor/steering.h"

#include <algorithm>
#include <cstdint>

namespace {

constexpr s32 CRITICAL_FACTOR = 4;

/// However far below 0 a hit goes, the hit points don't wrap.
void _lose(Enemy* enemy, s32 damage) {
    // The difference is taken in s32 and held before the cast: 10 hit points less 40000 give
    // -39990, which becomes -32768.
    enemy->hp = static_cast<s16>(std::max<s32>(enemy->hp - damage, INT16_MIN));
}

} // namespace

void beginHits(HitMemory& hits) {
    hits.shownKey = 0;
    // This counts down before isHit() compares with 0, so a cooldown of 3 blocks the rest of its
    // own frame and the next two, and the third counts again.
    hits.cooldown = std::max<s16>(hits.cooldown - 1, 0);
}

CreatureHit readHit(const Enemy* enemy, const WorldCollisionContact& contact) {
    const GfxCoord& root = *modelObjectFrameOf(enemy->task);
    const s32 distance = distanceTo(root, playerActorPlace(contact.key));
    return {.key = contact.key,
            .damage = static_cast<s32>(damageComputePlayerAttack(contact.key, distance, 0, 0)),
            .reaction = damageGetPlayerAttackReaction(contact.key)};
}

void rollCriticalHit(const Enemy* enemy, CreatureHit& hit, GfxCoord* coord) {
    // The damage is raised in the hit itself, so this has to come before applyHit() for the
    // readout, the drain and the loss to be fourfold.
    if (damageRollCriticalHit(enemy, hit.key, 0)) {
        hit.damage *= CRITICAL_FACTOR;
        effectSpawn(EFFECT_CRITICAL_HIT, coord, 0, nullptr);
    }
}

void applyHit(Enemy* enemy, const CreatureHit& hit) {
    worldTargetAddReadoutAmount(&enemy->node, hit.damage, 0);
    // The drain is reckoned while the enemy still has the hit points from before this hit.
    damageAccumulateLifeDrainHp(enemy, hit.key, hit.damage, 0);
    _lose(enemy, hit.damage);
}

void showHit(HitMemory& hits, const CreatureHit& hit, GfxCoord* coord) {
    if (hit.key != hits.shownKey) {
        effectSpawnHit(damageGetPlayerAttackEffectId(hit.key), coord, nullptr, &hits.effect);
        hits.shownKey = hit.key;
    }
    // An attack without a cooldown leaves a running one as it is. A positive one also shuts out
    // the contacts that are still to be read in this frame.
    if (const s32 cooldown = damageGetPlayerAttackHitCooldown(hit.key); cooldown > 0) {
        hits.cooldown = static_cast<s16>(cooldown);
    }
}

bool takeDamageOverTime(Enemy* enemy) {
    if (!(enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME)) {
        return false;
    }
    const s32 damage = damageTickEnemyDamageOverTime(enemy);
    if (damage) {
        worldTargetAddReadoutAmount(&enemy->node, damage, 0);
        _lose(enemy, damage);
    }
    // Asked after the tick, so the damage of the last one is still taken and reported.
    if (damageIsEnemyDamageOverTimeExpired(enemy)) {
        enemy->reactionFlags &= static_cast<u8>(~ENEMY_REACTION_DAMAGE_OVER_TIME);
    }
    return damage != 0;
}
