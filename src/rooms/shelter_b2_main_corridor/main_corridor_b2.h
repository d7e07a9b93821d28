// What the second basement's main corridor says, and the places where its code acts.
#pragma once

#include "vantic/types.h"

namespace b2_main_corridor {

enum Caption : u8 {
    CAPTION_HALL_SHUT = 1,
    CAPTION_LABORATORY_SHUT,
    CAPTION_PLATFORM_DEAD,
    CAPTION_NOT_THIS_WAY,
    CAPTION_POWER,
    CAPTION_TO_OBSERVATORY,
    CAPTION_TO_TUNNEL,
    CAPTION_TUNNEL_CLOSED,
    CAPTION_BREEDING_ROOM,
    CAPTION_SEPTIC_TANK,
    CAPTION_HALL,
    CAPTION_LABORATORY,
    CAPTION_TO_TUNNEL_ONCE,
};

enum Action : u8 { ACTION_BEFORE_PLATFORM = 1, ACTION_PLATFORM = 10 };
/// ACTION_PLATFORM's argument
enum Platform : u8 { PLATFORM_TO_OBSERVATORY = 7, PLATFORM_TO_TUNNEL };

} // namespace b2_main_corridor
