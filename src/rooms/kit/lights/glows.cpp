/*
 * Projects points of a room and lays translucent shapes over the picture there. glowDraw() uses a
 * row's shape as the index into _gKinds, has _project() place the kind's one or two points, and
 * hands them to the kind's drawing function with a colour worked out from the row. Colours change
 * with the shared frame counter alone, so rows with the same settings flicker and pulse in step.
 * glowDrawDisc() and glowDrawPrism() take no row, and the glowAdd functions expect points that are
 * already projected.
 */
#include "rooms/kit/lights/glows.h"

#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Sizes on the screen at depth 1, for each unit of a glow's scale
constexpr s32 GLOW_RADIUS_SCALE = 64;
constexpr s32 GLOW_INNER_RADIUS_SCALE = 8;
constexpr s32 DIAMOND_RADIUS_SCALE = 32;

constexpr s32 GLOW_MIN_DEPTH = 17;
constexpr s32 GLOW_NEAR_DEPTH_CLAMP = 16;

// --- Colours

struct GlowColor {
    u8 rgb[3];
};

/// Each other frame is a little brighter.
s32 _flicker(const GlowRow& glow, s32 usual) {
    const s32 step = glow.flicker ? glow.flicker : usual;
    return gDisplayState.animFrame & 1 ? step : 0;
}

GlowColor _grey(const GlowRow& glow) {
    constexpr s32 LEVEL = 32, FLICKER = 16;
    // Level 96 with flicker 12 alternates between 96 and 108. The sum is cut to a byte, so the two
    // together must stay below 256.
    const u8 level = static_cast<u8>((glow.level ? glow.level : LEVEL) + _flicker(glow, FLICKER));
    return {{level, level, level}};
}

GlowColor _factors(const GlowRow& glow, s32 color) {
    // 0x210 gives 64, 32, 0 and in odd frames, with a unit of 40, 80, 40, 0. Red is not masked as
    // the others are, so its digit has to be in range already.
    const s32 unit = 32 + _flicker(glow, 8);
    return {{static_cast<u8>((color >> 8) * unit), static_cast<u8>((color >> 4 & 3) * unit),
             static_cast<u8>((color & 3) * unit)}};
}
GlowColor _factors(const GlowRow& glow) {
    return _factors(glow, glow.color);
}
template <s32 color> GlowColor _fixedFactors(const GlowRow& glow) {
    return _factors(glow, color);
}

constexpr u16 RED = 0xF00, CYAN = 0x0FF;

/// `color` at a brightness up to 255.
template <u16 usual> GlowColor _lit(const GlowRow& glow, s32 brightness) {
    const u16 color = glow.color ? glow.color : usual;
    const auto channel = [=](s32 shift) { return static_cast<u8>((color >> shift & 15) * brightness / 15); };
    return {{channel(8), channel(4), channel(0)}};
}

/// From 0 to 240 and back.
template <u16 usual> GlowColor _pulse(const GlowRow& glow) {
    // rsin() goes to 4096 either way, and 4096 / 34 is 120. A pulse of 64 peaks at 240 in frame
    // 16; a pulse of 0 rests at 120.
    constexpr s32 BASE = 120, DIVISOR = 34;
    return _lit<usual>(glow, rsin(glow.pulse * static_cast<s32>(gDisplayState.animFrame)) / DIVISOR + BASE);
}

/// From 0 to 128 and back.
GlowColor _beacon(const GlowRow& glow) {
    // 4 times frame 32 is phase 128, the peak; 3 times frame 85 is phase 255, which gives 1.
    const s32 phase = glow.pulse * static_cast<s32>(gDisplayState.animFrame) & 255;
    return _lit<RED>(glow, phase < 128 ? phase : 256 - phase);
}
/// From 0 to 254 and back.
GlowColor _signal(const GlowRow& glow) {
    const s32 phase = glow.pulse * static_cast<s32>(gDisplayState.animFrame) & 255;
    // Mirrored at 255, not 256, so that phases 127 and 128 both give 254; a doubled 128 would wrap
    // to 0.
    return _lit<RED>(glow, 2 * (phase < 128 ? phase : 255 - phase));
}

/// Swells and fades when it has a pulse. Else its brightest channels wrap around and flicker between full and
/// dark.
template <s32 flicker> GlowColor _steps(const GlowRow& glow) {
    if (glow.pulse) {
        return _pulse<0>(glow);
    }
    const auto channel = [&](s32 shift) {
        // The flicker is added to channels of digit 0 too. A digit of 15 gives 240, then 248 with
        // a flicker of 8, but 272 with 32, which wraps to 16.
        return static_cast<u8>((glow.color >> shift & 15) * 16 + _flicker(glow, flicker));
    };
    return {{channel(8), channel(4), channel(0)}};
}

