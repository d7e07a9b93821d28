// The stage mode controller: the first task of the display task list. It hands the screen to a mode, carries
// out the view changes and captures that the mode asks for, and gives the screen back to the room.
#include "main/flow/stagemode.h"

#include "main/disc/cdqueue.h"
#include "main/flow/area_frame.h"
#include "main/flow/loading.h"
#include "main/flow/room_hooks.h"
#include "main/flow/stage_fade.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/models/coord.h"
#include "main/models/tmd.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

// Shared by the controller, the request functions below and the fade. The task row, spawn
// arguments and entry mode must be filled in before the controller spawns the mode.
StageCtx _gStageTransitionStorage;

namespace {

enum ControllerState : s32 {
    CONTROLLER_SUSPEND_DISC,
    CONTROLLER_WAIT_DISC,
    CONTROLLER_OPEN,
    CONTROLLER_BEGIN_EXIT,
    CONTROLLER_WAIT_EXIT_LOAD,
    CONTROLLER_FINISH,
};

constexpr s32 PRIORITY_ROOM_OVERLAYS = 98;

StageCtx& _gStage = _gStageTransitionStorage;

GameLocationKey& _location() {
    return gGameSession->location;
}

void _setPicture(DisplayFlipMode flipMode, DisplayImageSource imageSource) {
    gDisplayState.control.flags.flipMode = flipMode;
    gDisplayState.control.flags.imageSource = imageSource;
}

/// Takes the picture that lies beside the buffer's own. Steps that hold the screen wait until the one they
/// want lies beside `frameBuffer`, which goes on alternating; `drawBuffer` stands still meanwhile.
void _captureAreaFrame(s32 buffer) {
    gfxCaptureAreaFrame(_location().stage, _location().area, buffer,
                        static_cast<s32>(gGpuPrimitiveBufferBytes));
}

/// The room's models give their buffers up for the picture.
void _replaceModelsByPicture(s32 buffer) {
    gpuResetAndInvalidateModelBuffers();
    _captureAreaFrame(buffer);
}

// Draws the parts of the room that transitionKind selects into the current ordering table.
// STAGE_REDRAW_NOTHING and STAGE_REDRAW_AND_EXIT match no case and draw nothing. The active task
// list is put back at the end, because this runs inside the controller's own turn.
void _redrawRoom() {
    TaskNode* const active = taskGetActiveList();
    switch (_gStage.transitionKind) {
    case STAGE_REDRAW_FLAGGED_MODELS:
        taskExecListForPriority(&gTaskDefaultList, PRIORITY_ROOM_OVERLAYS);
        viewLinkSpritePackets();
        actorRenderComposeAndDrawFlaggedModels(gGpuCurrentOt);
        break;
    case STAGE_REDRAW_MODELS:
        viewLinkSpritePackets();
        actorRenderComposeAndDrawActiveModels(gGpuCurrentOt);
        break;
    case STAGE_REDRAW_ALL:
    case STAGE_REDRAW_ALL_ALTERNATE:
        taskExecDefaultList(nullptr);
        break;
    }
    taskSetActiveList(active);
}

// Switches to the other frame ordering table, clears it and draws the room into it. gGpuCurrentOt
// points there only during the redraw; without the restore, the display tasks that follow would
// link their primitives into the room's table.
void _stageFlipOtAndRedraw() {
    gDisplayState.otBuffer ^= 1;
    gpuClearFrameOrderingTable(static_cast<s16>(gDisplayState.otBuffer));
    OT_TYPE* const taskTable = gGpuCurrentOt;
    gGpuCurrentOt = gGpuFrameOtTags[gDisplayState.otBuffer] + GPU_OT_FRONT_ENTRIES;
    gDisplayState.control.flags.flipMode = DISPLAY_FLIP_ROOM_AND_TASK;
    gDisplayState.drawBuffer = static_cast<u8>(gDisplayState.frameBuffer);
    _redrawRoom();
    gGpuCurrentOt = taskTable;
}

// Graying works on the captured picture, so it has to follow the capture. The auxiliary heap is
// started afresh only after the models have given up their buffers.
void _takePictureOver() {
    _replaceModelsByPicture(gDisplayState.drawBuffer);
    if (_gStage.entryMode == STAGE_ENTRY_GRAY_CAPTURE) {
        gfxGrayAreaFrame();
    }
    memInitAuxHeap();
    _setPicture(DISPLAY_FLIP_TASK_ONLY, DISPLAY_IMAGE_AREA_FRAME);
    playerActorSettleContacts();
}

void _stageSpawnModeTask(Task* controller) {
    gPadStates[0].inputBlockPolls = 1;
    controller->state = CONTROLLER_OPEN;
    // No mode runs after a failed spawn, so the controller goes straight to the exit. The room's
    // buffers have not been touched yet, and STAGE_ENTRY_KEEP_GRAPHICS makes the exit skip their
    // restoration.
    if (!_gStage.taskDesc || !taskSpawnFromTable(_gStage.taskDesc, 0, _gStage.spawnArg1, _gStage.spawnArg2)) {
        // Nobody would ever ask for the exit.
        _gStage.entryMode = STAGE_ENTRY_KEEP_GRAPHICS;
        controller->state = CONTROLLER_BEGIN_EXIT;
        return;
    }
    switch (_gStage.entryMode) {
    case STAGE_ENTRY_KEEP_PICTURE:
        _setPicture(DISPLAY_FLIP_HOLD, DISPLAY_IMAGE_NONE);
        break;
    case STAGE_ENTRY_KEEP_DRAWING:
        // From now on _stageProcessTransitionRequests redraws the room in each turn for this entry
        // mode, and this kind limits that to the active models.
        _gStage.transitionKind = STAGE_REDRAW_MODELS;
        playerActorSettleContacts();
        [[fallthrough]];
    case STAGE_ENTRY_KEEP_GRAPHICS:
        _setPicture(DISPLAY_FLIP_ROOM_AND_TASK, DISPLAY_IMAGE_BACKGROUND);
        break;
    default:
        _takePictureOver();
    }
    _gStage.otFlipArmed = 1;
}

// A nonzero answer means that the disc still has to come to rest, so the mode is spawned in a
// later turn. Otherwise it is spawned in this one.
void _stageSuspendCdAndSpawnModeTask(Task* controller) {
    padStartInputBlock(0);
    if (cdCmdRequestSuspend()) {
        controller->state = CONTROLLER_WAIT_DISC;
    } else {
        _stageSpawnModeTask(controller);
    }
}

void _stageWaitCdAndSpawnModeTask(Task* controller) {
    padStartInputBlock(0);
    if (cdCmdIsIdleOrSceneAudioPending()) {
        _stageSpawnModeTask(controller);
    }
}

// Leaving the mode

void _stageBeginModeExitLoad(Task* controller) {
    gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
    // Only a mode that took the model buffers has to give them back. A view change sets entryMode
    // to STAGE_ENTRY_RELOAD, so afterwards even a mode that began by keeping the graphics takes
    // this branch.
    const u32 entry = _gStage.entryMode;
    if (entry != STAGE_ENTRY_KEEP_GRAPHICS && entry != STAGE_ENTRY_KEEP_PICTURE &&
        entry != STAGE_ENTRY_KEEP_DRAWING) {
        memConfigureImageMemory(_location().stage, _location().area);
        tmdResetAuxHeapAndRestoreBuffers();
        viewAllocateSpritePackets();
    }
    cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
    gGfxViewCoord.composeStamp = 0; // what mirrors have copied for this camera lies under these files now
    controller->state = cdCmdIsIdleOrSceneAudioPending() ? CONTROLLER_FINISH : CONTROLLER_WAIT_EXIT_LOAD;
}

void _stageWaitModeExitLoad(Task* controller) {
    if (cdCmdIsIdleOrSceneAudioPending()) {
        controller->state = CONTROLLER_FINISH;
    }
}

// Stays in this state and tries again each turn until the resume succeeds. Only then is the screen
// released and the controller ended, so the room cannot get the display back earlier.
void _stageResumeMovieAndFinishModeTask(Task* controller) {
    if (cdCmdResumeSuspendedMovie()) {
        gDisplayState.displayOwner = 0;
        gDisplayState.pendingMode = 0;
        gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_BACKGROUND;
        displaySetClearColor(-1, 0, 0);
        taskCallExit(controller);
    }
}

// The load starts in this same turn, and _stageBeginModeExitLoad replaces the state with the
// waiting or the finishing one.
void _leaveMode(Task* controller) {
    controller->state = CONTROLLER_BEGIN_EXIT;
    _stageBeginModeExitLoad(controller);
}

// A change of view under the mode. The controller's killCountdown counts frames.

enum ViewStep : u32 {
    VIEW_STEP_LOAD,
    VIEW_STEP_WAIT_READY,
    VIEW_STEP_REDRAW,
    VIEW_STEP_CAPTURE,
    VIEW_STEP_SHOW,
    VIEW_STEP_END,
};

// Sets the new view and starts its loading, or, with STAGE_REQUEST_KEEP_HEAP, only restores the
// model buffers and reports the view ready at once. In both cases the mode ends up over a captured
// picture, hence the entry mode that reloads the graphics on exit.
void _beginViewLoad() {
    const u8 view = static_cast<u8>(_gStage.pendingView);
    _gStage.heldFrameBuffer = gDisplayState.frameBuffer;
    _location().view = view;
    _gStage.entryMode = STAGE_ENTRY_RELOAD;
    gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
    memConfigureImageMemory(_location().stage, _location().area);
    if (_gStage.requestFlags & STAGE_REQUEST_KEEP_HEAP) {
        tmdResetAuxHeapAndRestoreBuffers();
        gGameSession->viewReady = 1;
        return;
    }
    if (Task* viewTask = gameGetTaskSlot(GAME_TASK_SLOT_VIEW_GATE)) {
        viewTask->spawnArg1 = s32{view};
    }
    ResetGraph(1);
    gpuClearFrameOrderingTable(0);
    gpuClearFrameOrderingTable(1);
    memInitAuxHeap();
    gMcSaveData[0].state.location.view = view;
    viewQueueCurrentCamera(VIEW_PACKETS_ON_DEFAULT_LIST);
    // Cleared before the loader is spawned, so that a value left from an earlier view cannot end
    // the wait in VIEW_STEP_WAIT_READY.
    gGameSession->viewReady = 0;
    taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_LOAD_VIEW, LOADING_VIEW_FOR_MODE, 0);
}

