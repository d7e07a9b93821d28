/*
 * Shapes, moves and draws single triangles of debris. A grey splinter gets its form and speeds
 * once from splinterBreakOff() and is then moved, drawn and turned by splinterFall() in each
 * frame. Glass is split differently: glassThrow() only fills the effect's record, and the caller
 * moves the piece and hands its corners to glassDraw(). Both kinds are left out of a picture when
 * a corner can't be projected.
 */
#include "rooms/kit/particles/splinter.h"

#include "gameplay/effects/effect_shapes.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

namespace {

/// Draws the side first.
s16 _toEitherSide(s32 most) {
    // `most` is used as a mask, so it must be one less than a power of two: 31 gives -31 to 31.
    const bool isPositive = randomNext() & 1;
    const s32 amount = randomNext() & most;
    return static_cast<s16>(isPositive ? amount : -amount);
}
s16 _spin() {
    constexpr s16 LEAST = 100;
    const s16 spin = _toEitherSide(127);
    // Keeps each axis turning visibly: 101 to 227 one way or -227 to -100 the other. A 0 goes to
    // the negative side.
    return static_cast<s16>(spin > 0 ? spin + LEAST : spin - LEAST);
}

void _draw(const GfxCoord& frame, const Splinter& splinter) {
    EffectPoint points[3];
    for (s32 i = 0; i != 3; i++) {
        if (!effectProject(frame.workm, &splinter.corners[i], &points[i])) {
            return;
        }
    }
    // Allocated after all three corners have passed, so giving up early leaves no half-filled
    // primitive.
    POLY_G3* const triangle = allocPrim<POLY_G3>();
    SetPolyG3(triangle);
    triangle->r0 = triangle->g0 = triangle->b0 = 16;
    triangle->r1 = triangle->g1 = triangle->b1 = 64;
    triangle->r2 = triangle->g2 = triangle->b2 = 128;
    triangle->x0 = points[0].x;
    triangle->y0 = points[0].y;
    triangle->x1 = points[1].x;
    triangle->y1 = points[1].y;
    triangle->x2 = points[2].x;
    triangle->y2 = points[2].y;
    // One corner's depth sorts the whole triangle.
    addPrim(otEntryAtDepth(points[2].depth), triangle);
}

} // namespace

/// Replays count the draws: the order of these lines matters.
void splinterBreakOff(Splinter& splinter) {
    constexpr s32 RADIUS = 20;
    const auto odd = [] { return randomNext() & 1 ? RADIUS / 10 : 0; };
    // A full turn is 4096, so these are the sines of about 60 and 30 degrees: 17 and 9 for the
    // radius of 20. The corners form a nearly even triangle around the origin, each pushed out by
    // 0 or 2.
    const s32 wide = rsin(682) * RADIUS / 4096, high = rsin(341) * RADIUS / 4096;
    splinter.speed = {_toEitherSide(31), _toEitherSide(31), _toEitherSide(31), 0};
    splinter.spin = {_spin(), _spin(), _spin(), 0};
    // The x of this corner, the z of all three and the rotation aren't written here; they keep
    // what the record held.
    splinter.corners[0].vy = static_cast<s16>(RADIUS + odd());
    splinter.corners[1].vx = static_cast<s16>(wide + odd());
    splinter.corners[1].vy = static_cast<s16>(-high - odd());
    splinter.corners[2].vx = static_cast<s16>(-wide - odd());
    splinter.corners[2].vy = static_cast<s16>(-high - odd());
}

void splinterFall(GfxCoord& frame, Splinter& splinter, s16 gravity) {
    splinter.speed.vy += gravity;
    moveBy(frame.coord, splinter.speed);
    // The order matters: the stamp is cleared once the frame has moved, then the frame is
    // composed, and _draw() projects through the composed matrix.
    frame.composeStamp = 0;
    actorRenderComposeCoord(&frame);
    _draw(frame, splinter);
    splinter.rotation.vx += splinter.spin.vx;
    splinter.rotation.vy += splinter.spin.vy;
    splinter.rotation.vz += splinter.spin.vz;
    // Turned after drawing, so the new rotation shows in the next frame.
    gfxRotMatrixYXZ(&frame.coord, &splinter.rotation, 1);
}

// Replays count the random numbers: braces take them from left to right.
void glassThrow(Task* task, EffectWork& glass, const SVECTOR& way) {
    const auto spin = [] { return static_cast<s16>(256 - (randomNext() & 511)); };
    glass.move = way;
    // Only the direction is kept in `move`; the speed, 64 to 127, goes into `step` and has to be
    // multiplied in by whoever moves the piece.
    VectorNormalSS(&glass.move, &glass.move);
    glass.step = static_cast<s16>(64 + (randomNext() & 63));
    glass.scale = static_cast<s16>(task->spawnArg1.value & 0xFFF);
    // A shade from 64 to 191.
    glass.index = static_cast<s16>(64 + (randomNext() & 127));
    glass.pos = {spin(), spin(), spin(), 0};
}

void glassDraw(const GfxCoord& frame, const SVECTOR (&corners)[3], u8 shade, s32 nearest) {
    EffectPoint at[3];
    for (s32 i = 0; i != 3; i++) {
        // The depth is looked at only after the projection has succeeded.
        if (!effectProject(frame.workm, &corners[i], &at[i]) || at[i].depth < nearest) {
            return;
        }
    }
    POLY_F3* const triangle = allocPrim<POLY_F3>();
    SetPolyF3(triangle);
    triangle->r0 = triangle->g0 = triangle->b0 = shade;
    triangle->x0 = at[0].x, triangle->y0 = at[0].y;
    triangle->x1 = at[1].x, triangle->y1 = at[1].y;
    triangle->x2 = at[2].x, triangle->y2 = at[2].y;
    addPrim(otEntryAtDepth(at[0].depth), triangle);
    // Blend mode 0 or 1 by chance in each picture makes the glitter. A triangle that was left out
    // takes no random number, so what is visible counts for replays.
    gpuSetPrimitiveBlendMode(triangle, randomNext() & 1, at[0].depth);
}
