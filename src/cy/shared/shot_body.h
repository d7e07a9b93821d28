// A projectile's body: hurts creatures, and with a second, smaller body meets walls. Both write into the same
// contact. The effect that has one gives it back however it ends.
#pragma once

#include "gameplay/collision/collision.h"
#include "main/tasks/task_types.h"

struct ShotBody {
    WorldCollisionBody damage, wall;
    WorldCollisionContact contact;
};

/// The effect's `work` becomes its body, which touches nothing yet. Null when memory is out: try again in the
/// next frame.
ShotBody* makeShotBody(Task* task);
inline ShotBody* shotBodyOf(const Task* task) {
    return static_cast<ShotBody*>(task->work);
}

/// The shot hurts creatures from now on, until worldCollisionUnlinkBody(&shot->damage). The key tells the
/// attack.
void armShot(Task* task, s32 radius, s32 key);
/// The shot meets walls from now on, until worldCollisionUnlinkBody(&shot->wall).
void watchWalls(Task* task, s32 radius);

/// What the shot has met since the last call: a WorldCollisionKeyKind, 0 for nothing.
u16 takeShotContact(Task* task);
