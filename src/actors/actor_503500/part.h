// How the parts of Oskvar's body begin, and what frames their life: part_life.h has their hits and deaths.
//
//     void _spawn(Enemy* enemy, Task* task) {
//         Work* const arm = allocPart<Work>(enemy, task);
//         if (!arm) {
//             return;
//         }
//         beginPart(enemy, task, arm->body, arm->hits, _gSpec);
//         task->state = 1;
//     }
#pragma once

#include "actors/actor_503500/oskvar.h"
#include "shared/kit/creature.h"

namespace actor_503500 {

/// The torso forgets it, and its effects are given back, however it ends.
void partLetGo(const Task* task);
template <typename Work> void partRelease(Task* task) {
    partLetGo(task);
    creatureRelease<Work>(task);
}
/// Null when there is no memory: the part is gone then. A work with a `light` has its own; others have the
/// torso's.
template <typename Work> Work* allocPart(Enemy* enemy, Task* task) {
    Work* const work = enemyAllocWork<Work>(enemy, task);
    if (work) {
        task->release = partRelease<Work>;
    }
    return work;
}

struct PartTraits {
    s32 frame;      // of its own model: what is aimed at and hit. 0 without a model
    SVECTOR middle; // in that frame
    u16 radius;
    // From the start. The torso tells in each frame which of its targets she can aim at.
    bool isTarget, isHittable;
    s16 splash = 1536; // how much flies off when it is hit
};
/// Out of the battle: it joins that only to pay. Leaves the order that it was spawned with.
void beginPart(Enemy* enemy, Task* task, CreatureBody<8>& body, HitMemory& hits, const PartTraits& traits);
/// Whether it can be aimed at, when the torso lets it, and be hit.
void setPartTarget(Enemy* enemy, CreatureBody<8>& body, bool isTarget);

/// First in each frame. False while the scene stops or hides it. What hangs on the torso looks like that;
/// what has come off shows by itself, as `look` says.
bool partRuns(Enemy* enemy, Task* task, u16 look = 0);

/// For parts that nothing makes stagger, and that no poison hurts.
inline void ignoreReactions(Enemy* enemy) {
    enemy->reactionFlags &= 0xF0;
}

} // namespace actor_503500