// --- Shapes

void _drawFlare(const GlowRow& glow, const EffectPoint* at, const u8* rgb) {
    constexpr EffectStrip FLARES = {704, 0, 0, 40, 40, 3, 3};
    constexpr u16 PALETTE = 0x4380;
    const EffectCell cell =
        glow.cell ? *glow.cell : effectCell(FLARES, glow.texture, PALETTE | glow.texture, BLEND_ADD);
    effectAddUprightSprite(*at, glow.scale * cell.span / at->depth, cell, rgb);
}

/// Half a disc around each end and a band on each side. `angle` is that of one side.
void _drawTube(const GlowRow& glow, const EffectPoint* ends, const u8* rgb, s32 angle, s32 bandDepth) {
    const EffectPoint &from = ends[0], &to = ends[1];
    const s32 fromRadius = glow.scale * GLOW_RADIUS_SCALE / from.depth;
    const s32 toRadius = glow.scale * GLOW_RADIUS_SCALE / to.depth;
    for (s32 half = 0; half < 2; half++) {
        // A wedge spans twice the step it gets, here a quarter turn, so two of them fill the half
        // turn between the sides. The sides lie half a turn apart.
        const s32 cap = angle + half * FULL_TURN / 4, side = angle + half * FULL_TURN / 2;
        effectAddGlowWedge(from, fromRadius, cap, FULL_TURN / 8, rgb);
        effectAddGlowQuad({effectAround(from, fromRadius, side)}, {effectAround(to, toRadius, side)},
                          {from, rgb}, {to, rgb}, bandDepth);
        effectAddGlowWedge(to, toRadius, cap + FULL_TURN / 2, FULL_TURN / 8, rgb);
    }
}
void _drawTubeAlong(const GlowRow& glow, const EffectPoint* ends, const u8* rgb) {
    // Swapping the differences and negating one gives a direction at right angles to the tube,
    // where its side lies.
    const s32 angle = ratan2(ends[1].y - ends[0].y, ends[0].x - ends[1].x);
    _drawTube(glow, ends, rgb, angle, (ends[0].depth + ends[1].depth) / 2);
}
void _drawTurnedTube(const GlowRow& glow, const EffectPoint* ends, const u8* rgb) {
    _drawTube(glow, ends, rgb, glow.angle, ends[0].depth);
}

void _drawDisc(const GlowRow& glow, const EffectPoint* at, const u8* rgb) {
    // Scale 300 at depth 500 makes a radius of 300 * 64 / 500 = 38 pixels.
    glowAddDisc(*at, glow.scale * GLOW_RADIUS_SCALE / at->depth, rgb);
}

void _drawRays(const GlowRow& glow, const EffectPoint* at, const u8* rgb) {
    glowAddRays(*at, glow.scale, rgb);
}

void _drawTintedRays(const GlowRow& glow, const EffectPoint* at, const u8* rgb) {
    glowAddRays({at->x, at->y, at->depth + 1}, glow.scale, rgb); // behind what is drawn at the same place
}

/// Their long rays lead to the upper left and lower right.
void _drawSignalRays(const GlowRow& glow, const EffectPoint* at, const u8* rgb) {
    glowAddRays(*at, glow.scale, rgb, glow.angle + FULL_TURN / 4);
}

template <bool hasRays> void _drawDiamond(const GlowRow& glow, const EffectPoint* at, const u8* rgb) {
    glowAddDiamond(*at, glow.scale * DIAMOND_RADIUS_SCALE / at->depth, rgb, hasRays);
}

// --- The table

enum GlowTest : u8 {
    GLOW_IN_RANGE, // the projection could place all its points
    GLOW_AHEAD,    // its last point lies far enough before the camera
};

struct GlowKind {
    GlowShape shape;
    void (*draw)(const GlowRow& glow, const EffectPoint* at, const u8* rgb);
    GlowColor (*color)(const GlowRow& glow);
    GlowTest test;
    u8 points;
};

