// The watcher: an eye on a wall that stays in its place, or goes to and fro. Whom it sees it shoots at, with
// one of five weapons: watcher_weapons.cpp.
#include "actors/actor_02100/actor_02100.h"

#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/hits/death.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_02100 {

namespace {

constexpr s32 PARTS = 3;
CY_MODEL("actor_102100", _gWatcherBody, PARTS);

// --- Its numbers. Times are in frames.

constexpr EnemyParams _gParams = {.attacks = WEAPON_ATTACKS, .hpMax = 70, .exp = 15, .critChance = 100};

constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = 400,
    .key = WORLD_COLLISION_KIND_ENEMY << 16 | 21,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};

/// Of an attack's key. Others don't hurt it: its own beam touches it, too.
constexpr s32 HER_ROWS_END = 0x2100, ROWS = 0x3F00;
// Frames after a shown hit in which further hits, though they still hurt, show nothing.
constexpr s16 SPARK_PAUSE = 10;
constexpr s32 EXPLOSION = 0x10002400, SMOKE = 0x32FF1400;

constexpr s16 SCAN_PAUSE = 4; // after a change of views

constexpr s32 PATROL_SPEED = 25;
// One unit of range is a leg of 40 frames, which at a speed of 25 makes 1000 units of way.
constexpr s16 PATROL_UNIT = 40, PATROL_PAUSE = 60;
constexpr s32 PATROL_RANGES = 5; // a placement's is the first digit of its variant

constexpr s16 LINGER_FRAMES = 60;

// --- It goes to and fro

enum PatrolStep : s16 { GOES_OUT, WAITS_OUT, GOES_BACK, WAITS_BACK, PATROL_STEPS };

// Runs one frame of a round trip in four steps. Out and back add and subtract the same whole
// numbers for the same count of frames, so rounding leaves no drift. Only _watch calls it: an
// attack freezes the trip, which later goes on from the same frame.
void _patrol(const Enemy* enemy, GfxCoord& root, Work& watcher) {
    const bool isWaiting = watcher.patrolStep == WAITS_OUT || watcher.patrolStep == WAITS_BACK;
    if (!isWaiting) {
        const s32 side = watcher.patrolStep == GOES_OUT ? 1 : -1;
        moveBy(root.coord, watcher.patrolWay.vx * side, watcher.patrolWay.vy * side,
               watcher.patrolWay.vz * side);
        root.composeStamp = 0;
        // The loop starts with a leg's first frame. After an attack in mid-leg the timer is past 0
        // and the loop has been stopped, so the rest of that leg is silent.
        if (watcher.patrolTimer == 0) {
            loopSound(enemy, root, watcher, SOUND_PATROLS);
        } else if (watcher.loop) {
            sndEvtRequestScriptMix(watcher.loop, worldCoordGetOriginAudioPan(&root),
                                   worldCoordGetOriginAudioDepth(&root));
        }
    }
    if (++watcher.patrolTimer < (isWaiting ? PATROL_PAUSE : watcher.patrolFrames)) {
        return;
    }
    watcher.patrolTimer = 0;
    watcher.patrolStep = static_cast<s16>((watcher.patrolStep + 1) % PATROL_STEPS);
    if (!isWaiting) {
        loopSound(enemy, root, watcher, 0);
        enemySound(enemy, SOUND_STOPS, root);
    }
}

// --- It is hit

void _showDamage(GfxCoord& root, Work& watcher, const CreatureHit& hit) {
    constexpr SVECTOR IN_FRONT = {0, 0, 200, 0};
    if (watcher.sparkTimer) {
        return;
    }
    if (hit.reaction == DAMAGE_PLAYER_REACTION_INCENDIARY) {
        const EffectSpawnArg& look = watcher.hits.effect;
        effectSpawn(EFFECT_HIT_BLAST, &root, look.spawnArgHi << 16 | look.spawnArgLo, &IN_FRONT);
    }
    effectSpawnHit(EFFECT_HIT_KIND_SPARK_BURST, &root, &IN_FRONT, &watcher.hits.effect);
    watcher.sparkTimer = SPARK_PAUSE;
}

