// The upper sewer, for its plan and its tests.
#pragma once

#include "vantic/types.h"

namespace upper_sewer {

enum View : u8 { VIEW_BASIN = 3, VIEW_PAST_HATCH = 8, VIEW_OF_LEDGE, VIEW_OF_HATCH = 13 };
/// Of these views' sprites: the hatch's lid.
constexpr s32 LID = 1;
constexpr View LID_VIEWS[] = {VIEW_BASIN, VIEW_PAST_HATCH, VIEW_OF_LEDGE, VIEW_OF_HATCH};

enum Caption : s32 {
    CAPTION_HATCH = 1, // a place has the same command
    CAPTION_OPENS,
    CAPTION_IS_OPEN = 6,
    CAPTION_TO_RESERVOIR,
    CAPTION_TO_WATER_SUPPLY,
};
constexpr s32 CUE_LID_FALLS = 4;

} // namespace upper_sewer
