// A generator's life support: a small machine that bears some shots, and bursts. What depends on it looks at
// its hit points.
#include "actors/actor_105300/generator.h"

#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "shared/hits/death.h"

#include <algorithm>

namespace actor_105300 {

namespace {

constexpr EnemyParams _gGeneratorLifeSupportParams = {.hpMax = 250, .critChance = 100};

struct Support {
    const Plant* plant;
    CreatureBody<1> hit;
    HitMemory hits;
    s16 untilSparks; // frames in which no new ones fly
    s16 frames;      // since it burst
};

// Sparks fly at most every tenth running frame, while the cooldown and the sound follow each hit
// that hurts without breaking. With untilSparks set to 10, the next update makes it 9 before it
// reads hits; the tenth makes it 0 and may spark again.
void _showDamage(const Enemy* enemy, GfxCoord& frame, Support& support, const CreatureHit& hit) {
    constexpr s16 PAUSE = 10;
    if (support.untilSparks == 0) {
        if (hit.reaction == DAMAGE_PLAYER_REACTION_INCENDIARY) {
            effectSpawnHit(EFFECT_HIT_KIND_BLAST, &frame, nullptr, &support.hits.effect);
        }
        effectSpawnHit(EFFECT_HIT_KIND_SPARK_BURST, &frame, nullptr, &support.hits.effect);
        support.untilSparks = PAUSE;
    }
    // A negative cooldown counts as none.
    support.hits.cooldown = static_cast<s16>(std::max(damageGetPlayerAttackHitCooldown(hit.key), 0));
    enemySound(enemy, support.plant->sounds | SOUND_SUPPORT_IS_HIT, frame);
}

// Hit points are taken before the effects are chosen, because a shot that empties them gets no
// sparks: supportUpdate then finds 0 or less and bursts the machine in the same frame.
void _takeHit(Enemy* enemy, const Task* task, Support& support, const WorldCollisionContact& contact) {
    if (contact.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) {
        hurtEnemy(enemy, 0); // powers do nothing to it
        return;
    }
    GfxCoord& frame = rootOf(task);
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &frame);
    hurtEnemy(enemy, hit.damage);
    if (enemy->hp > 0 && hit.damage > 0) {
        _showDamage(enemy, frame, support, hit);
    }
}

void _burst(const Enemy* enemy, Task* task, const Support& support) {
    constexpr s32 EXPLOSION = 0x10002400, SMOKE = 0x32FF1400;
    GfxCoord& frame = rootOf(task);
    effectSpawn(EFFECT_EXPLOSION, &frame, EXPLOSION, nullptr);
    effectSpawn(EFFECT_SMOKE_PUFF, &frame, SMOKE, nullptr);
    enemySound(enemy, support.plant->sounds | SOUND_SUPPORT_BREAKS, frame);
    task->state = TASK_DEATH;
}

} // namespace

void supportSpawn(Enemy* enemy, Task* task, const Plant& plant) {
    Support* const support = enemyAllocWork<Support>(enemy, task);
    if (!support) {
        return;
    }
    // Only the address is kept, so the plant must outlive its life support.
    support->plant = &plant;
    GfxCoord& frame = rootOf(task);
    // The frame hangs on the view and not on the generator, so supportPlace is not relative to the
    // machine it belongs to.
    frame.parent = &gGfxViewCoord;
    placeAt(frame.coord, plant.supportPlace);
    enemyBegin(enemy, task, _gGeneratorLifeSupportParams,
               {.contacts = support->hit.contacts, .lockState = WORLD_TARGET_HIDE_HP, .isOutOfBattle = true});
    support->hits.effect = {.coord = &frame, .spawnArgLo = 0x500, .spawnArgHi = 2};
    linkBody(task, support->hit,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .radius = 200,
              .key = plant.key,
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    task->state = TASK_UPDATE;
}

void supportUpdate(Enemy* enemy, Task* task) {
    Support& support = workOf<Support>(task);
    if (creatureGate(enemy, task) != CREATURE_RUNS) {
        return;
    }
    support.untilSparks = std::max<s16>(support.untilSparks - 1, 0);
    takeHits<_takeHit>(enemy, task, support);
    // Contacts are cleared once read, so a hit left in them can't count again in the next frame.
    worldCollisionClearContacts(support.hit.contacts);
    // This asks for hit points and not for a hit, so emptying them from elsewhere bursts it as
    // well.
    if (enemy->hp <= 0) {
        _burst(enemy, task, support);
    }
}

// Works through the death that _burst began: the fall on the first call, the removal on the 61st.
// Calls made while the combat actors are halted don't count, so a pause stretches the wait.
void supportDie(Enemy* enemy, Task* task) {
    constexpr s16 GONE_AFTER = 61;
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    Support& support = workOf<Support>(task);
    if (support.frames == 0) {
        creatureFall(enemy, task, support, {.keepsColor = true, .isUnpaid = true});
    }
    if (++support.frames == GONE_AFTER) {
        enemyDestroy(enemy, task);
    }
}

} // namespace actor_105300
