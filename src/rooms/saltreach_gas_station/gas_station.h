// What the gas station has by day and by night.
#pragma once

#include "gameplay/areas/room.h"

namespace gas_station {

s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);
/// The sounds of its captions.
s32 cue(s32 number);

} // namespace gas_station
