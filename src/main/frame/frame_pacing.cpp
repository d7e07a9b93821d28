// Paces frames against a budget of display lines and hands them to the screen, at the blank or at once.
#include "main/frame/frame_pacing.h"

#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/present.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "vantic/kernel.h"
#include "vantic/os.h"
#include "vantic/video.h"

#include <chrono>
#include <cstring>
#include <thread>

volatile s32 gDisplayPendingFlip;
s32 gDisplayFrameBudgetLines;
s32 gDisplayVSyncWaitMode;
s32 gDisplayVSyncElapsedLines;
s32 gDisplayPreviousVSyncElapsedLines;
s8 gDisplayTaskFlipControlSnapshot;
u8 gDisplayTaskImageSourceSnapshot;

namespace {

/// The count of lines starts anew behind this.
constexpr s32 LINE_COUNT_MASK = 0x7FFF;
constexpr s32 LINE_MICROSECONDS = 64;
/// A sleep may last that much longer than asked.
constexpr s32 SLEEP_MARGIN_MICROSECONDS = 1000;

constexpr u32 SCENE_TIMING_SKIP = 0xFFFFFFFF;

struct FrameTiming {
    s32 waitMode; // for VSync()
    s32 budgetLines;
};
constexpr FrameTiming _gFrameTimings[] = {{0, 262}, {2, 525}, {3, 787}};

s32 _linesSince(s32 startLine) {
    return (VSync(1) - startLine) & LINE_COUNT_MASK;
}

/// On the virtual raster clock each look at it is one line, and replays count the looks.
bool _gRasterClockIsVirtual;

/// Waits until the frame has taken `lines` and gives what it took.
s32 _waitForLine(s32 startLine, s32 elapsed, s32 lines) {
    while (elapsed < lines) {
        const s32 spare = (lines - elapsed) * LINE_MICROSECONDS - SLEEP_MARGIN_MICROSECONDS;
        if (spare > 0 && !_gRasterClockIsVirtual) {
            std::this_thread::sleep_for(std::chrono::microseconds(spare));
        }
        elapsed = _linesSince(startLine);
    }
    return elapsed;
}

/// A streamed scene names the line, counted from its start, at which each of its frames ends.
s32 _paceToScene(s32 startLine, s32 elapsed) {
    const auto targetAt = [](s32 index) {
        u32 target;
        std::memcpy(&target, gCdCmdQueue.timingCursor + index * sizeof target, sizeof target);
        return target;
    };
    const u32 target = targetAt(0);
    if (target) {
        // The scene's count of lines wraps every four seconds: only the distance tells how long to wait.
        const auto remaining = static_cast<s16>(target - gCdCmdQueue.timingElapsedLines);
        elapsed = _waitForLine(startLine, elapsed, remaining);
    }
    gCdCmdQueue.timingElapsedLines += elapsed;
    if (target) {
        gCdCmdQueue.timingCursor += sizeof target * (targetAt(1) == SCENE_TIMING_SKIP ? 2 : 1);
    }
    return elapsed;
}

void _present(s32 buffer) {
    if (gDisplayState.vsyncFlag == FRAME_DEFAULT) {
        _displayPresentFrame(buffer);
    } else {
        displayPresentTaskFrame(buffer);
    }
}

/// A late frame waits for no blank, but the window, its events and the blanks that went by are served all the
/// same: a machine that is always late would otherwise show nothing and hear nobody.
void _catchUpWithBlanks() {
    Vantic_VideoVSync(0);
    Vantic_PollInterrupts();
}

s32 _presentAtOnce(s32 buffer) {
    gDisplayPreviousVSyncElapsedLines = 0;
    const s32 startLine = VSync(1) & LINE_COUNT_MASK;
    _present(buffer);
    gDisplayPendingFlip = DISPLAY_FLIP_NONE;
    return startLine;
}

s32 _finishInterlaced(s32 buffer) {
    gDisplayPendingFlip = DISPLAY_FLIP_NONE;
    VSync(0);
    ResetGraph(1);
    _present(buffer);
    DrawSync(0); // there is one buffer only, which the next blank shows
    return 0;
}

s32 _finishPaced(s32 buffer, s32 startLine) {
    s32 elapsed = _linesSince(startLine);
    if (gCdCmdQueue.paceToSceneTiming && gCdCmdQueue.timingCursor) {
        elapsed = _paceToScene(startLine, elapsed);
    }
    if (elapsed >= gDisplayFrameBudgetLines) {
        gDisplayPendingFlip = DISPLAY_FLIP_OVERRUN;
        _catchUpWithBlanks();
        return _presentAtOnce(buffer);
    }
    gDisplayPendingFlip = buffer;
    VSync(gDisplayVSyncWaitMode);
    if (gDisplayPendingFlip == DISPLAY_FLIP_NONE) {
        gDisplayPreviousVSyncElapsedLines = gDisplayVSyncElapsedLines;
        return -gDisplayVSyncElapsedLines;
    }
    gDisplayPendingFlip = DISPLAY_FLIP_NONE;
    return _presentAtOnce(buffer);
}

} // namespace

void framePacingInit() {
    const char* clock = envGet("VANTIC_RASTER_CLOCK");
    _gRasterClockIsVirtual = clock && std::strcmp(clock, "virtual") == 0;
}

void displaySetFrameTiming(s32 mode) {
    if (mode < 0 || mode > 2) {
        return;
    }
    gDisplayVSyncWaitMode = _gFrameTimings[mode].waitMode;
    gDisplayFrameBudgetLines = _gFrameTimings[mode].budgetLines;
    gDisplayState.frameTicks = static_cast<u8>(mode + 1);
}

s32 frameFinish(FrameKind kind, s32 buffer, s32 startLine) {
    gDisplayState.vsyncFlag = kind;
    gDisplayTaskFlipControlSnapshot = gDisplayState.control.flags.flipMode;
    gDisplayTaskImageSourceSnapshot = gDisplayState.control.flags.imageSource;
    const s32 nextLine =
        gDisplayState.height == 480 ? _finishInterlaced(buffer) : _finishPaced(buffer, startLine);
    memReleaseParked();
    return nextLine;
}

void _displayVSyncCallback() {
    const s32 line = VSync(1);
    if (gDisplayPendingFlip >= 0 &&
        gDisplayFrameBudgetLines >> 1 < line + gDisplayPreviousVSyncElapsedLines) {
        _present(gDisplayPendingFlip);
        gDisplayPendingFlip = DISPLAY_FLIP_NONE;
    }
    if (!gDisplayState.displayOwner) {
        gDisplayState.frameCount++;
    }
    gDisplayState.vsyncCount++;
    cdAudioPollDriver();
    spuRunVBlankAudioUpdate();
    padPollPort0();
    gDisplayVSyncElapsedLines = VSync(1) - line;
}
