// What every creature begins and frames its life with. Its descriptor names enemyTask<states>; the states get
// its record and its task, and find what it remembers with workOf<Work>().
#pragma once

#include "gameplay/models/model_object.h"
#include "gameplay/scenes/enemy.h"
#include "main/memory/mem.h"
#include "shared/actor/bodies.h"
#include "shared/actor/clips.h"
#include "shared/actor/hits.h"
#include "shared/actor/steering.h"

/// Runs the state that the task is in.
template <const auto& STATES> void enemyTask(Task* task) {
    STATES[task->state](enemyOf(task), task);
}

template <typename Work> Work& workOf(const Task* task) {
    return *static_cast<Work*>(task->work);
}
/// The frame that places the model, and moves it.
inline GfxCoord& rootOf(const Task* task) {
    return *modelObjectFrameOf(task);
}
inline GfxCoord& partOf(const Task* task, s32 part) {
    return task->extra.tmd->coords[part];
}
/// The row of its placement, 0 to 7, for tables that tell tame from fierce.
s32 placementRow(const Enemy* enemy);

/// What the room's light makes of a model; lies in the creature's work as `light`.
struct ModelLight {
    MATRIX directions, colors;
};

/// A creature's work as it is allocated: the end of its task finds the release of its record behind it.
template <typename Work> struct CreatureBlock {
    Work work;
    void (*releaseRecord)(Task*);
};

/// However the creature ends, none of its bodies stays behind.
template <typename Work> void creatureRelease(Task* task) {
    const auto* const block = static_cast<CreatureBlock<Work>*>(task->work);
    unlinkBodiesIn(&block->work, sizeof(Work));
    if (block->releaseRecord) {
        block->releaseRecord(task);
    }
}

/// Zeroed memory for what the creature remembers. Null when there is none, or no model: the creature is gone
/// then.
template <typename Work> Work* enemyAllocWork(Enemy* enemy, Task* task) {
    auto* const block = task->bodyKind == TASK_BODY_MODEL
                            ? static_cast<CreatureBlock<Work>*>(memCalloc(sizeof(CreatureBlock<Work>), false))
                            : nullptr;
    if (!block) {
        enemyDestroy(enemy, task);
        return nullptr;
    }
    block->releaseRecord = task->release;
    task->work = block;
    task->release = creatureRelease<Work>;
    task->extra.tmd->lightMtx = &block->work.light.directions;
    task->extra.tmd->colorMtx = &block->work.light.colors;
    return &block->work;
}

struct EnemyTarget {
    s32 frame;      // of the model: what the heroine aims at
    VECTOR3 middle; // in that frame
    WorldCollisionContact* contacts;
    u8 lockState; // WORLD_TARGET_NOT_LOCKABLE and its like
};
/// It can be aimed at and hit, and the battle lasts while it lives.
void enemyBegin(Enemy* enemy, Task* task, const EnemyParams& params, const EnemyTarget& target);

enum CreatureGate : s32 {
    CREATURE_RUNS,
    CREATURE_PAUSED, // drawn where it is
    CREATURE_HIDDEN, // and nobody can aim at it
};
/// What the scene lets the room's creatures do in this frame. Each state asks first.
CreatureGate creatureGate(Enemy* enemy, Task* task);

/// Last in each frame. Lights the creature where it stands now.
void relight(Enemy* enemy, Task* task);
/// The same, with its shadow on the ground: half its side, and how dark, from 0 for the darkest to 255.
void relightAndShadow(Enemy* enemy, Task* task, s32 shadowSize, s16 shadowShade);

/// The same for what hangs or flies: the shadow lies on the ground below, and fades with the height.
void relightAndShadowBelow(Enemy* enemy, Task* task, s32 shadowSize, s16 shadowShade);

/// From a frame of its model. Each placement has a voice of its own.
void enemySound(const Enemy* enemy, s32 soundId, const GfxCoord& from);
