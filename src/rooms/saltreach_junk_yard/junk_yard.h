// The junk yard, as others know it.
#pragma once

#include "vantic/types.h"

/// By night, while the room is there: what lies over the ledge onto which a creature drops.
void saltreachNightJunkYardSetEventSpriteBatchHidden(u8 isHidden);
