// What default and display task frames share: the wait for their blank.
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

/// Pictures come with every field, with every second, or with every third (2).
enum FrameTiming : s32 { FRAME_TIMING_MENU = 0, FRAME_TIMING_ROOM = 1 };
void displaySetFrameTiming(s32 mode);

/// The buffer that waits for its blank.
constexpr s32 DISPLAY_FLIP_NONE = -1;
constexpr s32 DISPLAY_FLIP_OVERRUN = -2;
extern volatile s32 gDisplayPendingFlip;
extern s32 gDisplayFrameBudgetLines;
extern s32 gDisplayVSyncWaitMode;
extern s32 gDisplayVSyncElapsedLines;
extern s32 gDisplayPreviousVSyncElapsedLines;

/// The flip mode and image source under which the waiting display task frame is presented.
extern s8 gDisplayTaskFlipControlSnapshot;
extern u8 gDisplayTaskImageSourceSnapshot;
