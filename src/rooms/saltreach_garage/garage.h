// What Dunmo's garage has by day and by night.
#pragma once

#include "rooms/kit/sounds.h"

namespace garage {

inline constexpr RoomSound SOUNDS[] = {{.cue = 9, .sound = 0x52030009}};

} // namespace garage
