// The frame loop: reads the pad, runs every task once, services the disc and presents the frame.
#include "main/frame/gamemain.h"

#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/flow/boot.h"
#include "main/flow/debug_warp.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/present.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/mem.h"
#include "main/models/coord.h"
#include "main/models/gfx.h"
#include "main/models/tmd.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/sound/spu_voice.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/text/text_draw.h"
#include "port/hd/background.h"
#include "port/restart/overlay_data.h"
#include "vantic/kernel.h"
#include "vantic/libgte.h"

#include <cstring>

volatile s32 gGameMainHaltFlags;

namespace {

constexpr s16 PAD_FORMAT_NONE = 0xFF;

u32 _gGameMainInitializationCount;
/// The display line at which the running frame began.
s32 _gFrameStartLine;
s32 _gStaticArenaReportedBytes;
s32 _gImageArenaReportedBytes;

void _initOrderingTables() {
    for (s16 buffer = 0; buffer < 2; buffer++) {
        gGpuFrameOrderingTables[buffer].length = 10;
        gGpuFrameOrderingTables[buffer].org = gGpuFrameOtTags[buffer];
    }
}

// The order matters: the memset also wipes frameTicks, which displaySetFrameTiming() writes, and
// holdState, where 0 would already let menus open.
void _resetDisplayState() {
    std::memset(static_cast<void*>(&gDisplayState), 0, sizeof gDisplayState);
    gDisplayHidesRoom = false; // the one that began is gone
    gDisplayState.field_120 = 1;
    gDisplayState.holdState = -1;
    displaySetFrameTiming(FRAME_TIMING_MENU);
    gDisplayPendingFlip = 0;
}

// Serves the cold start and a restart alike. Callbacks are dropped before the heaps, tasks and
// display state are rebuilt, and _displayVSyncCallback() returns near the end, so a blank in
// between can't present or count on half-made state.
void _gameMainInitialize() {
    SetDispMask(0);
    cdAudioCancelAndWait();
    ResetCallback();
    bootResetCd(1);
    VSync(10);

    const bool isFirstRun = ++_gGameMainInitializationCount == 1;
    memConfigureImageMemory(0, 0);
    memInitHeaps();
    taskResetDefaultList();
    gameClearTaskSlots();
    // The snapshot has to be taken before a task has run, because later runs put this very data
    // back.
    if (isFirstRun) {
        cyOverlayDataSnapshot();
    } else {
        cyOverlayDataRestore();
    }
    actorRenderResetLists();

    if (isFirstRun) {
        ResetGraph(0);
        cyBackgroundSetEngine({cyModelCullSetWide, streamGetPartialMovieRect});
    }
    // In halves: one rectangle of full height would leave the last line as it was.
    for (s16 line = 0; line < VRAM_HEIGHT; line += VRAM_HEIGHT / 2) {
        RECT half = {0, line, DISPLAY_WIDTH, VRAM_HEIGHT / 2};
        ClearImage(&half, 0, 0, 0);
    }
    DrawSync(0);
    InitGeom();
    _initOrderingTables();
    // Must follow taskResetDefaultList(), which would drop the task. A restart takes the row that
    // goes to the title.
    taskSpawn(TASK_BANK_SYSTEM, isFirstRun ? SYSTEM_TASK_COLD_START : SYSTEM_TASK_RELOAD_TITLE, 0, 0);
    gfxResetView();
    gfxResetDefaultLights();

    _resetDisplayState();
    gpuClearFrameOrderingTable(0);
    gpuClearFrameOrderingTable(1);
    spuResetSystem();
    sndVolumeSetReducedMode(0);
    bootInitCdAudio();
    VSyncCallback(_displayVSyncCallback);
    gDisplayState.drawBuffer = 1;
    displayConfigureFramebuffers(DISPLAY_SETUP_DEFAULT);
    *gGameDebugState = {};
}

bool _restartIsAsked() {
    // An explicit request restarts even while the disc is busy; the pad combination is looked at
    // only with no mode open, an idle disc and a running game.
    if (gDisplayState.gameMode == DISPLAY_GAME_RESTART) {
        return true;
    }
    return !gDisplayState.gameMode && !gDisplayState.cdBusy && gDisplayState.gameRunning &&
           padCheckSoftResetCombo();
}

/// The game can only stand still while no disc work and no held picture depends on its going on.
bool _canHalt() {
    // A scene error overrides blockGamePause, but not the checks on the held picture, the disc
    // status or the display.
    const bool discAllows = !gCdCmdQueue.blockGamePause || gGameMainHaltFlags & GAME_MAIN_HALT_SCENE_ERROR;
    const bool pictureIsHeld = gDisplayState.vsyncFlag == FRAME_DISPLAY_TASK &&
                               gDisplayState.control.flags.flipMode == DISPLAY_FLIP_HOLD;
    return discAllows && !pictureIsHeld && gFsCdOperationStatus == FS_CD_COMPLETE && gpuExtIsDisplayEnabled();
}

bool _padIsMissing() {
    return gPadStates[0].inputFormat == PAD_FORMAT_NONE && !gPadStates[0].inputBlockPolls &&
           gDisplayState.gameRunning && !gDisplayState.suppressDisconnectPause && !gDisplayState.gameMode;
}

/// Draws over the frame that was built last, which is then shown until the game goes on.
void _showPause() {
    static ScreenOverlay overlay;
    screenOverlaySet(&overlay, GPU_DRAW_MODE_DITHER | GPU_DRAW_MODE_TO_DISPLAY, 0, 0, 0);
    DrawPrim(&overlay.drawMode);
    DrawPrim(&overlay.tile);
    TextDrawReq request = {.x = 0,
                           .y = static_cast<s16>(6 - gDisplayState.vramYOffset),
                           .otIndex = 4,
                           .colorRgb = 0x037A78,
                           .glyphTable = 4,
                           .alignment = 1,
                           .drawMode = 16,
                           .vBias = 0};
    textDrawString(&request, reinterpret_cast<const u8*>("PAUSE!"));

    const s32 otherBuffer = gDisplayState.drawBuffer ^ 1;
    PutDrawEnv(&gDisplayState.drawEnv[otherBuffer]);
    PutDispEnv(&gDisplayState.dispEnv[otherBuffer]);
    // The blank's callback reads gDisplayPendingFlip too. With none pending it can't present
    // another buffer over the pause picture.
    Vantic_EnterCriticalSection();
    gDisplayPendingFlip = DISPLAY_FLIP_NONE;
    Vantic_ExitCriticalSection();
}

void _updateMissingPadPause() {
    const bool isPaused = gGameMainHaltFlags & GAME_MAIN_HALT_PAD_MISSING;
    const bool mustPause = _padIsMissing() && _canHalt();
    // Bit 0 doesn't stop a pause from starting, but others do: flags of 1 pass, 8 doesn't. The
    // sound is ducked once on entry and released once on leaving, which also happens when
    // _canHalt() turns false with the pad still missing.
    if (mustPause && !isPaused && (gGameMainHaltFlags & ~1) == 0) {
        gGameMainHaltFlags = gGameMainHaltFlags | GAME_MAIN_HALT_PAD_MISSING;
        sndEvtRequestScriptDuckAcquire();
        _showPause();
    } else if (!mustPause && isPaused) {
        sndEvtRequestScriptDuckRelease();
        gGameMainHaltFlags = gGameMainHaltFlags & ~GAME_MAIN_HALT_PAD_MISSING;
    }
}

/// A menu that is held shut is forgotten with this frame; other modes start all the same.
void _dispatchPendingMode() {
    const u8 request = gDisplayState.pendingMode;
    // With holdState at -1 a request of 0x40 is passed over, while 0xC0 goes through by its top
    // bit.
    if (!gDisplayState.displayOwner && request && (request & 0x80 || gDisplayState.holdState >= 0)) {
        displayDispatchModeRequest(request);
    }
}

void _beginDefaultFrame() {
    gDisplayState.pendingMode = 0;
    gDisplayState.otBuffer ^= 1;
    gDisplayState.drawBuffer = static_cast<u8>(gDisplayState.otBuffer);
    gDisplayState.animFrame++;
    if (!gCdCmdQueue.pausePlayClock) {
        // Wait modes 0, 2 and 3 give 1, 2 and 2 ticks. loopTicks gets the same sum, since
        // gameMainRunFrame() has already added its 1, but pausePlayClock doesn't hold it.
        gDisplayState.gameTick += 1 + (gDisplayVSyncWaitMode >> 1);
    }
    gDisplayState.loopTicks += gDisplayVSyncWaitMode >> 1;
    gpuClearFrameOrderingTable(static_cast<s16>(gDisplayState.otBuffer));
    // Starting GPU_OT_FRONT_ENTRIES tags into the array leaves valid tags for negative indices.
    gGpuCurrentOt = gGpuFrameOtTags[gDisplayState.otBuffer] + GPU_OT_FRONT_ENTRIES;
}

void _runDefaultTasks() {
    const PrimArena staticArena = {gDisplayStaticPrimitiveArena, DISPLAY_STATIC_ARENA_BYTES,
                                   &_gStaticArenaReportedBytes};
    const PrimArena imageArena = displayRoomPrimitiveArena(&_gImageArenaReportedBytes);
    const s32 buffer = gDisplayState.otBuffer;
    gGpuSystemPrimCursor = staticArena.half(buffer);
    gGpuPrimCursor = imageArena.half(buffer);
    taskExecDefaultList(nullptr);
    // Kept in a variable so that both arenas are checked even if the first overflows. One overflow
    // empties the table, and the frame draws none of its primitives.
    const bool staticHolds = primArenaHolds(staticArena, buffer, gGpuSystemPrimCursor, "frame");
    if (!primArenaHolds(imageArena, buffer, gGpuPrimCursor, "frame") || !staticHolds) {
        gpuClearFrameOrderingTable(static_cast<s16>(buffer));
    }
}

void _applyShake() {
    gDisplayState.vramYOffset = gDisplayState.shakeY;
    gDisplayState.drawEnv[0].ofs[1] = static_cast<s16>(120 + gDisplayState.shakeY);
    gDisplayState.drawEnv[1].ofs[1] = static_cast<s16>(392 + gDisplayState.shakeY);
}

void _runDefaultFrame() {
    _beginDefaultFrame();
    debugWarpCarryOut();
    _runDefaultTasks();
    // A task may have opened a display mode. This frame is then dropped unshown, and the next turn
    // goes to displayRunTaskFrame().
    if (gDisplayState.displayOwner) {
        return;
    }
    cdCmdService();
    const bool isInterlaced = gDisplayState.height == 480;
    if (!isInterlaced) {
        DrawSync(0);
    }
    _gFrameStartLine = frameFinish(FRAME_DEFAULT, gDisplayState.otBuffer, _gFrameStartLine);
    if (!isInterlaced) {
        _applyShake();
    }
}

} // namespace

