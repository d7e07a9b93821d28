// A spark that rises or sinks while it burns out, each frame in another colour.
#pragma once

#include "main/tasks/task_types.h"

/// An effect's argument.
constexpr s32 risingSprite(s32 size) {
    return size | 1 << 16;
}
constexpr s32 sinkingSprite(s32 size) {
    return size;
}

/// The task of a room's own row.
void risingSpriteRun(Task* task);
