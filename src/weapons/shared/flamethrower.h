// A flamethrower below a rifle: a nozzle with its pilot flame, and the balls of fire that it throws. The
// heroine's and her companion's are the same but for a few numbers.
#pragma once

#include "gameplay/heroine/weapon_effect.h"

struct Flamethrower {
    s32 flame;  // the effect that it throws
    s32 key;    // of that one's attack
    s32 light;  // its transient light
    s32 holder; // the task slot of who carries it
};
/// One frame of the nozzle's effect, which does what FlamethrowerRequest asks.
void burnNozzle(Task* task, const Flamethrower& thrower);
/// One frame of a ball of fire. Its spawn argument is its speed; the faster, the larger.
void burnFlameBall(Task* task, const Flamethrower& thrower);
