// How divers of any size are seen in their water.
#pragma once

#include "main/models/coord.h"

/// Where one breaks through the surface: drops in a ring around its root, at this height in its frame.
void diverSplash(GfxCoord& root, s32 drops, s32 height);
/// Deep in the water under a floor, which is only a picture: it would be seen through that.
bool diverIsUnderFloor(const VECTOR3& place, s32 waterY);
