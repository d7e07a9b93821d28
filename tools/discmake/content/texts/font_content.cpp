// The fonts: their measures as the program has them built in, and the page of glyph pictures that fits them.
#include "discmake/content/content.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/content/texts/typed_letters.h"
#include "main/text/text_font_art.h"
#include "main/text/text_fonts.h"

#include <algorithm>

namespace {

// Copies the memory of a built-in object byte for byte. The object is a template argument, so each
// use is a function of its own without parameters, which the rows below can hand over uncalled.
template <auto& ARRAY> std::vector<u8> _builtIn() {
    const u8* const first = reinterpret_cast<const u8*>(&ARRAY);
    return {first, first + sizeof ARRAY};
}

const ArrayContent _gArrays[] = {
    {"ui/font/large_glyphs", _builtIn<_gFontGlyphsLarge>},
    {"ui/font/medium_glyphs", _builtIn<_gFontGlyphsMedium>},
    {"ui/font/small_glyphs", _builtIn<_gFontGlyphsSmall>},
    {"text_clut0", _builtIn<_gTextFontPaletteWords>},
    {"ui/font/glyph_palettes", _builtIn<_gTextGlyphPaletteWords>},
    {"ui/caption_font/glyphs", _builtIn<gTextCaptionGlyphCells>},
};

/// The outline lies on every texel that touches a stroke.
void _paintGlyph(TexelPage& page, const FontArtGlyph& art, const FontArt& font, s32 left, s32 top) {
    const auto isStroke = [&](s32 x, s32 y) {
        return x >= 0 && x < art.width && y >= 0 && y < font.rows && art.rows[y][x] == '#';
    };
    // One texel more on every side, since the outline lies outside the strokes: a glyph 5 wide in
    // a font of 7 rows can fill 7 by 9 texels.
    for (s32 y = -1; y <= font.rows; y++) {
        for (s32 x = -1; x <= art.width; x++) {
            bool touches = false;
            for (s32 i = 0; i != 9; i++) {
                // Walks the 3 by 3 square around the texel, the texel itself included: i = 5 gives
                // x + 1 and y + 0, its right neighbour.
                touches |= isStroke(x + i % 3 - 1, y + i / 3 - 1);
            }
            if (touches) {
                page.set(left + 1 + x, top + 1 + y, isStroke(x, y) ? FONT_TEXEL_STROKE : FONT_TEXEL_OUTLINE);
            }
        }
    }
}

void _paintFont(TexelPage& page, const FontArt& font, std::span<const FontGlyph> glyphs, s32 row) {
    for (size_t i = 0; i != std::min<size_t>(glyphs.size(), 95); ++i) {
        const FontArtGlyph art = fontArtFind(font, static_cast<char>(FONT_FIRST_CODE + i));
        if (art.width) {
            // The place comes from the program's own glyph table, so picture and measures can't
            // drift apart.
            _paintGlyph(page, art, font, glyphs[i].u, row + glyphs[i].v);
        }
    }
}

void _addFonts(DiscBuilder& discs) {
    TexelPage page;
    _paintFont(page, FONT_ART_LARGE, _gFontGlyphsLarge.glyphs, FONT_LARGE_ROW);
    _paintFont(page, FONT_ART_MEDIUM, _gFontGlyphsMedium.glyphs, FONT_MEDIUM_ROW);
    _paintFont(page, FONT_ART_SMALL, _gFontGlyphsSmall.glyphs, FONT_SMALL_ROW);
    discs.addChunk(TITLE_FILE, page.chunk(FONT_PAGE_X, FONT_PAGE_Y));
}
const DiscContent _gFonts(_addFonts);

} // namespace

Chunk typedLetters(u16 pageX, u16 row) {
    TexelPage page;
    _paintFont(page, FONT_ART_MEDIUM, _gFontGlyphsMedium.glyphs, row + FONT_MEDIUM_ROW);
    s32 end = 0;
    for (const TextGlyphCell& cell : gTextCaptionGlyphCells.cells) {
        // The lowest edge of any caption cell. It doesn't contain `row`, so taking off
        // FONT_MEDIUM_ROW leaves a plain height, which must not be negative, or the cast to u16
        // wraps.
        end = std::max(end, cell.v + cell.height);
    }
    return page.rowsChunk(pageX, static_cast<u16>(row + FONT_MEDIUM_ROW),
                          static_cast<u16>(end - FONT_MEDIUM_ROW));
}