constexpr GlowKind _gKinds[GLOW_SHAPES] = {
    {GLOW_FLARE, _drawFlare, _grey, GLOW_IN_RANGE, 1},
    {GLOW_CLIPPED_FLARE, _drawFlare, _grey, GLOW_AHEAD, 1},
    {GLOW_SHAFT, _drawTubeAlong, _grey, GLOW_IN_RANGE, 2},
    {GLOW_CLIPPED_SHAFT, _drawTubeAlong, _grey, GLOW_AHEAD, 2},
    {GLOW_CAPSULE, _drawTubeAlong, _steps<8>, GLOW_IN_RANGE, 2},
    {GLOW_GREY_CAPSULE, _drawTurnedTube, _grey, GLOW_AHEAD, 2},
    {GLOW_DIM_CAPSULE, _drawTurnedTube, _fixedFactors<0x111>, GLOW_AHEAD, 2},
    {GLOW_BEAM, _drawTurnedTube, _factors, GLOW_AHEAD, 2},
    {GLOW_DISC, _drawDisc, _steps<8>, GLOW_IN_RANGE, 1},
    {GLOW_FACTOR_DISC, _drawDisc, _factors, GLOW_AHEAD, 1},
    {GLOW_RED_DISC, _drawDisc, _fixedFactors<0x100>, GLOW_AHEAD, 1},
    {GLOW_TINTED_DISC, _drawTintedRays, _steps<32>, GLOW_IN_RANGE, 1},
    {GLOW_PULSING_DISC, _drawRays, _pulse<CYAN>, GLOW_IN_RANGE, 1},
    {GLOW_DIAMOND, _drawDiamond<true>, _pulse<CYAN>, GLOW_IN_RANGE, 1},
    {GLOW_STAR, _drawDiamond<true>, _pulse<RED>, GLOW_IN_RANGE, 1},
    {GLOW_CLIPPED_STAR, _drawDiamond<true>, _pulse<RED>, GLOW_AHEAD, 1},
    {GLOW_BEACON, _drawDiamond<false>, _beacon, GLOW_AHEAD, 1},
    {GLOW_SIGNAL, _drawDiamond<false>, _signal, GLOW_AHEAD, 1},
    {GLOW_SIGNAL_STAR, _drawDiamond<true>, _signal, GLOW_AHEAD, 1},
    {GLOW_SIGNAL_DISC, _drawSignalRays, _signal, GLOW_AHEAD, 1},
};

// A row left out at the end is filled with zeros, and its shape 0 then differs from its index, so
// the build stops for that too.
constexpr bool _areInOrder() {
    for (s32 i = 0; i < GLOW_SHAPES; i++) {
        if (_gKinds[i].shape != i) {
            return false;
        }
    }
    return true;
}
static_assert(_areInOrder());

bool _project(const GlowKind& kind, const SVECTOR* points, s32 nearer, EffectPoint* at) {
    actorRenderComposeCoord(&gGfxViewCoord);
    bool isInRange = true;
    for (s32 i = 0; i < kind.points; i++) {
        // No early exit: GLOW_AHEAD looks at the depths even when a point is out of range.
        isInRange &= effectProject(gGfxViewCoord.workm, &points[i], &at[i]);
        at[i].depth--; // glows lie before effects at the same place
        // Shifted only if more than 16 remain: with `nearer` 64 a depth of 140 becomes 76, while
        // 79 stays as it is.
        if (at[i].depth > nearer + GLOW_NEAR_DEPTH_CLAMP) {
            at[i].depth -= nearer;
        }
    }
    if (kind.test == GLOW_AHEAD) {
        const bool isAhead = at[kind.points - 1].depth >= GLOW_MIN_DEPTH;
        // The last point is at least 17 when the test passes, but a tube's first end can lie
        // nearer. Held at 16 or more, it can be divided by.
        at[0].depth = std::max(at[0].depth, GLOW_NEAR_DEPTH_CLAMP);
        return isAhead;
    }
    return isInRange;
}

} // namespace

void glowDraw(const GlowRow& glow, const SVECTOR* points) {
    const GlowKind& kind = _gKinds[glow.shape];
    EffectPoint at[2];
    if (_project(kind, &points[glow.point], glow.nearer, at)) {
        kind.draw(glow, at, kind.color(glow).rgb);
    }
}

void glowDrawDisc(const SVECTOR& point, s32 size, const u8* rgb, s32 corners) {
    // Just what _project() reads; `draw` and `color` stay null and must not be called.
    constexpr GlowKind DISC = {.test = GLOW_IN_RANGE, .points = 1};
    EffectPoint at;
    if (_project(DISC, &point, 0, &at)) {
        glowAddDisc(at, size / at.depth, rgb, corners);
    }
}

