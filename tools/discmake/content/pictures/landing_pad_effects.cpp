// The landing pad's page of effects: Ostrane's flames and smoke, embers, and the flares of what bursts there.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "gameplay/effects/effect_cells.h"

#include <array>
#include <cmath>

namespace {

constexpr u16 PAGE = 704;
constexpr struct {
    EffectStrip cells;
    EffectArt art;
} _gPaintings[] = {
    {{PAGE, 0, 0, 32, 40, 6, 6}, artFlame},    {{PAGE, 32, 40, 32, 32, 6, 6}, artEmber},
    {{PAGE, 0, 72, 40, 40, 6, 6}, artFlare},   {{PAGE, 0, 112, 32, 48, 8, 8}, artFlame},
    {{PAGE, 0, 160, 32, 48, 12, 8}, artFlame}, {{PAGE, 128, 208, 32, 32, 4, 4}, artSmoke},
};

/// Black, red, yellow, and white where it is hottest.
std::array<u16, 16> _fire(float heat) {
    // Entry 0 stays 0: the loop fills 1 to 15 only.
    std::array<u16, 16> colors = {};
    for (s32 level = 1; level != 16; level++) {
        const float light = static_cast<float>(level) / 15;
        const auto channel = [light](float later) { return static_cast<s32>(31 * std::pow(light, later)); };
        // Light is at most 1, so a greater exponent means a darker channel: red rises first, then
        // green, then blue. Heat lowers the exponents of green and blue, which makes the middle
        // levels paler. With a heat of 0.4, level 8 gives red 19, green 12 and blue 4 of 31; level
        // 15 is white at any heat.
        colors[static_cast<size_t>(level)] = static_cast<u16>(TRANSLUCENT | channel(3.6f - heat) << 10 |
                                                              channel(1.9f - heat) << 5 | channel(0.7f));
    }
    return colors;
}

void _addPictures(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 1, .folder = 1601, .file = 0};
    constexpr u16 FLAME = 0x4380, SMOKE = 0x4382, EMBER = 0x4383, FLARE = 0x4384, FIREBALL = 0x4385,
                  BURNING = 0x43C0;
    constexpr s32 FIREBALLS = 12, BURNING_CELLS = 20;
    TexelPage page;
    for (const auto& painting : _gPaintings) {
        paintCells(page, painting.cells, painting.art);
    }
    // The strips share one page, so it becomes a chunk only after the last of them is painted.
    discs.addChunk(FILE, page.chunk(PAGE, 0));
    const auto paint = [&](s32 palette, float heat) {
        discs.addChunk(FILE, clutChunk(static_cast<u16>(palette), _fire(heat)));
    };
    paint(FLAME, 0.4f);
    paint(SMOKE, 1.1f);
    paint(EMBER, 0.2f);
    paint(FLARE, 1.1f);
    // Each cell has its own: the fire flickers.
    for (s32 cell = 0; cell != FIREBALLS; cell++) {
        // Heats of 0.2, 0.4 and 0.6 in turn, from cell to cell.
        paint(FIREBALL + cell, 0.2f + 0.2f * static_cast<float>(cell % 3));
    }
    for (s32 cell = 0; cell != BURNING_CELLS; cell++) {
        // Here 0.1, 0.4 and 0.7: a wider flicker than the fireballs have.
        paint(BURNING + cell, 0.1f + 0.3f * static_cast<float>(cell % 3));
    }
}
// Nothing here calls _addPictures(): it is handed over through this constructor, so the constant
// is needed though no code reads it.
const DiscContent _gPictures(_addPictures);

} // namespace
