// The slow model for the rasterizer's tests: one pixel at a time, straight from the definitions.
#pragma once

#include "brush.h"
#include "platform/sdl3_software/software_state.h"

#include <algorithm>
#include <vector>

namespace software {

// Paints single pixels into a copy of video memory, which tests compare with what the rasterizer
// leaves in the real one. For each pixel it fetches the texel, skips transparent or protected
// pixels, then tints, dithers and blends channel by channel. Texels and palettes are read from the
// same copy, so earlier drawing can become texture. Mask flags and texture window come from the
// shared state, which must still hold the command's settings.
struct PlainPixels {
    Paint paint;
    std::vector<u16>& pixels; // a copy of video memory

    u16& at(u32 x, u32 y) { return pixels[y % VRAM_HEIGHT * VRAM_WIDTH + x % VRAM_WIDTH]; }

    void drawPixel(s32 x, s32 y, const u32* colour, u32 u, u32 v) {
        static constexpr s32 MATRIX[] = {-4, 0, -3, 1, 2, -2, 3, -1, -3, 1, -4, 0, 3, -1, 2, -2};
        const s32 offset = paint.dithered ? MATRIX[y % 4 * 4 + x % 4] : 0;
        const u32 source = paint.textured ? texel(u, v) : 0;
        u16& pixel = at(x, y);
        // A texel is transparent only when all 16 bits are zero: 0x8000 is black and gets painted.
        if ((paint.textured && source == 0) || (state.preserve_masked && pixel & 0x8000)) {
            return;
        }
        u32 result = source & 0x8000;
        for (s32 shift = 0; shift < 15; shift += 5) {
            const s32 channel = static_cast<s32>(colour[shift / 5]), there = pixel >> shift & 31;
            s32 own = source >> shift & 31;
            if (!paint.textured) {
                own = std::clamp(channel + offset, 0, 255) >> 3;
            } else if (!paint.raw && paint.dithered) {
                // Tinted to 8 bits, so that the offset counts: texel 31 with channel 128 gives
                // 248, and offset -4 makes it 244 >> 3 = 30.
                own = std::clamp(std::min(own * channel >> 4, 255) + offset, 0, 255) >> 3;
            } else if (!paint.raw) {
                own = std::min(own * channel >> 7, 31);
            }
            if (paint.semi && (!paint.textured || source & 0x8000)) {
                const s32 blended[] = {(there + own) >> 1, there + own, there - own, there + (own >> 2)};
                own = std::clamp(blended[paint.texturePage >> 5 & 3], 0, 31);
            }
            result |= static_cast<u32>(own) << shift;
        }
        pixel = static_cast<u16>(result | (state.set_mask_bit ? 0x8000 : 0));
    }

    u32 texel(u32 u, u32 v) {
        u = (u & state.twin_and_x) | state.twin_or_x;
        v = ((v & state.twin_and_y) | state.twin_or_y) + (paint.texturePage & 16 ? 256 : 0);
        const u32 x = paint.texturePage % 16 * 64, clutX = paint.clut % 64 * 16, clutY = paint.clut / 64;
        switch (paint.texturePage >> 7 & 3) {
        case 0:
            // Four texels share a word, lowest bits first: u = 5 takes bits 4 to 7 of the second
            // word.
            return at(clutX + (at(x + u / 4, v) >> u % 4 * 4 & 15), clutY);
        case 1:
            return at(clutX + (at(x + u / 2, v) >> u % 2 * 8 & 255), clutY);
        default:
            return at(x + u, v);
        }
    }
};

} // namespace software
