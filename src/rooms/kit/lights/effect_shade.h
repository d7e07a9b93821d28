// One colour at any brightness.
#pragma once

#include "vantic/types.h"

/// How often each channel is halved.
struct EffectShade {
    u8 red, green, blue;
};
constexpr EffectShade SHADE_ORANGE = {0, 1, 2}, SHADE_BLUE = {2, 1, 0}, SHADE_ROSE = {0, 2, 1};

struct EffectColor {
    u8 rgb[3];

    /// A brightness of 256 wraps around to black.
    constexpr EffectColor(const EffectShade& shade, s32 brightness)
        : rgb{static_cast<u8>(brightness >> shade.red), static_cast<u8>(brightness >> shade.green),
              static_cast<u8>(brightness >> shade.blue)} {}
    constexpr EffectColor halved() const {
        EffectColor half = *this;
        for (u8& channel : half.rgb) {
            channel /= 2;
        }
        return half;
    }
};
