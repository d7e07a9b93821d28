// What the car park has by day and by night.
#pragma once

#include "gameplay/areas/room.h"
#include "rooms/kit/views.h"

namespace parking_lot {

s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);
s32 cue(s32 number);

/// Not where she stands on boards or asphalt.
constexpr ViewSet DUST_VIEWS = viewSet(2, 3, 4, 5);

} // namespace parking_lot
