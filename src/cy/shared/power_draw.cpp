/*
 * Draws the light of the powers as sprites, rays, rings and bolts, most of them by projecting
 * points to the screen and adding translucent primitives there. What can't be projected is left
 * out without a word to the caller. Sizes in the world are divided by depth to give sizes on the
 * screen, and angles go by 4096 to the turn, with sines and cosines scaled by 4096, hence the
 * shifts by 12. The colours are three bytes, red, green and blue.
 */
#include "cy/shared/power_draw.h"

#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/blend_mode.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

/// A translucent picture between any four points: upper left, upper right, lower left, lower right.
POLY_FT4* _addPicture(const EffectPoint (&corners)[4], s32 depth, const EffectCell& cell, const u8* rgb) {
    // A sprite of size 0 brings the texture, colour and place in the drawing order; its corners
    // are then pulled to where they belong.
    POLY_FT4* const quad = effectAddSprite({0, 0, depth}, 0, 0, cell, rgb);
    quad->x0 = corners[0].x, quad->y0 = corners[0].y;
    quad->x1 = corners[1].x, quad->y1 = corners[1].y;
    quad->x2 = corners[2].x, quad->y2 = corners[2].y;
    quad->x3 = corners[3].x, quad->y3 = corners[3].y;
    return quad;
}

// The edge is a circle around the chosen axis, moved along it. With radius 100, an angle of 1024
// gives a sine part of 100 and a cosine part of 0.
bool _projectEdge(const GfxCoord* frame, const RingEdge& edge, RingAxis axis, s32 angle, EffectPoint* out) {
    const s16 sine = static_cast<s16>(edge.radius * rsin(angle) >> 12);
    const s16 cosine = static_cast<s16>(edge.radius * rcos(angle) >> 12);
    const s16 along = static_cast<s16>(edge.along);
    const SVECTOR point =
        axis == RING_AXIS_Y ? SVECTOR{sine, along, cosine, 0} : SVECTOR{sine, cosine, along, 0};
    return effectProject(frame->workm, &point, out);
}

} // namespace

void drawSpriteQuad(const GfxCoord* frame, s32 size, s32 angle, const EffectCell& cell, const u8* rgb,
                    s32 nearer) {
    EffectPoint centre;
    if (effectProject(frame, &centre)) {
        // Taken from the true depth, before the next line changes it, so that `nearer` moves the
        // sprite forward in the drawing order without making it larger. Size 512 with a span of 32
        // at depth 1024 gives 16.
        const s32 halfDiagonal = size * cell.span / centre.depth;
        centre.depth = std::max(centre.depth - nearer, 1);
        effectAddSprite(centre, halfDiagonal, angle, cell, rgb);
    }
}

void drawPictureBelow(GfxCoord* frame, s32 halfSize, const EffectCell& cell, const u8* rgb) {
    GfxCoord ground;
    // Without ground tracing, or with any result but 1, there is no ground point to use and
    // nothing is drawn.
    if (gRoomEffectState->groundTraceEnabled && worldCollisionProjectGroundCoord(frame, &ground) == 1) {
        effectAddGroundSprite(ground.workm, halfSize, cell, rgb);
    }
}

void drawGlowBelow(GfxCoord* frame, s32 halfSize, const u8* rgb) {
    drawPictureBelow(frame, halfSize,
                     effectCell(EFFECT_CELLS_GROUND_GLOW, gDisplayState.animFrame & 1,
                                EFFECT_PALETTE_FLARE_HOT, BLEND_ADD),
                     rgb);
}

void spreadRays(s16* angles, s32 count, s32 step, s32 chance) {
    for (s32 i = 0; i < count; i++) {
        // The mask works only if the chance is a power of two. With a step and chance of 512, ray
        // 2 lies between 1024 and 1535; a chance no larger than the step keeps the rays in order.
        angles[i] = static_cast<s16>(step * i + (randomNext() & (chance - 1)));
    }
}

void drawGlowRays(const GfxCoord* frame, s32 radius, const s16* angles, s32 count, const u8* rgb) {
    constexpr s32 LENGTH = 128, HALF_ANGLE = 32; // on the screen at depth 1
    EffectPoint centre;
    if (!effectProject(frame, &centre)) {
        return;
    }
    // A radius of 64 at depth 512 gives rays of 16 pixels.
    const s32 length = radius * LENGTH / centre.depth;
    for (s32 i = 0; i < count; i++) {
        POLY_G3* const ray = allocPrim<POLY_G3>();
        SetPolyG3(ray);
        ray->r0 = rgb[0], ray->g0 = rgb[1], ray->b0 = rgb[2];
        // The outer corners are black, which adds nothing to the picture, so the ray fades out
        // towards its end.
        ray->r1 = ray->g1 = ray->b1 = 0;
        ray->r2 = ray->g2 = ray->b2 = 0;
        const s32 left = angles[i] - HALF_ANGLE, right = angles[i] + HALF_ANGLE;
        ray->x0 = centre.x, ray->y0 = centre.y;
        ray->x1 = static_cast<s16>(centre.x + (length * rsin(left) >> 12));
        ray->y1 = static_cast<s16>(centre.y + (length * rcos(left) >> 12));
        ray->x2 = static_cast<s16>(centre.x + (length * rsin(right) >> 12));
        ray->y2 = static_cast<s16>(centre.y + (length * rcos(right) >> 12));
        addPrim(otEntryAtDepth(centre.depth), ray);
        gpuSetPrimitiveBlendMode(ray, BLEND_ADD, centre.depth);
    }
}

