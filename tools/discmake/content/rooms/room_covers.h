// What stands in front of her: where a view's camera sees furniture or a lamp post between itself and a place
// to which she comes, the picture's part is drawn once more over her.
#pragma once

#include "discmake/content/rooms/room_module.h"
#include "discmake/content/rooms/room_plan.h"

/// Where she stands while a view shows, by the views' numbers: a place each two steps.
std::map<u8, std::vector<PlanPoint>> walkedPlaces(const RoomPlan& room);

/// For the views for which the plan names no covers and the room's code has sprites.
void addCovers(RoomPlan& room, const RoomModule& module);
