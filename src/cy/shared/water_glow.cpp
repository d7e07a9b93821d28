/*
 * Animates and draws a glow whose whole state is in two fields of EffectWork. beginGlow() comes
 * first, then spreadGlow() once a frame until it gives false, then fadeGlow() likewise.
 * drawWaterGlow() reads the radius from there but not the brightness, which has to be in the
 * colours already.
 */
#include "cy/shared/water_glow.h"

#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect.h"
#include "main/frame/display.h"

namespace {

constexpr s16 FADE_STEP = 16;
constexpr s16 FIRST_RADIUS = 128;
constexpr s32 RING_WIDTH = 128;

} // namespace

void beginGlow(EffectWork& work) {
    work.scale = 0;
    work.angle = FIRST_RADIUS;
}

// Brightness may pass its limit by less than a step: a limit of 100 ends at 112. With a step of 32
// and a limit of 256 the radius goes 160, 192, 224, 256, and the fourth call gives false.
bool spreadGlow(EffectWork& work, const GlowGrowth& growth) {
    if (work.scale < growth.brightness) {
        work.scale += FADE_STEP;
    }
    work.angle += growth.radiusStep;
    return work.angle < growth.radiusLimit;
}

// Ends with one step of light left: 48 becomes 32 and goes on, then 16 gives false. The radius
// keeps growing without a limit.
bool fadeGlow(EffectWork& work, const GlowGrowth& growth) {
    work.scale -= FADE_STEP;
    work.angle += growth.radiusStep;
    return work.scale > FADE_STEP;
}

void drawWaterGlow(const GfxCoord* frame, const EffectWork& work, const WaterGlow& glow) {
    const s32 radius = work.angle;
    effectDrawGouraudDisc(frame, radius / 2, glow.color.rgb);
    effectDrawGouraudDisc(frame, radius / 2, glow.color.rgb);
    effectDrawOuterGlowBand(frame, radius, RING_WIDTH, glow.color.divided(2).rgb);
    if (work.age & 1) {
        effectDrawOuterGlowBand(frame, FIRST_RADIUS, radius, glow.flicker.divided(2).rgb);
    }
    if (glow.secondRing) {
        effectDrawOuterGlowBand(frame, radius + glow.secondRing, RING_WIDTH, glow.color.divided(4).rgb);
    }
}

void drawGlowingSparkle(const GfxCoord* frame, s32 age, s32 size, s32 brightness) {
    constexpr s32 STARS = 4;
    constexpr u16 STAR_PALETTE = 0x42C5, GLOW_PALETTES = 0x4310; // of two colours
    EffectPoint centre;
    if (!effectProject(frame, &centre)) {
        return;
    }
    const auto draw = [&](const EffectCell& cell, s32 side, s32 light) {
        const u8 grey = static_cast<u8>(light);
        const u8 rgb[3] = {grey, grey, grey};
        // Dividing by the depth makes the picture shrink with distance: side 2000, span 39 and
        // depth 1000 give 78.
        effectAddUprightSprite(centre, side * cell.span / centre.depth, cell, rgb);
    };
    // What is added last lies below.
    draw(effectCell(EFFECT_CELLS_SPARKLE, age % STARS, STAR_PALETTE, BLEND_ADD), size, brightness);
    // The lowest bit of the frame counter switches between palettes 0x4310 and 0x4311, so the glow
    // flickers.
    draw(effectCell(EFFECT_CELLS_GLOW, 0, static_cast<u16>(GLOW_PALETTES + (gDisplayState.animFrame & 1)),
                    BLEND_ADD),
         size / 2, brightness / 2);
}

void followHeroinesChest(Task* task) {
    constexpr s32 HEIGHT = 1024;
    effectFollowPlayer(task, 0);
    GfxCoord* const frame = effectCoordOf(task);
    // Up is below 0. The height replaces the one that following gave, so the frame is composed
    // again afterwards.
    frame->coord.t[1] = -HEIGHT;
    effectRecompose(frame);
}
