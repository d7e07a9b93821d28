// What the flying boss and its pieces are made of. Each colour has its own cell of a texture, which the game
// repaints: a solid of the boss has no others.
#pragma once

#include "discmake/content/figures/kit/materials.h"

namespace flying_boss {

constexpr u32 PALE = flesh(232, 214, 214), SHELL = chitin(84, 62, 118), EDGE = chitin(146, 118, 176),
              BELLY = hide(132, 78, 98), BONE = hide(222, 208, 178), BLADE = metal(176, 184, 204),
              HAIR = hair(206, 198, 214), SINEW = flesh(168, 50, 62), VEIL = cloth(104, 82, 146),
              DARK = color(40, 32, 54), GLOW = color(255, 170, 96);
constexpr u32 EYES = color(250, 150, 90), MOUTH = color(216, 176, 178); // pictures, each of one patch

} // namespace flying_boss
