// What the saloon's kitchen has by day and by night.
#pragma once

#include "gameplay/areas/area.h"
#include "rooms/kit/room_logic.h"
#include "stages/saltreach/desert_residents.h"
#include "vantic/gte_types.h"

namespace kitchen {

/// The ends of its four tubes.
constexpr SVECTOR LAMPS[] = {{-1473, -2181, 2416, 0}, {-1473, -2181, 2023, 0}, {197, -2161, 2973, 0},
                             {-197, -2161, 2973, 0},  {-70, -2790, -370, 0},   {-70, -2790, 370, 0},
                             {70, -2790, -370, 0},    {70, -2790, 370, 0}};

extern const RoomLogic ROOM;

/// They have smelt the steaks.
extern AreaPlacement sucklerPlacements[];
constexpr AreaVariant SUCKLERS = {sucklerPlacements, gFilesOf<BLOOD_SUCKLER>};

} // namespace kitchen