// Runs one step per turn: load the view, wait for it, redraw the room if a kind was given, capture
// the result and show it behind the mode. Pad 0 is blocked again in each turn until the last step,
// or an exit after the capture, clears the block.
void _stepViewTransition(Task* controller) {
    padStartInputBlock(0);
    _gStage.otFlipArmed = 0;
    switch (_gStage.transitionStep) {
    case VIEW_STEP_LOAD:
        _beginViewLoad();
        _gStage.transitionStep = VIEW_STEP_WAIT_READY;
        break;
    case VIEW_STEP_WAIT_READY:
        // Besides the loaded view this needs the same frame buffer as when the load began, since
        // frameBuffer goes on alternating.
        if (gGameSession->viewReady && gDisplayState.frameBuffer == _gStage.heldFrameBuffer) {
            gGameSession->viewReady = 0;
            // Without a redraw the next turn captures at once, because 1 counts down to 0.
            // VIEW_STEP_REDRAW sets 3 instead: two turns pass at 2 and 1, and the third captures.
            controller->killCountdown = 1;
            _gStage.transitionStep = _gStage.transitionKind ? VIEW_STEP_REDRAW : VIEW_STEP_CAPTURE;
            if (!(_gStage.requestFlags & STAGE_REQUEST_KEEP_HEAP) && gCdCmdQueue.activeRequest.phase == 0) {
                gCdCmdQueue.activeRequest = {}; // the suspended film of the view before
            }
            cdCmdRequestSuspend();
        }
        break;
    case VIEW_STEP_REDRAW:
        // _stageFlipOtAndRedraw flips this value first, so with frameBuffer 0 the room goes into
        // table 1 while drawBuffer becomes 0.
        gDisplayState.otBuffer = gDisplayState.frameBuffer;
        _stageFlipOtAndRedraw();
        // stageUpdateFade runs later in this same turn and uses the flag up. Otherwise the fade
        // would be drawn in the frame that is about to be captured.
        _gStage.fadeFlags |= STAGE_FADE_SKIP_FRAME;
        gDisplayState.control.flags.flipMode |= DISPLAY_FLIP_ROOM_ONLY;
        controller->killCountdown = 3;
        _gStage.transitionStep = VIEW_STEP_CAPTURE;
        break;
    case VIEW_STEP_CAPTURE:
        gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
        if (--controller->killCountdown > 0) {
            break;
        }
        _replaceModelsByPicture(gDisplayState.frameBuffer);
        memInitAuxHeap();
        _gStage.loadBuffersCleared = 0;
        _gStage.transitionStep = VIEW_STEP_SHOW;
        // An exit asked for together with the view, or at any time before this capture, is carried
        // out here, so the new picture is not shown under the mode first.
        if (_gStage.requestFlags & STAGE_REQUEST_EXIT) {
            padClearInputBlock(0);
            _leaveMode(controller);
        }
        break;
    case VIEW_STEP_SHOW:
        _setPicture(DISPLAY_FLIP_TASK_ONLY, DISPLAY_IMAGE_AREA_FRAME);
        _gStage.transitionStep = VIEW_STEP_END;
        break;
    case VIEW_STEP_END:
        padClearInputBlock(0);
        _gStage.otFlipArmed = 1;
        // STAGE_REQUEST_EXIT is left alone: an exit asked for after the capture is found in the
        // next turn, once the view request no longer hides it.
        _gStage.requestFlags &= ~(STAGE_REQUEST_VIEW | STAGE_REQUEST_KEEP_HEAP);
        break;
    }
}

