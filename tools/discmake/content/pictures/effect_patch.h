// A small picture with 4 bits a texel, for a part of a room's page of effects:
//
//     EffectPatch patch(160, 56);
//     patch.paint(0, 16, 40, 0, artFlare);
//     discs.addChunk(file, patch.chunk(704, 0));
#pragma once

#include "discmake/chunks.h"
#include "discmake/content/pictures/effect_art.h"

#include <algorithm>
#include <vector>

class EffectPatch {
public:
    /// Takes its size in texels. The width is a multiple of 4.
    EffectPatch(s32 width, s32 height)
        : mWidth(width), mHeight(height), mWords(static_cast<size_t>(width * height / PER_WORD)) {}

    void set(s32 u, s32 v, s32 color) {
        mWords[static_cast<size_t>((v * mWidth + u) / PER_WORD)] |=
            static_cast<u16>(color << u % PER_WORD * 4);
    }
    /// A square cell.
    void paint(s32 u, s32 v, s32 side, s32 cell, EffectArt art) {
        const auto place = [side](s32 texel) { return (static_cast<float>(texel) + 0.5f) * 2 / side - 1; };
        for (s32 i = 0; i != side * side; i++) {
            const float density = art({place(i % side), place(i / side), 0, cell});
            set(u + i % side, v + i / side, static_cast<s32>(std::clamp(15 * density, 0.0f, 15.0f)));
        }
    }
    /// Makes the chunk that brings it to this place in video memory.
    Chunk chunk(u16 x, u16 y) const {
        return paletteChunk(x, y, static_cast<u16>(mWidth / PER_WORD), static_cast<u16>(mHeight), mWords);
    }

private:
    static constexpr s32 PER_WORD = 4;
    s32 mWidth, mHeight;
    std::vector<u16> mWords;
};
