// The lesser stranger: stands in the way, sways, flinches when it is hit, and burns. Nobody gets past while
// it lives: it bars the fire escape's mesh.
#include "enemies/stranger/lesser/lesser_stranger.h"

#include "gameplay/combat/damage.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "port/assets/assets.h"
#include "shared/actor/creature.h"
#include "shared/actor/on_message.h"
#include "stages/meridane/rooms/fire_escape/fire_escape_mesh.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdint>
#include <iterator>

namespace {

constexpr s32 STRANGER_PARTS = 19;
CY_MODEL("lesser_stranger", _gMeridaneCafeteriaBossStrangerBody, STRANGER_PARTS);
CY_CLIP("lesser_stranger", _gStrangerLesserIdleClip, STRANGER_PARTS);
CY_CLIP("lesser_stranger", _gStrangerDownBackClip, STRANGER_PARTS);

// What bars the way: one wall, in the room's axes.
SVECTOR _gLesserStrangerBarrierPatchNormals[1], _gLesserStrangerBarrierPatchVerts[4];
WorldCollisionGridFace _gLesserStrangerBarrierPatchFaces[1];
CY_ARRAY("lesser_stranger_collision_074DC", _gLesserStrangerBarrierPatchNormals);
CY_ARRAY("lesser_stranger_collision_074E4", _gLesserStrangerBarrierPatchVerts);
CY_ARRAY("lesser_stranger_collision_07504", _gLesserStrangerBarrierPatchFaces);

// --- Its numbers. Times are in frames.

enum StrangerAnim : s16 { STRANGER_ANIM_IDLE = 1, STRANGER_ANIM_HIT, STRANGER_ANIM_COUNT };
AnimationSet* const _gStrangerAnimSets[STRANGER_ANIM_COUNT] = {nullptr, &_gStrangerLesserIdleClip,
                                                               &_gStrangerDownBackClip};
constexpr u8 _gStrangerAnimBlendFrames[STRANGER_ANIM_COUNT] = {0, 0, 10};
constexpr s8 STRANGER_REPLAY_RATE = 2 * ANIMATION_RATE_ONE;

enum StrangerSound : s32 { STRANGER_SOUND_HURT = 0x400A0007, STRANGER_SOUND_DEATH };

/// It never uses them.
constexpr DamageAttack _gStrangerAttacks[] = {{.power = 18, .reaction = 7}, {.power = 18}};
constexpr EnemyParams _gStrangerParams = {
    .attacks = _gStrangerAttacks,
    .hpMax = 30,
    .exp = 42,
    .bp = 82,
    .mp = 4,
    .critChance = 250,
    .damageOverTimeChance = 100,
};
constexpr s16 STRANGER_HP = 50; // more than its kind
constexpr s32 STRANGER_CRITICAL_FACTOR = 5;

constexpr s32 STRANGER_CHEST = 2; // what is aimed at and hit
constexpr BodySpec _gStrangerHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = STRANGER_CHEST,
    .radius = 400,
    .key = WORLD_COLLISION_KIND_ENEMY << 16 | 10,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};

constexpr s16 STRANGER_PAUSE_FRAMES = 32;
constexpr s16 STRANGER_REPLAYS_MAX = 2; // in a row

/// Of its death.
enum StrangerDeathFrame : s16 {
    STRANGER_FALLS = 0,
    STRANGER_SINKS = 6, // from then on
    STRANGER_BURNS = 10,
    STRANGER_CHARS = 22,
    STRANGER_FADES = 28,
    STRANGER_VANISHES = 80,
    STRANGER_IS_GONE = 260,
};
constexpr s32 COLOR_BURNING = 1, COLOR_CHARRED = 2;
constexpr s32 STRANGER_FIRE_SIZE = 3;
constexpr s32 STRANGER_DEATH_HEIGHT = 4296, STRANGER_SINK_PER_FRAME = 10;

// --- What it remembers

