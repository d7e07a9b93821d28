// Tasks that belong to a room and end with it: its fades, its heads. They may end by themselves, so nobody
// keeps their addresses: they are found again by their function.
#pragma once

#include "main/tasks/task.h"
#include "main/tasks/task_children.h"

inline Task* roomChild(TaskFunc function) {
    return taskChild(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), function);
}

/// Null without a room. It runs with the room, also when a menu or the end of a movie spawns it: what belongs
/// to these goes with them.
inline Task* roomChildSpawn(TaskDesc& desc, TaskSpawnArg spawnArg1, TaskSpawnArg spawnArg2) {
    Task* const room = gameGetTaskSlot(GAME_TASK_SLOT_ROOM);
    Task* const child = room ? taskSpawnFromTableOnDefaultList(&desc, 0, spawnArg1, spawnArg2) : nullptr;
    if (child) {
        taskReparent(room, child);
    }
    return child;
}
