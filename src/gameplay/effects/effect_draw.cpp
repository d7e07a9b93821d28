// Discs, rings, billboards and shadows that effects, rooms and creatures draw.
#include "gameplay/effects/effect_draw.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/blend_mode.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 EFFECT_SCREEN_SORTING_DEPTH = 16;

// What an extent of 1 covers on the screen at depth 1.
constexpr s32 GLOW_SCALE = 64;
constexpr s32 EFFECT_RADIAL_TRIANGLE_RADIUS_NUMERATOR = 128;
// In units of 4096 to a turn, about 3.5 degrees to either side of a ray.
constexpr s32 EFFECT_RADIAL_TRIANGLE_HALF_ANGLE = 40;

constexpr s32 DISC_WEDGES = 8;
constexpr s32 BAND_SEGMENTS = 16;
constexpr s16 EFFECT_RAISED_GLOW_BAND_SPAN = 256;

// 10 | 1 << 5: the page at x 640 with blend mode 1, packed the way effectCell() does it. Both
// kinds of billboard take their cells from it.
constexpr u16 BILLBOARD_PAGE = 42;
constexpr u8 EFFECT_BILLBOARD_TOP_V = 24;
constexpr u16 gEffectBillboardCluts[] = {0x42C2, 0x42C3, 0x42CC, 0x42CD, 0x42CE, 0x42CF};
constexpr u16 gEffectModulatedBillboardCluts[] = {0x42CB, 0x42D0, 0x42D1, 0x42D2, 0x42D3, 0x42D4};

// A round spot: it lights the ground, or darkens it through the subtracting mode of its page.
constexpr u16 GROUND_GLOW_PAGE = 40;
constexpr u16 GROUND_SHADOW_PAGE = 8 | 2 << 5;
// The same number as EFFECT_PALETTE_FLARE, 0x428B. Glow and shadow share it and differ in the
// blend bits of their pages.
constexpr u16 GROUND_CLUT = 17035;
constexpr u8 GROUND_U = 192, GROUND_V = 56, GROUND_SPAN = 31;

/// A ring's point in its frame.
using RingPoint = SVECTOR (*)(s16 sine, s16 cosine);

// Draws a ring in the frame's own space, coloured at the inner edge and black at the outer. The
// two RingPoint functions decide which plane or slope it lies on. It reads workm as it stands, so
// the frame must have been composed before.
void _drawRing(const GfxCoord* coord, s32 innerRadius, s32 outerRadius, RingPoint inner, RingPoint outer,
               const u8* rgb) {
    struct Edge {
        EffectPoint inner, outer;
        bool shown;
    } edges[BAND_SEGMENTS];
    // All points are projected first, since neighbouring segments share their edges; each point is
    // then worked out once.
    for (s32 i = 0; i < BAND_SEGMENTS; i++) {
        const s32 sine = rsin(i * FULL_TURN / BAND_SEGMENTS), cosine = rcos(i * FULL_TURN / BAND_SEGMENTS);
        const auto place = [&](RingPoint point, s32 radius, EffectPoint* out) {
            // Sine and cosine have 4096 for 1, hence the shift: radius 512 at sine 2048 gives 256.
            const SVECTOR local =
                point(static_cast<s16>(radius * sine >> 12), static_cast<s16>(radius * cosine >> 12));
            return effectProject(coord->workm, &local, out);
        };
        edges[i].shown = place(inner, innerRadius, &edges[i].inner);
        edges[i].shown &= place(outer, outerRadius, &edges[i].outer);
    }
    for (s32 i = 0; i < BAND_SEGMENTS; i++) {
        // The remainder joins segment 15 to segment 0 and closes the ring.
        const Edge &edge = edges[i], &next = edges[(i + 1) % BAND_SEGMENTS];
        // A segment with a corner that could not be projected is left out, and the rest of the
        // ring is still drawn.
        if (edge.shown && next.shown) {
            // A quad goes into one ordering table entry, so a ring that leans away from the viewer
            // is sorted segment by segment, by the mean of its corners.
            const s32 depth = (edge.inner.depth + edge.outer.depth + next.inner.depth + next.outer.depth) / 4;
            effectAddGlowQuad({edge.inner, rgb}, {next.inner, rgb}, {edge.outer}, {next.outer}, depth);
        }
    }
}

