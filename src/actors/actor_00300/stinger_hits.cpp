// What touches a stinger, and what it sees.
#include "actors/actor_00300/actor_00300.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/effects/effect.h"
#include "main/tasks/task.h"

#include <algorithm>
#include <cstdint>

namespace actor_00300 {

namespace {

// With the 120 in _beginHurt this makes three grades: below 80 only the chest twists, from 80 it
// flinches, from 120 it falls.
constexpr s32 FLINCH_DAMAGE = 80;
// What she loses and what it gains. It pays for one healing or four fireballs.
constexpr s32 DRAINED_MP = 20, DRAIN_HALO = 0x20001;
constexpr SVECTOR ARM_TIP = {-500, 500, 0, 0};

// Sets marks for later and decides nothing itself. It has to run before the damage is judged,
// because _die reads bursts and the choice of reaction reads knockDown.
void _react(Enemy* enemy, Work& stinger, s32 key) {
    switch (damageGetPlayerAttackReaction(key)) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
        stinger.knockDown = true;
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        stinger.death.bursts = true;
        break;
    }
}

// A bursting stinger skips the fall. One that already lies there goes on lying, and _lie ends it
// when the clip is through; starting at HURT_BEGIN would make it fall a second time.
void _die(Task* task, Work& stinger) {
    if (stinger.death.bursts) {
        stinger.enter(ACTION_DEAD);
        task->state = TASK_DEATH;
        return;
    }
    const bool isFallen =
        stinger.rig.clip == CLIP_KNOCK_DOWN_BACK || stinger.rig.clip == CLIP_KNOCK_DOWN_FRONT;
    stinger.enter(ACTION_HURT, isFallen ? HURT_DOWN : HURT_BEGIN);
}

void _takeHit(Enemy* enemy, Task* task, Work& stinger, const WorldCollisionContact& contact) {
    GfxCoord& chest = partOf(task, CHEST);
    _react(enemy, stinger, contact.key);
    stinger.hitFromFront = isHitFromAhead(enemy, contact.key);
    CreatureHit hit = readHit(enemy, contact);
    // Fire does half damage, 90 becoming 45, and can't be critical.
    if (hit.reaction == DAMAGE_PLAYER_REACTION_INCENDIARY) {
        hit.damage >>= 1;
    } else {
        rollCriticalHit(enemy, hit, &chest);
    }
    applyHit(enemy, hit);
    // Held to 32767, since a larger number would turn negative as s16 and fail the knock-down
    // test.
    stinger.hitDamage = static_cast<s16>(std::min<s32>(hit.damage, INT16_MAX));

    if (enemy->hp <= 0) {
        _die(task, stinger);
    } else {
        // The hit might have burst it but didn't kill; left set, the mark would make a later,
        // ordinary death a burst.
        stinger.death.bursts = false;
        // While it is already hurt even a heavy hit only twists the chest, so quick hits can't
        // restart the reaction again and again.
        if ((hit.damage < FLINCH_DAMAGE && !stinger.knockDown) || stinger.action == ACTION_HURT) {
            stinger.twist.start();
        } else {
            stinger.enter(ACTION_HURT);
        }
    }
    showHit(stinger.hits, hit, &chest);
}

/// Once a strike.
void _drainHer(const Task* task, Work& stinger) {
    // A stinger can be without its arm, and then the strike has no effect. The arm is tested
    // first, so its frame below is never taken from null.
    const Task* const arm = drainArmOf(task);
    if (!arm || !landsOnce(stinger.drain)) {
        return;
    }
    playerStateSpendMp(DRAINED_MP);
    stinger.mp += DRAINED_MP;
    effectSpawn(gRoomEffectHaloId, &rootOf(arm), DRAIN_HALO, &ARM_TIP);
}

// Takes the composed matrix rather than the local one, so that her part and the stinger's root are
// in the same space for the wall test.
SVECTOR _inView(const GfxCoord& frame) {
    const s32* const place = frame.workm.t;
    return shortVector(place[0], place[1], place[2]);
}

/// What it saw it remembers for a while, but a wall between them makes it forget.
void _look(const Task* task, Work& stinger) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    stinger.playerSeen = false;
    if (player && stinger.sight.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER) {
        const SVECTOR hers = _inView(partOf(player, 3)), own = _inView(rootOf(task));
        stinger.playerSeen = !worldCollisionSegmentOccluded(&hers, &own);
        stinger.alertTimer = stinger.playerSeen ? ALERT_FRAMES : s16{0};
    } else {
        stinger.alertTimer = std::max<s16>(stinger.alertTimer - 1, 0);
    }
    worldCollisionClearContacts(stinger.sight.contacts);
}

} // namespace

// The place is settled before the hits, and the hit contacts are cleared only after both the hits
// and the pushing have been given them.
void resolveContacts(Enemy* enemy, Task* task, Work& stinger) {
    GfxCoord& root = rootOf(task);
    settleOnGrid(root, stinger.grid, stinger.gait.previousPosition);
    keepOffWalls(root, stinger.hit, stinger.gait.previousPosition); // as it falls for the last time
    takeHits(stinger.hits, stinger.hit, [&](const WorldCollisionContact& contact) {
        // Tested for each contact, so once one of them kills, the others of the same frame are
        // ignored.
        if (enemy->hp > 0) {
            _takeHit(enemy, task, stinger, contact);
        }
    });
    pushOffCreatures(root, partOf(task, CHEST), stinger.hit);
    worldCollisionClearContacts(stinger.hit.contacts);
    _drainHer(task, stinger);
    _look(task, stinger);
}

void takeStatus(Enemy* enemy, Work& stinger) {
    takeReaction(enemy, ENEMY_REACTION_STAGGERED);
    // A hurt stinger finishes its reaction before a stun can take hold.
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP && stinger.action != ACTION_HURT) {
        stinger.enter(ACTION_BUILDUP);
    }
    if (enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME) {
        const s16 before = enemy->hp;
        if (takeDamageOverTime(enemy)) {
            stinger.enter(ACTION_HURT);
        }
        // The health lost, say 50 - 47 = 3, is noted as if it were a hit, so a stinger on its
        // round is roused by it too.
        stinger.hitDamage = static_cast<s16>(before - enemy->hp);
    }
}

} // namespace actor_00300
