// Bank 4: collision, which moves the player too, and pieces thrown by creatures.
#include "main/tasks/task_banks.h"

TaskRoutine effectBurstModelPartTask, worldCollisionUpdateTask;

constinit TaskBank<9> gTaskBank4Descs = taskBank<9>({
    {WORLD_TASK_COLLISION, taskRow(TASK_PRIORITY_WORLD, worldCollisionUpdateTask)},
    {TASK_BANK4_BURST_MODEL_PART_SLOT,
     taskRowWithModel(TASK_PRIORITY_EFFECT, effectBurstModelPartTask, nullptr)},
});