enum StrangerTaskState : s32 {
    STRANGER_TASK_SPAWN,
    STRANGER_TASK_IDLE,
    STRANGER_TASK_HIT,
    STRANGER_TASK_DEATH,
    STRANGER_TASK_DONE
};
enum StrangerIdleStep : s16 { STRANGER_IDLE_CHOOSE, STRANGER_IDLE_PAUSE, STRANGER_IDLE_REPLAY };
enum StrangerHitStep : s16 { STRANGER_HIT_BEGIN, STRANGER_HIT_PLAY };

struct StrangerWork {
    ClipPlayer<STRANGER_PARTS> rig;
    ModelLight light;
    CreatureBody<1> hit;
    EffectSpawnArg hitEffect;
    s32 lastHitKey;
    s16 step, timer;
    s16 replays;
    bool isPresent; // and bars the way
};

void _strangerEnter(Task* task, StrangerWork& stranger, StrangerTaskState state) {
    task->state = state;
    stranger.step = stranger.timer = 0;
}

// --- The barrier

/// A mesh without data has no room for it.
bool _canBar(const WorldCollisionGrid& mesh) {
    return cyAssetBindingBytes(mesh.normals) >= sizeof _gLesserStrangerBarrierPatchNormals &&
           cyAssetBindingBytes(mesh.vertices) >= sizeof _gLesserStrangerBarrierPatchVerts &&
           cyAssetBindingBytes(mesh.faces) >= sizeof _gLesserStrangerBarrierPatchFaces;
}

/// The mesh keeps its first face free for the barrier, with its corners and its normal.
void _strangerBarWay(StrangerWork& stranger, bool isBarred) {
    const WorldCollisionGrid& mesh = gMeridaneFireEscapeCollisionGrid;
    stranger.isPresent = isBarred;
    if (!_canBar(mesh)) {
        return;
    }
    if (isBarred) {
        std::ranges::copy(_gLesserStrangerBarrierPatchNormals, mesh.normals);
        std::ranges::copy(_gLesserStrangerBarrierPatchVerts, mesh.vertices);
        std::ranges::copy(_gLesserStrangerBarrierPatchFaces, mesh.faces);
    } else {
        std::fill_n(mesh.normals, std::size(_gLesserStrangerBarrierPatchNormals), SVECTOR{});
        std::fill_n(mesh.vertices, std::size(_gLesserStrangerBarrierPatchVerts), SVECTOR{});
        std::fill_n(mesh.faces, std::size(_gLesserStrangerBarrierPatchFaces), WorldCollisionGridFace{});
    }
}

/// The room keeps its mesh when she leaves.
void _strangerRelease(Task* task) {
    if (StrangerWork& stranger = workOf<StrangerWork>(task); stranger.isPresent) {
        _strangerBarWay(stranger, false);
    }
    creatureRelease<StrangerWork>(task);
}

// --- It is hit

/// Gives the low half of the attack's key. An attack whose half is 0 hurts, but doesn't make it flinch.
s32 _strangerTakeHit(Enemy* enemy, Task* task, StrangerWork& stranger) {
    const WorldCollisionContact contact = stranger.hit.contacts[0];
    worldCollisionClearContacts(stranger.hit.contacts);
    if (contact.parts.kind != WORLD_COLLISION_KIND_PLAYER_ATTACK) {
        return 0;
    }
    stranger.lastHitKey = contact.key;
    s32 damage = static_cast<s32>(damageComputePlayerAttack(contact.key, 0, 0, 0)); // from any distance
    if (damageRollCriticalHit(enemy, contact.key, 0)) {
        damage *= STRANGER_CRITICAL_FACTOR;
        effectSpawn(EFFECT_CRITICAL_HIT, &rootOf(task), 0, nullptr);
    }
    enemy->hp = static_cast<s16>(std::max<s32>(enemy->hp - damage, INT16_MIN));
    worldTargetAddReadoutAmount(&enemy->node, damage, 0);
    return contact.parts.id;
}

