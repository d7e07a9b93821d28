// What the frame of a glutton runs besides its state.
#pragma once

#include "shared/creatures/glutton/glutton.h"

namespace glutton {

/// Takes the heroine's hits. Replays depend on the order of their random numbers.
void takeHits(Enemy* enemy, Task* task, Work& glutton);
/// Goes on with the swipe's hold, in whatever state.
void keepHerPinned(Work& glutton);

} // namespace glutton
