// Splinters that rain when something breaks: triangles that spin as they fall, grey ones and those of glass.
#pragma once

#include "gameplay/effects/effect.h"
#include "main/models/coord.h"

/// A task's work. It begins at its frame's place.
struct Splinter {
    SVECTOR rotation, spin, speed;
    SVECTOR corners[3];
};

/// Gives it a shape and a way by chance.
void splinterBreakOff(Splinter& splinter);
/// Lets it fall on and draws it, once a frame.
void splinterFall(GfxCoord& frame, Splinter& splinter, s16 gravity);

// --- Of glass. In an effect's record `move` is the way, `pos` the turn of a frame, `step` the speed, `index`
// --- the shade; the task's argument tells how large it is.

/// `way` may have any length.
void glassThrow(Task* task, EffectWork& glass, const SVECTOR& way);
/// Draws it glittering, or not at all when a corner is nearer than `nearest`.
void glassDraw(const GfxCoord& frame, const SVECTOR (&corners)[3], u8 shade, s32 nearest = 0);
