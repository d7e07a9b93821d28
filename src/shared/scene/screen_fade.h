// Fades that a scene's own tasks lay over the picture. They are rows of the module's task table; the first
// spawn argument is the step of a frame, out of 256:
//
//     TaskDesc _gSceneTasks[] = {taskRow(TASK_PRIORITY_PROP, screenFadeOutTask), TASK_ROW_END};
//
//     taskSpawnFromTable(_gSceneTasks, 0, 16, 0); // dark in 16 frames
//
// One that keeps the picture dark by itself is roomFadeStart().
#pragma once

#include "main/tasks/task_types.h"

/// Ends just short of black: the scene has to keep it dark then.
void screenFadeOutTask(Task* task);
void screenFadeInTask(Task* task);

/// The same, and then the display is off; on again, under three frames of black.
void screenFadeOutAndOffTask(Task* task);
void screenFadeInFromOffTask(Task* task);
