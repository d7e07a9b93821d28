// Draws the beam with which golems aim: a red line in a faint ribbon, in pieces, so that things stand before
// and behind it.
#include "shared/creatures/golem/golem_beam.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/blend_mode.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace golem {

namespace {

// Cuts the way between two points into eight equal parts, projects the end of each and joins
// neighbouring ends on the screen. Each piece is two strips that fade out to the sides and a red
// line along the middle, all sorted at the piece's own mean depth. A piece is drawn only if both
// its ends could be projected.
constexpr s32 PIECES = 8; // the first one lies in the weapon
constexpr s32 NEAREST = 30;
constexpr s32 HALF_WIDTH = 2304; // at depth 1
constexpr u8 EDGE[3] = {}, GLOW[3] = {96, 10, 6};

EffectPoint _beside(const EffectPoint& point, s32 sine, s32 cosine, s32 side) {
    // The width shrinks with depth: 2304 / 256 gives 9 pixels, and beyond depth 2304 the quotient
    // is 0, so 1 pixel is kept.
    const s32 width = side * std::max(HALF_WIDTH / point.depth, 1);
    return {static_cast<s16>(point.x + (width * cosine >> 12)),
            static_cast<s16>(point.y - (width * sine >> 12)), point.depth};
}

void _drawPiece(const EffectPoint& from, const EffectPoint& to) {
    const s32 depth = (from.depth + to.depth) / 2;
    if (depth < NEAREST) {
        return;
    }
    // A full circle is 4096, so this takes off a quarter turn and the strips spread at right
    // angles to the line. For a level line sine is 4096 and cosine 0: its sides move only up and
    // down.
    const s32 angle = ratan2(to.y - from.y, to.x - from.x) - 1024;
    const s32 sine = -rsin(angle), cosine = rcos(angle);
    for (const s32 side : {-1, 1}) {
        effectAddGlowQuad({from, GLOW}, {to, GLOW}, {_beside(from, sine, cosine, side), EDGE},
                          {_beside(to, sine, cosine, side), EDGE}, depth);
    }
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    line->r0 = 255;
    line->g0 = line->b0 = 0;
    line->x0 = from.x, line->y0 = from.y;
    line->x1 = to.x, line->y1 = to.y;
    addPrim(otEntryAtDepth(depth), line);
    gpuSetPrimitiveBlendMode(line, BLEND_ADD, depth);
}

} // namespace

void golemDrawBeam(const MATRIX& frame, const VECTOR& from, const VECTOR& to) {
    EffectPoint last = {};
    bool isLastShown = false;
    // It starts at 1 with nothing shown before, so the first end only begins the next piece and at
    // most seven are drawn.
    for (s32 piece = 1; piece <= PIECES; piece++) {
        const SVECTOR at = shortVector(from.vx + (to.vx - from.vx) * piece / PIECES,
                                       from.vy + (to.vy - from.vy) * piece / PIECES,
                                       from.vz + (to.vz - from.vz) * piece / PIECES);
        EffectPoint point;
        const bool isShown = effectProject(frame, &at, &point);
        if (isLastShown && isShown) {
            _drawPiece(last, point);
        }
        // Kept even when it is hidden: one hidden end leaves out the pieces on both its sides.
        last = point;
        isLastShown = isShown;
    }
}

} // namespace golem
