// A beam of light in a faint ribbon, in pieces, so that things stand before and behind it.
#pragma once

#include "vantic/gte_types.h"
#include "vantic/types.h"

struct BeamLook {
    s16 halfWidth; // of the ribbon, in pixels at depth 768
    u8 ribbon[3];  // in its middle; it fades to both sides
    u8 line[3];
};

/// Draws it between two points of a composed frame. What comes too close to the camera is left out.
void drawBeam(const MATRIX& frame, const SVECTOR& from, const SVECTOR& to, const BeamLook& look);
