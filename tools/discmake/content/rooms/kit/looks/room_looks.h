// What rooms are made of when their plans don't tell: by the words in their names.
#pragma once

#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/room_plan.h"

/// Floor, walls and sky, and how doors look. Each stays as it is where the plan tells it.
void addFinishes(RoomPlan& room);
/// At the glow points of the room's code, or spread over the ceiling; as many as its tables hold.
void addLamps(RoomPlan& room, const RoomModule& module);
/// Along the walls, where it hides nobody and stands in nobody's way. Needs the views.
void addFurniture(RoomPlan& room, const RoomModule& module);
