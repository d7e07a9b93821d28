/*
 * Draws a growing pale disc, with a ring on request, that holds its brightness for a while and
 * then fades out. A counter shared by all these tasks lets a new one end the older: each keeps the
 * count from its own start and ends on its next turn once the counter has moved on.
 */
#include "rooms/kit/lights/hit_flash.h"

#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"

namespace {

s16 _gNewestFlash;

} // namespace

/// `scale` is its brightness, `angle` its radius.
void hitFlashRun(Task* task, bool hasRing) {
    constexpr s16 BRIGHTNESS = 192, RADIUS = 512, GROWTH = 24, FADES_FROM = 9, FADE = 24;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    if (task->state == 0) {
        work.scale = BRIGHTNESS;
        work.angle = RADIUS;
        work.index = ++_gNewestFlash;
        task->state = 1;
    } else if (work.index != _gNewestFlash) {
        effectKillTask(&work, task);
        return;
    }
    const u8 shade = static_cast<u8>(work.scale);
    const u8 rgb[3] = {shade, shade, static_cast<u8>(shade / 2)};
    GfxCoord* const frame = effectCoordOf(task);
    work.angle += GROWTH;
    effectRecompose(frame);
    if (hasRing) {
        effectDrawOuterGlowBand(frame, 2 * work.angle, 0, rgb);
    }
    effectDrawGouraudDisc(frame, 4 * work.angle, rgb);
    if (++work.age >= FADES_FROM) {
        work.scale -= FADE;
    }
    // Eight fades of 24 bring 192 to 0 and the task ends there, so the brightness never turns
    // negative.
    if (work.scale < FADE) {
        effectKillTask(&work, task);
    }
}
