// The gray stalker and the ivory one: they have the same bones, move alike, and show the picture behind them.
// Their clips stand in gray_stalker.cpp.
#pragma once

#include "discmake/content/figures/creatures/stalker_moves.h"

constexpr StalkerBuild LARGE_STALKER = {.skin = hide(206, 204, 210),
                                        .stripe = hide(150, 146, 156),
                                        .claw = chitin(226, 214, 190),
                                        .trunk = 1.2f,
                                        .arm = 700,
                                        .forearm = 1024,
                                        .blade = 680,
                                        .foldsBlades = false};

/// stalkerFigure() with few faces: each takes twice the memory where it shows what is behind it.
Figure largeStalkerFigure(const StalkerBuild& build);
