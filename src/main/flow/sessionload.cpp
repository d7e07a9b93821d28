// Leaves a location for the one that the save data name: ends what runs, then loads the other and starts it.
#include "main/disc/file_feed.h"
#include "main/flow/disc_swap.h"
#include "main/flow/gameflow.h"
#include "main/flow/loading.h"
#include "main/flow/loadscreen.h"
#include "main/flow/room_hooks.h"
#include "main/flow/victory_hook.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "port/assets/locations.h"
#include "port/hd/background.h"
#include "stages/meridane/meridane_areas.h"

#include <cstdio>

extern TaskDesc gMeridanePlazaSequenceTaskDescriptors[];

namespace {

constexpr s32 SOUND_TYPE_CHARACTERS = 0x40000000;

/// Both buffers get the last picture, and nothing draws over it.
void _keepPicture() {
    const s16 to = gDisplayState.drawEnv[gDisplayState.drawBuffer].clip.y;
    const s16 from = gDisplayState.drawEnv[gDisplayState.drawBuffer ^ 1].clip.y;
    const RECT picture = {0, from, DISPLAY_WIDTH, DISPLAY_HEIGHT};
    MoveImage(&picture, 0, to);
    DrawSync(0);
    cyBackgroundCopyDoorCoverage(from, to);
    gDisplayState.control.word = 0;
    gDisplayState.skipDraw = 1;
    gCdCmdQueue.movieFrameAvailable = 0; // a room may have gone dark over its film
    displaySetClearColor(-1, 0, 0);
}

// --- Leaving

enum ReloadState : s32 { RELOAD_PREPARE, RELOAD_HOLD_DISPLAY };

void gameFlowPrepareSessionReloadTask(Task* task) {
    sndScriptSetTypeRequestsEnabled(0, SOUND_TYPE_CHARACTERS);
    if (gGameSession->deathVariant) {
        taskKill(task); // the end of the game goes its own way
        return;
    }
    const bool isEscapeTold = task->spawnArg1.value & GAME_FLOW_RELOAD_SKIP_BATTLE_ESCAPE;
    (isEscapeTold ? sceneQueueVictoryResult : sceneQueueBattleEscapeResult)();
    task->state = RELOAD_HOLD_DISPLAY;
}

/// A way into an area without a room leads back to where she came in.
void _turnBackFromNowhere() {
    GameLocationKey& to = gMcSaveData[0].state.location;
    const GameLocationKey& here = gGameSession->location;
    CyLocationReport report;
    if (!cyLocationIsKnown(to.stage, to.area, to.roomState, to.warp, &report) &&
        report.status == LOCATION_UNUSED_AREA &&
        cyLocationIsKnown(here.stage, here.area, here.roomState, here.warp, nullptr)) {
        to = here;
    }
}

void gameFlowRebuildSessionTask(Task* task) {
    const s32 displayMode = task->spawnArg1.value & GAME_FLOW_RELOAD_DISPLAY_MODE;
    gDisplayState.stopTaskWalk = TASK_WALK_STOP_REQUESTED;
    taskKill(task);
    gameFlowEndTasks();
    gpuClearFrameOrderingTable(0);
    gpuClearFrameOrderingTable(1);

    _turnBackFromNowhere();
    GameSession& session = *gGameSession;
    session.location = gMcSaveData[0].state.location;
    session.spriteVariant = gDisplayState.spriteVariant;
    memConfigureImageMemory(session.location.stage, session.location.area);
    // A loading screen has already taken the picture's place.
    if (displayMode == GAME_FLOW_RELOAD_CAPTURE_FRAME && !gCdCmdQueue.bootLoadActive) {
        _keepPicture();
    }
    taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_LOAD_LOCATION, displayMode, 0);
}

/// The room stands still until the disc lets go of it: its requests use the heaps.
void gameFlowHoldSessionDisplayTask(Task* task) {
    if (loadingPollDiscEnd()) {
        gameFlowRebuildSessionTask(task);
    }
}

constexpr TaskFunc _gReloadStates[] = {gameFlowPrepareSessionReloadTask, gameFlowHoldSessionDisplayTask};

// --- Arriving

enum LoadState : s32 { LOAD_AREA, LOAD_WAIT };

/// In the task's work.
FileFeed& _filesOf(Task* task) {
    return *static_cast<FileFeed*>(task->work);
}

