// What the frame of a glutton runs besides its state.
#pragma once

#include "shared/creatures/glutton/glutton.h"

namespace glutton {

/// What hits the heroine has landed. Replays depend on the order of its draws.
void takeHits(Enemy* enemy, Task* task, Work& glutton);
/// The swipe's hold, in whatever state.
void keepHerPinned(Work& glutton);

} // namespace glutton
