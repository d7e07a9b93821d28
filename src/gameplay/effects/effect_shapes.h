// Points of the room on the screen, and the textured squares that effects put there.
#pragma once

#include "main/models/coord.h"
#include "vantic/libgpu.h"

/// `depth` places a primitive in the ordering table. Sizes are divided by it.
struct EffectPoint {
    s16 x, y;
    s32 depth;
};

/// A point of a composed frame, or its origin. False when it can't be shown.
bool effectProject(const MATRIX& frame, const SVECTOR* point, EffectPoint* out);
inline bool effectProject(const GfxCoord* coord, EffectPoint* out) {
    return effectProject(coord->workm, nullptr, out);
}

/// A square picture in a texture page; the page's blend mode holds.
struct EffectCell {
    u16 page, clut;
    u8 u, v;
    u8 span; // texels from the first to the last
};

/// Draws a picture that faces the camera. A null `rgb` leaves the picture's own colours. With angle 0 a
/// corner points up. Gives the primitive, which is translucent.
POLY_FT4* effectAddSprite(const EffectPoint& centre, s32 halfDiagonal, s32 angle, const EffectCell& cell,
                          const u8* rgb);
void effectAddUprightSprite(const EffectPoint& centre, s32 halfSide, const EffectCell& cell, const u8* rgb);
/// Draws a picture between four points of a composed frame, left to right and row by row. Null when one of
/// them has no place on the screen.
POLY_FT4* effectAddQuad(const MATRIX& frame, const SVECTOR (&corners)[4], const EffectCell& cell,
                        const u8* rgb);
/// Draws a picture that lies in the x-z plane of a composed frame.
void effectAddGroundSprite(const MATRIX& frame, s32 halfSide, const EffectCell& cell, const u8* rgb);
