// A loop that is heard only where a view is near to what makes it: the night outside, a bomb that hums.
#pragma once

#include "vantic/types.h"

/// `heard` is what the room remembers of it, 0 when she comes. Both are percents of its loudness.
void ambienceHear(s32 sound, s32& heard, s32 percent);
