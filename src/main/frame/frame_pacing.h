// What default and display task frames share: the wait for their blank, and the memory of their primitives.
#pragma once

#include "main/frame/display.h"

/// Which present a frame takes; the value of gDisplayState.vsyncFlag.
enum FrameKind : u8 { FRAME_DEFAULT = 0, FRAME_DISPLAY_TASK = 1 };

/// Reads which clock counts the lines.
void framePacingInit();
/// Waits until the buffer's turn and presents it. Takes the line at which the frame began and gives that of
/// the next: a negative number when the blank's callback presented.
s32 frameFinish(FrameKind kind, s32 buffer, s32 startLine);
void _displayVSyncCallback();

/// Memory for the primitives of two frames, one half for each buffer.
struct PrimArena {
    u8* base;
    s32 bytes;
    s32* reportedBytes; // the most that was reported of it

    u8* half(s32 buffer) const { return base + buffer * (bytes / 2); }
};
/// Behind an arena. A frame that needs more than its half may go on into this.
constexpr s32 PRIM_ARENA_SLACK_BYTES = 0x10000;

/// Tells when a frame went beyond its half. False beyond the slack: the frame's lists are broken then and
/// must go.
[[nodiscard]] bool primArenaHolds(const PrimArena& arena, s32 buffer, const u8* cursor,
                                  const char* frameName);

/// The flip mode and image source under which the waiting display task frame is presented.
extern s8 gDisplayTaskFlipControlSnapshot;
extern u8 gDisplayTaskImageSourceSnapshot;