void _spawnStageMusic(StageMusicRequest request) {
    gStageMusicLoadState = 0;
    taskSpawnFromTable(gStageMusicTaskDesc, 0, request, 0);
}

void _reportImpossible(const GameLocationKey& to) {
    CyLocationReport report;
    if (!cyLocationIsKnown(to.stage, to.area, to.roomState, to.warp, &report)) {
        char text[256];
        cyLocationDescribe(&report, to.stage, to.area, to.roomState, to.warp, text, sizeof text);
        std::fprintf(stderr, "[location] %s\n", text);
    }
}

/// What the last room's film and pictures have left in the disc's queue; the next one's may wait for its own.
void _forgetLastFilm() {
    gCdCmdQueue.movieReady = 0;
    gCdCmdQueue.movieFrame = 1;
    gCdCmdQueue.imageMdecMode = 0;
}

/// The step of the disc change is the task's extraState.
void _loadArea(Task* task) {
    if (!loadUiPollDiskSwap(&task->extraState.value)) {
        return;
    }
    task->work = memCalloc(sizeof(FileFeed), false);
    if (!task->work) {
        return;
    }
    _forgetLastFilm();
    const GameSession& session = *gGameSession;
    const GameLocationKey& location = session.location;
    _reportImpossible(location);
    displaySetFrameTiming(FRAME_TIMING_MENU);
    if (gCdCmdQueue.bootLoadActive) {
        gameFlowEnsureLoadScreenImageStarted();
    }
    sndScriptResetForArea();
    const FsFileLoadKey archive = {
        .fileIndex = 0, .fileIdHundreds = 0, .fileGroup = 0, .stage = location.stage};
    cdCmdEnqueue(CD_CMD_MOUNT_STAGE, &archive, nullptr);
    const FsFileLoadKey area = {
        .fileIndex = 0, .fileIdHundreds = 0, .fileGroup = location.area, .stage = location.stage};
    const CdCmdFileLoadArgs folder = {.fileIdHundreds = static_cast<u8>(session.spriteVariant),
                                      .loadMode = FS_LOAD_NORMAL,
                                      .imageXPageOffset = 0,
                                      .imageYOffset = 0};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &area, &folder);
    gStageMusicParams = {};
    gStageCountdownMusicEntry = 0; // rooms and creatures that have a battle song of their own ask anew
    _spawnStageMusic(STAGE_MUSIC_REQUEST_LOAD_ONLY);
    areaListFiles(_filesOf(task));
    task->state = LOAD_WAIT;
}

bool _isPlaza(const GameLocationKey& location) {
    return isAt(location, STAGE_MERIDANE, area::MeridanePlaza);
}

void _startRoom(Task* task) {
    const GameLocationKey& location = gGameSession->location;
    sndScriptSetTypeRequestsEnabled(1, SOUND_TYPE_CHARACTERS);
    displaySetFrameTiming(FRAME_TIMING_ROOM);
    areaStartRoomRuntime();
    sceneResetCombatState();
    // The plaza is a movie that the player walks through.
    if (_isPlaza(location)) {
        taskSpawnFromTable(gMeridanePlazaSequenceTaskDescriptors, 0, 0, 0);
        cdCmdReservePlaybackBuffers();
        cdCmdSelectMovieWorkspace();
    }
    gDisplayState.control.flags.pendingPlayerPos = 0;
    taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_PLAY_CLOCK, 0, 0);
    gameSetTaskSlot(taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_VIEW_GATE, 0, 0), GAME_TASK_SLOT_VIEW_GATE);
    // It starts with the first picture.
    _spawnStageMusic(STAGE_MUSIC_REQUEST_ROOM);
    taskKill(task);
}

void _waitForArea(Task* task) {
    constexpr u8 MUSIC_IS_LOADED = 255;
    if (fileFeedStep(_filesOf(task)) && cdCmdIsIdle() && gStageMusicLoadState == MUSIC_IS_LOADED) {
        _startRoom(task);
    }
}

constexpr TaskFunc _gLoadStates[] = {_loadArea, _waitForArea};

} // namespace

void gameFlowReloadSessionTask(Task* task) {
    padStartInputBlock(0);
    scenePauseActors();
    _gReloadStates[task->state](task);
}

void loadingFinishSessionLoadTask(Task* task) {
    padStartInputBlock(0);
    _gLoadStates[task->state](task);
}
