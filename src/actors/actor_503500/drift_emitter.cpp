// Clouds that rise from the water of Oskvar's chamber while he is in a scene, and thin out after it.
#include "actors/actor_503500/scenes.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/creature.h"

#include <algorithm>

namespace {

constexpr s32 FIXED_ONE = 1 << 16;
constexpr s16 WATER_Y = 1000;
struct GroundPoint {
    s16 x, z;
};
constexpr GroundPoint _gActor503500DriftSpriteEmitterPositions[] = {
    {5000, 5000}, {8000, 7000}, {9000, 2000}, {6000, 9000}};

struct Work {
    s32 spriteSize, cellPeriod;
    // Kept with a fraction because _thinOut lengthens it by a sixteenth of a frame at a time.
    s32 spawnInterval; // 16.16 frames
    s32 frames;
};

void _begin(Task* task) {
    Work* const clouds = enemyAllocWork<Work>(nullptr, task);
    // The state stays 0 then, so that _puff never runs without its work.
    if (!clouds) {
        return;
    }
    *clouds = {.spriteSize = 3072, .cellPeriod = 16384, .spawnInterval = 6 * FIXED_ONE, .frames = 0};
    // The spawner picks the point; the number must be 0 to 3, as it isn't checked here.
    const GroundPoint& at = _gActor503500DriftSpriteEmitterPositions[task->spawnArg1.value];
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    placeAt(root, at.x, WATER_Y, at.z);
    task->state = 1;
}

void _puff(const Task* task, Work& clouds) {
    constexpr s32 WAY_AND_SPEED = 0x3800000, SIZES = 0xFFF, PERIODS = 0xF000;
    // An interval of 6 gives a cloud on every seventh frame, since the count has to exceed it.
    if (++clouds.frames > clouds.spawnInterval >> 16) {
        clouds.frames = 0;
        // The masks keep the two values from running into each other. A period of 16352 goes in as
        // 0x3000, so it changes in steps of 4096 however smoothly it is counted down.
        effectSpawn(EFFECT_SHELTER_R48_DRIFT_SPRITE, &rootOf(task),
                    (clouds.cellPeriod & PERIODS) + (clouds.spriteSize & SIZES) + WAY_AND_SPEED, nullptr);
    }
}

/// False when they are over.
bool _thinOut(Work& clouds) {
    constexpr s32 LONGEST = 16 * FIXED_ONE - 0x1000;
    // Compared before it is lengthened. From 6 frames in sixteenths up to 15 15/16, that is true
    // for 160 calls.
    const bool isThere = clouds.spawnInterval <= LONGEST;
    clouds.spawnInterval += FIXED_ONE / 16;
    return isThere;
}

bool _goesOn(Work& clouds) {
    const bool isInScene = gGameSession->eventState != 0;
    switch (gameFlagGetNibble(GAME_FLAG_BOSS_CHAMBER_SCENE_STEP)) {
    case OSKVAR_SCENE_NONE:
    case OSKVAR_SCENE_INTRO:
        // Ends at once with the scene or when it is skipped, without thinning out.
        return isInScene && !gGameSession->evtSkipped;
    case OSKVAR_SCENE_PHASE:
    case OSKVAR_SCENE_DEFEAT:
        if (isInScene) {
            return true;
        }
        // Raising to 272 before taking 16 off keeps the size from falling below 256. The period
        // stops at 4096 in the same way, the least that still shows under its mask.
        clouds.spriteSize = std::max(clouds.spriteSize, 272) - 16;
        clouds.cellPeriod = std::max(clouds.cellPeriod, 4128) - 32;
        return _thinOut(clouds);
    case OSKVAR_SCENE_STAFF_CARD:
        return _thinOut(clouds);
    default:
        return false;
    }
}

void _driftEmitterTask(Task* task) {
    if (task->state == 0) {
        _begin(task);
    } else if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        Work& clouds = workOf<Work>(task);
        _puff(task, clouds);
        // Comes last, since the clouds' work isn't to be touched after the task is killed.
        if (!_goesOn(clouds)) {
            taskKill(task);
        }
    }
}

} // namespace

TaskDesc gActor503500DriftEmitterTaskDesc = taskRowWithCoord(TASK_PRIORITY_PROP, _driftEmitterTask);
