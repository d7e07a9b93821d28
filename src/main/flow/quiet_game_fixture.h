// A game in which nothing happens by itself, for tests of what is around it.
#pragma once

#include "main/flow/gameflow.h"
#include "main/saves/savedata.h"

/// Launches a game in the room where a new one begins, but through a door of it: without the film and the
/// scene that a new game opens with.
inline void quietGameLaunchTask(Task* task) {
    constexpr s32 CONTINUED = 1;
    constexpr u8 WARP_DOOR = 1;
    gMcSaveData[0].state.location.warp = WARP_DOOR;
    task->spawnArg1 = CONTINUED;
    gameFlowLaunchSessionTask(task);
}
