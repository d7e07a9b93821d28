// Bank 5: the launcher of debug tasks.
#include "main/frame/display.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

namespace {

/// No debug task is part of the program.
TaskDesc _gTaskDebugLaunchDescs[] = {taskRow(TASK_PRIORITY_PROP, taskKill)};

} // namespace

void taskDebugLaunchCallback(Task* task) {
    if (gDisplayState.debugMode) {
        taskSpawnFromTable(_gTaskDebugLaunchDescs, 0, 0, 0);
    }
    taskKill(task);
}

constinit TaskBank<5> gTaskBank5Descs = taskBank<5>({
    {1, taskRow(TASK_PRIORITY_PROP, taskDebugLaunchCallback)},
});
