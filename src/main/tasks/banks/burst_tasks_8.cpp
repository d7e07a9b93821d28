// Bank 8: pieces thrown by creatures.
#include "main/tasks/task_banks.h"

// Banks 2, 4 and 10 list this routine too, so a change reaches all four.
TaskRoutine effectBurstModelPartTask;

constinit TaskBank<6> gTaskBank8Descs = taskBank<6>({
    {TASK_BANK8_BURST_MODEL_PART_SLOT,
     taskRowWithModel(TASK_PRIORITY_EFFECT, effectBurstModelPartTask, nullptr)},
});