u16 _palette(const u16* cluts, size_t count, s32 number) {
    // Numbers past the end take the last palette: with six entries, 9 gives index 5. The mask also
    // brings a negative number into 0 to 15 first.
    return cluts[std::min<size_t>(number & 15, count - 1)];
}

} // namespace

// A corner without a colour is black, and black adds nothing to the picture, so light fades out
// towards it. The corners go in zigzag, not around the edge: the quad is drawn as the triangles a,
// b, c and b, c, d.
void effectAddGlowQuad(const GlowCorner& a, const GlowCorner& b, const GlowCorner& c, const GlowCorner& d,
                       s32 depth) {
    static constexpr u8 BLACK[3] = {};
    const auto light = [](const GlowCorner& corner) { return corner.rgb ? corner.rgb : BLACK; };
    const u8 *const rgbA = light(a), *const rgbB = light(b), *const rgbC = light(c), *const rgbD = light(d);
    POLY_G4* const quad = allocPrim<POLY_G4>();
    SetPolyG4(quad);
    quad->r0 = rgbA[0], quad->g0 = rgbA[1], quad->b0 = rgbA[2];
    quad->r1 = rgbB[0], quad->g1 = rgbB[1], quad->b1 = rgbB[2];
    quad->r2 = rgbC[0], quad->g2 = rgbC[1], quad->b2 = rgbC[2];
    quad->r3 = rgbD[0], quad->g3 = rgbD[1], quad->b3 = rgbD[2];
    quad->x0 = a.place.x, quad->y0 = a.place.y;
    quad->x1 = b.place.x, quad->y1 = b.place.y;
    quad->x2 = c.place.x, quad->y2 = c.place.y;
    quad->x3 = d.place.x, quad->y3 = d.place.y;
    addPrim(otEntryAtDepth(depth), quad);
    // Comes after addPrim, as gpuSetPrimitiveBlendMode() relies on the quad being linked at this
    // depth already.
    gpuSetPrimitiveBlendMode(quad, BLEND_ADD, depth);
}

// Angle 0 points down the screen and a quarter turn to the right, since the sine moves x and the
// cosine y. Radius 100 at angle 1024 is 100 pixels right of the centre. The centre's depth is
// handed on, so shapes built from these points face the viewer.
EffectPoint effectAround(const EffectPoint& centre, s32 radius, s32 angle) {
    return {static_cast<s16>(centre.x + (radius * rsin(angle) >> 12)),
            static_cast<s16>(centre.y + (radius * rcos(angle) >> 12)), centre.depth};
}

// Covers twice halfWidth, starting at angle. With the centre as third corner, both triangles of
// the quad contain it, and the wedge becomes two slices of a fan with a bright tip and a black
// rim.
void effectAddGlowWedge(const EffectPoint& centre, s32 radius, s32 angle, s32 halfWidth, const u8* rgb) {
    effectAddGlowQuad({effectAround(centre, radius, angle)},
                      {effectAround(centre, radius, angle + halfWidth)}, {centre, rgb},
                      {effectAround(centre, radius, angle + 2 * halfWidth)}, centre.depth);
}

// A line through the centre, black at both ends. right and down reach from the centre to one end,
// so the whole ray is twice as long.
void effectAddGlowRay(const EffectPoint& centre, s32 right, s32 down, const u8* rgb) {
    LINE_G3* const ray = allocPrim<LINE_G3>();
    SetLineG3(ray);
    ray->r0 = ray->g0 = ray->b0 = 0;
    ray->r1 = rgb[0], ray->g1 = rgb[1], ray->b1 = rgb[2];
    ray->r2 = ray->g2 = ray->b2 = 0;
    ray->x0 = static_cast<s16>(centre.x + right), ray->y0 = static_cast<s16>(centre.y + down);
    ray->x1 = centre.x, ray->y1 = centre.y;
    ray->x2 = static_cast<s16>(centre.x - right), ray->y2 = static_cast<s16>(centre.y - down);
    addPrim(otEntryAtDepth(centre.depth), ray);
    gpuSetPrimitiveBlendMode(ray, BLEND_ADD, centre.depth);
}

