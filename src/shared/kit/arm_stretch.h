// An arm that stretches out to the heroine. It points along the x axis of its part.
#pragma once

#include "main/models/coord.h"

/// Lies in a creature's work.
struct ArmStretch {
    s16 length; // 4096 for each length of its own that it is longer
    s16 target;

    /// Chooses how long it gets, for somebody so far away.
    void aimAt(s32 distance);
    /// Stretches it: once a frame while it reaches out, in eight steps.
    void grow();
    /// Draws it back: once a frame afterwards.
    void shrink(s16 by);
    /// Shapes the arm after the clip's tick, which undoes it. It is thicker by a quarter of what it is
    /// longer.
    void show(GfxCoord& arm) const;
};
