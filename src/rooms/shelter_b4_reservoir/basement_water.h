// What the reservoir's water changes in the fourth basement: once it is let out, the sewers carry it, and the
// basin can be walked into.
#pragma once

#include "gameplay/collision/grid_patch.h"
#include "gameplay/effects/effect.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/water/water.h"

namespace b4_water {

inline bool isReservoirDrained() {
    return gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) != 0;
}

/// Shows or hides what lies over whoever is in the water, in all views of a room.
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

/// For the start of a room's effects: creatures splash only while there is water.
inline void splashInWaterOnly(Task*) {
    if (gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) != 1) {
        gRoomEffectWaterRippleId = gRoomEffectWaterSprayId = 0;
    }
}

/// One band, with its crest at the far side.
constexpr WaterSurface surface(s16 x, s16 z, s16 width, s16 depth, s16 strips,
                               WaterAxis axis = WATER_ALONG_Z) {
    return {.x = x, .z = z, .width = width, .depth = depth, .strips = strips, .axis = axis, .bands = 1};
}

} // namespace b4_water
