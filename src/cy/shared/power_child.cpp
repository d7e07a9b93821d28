/*
 * Spawns an effect in the spawner's frame and hangs its task under the spawner's; a failed spawn
 * is passed on as null.
 */
#include "cy/shared/power_child.h"

#include "main/tasks/task.h"

EffectWork* spawnWithPower(Task* spawner, s32 effectId, TaskSpawnArg argument, const SVECTOR* at) {
    EffectWork* const child = effectSpawn(effectId, effectCoordOf(spawner), argument, at);
    if (child) {
        taskReparent(spawner, child->task);
    }
    return child;
}
