// Brings the room's views to the screen: each is a picture from the disc with a camera of its own.
#include "main/flow/loading.h"

#include "main/disc/cdqueue.h"
#include "main/flow/room_hooks.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/present.h"
#include "main/memory/mem.h"
#include "main/models/tmd.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <cstring>

namespace {

// --- The picture. While it is read, a display task holds the last one.

enum ViewLoadState : s32 { VIEW_LOAD_BEGIN, VIEW_LOAD_WAIT };

/// Nothing moves meanwhile: the disc's queue gets a frame for every blank. The room's own timing is the
/// task's extraState.
void _holdRoom(Task* task) {
    task->extraState.value = gDisplayState.frameTicks - 1;
    displaySetFrameTiming(FRAME_TIMING_MENU);
    // The new picture would come before those who stand in it.
    gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
}

/// What lies in the room's picture memory is made anew for each view.
void _rebuildGraphics() {
    const GameLocationKey& location = gGameSession->location;
    gpuClearFrameOrderingTable(0);
    gpuClearFrameOrderingTable(1);
    memConfigureImageMemory(location.stage, location.area);
    tmdResetAuxHeapAndRestoreBuffers();
    cdCmdSelectMovieWorkspace();
    viewAllocateSpritePackets();
}

void _requestPicture() {
    if (viewGetMappedIndex()) {
        loadingRestoreViewImageAndEnqueueResources(0);
    } else {
        std::memset(gFsImageWorkspacePtr, 0, DISPLAY_PICTURE_BYTES);
    }
}

void _showRoom(Task* task) {
    displaySetFrameTiming(task->extraState.value);
    gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_BACKGROUND;
    gDisplayState.skipDraw = 0;
    displaySetClearColor(-1, 0, 0);
    gCdCmdQueue.bootLoadActive = 0;
    displayResumeGameLoop();
    taskKill(task);
}

// --- What plays from the disc

/// Cancels the request at the queue's head when its command is from CD_CMD_PLAY_MOVIE to below `end`.
void _cancelStream(s32 end) {
    cdCmdResetEntryIterator();
    const CdCmdEntry* request = cdCmdNextQueuedEntry();
    if (request && request->cmd >= CD_CMD_PLAY_MOVIE && request->cmd < end &&
        gCdCmdQueue.activeRequest.phase == 0) {
        cdCmdRequestCancel();
    }
}

/// Ends the last view's movie. A scene goes on: its cuts come while it speaks.
bool _pollMovieEnd() {
    if (cdCmdPollBesideScene()) {
        cdCmdEndViewMovie();
        return true;
    }
    _cancelStream(CD_CMD_SCENE_PLAY);
    return false;
}

// --- The gate

enum GateState : s32 { GATE_FRESH, GATE_TAKE_HOLD, GATE_SETTLE, GATE_OPEN };
constexpr s16 SETTLE_FRAMES = 2;

/// Modes change the view by themselves.
bool _canChangeView() {
    const bool hasPayload = gCdCmdQueue.scenePayloadAvailable && gCdCmdQueue.scenePayloadLoading;
    return !hasPayload && !gDisplayState.displayOwner;
}

void _changeView(Task* gate, u8 view) {
    gGameSession->location.view = view;
    padStartInputBlock(0);
    viewQueueCurrentCamera(VIEW_PACKETS_ON_ACTIVE_LIST);
    if (!displaySpawnTask(TASK_BANK_SYSTEM, SYSTEM_TASK_LOAD_VIEW, LOADING_VIEW_FOR_ROOM, nullptr)) {
        return;
    }
    gGameSession->viewDirty = 0;
    gate->spawnArg1 = s32{view};
    gate->killCountdown = SETTLE_FRAMES;
    if (gate->state == GATE_OPEN) {
        displayAcquireMenuHold();
        gate->state = GATE_SETTLE;
    }
}

void _settle(Task* gate) {
    if (--gate->killCountdown <= 0) {
        if (gCdCmdQueue.releasePauseBlockAfterFade) {
            gCdCmdQueue.releasePauseBlockAfterFade = gCdCmdQueue.blockGamePause = 0;
        }
        displayReleaseMenuHold();
        padClearInputBlock(0);
        gGameSession->viewReady = 1;
        gate->state = GATE_OPEN;
    }
}

} // namespace

bool loadingPollDiscEnd() {
    constexpr s32 ALL_STREAMS = 256;
    if (cdCmdIsIdle()) {
        cdCmdEndViewMovie();
        return true;
    }
    _cancelStream(ALL_STREAMS);
    return false;
}

void loadingLoadViewTask(Task* task) {
    const bool isForMode = task->spawnArg1.value == LOADING_VIEW_FOR_MODE;
    if (task->state == VIEW_LOAD_BEGIN) {
        if (!_pollMovieEnd()) {
            return;
        }
        if (!isForMode) {
            _holdRoom(task);
        }
        _rebuildGraphics();
        _requestPicture();
        task->state = VIEW_LOAD_WAIT;
    } else if (cdCmdPollBesideScene()) {
        if (isForMode) {
            gGameSession->viewReady = 1;
            cdCmdPlayViewMovie(); // the mode suspends it until its own end
            taskKill(task);
        } else {
            _showRoom(task);
        }
    }
}

void loadingRestoreViewGraphicsTask(Task* task) {
    if (task->state == VIEW_LOAD_BEGIN) {
        _holdRoom(task);
        _rebuildGraphics();
        cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
        task->state = VIEW_LOAD_WAIT;
    } else if (cdCmdIsIdle()) {
        _showRoom(task);
    }
}

void viewRebuildPacketsTask(Task* task) {
    viewAllocateSpritePackets();
    taskKill(task);
}

// viewReady lasts for one frame, in which every task sees it once. A new room isn't shown before: a scene
// that begins with it puts everybody in their places first, and may want another view.
void viewTransitionGateTask(Task* task) {
    GameSession& session = *gGameSession;
    if (session.viewReady) {
        session.viewReady = 0;
        cdCmdPlayViewMovie();
    }
    if (task->state == GATE_FRESH) {
        task->state = GATE_OPEN;
        gDisplayHidesRoom = true;
    }
    const u8 view = gMcSaveData[0].state.location.view;
    if (task->spawnArg1.value != view) {
        session.viewDirty = 1;
    }
    if (session.viewDirty && _canChangeView()) {
        _changeView(task, view);
    } else if (task->state == GATE_TAKE_HOLD) {
        displayAcquireMenuHold();
        task->state = GATE_SETTLE;
    } else if (task->state == GATE_SETTLE) {
        _settle(task);
    } else {
        gDisplayHidesRoom = false;
    }
}
