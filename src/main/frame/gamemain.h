// The frame loop.
#pragma once

#include "vantic/types.h"

/// Never returns: the program ends when the host asks to quit.
[[noreturn]] void gameMainRun();
/// gameMainRun() in two: what it does once, and one turn of its loop.
void gameMainStart();
void gameMainRunFrame();
u32 gameMainGetInitializationCount();
/// Pictures come with every field, with every second, or with every third (2).
enum FrameTiming : s32 { FRAME_TIMING_MENU = 0, FRAME_TIMING_ROOM = 1 };
void displaySetFrameTiming(s32 mode);
void gpuClearFrameOrderingTable(s16 bufferIndex);
void gfxResetView();
void _displayPresentFrame(s32 bufferIndex);
/// The window keeps its last picture while the room already runs.
extern bool gDisplayHidesRoom;
void displayPresentTaskFrame(s32 bufferIndex);
void displayUploadBackgroundImage(s32 bufferIndex);
/// False while SetDispMask() keeps the screen black.
bool gpuExtIsDisplayEnabled();

/// Any bit halts the task frame.
constexpr s32 GAME_MAIN_HALT_PAD_MISSING = 2;
constexpr s32 GAME_MAIN_HALT_SCENE_ERROR = 8;
extern volatile s32 gGameMainHaltFlags;
/// The buffer that waits for its blank.
constexpr s32 DISPLAY_FLIP_NONE = -1;
constexpr s32 DISPLAY_FLIP_OVERRUN = -2;
extern volatile s32 gDisplayPendingFlip;
extern s32 gDisplayFrameBudgetLines;
extern s32 gDisplayVSyncWaitMode;
extern s32 gDisplayVSyncElapsedLines;
extern s32 gDisplayPreviousVSyncElapsedLines;