// A picture from the disc takes the place of the room's.

enum StillStep : u32 { STILL_STEP_HOLD, STILL_STEP_LOAD, STILL_STEP_CAPTURE, STILL_STEP_SHOW };

// ClearImage only queues its work, so DrawSync waits for both buffers before the flag reports them
// cleared.
void _clearFrameBuffers() {
    for (const DRAWENV& env : gDisplayState.drawEnv) {
        RECT rect = {0, env.clip.y, DISPLAY_WIDTH, DISPLAY_HEIGHT};
        ClearImage(&rect, 0, 0, 0);
    }
    DrawSync(0);
    _gStage.loadBuffersCleared = 1;
}

// The display is masked from the first step until the still is set as the picture, which keeps the
// load and the clearing out of sight. The request flag falls only in the last step.
void _stepStillImage() {
    switch (_gStage.transitionStep) {
    case STILL_STEP_HOLD:
        SetDispMask(0);
        _gStage.heldFrameBuffer = gDisplayState.frameBuffer;
        gDisplayState.keepGraphics = 1;
        gfxRestoreAreaFrame(_location().stage, _location().area, gDisplayState.frameBuffer);
        gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
        _gStage.transitionStep = STILL_STEP_LOAD;
        break;
    case STILL_STEP_LOAD:
        if (cdCmdIsIdle()) {
            cdCmdEnqueue(CD_CMD_LOAD_FILE, reinterpret_cast<const FsFileLoadKey*>(_gStage.loadFileKey),
                         _gStage.loadFileArgs);
            _gStage.transitionStep = STILL_STEP_CAPTURE;
        }
        break;
    case STILL_STEP_CAPTURE:
        // Unlike the view change, this waits for the buffer that was not current when the screen
        // was held.
        if (cdCmdIsIdle() && gDisplayState.frameBuffer != _gStage.heldFrameBuffer) {
            _captureAreaFrame(gDisplayState.frameBuffer);
            memInitAuxHeap();
            _clearFrameBuffers();
            _gStage.transitionStep = STILL_STEP_SHOW;
        }
        break;
    case STILL_STEP_SHOW:
        _setPicture(DISPLAY_FLIP_TASK_ONLY, DISPLAY_IMAGE_STILL);
        SetDispMask(1);
        _gStage.requestFlags &= ~STAGE_REQUEST_STILL_IMAGE;
        break;
    }
}

