// The desert chaser as rooms place it: what its two files share.
#pragma once

#include "shared/creatures/desert_chaser/desert_chaser.h"

namespace actor_00100 {

using namespace desert_chaser;

bool isOnMesa();
/// Those that keep her on the mesa. Nothing in other rooms.
void raiseMesaWalls();

// By ChaserState
ChaserStateFunc waitInView, doNothing, burst, leapIn, fallOff, hitDown, lie, burnAway, endLunge, leapBack,
    watch, resumePursuit, rise;

} // namespace actor_00100
