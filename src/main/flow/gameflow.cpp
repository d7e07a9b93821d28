// From the title into a game: a new one, a loaded one or the demonstration.
#include "main/flow/gameflow.h"

#include "main/disc/cdqueue.h"
#include "main/flow/disc_swap.h"
#include "main/flow/loading.h"
#include "main/flow/loadscreen.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/memory/mem.h"
#include "main/models/coord.h"
#include "main/pads/pad.h"
#include "main/saves/mcdialog.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <utility>

namespace {

constexpr u16 DEMO_SCENES = 16;
constexpr u8 DEMO_FILE_GROUP = 5;

void _resetSaveKeepingVibration() {
    // Resetting the save data would lose the vibration setting, so it is carried across.
    const s8 vibration = gMcSaveData[0].state.vibration;
    mcResetSaveData();
    gMcSaveData[0].state.vibration = vibration;
}

// Scene 0 becomes 1 and loads file 0, scene 5 loads file 4, and from 16 on nothing is queued.
void _queueDemoFile() {
    u8 demo = 0;
    if (!gDisplayState.demoScene) {
        gDisplayState.demoScene = 1;
    } else if (gDisplayState.demoScene < DEMO_SCENES) {
        demo = static_cast<u8>(gDisplayState.demoScene - 1);
    } else {
        return;
    }
    const FsFileLoadKey key = {
        .fileIndex = demo, .fileIdHundreds = 0, .fileGroup = DEMO_FILE_GROUP, .stage = 0};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, nullptr);
}

/// True once the demonstration can begin.
bool _prepareDemo(Task* task) {
    if (task->state == 0) {
        padStartInputBlock(0);
        _queueDemoFile();
        task->state = 1;
        return false;
    }
    if (!cdCmdIsIdle()) {
        return false;
    }
    if (!gDisplayState.spriteVariant) {
        gDisplayState.spriteVariant = 1;
    }
    _resetSaveKeepingVibration();
    gameClearSession();
    gDisplayState.gameRunning = 0;
    // Must follow gameClearSession(), which empties the whole session.
    gGameSession->applySaveVariant = 1;
    sndVolumeSetReducedMode(1);
    return true;
}

// The session is cleared first because that would also erase applySaveVariant. A continued game
// keeps the save data as they are; a new one resets them except for the vibration.
void _prepareGame(bool isContinued) {
    padStartInputBlock(0);
    gameClearSession();
    gameFlowMarkGameRunning();
    if (isContinued) {
        gGameSession->applySaveVariant = 1;
    } else {
        _resetSaveKeepingVibration();
    }
}

// The restart resets the task list while it is being walked, so the walk is told to stop first.
// Tasks that come after this one get no further turn.
void _leaveTitle(Task* task) {
    gDisplayState.stopTaskWalk = TASK_WALK_STOP_REQUESTED;
    taskKill(task);
    gameFlowRestartWithSession();
}

// The load dialog. The open dialog is the task's extraState.

enum LoadDialogState : s32 {
    LOAD_DIALOG_BEGIN,
    LOAD_DIALOG_OPEN,
    LOAD_DIALOG_WAIT,
    LOAD_DIALOG_CLOSING,
    LOAD_DIALOG_FINISH,
};
constexpr s16 DIALOG_CLOSING_FRAMES = 12;

// Clearing the session also clears pendingPlayerPos, so a set flag in _loadDialogFinish() speaks
// for this dialog and not for something earlier.
void _loadDialogBegin(Task* task) {
    gameClearSession();
    _resetSaveKeepingVibration();
    task->state = LOAD_DIALOG_OPEN;
}

void _loadDialogOpen(Task* task) {
    displaySetFrameTiming(FRAME_TIMING_MENU);
    UiObject* dialog = uiSpawnObject(&gMcDialogDescriptors[MC_DIALOG_LOAD], 0, 1, 0, nullptr);
    if (!dialog) {
        // Without a dialog pendingPlayerPos is still 0, so the finish state brings the title back.
        task->state = LOAD_DIALOG_FINISH;
        return;
    }
    task->extraState.pointer = dialog;
    gDisplayState.gameMode = DISPLAY_GAME_MODAL;
    gGameSession->uiOpen = 1;
    task->state = LOAD_DIALOG_WAIT;
}