// Carries out at most one kind of request per turn; the others keep their bits and wait. A view
// comes first, then a still image, an exit and a capture.
void _stageProcessTransitionRequests(Task* controller) {
    const u32 requests = _gStage.requestFlags;
    if (requests & STAGE_REQUEST_VIEW) {
        _stepViewTransition(controller);
    } else if (requests & STAGE_REQUEST_STILL_IMAGE) {
        _stepStillImage();
    } else if (requests & STAGE_REQUEST_EXIT) {
        _leaveMode(controller);
    } else if (requests & STAGE_REQUEST_CAPTURE) {
        _captureAreaFrame(gDisplayState.drawBuffer);
        _gStage.requestFlags &= ~STAGE_REQUEST_CAPTURE;
    }
    // Read after the requests, because a view change that begins in this turn has already replaced
    // the entry mode, and the redraw must not disturb the held screen.
    if (_gStage.entryMode == STAGE_ENTRY_KEEP_DRAWING) {
        _stageFlipOtAndRedraw();
    }
}

// Indexed by ControllerState, so the order must match that enum.
constexpr TaskFunc _gStageModeControllerStates[] = {
    _stageSuspendCdAndSpawnModeTask, _stageWaitCdAndSpawnModeTask, _stageProcessTransitionRequests,
    _stageBeginModeExitLoad,         _stageWaitModeExitLoad,       _stageResumeMovieAndFinishModeTask,
};

