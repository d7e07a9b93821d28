// Where the pictures of dust lie that the sixth basement's nursery and growth room have.
#pragma once

#include "gameplay/effects/effect_cells.h"

namespace b6_dust {

constexpr EffectStrip PUFFS = {704, 0, 40, 48, 48, 10, 5}, SPARKS = {704, 0, 136, 32, 32, 8, 8};
constexpr u16 PALETTE_PUFF = 0x4384, PALETTE_SPARK = 0x4385;

} // namespace b6_dust