// Setting the state here makes _live skip watching and attacking in the same frame.
void _explode(const Enemy* enemy, Task* task) {
    GfxCoord& root = rootOf(task);
    effectSpawn(EFFECT_EXPLOSION, &root, EXPLOSION, nullptr);
    effectSpawn(EFFECT_SMOKE_PUFF, &root, SMOKE, nullptr);
    enemySound(enemy, SOUND_DIES, root);
    task->state = TASK_DEATH;
}

// Sorts out what can't hurt it before the damage is read. A power or a foreign beam returns before
// isHit is set, so neither gives her away to lookAround.
void _takeHit(Enemy* enemy, Task* task, Work& watcher, const WorldCollisionContact& contact) {
    if (contact.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) {
        hurtEnemy(enemy, 0); // powers do nothing to it
        return;
    }
    // The row sits in bits 8 to 13. Weapon 0 of a watcher burns with row 38, which is 0x2600 under
    // the mask and is dropped; row 32, 0x2000, still counts.
    if ((contact.key & ROWS) >= HER_ROWS_END) {
        return;
    }
    GfxCoord& root = rootOf(task);
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &root);
    hurtEnemy(enemy, hit.damage);
    // Set even when the damage is 0. It stands until the next _takeHits, so lookAround can use it
    // in this very frame.
    watcher.isHit = true;
    if (enemy->hp <= 0) {
        _explode(enemy, task);
    } else if (hit.damage > 0) {
        _showDamage(root, watcher, hit);
        enemySound(enemy, SOUND_HURT, root);
        watcher.hits.cooldown = static_cast<s16>(std::max(damageGetPlayerAttackHitCooldown(hit.key), 0));
    }
}

void _takeHits(Enemy* enemy, Task* task, Work& watcher) {
    watcher.isHit = false;
    watcher.sparkTimer = std::max<s16>(watcher.sparkTimer - 1, 0);
    takeHits<_takeHit>(enemy, task, watcher);
    worldCollisionClearContacts(watcher.hit.contacts);
}

// --- The states of its task

/// Its placement's mode rolls it to a side, for walls and ceilings.
void _roll(GfxCoord& root, s32 angle) {
    gfxRotMatrixZ(&root.coord, angle, 0);
    root.composeStamp = 0;
}

void _release(Task* task) {
    // The loop has to stop first, because its key lies in the work.
    loopSound(enemyOf(task), rootOf(task), workOf<Work>(task), 0);
    creatureRelease<Work>(task);
}

void _spawn(Enemy* enemy, Task* task) {
    const s32 variant = enemy->place ? enemy->place->variant : 0;
    // The tens give the range and the ones the weapon: 14 is range 1 with weapon 4. 49 asks for a
    // weapon 9, which there isn't, so the creature is removed at once.
    const s32 range = variant / 10, weapon = variant % 10;
    if (range >= PATROL_RANGES || weapon >= WEAPONS) {
        enemyDestroy(enemy, task);
        return;
    }
    Work* const watcher = enemyAllocWork<Work>(enemy, task);
    if (!watcher) {
        return;
    }
    task->release = _release;
    GfxCoord& root = rootOf(task);
    _roll(root, enemy->place ? enemy->place->mode : 0);
    enemyBegin(enemy, task, _gParams,
               {.middle = {0, 0, 150}, .contacts = watcher->hit.contacts, .lockState = WORLD_TARGET_HIDE_HP});
    watcher->hits.effect = {.coord = &root, .spawnArgLo = 0x200, .spawnArgHi = 1};
    watcher->weapon = static_cast<s16>(weapon);
    watcher->patrolFrames = static_cast<s16>(range * PATROL_UNIT);
    // The patrol follows the first column of its matrix, its own sideways axis, with 4096 for 1: a
    // full 4096 gives 25 a frame. The roll has to come before this, so that an eye rolled by 1024,
    // a quarter turn, goes up and down instead of across.
    const auto aside = [&root](s32 axis) {
        return static_cast<s16>(root.coord.m[axis][0] * PATROL_SPEED >> 12);
    };
    watcher->patrolWay = {aside(0), aside(1), aside(2), 0};
    linkBody(task, watcher->hit, _gHit);
    linkBeam(task, *watcher);
    task->state = TASK_UPDATE;
}

