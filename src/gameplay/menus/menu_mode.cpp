/*
 * Runs a menu as a small state machine on its task: open, wait for an answer, close. The panel
 * made by the caller's MenuMode is kept in extraState between frames. Frame timing and uiOpen
 * change once the panel exists, and _giveRoomBack reverts both at the end.
 */
#include "gameplay/menus/menu_mode.h"

#include "main/flow/stagemode.h"
#include "main/frame/frame_pacing.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

namespace {

enum MenuModeState : s32 { MENU_MODE_OPEN, MENU_MODE_WAIT, MENU_MODE_CLOSE };

void _open(Task* task, const MenuMode& mode) {
    stageEnsureHeapTaskPrimitiveBuffer();
    UiObject* const panel = mode.open(task);
    if (!panel) {
        return;
    }
    displaySetFrameTiming(FRAME_TIMING_MENU);
    gGameSession->uiOpen = 1;
    task->extraState.pointer = panel;
    task->state = MENU_MODE_WAIT;
}

void _wait(Task* task, const MenuMode& mode) {
    UiObject* const panel = static_cast<UiObject*>(task->extraState.pointer);
    if (panel->result != UI_RESULT_CONFIRMED && panel->result != UI_RESULT_CANCELLED) {
        return;
    }
    // Called before the tree starts to close, while the panel still holds its result.
    if (mode.close) {
        mode.close(task, panel);
    }
    uiStartTreeClosing(panel, panel->owner);
    task->killCountdown = mode.closingFrames;
    task->state = MENU_MODE_CLOSE;
}

void _giveRoomBack(Task* task) {
    displaySetFrameTiming(FRAME_TIMING_ROOM);
    gGameSession->uiOpen = 0;
    taskKill(task);
    stageReleaseTaskPrimitiveBuffer();
    stageRequestModeTaskExit();
}

} // namespace

void menuModeTask(Task* task, const MenuMode& mode) {
    switch (task->state) {
    case MENU_MODE_OPEN:
        _open(task, mode);
        break;
    case MENU_MODE_WAIT:
        _wait(task, mode);
        break;
    case MENU_MODE_CLOSE:
        // A closingFrames of 0 or 1 ends in the first call here, and 12 in the twelfth.
        if (--task->killCountdown <= 0) {
            _giveRoomBack(task);
        }
        break;
    }
}
