// Where the doors lead of rooms whose plans don't tell.
#pragma once

#include "vantic/types.h"

#include <span>

/// By way in, from 1 on, the area behind it; 0 where scenes bring her alone. Empty for a room that isn't
/// listed. Of two ways into the same area the first leads to the first one there.
std::span<const u8> roomNeighbours(u8 stage, u8 area);
