// Bank 9: caption control, event scripts with their fades and shakes, and the room controller.
#include "main/tasks/task_banks.h"

TaskRoutine capHudSlideTask, capInitializeControlTask, evsInterpreterTask, evsMusicVolumeFadeTask,
    evsScreenShakeTask, evsSoundAttenuationFadeTask, objectTaskRoomTask;

constinit TaskBank<SCRIPT_TASK_COUNT> gTaskBank9Descs = taskBank<SCRIPT_TASK_COUNT>({
    {SCRIPT_TASK_CAPTION_CONTROL, taskRow(TASK_PRIORITY_CONTROLLER, capInitializeControlTask)},
    {SCRIPT_TASK_HUD_SLIDE, taskRow(TASK_PRIORITY_CONTROLLER, capHudSlideTask)},
    {SCRIPT_TASK_INTERPRETER, taskRow(TASK_PRIORITY_CONTROLLER, evsInterpreterTask)},
    {SCRIPT_TASK_SCREEN_SHAKE, taskRow(TASK_PRIORITY_CONTROLLER, evsScreenShakeTask)},
    {SCRIPT_TASK_MUSIC_FADE, taskRow(TASK_PRIORITY_CONTROLLER, evsMusicVolumeFadeTask)},
    {SCRIPT_TASK_SOUND_FADE, taskRow(TASK_PRIORITY_CONTROLLER, evsSoundAttenuationFadeTask)},
    // After the actors' first turn: the room's own task speaks to them as it begins.
    {SCRIPT_TASK_ROOM, taskRow(TASK_PRIORITY_PROP, objectTaskRoomTask)},
    {SCRIPT_TASK_COUNT - 1, TASK_ROW_END},
});
