// A page of 256 by 256 texels with 4 bits each, as menus, fonts and sprites use them.
#pragma once

#include "discmake/chunks.h"

#include <string_view>

/// This bit of a palette's colour mixes the texel with what is behind it.
constexpr u16 TRANSLUCENT = 0x8000;

class TexelPage {
public:
    void set(s32 u, s32 v, u8 color) {
        u16& word = mWords[static_cast<size_t>(v * WORDS + u / 4)];
        const s32 shift = u % 4 * 4;
        word = static_cast<u16>((word & ~(15 << shift)) | (color & 15) << shift);
    }

    void fill(s32 u, s32 v, s32 width, s32 height, u8 color) {
        for (s32 i = 0; i != width * height; i++) {
            set(u + i % width, v + i / width, color);
        }
    }

    /// The colour of each character is told by its place in `tones`; the first one leaves what is there.
    void draw(s32 u, s32 v, std::span<const std::string_view> rows, std::string_view tones,
              std::span<const u8> colors) {
        for (s32 y = 0; const std::string_view row : rows) {
            for (s32 x = 0; const char character : row) {
                if (const size_t tone = tones.find(character)) {
                    set(u + x, v + y, colors[tone]);
                }
                x++;
            }
            y++;
        }
    }

    Chunk chunk(u16 vramX, u16 vramY) const { return imageChunk(vramX, vramY, WORDS, ROWS, mWords); }
    /// Some rows of a page that lies at the top of video memory and whose others stay. 70 at most.
    Chunk rowsChunk(u16 vramX, u16 from, u16 count) const {
        return paletteChunk(vramX, from, WORDS, count,
                            std::span(mWords).subspan(size_t{WORDS} * from, size_t{WORDS} * count));
    }

private:
    static constexpr u16 WORDS = 64;
    static constexpr u16 ROWS = 256;
    std::vector<u16> mWords = std::vector<u16>(WORDS * ROWS);
};
