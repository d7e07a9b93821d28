// What the cellar has by day and by night.
#pragma once

#include "vantic/types.h"

struct Task;

namespace cellar {

/// The cabinet with the old pistol.
s32 command(s32 number);
/// The lamps shine when the underpass's second switch is on.
void drawFlares(Task* effects);

} // namespace cellar
