// Bank 14: streamed scenes.
#include "main/tasks/awaited.h"
#include "main/tasks/task_banks.h"

TaskRoutine streamPlaybackTask;
AWAITED(streamPlaybackTask);

// As long as no module defines the routine, this row holds a null callback.
constinit TaskBank<5> gTaskBank14Descs = taskBank<5>({
    {STREAM_TASK_PLAY, taskRow(TASK_PRIORITY_PROP, streamPlaybackTask)},
});
