// The two pictures of the lost game, of which the death chooses one: glowing letters on black, and the button
// that ends it.
#include "discmake/content/content.h"
#include "discmake/content/pictures/letters.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace {

constexpr s32 WIDTH = 120, HEIGHT = 24, TEXELS_PER_WORD = 4;
constexpr s32 SCALE = 2, TOP = 1, BUTTON_TOP = 18;
constexpr u8 GLOW_COLORS = 4; // the letters' own follow, one a row of the font

using Texels = std::array<u8, static_cast<size_t>(WIDTH* HEIGHT)>;

u8* _texelAt(Texels& texels, s32 x, s32 y) {
    return x >= 0 && x < WIDTH && y >= 0 && y < HEIGHT ? &texels[static_cast<size_t>(y * WIDTH + x)]
                                                       : nullptr;
}

/// One pixel of the font, with the light that it throws around itself.
void _paintDot(Texels& texels, s32 left, s32 top, s32 row) {
    for (s32 y = -GLOW_COLORS; y != SCALE + GLOW_COLORS; y++) {
        for (s32 x = -GLOW_COLORS; x != SCALE + GLOW_COLORS; x++) {
            const s32 distance =
                std::max({-x, x - SCALE + 1, 0}) + std::max({-y, y - SCALE + 1, 0}); // 0 on the dot
            const s32 color = distance ? GLOW_COLORS + 1 - distance : GLOW_COLORS + 1 + row;
            if (u8* const texel = _texelAt(texels, left + x, top + y)) {
                *texel = static_cast<u8>(std::max<s32>(*texel, color));
            }
        }
    }
}

/// So that the text is in the middle.
s32 _leftOf(const FontArt& font, std::string_view text, s32 scale) {
    return (WIDTH - scale * (drawLetters(font, text, [](s32, s32) {}) - 1)) / 2;
}

Texels _paintLetters(std::string_view text, std::string_view button) {
    constexpr u8 BUTTON_COLOR = GLOW_COLORS + 6;
    Texels texels = {};
    const s32 left = _leftOf(FONT_ART_MEDIUM, text, SCALE), buttonLeft = _leftOf(FONT_ART_SMALL, button, 1);
    drawLetters(FONT_ART_MEDIUM, text,
                [&](s32 x, s32 y) { _paintDot(texels, left + x * SCALE, TOP + y * SCALE, y); });
    drawLetters(FONT_ART_SMALL, button, [&](s32 x, s32 y) {
        if (u8* const texel = _texelAt(texels, buttonLeft + x, BUTTON_TOP + y)) {
            *texel = BUTTON_COLOR;
        }
    });
    return texels;
}

/// The glow is a darker shade of the letters' light, which fades downwards.
std::array<u16, 16> _palette(s32 red, s32 green, s32 blue) {
    std::array<u16, 16> palette = {};
    for (s32 color = 1; color != 16; color++) {
        const s32 row = color - GLOW_COLORS - 1;
        const s32 light = row < 0 ? color * 2 : 31 - row * 2;
        const s32 white = std::max(0, 8 - row * 2) * (row >= 0);
        const auto level = [&](s32 part) { return std::min(31, part * light / 31 + white); };
        palette[static_cast<size_t>(color)] =
            static_cast<u16>(level(blue) << 10 | level(green) << 5 | level(red));
    }
    return palette;
}

void _addGameOver(DiscBuilder& discs) {
    constexpr u16 FIRST_FILE = 20901;
    const Texels texels = _paintLetters("GAME OVER", "START");
    std::array<u16, texels.size() / TEXELS_PER_WORD> words = {};
    for (size_t i = 0; i != texels.size(); i++) {
        words[i / TEXELS_PER_WORD] |= static_cast<u16>(texels[i] << i % TEXELS_PER_WORD * 4);
    }
    const std::array<u16, 16> palettes[] = {_palette(31, 5, 4), _palette(9, 14, 31)};
    for (u16 variant = 0; variant != 2; variant++) {
        const DiscPlace file = {.archive = 0, .file = static_cast<u16>(FIRST_FILE + variant)};
        discs.addChunk(file, paletteChunk(960, 0, WIDTH / TEXELS_PER_WORD, HEIGHT, words));
        discs.addChunk(file, paletteChunk(0, 255, 16, 1, palettes[variant]));
    }
}
const DiscContent _gGameOver(_addGameOver);

} // namespace
