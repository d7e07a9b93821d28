// A flamethrower below a rifle: a nozzle with its pilot flame, and the balls of fire that it throws. The
// heroine's and her companion's are the same but for a few numbers.
#pragma once

#include "main/tasks/task_types.h"

/// The nozzle's first spawn argument.
enum FlamethrowerRequest : s32 {
    FLAMETHROWER_OFF = 0,
    FLAMETHROWER_PILOT = 1,
    FLAMETHROWER_FIRE = 2,
    FLAMETHROWER_TO_PILOT = 3,
    FLAMETHROWER_TO_OFF = 4,
    FLAMETHROWER_ENDS = 5,
};

struct Flamethrower {
    s32 flame;  // the effect that it throws
    s32 key;    // of that one's attack
    s32 light;  // its transient light
    s32 holder; // the task slot of who carries it
};
/// One frame of the nozzle's effect.
void burnNozzle(Task* task, const Flamethrower& thrower);
/// One frame of a ball of fire. Its spawn argument is its speed; the faster, the larger.
void burnFlameBall(Task* task, const Flamethrower& thrower);
