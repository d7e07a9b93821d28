// Geometry types that the console, the models and the game share. 4096 is 1.0 and a full turn.
#pragma once

#include "vantic/types.h"

struct MATRIX {
    s16 m[3][3];
    s32 t[3];
};
static_assert(sizeof(MATRIX) == 32);

struct VECTOR {
    s32 vx, vy, vz;
    s32 pad;
};
static_assert(sizeof(VECTOR) == 16);

struct SVECTOR {
    s16 vx, vy, vz;
    s16 pad;
};
static_assert(sizeof(SVECTOR) == 8);
/// A vector of these numbers, cut to 16 bits. Draw random ones in braces instead: arguments have no order.
constexpr SVECTOR shortVector(s32 x, s32 y, s32 z) {
    return {static_cast<s16>(x), static_cast<s16>(y), static_cast<s16>(z), 0};
}

struct CVECTOR {
    u8 r, g, b, cd;
};
static_assert(sizeof(CVECTOR) == 4);

struct DVECTOR {
    s16 vx, vy;
};
static_assert(sizeof(DVECTOR) == 4);
