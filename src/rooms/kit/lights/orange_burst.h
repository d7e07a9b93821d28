// Where a fireball bursts: a ball of fire in an orange ring, with its light on the room. Rooms have one as
// roomVisualEffectsOrangeBurstTask(); this is for those of another size.
#pragma once

#include "vantic/types.h"

struct Task;

struct OrangeBurst {
    s16 radius;             // at first, also that of its ring
    s16 ringGrowth, fading; // in a frame
};
/// Runs the task of such an effect, once a frame.
void orangeBurstRun(Task* task, const OrangeBurst& burst);
