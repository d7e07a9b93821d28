/*
 * Projects both ends of a beam to the screen and builds two glows of different width around the
 * line between them. Each has a half disc at either end and two quads that run from the coloured
 * middle line to sides without a colour. Nothing is drawn unless both ends can be projected.
 */
#include "rooms/kit/lights/light_beam.h"

#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "vantic/libgte.h"

#include <initializer_list>

namespace {

/// Half of a disc, that looks along an angle.
void _addCap(const EffectPoint& at, s32 radius, s32 angle, const u8* rgb) {
    constexpr s32 HALF_WEDGE = 512;
    // Each wedge covers a quarter turn: one ends at the angle, the other begins there.
    for (const s32 from : {angle - QUARTER_TURN, angle}) {
        effectAddGlowWedge(at, radius, from, HALF_WEDGE, rgb);
    }
}

} // namespace

void lightBeamDraw(const GfxCoord& frame, u32 color, s32 brightness) {
    constexpr SVECTOR TOP = {0, -4096, 0, 0};
    constexpr s32 HALF_WIDTHS[] = {16384, 32768}; // at depth 1
    EffectPoint low, high;
    if (!effectProject(&frame, &low) || !effectProject(frame.workm, &TOP, &high)) {
        return;
    }
    const s32 flicker = gDisplayState.animFrame & 1 ? 16 : 0;
    const auto channel = [=](u32 shift) {
        return static_cast<u8>(static_cast<s32>(color >> shift & 15) * brightness + flicker);
    };
    const u8 rgb[3] = {channel(8), channel(4), channel(0)};
    const s32 way = ratan2(high.x - low.x, high.y - low.y);
    for (const s32 halfWidth : HALF_WIDTHS) {
        // Widths shrink with depth: at 512 the two layers reach 32 and 64 to each side of the
        // line.
        const s32 atLow = halfWidth / low.depth, atHigh = halfWidth / high.depth;
        _addCap(low, atLow, way + 2 * QUARTER_TURN, rgb);
        _addCap(high, atHigh, way, rgb);
        for (const s32 side : {way - QUARTER_TURN, way + QUARTER_TURN}) {
            effectAddGlowQuad({low, rgb}, {high, rgb}, {effectAround(low, atLow, side)},
                              {effectAround(high, atHigh, side)}, (low.depth + high.depth) / 2);
        }
    }
}
