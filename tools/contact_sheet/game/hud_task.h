// The status display by itself, for pages that run no game.
#pragma once

#include "main/flow/room_hooks.h"
#include "main/tasks/task.h"

/// Its second argument is the HudState.
inline void hudTask(Task* task) {
    hudUpdateAndDraw(static_cast<HudState*>(task->spawnArg2.pointer));
}
