// What the park island makes of the girl who goes with the heroine.
#pragma once

#include "vantic/types.h"

/// Frames since she was frightened there. From 780 on she has fits, which hurt her and come ever faster.
extern s32 gMapVerdanceCompanionDistressTicks;
