// The red light at the blizzard chaser's head, and the trail that it leaves in the dark.
#include "actors/actor_403000/actor_403000.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_403000 {

namespace {

// Draws a flickering disc at a point fixed to the neck and a fading ribbon through the places
// where that point has been. drawGlow composes and draws the disc first, then records the point,
// then draws the ribbon, so the ribbon begins at the newest place. Recording goes on while nothing
// is drawn, which keeps the trail current for when the light returns.
constexpr SVECTOR GLOW_AT = {-60, -40, 300, 0}; // in the neck's frame

/// It flickers. Nothing when it is too close to the camera.
void _drawDisc(GfxCoord& neck) {
    constexpr s32 NEARER = 6, RADIUS = 2640, FLICKER = 88, SECTORS = 8, SECTOR = 4096 / SECTORS;
    static constexpr u8 MIDDLE[] = {255, 96, 96}, DIM[] = {15, 8, 8}, BRIGHT[] = {47, 8, 8};
    neck.composeStamp = 0;
    actorRenderComposeCoord(&neck);
    EffectPoint middle;
    if (!effectProject(neck.workm, &GLOW_AT, &middle) || middle.depth <= NEARER) {
        return;
    }
    // The top runs from 2640 to 3960, so at depth 100 the radius is 26 to 39. The depth test above
    // also keeps the divisor above zero.
    const s32 radius = (RADIUS + FLICKER * (randomNext() & 15)) / middle.depth;
    for (s32 angle = 0; angle < SECTOR * SECTORS; angle += SECTOR) {
        const GlowCorner from = {effectAround(middle, radius, angle), DIM},
                         to = {effectAround(middle, radius, angle + SECTOR), BRIGHT};
        // The outer corner is given twice, which folds the quad into a triangle, one of eight
        // around the middle.
        effectAddGlowQuad({middle, MIDDLE}, from, to, to, middle.depth - NEARER);
    }
}

void _record(const GfxCoord& neck, Work& chaser) {
    const VECTOR3 place = jointPlace(neck, GLOW_AT);
    const SVECTOR newest = shortVector(place.vx, place.vy, place.vz);
    if (!chaser.hasTrail) {
        chaser.hasTrail = true;
        // At first all points share one place, so no ribbon stretches from unset ones.
        std::ranges::fill(chaser.trail, newest);
    }
    // Copied from the back because the ranges overlap; the oldest point drops out.
    std::copy_backward(chaser.trail, chaser.trail + TRAIL_POINTS - 1, chaser.trail + TRAIL_POINTS);
    chaser.trail[0] = newest;
}

/// A point of the trail on the screen, and its two edges.
struct Rung {
    EffectPoint middle, edges[2];
    bool isShown;
};

/// Across the way from one point to the next; the strip is narrower from afar.
DVECTOR _across(const EffectPoint& from, const EffectPoint& to) {
    constexpr s32 WIDTH = 50;
    // The way turned by a quarter: a step of (10, 0) gives (0, -10). Normalised to a length of
    // 4096 and shifted by 12 with a half width of 20, it becomes (0, -20).
    const VECTOR way = {to.y - from.y, from.x - to.x, 0, 0};
    SVECTOR across;
    VectorNormalS(&way, &across);
    const s32 half = gDisplayState.screenDistance * WIDTH / to.depth / 4;
    return {static_cast<s16>(across.vx * half >> 12), static_cast<s16>(across.vy * half >> 12)};
}

void _widen(Rung& rung, const DVECTOR& half) {
    const EffectPoint& middle = rung.middle;
    rung.edges[0] = {static_cast<s16>(middle.x + half.vx), static_cast<s16>(middle.y + half.vy),
                     middle.depth};
    rung.edges[1] = {static_cast<s16>(middle.x - half.vx), static_cast<s16>(middle.y - half.vy),
                     middle.depth};
}

void _drawTrail(const Work& chaser) {
    constexpr s32 NEARER = 10, LIGHT = 136, FADES_BY = 8;
    Rung before = {};
    for (s32 i = 0; i < TRAIL_POINTS; i++) {
        Rung rung = {};
        rung.isShown =
            effectProject(gGfxViewCoord.workm, &chaser.trail[i], &rung.middle) && rung.middle.depth > NEARER;
        if (rung.isShown && i > 0) {
            const DVECTOR half = _across(before.middle, rung.middle);
            _widen(rung, half);
            if (i == 1) {
                // The newest point has none before it, so it borrows the width of the first
                // stretch.
                _widen(before, half);
            }
        }
        // A hidden point leaves a gap on both sides of it.
        if (rung.isShown && before.isShown) {
            // Falls from 128 at the first stretch by 8 each; it stays at or above 0 up to i = 17.
            const u8 red[] = {static_cast<u8>(LIGHT - FADES_BY * i), 0, 0};
            effectAddGlowQuad({before.edges[0], red}, {before.edges[1], red}, {rung.edges[0], red},
                              {rung.edges[1], red}, rung.middle.depth - NEARER);
        }
        before = rung;
    }
}

} // namespace

void drawGlow(const Task* task, Work& chaser) {
    GfxCoord& neck = partOf(task, NECK);
    const bool isDark =
        chaser.isIn(statesOf(DISSOLVES, BURNS, DISSOLVES_IN_SCENE)) || task->extra.tmd->flags & TMD_HIDDEN;
    if (!isDark) {
        _drawDisc(neck);
    }
    _record(neck, chaser);
    if (!isDark) {
        _drawTrail(chaser);
    }
}

} // namespace actor_403000
