// The toilet behind the saloon, what it has by day and by night.
#pragma once

#include "gameplay/effects/effect_cells.h"

namespace toilet {

/// On the room's page of effects: what sprays.
constexpr EffectStrip PUFF_CELLS = {704, 0, 64, 32, 32, 6, 6};
constexpr u16 PUFF_PALETTE = 0x43C0;

/// The tap.
s32 cue(s32 number);

/// By day, once: the woman in the stall.
void startAmbush();

} // namespace toilet
