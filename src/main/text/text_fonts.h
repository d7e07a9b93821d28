// The three fonts, the caption font and their colours. All pictures lie in one 4-bit texture page.
#pragma once

#include "main/text/text_draw.h"
#include "vantic/types.h"

struct FontGlyph {
    u8 u, v; // v without the font's row offset
    u8 widthMinusOne, heightMinusOne;
    s8 xOffset, yOffset;
    s8 advanceExtraX, advanceY;
    u8 leftKerningClass, rightKerningClass;
    u8 field_A[2];
};
static_assert(sizeof(FontGlyph) == 12);

constexpr s32 FONT_FIRST_CODE = 32;
constexpr s32 FONT_GLYPHS = 224;
constexpr s32 FONT_SMALL_GLYPHS = 91;

template <s32 GLYPHS> struct FontGlyphTable { FontGlyph glyphs[GLYPHS]; };
extern FontGlyphTable<FONT_GLYPHS> _gFontGlyphsLarge;
extern FontGlyphTable<FONT_GLYPHS> _gFontGlyphsMedium;
extern FontGlyphTable<FONT_SMALL_GLYPHS> _gFontGlyphsSmall;

/// Texture rows in front of each font's glyphs.
constexpr u8 FONT_LARGE_ROW = 128;
constexpr u8 FONT_MEDIUM_ROW = 38;
constexpr u8 FONT_SMALL_ROW = 0;

constexpr s16 FONT_PAGE_X = 960;
constexpr s16 FONT_PAGE_Y = 256;

template <s32 PALETTES> struct TextPalettes { alignas(4) u16 colors[PALETTES][16]; };
extern TextPalettes<4> _gTextFontPaletteWords;  // for other users of the fonts
extern TextPalettes<3> _gTextGlyphPaletteWords; // fill, translucent outline, outline

// Colour numbers in our own glyph pictures.
constexpr u8 FONT_TEXEL_STROKE = 1;
constexpr u8 FONT_TEXEL_OUTLINE = 2;

/// What the cells of our own caption font show, in order. They use the medium font's pictures.
constexpr char TEXT_CAPTION_CHARACTERS[] =
    " ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789.,'!?-:";
static_assert(sizeof(TEXT_CAPTION_CHARACTERS) == TEXT_CAPTION_GLYPHS + 1);
