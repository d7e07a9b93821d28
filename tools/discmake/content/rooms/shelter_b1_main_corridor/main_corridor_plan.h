// The first basement's main corridor: a high hall of concrete with doors on all sides, and a narrow way in
// from the south. By night the desert's r08 has the same one.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace main_corridor_plan {

/// Of the lamps below the ceiling a bit for each pair, from the south on: in her dream only the northern ones
/// burn.
constexpr u8 LAMPS_OF_DREAM = 0b1111000;
/// Floor, walls, lamps and what stands there. No doors, views or entries.
RoomPlan hall(u8 stage, u8 area, u8 burning = LAMPS_OF_DREAM);

/// Where a gate is.
enum class Gate : u8 { SOUTH, WEST_SOUTH, WEST_NORTH, NORTH, EAST_NORTH, EAST_SOUTH };
/// One that stays shut, unless the plan gives it an entry.
PlanDoor gate(Gate which);

} // namespace main_corridor_plan
