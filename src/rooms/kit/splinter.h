// Splinters that rain when something breaks: grey triangles that spin as they fall.
#pragma once

#include "gameplay/models/coord.h"

/// A task's work. It begins at its frame's place.
struct Splinter {
    SVECTOR rotation, spin, speed;
    SVECTOR corners[3];
};

/// Its shape and its way, by chance.
void splinterBreakOff(Splinter& splinter);
/// In each frame: it falls on, and is drawn.
void splinterFall(GfxCoord& frame, Splinter& splinter, s16 gravity);
