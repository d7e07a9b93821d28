// The moth: flutters about its place until one of its kind bursts, then comes for the heroine. The first
// touch bursts it.
#include "actors/actor_00700/actor_00700.h"
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect_shapes.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/models/model_textures.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature_states.h"

#include <algorithm>
#include <cstdlib>

using namespace actor_00700;

namespace {

constexpr s32 PARTS = 4;
constexpr s32 LEFT_WING = 2, RIGHT_WING = 3;
CY_MODEL("actor_100700", _gRatAndMothMothBody, PARTS);
CY_CLIP("actor_100700", _gRatAndMothMothRestPoseClip, PARTS);

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame.

constexpr s16 ANIM_REST_POSE = 1;
AnimationSet* const _gAnimSets[] = {nullptr, &_gRatAndMothMothRestPoseClip};

constexpr DamageAttack _gAttack = {.power = 5, .reaction = GAME_ACTOR_REACTION_DARKNESS};
constexpr EnemyParams _gParams = {
    .attacks = &_gAttack,
    .hpMax = 1,
    .exp = 2,
    .bp = 18,
    .mp = 1,
    .critChance = 100,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 99,
};

// Two bodies of one size do different work: this one meets other bodies, and _contacts() reads
// what it touched. The next one meets the grid, for settleOnGrid().
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = 250,
    .key = MOTH_BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = 250,
    .key = MOTH_BODY_KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED,
};
constexpr BodySpec _gBurst = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .radius = 400,
    .attack = &_gAttack, // it is on while the moth bursts
};

/// By the row of its placement; chance adds up to 31.
constexpr u8 _gPursuitSpeeds[] = {2, 8, 16, 24, 32, 32, 32, 36};
constexpr s16 TURN_RATE = 16;
constexpr s32 MAX_PITCH = 256;
constexpr s16 FLAP = 256;
constexpr s32 HEIGHT_ABOVE_PLAYER = 1200, HEIGHT_RANGE = 400;
constexpr s32 HOME_WIDTH = 200, HOME_HEIGHT = 500; // to either side

constexpr s16 BURST_TICKS_PER_CELL = 3, BURST_FRAMES = 24, ATTACK_FRAMES = 30;
constexpr s32 BURST_HALF_DIAGONAL = 43445; // at depth 1
// The size of the burst is divided by the depth, so this also keeps zero out of the division. At
// depth 1000 the half diagonal is 43, at 20 it is 2172.
constexpr s32 NEAREST_DEPTH = 20;

struct TextureCorner {
    u8 u, v;
};
// One corner for every 3 ticks. The timer runs from 1 to 23 while the burst is drawn, which gives
// 0 to 7, so BURST_FRAMES can't grow without more corners.
constexpr TextureCorner _gBurstUvs[] = {{96, 96}, {0, 160},  {0, 192},  {32, 192},
                                        {0, 224}, {32, 224}, {64, 224}, {96, 224}};

// --- What it remembers

enum DeathStep : s16 { DEATH_BEGIN, DEATH_BURST, DEATH_HIDDEN };