void _stageModeControllerTask(Task* controller) {
    _gStageModeControllerStates[controller->state](controller);
    stageUpdateFade();
}

TaskDesc _gStageModeControllerTaskDesc[] = {taskRow(0, _stageModeControllerTask)};

// Step 0 is the first step of the view change. The request bits are added to those already set, so
// an earlier request for an exit or a capture survives.
void _requestView(s32 view, u8 transitionKind, u32 requests) {
    padStartInputBlock(0);
    _gStage.pendingView = view;
    _gStage.heldFrameBuffer = 0;
    _gStage.transitionStep = 0;
    _gStage.transitionKind = transitionKind;
    _gStage.requestFlags |= requests;
}

} // namespace

// Claims the display, empties its task list and makes the controller the first task there. If the
// spawn fails, the claim is withdrawn, since nobody else would release the screen. The caller's
// active list is restored in either case.
void stageStartModeController() {
    displayInitTaskBuffers();
    gDisplayState.displayOwner = 1;
    gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
    gDisplayState.frameBuffer = gDisplayState.otBuffer ^ 1;
    TaskNode* const active = taskGetActiveList();
    taskResetList(&gDisplayTaskList);
    if (!taskSpawnFromTable(_gStageModeControllerTaskDesc, 0, 0, 0)) {
        gDisplayState.displayOwner = 0;
    }
    taskSetActiveList(active);
}

void stageRequestModeTaskExit() {
    _gStage.requestFlags |= STAGE_REQUEST_EXIT;
}

// Returns the view that is current now, not the requested one: asking for 7 while view 2 is set
// gives 2. If a change is already running, the new request is dropped and the return value does
// not tell.
s32 stageRequestViewTransition(s32 view, u8 transitionKind) {
    if (!(_gStage.requestFlags & STAGE_REQUEST_VIEW)) {
        _requestView(view, transitionKind, STAGE_REQUEST_VIEW);
    }
    return _location().view;
}

// Returns -1 if a view change is already under way. STAGE_REDRAW_AND_EXIT is nonzero, so the
// change passes through the redraw step and its three-turn countdown, though _redrawRoom draws
// nothing for it.
s32 stageRequestViewTransitionAndModeExit(s32 view) {
    if (_gStage.requestFlags & STAGE_REQUEST_VIEW) {
        return -1;
    }
    _requestView(view, STAGE_REDRAW_AND_EXIT, STAGE_REQUEST_VIEW | STAGE_REQUEST_EXIT);
    return _location().view;
}

void stageRequestFrameCapture() {
    _gStage.requestFlags |= STAGE_REQUEST_CAPTURE;
}

// A pending exit or capture does not count.
s32 stageIsTransitionPending() {
    return (_gStage.requestFlags & (STAGE_REQUEST_VIEW | STAGE_REQUEST_STILL_IMAGE)) != 0;
}

// Runs the setup once while the flag stays set. The flag also tells the fade which entry is the
// table's last.
void stageEnsureTaskOrderingTables() {
    if (!_gStage.fullOtReady) {
        gpuInitTaskOrderingTables();
        _gStage.fullOtReady = 1;
    }
}

void stageEnsureHeapTaskPrimitiveBuffer() {
    if (!_gStage.largePrimBuf) {
        displayUseHeapTaskPrimitiveBuffer();
        _gStage.largePrimBuf = 1;
    }
}

void stageReleaseTaskPrimitiveBuffer() {
    if (_gStage.largePrimBuf) {
        displayUseStaticTaskPrimitiveBuffer();
        _gStage.largePrimBuf = 0;
    }
}

s32 stageGetLoadBuffersCleared() {
    return _gStage.loadBuffersCleared;
}

void taskExitCallback(Task* task) {
    taskCallExit(task);
}
