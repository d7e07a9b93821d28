// The banks by number. Three numbers share the devices' bank, and the last one is free: the disc's queue
// plays all streams.
#include "main/tasks/task_banks.h"

#include "main/tasks/task.h"

constinit TaskBank<5> gTaskBank14Descs = taskBank<5>({{1, taskRow(TASK_PRIORITY_PROP, taskKill)}});

TaskDesc* gTaskDescBanks[TASK_DESCRIPTOR_BANK_COUNT] = {
    _gTaskSystemDescs.rows,
    gTaskBank1Descs.rows,
    gTaskBank2Descs.rows,
    gTaskBank3Descs.rows,
    gTaskBank4Descs.rows,
    gTaskBank5Descs.rows,
    gEffectTaskDescriptors.rows,
    gTaskBank7Descs.rows,
    gTaskBank8Descs.rows,
    gTaskBank9Descs.rows,
    gEffectBurstTaskDescriptors.rows,
    gTaskBank2Descs.rows,
    gTaskBank2Descs.rows,
    gTaskBank2Descs.rows,
    gTaskBank14Descs.rows,
};
