// The fonts' measures and colours: our own until the disc's are bound.
#include "main/text/text_fonts.h"

#include "main/text/text_font_art.h"
#include "port/assets/asset_rows.h"

namespace {

constexpr s32 PAGE_TEXELS = 256;
/// Glyphs have a margin on each side, where their outline lies.
constexpr s32 MARGIN = 1;

/// Lays the glyphs side by side, from the top of the font's rows. Characters without a drawing show a
/// question mark.
template <s32 GLYPHS> consteval FontGlyphTable<GLYPHS> _measure(const FontArt& art) {
    FontGlyphTable<GLYPHS> table = {};
    const s32 height = art.rows + 2 * MARGIN;
    s32 u = 0;
    s32 v = 0;
    for (s32 i = 0; i < GLYPHS; i++) {
        const char character = static_cast<char>(FONT_FIRST_CODE + i);
        const s32 width = character == ' ' ? art.spaceWidth : fontArtFind(art, character).width;
        if (!width) {
            const bool isSmallLetter = character >= 'a' && character <= 'z';
            table.glyphs[i] = table.glyphs[(isSmallLetter ? character - 'a' + 'A' : '?') - FONT_FIRST_CODE];
            continue;
        }
        if (u + width + 2 * MARGIN > PAGE_TEXELS) {
            u = 0;
            v += height;
        }
        table.glyphs[i] = {.u = static_cast<u8>(u),
                           .v = static_cast<u8>(v),
                           .widthMinusOne = static_cast<u8>(width + 2 * MARGIN - 1),
                           .heightMinusOne = static_cast<u8>(height - 1),
                           .xOffset = -MARGIN,
                           .yOffset = static_cast<s8>(art.rowsBelowBaseline + MARGIN),
                           .advanceExtraX = 1};
        u += width + 2 * MARGIN;
    }
    return table;
}

/// A caption glyph is drawn one texel smaller than its cell, which is how far the pen moves.
consteval TextCaptionCells _captionCells() {
    constexpr FontGlyphTable<FONT_GLYPHS> font = _measure<FONT_GLYPHS>(FONT_ART_MEDIUM);
    TextCaptionCells table = {};
    for (s32 i = 0; i < TEXT_CAPTION_GLYPHS; i++) {
        const FontGlyph& glyph = font.glyphs[TEXT_CAPTION_CHARACTERS[i] - FONT_FIRST_CODE];
        table.cells[i] = {.u = static_cast<u8>(glyph.u + MARGIN),
                          .v = static_cast<u8>(glyph.v + MARGIN + FONT_MEDIUM_ROW),
                          .width = static_cast<u8>(glyph.widthMinusOne + 1 - MARGIN),
                          .height = static_cast<u8>(FONT_ART_MEDIUM.rows + 1)};
    }
    return table;
}

/// Semi-transparent primitives blend a colour with this bit; black shows only with it.
constexpr u16 BLENDED = 0x8000;
constexpr u16 BLACK = BLENDED;
constexpr u16 WHITE = BLENDED | 0x7FFF;
constexpr u16 DARK_GRAY = BLENDED | 0x3DEF;
constexpr u16 ORANGE = BLENDED | 0x0E9F;
constexpr u16 GREEN = BLENDED | 0x23EA;
constexpr u16 GRAY = BLENDED | 0x5294;

struct FontColors {
    u16 stroke, outline;
};

template <s32 PALETTES> consteval TextPalettes<PALETTES> _palettes(const FontColors (&colors)[PALETTES]) {
    TextPalettes<PALETTES> table = {};
    for (s32 i = 0; i < PALETTES; i++) {
        table.colors[i][FONT_TEXEL_STROKE] = colors[i].stroke;
        table.colors[i][FONT_TEXEL_OUTLINE] = colors[i].outline;
    }
    return table;
}

} // namespace

constinit FontGlyphTable<FONT_GLYPHS> _gFontGlyphsLarge = _measure<FONT_GLYPHS>(FONT_ART_LARGE);
constinit FontGlyphTable<FONT_GLYPHS> _gFontGlyphsMedium = _measure<FONT_GLYPHS>(FONT_ART_MEDIUM);
constinit FontGlyphTable<FONT_SMALL_GLYPHS> _gFontGlyphsSmall = _measure<FONT_SMALL_GLYPHS>(FONT_ART_SMALL);
constinit TextCaptionCells gTextCaptionGlyphCells = _captionCells();

constinit TextPalettes<4> _gTextFontPaletteWords =
    _palettes<4>({{WHITE, BLACK}, {ORANGE, BLACK}, {GREEN, BLACK}, {GRAY, BLACK}});
constinit TextPalettes<3> _gTextGlyphPaletteWords = _palettes<3>({
    {.stroke = WHITE, .outline = 0},
    {.stroke = 0, .outline = DARK_GRAY},
    {.stroke = 0, .outline = WHITE}, // subtracted
});

CY_ARRAY("ui/font/large_glyphs", _gFontGlyphsLarge);
CY_ARRAY("ui/font/medium_glyphs", _gFontGlyphsMedium);
CY_ARRAY("ui/font/small_glyphs", _gFontGlyphsSmall);
CY_ARRAY("text_clut0", _gTextFontPaletteWords);
CY_ARRAY("ui/font/glyph_palettes", _gTextGlyphPaletteWords);
CY_ARRAY("ui/caption_font/glyphs", gTextCaptionGlyphCells);
