/*
 * Draws the menus' arrows, words and portrait into a texel page as palette numbers, and puts the
 * palettes that give those numbers their colours on the disc. menuPaintArt and menuAddArtPalettes
 * do these two halves apart; they share INK, the WORD_ numbers and _reducePortrait, so a number
 * changed for one must still fit the other. Arrows and words use palettes of 16 colours, while the
 * portrait is modelled as a relief, reduced to at most 256 colours and stored with two texels to a
 * pixel.
 */
#include "discmake/content/pictures/menu_art.h"

#include "discmake/content/content.h"
#include "discmake/content/figures/kit/shapes.h"
#include "discmake/content/pictures/letters.h"
#include "discmake/content/pictures/palette_color.h"
#include "discmake/content/pictures/relief.h"
#include "discmake/content/pictures/texel_page.h"

#include <algorithm>
#include <array>
#include <map>
#include <string_view>

namespace {

constexpr u8 INK = 15;
// Stands in the order of the characters ".#": a dot gives 0, whose entry the arrows' palette
// leaves at 0, and a # gives INK.
constexpr u8 INKS[] = {0, INK};

// --- More, less, as much

constexpr s32 ARROW_SIZE = 8;
struct Arrow {
    s32 u;
    std::string_view rows[ARROW_SIZE];
};
constexpr s32 ARROW_V = 96;
constexpr Arrow _gArrows[] = {
    {48, {"...##...", "..####..", ".######.", "########", "..####..", "..####..", "..####..", "........"}},
    {160, {"........", "..####..", "..####..", "..####..", "########", ".######.", "..####..", "...##..."}},
    {120, {"........", "........", "########", "########", "........", "########", "########", "........"}},
};

void _paintArrows(TexelPage& page) {
    for (const Arrow& arrow : _gArrows) {
        page.draw(arrow.u, ARROW_V, arrow.rows, ".#", INKS);
    }
}

// --- Words

/// Fire and earth, and wind and water, share a palette: each has a colour of its own in it.
enum WordColor : u8 { WORD_FIRE = 1, WORD_EARTH = 2, WORD_WIND = 1, WORD_WATER = 2 };

struct Word {
    s32 u, v;
    std::string_view text;
    u8 color;
    s32 gap = 1;
};
constexpr Word _gWords[] = {
    {56, 96, "KESRA", INK, 4},     {16, 88, "FIRE", WORD_FIRE},    {40, 88, "WIND", WORD_WIND},
    {72, 88, "WATER", WORD_WATER}, {120, 80, "EARTH", WORD_EARTH},
};

void _paintWord(TexelPage& page, const Word& word) {
    // Row 0 of the letters lies one below `v`, so that of "FIRE" at v 88 falls on 89.
    const auto dot = [&](s32 x, s32 y) { page.set(word.u + x, word.v + 1 + y, word.color); };
    drawLetters(FONT_ART_SMALL, word.text, dot, word.gap);
}

// --- The heroine, in 256 colours

constexpr s32 PORTRAIT_WIDTH = 49, PORTRAIT_HEIGHT = 62, PORTRAIT_V = 128;

Relief _portrait() {
    constexpr u32 SKIN = color(238, 194, 164), HAIR = color(230, 194, 104), JACKET = color(168, 42, 44),
                  SHIRT = color(226, 222, 212), EYE = color(52, 96, 140), BROW = color(160, 122, 66),
                  LIPS = color(206, 104, 94), SHADOW = color(212, 160, 132), WHITE = color(240, 238, 232);
    constexpr ReliefForm OVAL = ReliefForm::OVAL;
    Relief relief(PORTRAIT_WIDTH, PORTRAIT_HEIGHT, color(44, 66, 66));
    const auto flat = [&relief](float x, float y, float wide, float high, u32 tint, float turn = 0) {
        relief.add({.form = OVAL,
                    .x = x,
                    .y = y,
                    .wide = wide,
                    .high = high,
                    .color = tint,
                    .thick = 0.15f,
                    .turn = turn,
                    .gloss = 0});
    };
    // Hair behind her neck, shoulders, an open collar
    relief.add({.y = -1, .wide = 16, .high = 20, .color = HAIR, .thick = 5, .corner = 14, .gloss = 0.1f});
    relief.add({.y = 33, .wide = 23, .high = 12, .color = JACKET, .thick = 7, .corner = 11, .gloss = 0.1f});
    relief.add({.y = 26, .wide = 8, .high = 8, .color = SHIRT, .thick = 1, .taper = 0.2f, .gloss = 0});
    relief.add({.y = 17, .wide = 5, .high = 7, .color = SHADOW, .thick = 2, .gloss = 0});
    // Her face
    relief.add({.form = OVAL, .y = -1, .wide = 12, .high = 15, .color = SKIN, .thick = 5, .gloss = 0});
    // Runs once for either half of the face. `side` turns the sign of x and of the tilt alike,
    // which keeps the halves mirror images; the iris is added after the white on which it lies.
    for (const float side : {-1.0f, 1.0f}) {
        flat(5 * side, -2, 2.7f, 1.7f, WHITE);
        flat(5 * side, -2, 1.4f, 1.7f, EYE);
        flat(5 * side, -3.6f, 3.1f, 0.6f, BROW, 4 * side);
        flat(5.2f * side, -6, 3.4f, 0.7f, BROW, 7 * side);
    }
    flat(0.8f, 2.4f, 0.8f, 2.2f, SHADOW);
    flat(0, 7.6f, 3.2f, 1.2f, LIPS);
    // Hair before it, parted on her left
    for (const float side : {-1.0f, 1.0f}) {
        relief.add({.x = 13.5f * side,
                    .y = 2,
                    .wide = 3.5f,
                    .high = 16,
                    .color = HAIR,
                    .thick = 2,
                    .turn = -3 * side,
                    .corner = 3,
                    .gloss = 0.1f});
    }
    relief.add({.form = OVAL,
                .x = -5,
                .y = -14,
                .wide = 12,
                .high = 6,
                .color = HAIR,
                .thick = 2,
                .turn = -22,
                .gloss = 0.1f});
    relief.add({.form = OVAL,
                .x = 9,
                .y = -13,
                .wide = 8,
                .high = 5,
                .color = HAIR,
                .thick = 2,
                .turn = 38,
                .gloss = 0.1f});
    return relief;
}

/// Colours by number; each pixel is one of them.
struct Portrait {
    std::array<u16, 256> colors = {};
    std::vector<u8> pixels;
};
// Both the pixels and the palette come from here, in separate calls. They fit together because
// numbers are given in the order in which colours first appear, so the same portrait gets the same
// numbers each time.
Portrait _reducePortrait() {
    constexpr u16 FINE = 0x7BDE; // of each channel's five bits the upper four count
    Portrait portrait;
    std::map<u16, u8> numbers;
    for (const u16 color : _portrait().paint()) {
        // The size is taken before the insertion, so the first colour becomes 0 and the second 1.
        // From the 256th different key on, the number stays 255, which keeps it within a byte and
        // within `colors`.
        const auto [row, isNew] =
            numbers.try_emplace(color & FINE, static_cast<u8>(std::min<size_t>(numbers.size(), 255)));
        // The first colour under a key enters the palette unmasked, and later ones that differ
        // from it just in the lowest bits take it over: 0x0421 after 0x0000 also has key 0 and
        // gets the same number. At 255, a further new key replaces the colour that is there.
        portrait.colors[row->second] = isNew ? color : portrait.colors[row->second];
        portrait.pixels.push_back(row->second);
    }
    return portrait;
}

void _paintPortrait(TexelPage& page) {
    const Portrait portrait = _reducePortrait();
    for (s32 y = 0; y != PORTRAIT_HEIGHT; y++) {
        for (s32 x = 0; x != PORTRAIT_WIDTH; x++) {
            const u8 number = portrait.pixels[static_cast<size_t>(y * PORTRAIT_WIDTH + x)];
            // Two of the page's texels make one with 256 colours.
            page.set(2 * x, PORTRAIT_V + y, number & 15);
            // The console reads the left texel as the low half of the byte: number 0xA7 becomes 7
            // at 2x and 10 at 2x + 1. The portrait thus takes 98 texels by 62 rows.
            page.set(2 * x + 1, PORTRAIT_V + y, number >> 4);
        }
    }
}

} // namespace

