// Texts in pictures, set in our own fonts.
#pragma once

#include "main/text/text_font_art.h"

#include <string_view>

/// Calls `dot(x, y)` for each dot of a text that begins at (0, 0). Gives where one more letter would begin.
template <typename Dot>
s32 drawLetters(const FontArt& font, std::string_view text, const Dot& dot, s32 gap = 1) {
    s32 left = 0;
    for (const char letter : text) {
        const FontArtGlyph glyph = fontArtFind(font, letter);
        for (s32 row = 0; row != font.rows && glyph.width; row++) {
            for (s32 column = 0; column != glyph.width; column++) {
                if (glyph.rows[row][column] == '#') {
                    dot(left + column, row);
                }
            }
        }
        left += (glyph.width ? glyph.width : font.spaceWidth) + gap;
    }
    return left;
}
