// Colours of palettes, as the console stores them: five bits a channel.
#pragma once

#include "vantic/types.h"

/// Channels from 0 to 255.
constexpr u16 paletteColor(s32 red, s32 green, s32 blue) {
    return static_cast<u16>(blue >> 3 << 10 | green >> 3 << 5 | red >> 3);
}
