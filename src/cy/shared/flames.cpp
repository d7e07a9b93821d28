/*
 * Draws glowing bands that widen with the effect's age while their light sinks in even steps. Both
 * flames read the age first, because _glow raises it, and kills the effect once the light is used
 * up; nothing may touch the record after that.
 */
#include "cy/shared/flames.h"

#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/models/gfx.h"

namespace {

struct Fade {
    s32 brightness, step, end;
};
/// Orange, darker with each frame. False once the effect has ended.
bool _glow(Task* effect, const Fade& fade, u8 (&rgb)[3]) {
    EffectWork& work = *effectWorkOf(effect);
    const s32 level = fade.brightness - fade.step * work.age;
    if (level <= fade.end) {
        effectKillTask(&work, effect);
        return false;
    }
    work.age++;
    rgb[0] = static_cast<u8>(level);
    rgb[1] = static_cast<u8>(level / 2);
    rgb[2] = static_cast<u8>(level / 4);
    effectRecompose(effectCoordOf(effect));
    return true;
}

} // namespace

void stepFlameCone(Task* effect) {
    const s32 age = effectWorkOf(effect)->age;
    u8 rgb[3];
    // Lit at ages 0 to 11, from 192 down to 16; at age 12 the level is 0 and the effect ends.
    if (_glow(effect, {.brightness = 192, .step = 16, .end = 0}, rgb)) {
        effectDrawRaisedGlowBand(effectCoordOf(effect), static_cast<s16>(256 + 64 * age), rgb);
    }
}

void stepFlameRing(Task* effect) {
    constexpr s32 WIDTH = 256;
    const s32 age = effectWorkOf(effect)->age;
    if (age == 0) {
        gfxRotMatrixZ(&effectCoordOf(effect)->coord, effect->spawnArg1.value, 0);
    }
    u8 rgb[3];
    // Falls from 128 to 16 over 15 frames and ends at age 15, where the level is 8.
    if (_glow(effect, {.brightness = 128, .step = 8, .end = 8}, rgb)) {
        effectDrawInnerGlowBand(effectCoordOf(effect), static_cast<s16>(256 + 128 * age), WIDTH, rgb);
    }
}
