// What spriteDriftRun() shows: clouds and sparks, on the room's two pages of effects. A room whose code has
// such an effect brings them with its first file:
//
//     void _addPages(DiscBuilder& discs) {
//         addDriftPictures(discs, {.archive = 4, .folder = 2301});
//     }
//     const DiscContent _gPages(_addPages);
#pragma once

#include "discmake/content/content.h"
#include "discmake/content/pictures/texel_page.h"

#include <array>

/// What is left of each channel, of 8.
struct DriftTint {
    s32 red, green, blue;
};
/// Sixteen shades of it, for what is added to the picture.
std::array<u16, 16> tintedShades(const DriftTint& tint);

/// Clouds come in two kinds, and each changes its tint while it thins out.
struct DriftLook {
    DriftTint fresh = {8, 7, 4}, old = {8, 2, 2};
    DriftTint otherFresh = {4, 6, 8}, otherOld = {2, 4, 8};
    DriftTint sparks = {2, 3, 4};
};

/// `paintRest` gets both pages, at x 704 and 768, for what else the room shows: the first one's rows from 112
/// on and the second one's from 128 to 223 are taken.
void addDriftPictures(DiscBuilder& discs, const DiscPlace& file, const DriftLook& look = {},
                      void (*paintRest)(TexelPage& first, TexelPage& second) = nullptr);
