// Fills the fields of a primitive that upright rectangles and single colours have alike.
#pragma once

#include "vantic/types.h"

/// As GetClut(), for constants.
constexpr u16 clutAt(s32 x, s32 y) {
    return static_cast<u16>(y << 6 | x / 16);
}

/// Red stands in the lowest byte.
template <typename Prim> void setPrimColor(Prim* prim, u32 color) {
    prim->r0 = static_cast<u8>(color);
    prim->g0 = static_cast<u8>(color >> 8);
    prim->b0 = static_cast<u8>(color >> 16);
}

template <typename Quad> void setPrimCorners(Quad* quad, s32 left, s32 top, s32 right, s32 bottom) {
    quad->x0 = quad->x2 = static_cast<s16>(left);
    quad->x1 = quad->x3 = static_cast<s16>(right);
    quad->y0 = quad->y1 = static_cast<s16>(top);
    quad->y2 = quad->y3 = static_cast<s16>(bottom);
}

template <typename Quad> void setPrimTexels(Quad* quad, s32 left, s32 top, s32 right, s32 bottom) {
    quad->u0 = quad->u2 = static_cast<u8>(left);
    quad->u1 = quad->u3 = static_cast<u8>(right);
    quad->v0 = quad->v1 = static_cast<u8>(top);
    quad->v2 = quad->v3 = static_cast<u8>(bottom);
}
