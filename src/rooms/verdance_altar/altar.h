// What the altar's files share.
#pragma once

#include "vantic/types.h"

struct Task;

namespace verdance_altar {

/// The lever and its light as the story has them.
void resetSwitch();
/// One picture of the lever on its way, on or off: six calls bring it there.
void stepSwitch(s32 isOn);
void useSwitch();

void resetPlates();
/// In each frame: her steps, what they come to, and the curtain of light round her.
void watchPlates();

} // namespace verdance_altar