void effectDrawScreenTint(const u8* rgb, s32 blendMode) {
    POLY_F4* const quad = allocPrim<POLY_F4>();
    SetPolyF4(quad);
    quad->r0 = rgb[0];
    quad->g0 = rgb[1];
    quad->b0 = rgb[2];
    // The shake moves the whole picture, but must not bare an edge of it.
    const s32 shake = gDisplayState.vramYOffset;
    // The corners are moved against the shake by the same amount, so the tint still covers the
    // screen once the picture is shifted.
    setPrimCorners(quad, -DISPLAY_WIDTH / 2, -DISPLAY_HEIGHT / 2 - shake, DISPLAY_WIDTH / 2,
                   DISPLAY_HEIGHT / 2 - shake);
    addPrim(otEntryAtDepth(EFFECT_SCREEN_SORTING_DEPTH), quad);
    gpuSetPrimitiveBlendMode(quad, blendMode, EFFECT_SCREEN_SORTING_DEPTH);
}

void effectDrawGouraudDisc(const GfxCoord* centreCoord, s32 radius, const u8* rgb) {
    EffectPoint centre;
    if (!effectProject(centreCoord, &centre)) {
        return;
    }
    // The division needs the depth that a successful projection gave. Radius 1024 at depth 2048
    // covers 1024 * 64 / 2048 = 32 pixels.
    const s32 onScreen = radius * GLOW_SCALE / centre.depth;
    constexpr s32 WEDGE = FULL_TURN / DISC_WEDGES;
    for (s32 angle = 0; angle < FULL_TURN; angle += WEDGE) {
        // A wedge spans two half widths, so half the step is passed and the eight wedges meet
        // without overlapping.
        effectAddGlowWedge(centre, onScreen, angle, WEDGE / 2, rgb);
    }
}

// Both discs add their light, so the inner half is lit twice and the outer fades more softly.
void effectDrawHalo(const GfxCoord* centreCoord, s32 radius, const u8* rgb) {
    effectDrawGouraudDisc(centreCoord, radius, rgb);
    effectDrawGouraudDisc(centreCoord, 2 * radius, rgb);
}

// Faces the viewer, as its corners are set around one projected centre. Dark at the inner edge and
// coloured at the outer, the reverse of the bands that _drawRing() makes.
void effectDrawOuterGlowBand(const GfxCoord* centreCoord, s32 innerRadius, s32 width, const u8* rgb) {
    EffectPoint centre;
    if (!effectProject(centreCoord, &centre)) {
        return;
    }
    const s32 inner = innerRadius * GLOW_SCALE / centre.depth;
    const s32 outer = (innerRadius + width) * GLOW_SCALE / centre.depth;
    constexpr s32 STEP = FULL_TURN / BAND_SEGMENTS;
    for (s32 angle = 0; angle < FULL_TURN; angle += STEP) {
        effectAddGlowQuad({effectAround(centre, inner, angle)}, {effectAround(centre, inner, angle + STEP)},
                          {effectAround(centre, outer, angle), rgb},
                          {effectAround(centre, outer, angle + STEP), rgb}, centre.depth);
    }
}

void effectDrawInnerGlowBand(const GfxCoord* coord, s16 innerRadius, s32 width, const u8* rgb) {
    // y stays 0, so the ring lies in the frame's x-z plane and tilts with the frame.
    constexpr RingPoint FLAT = [](s16 sine, s16 cosine) { return SVECTOR{sine, 0, cosine, 0}; };
    _drawRing(coord, innerRadius, innerRadius + width, FLAT, FLAT, rgb);
}

