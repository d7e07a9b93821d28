// When which board rises where, as the disc has it.
#pragma once

#include "vantic/types.h"

struct GalleryWaveRow {
    u16 frame; // since the clock runs, or one of the marks below
    u16 orderLow, orderHigh;
    s16 x, y, z;

    constexpr u32 order() const { return orderLow | static_cast<u32>(orderHigh) << 16; }
};
static_assert(sizeof(GalleryWaveRow) == 12);

constexpr u16 GALLERY_WAVES_END = 65535;
constexpr u16 GALLERY_WAVES_WAIT = 65521; // until no board is left
constexpr u16 GALLERY_WAVES_LAST_FRAME = 65520;
