// Cold start, the way from title to game and back, and the area frame that menus show behind them.
#pragma once

#include "main/saves/savedata.h"
#include "main/tasks/task_types.h"

void bootInitCd();
void bootInitCdAudio();
void bootResetCd(s32 resetMode);
void* gfxCaptureAreaFrame(s32 stageId, s32 areaId, s32 bufferIndex, s32 auxHeapOffsetBytes);
void gfxRestoreAreaFrame(s32 stageId, s32 areaId, s32 bufferIndex);
/// Turns the captured picture into an inverted grey one.
void gfxGrayAreaFrame();
void fadeDrawOverlay(u32 red, u32 green, u32 blue, s32 blendMode);
void gameClearSession();
/// Goes to a location as a new game does. Carried out by the frame loop before its next walk.
void cyDebugWarp(const GameLocationKey* location);
void playClockResetMinuteTicks();

void bootColdStartTask(Task* task);
void bootReloadTitleTask(Task* task);
void gameFlowLaunchSessionTask(Task* task);
void gameFlowLoadDialogTask(Task* task);

extern s32 gPlayClockPendingTicks;
