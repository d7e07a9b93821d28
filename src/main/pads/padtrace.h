// Records and replays controller input, and the run automation that shares its ticks.
#pragma once

#include "vantic/types.h"

#include <cstdio>

/// Recorded runs follow the video clock; bit 0: the audio clock was set here, bit 1: the raster clock.
s32 cyPadTraceDefaultClocks();
s32 cyPadTraceHeader(FILE* file, s32 writeHeader);
s32 cyPadTraceWrite(FILE* file, u64 frame, const u8* data, u64 len);
/// 1 with the report in `dst`, 0 at the end of the file, -1 when the next line isn't this frame's.
s32 cyPadTraceRead(FILE* file, u64 frame, u8* dst, u64 len);
/// 1 for "advance", 0 for "quit", else -1. The frames are a count of 32 bits without a sign.
s32 cyPadControlParse(const char* line, s32* framesOut, u16* buttonsOut);

/// Opens the traces that the environment names; ends the program when it can't.
void padTraceStart();
/// Records, replays or controls the next report of port 0, which has at least four bytes.
void padTraceStep(u8* report, s32 length);

/// Reads the automation's settings from the environment and counts from 0 again.
void padOverrideStart();

/// Rises with each report of either port.
extern s32 cyPadTickCount;
