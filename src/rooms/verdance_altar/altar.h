// What the altar's files share.
#pragma once

#include "vantic/types.h"

struct Task;

namespace verdance_altar {

/// Sets the lever and its light as the story has them.
void resetSwitch();
/// Moves the lever by one picture, towards on or off: six calls bring it there.
void stepSwitch(s32 isOn);
void useSwitch();

void resetPlates();
/// In each frame: watches her steps, does what they come to, and draws the curtain of light round her.
void watchPlates();

} // namespace verdance_altar