void _loadDialogWait(Task* task) {
    UiObject* dialog = static_cast<UiObject*>(task->extraState.pointer);
    // This result ends the dialog whether or not a game was loaded; pendingPlayerPos tells the two
    // apart later.
    if (dialog->result != UI_RESULT_CANCELLED) {
        return;
    }
    uiStartTreeClosing(dialog, dialog->owner);
    gDisplayState.gameMode = 0;
    gGameSession->uiOpen = 0;
    // A load may have replaced the save data, so the sound settings are applied again. Sound mode
    // 1 turns stereo off, and other values turn it on.
    sndOutputSetStereo(gMcSaveData[0].state.soundMode != 1);
    midiApplyMusicVolume(0);
    task->killCountdown = DIALOG_CLOSING_FRAMES;
    task->state = LOAD_DIALOG_CLOSING;
}

void _loadDialogClosing(Task* task) {
    // Counts down before it tests: from 12, the twelfth call reaches 0 and moves on.
    if (--task->killCountdown <= 0) {
        if (gDisplayState.control.flags.pendingPlayerPos) {
            padStartInputBlock(0);
        }
        task->state = LOAD_DIALOG_FINISH;
    }
}

void _loadDialogFinish(Task* task) {
    // Set by the dialog when it has loaded a game.
    if (gDisplayState.control.flags.pendingPlayerPos) {
        gameFlowMarkGameRunning();
        gGameSession->applySaveVariant = 1;
        _leaveTitle(task);
        return;
    }
    taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_TITLE, 0, 0);
    displayConfigureFramebuffers(DISPLAY_SETUP_DEFAULT | DISPLAY_SETUP_KEEP_CLEAR_COLOR);
    taskKill(task);
}

constexpr TaskFunc _gLoadDialogStates[] = {
    _loadDialogBegin, _loadDialogOpen, _loadDialogWait, _loadDialogClosing, _loadDialogFinish,
};

// The start of a session. The step of the disc change is the task's extraState.

void _startSessionBegin(Task* task) {
    gGameSession->location = gMcSaveData[0].state.location;
    task->extraState.value = 0;
    task->state++;
}

// Polled once a turn until the right disc is in, then passed through once. The load screen is set
// up before the game file is queued, so its waiting callback is in place when that request begins.
void _startSessionLoad(Task* task) {
    if (!loadUiPollDiskSwap(&task->extraState.value)) {
        return;
    }
    constexpr FsFileLoadKey GAME_FILE = {};
    gameFlowBeginLoadScreen(&gGameSession->location, 0);
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &GAME_FILE, nullptr);
    task->state++;
}

void _startSessionEnter(Task* task) {
    if (cdCmdIsIdle()) {
        sceneResetCombatState();
        taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_RELOAD_SESSION, GAME_FLOW_RELOAD_LOAD_SCREEN, 0);
        taskKill(task);
    }
}

constexpr TaskFunc _gStartSessionStates[] = {_startSessionBegin, _startSessionLoad, _startSessionEnter};

} // namespace

void gameClearSession() {
    *gGameSession = {};
    // This flag lies outside the session, so emptying the session doesn't reach it.
    gDisplayState.control.flags.pendingPlayerPos = 0;
}

void gameFlowMarkGameRunning() {
    gDisplayState.demoScene = 0;
    gDisplayState.gameRunning = 1;
    // Pausing stays blocked at first: the view gate clears both of these flags once a view has
    // settled.
    gCdCmdQueue.releasePauseBlockAfterFade = 1;
    gCdCmdQueue.blockGamePause = 1;
    gGameMainPersistentState.skipTitleIntro = 1;
}

// Tasks and render lists are emptied before the heaps are set up anew, so nothing is left that
// could still use the old memory.
void gameFlowEndTasks() {
    gameClearTaskSlots();
    taskResetDefaultList();
    actorRenderResetLists();
    memInitHeaps();
    // Whoever kept the menus shut or shook the screen is gone. The next room's first view opens the menus.
    gDisplayState.holdState = -1;
    gDisplayState.holdCount = 0;
    displaySetShakeY(0);
    gDisplayState.otDepthShift = 0;
}

void gameFlowRestartWithSession() {
    gameFlowEndTasks();
    taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_START_SESSION, 0, 0);
}

// A game is prepared and the title left in a single turn. The demonstration comes back here each
// turn until the disc's queue is idle.
void gameFlowLaunchSessionTask(Task* task) {
    const s32 kind = task->spawnArg1.value;
    if (kind == LAUNCH_DEMO) {
        if (!_prepareDemo(task)) {
            return;
        }
    } else {
        _prepareGame(kind == LAUNCH_CONTINUE);
    }
    _leaveTitle(task);
}

void gameFlowLoadDialogTask(Task* task) {
    _gLoadDialogStates[task->state](task);
}

void gameFlowStartSessionTask(Task* task) {
    padStartInputBlock(0);
    _gStartSessionStates[task->state](task);
}
