// Stains on the ground.
#pragma once

#include "main/models/coord.h"

/// Draws a glow in the x-z plane of a composed frame. `frame` 0 to 7; `palette` 0 to 5.
void _effectDrawAnimatedGroundQuad(const GfxCoord* coord, s32 halfSize, u32 frame, u32 palette);