void menuPaintArt(TexelPage& page) {
    _paintArrows(page);
    for (const Word& word : _gWords) {
        _paintWord(page, word);
    }
    _paintPortrait(page);
}

void menuAddArtPalettes(DiscBuilder& discs) {
    // Entries that aren't set below stay 0, a colour that the PlayStation leaves undrawn in
    // textures, so the background shows around the letters and arrows.
    std::array<u16, 16> arrows = {}, fireAndEarth = {}, windAndWater = {};
    arrows[INK] = paletteColor(255, 255, 255);
    fireAndEarth[WORD_FIRE] = paletteColor(255, 150, 90),
    fireAndEarth[WORD_EARTH] = paletteColor(170, 236, 110);
    windAndWater[WORD_WIND] = paletteColor(212, 170, 255),
    windAndWater[WORD_WATER] = paletteColor(120, 204, 255);
    discs.addChunk(TITLE_FILE, paletteChunk(144, 240, 16, 1, arrows));
    discs.addChunk(TITLE_FILE, paletteChunk(80, 242, 16, 1, fireAndEarth));
    discs.addChunk(TITLE_FILE, paletteChunk(96, 242, 16, 1, windAndWater));
    // Reduces the portrait a second time; were it to differ from what _paintPortrait saw, the
    // stored numbers would pick wrong colours.
    discs.addChunk(TITLE_FILE, paletteChunk(0, 241, 256, 1, _reducePortrait().colors));
}
