// What the first basement's main corridor says.
#pragma once

#include "vantic/types.h"

namespace b1_main_corridor {

enum Caption : u8 {
    CAPTION_NO_CURRENT = 1,
    CAPTION_LIFT_HALL_OPENS,
    CAPTION_ARMORY,
    CAPTION_QUARTERS,
    CAPTION_BLOCKED,
    CAPTION_STERILIZATION,
    CAPTION_CONTROL_TUNNEL,
    CAPTION_TRANSFER_TUNNEL,
    CAPTION_SPEAKER,
    CAPTION_SWITCH,
    CAPTIONS_OF_THINGS,
    CAPTION_DREAM = 40, // of our own disc: other files end before it
};

} // namespace b1_main_corridor
