// How the console GPU's commands tell what they are: by the highest byte of their first word.
#pragma once

#include "vantic/types.h"

namespace host {

// Of drawing commands.
constexpr u32 GPU_SHADED = 0x10000000;
constexpr u32 GPU_FOUR_POINTS = 0x08000000; // of a polygon; more than two points, of a line
constexpr u32 GPU_TEXTURED = 0x04000000;

constexpr u32 TEXTURE_PAGE_BITS = 0x1FF; // of a draw mode, or of a polygon's second texture coordinate

constexpr bool isTexturedPolygon(u32 word) {
    return word >> 29 == 1 && (word & GPU_TEXTURED);
}
constexpr u32 polygonTexturePage(const u32* words) {
    return words[words[0] & GPU_SHADED ? 5 : 4] >> 16 & TEXTURE_PAGE_BITS;
}

/// A textured sprite that gives its own size.
constexpr bool isSizedSprite(u32 word) {
    return word >> 26 == 0x64 >> 2;
}

/// Commands of one word, which draw nothing: they set state, clear the texture cache or do nothing at all.
constexpr bool isStateCommand(u32 word) {
    const u32 code = word >> 24;
    return code <= 0x01 || (code >= 0xE1 && code <= 0xE6);
}

} // namespace host
