// Frame buffers, display tasks (menus and other modes that own the screen) and the menu hold.
#pragma once

#include "main/frame/ordering_tables.h"
#include "main/tasks/task_types.h"
#include "vantic/libgpu.h"

struct PrimArena;

constexpr s32 DISPLAY_SETUP_DEFAULT = 0x1010; // 320 x 240
constexpr s32 DISPLAY_SETUP_24_BIT = 1 << 13;
constexpr s32 DISPLAY_SETUP_KEEP_CLEAR_COLOR = 1 << 14;
constexpr s32 DISPLAY_SETUP_KEEP_VIEW = 1 << 15; // and its lights
/// Of the other bits, 0-3 are the height, 4-7 the width, 8-11 interlace.
void displayConfigureFramebuffers(s32 setupBits);
void displaySetClearColor(s32 red, u8 green, u8 blue);
s32 displaySetShakeY(s32 offsetY);
/// What a display task draws on, from its next frame on.
enum DisplayDrawMode : s32 {
    DISPLAY_DRAW_ON_BLACK = 0,
    DISPLAY_DRAW_OVER_ROOM = 1,  // as area_frame.h has captured it
    DISPLAY_DRAW_OVER_STILL = 2, // the view's picture
    DISPLAY_DRAW_NOTHING = 3,    // the last frame stays
};
void displaySetTaskDrawMode(s32 drawMode);
void displayInitTaskBuffers();
/// The menus' own, which is the largest. It was on a heap on the console.
void displayUseHeapTaskPrimitiveBuffer();
void displayUseStaticTaskPrimitiveBuffer();
/// The memory for the primitives of the room's frames. A menu that opens within them gives them its own.
PrimArena displayRoomPrimitiveArena(s32* reportedBytes);
Task* displaySpawnTask(s32 bank, u32 selector, s32 spawnArg1, void* spawnArg2);
Task* displaySpawnTaskFromTable(TaskDesc* table, s32 index, s32 spawnArg1, void* spawnArg2);
s32 displayRunTaskFrame(GsOT* unusedOrderingTables, s32 frameStartLines);
void displayResumeGameLoop();
void displayAcquireMenuHold();
void displayReleaseMenuHold();
/// Queues a mode task for the stage mode controller; always null.
Task* displayQueueModeTask(TaskDesc* descriptor, s32 spawnArg1, void* spawnArg2, s32 entryMode);
void displayDispatchModeRequest(s32 modeRequest);
