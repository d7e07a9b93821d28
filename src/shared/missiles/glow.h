// What is seen of a fireball: it has no model.
#pragma once

#include "main/models/coord.h"

/// Draws it at a composed frame, once a frame: two flickering billboards, a light on the room, and a glow on
/// the ground where the room allows it. `halfExtent` is that of the ground's; the others follow from it.
void fireballDrawGlow(const GfxCoord& coord, s32 halfExtent);
