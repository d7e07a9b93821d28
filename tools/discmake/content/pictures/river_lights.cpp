/*
 * Draws six steps of a twinkle, a flare and three lamp glows into one patch, and adds it to the
 * room's file together with five palettes of 16 colors that tint them.
 */
#include "discmake/content/pictures/river_lights.h"
#include "discmake/content/pictures/texel_page.h"

#include "discmake/content/pictures/effect_patch.h"

#include <array>

void addRiverLights(DiscBuilder& discs, const DiscPlace& file) {
    EffectPatch patch(160, 56);
    for (s32 cell = 0; cell != 6; cell++) {
        patch.paint(16 * cell, 0, 16, cell, artSparkle);
    }
    patch.paint(0, 16, 40, 0, artFlare);
    for (s32 lamp = 0; lamp != 3; lamp++) {
        patch.paint(40 + 40 * lamp, 16, 40, 0, artGlow);
    }
    discs.addChunk(file, patch.chunk(704, 0));

    // What is left of each channel, of 8: the twinkle, the flare, the three lamps
    constexpr s32 TINTS[5][3] = {{8, 8, 8}, {8, 7, 5}, {8, 5, 2}, {8, 7, 5}, {5, 7, 8}};
    std::array<u16, 5 * 16> colors = {};
    for (size_t i = 0; i != colors.size(); i++) {
        const s32 level = static_cast<s32>(i % 16) * 2;
        // A palette's last color has level 30: the tints 8, 5 and 2 make it 30, 18 and 7. Its
        // first stays 0.
        const auto bits = [&](s32 channel) { return level * TINTS[i / 16][channel] / 8; };
        colors[i] = static_cast<u16>(level ? TRANSLUCENT | bits(2) << 10 | bits(1) << 5 | bits(0) : 0);
    }
    discs.addChunk(file, paletteChunk(0, 270, 5 * 16, 1, colors));
}
