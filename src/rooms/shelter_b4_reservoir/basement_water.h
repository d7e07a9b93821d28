// What the reservoir's water changes in the fourth basement: once it is let out, the sewers carry it, and the
// basin can be walked into.
#pragma once

#include "gameplay/collision/grid_patch.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/water/water.h"

namespace b4_water {

inline bool isReservoirDrained() {
    return gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) != 0;
}

/// What lies over whoever is in the water, in all views of a room.
inline void showOverWaders(s32 views, bool isShown) {
    for (s32 view = 1; view <= views; view++) {
        sceneHideSprite(view, WATER_SPRITES, !isShown);
    }
}

/// Steps lead into the water: a wall before them keeps her out while it is deep.
inline void barSteps(const WorldCollisionGrid& wall, bool areBarred) {
    if (areBarred) {
        gridPatchApplyBox(wall, {});
    } else {
        gridPatchEndBox(wall);
    }
}

} // namespace b4_water
