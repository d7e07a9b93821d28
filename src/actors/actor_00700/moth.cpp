// The moth: flutters about its place until one of its kind bursts, then comes for the heroine. The first
// touch bursts it.
#include "actors/actor_00700/actor_00700.h"
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/models/model_textures.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/creature.h"
#include "shared/actor/death.h"

#include <algorithm>
#include <cstdlib>

using namespace actor_00700;

namespace {

constexpr s32 MOTH_PARTS = 4;
constexpr s32 MOTH_LEFT_WING = 2, MOTH_RIGHT_WING = 3;
CY_MODEL("actor_100700", _gRatAndMothMothBody, MOTH_PARTS);
CY_CLIP("actor_100700", _gRatAndMothMothRestPoseClip, MOTH_PARTS);

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame.

constexpr s16 MOTH_ANIM_REST_POSE = 1;
AnimationSet* const _gMothAnimSets[] = {nullptr, &_gRatAndMothMothRestPoseClip};

constexpr DamageAttack _gMothAttack = {.power = 5, .reaction = 1};
constexpr EnemyParams _gMothParams = {
    .attacks = &_gMothAttack,
    .hpMax = 1,
    .exp = 2,
    .bp = 18,
    .mp = 1,
    .critChance = 100,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 99,
};

constexpr BodySpec _gMothHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = 250,
    .key = MOTH_BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gMothGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = 250,
    .key = MOTH_BODY_KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED,
};
constexpr BodySpec _gMothBurst = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .radius = 400,
    .attack = &_gMothAttack, // it is on while the moth bursts
};

/// By the row of its placement; chance adds up to 31.
constexpr u8 _gMothPursuitSpeeds[] = {2, 8, 16, 24, 32, 32, 32, 36};
constexpr s16 MOTH_TURN_RATE = 16;
constexpr s32 MOTH_MAX_PITCH = 256;
constexpr s16 MOTH_FLAP = 256;
constexpr s32 MOTH_HEIGHT_ABOVE_PLAYER = 1200, MOTH_HEIGHT_RANGE = 400;
constexpr s32 MOTH_HOME_WIDTH = 200, MOTH_HOME_HEIGHT = 500; // to either side

constexpr s16 MOTH_BURST_TICKS_PER_CELL = 3, MOTH_BURST_FRAMES = 24, MOTH_ATTACK_FRAMES = 30;
constexpr s32 MOTH_BURST_HALF_DIAGONAL = 43445; // at depth 1
constexpr s32 MOTH_NEAREST_DEPTH = 20;

struct TextureCorner {
    u8 u, v;
};
constexpr TextureCorner _gMothBurstUvs[] = {{96, 96}, {0, 160},  {0, 192},  {32, 192},
                                            {0, 224}, {32, 224}, {64, 224}, {96, 224}};

// --- What it remembers

enum MothTaskState : s32 { MOTH_TASK_SPAWN, MOTH_TASK_UPDATE, MOTH_TASK_DEATH };
enum MothDeathStep : s16 { MOTH_DEATH_BEGIN, MOTH_DEATH_BURST, MOTH_DEATH_HIDDEN };

struct MothWork {
    ClipPlayer<MOTH_PARTS> rig;
    ModelLight light;
    CreatureBody<2> hit;
    CreatureBody<1> burst;
    CreatureBody<4> grid;
    HitMemory hits;
    VECTOR3 homePosition, previousPosition;
    s16 flapSign, flapAngle;
    s16 pitch, yaw;
    s16 deathStep, timer;
    s16 height, deathSpinRate, burstAngle;
    bool flapsFast;
    bool isAlerted;
};

void _mothTurn(GfxCoord& root, const MothWork& moth) {
    const SVECTOR angles = {moth.pitch, moth.yaw, 0, 0};
    gfxRotMatrixXYZ(&root.coord, &angles, 1);
    root.composeStamp = 0;
}

// --- It flies. Replays count the random numbers: each is drawn only where it stands.

void _mothFlap(const Task* task, MothWork& moth) {
    if (++moth.timer > 15) {
        moth.timer = 0;
        moth.flapsFast = !(randomNext() & 1);
    }
    if (moth.flapsFast) {
        moth.flapAngle = MOTH_FLAP;
        moth.flapSign = -moth.flapSign;
    } else if ((moth.flapAngle += MOTH_FLAP) >= 2 * MOTH_FLAP) {
        moth.flapAngle = -MOTH_FLAP;
        moth.flapSign = -moth.flapSign;
    }
    const s32 angle = moth.flapSign * moth.flapAngle;
    gfxRotMatrixZ(&partOf(task, MOTH_LEFT_WING).coord, angle, 1);
    gfxRotMatrixZ(&partOf(task, MOTH_RIGHT_WING).coord, -angle, 1);
    partOf(task, MOTH_LEFT_WING).composeStamp = partOf(task, MOTH_RIGHT_WING).composeStamp = 0;
}