enum StrangerFlinch { STRANGER_FLINCHES, STRANGER_RECOVERED, STRANGER_DIES };

StrangerFlinch _strangerFlinch(const Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.step == STRANGER_HIT_PLAY) {
        stranger.rig.step(_gStrangerAnimBlendFrames);
        return stranger.rig.hasEnded() ? STRANGER_RECOVERED : STRANGER_FLINCHES;
    }
    stranger.rig.restart(STRANGER_ANIM_HIT);
    stranger.rig.step(_gStrangerAnimBlendFrames);
    SVECTOR wound = {60, -12, 30, 0};
    effectSpawnHit(damageGetPlayerAttackEffectId(stranger.lastHitKey), &partOf(task, STRANGER_CHEST), &wound,
                   &stranger.hitEffect);
    if (enemy->hp <= 0) {
        return STRANGER_DIES;
    }
    stranger.step = STRANGER_HIT_PLAY;
    return STRANGER_FLINCHES;
}

// --- It sways

void _strangerChoose(Task* task, StrangerWork& stranger) {
    const bool wantsToSway = !(randomNext() & 1); // drawn even when it may not: replays count the draws
    if (wantsToSway && stranger.replays < STRANGER_REPLAYS_MAX) {
        stranger.rig.start(_gStrangerAnimSets, task, STRANGER_ANIM_IDLE);
        stranger.rig.setRate(STRANGER_REPLAY_RATE);
        stranger.step = STRANGER_IDLE_REPLAY;
    } else {
        stranger.step = STRANGER_IDLE_PAUSE;
    }
    stranger.timer = 0;
}

void _strangerSway(Task* task, StrangerWork& stranger) {
    switch (stranger.step) {
    case STRANGER_IDLE_CHOOSE:
        return _strangerChoose(task, stranger);
    case STRANGER_IDLE_PAUSE:
        if (++stranger.timer == STRANGER_PAUSE_FRAMES) {
            stranger.replays = 0;
            stranger.step = STRANGER_IDLE_CHOOSE;
        }
        return;
    case STRANGER_IDLE_REPLAY:
        stranger.rig.step(_gStrangerAnimBlendFrames);
        if (stranger.rig.hasEnded()) {
            stranger.replays++;
            stranger.step = STRANGER_IDLE_CHOOSE;
        }
        return;
    }
}

// --- It burns

void _strangerSink(GfxCoord& root, s32 frame) {
    const s32 yaw = ratan2(-root.coord.m[2][0], root.coord.m[2][2]);
    gfxRotMatrixY(&root.coord, yaw, 1);
    root.coord.m[1][1] = static_cast<s16>(STRANGER_DEATH_HEIGHT - STRANGER_SINK_PER_FRAME * frame);
    root.composeStamp = 0;
}

void _strangerFall(Enemy* enemy, Task* task, StrangerWork& stranger) {
    enemySound(enemy, STRANGER_SOUND_DEATH, rootOf(task));
    sceneReleaseBattleRefWithRewards(task, 0);
    enemy->recs = nullptr;
    worldCollisionUnlinkBody(&stranger.hit.body);
    worldTargetUnlinkNode(&enemy->node);
}

void _strangerBurn(Enemy* enemy, Task* task, StrangerWork& stranger) {
    const s16 frame = stranger.timer++;
    switch (frame) {
    case STRANGER_FALLS:
        _strangerFall(enemy, task, stranger);
        break;
    case STRANGER_BURNS:
        effectSpawn(EFFECT_CORPSE_BURN, &partOf(task, STRANGER_CHEST), STRANGER_FIRE_SIZE, nullptr);
        worldCoordSetActorColorMode(enemy, COLOR_BURNING);
        break;
    case STRANGER_CHARS:
        worldCoordSetActorColorMode(enemy, COLOR_CHARRED);
        break;
    case STRANGER_IS_GONE:
        task->state = STRANGER_TASK_DONE;
        break;
    }
    // The gate shows the model anew in each frame.
    task->extra.tmd->flags = frame >= STRANGER_VANISHES ? TMD_HIDDEN
                             : frame >= STRANGER_FADES  ? TMD_SEMI_TRANSPARENT
                                                        : 0;
    if (frame >= STRANGER_SINKS) {
        _strangerSink(rootOf(task), frame);
    }
}

