// Pictures in 256 colours, which take half the room of others in video memory.
#pragma once

#include "vantic/types.h"

#include <array>
#include <span>
#include <vector>

struct PalettedPicture {
    static constexpr s32 COLORS = 256;

    std::array<u16, COLORS> colors; // none is 0: the room would shine through
    std::vector<u16> words;         // two pixels each
};
/// Shows the picture in those colours that suit it best.
PalettedPicture inFewColors(std::span<const u16> pixels);