void glowDrawPrism(const GfxCoord* frame, const SVECTOR* corners, GlowPrism light) {
    // It swings by one step in four frames, by day by two.
    const s32 swing = rsin(gDisplayState.animFrame << 10);
    const bool isGrey = light != PRISM_MOONLIGHT;
    // Over four frames the swing is 0, 4096, 0, -4096, so daylight goes 24, 26, 24, 22 and
    // moonlight 16, 17, 16, 15.
    const s32 level = isGrey ? (light == PRISM_DAYLIGHT ? 24 : 20) + (swing >> 11) : 16 + (swing >> 12);
    const u8 rgb[3] = {static_cast<u8>(isGrey ? level : level * 3 / 4), static_cast<u8>(level),
                       static_cast<u8>(level)};
    EffectPoint at[8];
    // All corners are checked before the first quad is added, so the prism is drawn whole or not
    // at all.
    for (s32 i = 0; i < 8; i++) {
        effectProject(frame->workm, &corners[i], &at[i]);
        if (--at[i].depth == 0) {
            return; // a corner behind the camera has no place on the screen
        }
    }
    for (s32 i = 0; i < 4; i++) {
        const s32 next = (i + 1) & 3;
        effectAddGlowQuad({at[i], rgb}, {at[next], rgb}, {at[i + 4]}, {at[next + 4]}, at[next + 4].depth);
    }
    // Quads take their corners row by row, not around the edge, hence 3 before 2.
    effectAddGlowQuad({at[0], rgb}, {at[1], rgb}, {at[3], rgb}, {at[2], rgb}, at[2].depth);
}

void glowAddDisc(const EffectPoint& centre, s32 radius, const u8* rgb, s32 corners) {
    // 8 corners make 4 wedges of two steps each. The number has to be even and divide a full turn
    // without remainder for the disc to close exactly.
    const s32 step = FULL_TURN / corners;
    for (s32 angle = 0; angle < FULL_TURN; angle += 2 * step) {
        effectAddGlowWedge(centre, radius, angle, step, rgb);
    }
}

void glowAddRays(const EffectPoint& centre, s32 scale, const u8* rgb, s32 turn) {
    const s32 outer = scale * GLOW_RADIUS_SCALE / centre.depth;
    const s32 inner = scale * GLOW_INNER_RADIUS_SCALE / centre.depth;
    const u8 half[3] = {static_cast<u8>(rgb[0] / 2), static_cast<u8>(rgb[1] / 2),
                        static_cast<u8>(rgb[2] / 2)};
    for (s32 angle = 0; angle < FULL_TURN; angle += FULL_TURN / 8) {
        effectAddGlowWedge(centre, outer, angle, FULL_TURN / 16, half);
        effectAddGlowWedge(centre, outer / 2, angle, FULL_TURN / 16, rgb);
    }
    const auto addRay = [&](s32 angle, s32 length, s32 shoulder) {
        // The corners form two triangles that share the line from tip to centre; the shoulders
        // stand a quarter turn to either side.
        effectAddGlowQuad({effectAround(centre, shoulder, angle - FULL_TURN / 4)},
                          {effectAround(centre, length, angle)}, {centre, half},
                          {effectAround(centre, shoulder, angle + FULL_TURN / 4)}, centre.depth);
    };
    // At scale 300 and depth 100 the short rays are 192 long and the long ones 384, with shoulders
    // of 12 and 24.
    for (const s32 angle : {turn + FULL_TURN / 8, turn + FULL_TURN * 5 / 8}) {
        addRay(angle, outer, inner / 2);
        addRay(angle + FULL_TURN / 4, 2 * outer, inner);
    }
}

void glowAddDiamond(const EffectPoint& centre, s32 radius, const u8* rgb, bool hasRays) {
    const auto corner = [&](s32 x, s32 y) {
        return GlowCorner{
            {static_cast<s16>(centre.x + x * radius), static_cast<s16>(centre.y + y * radius), centre.depth}};
    };
    effectAddGlowQuad(corner(-1, 0), corner(0, -1), {centre, rgb}, corner(1, 0), centre.depth);
    effectAddGlowQuad(corner(-1, 0), corner(0, 1), {centre, rgb}, corner(1, 0), centre.depth);
    if (hasRays) {
        effectAddGlowRay(centre, -radius, -radius, rgb);
        effectAddGlowRay(centre, 2 * radius, -2 * radius, rgb);
    }
}
