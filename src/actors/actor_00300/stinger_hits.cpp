// What touches a stinger, and what it sees.
#include "actors/actor_00300/actor_00300.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/effects/effect.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <cstring>

namespace actor_00300 {

namespace {

constexpr s32 REACTION_BURST = 4;
constexpr s32 FLINCH_DAMAGE = 80;
constexpr s32 DRAINED_MP = 20, DRAIN_HALO = 0x20001;
constexpr SVECTOR ARM_TIP = {-500, 500, 0, 0};
constexpr s16 TWIST_FADES = 32;

/// Draws once for both angles.
void _actor00300TiltMagnitude(StingerWork& stinger) {
    const auto angle = [](s32 bits) {
        const s32 size = 64 + (bits & 127);
        return static_cast<s16>(bits & 1 ? size : -size);
    };
    const s32 random = randomNext();
    stinger.hitTwist = {angle(random & 0xFF), angle(random >> 8), 0, 0};
}

void _react(Enemy* enemy, StingerWork& stinger, s32 key) {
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
    case REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        stinger.burstRequested = true;
        break;
    }
}

bool _isInFront(const MATRIX& root, const VECTOR3& place) {
    const s64 ahead = s64{root.m[0][2]} * (place.vx - root.t[0]) +
                      s64{root.m[1][2]} * (place.vy - root.t[1]) + s64{root.m[2][2]} * (place.vz - root.t[2]);
    return ahead >= 0;
}

void _die(Task* task, StingerWork& stinger) {
    if (stinger.burstRequested) {
        stinger.enter(ACTOR_00300_ACTION_DEAD);
        task->state = ACTOR_00300_TASK_DEATH;
        return;
    }
    const bool isFallen = stinger.rig.clip == ACTOR_00300_ANIM_KNOCK_DOWN_BACK ||
                          stinger.rig.clip == ACTOR_00300_ANIM_KNOCK_DOWN_FRONT;
    stinger.enter(ACTOR_00300_ACTION_HURT, isFallen ? STINGER_HURT_DOWN : STINGER_HURT_BEGIN);
}

void _takeHit(Enemy* enemy, Task* task, StingerWork& stinger, const WorldCollisionContact& contact) {
    GfxCoord& chest = partOf(task, ACTOR_00300_HIT_PART);
    _react(enemy, stinger, contact.key);
    stinger.hitFromFront = _isInFront(rootOf(task).coord, playerActorPlace(contact.key));
    CreatureHit hit = readHit(enemy, contact);
    if (hit.reaction == DAMAGE_PLAYER_REACTION_INCENDIARY) {
        hit.damage >>= 1;
    } else {
        rollCriticalHit(enemy, hit, &chest);
    }
    applyHit(enemy, hit);
    stinger.hitDamage = static_cast<s16>(std::min<s32>(hit.damage, INT16_MAX));

    if (enemy->hp <= 0) {
        _die(task, stinger);
    } else {
        stinger.burstRequested = false;
        if ((hit.damage < FLINCH_DAMAGE && !stinger.knockDown) || stinger.action == ACTOR_00300_ACTION_HURT) {
            _actor00300TiltMagnitude(stinger);
        } else {
            stinger.enter(ACTOR_00300_ACTION_HURT);
        }
    }
    showHit(stinger.hits, hit, &chest);
}

/// As it falls for the last time. Heights don't change.
void _keepChestOffWalls(GfxCoord& root, const StingerWork& stinger) {
    if (!(stinger.hit.body.flags & WORLD_COLLISION_BODY_GRID_ENABLED)) {
        return;
    }
    WorldCollisionDelta push;
    const s32 result = worldCollisionResolvePushback(stinger.hit.contacts, &push, 3, nullptr);
    if (result == WORLD_COLLISION_PUSHBACK_OPPOSED) {
        root.coord.t[0] = stinger.previousPosition.vx;
        root.coord.t[2] = stinger.previousPosition.vz;
    } else if (result == WORLD_COLLISION_PUSHBACK_GRID_HIT) {
        root.coord.t[0] += push.fixed.vx.parts.whole;
        root.coord.t[2] += push.fixed.vz.parts.whole;
    }
}

/// Once a strike.
void _drainHer(const Task* task, StingerWork& stinger) {
    const Task* const arm = drainArmOf(task);
    if (!arm || !touchesAnything(stinger.drain)) {
        return;
    }
    setBodyOn(stinger.drain.body, false);
    worldCollisionClearContacts(stinger.drain.contacts);
    playerStateSpendMp(DRAINED_MP);
    stinger.mp += DRAINED_MP;
    effectSpawn(gRoomEffectHaloId, &rootOf(arm), DRAIN_HALO, &ARM_TIP);
}

SVECTOR _inView(const GfxCoord& frame) {
    const s32* const place = frame.workm.t;
    return {static_cast<s16>(place[0]), static_cast<s16>(place[1]), static_cast<s16>(place[2]), 0};
}

/// What it saw it remembers for a while, but a wall between them makes it forget.
void _look(const Task* task, StingerWork& stinger) {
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

void resolveContacts(Enemy* enemy, Task* task, StingerWork& stinger) {
    GfxCoord& root = rootOf(task);
    settleOnGrid(root, stinger.grid, stinger.previousPosition);
    _keepChestOffWalls(root, stinger);
    beginHits(stinger.hits);
    for (const WorldCollisionContact& contact : stinger.hit.contacts) {
        if (isHit(stinger.hits, contact) && enemy->hp > 0) {
            _takeHit(enemy, task, stinger, contact);
        }
    }
    pushOffCreatures(root, partOf(task, ACTOR_00300_HIT_PART), stinger.hit);
    worldCollisionClearContacts(stinger.hit.contacts);
    _drainHer(task, stinger);
    _look(task, stinger);
}

void takeStatus(Enemy* enemy, StingerWork& stinger) {
    enemy->reactionFlags &= static_cast<u8>(~ENEMY_REACTION_STAGGERED);
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP && stinger.action != ACTOR_00300_ACTION_HURT) {
        stinger.enter(ACTOR_00300_ACTION_BUILDUP);
    }
    if (enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME) {
        const s16 before = enemy->hp;
        if (takeDamageOverTime(enemy)) {
            stinger.enter(ACTOR_00300_ACTION_HURT);
        }
        stinger.hitDamage = static_cast<s16>(before - enemy->hp);
    }
}

void twistChest(Task* task, StingerWork& stinger) {
    SVECTOR& twist = stinger.hitTwist;
    if (!twist.vx && !twist.vy) {
        return;
    }
    GfxCoord& chest = partOf(task, ACTOR_00300_HIT_PART);
    MATRIX turn, turned;
    RotMatrix(&twist, &turn);
    MulMatrix0(&chest.coord, &turn, &turned);
    std::memcpy(chest.coord.m, turned.m, sizeof turned.m);
    chest.composeStamp = 0;
    for (s16* const angle : {&twist.vx, &twist.vy}) {
        *angle = static_cast<s16>(std::abs(*angle) <= TWIST_FADES ? 0
                                  : *angle > 0                    ? *angle - TWIST_FADES
                                                                  : *angle + TWIST_FADES);
    }
}

} // namespace actor_00300
