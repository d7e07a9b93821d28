// The console GPU's way from a texture coordinate to a pixel of video memory.
#pragma once

#include "vantic/libgpu.h"

namespace host {

/// The colour of a texel. `read(x, y)` gives a pixel of video memory; x may lie right of its 1024 columns.
template <typename Read> u16 fetchTexel(u32 texturePage, u32 clut, u32 u, u32 v, const Read& read) {
    const u32 pageX = (texturePage & 15) * 64, y = (texturePage >> 4 & 1) * 256 + (v & 255);
    const u32 depth = texturePage >> 7 & 3;
    u &= 255;
    if (depth >= TEXELS_15_BIT) {
        return read(pageX + u, y);
    }
    const u32 texelsShift = depth == TEXELS_4_BIT ? 2 : 1; // four or two to a pixel
    const u32 bits = 16 >> texelsShift;
    const u32 inPixel = u & ((1u << texelsShift) - 1);
    const u32 index = read(pageX + (u >> texelsShift), y) >> (inPixel * bits) & ((1u << bits) - 1);
    return read((clut & 63) * 16 + index, clut >> 6 & 511);
}

} // namespace host