struct Work {
    ClipPlayer<PARTS> rig;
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

void _turn(GfxCoord& root, const Work& moth) {
    const SVECTOR angles = {moth.pitch, moth.yaw, 0, 0};
    gfxRotMatrixXYZ(&root.coord, &angles, 1);
    root.composeStamp = 0;
}

// --- It flies. Replays count the random numbers: each is drawn only where it stands.

void _flap(const Task* task, Work& moth) {
    // Every 16 frames an even chance decides anew how it flaps. Alive it uses the timer for this,
    // and dying it counts the burst with it.
    if (++moth.timer > 15) {
        moth.timer = 0;
        moth.flapsFast = !(randomNext() & 1);
    }
    // Fast wings jump from one side to the other on each frame. Slow ones pass through the middle:
    // angle and sign turn together, so 256 by 1 is followed by -256 by -1, again 256, then 0, then
    // -256.
    if (moth.flapsFast) {
        moth.flapAngle = FLAP;
        moth.flapSign = -moth.flapSign;
    } else if ((moth.flapAngle += FLAP) >= 2 * FLAP) {
        moth.flapAngle = -FLAP;
        moth.flapSign = -moth.flapSign;
    }
    const s32 angle = moth.flapSign * moth.flapAngle;
    gfxRotMatrixZ(&partOf(task, LEFT_WING).coord, angle, 1);
    gfxRotMatrixZ(&partOf(task, RIGHT_WING).coord, -angle, 1);
    partOf(task, LEFT_WING).composeStamp = partOf(task, RIGHT_WING).composeStamp = 0;
}

void _steer(GfxCoord& root, Work& moth) {
    // An alerted moth draws no number for its yaw, a calm one draws one. The pitch draws one in
    // both cases.
    moth.yaw =
        static_cast<s16>(moth.isAlerted ? turnedYaw(moth.yaw, yawTo(root, playerActorPlace()), TURN_RATE)
                                        : moth.yaw + randomSwing(31));
    moth.pitch = static_cast<s16>(std::clamp(moth.pitch + randomSwing(63), -MAX_PITCH, MAX_PITCH));
    _turn(root, moth);
}

void _pursue(MATRIX& place, const Work& moth, s32 row) {
    // Its forward axis is the third column of the matrix, in which 4096 is one, hence the shift.
    // The climb of that axis is left out, as the height is steered separately below.
    const s32 speed = (randomNext() & 31) + _gPursuitSpeeds[row];
    place.t[0] += place.m[0][2] * speed >> 12;
    place.t[2] += place.m[2][2] * speed >> 12;

    // Drawn before the branches, so each call takes two numbers whichever way it goes.
    const s32 random = randomNext();
    const s32 below = place.t[1] - (playerActorPlace().vy - HEIGHT_ABOVE_PLAYER); // heights grow downwards
    // It aims for 1200 above her. With her at 0 and the moth at -500, `below` is 700, too low, so
    // it climbs by up to 15. Inside the range of 400 it only bobs: up with fast wings, down with
    // slow ones.
    if (std::abs(below) >= HEIGHT_RANGE) {
        place.t[1] += below > 0 ? -(random & 15) : random & 15;
    } else {
        place.t[1] += moth.flapsFast ? -(random & 31) : random & 31;
    }
}

/// A step that leads too far from home goes the other way.
void _stepNear(s32& place, s32 home, s32 range, s32 step) {
    // With home at 0, a range of 200 and a place of 190, a step of 20 would reach 210, so it goes
    // to 170 instead.
    place += std::abs(place + step - home) < range ? step : -step;
}

void _wander(MATRIX& place, const Work& moth) {
    const VECTOR3& home = moth.homePosition;
    _stepNear(place.t[0], home.vx, HOME_WIDTH, randomSwing(31));
    const s32 rise = randomNext() & 31;
    _stepNear(place.t[1], home.vy, HOME_HEIGHT, moth.flapsFast ? -rise : rise);
    _stepNear(place.t[2], home.vz, HOME_WIDTH, randomSwing(31));
}

void _fly(Enemy* enemy, Task* task, Work& moth) {
    GfxCoord& root = rootOf(task);
    _flap(task, moth);
    // Set by the first moth that dies. Each one takes note once and stays alerted, and from then
    // on it steers for her and no longer keeps near home.
    if (!moth.isAlerted && gSceneCombatState.actor00700DeathAlert) {
        moth.isAlerted = true;
        sceneEngageBattle();
    }
    _steer(root, moth);
    // Kept before the step, so that settleOnGrid() on the next frame has both ends of the move.
    moth.previousPosition = placeOf(root.coord);
    if (moth.isAlerted) {
        _pursue(root.coord, moth, placementRow(enemy));
    } else {
        _wander(root.coord, moth);
    }
}

// --- What touches it

/// False when it is nothing to the moth, as the feeler of the soldier who goes with her.
bool _diesOf(const WorldCollisionContact& contact, Enemy* enemy, Task* task, Work& moth) {
    if (isHit(moth.hits, contact)) {
        CreatureHit hit = readHit(enemy, contact);
        // Even a hit that would do nothing counts for 1, as any hit kills it.
        hit.damage = std::max(hit.damage, 1);
        applyHit(enemy, hit);
        showHit(moth.hits, hit, &rootOf(task));
    } else if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER) {
        // Her touch is no hit and has nothing to show, but it starts the battle and kills the moth
        // just the same.
        sceneEngageBattle();
    } else {
        return false;
    }
    enemy->hp = 0;
    task->state = TASK_DEATH;
    return true;
}

void _contacts(Enemy* enemy, Task* task, Work& moth) {
    for (const WorldCollisionContact& contact : moth.hit.contacts) {
        if (_diesOf(contact, enemy, task, moth)) {
            // It can die once only, so what else touched it in this frame is dropped with the
            // clearing below.
            break;
        }
    }
    worldCollisionClearContacts(moth.hit.contacts);
}

// --- It bursts

void _drawBurst(const TmdObject* model, Work& moth) {
    EffectPoint centre;
    if (!effectProject(model->coords, &centre) || centre.depth < NEAREST_DEPTH) {
        return;
    }
    if (moth.timer == 1) {
        // Drawn once, on the first frame of the burst, and then kept, so the sprite does not spin
        // from picture to picture.
        moth.burstAngle = randomNext() & YAW_MASK;
    }
    const TextureCorner uv = _gBurstUvs[moth.timer / BURST_TICKS_PER_CELL];
    const EffectCell cell = {
        .page = static_cast<u16>(((model->texturePageOffset + 6) & 15) | 0xD0),
        .clut = static_cast<u16>(0x3D40 + 64 * model->clutRowOffset),
        .u = uv.u,
        .v = uv.v,
        .span = 31,
    };
    effectAddSprite(centre, BURST_HALF_DIAGONAL / centre.depth, moth.burstAngle, cell, nullptr);
}

