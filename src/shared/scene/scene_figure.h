// Walkers that are there for one scene only, by what they do in their first frame:
//
//     walkerTask<Walker<PARTS>, _gGolem, walkerUpdate, sceneFigureWaits>
#pragma once

#include "main/memory/gameflags.h"
#include "main/tasks/task.h"
#include "shared/figures/walker.h"

/// Its script shows it, and hides it again: other visits don't see it.
inline void sceneFigureWaits(Task* walker) {
    walkerSetDrawFlags(walker, 0);
}

/// It stands there until its scene has taken it away, which the flag tells from `VALUE` on.
template <s32 FLAG, s32 VALUE = 1> void sceneFigureLeaves(Task* walker) {
    if (gameFlagGetNibble(FLAG) >= VALUE) {
        taskKill(walker);
    }
}
