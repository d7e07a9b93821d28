// The clock of the time played.
#pragma once

#include "vantic/types.h"

/// Of the minute that isn't full yet.
extern s32 gPlayClockPendingTicks;
void playClockResetMinuteTicks();
