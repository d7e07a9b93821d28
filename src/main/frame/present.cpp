// Puts a finished frame on the screen: the picture behind the room, a movie's frame, the ordering tables.
#include "main/frame/present.h"

#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/flow/area_frame.h"
#include "main/frame/frame_pacing.h"
#include "main/frame/frame_report.h"
#include "main/frame/ordering_tables.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "port/hd/background.h"
#include "vantic/host_memory.h"
#include "vantic/os.h"
#include "vantic/video.h"

#include <cstdlib>

namespace {

constexpr s32 STRIP_COLUMNS = 16;
constexpr s32 STRIP_PIXELS = STRIP_COLUMNS * DISPLAY_HEIGHT;

s16 _bufferRow(s32 buffer) {
    return gDisplayState.drawEnv[buffer].clip.y;
}

/// Nothing of the room's picture shows beside such a movie, so nothing may be drawn around it.
bool _movieFillsPicture() {
    RECT part;
    return gCdCmdQueue.movieStep > 0 && !streamGetPartialMovieRect(&part);
}

void _beginPresent(s32 buffer) {
    const s16 row = _bufferRow(buffer);
    cyBackgroundBeginFrame(row);
    const bool hasPicture = gDisplayState.control.word;
    const bool keepsCoverage = cyBackgroundKeepDoorCoverage(!hasPicture);
    if ((!hasPicture && !keepsCoverage) || _movieFillsPicture()) {
        cyBackgroundSetCoverage(row, 0, DISPLAY_WIDTH);
    }
    PutDrawEnv(&gDisplayState.drawEnv[buffer]);
    PutDispEnv(&gDisplayState.dispEnv[buffer]);
}

/// The room as the default frame, or a mode's redraw of it, has linked it last.
void _drawFrameTable() {
    if (!gDisplayState.skipDraw) {
        cyBackgroundSubmitOt(&gGpuFrameOtTags[gDisplayState.otBuffer][GPU_OT_ENTRIES - 1], 1);
    }
}

/// The view stands still and everything that belongs to it is there.
bool _viewIsSettled() {
    return !gDisplayState.skipDraw && !gCdCmdQueue.blockGamePause && gFsCdOperationStatus == FS_CD_COMPLETE &&
           gpuExtIsDisplayEnabled() && !gDisplayState.pendingMode;
}

void _uploadStrips(s32 row, s32 shiftDown, s32 skippedLines, s32 lines) {
    for (s32 strip = 0; strip < DISPLAY_WIDTH / STRIP_COLUMNS; strip++) {
        const RECT rect = {static_cast<s16>(strip * STRIP_COLUMNS), static_cast<s16>(row + shiftDown),
                           STRIP_COLUMNS, static_cast<s16>(lines)};
        const u16* pixels = reinterpret_cast<const u16*>(gFsImageWorkspacePtr) + strip * STRIP_PIXELS;
        LoadImage(&rect, pixels + skippedLines * STRIP_COLUMNS);
    }
}

} // namespace

bool gpuExtIsDisplayEnabled() {
    constexpr u32 GPU_STATUS_DISPLAY_DISABLED = 1u << 31;
    return !(gHostGpuStatus & GPU_STATUS_DISPLAY_DISABLED);
}

void displayUploadBackgroundImage(s32 bufferIndex) {
    const GameLocationKey& location = gGameSession->location;
    cyBackgroundSetLocation(location.stage, location.area, location.view, location.roomState, location.warp,
                            location.variant);
    if (!gFsImageWorkspacePtr) {
        return;
    }
    // The picture follows the screen's shake; what leaves the buffer is cut off.
    const s32 row = _bufferRow(bufferIndex);
    const s32 shift = gDisplayState.vramYOffset;
    const s32 shiftDown = shift > 0 ? shift : 0;
    const s32 skippedLines = shift < 0 ? -shift : 0;
    const s32 lines = DISPLAY_HEIGHT - std::abs(shift);
    if (gDisplayImageLayout == DISPLAY_IMAGE_STRIPS) {
        _uploadStrips(row, shiftDown, skippedLines, lines);
    } else if (gDisplayImageLayout == DISPLAY_IMAGE_ROWS) {
        const RECT rect = {0, static_cast<s16>(row + shiftDown), DISPLAY_WIDTH, static_cast<s16>(lines)};
        LoadImage(&rect, reinterpret_cast<const u16*>(gFsImageWorkspacePtr) + skippedLines * DISPLAY_WIDTH);
    } else {
        return;
    }
    if (!_movieFillsPicture()) {
        cyBackgroundDraw(reinterpret_cast<const u16*>(gFsImageWorkspacePtr),
                         gDisplayImageLayout == DISPLAY_IMAGE_STRIPS, row, shift);
    }
}

bool gDisplayHidesRoom;

namespace {

/// The screen shows what was drawn a frame ago.
bool _gShownIsHidden;

/// The room is drawn all the same: some of its effects read the screen. Each hidden frame renews the window's
/// hold, which ends by itself when no more of them come.
void _updateWindow() {
    constexpr s32 A_FEW_BLANKS = 6;
    Vantic_VideoHoldPicture(_gShownIsHidden ? A_FEW_BLANKS : 0);
}

} // namespace

void _displayPresentFrame(s32 bufferIndex) {
    _updateWindow();
    _gShownIsHidden = gDisplayHidesRoom;
    _beginPresent(bufferIndex);
    if (gDisplayState.control.word) {
        displayUploadBackgroundImage(bufferIndex);
    }
    streamPresentMovieFrame();
    _drawFrameTable();

    static FrameReport report;
    frameReportFill(&report);
    cyBackgroundEndFrame(_bufferRow(bufferIndex), _viewIsSettled(), gDisplayState.gameTick,
                         gDisplayState.vsyncCount, &report.state);
}

void displayPresentTaskFrame(s32 bufferIndex) {
    const s8 flipMode = gDisplayTaskFlipControlSnapshot;
    const u8 imageSource = gDisplayTaskImageSourceSnapshot;
    const s32 shown = flipMode & 15;
    if (shown == DISPLAY_FLIP_HOLD) {
        _updateWindow();
        return;
    }
    _gShownIsHidden = false;
    _updateWindow();
    _beginPresent(bufferIndex);
    // The room stands before its own picture, also while a mode keeps an older one for itself.
    if (shown == DISPLAY_FLIP_ROOM_AND_TASK || imageSource == DISPLAY_IMAGE_STILL) {
        displayUploadBackgroundImage(bufferIndex);
    } else if (imageSource == DISPLAY_IMAGE_AREA_FRAME) {
        gfxRestoreAreaFrame(gGameSession->location.stage, gGameSession->location.area, bufferIndex);
    }
    if (shown == DISPLAY_FLIP_ROOM_AND_TASK) {
        streamPresentMovieFrame();
        _drawFrameTable();
    }
    if (flipMode < DISPLAY_FLIP_ROOM_ONLY) {
        cyBackgroundSubmitOt(gGpuTaskOrderingTables[bufferIndex].tag, 0);
    }

    static u32 uiFrame;
    static FrameReport report;
    const bool isCounted = gGameSession->uiOpen && envGet("CY2_CAPTURE_UI_FRAME");
    if (isCounted) {
        frameReportFill(&report);
        report.state.ui_frame = ++uiFrame;
    }
    cyBackgroundEndFrame(_bufferRow(bufferIndex), 0, gDisplayState.gameTick, gDisplayState.vsyncCount,
                         isCounted ? &report.state : nullptr);
}
