// An arm that stretches out to the heroine. It points along the x axis of its part.
#pragma once

#include "main/models/coord.h"

/// Lies in a creature's work.
struct ArmStretch {
    s16 length; // 4096 for each length of its own that it is longer
    s16 target;

    /// For somebody so far away.
    void aimAt(s32 distance);
    /// Once a frame while it reaches out: in eight steps.
    void grow();
    /// Once a frame afterwards.
    void shrink(s16 by);
    /// After the clip's tick, which undoes it. Thicker by a quarter of what it is longer.
    void show(GfxCoord& arm) const;
};
