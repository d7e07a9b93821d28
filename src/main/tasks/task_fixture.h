// For tests that watch tasks.
#pragma once

#include "main/tasks/task.h"

/// How many run this function, or any at all. Those that have ended and wait for their memory don't count.
inline s32 tasksRunning(TaskFunc function = nullptr) {
    s32 count = 0;
    for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        count += (!function || task->callback == function) && task->bodyKind != TASK_BODY_RELEASED;
    }
    return count;
}
