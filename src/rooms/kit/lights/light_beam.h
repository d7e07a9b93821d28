// A beam of light that stands on a point of the room: wide, soft, and round at its ends.
#pragma once

#include "main/models/coord.h"

/// Draws it up along the y axis of a composed frame. The colour has four bits a channel, red first; at a
/// brightness of 16 each has its full light.
void lightBeamDraw(const GfxCoord& frame, u32 color, s32 brightness);
