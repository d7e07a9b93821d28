/*
 * Paints the cells of clouds and sparks onto two texel pages and adds the pages and their palettes
 * to one file of the disc. addDriftPictures() lets the caller paint the rest before the pages
 * become chunks. How a cloud changes its color lies in the palettes alone: each cell has one for
 * either kind, made from a mixed tint.
 */
#include "discmake/content/rooms/kit/views/drift_pictures.h"

#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "gameplay/effects/effect_cells.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr u16 FIRST_PAGE = 704, SECOND_PAGE = 768;
constexpr EffectStrip CLOUDS = {FIRST_PAGE, 0, 112, 48, 48, 12, 5},
                      SPARKS = {SECOND_PAGE, 0, 128, 48, 48, 10, 5};
// Clouds count up from these numbers, one palette per cell: more than 16 cells would run into the
// sparks' palette.
constexpr u16 CLOUD_PALETTES = 0x4380, OTHER_CLOUD_PALETTES = 0x43C0, SPARK_PALETTE = 0x43D0;

/// Round and soft to its edge: some fly right past the camera, as large as a head.
float _artMote(const ArtPoint& at) {
    const float size = 0.34f - 0.14f * at.time;
    const float inwards = std::max(1 - std::hypot(at.x, at.y) / size, 0.0f);
    return 1.2f * inwards * inwards;
}

// The first cell gets `fresh` and the last one `old` exactly. From 8 to 2 over 12 cells, cell 5
// has 8 - 30 / 11 = 6.
DriftTint _between(const DriftTint& fresh, const DriftTint& old, s32 cell) {
    const auto channel = [cell](s32 from, s32 to) { return from + (to - from) * cell / (CLOUDS.count - 1); };
    return {channel(fresh.red, old.red), channel(fresh.green, old.green), channel(fresh.blue, old.blue)};
}

} // namespace

std::array<u16, 16> tintedShades(const DriftTint& tint) {
    std::array<u16, 16> colors = {};
    // Entry 0 stays zero, which the GPU leaves out. A full share of 8 gives 15 * 2 = 30 of 31 at
    // most; a share above 8 could spill into the next channel's bits.
    for (s32 level = 1; level != 16; level++) {
        const auto channel = [level](s32 share) { return level * 2 * share / 8; };
        colors[static_cast<size_t>(level)] = static_cast<u16>(TRANSLUCENT | channel(tint.blue) << 10 |
                                                              channel(tint.green) << 5 | channel(tint.red));
    }
    return colors;
}

void addDriftPictures(DiscBuilder& discs, const DiscPlace& file, const DriftLook& look,
                      void (*paintRest)(TexelPage& first, TexelPage& second)) {
    TexelPage first, second;
    paintCells(first, CLOUDS, artPuff);
    paintCells(second, SPARKS, _artMote);
    if (paintRest) {
        paintRest(first, second);
    }
    discs.addChunk(file, first.chunk(FIRST_PAGE, 0));
    discs.addChunk(file, second.chunk(SECOND_PAGE, 0));
    const auto addPalette = [&](s32 palette, const DriftTint& tint) {
        discs.addChunk(file, clutChunk(static_cast<u16>(palette), tintedShades(tint)));
    };
    for (s32 cell = 0; cell != CLOUDS.count; cell++) {
        addPalette(CLOUD_PALETTES + cell, _between(look.fresh, look.old, cell));
        addPalette(OTHER_CLOUD_PALETTES + cell, _between(look.otherFresh, look.otherOld, cell));
    }
    addPalette(SPARK_PALETTE, look.sparks);
}
