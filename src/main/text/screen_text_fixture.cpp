/*
 * Turns the sprites of a drawn frame back into text. The primitives are walked from the last
 * linked to the first; a sprite that isn't black and whose texture position and size match a glyph
 * of the large, medium or small font becomes that glyph's character. The baseline is worked out
 * from the glyph, and a change of entry or baseline, or a step to the left, starts a new line.
 */
#include "main/text/screen_text_fixture.h"

#include "main/text/text_fonts.h"

#include <algorithm>

namespace {

// The mask drops the two low bits, semi-transparency and raw texture, so 0x66 counts as a sprite
// like 0x64.
constexpr u8 CODE_SPRITE = 0x64, CODE_BITS = 0xFC;

struct Letter {
    const SPRT* sprite;
    s32 entry;
    s32 baseline;
    char character;
};

/// False for a sprite that is no letter.
template <s32 GLYPHS>
bool _read(const FontGlyphTable<GLYPHS>& font, u8 row, const SPRT& sprite, Letter* letter) {
    const auto isThis = [&sprite, row](const FontGlyph& glyph) {
        return glyph.u == sprite.u0 && static_cast<u8>(glyph.v + row) == sprite.v0 &&
               glyph.widthMinusOne + 1 == sprite.w && glyph.heightMinusOne + 1 == sprite.h;
    };
    const auto* const found = std::ranges::find_if(font.glyphs, isThis);
    if (found == std::end(font.glyphs)) {
        return false;
    }
    letter->character = static_cast<char>(FONT_FIRST_CODE + (found - font.glyphs));
    // Undoes the placing done when drawing: a top of 91, no offset and a heightMinusOne of 9 give
    // baseline 100, so tall and short letters of a line agree.
    letter->baseline = sprite.y0 - found->yOffset + found->heightMinusOne;
    return true;
}

bool _readLetter(const DrawnPrim& prim, Letter* letter) {
    const SPRT& sprite = *reinterpret_cast<const SPRT*>(prim.prim);
    // An outline is black; the letter itself isn't.
    if ((sprite.code & CODE_BITS) != CODE_SPRITE || !(sprite.r0 | sprite.g0 | sprite.b0)) {
        return false;
    }
    letter->sprite = &sprite;
    letter->entry = prim.entry;
    return _read(_gFontGlyphsLarge, FONT_LARGE_ROW, sprite, letter) ||
           _read(_gFontGlyphsMedium, FONT_MEDIUM_ROW, sprite, letter) ||
           _read(_gFontGlyphsSmall, FONT_SMALL_ROW, sprite, letter);
}

} // namespace

std::string screenText(const std::vector<DrawnPrim>& drawn) {
    std::string text;
    Letter last = {}, letter = {};
    // Within an entry, what was linked last is drawn first.
    for (auto prim = drawn.rbegin(); prim != drawn.rend(); ++prim) {
        if (!_readLetter(*prim, &letter)) {
            continue;
        }
        if (last.sprite && (letter.entry != last.entry || letter.baseline != last.baseline ||
                            letter.sprite->x0 < last.sprite->x0)) {
            text += '\n';
        }
        text += letter.character;
        last = letter;
    }
    return text.empty() ? text : text + '\n';
}
