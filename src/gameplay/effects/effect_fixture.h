// For tests that watch effects.
#pragma once

#include "main/tasks/task_fixture.h"

/// How many of an effect live, or of one that shares its task.
inline s32 effectsLiving(s32 effectId) {
    return tasksRunning(taskGetDesc(effectId >> 16 & 0x7FFF, effectId & 0xFFFF)->callback);
}
