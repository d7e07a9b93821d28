// What scripts tell the west elevator hall, and what its tests start by themselves.
#pragma once

#include "vantic/types.h"

namespace west_elevator_hall {

/// The room opens and closes the lift's doors, its effects light the lamp over them.
enum Message : s32 { MESSAGE_LIGHT_BAY = 3100, MESSAGE_OPEN_DOORS = 5100, MESSAGE_CLOSE_DOORS };

/// The lift opens, and she steps out.
void playArrival();

} // namespace west_elevator_hall