void _mothSteer(GfxCoord& root, MothWork& moth) {
    moth.yaw =
        static_cast<s16>(moth.isAlerted ? turnedYaw(moth.yaw, yawTo(root, playerActorPlace()), MOTH_TURN_RATE)
                                        : moth.yaw + randomSwing(31));
    moth.pitch = static_cast<s16>(std::clamp(moth.pitch + randomSwing(63), -MOTH_MAX_PITCH, MOTH_MAX_PITCH));
    _mothTurn(root, moth);
}

void _mothPursue(MATRIX& place, const MothWork& moth, s32 row) {
    const s32 speed = (randomNext() & 31) + _gMothPursuitSpeeds[row];
    place.t[0] += place.m[0][2] * speed >> 12;
    place.t[2] += place.m[2][2] * speed >> 12;

    const s32 random = randomNext();
    const s32 below =
        place.t[1] - (playerActorPlace().vy - MOTH_HEIGHT_ABOVE_PLAYER); // heights grow downwards
    if (std::abs(below) >= MOTH_HEIGHT_RANGE) {
        place.t[1] += below > 0 ? -(random & 15) : random & 15;
    } else {
        place.t[1] += moth.flapsFast ? -(random & 31) : random & 31;
    }
}

/// A step that leads too far from home goes the other way.
void _mothStepNear(s32& place, s32 home, s32 range, s32 step) {
    place += std::abs(place + step - home) < range ? step : -step;
}

void _mothWander(MATRIX& place, const MothWork& moth) {
    const VECTOR3& home = moth.homePosition;
    _mothStepNear(place.t[0], home.vx, MOTH_HOME_WIDTH, randomSwing(31));
    const s32 rise = randomNext() & 31;
    _mothStepNear(place.t[1], home.vy, MOTH_HOME_HEIGHT, moth.flapsFast ? -rise : rise);
    _mothStepNear(place.t[2], home.vz, MOTH_HOME_WIDTH, randomSwing(31));
}

void _mothFly(Enemy* enemy, Task* task, MothWork& moth) {
    GfxCoord& root = rootOf(task);
    _mothFlap(task, moth);
    if (!moth.isAlerted && gSceneCombatState.actor00700DeathAlert) {
        moth.isAlerted = true;
        sceneEngageBattle();
    }
    _mothSteer(root, moth);
    moth.previousPosition = placeOf(root.coord);
    if (moth.isAlerted) {
        _mothPursue(root.coord, moth, placementRow(enemy));
    } else {
        _mothWander(root.coord, moth);
    }
}

// --- What touches it

/// False when it is nothing to the moth, as the feeler of the soldier who goes with her.
bool _mothDiesOf(const WorldCollisionContact& contact, Enemy* enemy, Task* task, MothWork& moth) {
    if (isHit(moth.hits, contact)) {
        CreatureHit hit = readHit(enemy, contact);
        hit.damage = std::max(hit.damage, 1);
        applyHit(enemy, hit);
        showHit(moth.hits, hit, &rootOf(task));
    } else if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER) {
        sceneEngageBattle();
    } else {
        return false;
    }
    enemy->hp = 0;
    task->state = MOTH_TASK_DEATH;
    return true;
}

void _mothContacts(Enemy* enemy, Task* task, MothWork& moth) {
    for (const WorldCollisionContact& contact : moth.hit.contacts) {
        if (_mothDiesOf(contact, enemy, task, moth)) {
            break;
        }
    }
    worldCollisionClearContacts(moth.hit.contacts);
}

// --- It bursts

void _mothDrawBurst(const TmdObject* model, MothWork& moth) {
    EffectPoint centre;
    if (!effectProject(model->coords, &centre) || centre.depth < MOTH_NEAREST_DEPTH) {
        return;
    }
    if (moth.timer == 1) {
        moth.burstAngle = randomNext() & YAW_MASK;
    }
    const TextureCorner uv = _gMothBurstUvs[moth.timer / MOTH_BURST_TICKS_PER_CELL];
    const EffectCell cell = {
        .page = static_cast<u16>(((model->texturePageOffset + 6) & 15) | 0xD0),
        .clut = static_cast<u16>(0x3D40 + 64 * model->clutRowOffset),
        .u = uv.u,
        .v = uv.v,
        .span = 31,
    };
    effectAddSprite(centre, MOTH_BURST_HALF_DIAGONAL / centre.depth, moth.burstAngle, cell, nullptr);
}

