// What the hammer's attack asks of its glow.
#pragma once

#include "vantic/types.h"

/// The glow's first spawn argument.
enum HammerGlowRequest : s32 {
    HAMMER_GLOW_OFF = 0, // the battery is empty
    HAMMER_GLOW_IDLE = 1,
    HAMMER_GLOW_DISCHARGES = 2, // then it is idle again
    HAMMER_GLOW_ENDS = 3,
};
