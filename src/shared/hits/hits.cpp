// What the heroine's attacks do to every creature alike.
#include "shared/hits/hits.h"

#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/model_object.h"
#include "shared/moves/steering.h"

#include <algorithm>
#include <cstdint>

// Carries an attack from contact to lost hit points. beginHits() opens the frame by forgetting the
// attack shown last and lowering the cooldown; then a contact is read into a CreatureHit, which
// may be multiplied, is applied to the enemy, and is shown. The multipliers change the hit in
// place, so they must run before applyHit(). showHit() sets the cooldown that beginHits() lowers,
// and reactions stay as bits in the enemy's `reactionFlags` until they are taken.
void beginHits(HitMemory& hits) {
    hits.shownKey = 0;
    hits.cooldown = std::max<s16>(hits.cooldown - 1, 0);
}

void showMotes(HitMemory& hits, const WorldCollisionContact& contact) {
    if (hits.motes && contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK &&
        damageGetPlayerAttackEffectId(contact.key) == EFFECT_HIT_KIND_LIFE_DRAIN_MOTES) {
        effectSpawnHit(EFFECT_HIT_KIND_LIFE_DRAIN_MOTES, hits.motes, nullptr, &hits.effect);
    }
}

CreatureHit readHit(const Enemy* enemy, const WorldCollisionContact& contact) {
    const GfxCoord& root = *modelObjectFrameOf(enemy->task);
    return readHit(contact, distanceTo(root, playerActorPlace(contact.key)));
}

CreatureHit readHit(const WorldCollisionContact& contact, s32 distance) {
    return {.key = contact.key,
            .damage = static_cast<s32>(damageComputePlayerAttack(contact.key, distance, 0, 0)),
            .reaction = damageGetPlayerAttackReaction(contact.key)};
}

bool isHitFromAhead(const Enemy* enemy, s32 key) {
    const MATRIX root = inRoom(*modelObjectFrameOf(enemy->task));
    const VECTOR3 attacker = playerActorPlace(key);
    // Projects the way to the attacker onto the root's z axis. Only the sign matters, so nothing
    // is scaled back, and 64 bits hold the products of long distances. An attacker exactly to the
    // side gives 0 and counts as ahead.
    const s64 ahead = s64{root.m[0][2]} * (attacker.vx - root.t[0]) +
                      s64{root.m[1][2]} * (attacker.vy - root.t[1]) +
                      s64{root.m[2][2]} * (attacker.vz - root.t[2]);
    return ahead >= 0;
}

bool rollCriticalHit(const Enemy* enemy, CreatureHit& hit, GfxCoord* coord, const CriticalHit& how) {
    if (!damageRollCriticalHit(enemy, hit.key, how.chance)) {
        return false;
    }
    hit.damage *= how.factor;
    if (how.flash != HIT_FLASH_NONE) {
        effectSpawn(EFFECT_CRITICAL_HIT, coord, how.flash, nullptr);
    }
    return true;
}

void multiplyHit(CreatureHit& hit, s32 factor, HitFlash flash, GfxCoord* coord) {
    // Looks at the damage before it is multiplied, so a factor of 0 would still flash.
    if (hit.damage && flash != HIT_FLASH_NONE) {
        effectSpawn(EFFECT_CRITICAL_HIT, coord, flash, nullptr);
    }
    hit.damage *= factor;
}

void hurtEnemy(Enemy* enemy, s32 damage, Enemy* shownOver) {
    // Only the number goes to `shownOver`; the hit points always come from `enemy`. It shows the
    // whole damage, even where the clamp below cuts the loss.
    worldTargetAddReadoutAmount(&(shownOver ? shownOver : enemy)->node, damage, 0);
    // However far they fall, they don't wrap.
    enemy->hp = static_cast<s16>(std::clamp<s32>(enemy->hp - damage, INT16_MIN, INT16_MAX));
}

void applyHit(Enemy* enemy, const CreatureHit& hit, Enemy* shownOver) {
    // Drained life is reckoned from the multiplied damage, while `hp` is still what it was before
    // the hit.
    damageAccumulateLifeDrainHp(enemy, hit.key, hit.damage, 0);
    hurtEnemy(enemy, hit.damage, shownOver);
}

CreatureHit sufferHit(Enemy* enemy, const WorldCollisionContact& contact, GfxCoord* coord,
                      const CriticalHit& how) {
    // The returned hit holds the damage after the critical roll, ready for showHit() and
    // startReaction().
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, coord, how);
    applyHit(enemy, hit);
    return hit;
}

void showHit(HitMemory& hits, const CreatureHit& hit, GfxCoord* coord, const SVECTOR* at) {
    if (hit.key != hits.shownKey) {
        effectSpawnHit(damageGetPlayerAttackEffectId(hit.key), coord, at, &hits.effect);
        hits.shownKey = hit.key;
    }
    // Runs for a repeated key, too. beginHits() lowers the value before the next contacts are
    // read, so a cooldown of 3 shields the rest of this frame and two more. An attack without one
    // leaves the old value alone.
    if (const s32 cooldown = damageGetPlayerAttackHitCooldown(hit.key); cooldown > 0) {
        hits.cooldown = static_cast<s16>(cooldown);
    }
}

void startReaction(Enemy* enemy, const CreatureHit& hit) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
        damageStartEnemyStagger(enemy);
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    }
}

bool takeReaction(Enemy* enemy, u8 reaction) {
    const bool isThere = enemy->reactionFlags & reaction;
    // Clears just the asked bits, so other reactions go on waiting. If `reaction` holds several
    // bits, one of them is enough for true.
    enemy->reactionFlags &= static_cast<u8>(~reaction);
    return isThere;
}

bool isStunOver(Enemy* enemy) {
    const bool isOver = damageTickEnemyBuildup(enemy) != 0;
    if (isOver) {
        takeReaction(enemy, ENEMY_REACTION_BUILDUP);
    }
    return isOver;
}

bool takeDamageOverTime(Enemy* enemy, s32 divisor) {
    if (!(enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME)) {
        return false;
    }
    // The division drops the rest: a tick of 3 with a divisor of 4 hurts nobody and gives false.
    // The divisor must not be 0.
    const s32 damage = damageTickEnemyDamageOverTime(enemy) / divisor;
    if (damage) {
        hurtEnemy(enemy, damage);
    }
    // Asked after the tick, so the damage of the last frame still counts.
    if (damageIsEnemyDamageOverTimeExpired(enemy)) {
        enemy->reactionFlags &= static_cast<u8>(~ENEMY_REACTION_DAMAGE_OVER_TIME);
    }
    return damage != 0;
}
