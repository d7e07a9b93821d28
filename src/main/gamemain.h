// The frame loop.
#pragma once

#include "vantic/types.h"

/// Never returns: the program ends when the host asks to quit.
[[noreturn]] void gameMainRun();
u32 gameMainGetInitializationCount();
/// 0: every field, 1: every second, 2: every third.
void displaySetFrameTiming(s32 mode);
void gpuClearFrameOrderingTable(s16 bufferIndex);
void gfxResetView();
void displayPresentTaskFrame(s32 bufferIndex);
void displayUploadBackgroundImage(s32 bufferIndex);

/// Any bit halts the task frame: 2 paused for a missing pad, 8 a stream scene error.
extern volatile s32 gGameMainHaltFlags;
extern volatile s32 gDisplayPendingFlip;
extern s32 gDisplayFrameBudgetLines;
extern s32 gDisplayVSyncWaitMode;
extern s32 gDisplayVSyncElapsedLines;
extern s32 gDisplayPreviousVSyncElapsedLines;
