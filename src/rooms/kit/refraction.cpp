/*
 * Makes the picture waver by laying one-line strips of the frame buffer over it. For a row,
 * refractionDraw() finds the depth at which the view's ray meets the water's plane, and two added
 * waves choose the row to copy from. _drawStrip() then queues the strip at that depth, in two
 * halves where it crosses the middle of the screen.
 */
#include "rooms/kit/refraction.h"

#include "gameplay/models/coord.h"
#include "main/frame/display.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr s32 MIDDLE_ROW = 120, LAST_SOURCE = 239;

/// A vector of the view in the room, its y alone: down is positive.
s32 _downOf(const MATRIX& view, s32 x, s32 y, s32 z) {
    // The matrix's second column is the room's y axis as the view sees it, so this turns a vector
    // back without an inverse; 4096 stands for 1.
    return (view.m[0][1] * x + view.m[1][1] * y + view.m[2][1] * z) >> 12;
}

/// What is left of the screen's middle lies in another texture page than what is right of it.
void _drawStrip(s32 left, s32 right, s32 row, s32 source, s32 entry) {
    constexpr s32 TEXELS_15_BIT = 2, RIGHT_PAGE = 128, BUFFER_LINES = 16;
    const s32 buffer = gDisplayState.otBuffer;
    // Texture coordinates have eight bits, too few for a width of 320: the left half takes columns
    // 0 to 160 of page 0, the right half 32 to 192 of the page at 128.
    const s32 pageX = right > 0 ? RIGHT_PAGE : 0, texelsToX = DISPLAY_WIDTH / 2 - pageX;
    POLY_FT4* const strip = allocPrim<POLY_FT4>();
    SetPolyFT4(strip);
    SetShadeTex(strip, 1);
    strip->clut = 0;
    strip->tpage = GetTPage(TEXELS_15_BIT, 0, pageX, buffer * 256);
    strip->x0 = strip->x2 = static_cast<s16>(left);
    strip->x1 = strip->x3 = static_cast<s16>(right);
    strip->y0 = strip->y1 = static_cast<s16>(row - MIDDLE_ROW);
    strip->y2 = strip->y3 = static_cast<s16>(row - MIDDLE_ROW + 1);
    strip->u0 = strip->u2 = static_cast<u8>(left + texelsToX);
    strip->u1 = strip->u3 = static_cast<u8>(right + texelsToX);
    strip->v0 = strip->v1 = static_cast<u8>(source + BUFFER_LINES * buffer);
    // No source lies past 238, so with the 16 lines of buffer 1 this ends at 255 and still fits
    // the byte.
    strip->v2 = strip->v3 = static_cast<u8>(source + BUFFER_LINES * buffer + 1);
    addPrim(otEntry(entry), strip);
}

/// It begins gently, unless the water goes on above the screen.
s32 _offsetIn(const Refraction& water, s32 row, s32 wave) {
    constexpr s32 GENTLE_ROWS = 8;
    const s32 offset = ((wave + 8192) >> 9) * water.strength >> 12, rows = row - water.firstRow;
    // An offset of 32 becomes 2 in the first row and 8 in the fourth; from the eighth on it is
    // whole.
    return water.firstRow > 1 && rows < GENTLE_ROWS ? offset >> ((GENTLE_ROWS - rows) >> 1) : offset;
}

} // namespace

void refractionDraw(const Refraction& water, s16 phase) {
    constexpr s32 FURTHEST = 0x3FFF, ENTRIES = 1023;
    constexpr s32 SINE_STEP = 31, COSINE_STEP = 197, COSINE_LEAD = 308, NEAR = 768;
    const MATRIX& view = gGfxViewCoord.workm;
    const s32 distance = gDisplayState.screenDistance;
    // The view's translation, turned into the room, is the camera's place negated: the sum is how
    // far the water lies below the camera.
    const s32 height = water.planeY + _downOf(view, static_cast<s16>(view.t[0]), static_cast<s16>(view.t[1]),
                                              static_cast<s16>(view.t[2]));
    s32 sine = 2 * phase, cosine = phase;
    // The end is met by equality, so firstRow must not lie past rowEnd.
    for (s32 row = water.firstRow; row != water.rowEnd; row++) {
        const s32 down = _downOf(view, 0, row - MIDDLE_ROW, distance);
        const s32 depth = down > 0 ? height * distance / down >> 2 : FURTHEST;
        const s32 lower = row + 1 + _offsetIn(water, row, rsin(sine) + rcos(cosine + COSINE_LEAD));
        const s32 source =
            lower < LAST_SOURCE ? lower : 2 * LAST_SOURCE - 2 - lower; // upside down at the edge
        // Mirrored about row 238: 239 becomes 237, and 272, the lowest that full strength reaches,
        // becomes 204.
        const s32 own =
            static_cast<s32>(static_cast<u32>(depth) << gDisplayState.otDepthShift >> 4) & ENTRIES;
        const s32 entry = std::clamp(own + water.nearer, 0, ENTRIES);
        if (water.right > 0) {
            _drawStrip(std::max<s32>(water.left, 0), water.right, row, source, entry);
        }
        if (water.left < 0) {
            _drawStrip(water.left, std::min<s32>(water.right, 0), row, source, entry);
        }
        sine += SINE_STEP;
        // Past a depth of 768 the second wave runs faster from row to row: at 1168 it steps by
        // 297, not 197, which narrows the distant ripples.
        cosine += COSINE_STEP + (depth > NEAR ? (depth - NEAR) >> 2 : 0);
    }
}