void gameMainStart() {
    framePacingInit();
    ResetCallback();
    SetVideoMode(0);
    spuInitSystem();
    mcInit();
    padInit();
    bootInitCd();
    // Cleared here and not in _gameMainInitialize(), so it outlives restarts.
    gGameMainPersistentState = {};
    _gGameMainInitializationCount = 0;
    _gStaticArenaReportedBytes = _gImageArenaReportedBytes = 0;
    _gameMainInitialize();
    gGameMainHaltFlags = 0;
    // _beginDefaultFrame() flips otBuffer before use, so the first frame is built in the other
    // buffer.
    gDisplayState.otBuffer = gDisplayState.drawBuffer;
}

void gameMainRunFrame() {
    if (_restartIsAsked()) {
        _gameMainInitialize();
        gGameMainHaltFlags = 0;
    }
    padUpdatePort0();
    _updateMissingPadPause();
    // A halted turn runs no task and counts no loop, yet still waits for a blank and serves the
    // disc. If _canHalt() fails, the frame goes ahead with the flags still set.
    if (gGameMainHaltFlags && _canHalt()) {
        VSync(0);
        _gFrameStartLine = 0;
        cdCmdService();
        return;
    }
    gDisplayState.loopTicks++;
    gDisplayState.loopCount++;
    _dispatchPendingMode();
    // Read after the dispatch, so a mode opened in this turn gets its frame at once.
    if (gDisplayState.displayOwner) {
        _gFrameStartLine = displayRunTaskFrame(nullptr, _gFrameStartLine);
    } else {
        _runDefaultFrame();
    }
}

void gameMainRun() {
    gameMainStart();
    for (;;) {
        gameMainRunFrame();
    }
}

u32 gameMainGetInitializationCount() {
    return _gGameMainInitializationCount;
}
