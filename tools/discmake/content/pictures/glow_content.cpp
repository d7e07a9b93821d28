// The page of a room's own effects: the flares of lamps, a warm one, a white one and a cold one, and what
// water throws up.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "rooms/kit/water/water.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr u16 PAGE_X = 704, PALETTE_ROW = 270;
constexpr s32 FLARES = 3, SIDE = 40; // texels

/// A bright core, a halo and four short rays.
float _flare(float x, float y) {
    const float distance = std::hypot(x, y);
    const float core = std::exp(-14 * distance * distance), halo = 0.45f * std::exp(-3.2f * distance);
    const float rays = 0.5f * std::exp(-60 * x * x * y * y - 2.6f * distance - 24 * std::min(x * x, y * y));
    return (core + halo + rays) * std::clamp(1.25f * (1 - distance), 0.0f, 1.0f);
}

// --- Water

constexpr struct {
    WaterPicture picture;
    EffectArt art;
} _gWater[] = {
    {WATER_RIPPLE_PICTURE, artRipple}, {WATER_PICTURES.drop, artSplash}, {WATER_PICTURES.spray, artSpray}};

/// Their colours.
std::vector<Chunk> _paintWater(TexelPage& page) {
    std::vector<Chunk> palettes;
    for (const auto& [picture, art] : _gWater) {
        paintCells(page, picture.cells, art);
        std::array<u16, 16> colors = {};
        for (s32 level = 1; level != 16; level++) {
            colors[static_cast<size_t>(level)] =
                static_cast<u16>(TRANSLUCENT | level * 2 << 10 | level * 15 / 8 << 5 | level * 3 / 2);
        }
        palettes.push_back(clutChunk(picture.palette, colors));
    }
    return palettes;
}

// --- The page

void _addPage(DiscBuilder& discs) {
    TexelPage page;
    std::vector<Chunk> palettes = _paintWater(page);
    for (s32 v = 0; v != SIDE; v++) {
        for (s32 u = 0; u != SIDE; u++) {
            const auto place = [](s32 texel) { return (static_cast<float>(texel) + 0.5f) * 2 / SIDE - 1; };
            const u8 level = static_cast<u8>(std::clamp(15 * _flare(place(u), place(v)), 0.0f, 15.0f));
            for (s32 flare = 0; flare != FLARES; flare++) {
                page.set(flare * SIDE + u, v, level);
            }
        }
    }
    // What is left of each channel, of 8
    constexpr s32 TINTS[FLARES][3] = {{8, 6, 3}, {8, 8, 8}, {4, 7, 8}};
    std::array<u16, FLARES* 16> colors = {};
    for (s32 flare = 0; flare != FLARES; flare++) {
        for (s32 level = 1; level != 16; level++) {
            const auto bits = [&](s32 channel) { return level * 2 * TINTS[flare][channel] / 8; };
            colors[static_cast<size_t>(flare * 16 + level)] =
                static_cast<u16>(TRANSLUCENT | bits(2) << 10 | bits(1) << 5 | bits(0));
        }
    }
    palettes.push_back(paletteChunk(0, PALETTE_ROW, FLARES * 16, 1, colors));
    // Rooms may paint over parts of it in their own files, so each brings the whole page anew.
    std::vector<DiscPlace> files = {GAME_FILE};
    for (const RoomPlan& room : roomPlans()) {
        files.push_back({.archive = room.stage, .folder = room.area * 100 + 1, .file = 0});
    }
    const Chunk texels = page.chunk(PAGE_X, 0);
    for (const DiscPlace& file : files) {
        discs.addChunk(file, texels);
        for (const Chunk& palette : palettes) {
            discs.addChunk(file, palette);
        }
    }
}
const DiscContent _gPage(_addPage, ContentKind::SHARED_PAGES);

} // namespace