void _watch(Enemy* enemy, Task* task, Work& watcher) {
    if (watcher.patrolFrames) {
        _patrol(enemy, rootOf(task), watcher);
    }
    // The flag blinds it without stopping it: the patrol above goes on.
    if (gameFlagGetNibble(GAME_FLAG_SHELTER_WATCHERS_DISABLED)) {
        return;
    }
    // While viewReady is 1 the timer is held at 4; after that four frames count it down and the
    // fifth looks.
    if (gGameSession->viewReady == 1) {
        watcher.scanTimer = SCAN_PAUSE;
    } else if (watcher.scanTimer) {
        watcher.scanTimer--;
    } else {
        lookAround(enemy, task, watcher);
    }
}

// The order matters. Hits come first, since they set isHit for lookAround and may end its life;
// the coordinates are composed before measureBeam and the drawing of beams read workm.
void _live(Enemy* enemy, Task* task, Work& watcher) {
    _takeHits(enemy, task, watcher);
    actorRenderComposeCoord(&rootOf(task));
    measureBeam(task, watcher);
    if (task->state == TASK_UPDATE) {
        (watcher.mode == WATCHES ? _watch : attack)(enemy, task, watcher);
    }
    if (gSceneCombatState.generatorDeathStarted) {
        task->state = TASK_DEATH;
    }
}

void _death(Enemy* enemy, Task* task) {
    Work& watcher = workOf<Work>(task);
    // This part must run once: were it entered again, the countdown would start over and the
    // creature would never go. From 60 the count falls below 0 in the 61st frame.
    if (enemy->recs) {
        creatureFall(enemy, task, watcher, {.keepsColor = true});
        loopSound(enemy, rootOf(task), watcher, 0);
        watcher.frame = LINGER_FRAMES;
    }
    task->extra.tmd->flags = TMD_HIDDEN;
    if (--watcher.frame < 0) {
        enemyDestroy(enemy, task);
    }
}

constexpr EnemyTaskFunc _gStates[] = {_spawn, creatureLive<Work, _live>, _death};

} // namespace

// Power and reaction by weapon number; the order has to match _gWeapons.
const DamageAttack WEAPON_ATTACKS[] = {{15, GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                       {25, GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                       {12, GAME_ACTOR_REACTION_PARALYSIS},
                                       {12, GAME_ACTOR_REACTION_CONFUSION},
                                       {15, GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};

// Keeps at most one loop for a watcher: the old one is stopped before a new one starts, and 0
// merely stops.
void loopSound(const Enemy* enemy, const GfxCoord& root, Work& watcher, s32 sound) {
    if (watcher.loop) {
        sndEvtRequestScriptStop(watcher.loop, 1);
    }
    // What placeKey holds above its low 12 bits goes in from bit 8 up, so 0x3000 adds 0x300.
    // Watchers that differ there have different keys and don't stop each other's loops.
    watcher.loop = sound ? sound | enemy->placeKey >> 12 << 8 : 0;
    if (sound) {
        enemySound(enemy, sound, root);
    }
}

constexpr TaskDesc ROW = creatureRow<_gStates>(&_gWatcherBody);

} // namespace actor_02100

// One name for each disc overlay.
TaskDesc gActor02100WatcherTaskDesc = actor_02100::ROW;
TaskDesc gActor102100WatcherTaskDesc = actor_02100::ROW;
TaskDesc gActor202100WatcherTaskDesc = actor_02100::ROW;
