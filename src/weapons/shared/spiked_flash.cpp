/*
 * Draws a flash as a flare sprite, a tint over the whole screen and a ring of glowing spikes, and
 * lights the room around it. Drawing keeps no state: size, turn and brightness come from the
 * EffectWork, the rest from the SpikedFlash. The light lives on in a shared transient slot, which
 * lightSpikedFlash() fills and dimSpikedFlash() then shrinks call by call.
 */
#include "weapons/shared/spiked_flash.h"

#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_glow.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

namespace {

constexpr s32 FLASH_LIGHT = 0; // its transient light
/// It fades from the inner radius to the outer one, which has to lie farther away: else it lights nobody.
constexpr EffectLight _gLight = {4096, 4096, 4096, 4000, 4800};
constexpr s32 LIGHT_STEP = 400;

constexpr s16 FOOT_RADIUS = 256, FOOT_HALF_ANGLE = 192, TIP_DROP = 512;

SVECTOR _around(s32 angle, s32 radius, s16 z) {
    // A turn is 4096 and so is a sine of 1.0, hence the shift by 12: angle 0 gives (0, radius),
    // 1024 gives (radius, 0).
    return {static_cast<s16>(radius * rsin(angle) >> 12), static_cast<s16>(radius * rcos(angle) >> 12), z, 0};
}

void _drawSpike(const GfxCoord* frame, s32 angle, u8 brightness, const SpikedFlash& flash) {
    // Left foot, tip, middle of the foot, right foot: the middle is the one corner that gets a
    // color below. One corner that can't be projected drops the whole spike.
    const SVECTOR corners[] = {_around(angle - FOOT_HALF_ANGLE, FOOT_RADIUS, 0),
                               _around(angle, flash.reach, -TIP_DROP), _around(angle, FOOT_RADIUS, 0),
                               _around(angle + FOOT_HALF_ANGLE, FOOT_RADIUS, 0)};
    EffectPoint at[4];
    s32 depth = 0;
    for (s32 i = 0; i < 4; i++) {
        if (!effectProject(frame->workm, &corners[i], &at[i])) {
            return;
        }
        depth += at[i].depth;
    }
    depth /= 4;
    if (depth < flash.depthMin) {
        return;
    }
    const u8 rgb[3] = {static_cast<u8>(brightness / 2), static_cast<u8>(brightness / 2), brightness};
    effectAddGlowQuad({at[0]}, {at[1]}, {at[2], rgb}, {at[3]}, depth + flash.depthShift);
}

} // namespace

void drawSpikedFlash(const GfxCoord* frame, const EffectWork& work, const SpikedFlash& flash) {
    EffectPoint middle;
    if (effectProject(frame, &middle) && middle.depth >= flash.depthMin) {
        // The depth divides here, so depthMin has to be above 0. The shift is added afterwards, to
        // change the sorting but not the size.
        const s32 halfDiagonal = work.scale * (EFFECT_CELLS_FLARE.width - 1) / middle.depth;
        middle.depth += flash.depthShift;
        effectAddSprite(middle, halfDiagonal, work.angle,
                        effectCell(EFFECT_CELLS_FLARE, 0, EFFECT_PALETTE_FLARE, BLEND_ADD), nullptr);
    }
    const u8 brightness = static_cast<u8>(work.period);
    const u8 grey[3] = {brightness, brightness, brightness};
    effectDrawScreenTint(grey, BLEND_ADD);
    for (s32 i = 0; i < flash.spikeCount; i++) {
        _drawSpike(frame, flash.spikes[i], brightness, flash);
    }
}

void lightSpikedFlash(const GfxCoord* frame, s32 frames) {
    effectLightRoom(FLASH_LIGHT, frame, frames, _gLight);
}

void dimSpikedFlash() {
    s32& inner = gWorldCoordTransientPointLights[FLASH_LIGHT].light.inner;
    // An inner radius of 4000 comes down to 400 in nine calls and stays there, so it doesn't reach
    // 0.
    if (inner > LIGHT_STEP) {
        inner -= LIGHT_STEP;
    }
}

s16 drawSpikeAngle(s32 quarter) {
    // The low ten bits are random and the quarter sits above them: quarter 3 gives 3072 to 4095.
    return static_cast<s16>((randomNext() & 0x3FF) | quarter * 0x400);
}
