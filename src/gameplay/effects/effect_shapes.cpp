// Points of the room on the screen, and the textured squares that effects put there.
#include "gameplay/effects/effect_shapes.h"

#include "main/frame/ordering_tables.h"
#include "main/models/angles.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace {

// An offset from the centre in pixels.
struct Corner {
    s32 x, y;
};

// Fills in all but the positions, and doesn't link the primitive: the caller does that.
POLY_FT4* _texturedQuad(const EffectCell& cell, const u8* rgb) {
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    SetSemiTrans(quad, 1);
    if (rgb) {
        quad->r0 = rgb[0];
        quad->g0 = rgb[1];
        quad->b0 = rgb[2];
    } else {
        // With shading off the texture's colours are drawn as they are; 128 is the neutral
        // brightness.
        SetShadeTex(quad, 1);
        quad->r0 = quad->g0 = quad->b0 = 128;
    }
    quad->tpage = cell.page;
    quad->clut = cell.clut;
    // The corners go left to right, then row by row. The span is last minus first: u 64 and span
    // 63 end at 127.
    quad->u0 = quad->u2 = cell.u;
    quad->v0 = quad->v1 = cell.v;
    quad->u1 = quad->u3 = static_cast<u8>(cell.u + cell.span);
    quad->v2 = quad->v3 = static_cast<u8>(cell.v + cell.span);
    return quad;
}

/// From the centre to the first two corners, y upwards; the others lie opposite.
POLY_FT4* _addSquare(const EffectPoint& centre, Corner first, Corner second, const EffectCell& cell,
                     const u8* rgb) {
    // Screen y grows downwards, hence the minus for offsets that point up. Corner 3 mirrors corner
    // 0 and corner 2 mirrors corner 1, so two offsets are enough.
    POLY_FT4* const quad = _texturedQuad(cell, rgb);
    quad->x0 = static_cast<s16>(centre.x + first.x);
    quad->y0 = static_cast<s16>(centre.y - first.y);
    quad->x1 = static_cast<s16>(centre.x + second.x);
    quad->y1 = static_cast<s16>(centre.y - second.y);
    quad->x2 = static_cast<s16>(centre.x - second.x);
    quad->y2 = static_cast<s16>(centre.y + second.y);
    quad->x3 = static_cast<s16>(centre.x - first.x);
    quad->y3 = static_cast<s16>(centre.y + first.y);
    // The console's corners have 11 bits: what reaches farther would come back from the other side, as shards
    // across the picture.
    constexpr s32 FARTHEST = 1023;
    const s32 wide = std::max(std::abs(first.x), std::abs(second.x)),
              high = std::max(std::abs(first.y), std::abs(second.y));
    // A centre at x 1000 that reaches 30 pixels comes to 1030 and isn't linked. The primitive is
    // still returned, so callers may write to it either way, but it won't be seen.
    if (std::abs(centre.x) + wide <= FARTHEST && std::abs(centre.y) + high <= FARTHEST) {
        addPrim(otEntryAtDepth(centre.depth), quad);
    }
    return quad;
}

} // namespace

bool effectProject(const MATRIX& frame, const SVECTOR* point, EffectPoint* out) {
    SetRotMatrix(&frame);
    SetTransMatrix(&frame);
    constexpr SVECTOR ORIGIN = {};
    DVECTOR place;
    s32 depthCue, flag;
    // The added 1 keeps a depth of 0 from reaching code that divides by it. `out` is filled even
    // when the result is false.
    out->depth = RotTransPers(point ? point : &ORIGIN, &place, &depthCue, &flag) + 1;
    out->x = place.vx;
    out->y = place.vy;
    // The top bit of the flag sums up the projection's errors, so a negative value means the point
    // is unusable.
    return flag >= 0;
}

POLY_FT4* effectAddSprite(const EffectPoint& centre, s32 halfDiagonal, s32 angle, const EffectCell& cell,
                          const u8* rgb) {
    // Half diagonal 40 at angle 0 gives (0, 40), straight up, and a quarter turn on (40, 0), to
    // the right.
    const auto corner = [&](s32 at) {
        return Corner{halfDiagonal * rsin(at) / 4096, halfDiagonal * rcos(at) / 4096};
    };
    return _addSquare(centre, corner(angle), corner(angle + QUARTER_TURN), cell, rgb);
}

void effectAddUprightSprite(const EffectPoint& centre, s32 halfSide, const EffectCell& cell, const u8* rgb) {
    // Top left and top right; the mirrored corners complete a square with sides of twice
    // `halfSide`.
    _addSquare(centre, {-halfSide, halfSide}, {halfSide, halfSide}, cell, rgb);
}

POLY_FT4* effectAddQuad(const MATRIX& frame, const SVECTOR (&corners)[4], const EffectCell& cell,
                        const u8* rgb) {
    SetRotMatrix(&frame);
    SetTransMatrix(&frame);
    DVECTOR places[4];
    s32 depthCue, flag;
    const s32 depth = RotAverage4(&corners[0], &corners[1], &corners[2], &corners[3], &places[0], &places[1],
                                  &places[2], &places[3], &depthCue, &flag);
    // Leaves before anything is allocated, so a rejected quad takes no primitive memory.
    if (flag < 0) {
        return nullptr;
    }
    POLY_FT4* const quad = _texturedQuad(cell, rgb);
    quad->x0 = places[0].vx;
    quad->y0 = places[0].vy;
    quad->x1 = places[1].vx;
    quad->y1 = places[1].vy;
    quad->x2 = places[2].vx;
    quad->y2 = places[2].vy;
    quad->x3 = places[3].vx;
    quad->y3 = places[3].vy;
    addPrim(otEntryAtDepth(depth + 1), quad);
    return quad;
}

void effectAddGroundSprite(const MATRIX& frame, s32 halfSide, const EffectCell& cell, const u8* rgb) {
    const s16 side = static_cast<s16>(halfSide);
    // The picture's top row lies towards +z. A half side of 100 covers -100 to 100 on both axes,
    // and must fit in 16 bits.
    const SVECTOR corners[4] = {
        {static_cast<s16>(-side), 0, side, 0},
        {side, 0, side, 0},
        {static_cast<s16>(-side), 0, static_cast<s16>(-side), 0},
        {side, 0, static_cast<s16>(-side), 0},
    };
    effectAddQuad(frame, corners, cell, rgb);
}
