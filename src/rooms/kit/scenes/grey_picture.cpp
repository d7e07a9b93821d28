/*
 * Queues a mode task that counts frames down over a grey capture, then requests the mode's exit
 * and kills itself.
 */
#include "rooms/kit/scenes/grey_picture.h"

#include "main/flow/stagemode.h"
#include "main/frame/displaymode.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

namespace {

/// spawnArg1: the frames that are left.
void _greyPictureTask(Task* task) {
    // Tested before the decrement: 2 gives runs at 2, 1 and 0, the last of which ends it.
    if (task->spawnArg1.value-- <= 0) {
        stageRequestModeTaskExit();
        taskKill(task);
    }
}
TaskDesc _gGreyPictureTaskDesc = taskRow(TASK_PRIORITY_PROP, _greyPictureTask);

} // namespace

void roomShowGrey(s32 frames) {
    displayQueueModeTask(&_gGreyPictureTaskDesc, frames, nullptr, STAGE_ENTRY_GRAY_CAPTURE);
}
