// Where the pictures of the reservoir's bursts lie, on the room's own page.
#pragma once

#include "gameplay/effects/effect_cells.h"

namespace reservoir {

constexpr EffectStrip BURST_CELLS = {704, 64, 64, 32, 32, 6, 6};
constexpr u16 BURST_PALETTE = 0x4393;

} // namespace reservoir
