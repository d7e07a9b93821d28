// Draws beams.
#include "shared/missiles/beam.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/blend_mode.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Projects nine points along the beam and draws the eight stretches between them, each as two glow
// quads and a bright line. drawBeam() keeps the last point and whether it projected, and
// _drawPiece() sorts each stretch by the depth of its further point along the beam.
constexpr s32 PIECES = 8;
constexpr s32 NEAREST = 30;

EffectPoint _beside(const EffectPoint& point, s32 sine, s32 cosine, s32 halfWidth) {
    // Shrinks with depth: a half width of 12 is 12 pixels at 768 and 6 at 1536.
    const s32 width = halfWidth * 768 / point.depth;
    return {static_cast<s16>(point.x + (width * cosine >> 12)),
            static_cast<s16>(point.y - (width * sine >> 12)), point.depth};
}

void _drawPiece(const EffectPoint& from, const EffectPoint& to, const BeamLook& look) {
    // Comes before _beside(), which divides by these depths.
    if (std::min(from.depth, to.depth) < NEAREST) {
        return;
    }
    // A quarter turn off the piece's direction on the screen, so the ribbon widens across it.
    const s32 angle = ratan2(to.y - from.y, to.x - from.x) - 1024;
    const s32 sine = -rsin(angle), cosine = rcos(angle);
    for (const s32 side : {-look.halfWidth, +look.halfWidth}) {
        effectAddGlowQuad({from, look.ribbon}, {to, look.ribbon}, {_beside(from, sine, cosine, side)},
                          {_beside(to, sine, cosine, side)}, to.depth);
    }
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    line->r0 = look.line[0], line->g0 = look.line[1], line->b0 = look.line[2];
    line->x0 = from.x, line->y0 = from.y;
    line->x1 = to.x, line->y1 = to.y;
    addPrim(otEntryAtDepth(to.depth), line);
    gpuSetPrimitiveBlendMode(line, BLEND_ADD, to.depth);
}

s16 _between(s16 from, s16 to, s32 piece) {
    // Multiplies before it divides, so piece 8 lands exactly on the end; from 0 to 100, piece 3
    // gives 37.
    return static_cast<s16>(from + (to - from) * piece / PIECES);
}

} // namespace

void drawBeam(const MATRIX& frame, const SVECTOR& from, const SVECTOR& to, const BeamLook& look) {
    EffectPoint last = {};
    bool isLastShown = false;
    for (s32 piece = 0; piece <= PIECES; piece++) {
        const SVECTOR at = {_between(from.vx, to.vx, piece), _between(from.vy, to.vy, piece),
                            _between(from.vz, to.vz, piece), 0};
        EffectPoint point;
        const bool isShown = effectProject(frame, &at, &point);
        // One point that fails to project drops the pieces on both sides of it, and drawing
        // resumes after the next two good points.
        if (isLastShown && isShown) {
            _drawPiece(last, point, look);
        }
        last = point;
        isLastShown = isShown;
    }
}
