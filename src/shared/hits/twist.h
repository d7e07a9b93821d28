// What a hit leaves for a moment: the creature's chest twists, or nods.
#pragma once

#include "vantic/gte_types.h"

#include <initializer_list>

struct Task;

/// Lies in a creature's work.
struct HitTwist {
    SVECTOR angles; // zeroes when it is over

    /// To any side and up or down. Draws once.
    void start();
    /// Backwards. Draws once.
    void startNod();
    bool isOn() const { return angles.vx || angles.vy; }
    /// Once a frame, after the clip's tick: on these parts of the model, and less each time.
    void step(const Task* task, std::initializer_list<u8> parts);
};
