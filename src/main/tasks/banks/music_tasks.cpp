// Bank 3: the stages' music.
#include "main/tasks/task_banks.h"

TaskRoutine _stageMusicTask;

constinit TaskBank<8> gTaskBank3Descs = taskBank<8>({
    {MUSIC_TASK_STAGE, taskRow(TASK_PRIORITY_PROP, _stageMusicTask)},
});
