// One picture of a menu's icon in several colours: a palette for each, from dark to bright.
#pragma once

#include "discmake/content/content.h"

#include <array>
#include <span>

struct IconPalette {
    u16 clut;
    s32 red, green, blue;
};

/// `shade` gives a palette's colour at a level from 1 to 15.
inline void addIconPalettes(DiscBuilder& discs, std::span<const IconPalette> palettes,
                            u16 (*shade)(const IconPalette& palette, s32 level)) {
    for (const IconPalette& palette : palettes) {
        std::array<u16, 16> colors = {};
        for (s32 i = 1; i != 16; i++) {
            colors[static_cast<size_t>(i)] = shade(palette, i);
        }
        discs.addChunk(TITLE_FILE, clutChunk(palette.clut, colors));
    }
}
