// What a hit leaves for a moment: the creature's chest twists, or nods.
#pragma once

#include "vantic/gte_types.h"

#include <initializer_list>

struct Task;

/// Lies in a creature's work.
struct HitTwist {
    SVECTOR angles; // zeroes when it is over

    /// Twists the chest to any side, and up or down. Takes one random number.
    void start();
    /// Nods backwards. Takes one random number.
    void startNod();
    bool isOn() const { return angles.vx || angles.vy; }
    /// Turns these parts of the model: once a frame, after the clip's tick, and less each time.
    void step(const Task* task, std::initializer_list<u8> parts);
};
