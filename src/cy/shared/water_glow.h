// The light of the water powers: it spreads from the heroine, then fades.
#pragma once

#include "gameplay/effects/effect.h"

struct GlowColor {
    u8 rgb[3];

    constexpr GlowColor divided(s32 by) const {
        return {{static_cast<u8>(rgb[0] / by), static_cast<u8>(rgb[1] / by), static_cast<u8>(rgb[2] / by)}};
    }
};

// --- How it grows. EffectWork::scale is its brightness, EffectWork::angle its radius.

struct GlowGrowth {
    s16 brightness; // the greatest
    s16 radiusStep, radiusLimit;
};
void beginGlow(EffectWork& work);
/// False once it is as wide as it may be.
bool spreadGlow(EffectWork& work, const GlowGrowth& growth);
/// False once it is dark.
bool fadeGlow(EffectWork& work, const GlowGrowth& growth);

// --- How it looks

struct WaterGlow {
    GlowColor color;
    GlowColor flicker; // fills it in every second frame
    s32 secondRing;    // so far outside the first one; 0 for none
};
void drawWaterGlow(const GfxCoord* frame, const EffectWork& work, const WaterGlow& glow);

/// A star before a round glow.
void drawGlowingSparkle(const GfxCoord* frame, s32 age, s32 size, s32 brightness);

/// Hangs the effect from her root, at the height of her chest.
void followHeroinesChest(Task* task);
