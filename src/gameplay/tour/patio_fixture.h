// For tests that go from the fountain to the square: both it and the patio as they are late in the story.
#pragma once

#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"

/// All doors are open, and nobody is there any more.
inline void openPatio() {
    constexpr GameLocationKey SQUARE = {.area = 1, .stage = 1}, PATIO = {.area = 3, .stage = 1};
    constexpr s32 FLAG_STORY = 0, FLAG_SCENE = 33;
    gameFlagSetNibble(FLAG_STORY, 5);
    gameFlagSetNibble(FLAG_SCENE, 4);
    areaSetPlacementVariant(&SQUARE, 2, 1);
    areaSetPlacementVariant(&PATIO, 6, 1);
}