// The inner edge stands 256 along z and the outer edge, 256 wider, at z 0, so the band slopes like
// a cone at 45 degrees. Its circles lie in the x-y plane, unlike the flat ring above.
void effectDrawRaisedGlowBand(const GfxCoord* coord, s16 innerRadius, const u8* rgb) {
    constexpr RingPoint RAISED = [](s16 sine, s16 cosine) {
        return SVECTOR{sine, cosine, EFFECT_RAISED_GLOW_BAND_SPAN, 0};
    };
    constexpr RingPoint FLAT = [](s16 sine, s16 cosine) { return SVECTOR{sine, cosine, 0, 0}; };
    _drawRing(coord, innerRadius, innerRadius + EFFECT_RAISED_GLOW_BAND_SPAN, RAISED, FLAT, rgb);
}

void effectDrawRadialTriangles(const GfxCoord* coord, s32 radius, s32 rayCount, const u8* rgb) {
    EffectPoint centre;
    if (!effectProject(coord, &centre)) {
        return;
    }
    // Keeps the division below from having a divisor of 0. The count must also stay within
    // FULL_TURN, or a sector would be 0 wide.
    rayCount = std::max(rayCount, 1);
    const s32 sector = FULL_TURN / rayCount;
    const s32 length = radius * EFFECT_RADIAL_TRIANGLE_RADIUS_NUMERATOR / centre.depth;
    for (s32 ray = 0; ray < rayCount; ray++) {
        // Each ray falls at random within its own sector, so rays spread all around yet flicker
        // from call to call. With 8 rays, ray 2 lies between 1024 and 1535.
        const s32 direction = ray * sector + randomNext() % sector;
        const EffectPoint left = effectAround(centre, length, direction - EFFECT_RADIAL_TRIANGLE_HALF_ANGLE);
        const EffectPoint right = effectAround(centre, length, direction + EFFECT_RADIAL_TRIANGLE_HALF_ANGLE);
        POLY_G3* const triangle = allocPrim<POLY_G3>();
        SetPolyG3(triangle);
        // The colour sits at the centre, and both outer corners are black, so a ray fades along
        // its length.
        triangle->r0 = rgb[0], triangle->g0 = rgb[1], triangle->b0 = rgb[2];
        triangle->r1 = triangle->g1 = triangle->b1 = 0;
        triangle->r2 = triangle->g2 = triangle->b2 = 0;
        triangle->x0 = centre.x, triangle->y0 = centre.y;
        triangle->x1 = left.x, triangle->y1 = left.y;
        triangle->x2 = right.x, triangle->y2 = right.y;
        addPrim(otEntryAtDepth(centre.depth), triangle);
        gpuSetPrimitiveBlendMode(triangle, BLEND_ADD, centre.depth);
    }
}

// The last argument holds the angle in its low 12 bits and the palette in the 4 above: 0x2400 is a
// quarter turn with palette 2, 0x42CC. Frames lie 32 apart in one row, and the cast to u8 makes
// frame 8 show frame 0 again.
void effectDrawSpinningBillboard(const GfxCoord* coord, s32 frame, s16 size, s32 packedAnglePalette) {
    EffectPoint centre;
    if (!effectProject(coord, &centre)) {
        return;
    }
    const EffectCell cell = {
        .page = BILLBOARD_PAGE,
        .clut = _palette(gEffectBillboardCluts, std::size(gEffectBillboardCluts), packedAnglePalette >> 12),
        .u = static_cast<u8>(frame * 32),
        .v = EFFECT_BILLBOARD_TOP_V,
        .span = 31,
    };
    effectAddSprite(centre, size * cell.span / centre.depth, packedAnglePalette & 0xFFF, cell, nullptr);
}

