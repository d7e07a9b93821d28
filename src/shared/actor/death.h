// How creatures die.
#pragma once

#include "shared/actor/creature.h"

/// Nobody can touch or aim at it any more, its colours fade, and the battle gets its reward.
void creatureFall(Enemy* enemy, Task* task, const void* work, size_t workBytes);
template <typename Work> void creatureFall(Enemy* enemy, Task* task, const Work& work) {
    creatureFall(enemy, task, &work, sizeof(work));
}

/// Once a frame: a little flatter than before, but never quite flat. A height of 4096 is its own.
void sinkFlat(GfxCoord& root, const MATRIX& standing, s16& height);

/// The creature sinks flat, turns translucent, burns and is gone. Lies in its work.
struct SquashDeath {
    MATRIX standing; // the root before it sank
    s16 height;      // 4096 is its own; 0 before it begins
    s16 frames;

    void begin(const Task* task);
    /// Once a frame. The fire burns at a frame of the model, its argument says how large. False when it is
    /// over.
    bool step(const Task* task, GfxCoord& fireCoord, s32 fireArgument);
};
