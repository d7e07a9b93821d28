// Frame buffers, display tasks (menus and other modes that own the screen) and the menu hold.
#pragma once

#include "main/tasks/task_types.h"
#include "vantic/libgpu.h"

struct PrimArena;

/// Bits 0-3 height, 4-7 width, 8-11 interlace, 13 24-bit, 14 keep the clear colour, 15 keep view and lights.
void displayConfigureFramebuffers(s32 setupBits);
void displaySetClearColor(s32 red, u8 green, u8 blue);
s32 displaySetShakeY(s32 offsetY);
void displaySetTaskDrawMode(s32 drawMode);
void displayInitTaskBuffers();
/// Takes the frame's own tables, for modes that need their full depth.
void gpuInitTaskOrderingTables();
/// Empties the table of `frameBuffer` and makes it the current one.
void displayBeginTaskOrderingTable();
/// The menus' own, which is the largest.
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

extern GsOT gGpuTaskOrderingTables[2];
