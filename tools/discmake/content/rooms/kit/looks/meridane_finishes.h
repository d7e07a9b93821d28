// What the tower is made of: dark marble, walnut and brass.
#pragma once

#include "discmake/content/pictures/finish.h"

// Entries name their fields in the order in which Finish declares them, as C++20 demands, and what
// they leave out keeps the defaults of Finish. The names lie in the global namespace, so a file
// that includes them can't declare another BRASS there.
constexpr Finish BRASS = {.color = color(176, 136, 70), .gloss = 0.35f};
constexpr Finish WALNUT = {.pattern = Pattern::PANELS,
                           .color = color(104, 62, 38),
                           .other = color(182, 144, 80),
                           .size = 900,
                           .gloss = 0.1f};
constexpr Finish DARK_WOOD = {.color = color(70, 42, 28), .gloss = 0.15f};
constexpr Finish CREAM = {.color = color(196, 182, 154)};
constexpr Finish GREEN_MARBLE = {.pattern = Pattern::MARBLE,
                                 .color = color(44, 74, 62),
                                 .other = color(150, 176, 156),
                                 .size = 1100,
                                 .gloss = 0.3f};
// The light colour comes first here and the dark one second, the other way round from
// GREEN_MARBLE.
constexpr Finish WHITE_MARBLE = {.pattern = Pattern::MARBLE,
                                 .color = color(206, 200, 188),
                                 .other = color(112, 108, 104),
                                 .size = 1300,
                                 .gloss = 0.2f};
constexpr Finish CHEQUERED = {.pattern = Pattern::CHEQUER,
                              .color = color(190, 182, 164),
                              .other = color(38, 44, 44),
                              .size = 550,
                              .gloss = 0.42f};
/// Steel slats: the car park has a shutter of them, and so are the doors that the security room opens.
constexpr Finish ROLLING_SHUTTER = {
    .pattern = Pattern::GRATING, .color = color(120, 126, 130), .other = color(70, 74, 78), .size = 260};
constexpr Finish SHUTTER_FRAME = {.color = color(66, 72, 80), .gloss = 0.3f};
// Only the pattern is given: both colours, size and gloss are the defaults of Finish.
constexpr Finish NIGHT_PANE = {.pattern = Pattern::CITY};
constexpr Finish FOLIAGE = {
    .pattern = Pattern::LEAVES, .color = color(74, 112, 48), .other = color(14, 28, 14), .size = 300};
// A finish for surfaces, while mine::LAMPLIGHT is a plain colour that goes to addLight.
constexpr Finish LAMPLIGHT = {.pattern = Pattern::GLOW, .color = color(255, 214, 150)};
