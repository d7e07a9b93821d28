// Bank 0: start-up, title, sessions, and the loading of locations and views.
#include "main/flow/gameflow.h"
#include "main/tasks/task_banks.h"

TaskRoutine _bootStartTitleTask, bootColdStartTask, bootReloadTitleTask, gameFlowLaunchSessionTask,
    gameFlowLoadDialogTask, gameFlowReloadSessionTask, gameFlowStartSessionTask, loadingFinishSessionLoadTask,
    loadingLoadViewTask, loadingRestoreViewGraphicsTask, playClockUpdateTask, titleTask, viewApplyCameraTask,
    viewRebuildPacketsTask, viewTransitionGateTask;

// A row's number is its index in rows, whatever its place in this list: the music tests fetch the
// clock's routine as rows[SYSTEM_TASK_PLAY_CLOCK].callback. A changed number therefore has to
// reach everyone who spawns by it. Two rows, the play clock and the loading of a location, have
// TASK_PRIORITY_CONTROLLER, which the script bank gives to its interpreter and fades; the others
// here have TASK_PRIORITY_PROP. SYSTEM_TASK_COUNT sizes the bank, so it has to grow along with the
// highest number.
constinit TaskBank<SYSTEM_TASK_COUNT> _gTaskSystemDescs = taskBank<SYSTEM_TASK_COUNT>({
    {SYSTEM_TASK_TITLE, taskRow(TASK_PRIORITY_PROP, titleTask)},
    {SYSTEM_TASK_LAUNCH_SESSION, taskRow(TASK_PRIORITY_PROP, gameFlowLaunchSessionTask)},
    {SYSTEM_TASK_LOAD_DIALOG, taskRow(TASK_PRIORITY_PROP, gameFlowLoadDialogTask)},
    {SYSTEM_TASK_START_SESSION, taskRow(TASK_PRIORITY_PROP, gameFlowStartSessionTask)},
    {SYSTEM_TASK_TITLE_INTRO, taskRow(TASK_PRIORITY_PROP, _bootStartTitleTask)},
    {SYSTEM_TASK_APPLY_CAMERA, taskRow(TASK_PRIORITY_PROP, viewApplyCameraTask)},
    {SYSTEM_TASK_RELOAD_SESSION, taskRow(TASK_PRIORITY_PROP, gameFlowReloadSessionTask)},
    {SYSTEM_TASK_PLAY_CLOCK, taskRow(TASK_PRIORITY_CONTROLLER, playClockUpdateTask)},
    {SYSTEM_TASK_VIEW_GATE, taskRow(TASK_PRIORITY_PROP, viewTransitionGateTask)},
    {SYSTEM_TASK_VIEW_PACKETS, taskRow(TASK_PRIORITY_PROP, viewRebuildPacketsTask)},
    // Before all that it brings: in the same frame, which nobody sees, the whole room has its first turn.
    {SYSTEM_TASK_LOAD_LOCATION, taskRow(TASK_PRIORITY_CONTROLLER, loadingFinishSessionLoadTask)},
    {SYSTEM_TASK_LOAD_VIEW, taskRow(TASK_PRIORITY_PROP, loadingLoadViewTask)},
    {SYSTEM_TASK_COLD_START, taskRow(TASK_PRIORITY_PROP, bootColdStartTask)},
    {SYSTEM_TASK_RELOAD_TITLE, taskRow(TASK_PRIORITY_PROP, bootReloadTitleTask)},
    {SYSTEM_TASK_RESTORE_VIEW_GRAPHICS, taskRow(TASK_PRIORITY_PROP, loadingRestoreViewGraphicsTask)},
});
