// Plasma: rings of energy spread around the heroine and throw back whoever is near.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"

#include <iterator>

namespace {

/// One inside the other; the inner ones are steeper.
struct EffectBandShape {
    // baseRadius is added to the spreading radius; lift and spread say how far the faint edge lies
    // above and outside the bright one.
    s16 baseRadius, lift, spread;
};
// The rise over the width is 4, 2 and 1 at the start, from the innermost band outwards.
constexpr EffectBandShape _gPlasmaBandShapes[3] = {{256, 2048, 512}, {512, 1536, 768}, {768, 1024, 1024}};
/// Where each segment begins its pictures.
s16 _gPlasmaBandFrameOffsets[3][RING_SEGMENTS];

enum PlasmaState : s32 { PLASMA_STARTS = 0, PLASMA_SPREADS = 1, PLASMA_SPREADS_WIDE = 2 };

/// The cast's `index` is the level from 0. What changes with time, by its field of the record:
struct PlasmaShape {
    // These are references into the cast's record, so writing to them changes the task, even
    // through a const PlasmaShape. The shape must not outlive the record.
    s16& brightness;
    s16& radius;
    s16& lift;
    s16& spread;

    explicit PlasmaShape(EffectWork& cast)
        : brightness(cast.scale), radius(cast.angle), lift(cast.period), spread(cast.step) {}
};

// The bright edge lies level with the frame and the faint one above it, as negative y is up. On
// the first frame band 0 runs from radius 256 to radius 768 at height 2048.
void _plasmaDrawRingBand(const PlasmaShape& plasma, const GfxCoord* frame, s32 band, s32 clock) {
    const EffectBandShape& shape = _gPlasmaBandShapes[band];
    const s32 radius = shape.baseRadius + plasma.radius;
    const u8 level = static_cast<u8>(plasma.brightness);
    const u8 rgb[3] = {level, level, level};
    drawRingBand(frame,
                 {.bright = {radius, 0},
                  .faint = {radius + plasma.spread + shape.spread, -(shape.lift + plasma.lift)}},
                 _gPlasmaBandFrameOffsets[band], clock, RING_PALETTE_PALE, rgb);
}

/// They rise above each other, each fainter than the one before.
void _drawHalos(const Task* task, const EffectWork& cast, s32 brightness) {
    const bool isWide = task->state == PLASMA_SPREADS_WIDE;
    // Level 1 has two halos, levels 2 and 3 have three.
    const s32 halos = isWide || cast.index == 1 ? 3 : 2;
    // A copy, because the loop moves it further for each halo and the cast's own frame must stay
    // where it is.
    GfxCoord risen = *effectCoordOf(task);
    for (s32 i = 0; i < halos; i++) {
        const s32 radius = 64 * (i + 1) * cast.age;
        // At 160 the first halo is 160, 160, 240 and the second half of that. Blue gets half as
        // much again, so a starting brightness above 170 would overflow its byte.
        const u8 rgb[3] = {static_cast<u8>(brightness >> i), static_cast<u8>(brightness >> i),
                           static_cast<u8>(brightness * 3 / 2 >> i)};
        effectMoveBy(&risen, {0, static_cast<s16>(-(isWide ? 128 : 64) * cast.age), 0, 0});
        effectDrawOuterGlowBand(&risen, radius, isWide ? radius : 256 + 128 * cast.index, rgb);
    }
}

void _start(Task* task, EffectWork& cast) {
    constexpr s16 BRIGHTNESS = 160;
    const s32 level = attachmentCastLevel() - 1;
    cast.index = static_cast<s16>(level);
    PlasmaShape(cast).brightness = BRIGHTNESS;
    // All casts share these offsets, so a new one shuffles them for any other still on screen.
    for (s16* const band : _gPlasmaBandFrameOffsets) {
        shuffleBand(band);
    }
    startCastSound(1, effectCoordOf(task));
    vibrateForCast(16 + 4 * level);
    // Any state but PLASMA_STARTS keeps this from running twice; the wide one also selects larger
    // halos and faster rings.
    task->state = level == 2 ? PLASMA_SPREADS_WIDE : PLASMA_SPREADS;
}

void _advance(const Task* task, EffectWork& cast) {
    constexpr s16 STRIKE_FRAME = 8;
    // The age stands still while the power is held and this isn't called then, so the request goes
    // out once.
    if (cast.age == STRIKE_FRAME) {
        requestTargetEffects();
    }
    PlasmaShape plasma(cast);
    plasma.brightness -= 8;
    // 96, 144 or 192 a frame by level.
    plasma.radius += task->state == PLASMA_SPREADS_WIDE ? 192 : static_cast<s16>(96 + 48 * cast.index);
    // The faint edge sinks while the rings widen, so they flatten. After the 18 steps that are
    // still drawn it is 576 lower, less than the smallest lift of 1024.
    plasma.lift -= 32;
    plasma.spread += 32;
}

} // namespace

/// Held, it stands still and is seen.
void plasmaCastTask(Task* task) {
    constexpr s32 DARKEST = 8;
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& cast = *effectWorkOf(task);
    // A held cast skips its ageing and its changes but is still drawn below, with the same clock.
    if (!powerIsHeld()) {
        cast.age++;
        if (task->state == PLASMA_STARTS) {
            _start(task, cast);
        } else {
            _advance(task, cast);
        }
    }
    const PlasmaShape plasma(cast);
    // From 160 by 8 a frame the brightness gets to 8 on frame 20, which ends the cast undrawn.
    if (plasma.brightness <= DARKEST) {
        effectKillTask(&cast, task);
        return;
    }
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    for (s32 band = 0; band < static_cast<s32>(std::size(_gPlasmaBandShapes)); band++) {
        _plasmaDrawRingBand(plasma, frame, band, cast.age);
    }
    _drawHalos(task, cast, plasma.brightness);
}
