// The flare: a red light that swells in the heroine's hand, then bursts and reaches every creature.
#include "cy/shared/item_effect.h"
#include "cy/shared/power_cast.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/blend_mode.h"

namespace {

// One task runs the light through three states: it sets up, swells for 30 frames, then fades until
// it kills itself. Brightness and radius live in EffectWork and the countdown in the spawn
// argument, which the start overwrites. The creatures are reached only when the countdown hits
// zero, in the same frame that sets the brightness for the flash.
constexpr s32 SOUND = static_cast<s32>(0xE03D0001);

struct FlareColor {
    u8 rgb[3];
    // Green is a quarter and blue half of the red: level 160 gives 160, 40, 80. Levels must stay
    // within 0 to 255, as the casts would wrap.
    explicit constexpr FlareColor(s32 level)
        : rgb{static_cast<u8>(level), static_cast<u8>(level >> 2), static_cast<u8>(level >> 1)} {}
};

// EffectWork::scale is its brightness, `angle` its radius; the task's argument counts down to the burst.
enum FlareState : s32 { STARTS, SWELLS, FADES };
constexpr s32 SWELL_FRAMES = 30;

void _drawDiscs(const GfxCoord* frame, const EffectWork& work) {
    const FlareColor color(work.scale);
    effectDrawGouraudDisc(frame, work.angle, color.rgb);
    effectDrawGouraudDisc(frame, 2 * work.angle, color.rgb);
}

void _swell(Task* task, EffectWork& work, const GfxCoord* frame) {
    constexpr s16 RADIUS_SHARE = 8, BURST_LEVEL = 255;
    work.scale += work.step;
    // With a step of 8, thirty frames take the brightness from 0 to 240 and the radius from 256 to
    // 2176.
    work.angle += RADIUS_SHARE * work.step;
    const s32 left = --task->spawnArg1.value;
    _drawDiscs(frame, work);
    // Both outer bands close in as the countdown falls, from 2512 to 2048 and from 4000 to 3072.
    effectDrawOuterGlowBand(frame, left * 16 + 2048, 256, FlareColor(work.scale).rgb);
    effectDrawOuterGlowBand(frame, left * 32 + 3072, 192, FlareColor(work.scale / 2).rgb);
    if (left == 0) {
        // Set after drawing, so the jump from 240 to 255 first shows in the next frame, with the
        // screen tint.
        work.scale = BURST_LEVEL;
        requestTargetEffects();
        task->state = FADES;
    }
}

void _fade(Task* task, EffectWork& work, const GfxCoord* frame) {
    constexpr s16 LEVEL_STEP = 8, RADIUS_STEP = 48;
    // Tested before drawing: 255 falls by 8 to 15 over 31 drawn frames, and the 7 that follows
    // ends it. The radius is still 688 then, so it never turns negative.
    if (work.scale <= LEVEL_STEP) {
        effectKillTask(&work, task); // the sound ends by itself
        return;
    }
    const FlareColor color(work.scale);
    _drawDiscs(frame, work);
    // Drawn twice because one additive tint can add no more than a byte per colour.
    effectDrawScreenTint(color.rgb, BLEND_ADD);
    effectDrawScreenTint(color.rgb, BLEND_ADD);
    work.scale -= LEVEL_STEP;
    work.angle -= RADIUS_STEP;
}

} // namespace

void flareEffectTask(Task* task) {
    constexpr s16 FIRST_RADIUS = 256;
    if (endCutOffItem(task, SOUND)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    work.age++;
    switch (task->state) {
    case STARTS:
        task->spawnArg1 = SWELL_FRAMES;
        work.scale = 0;
        work.angle = FIRST_RADIUS;
        // Whole division: 256 / 30 gives 8, which keeps the final brightness of 240 below the byte
        // limit.
        work.step = FIRST_RADIUS / SWELL_FRAMES;
        worldCoordPlaySound(frame, SOUND);
        task->state = SWELLS;
        break;
    case SWELLS:
        _swell(task, work, frame);
        break;
    default:
        _fade(task, work, frame);
        break;
    }
}
