// What rooms are made of when their plans don't tell: by the words in their names.
#pragma once

#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/room_plan.h"

/// Floor, walls and sky, and how doors look. Each stays as it is where the plan tells it.
void addFinishes(RoomPlan& room);
/// Hangs lamps at the glow points of the room's code, or all over the ceiling; as many as its tables hold.
void addLamps(RoomPlan& room, const RoomModule& module);
/// Puts things along the walls, where they hide nobody and stand in nobody's way. Needs the views.
void addFurniture(RoomPlan& room, const RoomModule& module);