// The bits above the low 12 of packedSizeBank choose a bank of four cells, 96 wide in all: bank 1,
// frame 2 starts at u = 96 + 48 = 144. The palette also sits above bit 11, but brightness takes
// just the low 8 bits, so bits 8 to 11 have no effect.
void effectDrawModulatedBillboard(const GfxCoord* coord, s32 frame, s32 packedSizeBank,
                                  s32 packedBrightnessPalette) {
    EffectPoint centre;
    if (!effectProject(coord, &centre)) {
        return;
    }
    const EffectCell cell = {
        .page = BILLBOARD_PAGE,
        .clut = _palette(gEffectModulatedBillboardCluts, std::size(gEffectModulatedBillboardCluts),
                         packedBrightnessPalette >> 12),
        .u = static_cast<u8>((packedSizeBank >> 12) * 96 + (frame & 3) * 24),
        .v = 0,
        .span = 23,
    };
    const u8 brightness = static_cast<u8>(packedBrightnessPalette);
    const u8 rgb[3] = {brightness, brightness, brightness};
    effectAddUprightSprite(centre, (packedSizeBank & 0xFFF) * cell.span / centre.depth, cell, rgb);
}

void effectDrawGroundGlow(const GfxCoord* coord, s32 halfSize, s32 brightness) {
    // Odd animation frames use the neighbouring cell, u 224 instead of 192, which makes the light
    // flicker.
    const u8 flicker = gDisplayState.animFrame & 1 ? GROUND_SPAN + 1 : 0;
    const EffectCell cell = {GROUND_GLOW_PAGE, GROUND_CLUT, static_cast<u8>(GROUND_U + flicker), GROUND_V,
                             GROUND_SPAN};
    const u8 full = static_cast<u8>(brightness);
    // Red gets half the level: brightness 200 gives 100, 200, 200, a bluish green light.
    const u8 rgb[3] = {static_cast<u8>(full / 2), full, full};
    effectAddGroundSprite(coord->workm, halfSize, cell, rgb);
}

void effectDrawGroundShadow(const VECTOR3* centre, s32 halfSize, s16 shade) {
    // A negative shade means no shadow. Paused effects keep theirs; hidden and ending ones lose
    // it.
    if (shade < 0 || gRoomEffectState->effectControl > ROOM_EFFECT_CONTROL_PAUSED) {
        return;
    }
    // Takes its axes from the view and its position from the centre, so the shadow does not turn
    // with whatever casts it.
    MATRIX floor = gGfxViewCoord.workm;
    placeAt(floor, *centre);
    const u8 grey = static_cast<u8>(shade);
    const u8 rgb[3] = {grey, grey, grey};
    // Shade 0 does not mean black here: it passes no colour at all instead of three zeros.
    effectAddGroundSprite(floor, halfSize, {GROUND_SHADOW_PAGE, GROUND_CLUT, GROUND_U, GROUND_V, GROUND_SPAN},
                          shade == ROOM_EFFECT_GROUND_SHADOW_UNMODULATED ? nullptr : rgb);
}

void actorRenderDrawGroundShadow(GfxCoord* frame, u32 side, const SVECTOR* centreOffset) {
    actorRenderComposeCoord(frame);
    const VECTOR3 centre = gfxPointOfFrame(*frame, centreOffset);
    // The side is halved because the shadow is measured from its centre outwards.
    effectDrawGroundShadow(&centre, static_cast<s32>(side / 2), gRoomEffectState->groundShadowShade);
}

// The shade falls as the displacement grows. With halfSize 100 and baseShade 80, displacement 64
// gives 16000 / 64 = 250, 32 gives 500, capped to 255, and 20000 gives 0, which is returned as
// disabled. That swap matters because 0 would mean an unmodulated shadow, the answer kept for no
// displacement. A negative result passes the cap and draws nothing either.
s32 effectGetGroundShadowShade(s16 halfSize, s16 baseShade, s16 viewYDisplacement) {
    if (viewYDisplacement == 0) {
        return ROOM_EFFECT_GROUND_SHADOW_UNMODULATED;
    }
    const s32 shade = halfSize * baseShade * 2 / viewYDisplacement;
    return shade == 0 ? ROOM_EFFECT_GROUND_SHADOW_DISABLED
                      : std::min<s32>(shade, ROOM_EFFECT_GROUND_SHADOW_MAX_SHADE);
}
