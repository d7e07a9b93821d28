// What the back street has by day and by night.
#pragma once

#include "gameplay/areas/room.h"
#include "vantic/gte_types.h"

namespace back_street {

constexpr s32 SOUND_WIND = 0x52050006; // by day

/// Two tubes, then lamps beside the doors.
constexpr SVECTOR LAMPS[] = {{900, -2620, 3290, 0},  {1900, -2620, 3290, 0}, {3000, -2620, 3290, 0},
                             {4000, -2620, 3290, 0}, {170, -2450, 900, 0},   {170, -2450, 2500, 0},
                             {5000, -2600, 170, 0},  {7150, -2600, 170, 0},  {10530, -2500, 5000, 0},
                             {8050, -2500, 13330, 0}};

s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);

} // namespace back_street
