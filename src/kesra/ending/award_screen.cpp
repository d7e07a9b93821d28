// Leads through the awards, panel by panel, and has the finished game saved.
#include "gameplay/menus/item_notice.h"
#include "kesra/ending/award_panels.h"
#include "kesra/ending/awards.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/frame/frame_pacing.h"
#include "main/saves/mcdialog.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "main/text/text_draw.h"

namespace {

// The order matters. _next steps to the following value by default, _open derives an item's column
// from the distance to AWARD_SHOP_ITEM_1, and the controller treats whatever is not one of the two
// waits or the restart as a state with a panel.
enum AwardState : s32 {
    AWARD_WAIT_TO_LOAD,
    AWARD_WAIT_FOR_UI,
    AWARD_COMPLETE_BONUS, // from here on a panel is open
    AWARD_BALANCE,
    AWARD_SHOP_ITEM_1,
    AWARD_SHOP_ITEM_2,
    AWARD_SHOP_ITEM_3,
    AWARD_EXTRA_BP,
    AWARD_SAVE,
    AWARD_SAVE_AGAIN,
    AWARD_QUIT_WARNING,
    AWARD_SAVED,
    AWARD_NOT_SAVED,
    AWARD_RESTART,
};

// --- The panels, and what follows each

UiObject* _openSaveDialog(bool asksFirst) {
    displaySetFrameTiming(FRAME_TIMING_MENU);
    gDisplayState.gameMode = DISPLAY_GAME_MODAL;
    return uiSpawnObject(&gMcDialogDescriptors[MC_DIALOG_SAVE], asksFirst ? 0 : 1, 1, 1, nullptr);
}

UiObject* _open(s32 state) {
    switch (state) {
    case AWARD_COMPLETE_BONUS:
        return uiSpawnObject(&_gEndingCompleteBonusPanelDescriptor, 0, 1, 0, nullptr);
    case AWARD_BALANCE:
        return uiSpawnObject(&_gEndingBalancePanelDescriptor, ENDING_BALANCE_NOW, 1, 1, nullptr);
    case AWARD_SHOP_ITEM_1:
    case AWARD_SHOP_ITEM_3:
        // The difference gives column 0 for the first item and 2 for the third; the second has its
        // own descriptor and passes 1.
        return uiSpawnObject(&_gEndingFirstAndThirdShopItemPanelDescriptor, state - AWARD_SHOP_ITEM_1, 1, 1,
                             nullptr);
    case AWARD_SHOP_ITEM_2:
        return uiSpawnObject(&_gEndingSecondShopItemPanelDescriptor, 1, 1, 1, nullptr);
    case AWARD_EXTRA_BP:
        return uiSpawnObject(&_gEndingExtraBpPanelDescriptor, 0, 1, 1, nullptr);
    case AWARD_SAVE:
    case AWARD_SAVE_AGAIN:
        return _openSaveDialog(state == AWARD_SAVE);
    case AWARD_QUIT_WARNING:
        return uiSpawnObject(&_gEndingQuitWarningPanelDescriptor, 0, 1, 2, nullptr);
    case AWARD_SAVED:
        return itemMenuSpawnNotice(nullptr, ITEM_MENU_NOTICE_SAVED, 0, 1);
    default:
        return itemMenuSpawnNotice(nullptr, ITEM_MENU_NOTICE_SAVE_CANCELLED, 0, 1);
    }
}

// The answer matters for the save dialog and the warning. The other panels lead on in a fixed
// order, apart from the balance, which branches on the shop tier.
s32 _next(s32 state, s16 answer) {
    switch (state) {
    case AWARD_BALANCE:
        return gEndingTotals.shopTier == ENDING_NO_SHOP_TIER ? AWARD_EXTRA_BP : AWARD_SHOP_ITEM_1;
    case AWARD_SHOP_ITEM_3:
    case AWARD_EXTRA_BP:
        // This must happen once, before the dialog can save. AWARD_SAVE_AGAIN is reached from the
        // warning and so skips it; a second call would take the new record for the finished one
        // and count the game twice.
        endingPrepareClearedSave();
        return AWARD_SAVE;
    case AWARD_SAVE:
    case AWARD_SAVE_AGAIN:
        // Cancelling and failing are treated alike: anything but a saved game leads to the
        // warning.
        return answer == MC_GAME_SAVED ? AWARD_SAVED : AWARD_QUIT_WARNING;
    case AWARD_QUIT_WARNING:
        return answer == ITEM_MENU_ANSWER_YES ? AWARD_NOT_SAVED : AWARD_SAVE_AGAIN;
    case AWARD_SAVED:
    case AWARD_NOT_SAVED:
        return AWARD_RESTART;
    default:
        return state + 1;
    }
}

// --- The controller. The open panel is its extraState

constexpr s16 OPENING_FRAMES = 120, CLOSING_FRAMES = 16;

void _endingWaitToLoadAwardUi(Task* task) {
    // Here the countdown field counts up, from the zero it must hold at the start.
    if (++task->killCountdown < OPENING_FRAMES) {
        return;
    }
    gGameSession->uiOpen = 1;
    displaySetFrameTiming(FRAME_TIMING_MENU);
    // The credits have drawn over what the panels are made of.
    cdCmdEnqueueDisplayResource(1, 62, 3);
    task->state = AWARD_WAIT_FOR_UI;
}

void _endingWaitForAwardUi(Task* task) {
    // The load was merely queued in the state before, so the palettes wait until the queue has run
    // empty.
    if (cdCmdIsIdle()) {
        textUploadPalettes();
        // The next state reads this as the open panel; null makes it open the first one.
        task->extraState.pointer = nullptr;
        task->state = AWARD_COMPLETE_BONUS;
    }
}

// While a panel is open this returns early. Once it has a result, the answer picks the next state,
// the old panel starts to close and the new one opens in the same run. If nothing could be
// spawned, the pointer stays null, and the next run opens the panel for the unchanged state.
void _endingAdvanceAwardScreen(Task* task) {
    if (UiObject* const panel = static_cast<UiObject*>(task->extraState.pointer)) {
        if (panel->result != UI_RESULT_CONFIRMED && panel->result != UI_RESULT_CANCELLED) {
            return;
        }
        task->state = _next(task->state, panel->resultValue);
        // The value is set after each panel but used after the last, where it gives the closing
        // notice 16 runs before the restart.
        task->killCountdown = CLOSING_FRAMES;
        uiStartTreeClosing(panel, panel->owner);
    }
    // Without memory for it the panel opens later.
    task->extraState.pointer = task->state == AWARD_RESTART ? nullptr : _open(task->state);
}

void _endingRestartAfterAwards(Task* task) {
    if (--task->killCountdown > 0) {
        return;
    }
    gDisplayState.gameMode = 0;
    gGameSession->uiOpen = 0;
    taskCallExit(task);
    // The restart is requested last, so the mode is 0 while the task exits.
    gDisplayState.gameMode = DISPLAY_GAME_RESTART;
}

void _endingAwardScreenTask(Task* task) {
    if (task->state == AWARD_WAIT_TO_LOAD) {
        _endingWaitToLoadAwardUi(task);
    } else if (task->state == AWARD_WAIT_FOR_UI) {
        _endingWaitForAwardUi(task);
    } else if (task->state == AWARD_RESTART) {
        _endingRestartAfterAwards(task);
    } else {
        _endingAdvanceAwardScreen(task);
    }
}
TaskDesc gEndingAwardScreenTaskDescriptor[] = {taskRow(TASK_PRIORITY_PROP, _endingAwardScreenTask)};

} // namespace

void endingSpawnReplayAwardScreen() {
    taskSpawnFromTable(gEndingAwardScreenTaskDescriptor, 0, 0, 0);
}
