/*
 * Runs the opening flash of a power as a small state machine on the task, with its sizes taken
 * from an EarthBurst. The caller fills the ray angles once, then steps and draws in each frame. It
 * must set the growing state itself, as stepEarthBurst treats any other state as fading.
 */
#include "cy/shared/earth_burst.h"

#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/models/angles.h"

#include <algorithm>

bool stepEarthBurst(Task* task, const EarthBurst& burst) {
    constexpr s16 FADE_STEP = 16, BEST_LEVEL_STEP = 7;
    EffectWork& work = *effectWorkOf(task);
    if (task->state == EARTH_BURST_GROWS) {
        work.scale += burst.scaleStep;
        work.period = work.scale;
        // With a limit of 100 and steps of 30 from 0, the fourth frame reaches 120 and reports the
        // aura, once. Seven frames of fading then lead to 8 and the end.
        if (work.scale > burst.scaleLimit) {
            task->state = EARTH_BURST_FADES;
            return true;
        }
    } else {
        work.scale -= FADE_STEP;
        work.period += attachmentCastLevel() == 3 ? BEST_LEVEL_STEP : 0;
        if (work.scale <= FADE_STEP) {
            task->state = EARTH_BURST_ENDS;
        }
    }
    return false;
}

void spreadEarthRays(s16* yaws, const EarthBurst& burst) {
    constexpr s32 CHANCE = 512;
    spreadRays(yaws, burst.wedgeCount, FULL_TURN / burst.wedgeCount, CHANCE);
}

GfxCoord drawEarthBurst(const Task* task, const EarthBurst& burst, s32 height, const s16* yaws,
                        const u8* rgb) {
    constexpr s32 DISC_RADII[] = {4, 8, 12}, RAY_LENGTH = 6;
    const EffectWork& work = *effectWorkOf(task);
    GfxCoord centre = *effectCoordOf(task);
    effectMoveBy(&centre, {0, static_cast<s16>(-height), 0, 0});
    // At the best level the period grows on while the light fades; the discs stop at the limit,
    // only the rays go further.
    const s32 size = std::min(work.period, burst.scaleLimit);
    for (const s32 radius : DISC_RADII) {
        effectDrawGouraudDisc(&centre, radius * size, rgb);
    }
    drawGlowRays(&centre, RAY_LENGTH * work.period, yaws, burst.wedgeCount, rgb);
    return centre;
}
