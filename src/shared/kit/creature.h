// What every creature begins and frames its life with. Its descriptor names enemyTask<states>; the states get
// its record and its task, and find what it remembers with workOf<Work>().
#pragma once

#include "gameplay/scenes/enemy.h"
#include "main/memory/mem.h"
#include "main/models/model_object.h"
#include "shared/clips/creature_clips.h"
#include "shared/hits/hits.h"
#include "shared/moves/bodies.h"
#include "shared/moves/steering.h"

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

/// Clears up before a creature's memory goes: no body stays behind, and nothing hangs from a frame in it.
void creatureLetGo(const Task* task, const void* memory, size_t bytes);
/// Runs at a creature's end, however that comes.
template <typename Work> void creatureRelease(Task* task) {
    const auto* const block = static_cast<CreatureBlock<Work>*>(task->work);
    creatureLetGo(task, &block->work, sizeof(Work));
    if (block->releaseRecord) {
        block->releaseRecord(task);
    }
}

/// Allocates zeroed memory for what the creature remembers. Null when there is none: the creature is gone
/// then. So it is when a work with a `light` has no model; other tasks need none.
template <typename Work> Work* enemyAllocWork(Enemy* enemy, Task* task) {
    constexpr bool IS_LIT = requires(Work & work) {
        work.light;
    };
    auto* const block = !IS_LIT || task->bodyKind == TASK_BODY_MODEL
                            ? static_cast<CreatureBlock<Work>*>(memCalloc(sizeof(CreatureBlock<Work>), false))
                            : nullptr;
    if (!block) {
        enemyDestroy(enemy, task);
        return nullptr;
    }
    block->releaseRecord = task->release;
    task->work = block;
    task->release = creatureRelease<Work>;
    if constexpr (IS_LIT) {
        task->extra.tmd->lightMtx = &block->work.light.directions;
        task->extra.tmd->colorMtx = &block->work.light.colors;
    }
    return &block->work;
}

struct EnemyTarget {
    s32 frame;      // of the model: what the heroine aims at. 0 without one
    VECTOR3 middle; // in that frame
    WorldCollisionContact* contacts;
    u8 lockState;       // WORLD_TARGET_NOT_LOCKABLE and its like
    bool isOutOfBattle; // it may call sceneAcquireBattleRef() later
};
/// Lets a creature be aimed at and hit. The battle lasts while it lives.
void enemyBegin(Enemy* enemy, Task* task, const EnemyParams& params, const EnemyTarget& target);

/// Whether the heroine can aim at it now.
inline void setLockable(Enemy* enemy, bool isLockable) {
    u8& target = enemy->node.state.parts.flags;
    target = static_cast<u8>(isLockable ? target & ~WORLD_TARGET_NOT_LOCKABLE
                                        : target | WORLD_TARGET_NOT_LOCKABLE);
}

enum CreatureGate : s32 {
    CREATURE_RUNS,
    CREATURE_PAUSED, // drawn where it is
    CREATURE_HIDDEN, // and nobody can aim at it
};
/// What the scene lets the room's creatures do in this frame. Each state asks first. One that runs can be
/// aimed at, and shows as `look` says: as it is, TMD_SEMI_TRANSPARENT, or TMD_HIDDEN, and then nobody aims at
/// it. What else its target says stays, such as WORLD_TARGET_HIDE_HP.
CreatureGate creatureGate(Enemy* enemy, Task* task, u16 look = 0);
/// As creatureGate(), for those who say themselves whether they can be aimed at.
CreatureGate modelGate(Task* task, u16 look = 0);

/// Lights the creature where it stands now: last in each frame.
void relight(Enemy* enemy, Task* task);
/// As relight(), with a shadow on the ground: half its side, and how dark, from 1 to 255. 0 counts as 128.
void relightAndShadow(Enemy* enemy, Task* task, s32 shadowSize, s16 shadowShade);

/// As relightAndShadow(), for what hangs or flies: the shadow lies on the ground below, and fades with the
/// height.
void relightAndShadowBelow(Enemy* enemy, Task* task, s32 shadowSize, s16 shadowShade);
/// Draws a shadow on the ground below a composed frame, equally dark from any height.
void shadowBelow(const GfxCoord& frame, s32 size, s16 shade);

/// How far away something sounds: its distance divided, and so much more, out of 127.
struct SoundDepth {
    s32 divisor = 1, farther = 0;
};
/// Plays a sound from a frame of its model. Each placement has a voice of its own; worldCoordPlaySound() does
/// without.
void enemySound(const Enemy* enemy, s32 soundId, const GfxCoord& from, const SoundDepth& depth = {});
