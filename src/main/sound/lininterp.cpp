// Gain ramps: a level that fades in or out over a number of audio updates.
#include "main/sound/sound_events.h"

#include <algorithm>

namespace {

constexpr u32 FULL_GAIN = 0xFFFF;

} // namespace

// The levels only decide the direction; the gain itself runs between 0 and FULL_GAIN. Equal levels
// or no updates leave a cleared ramp, which linInterpApply() ignores and whose gain already equals
// its target.
void linInterpSetup(LinInterp* ramp, u8 startLevel, u8 endLevel, s32 updateCount) {
    *ramp = {};
    if (startLevel == endLevel || updateCount <= 0) {
        return;
    }
    const bool rises = startLevel < endLevel;
    ramp->gain = rises ? 0 : FULL_GAIN;
    ramp->targetGain = rises ? FULL_GAIN : 0;
    // At least 1, or a very long ramp would never move.
    ramp->step = std::max<s32>(FULL_GAIN / updateCount, 1);
    ramp->direction = rises ? 1 : -1;
    ramp->enabled = 1;
}

void linInterpStep(LinInterp* ramp) {
    const s32 gain = static_cast<s32>(ramp->gain) + ramp->direction * ramp->step;
    const s32 target = static_cast<s32>(ramp->targetGain);
    // Stops at the target instead of passing it: 8 updates give steps of 8191 and reach 65528, so
    // a ninth step lands on 65535.
    const bool isThere = ramp->direction < 0 ? gain <= target : gain >= target;
    ramp->gain = static_cast<u32>(isThere ? target : gain);
}

s32 linInterpApply(const LinInterp* ramp, s32 level) {
    return ramp->enabled ? static_cast<s32>(s64{level} * ramp->gain / FULL_GAIN) : level;
}
