// Light made of quads that fade to black and add to what is behind them.
#pragma once

#include "gameplay/effects/effect_shapes.h"

struct GlowCorner {
    EffectPoint place;
    const u8* rgb = nullptr; // null is black
};
/// The corners as a POLY_G4 has them: b and c lie opposite each other.
void effectAddGlowQuad(const GlowCorner& a, const GlowCorner& b, const GlowCorner& c, const GlowCorner& d,
                       s32 depth);

/// The point so many pixels from the centre. Angle 0 is below the centre, a quarter turn to its right.
EffectPoint effectAround(const EffectPoint& centre, s32 radius, s32 angle);
/// Draws a part of a disc, bright in the middle, from `angle` on over twice `halfWidth`.
void effectAddGlowWedge(const EffectPoint& centre, s32 radius, s32 angle, s32 halfWidth, const u8* rgb);
/// Draws a thin ray through the centre, bright there, that ends so many pixels to each side of it.
void effectAddGlowRay(const EffectPoint& centre, s32 right, s32 down, const u8* rgb);
