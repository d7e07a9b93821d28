// Where the pictures of all effects lie: cells in three pages of video memory, and palettes beside them.
#pragma once

#include "gameplay/effects/effect_shapes.h"
#include "main/frame/blend_mode.h"

/// Cells of the same size, side by side and then row by row. They play as an animation or are variants.
struct EffectStrip {
    u16 page; // its x in video memory
    u8 u, v, width, height, count, columns;
};

// clang-format off
constexpr EffectStrip EFFECT_CELLS_WISP        = {512,   0,  24, 32, 32,  8, 8}; // smoke
constexpr EffectStrip EFFECT_CELLS_EXPLOSION   = {512,   0,  56, 40, 40,  8, 4};
constexpr EffectStrip EFFECT_CELLS_GROUND_GLOW = {512, 192,  56, 32, 32,  2, 2};
constexpr EffectStrip EFFECT_CELLS_SPARK       = {512,   0, 136, 24, 24,  8, 8};
constexpr EffectStrip EFFECT_CELLS_EMBER       = {512,   0, 160, 24, 24,  8, 8};
constexpr EffectStrip EFFECT_CELLS_BLOT        = {512, 192, 152, 56, 56,  1, 1}; // darkens the ground
constexpr EffectStrip EFFECT_CELLS_CHIP        = {512,   0, 184, 24, 24,  8, 8}; // a splinter that spins
constexpr EffectStrip EFFECT_CELLS_BOLT        = {512,   0, 208, 128, 24, 4, 2};

constexpr EffectStrip EFFECT_CELLS_FLAME_BALL  = {576,   0,   0, 40, 40, 12, 6}; // a palette each
constexpr EffectStrip EFFECT_CELLS_MOTE        = {576,   0,  80, 40, 40,  6, 6};
constexpr EffectStrip EFFECT_CELLS_SPLASH      = {576,   0, 120, 32, 32,  8, 8}; // drops that fly apart
constexpr EffectStrip EFFECT_CELLS_SMALL_FLAME = {576,   0, 152, 32, 32,  6, 6};
constexpr EffectStrip EFFECT_CELLS_STAIN       = {576, 128, 184, 16, 16,  8, 8};
constexpr EffectStrip EFFECT_CELLS_GLOW        = {576,  56, 200, 56, 56,  1, 1};
constexpr EffectStrip EFFECT_CELLS_FLARE       = {576, 112, 200, 56, 56,  2, 2};
constexpr EffectStrip EFFECT_CELLS_WATER       = {576, 224, 200, 32, 32,  1, 1};

constexpr EffectStrip EFFECT_CELLS_SPARKLE     = {640,   0,   0, 24, 24,  8, 8}; // four stars, four round ones
constexpr EffectStrip EFFECT_CELLS_PUFF        = {640,   0,  24, 32, 32,  8, 8};
constexpr EffectStrip EFFECT_CELLS_CLOUD       = {640,   0,  56, 40, 40,  6, 6}; // with bolts in it
constexpr EffectStrip EFFECT_CELLS_JET         = {640,   0,  96, 40, 40,  6, 6}; // wall of a ring, bright below
constexpr EffectStrip EFFECT_CELLS_LARGE_FLAME = {640,   0, 136, 40, 40, 12, 6}; // a palette each
constexpr EffectStrip EFFECT_CELLS_POOL        = {640,   0, 216, 40, 40,  6, 6}; // liquid on the ground
// clang-format on

/// Palettes as primitives name them. Those of the powers go by number.
enum EffectPalette : u16 {
    EFFECT_PALETTE_GREY = 0x4240,
    EFFECT_PALETTE_FIRE = 0x4241,
    EFFECT_PALETTE_FLESH = 0x4242,
    EFFECT_PALETTE_FLAME_BALL = 0x4247, // and 11 more
    EFFECT_PALETTE_SMOKE = 0x4253,
    EFFECT_PALETTE_JET = 0x4282,
    EFFECT_PALETTE_FLARE = 0x428B, // the shadows' and ground glows', too
    EFFECT_PALETTE_FLARE_HOT = 0x428C,
    EFFECT_PALETTE_CHIP = 0x428E,
    EFFECT_PALETTE_SHARD = 0x4293,
    EFFECT_PALETTE_BOLT = 0x42C8,
    EFFECT_PALETTE_CLOUD_SPARK = 0x42C9,
};

constexpr EffectCell effectCell(const EffectStrip& strip, s32 frame, u16 palette, BlendMode blend) {
    return {
        .page = static_cast<u16>(strip.page >> 6 | blend << 5),
        .clut = palette,
        .u = static_cast<u8>(strip.u + frame % strip.columns * strip.width),
        .v = static_cast<u8>(strip.v + frame / strip.columns * strip.height),
        .span = static_cast<u8>(strip.width - 1),
    };
}
