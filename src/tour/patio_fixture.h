// For tests that go from the fountain to the square: both it and the patio as they are late in the story.
#pragma once

#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "stages/meridane/meridane_areas.h"

/// All doors are open, and nobody is there any more.
inline void openPatio() {
    constexpr GameLocationKey SQUARE = {.area = area::MeridaneSquare, .stage = STAGE_MERIDANE},
                              PATIO = {.area = area::MeridanePatio, .stage = STAGE_MERIDANE};
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4);
    areaSetPlacementVariant(&SQUARE, 2, 1);
    areaSetPlacementVariant(&PATIO, 6, 1);
}