void _mothBeginDeath(Enemy* enemy, Task* task, MothWork& moth) {
    gSceneCombatState.actor00700DeathAlert = 1; // the others of the room come now
    moth.height = 4096;
    moth.deathSpinRate = static_cast<s16>(randomSwing(255));
    enemy->recs = nullptr;
    worldCollisionUnlinkBody(&moth.hit.body);
    worldCollisionUnlinkBody(&moth.grid.body);
    setBodyOn(moth.burst.body, true);
    enemySound(enemy, MOTH_SOUND_BURST, rootOf(task));
    worldTargetUnlinkNode(&enemy->node);
    sceneReleaseBattleRefWithRewards(task, 0);
    moth.deathStep = MOTH_DEATH_BURST;
    moth.timer = 1;
}

void _mothSpinDown(Task* task, MothWork& moth) {
    GfxCoord& root = rootOf(task);
    moth.pitch = (moth.pitch + moth.deathSpinRate) & YAW_MASK;
    moth.yaw = (moth.yaw + moth.deathSpinRate) & YAW_MASK;
    _mothTurn(root, moth);
    root.coord.t[1] += 24;
    const MATRIX turned = root.coord;
    sinkFlat(root, turned, moth.height);
    actorRenderComposeCoord(&root);

    if (moth.timer < MOTH_BURST_FRAMES) {
        task->extra.tmd->flags = TMD_SEMI_TRANSPARENT;
        _mothDrawBurst(task->extra.tmd, moth);
    } else {
        task->extra.tmd->flags = TMD_HIDDEN;
    }
    if (++moth.timer == MOTH_ATTACK_FRAMES) {
        worldCollisionUnlinkBody(&moth.burst.body);
        moth.deathStep = MOTH_DEATH_HIDDEN;
    }
}

// --- The states of its task

void _mothSpawn(Enemy* enemy, Task* task) {
    MothWork* const moth = enemyAllocWork<MothWork>(enemy, task);
    if (!moth) {
        return;
    }
    enemyBegin(enemy, task, _gMothParams, {.contacts = moth->hit.contacts});
    moth->hits.effect = {.coord = &rootOf(task), .spawnArgLo = 256, .spawnArgHi = 1};
    moth->rig.start(_gMothAnimSets, task, MOTH_ANIM_REST_POSE);
    moth->flapSign = 1;
    moth->homePosition = moth->previousPosition = placeOf(rootOf(task).coord);
    moth->yaw = enemy->place ? enemy->place->yaw : s16{0};
    linkBody(task, moth->hit, _gMothHit);
    linkBody(task, moth->grid, _gMothGrid);
    linkBody(task, moth->burst, _gMothBurst);

    // Its textures lie behind the rat's.
    TmdObject* const model = task->extra.tmd;
    tmdSetTextureOffsets(model, model->texturePageOffset + 1, model->clutRowOffset + 1);
    task->state = MOTH_TASK_UPDATE;
}

void _mothUpdate(Enemy* enemy, Task* task) {
    MothWork& moth = workOf<MothWork>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        settleOnGrid(rootOf(task), moth.grid, moth.previousPosition);
        _mothContacts(enemy, task, moth);
        _mothFly(enemy, task, moth);
    }
    relight(enemy, task);
    if (gate == CREATURE_RUNS && (randomNext() & 127) == 0) {
        enemySound(enemy, MOTH_SOUND_FLUTTER, rootOf(task));
    }
}

void _mothDeath(Enemy* enemy, Task* task) {
    MothWork& moth = workOf<MothWork>(task);
    if (creatureGate(enemy, task) != CREATURE_RUNS) {
        return;
    }
    switch (moth.deathStep) {
    case MOTH_DEATH_BEGIN:
        task->extra.tmd->flags = TMD_SEMI_TRANSPARENT;
        return _mothBeginDeath(enemy, task, moth);
    case MOTH_DEATH_BURST:
        return _mothSpinDown(task, moth);
    case MOTH_DEATH_HIDDEN:
        task->extra.tmd->flags = TMD_HIDDEN;
        if (--moth.timer == 0) {
            enemyDestroy(enemy, task);
        }
        return;
    }
}

constexpr EnemyTaskFunc _gMothStateHandlers[] = {_mothSpawn, _mothUpdate, _mothDeath};
constexpr TaskDesc _gMoth =
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gMothStateHandlers>, &_gRatAndMothMothBody);

} // namespace

TaskDesc gActor00700MothTaskDesc = _gMoth;
TaskDesc gActor300700MothTaskDesc = _gMoth;