void drawHaloInFront(const GfxCoord* frame, s32 innerRadius, s32 width, const u8* rgb) {
    constexpr s32 NEARER = 64, NEAREST = 16;
    EffectPoint centre;
    if (!effectProject(frame, &centre)) {
        return;
    }
    // Moved towards the eye, the frame stays at the same point of the screen.
    const s32 depth = std::max(centre.depth - 1 - NEARER, NEAREST);
    // A copy is moved, as the effect's own frame must stay where it is.
    GfxCoord inFront = *frame;
    for (s32& place : inFront.workm.t) {
        // All three parts shrink by the same ratio, such as 256 / 321 for a centre at depth 321,
        // so the point on the screen is kept. The product is taken in 64 bits because it may not
        // fit in 32.
        place = static_cast<s32>(s64{place} * depth / centre.depth);
    }
    effectDrawOuterGlowBand(&inFront, innerRadius, width, rgb);
}

void drawRingBand(const GfxCoord* frame, const RingBand& band, const s16* phases, s32 clock, u16 palette,
                  const u8* rgb) {
    struct Spoke {
        EffectPoint bright, faint;
        bool isShown;
    } spokes[RING_SEGMENTS];
    // The spokes have room for RING_SEGMENTS and no more. The caller's phases need one entry for
    // each segment drawn.
    const s32 segments = std::min(band.segments, RING_SEGMENTS);
    for (s32 i = 0; i < segments; i++) {
        const s32 angle = FULL_TURN / segments * i;
        Spoke& spoke = spokes[i];
        spoke.isShown = _projectEdge(frame, band.bright, band.axis, angle, &spoke.bright);
        // Both edges must be projected for the spoke to count.
        spoke.isShown &= _projectEdge(frame, band.faint, band.axis, angle, &spoke.faint);
    }
    for (s32 i = 0; i < segments; i++) {
        // The last segment joins up with spoke 0 and closes the ring.
        const Spoke &spoke = spokes[i], &next = spokes[(i + 1) % segments];
        // One spoke out of view takes away the two segments beside it, not the whole ring.
        if (spoke.isShown && next.isShown) {
            // Each segment runs through the same pictures from its own phase. Phase and clock
            // together mustn't be negative, or the remainder would be too.
            const s32 picture = (phases[i] + clock) % EFFECT_CELLS_JET.count;
            // The whole segment is sorted at the mean depth of its four corners.
            const s32 depth =
                (spoke.bright.depth + spoke.faint.depth + next.bright.depth + next.faint.depth) / 4;
            _addPicture({spoke.faint, next.faint, spoke.bright, next.bright}, depth,
                        effectCell(EFFECT_CELLS_JET, picture, palette, BLEND_ADD), rgb);
        }
    }
}

void drawBoltStrip(const EffectPoint& from, const EffectPoint& to, s32 width, s32 picture, u16 palette) {
    constexpr s32 ACROSS = EFFECT_CELLS_BOLT.height - 1;
    // Only the depth of the start counts, so the strip is equally wide at both ends. Callers that
    // give their own points need a start depth other than 0.
    const s32 half = width * ACROSS / from.depth;
    const s32 direction = ratan2(to.y - from.y, to.x - from.x);
    // A step at right angles to the bolt: for one that runs straight to the right, x is 0 and y is
    // half the width, so the corners lie above and below it.
    const s32 x = -half * rsin(direction) >> 12, y = half * rcos(direction) >> 12;
    const auto beside = [=](const EffectPoint& point, s32 side) {
        return EffectPoint{static_cast<s16>(point.x + side * x), static_cast<s16>(point.y + side * y), 0};
    };
    const EffectCell cell =
        effectCell(EFFECT_CELLS_BOLT, picture & (EFFECT_CELLS_BOLT.count - 1), palette, BLEND_ADD);
    POLY_FT4* const strip = _addPicture({beside(from, -1), beside(to, -1), beside(from, 1), beside(to, 1)},
                                        from.depth, cell, nullptr);
    strip->v2 = strip->v3 = static_cast<u8>(cell.v + ACROSS); // the picture isn't square
}

void drawBoltStrip(const GfxCoord* frame, const SVECTOR& end, s32 width, s32 picture, u16 palette) {
    EffectPoint from, to;
    if (effectProject(frame, &from) && effectProject(frame->workm, &end, &to)) {
        drawBoltStrip(from, to, width, picture, palette);
    }
}

void driftAsSpark(Task* task) {
    constexpr s32 PICTURES = 8, SIZE_MASK = 0xFFF;
    constexpr SVECTOR DRIFT = {0, 4, 0, 0};
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // The angle is drawn by lot once and then kept, or the spark would jump about.
    if (task->state == 0) {
        task->state = 1;
        work.angle = randomAngle();
    }
    effectMoveBy(frame, DRIFT);
    work.age++;
    // Killed in its sixteenth frame, so it shows in 15 at most, having sunk by 4 in each. A
    // negative picture leaves a frame dark, but the age runs on.
    if (work.age >= 2 * PICTURES) {
        effectKillTask(&work, task);
    } else if (const s32 picture = flickeringPicture(work.age); picture >= 0) {
        effectDrawSpinningBillboard(frame, picture, static_cast<s16>(task->spawnArg1.value & SIZE_MASK),
                                    work.angle);
    }
}
