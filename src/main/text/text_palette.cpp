// The fonts' colours in video memory.
#include "main/text/text_fonts.h"

#include "vantic/libgpu.h"

void textUploadPalettes() {
    // A palette takes 16 texels of one row, so four need a width of 64 and three a width of 48.
    constexpr RECT FONT_PALETTES = {256, 243, 64, 1};
    constexpr RECT GLYPH_PALETTES = {976, 511, 48, 1};
    LoadImage(&FONT_PALETTES, &_gTextFontPaletteWords);
    LoadImage(&GLYPH_PALETTES, &_gTextGlyphPaletteWords);
}