// Turns a target into an attack. The bodies that can be touched leave their lists before the burst
// is switched on, and the battle reference is released with its rewards. This runs once, because
// the step is moved on at its end.
void _beginDeath(Enemy* enemy, Task* task, Work& moth) {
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
    moth.deathStep = DEATH_BURST;
    // Starts at 1, the frame on which _drawBurst() chooses its angle.
    moth.timer = 1;
}

void _spinDown(Task* task, Work& moth) {
    GfxCoord& root = rootOf(task);
    // The rate may be negative. The mask wraps that too: -10 becomes 4086.
    moth.pitch = (moth.pitch + moth.deathSpinRate) & YAW_MASK;
    moth.yaw = (moth.yaw + moth.deathSpinRate) & YAW_MASK;
    _turn(root, moth);
    root.coord.t[1] += 24;
    const MATRIX turned = root.coord;
    sinkFlat(root, turned, moth.height);
    // Composed here and not left for later, because the burst is projected from the model's
    // coordinates in this same frame.
    actorRenderComposeCoord(&root);

    if (moth.timer < BURST_FRAMES) {
        task->extra.tmd->flags = TMD_SEMI_TRANSPARENT;
        _drawBurst(task->extra.tmd, moth);
    } else {
        task->extra.tmd->flags = TMD_HIDDEN;
    }
    // The burst is seen until 23, but it strikes on, hidden, until the timer is 30. The timer is
    // not set back: the last step counts the same 30 down to zero and then destroys the moth.
    if (++moth.timer == ATTACK_FRAMES) {
        worldCollisionUnlinkBody(&moth.burst.body);
        moth.deathStep = DEATH_HIDDEN;
    }
}

// --- The states of its task

void _begin(Enemy* enemy, Task* task, Work& moth) {
    enemyBegin(enemy, task, _gParams, {.contacts = moth.hit.contacts});
    moth.hits.effect = {.coord = &rootOf(task), .spawnArgLo = 256, .spawnArgHi = 1};
    moth.rig.start(_gAnimSets, task, ANIM_REST_POSE);
    moth.flapSign = 1;
    moth.homePosition = moth.previousPosition = placeOf(rootOf(task).coord);
    moth.yaw = enemy->place ? enemy->place->yaw : s16{0};
    linkBody(task, moth.hit, _gHit);
    linkBody(task, moth.grid, _gGrid);
    // Linked from the start but without flags, so it strikes nobody until _beginDeath() switches
    // it on.
    linkBody(task, moth.burst, _gBurst);

    // Its textures lie behind the rat's.
    TmdObject* const model = task->extra.tmd;
    tmdSetTextureOffsets(model, model->texturePageOffset + 1, model->clutRowOffset + 1);
}

void _update(Enemy* enemy, Task* task) {
    Work& moth = workOf<Work>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    // The order matters: last frame's step is corrected against the grid first, then the contacts
    // are read, and only then does it take the next step. A moth that dies of a contact still
    // finishes this frame and begins its death on the next.
    if (gate == CREATURE_RUNS) {
        settleOnGrid(rootOf(task), moth.grid, moth.previousPosition);
        _contacts(enemy, task, moth);
        _fly(enemy, task, moth);
    }
    relight(enemy, task);
    // The gate is tested first, so a halted moth draws no number. Otherwise it flutters aloud
    // about once in 128 frames.
    if (gate == CREATURE_RUNS && (randomNext() & 127) == 0) {
        enemySound(enemy, MOTH_SOUND_FLUTTER, rootOf(task));
    }
}

void _death(Enemy* enemy, Task* task) {
    Work& moth = workOf<Work>(task);
    // Nothing counts on while the gate holds it, so the burst and its attack pause together.
    if (creatureGate(enemy, task) != CREATURE_RUNS) {
        return;
    }
    switch (moth.deathStep) {
    case DEATH_BEGIN:
        task->extra.tmd->flags = TMD_SEMI_TRANSPARENT;
        return _beginDeath(enemy, task, moth);
    case DEATH_BURST:
        return _spinDown(task, moth);
    case DEATH_HIDDEN:
        task->extra.tmd->flags = TMD_HIDDEN;
        if (--moth.timer == 0) {
            enemyDestroy(enemy, task);
        }
        return;
    }
}

// The task's state picks the function, so the order is fixed. _diesOf() leads to the last one by
// setting TASK_DEATH.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, _update, _death};
constexpr TaskDesc _gMoth = creatureRow<_gStates>(&_gRatAndMothMothBody);

} // namespace

TaskDesc gActor00700MothTaskDesc = _gMoth;
TaskDesc gActor300700MothTaskDesc = _gMoth;
