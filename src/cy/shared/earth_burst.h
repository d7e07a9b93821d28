// The flash of light and rays with which the earth powers begin, before an aura takes over that lasts.
#pragma once

#include "cy/shared/power_draw.h"

struct EarthBurst {
    s16 wedgeCount; // rays
    s16 scaleLimit, scaleStep;
};

enum EarthBurstState : s32 { EARTH_BURST_STARTS, EARTH_BURST_GROWS, EARTH_BURST_FADES, EARTH_BURST_ENDS };

/// One frame's growth, which may lead to the task's next state. EffectWork::scale is its brightness, `period`
/// the size of its rays and rings, which stays when the light fades. True in the frame in which the aura is
/// due.
bool stepEarthBurst(Task* task, const EarthBurst& burst);
void spreadEarthRays(s16* yaws, const EarthBurst& burst);
/// Draws discs and rays at a point so far above the frame, and gives that point.
GfxCoord drawEarthBurst(const Task* task, const EarthBurst& burst, s32 height, const s16* yaws,
                        const u8* rgb);
