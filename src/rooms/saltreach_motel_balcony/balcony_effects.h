// Where the pictures of the balcony's fire lie, on the room's two pages of effects.
#pragma once

#include "gameplay/effects/effect_cells.h"

namespace saltreach_motel_balcony {

constexpr EffectStrip DEBRIS_CELLS[3] = {
    {704, 0, 240, 16, 16, 8, 8}, {768, 0, 0, 32, 32, 8, 8}, {768, 0, 32, 32, 32, 8, 8}};
constexpr EffectStrip FLAME_CELLS = {704, 0, 40, 48, 48, 10, 5}, // a palette each, as the next but one
    SPARK_CELLS = {768, 0, 64, 40, 40, 6, 6}, PUFF_CELLS = {768, 0, 104, 48, 48, 12, 5};
constexpr u16 FLAME_PALETTE = 0x4384, DEBRIS_PALETTE = 0x43C0, SPARK_PALETTE = 0x43C3;

/// Light smoke, dust, and dark smoke; each cell has its own.
constexpr u16 puffPalette(s32 look, s32 cell) {
    constexpr u16 FIRST[3] = {0x43C4, 0x41C0, 0x4200};
    return static_cast<u16>(FIRST[look] + cell);
}

} // namespace saltreach_motel_balcony
