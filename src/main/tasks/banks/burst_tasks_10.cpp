// Bank 10: pieces thrown by strangers and chasers.
#include "main/tasks/task_banks.h"

TaskRoutine effectBurstModelPartTask;

constinit TaskBank<6> gEffectBurstTaskDescriptors = taskBank<6>({
    {TASK_BANK10_BURST_MODEL_PART_SLOT,
     taskRowWithModel(TASK_PRIORITY_EFFECT, effectBurstModelPartTask, nullptr)},
});
