// Records and replays controller input, and the run automation that shares its ticks.
#pragma once

#include "vantic/types.h"

#include <cstdio>

/// Recorded runs follow the video clock; bit 0: the audio clock was set here, bit 1: the raster clock.
s32 cyPadTraceDefaultClocks();
s32 cyPadTraceHeader(FILE* file, s32 writeHeader);
s32 cyPadTraceWrite(FILE* file, u64 frame, const u8* data, u64 len);
s32 cyPadTraceRead(FILE* file, u64 frame, u8* dst, u64 len);
s32 cyPadControlParse(const char* line, s32* framesOut, u16* buttonsOut);

extern s32 cyPadTickCount;
