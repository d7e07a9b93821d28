// What the screen shows of a frame.
#pragma once

#include "vantic/types.h"

void _displayPresentFrame(s32 bufferIndex);
void displayPresentTaskFrame(s32 bufferIndex);
void displayUploadBackgroundImage(s32 bufferIndex);
/// False while SetDispMask() keeps the screen black.
bool gpuExtIsDisplayEnabled();

/// The window keeps its last picture while the room already runs.
extern bool gDisplayHidesRoom;
