// For tests that watch effects.
#pragma once

#include "main/tasks/task.h"

/// How many of an effect live, or of one that shares its task.
inline s32 effectsLiving(s32 effectId) {
    const TaskFunc task = taskGetDesc(effectId >> 16 & 0x7FFF, effectId & 0xFFFF)->callback;
    s32 found = 0;
    for (const Task* at = gTaskDefaultList.next; at; at = at->node.next) {
        found += at->callback == task && at->bodyKind != TASK_BODY_RELEASED;
    }
    return found;
}
