// Asks for the other disc when the game goes on there.
#pragma once

#include "vantic/types.h"

/// True once the disc of the saved location is in. `step` begins at 0 and is kept by the caller.
bool loadUiPollDiskSwap(s32* step);