// --- The states of its task

s32 _strangerIsPresent(Task* task, s32, u32* answer) {
    const bool isPresent = workOf<StrangerWork>(task).isPresent;
    if (answer) {
        *answer = isPresent;
    }
    return isPresent;
}
constexpr TaskMessageEntry _gLesserStrangerMessages[] = {
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<_strangerIsPresent>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _strangerSpawn(Enemy* enemy, Task* task) {
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    StrangerWork* const stranger = enemyAllocWork<StrangerWork>(enemy, task);
    if (!stranger) {
        return;
    }
    task->release = _strangerRelease;
    _strangerBarWay(*stranger, true);
    enemyBegin(enemy, task, _gStrangerParams, {.frame = STRANGER_CHEST, .contacts = stranger->hit.contacts});
    enemy->hp = STRANGER_HP;
    enemy->hpMax = STRANGER_HP;
    linkBody(task, stranger->hit, _gStrangerHit);
    stranger->hitEffect = {.coord = &partOf(task, STRANGER_CHEST), .spawnArgLo = 256, .spawnArgHi = 2};
    task->msgTable = _gLesserStrangerMessages;
    stranger->rig.start(_gStrangerAnimSets, task, STRANGER_ANIM_IDLE);
    stranger->rig.step(_gStrangerAnimBlendFrames);
    _strangerEnter(task, *stranger, STRANGER_TASK_IDLE);
    relight(enemy, task);
}

void _strangerIdle(Enemy* enemy, Task* task) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    if (creatureGate(enemy, task) == CREATURE_RUNS) {
        _strangerSway(task, stranger);
        if (_strangerTakeHit(enemy, task, stranger)) {
            enemySound(enemy, STRANGER_SOUND_HURT, rootOf(task));
            _strangerEnter(task, stranger, STRANGER_TASK_HIT);
        }
    }
    relight(enemy, task);
}

/// Its flinch plays twice as fast as its clip.
void _strangerHit(Enemy* enemy, Task* task) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    if (creatureGate(enemy, task) == CREATURE_RUNS) {
        if (_strangerTakeHit(enemy, task, stranger)) {
            stranger.step = STRANGER_HIT_BEGIN;
        }
        if (_strangerFlinch(enemy, task, stranger) == STRANGER_RECOVERED) {
            _strangerEnter(task, stranger, STRANGER_TASK_IDLE);
        } else if (_strangerFlinch(enemy, task, stranger) == STRANGER_DIES) {
            _strangerBarWay(stranger, false);
            _strangerEnter(task, stranger, STRANGER_TASK_DEATH);
        }
    }
    relight(enemy, task);
}

void _strangerDeath(Enemy* enemy, Task* task) {
    if (creatureGate(enemy, task) == CREATURE_RUNS) {
        _strangerBurn(enemy, task, workOf<StrangerWork>(task));
    }
    relight(enemy, task);
}

/// Its record stays: the room asks whether it is still there.
void _strangerDone(Enemy*, Task*) {}

constexpr EnemyTaskFunc _gStrangerStateHandlers[] = {_strangerSpawn, _strangerIdle, _strangerHit,
                                                     _strangerDeath, _strangerDone};

} // namespace

TaskDesc gLesserStrangerTaskDesc = taskRowWithModel(
    TASK_PRIORITY_CREATURE, enemyTask<_gStrangerStateHandlers>, &_gMeridaneCafeteriaBossStrangerBody);
