// Walls round what a room's code tells of it, for plans without an outline.
#pragma once

#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/room_plan.h"

/// Makes the outline, if the plan has none, and then for each way in that has no door yet a door behind it.
void addOutline(RoomPlan& room, const RoomModule& module);
