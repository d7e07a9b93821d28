// What the general store has by day and by night.
#pragma once

#include "gameplay/areas/room.h"

namespace general_store {

s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);
/// The switch, and what she says at the window.
s32 obey(s32 command);
s32 cue(s32 number);

} // namespace general_store
