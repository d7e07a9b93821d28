// The junk yard, as others know it, and what it has by day and by night.
#pragma once

#include "vantic/types.h"

/// By night, while the room is there: what lies over the ledge onto which a creature drops.
void saltreachNightJunkYardSetEventSpriteBatchHidden(u8 isHidden);

namespace junk_yard {

/// What she says at the hook of the rope, and at a wreck in which something is left.
s32 command(s32 number);

} // namespace junk_yard
