// The picture of the room that menus show behind them.
#pragma once

#include "vantic/types.h"

void* gfxCaptureAreaFrame(s32 stageId, s32 areaId, s32 bufferIndex, s32 auxHeapOffsetBytes);
void gfxRestoreAreaFrame(s32 stageId, s32 areaId, s32 bufferIndex);
/// Turns the captured picture into an inverted grey one.
void gfxGrayAreaFrame();
