// Where she walks while a view shows.
#pragma once

#include "discmake/content/rooms/room_ground.h"

#include <map>
#include <vector>

/// By the views' numbers, in one of the room's states: a place each two steps.
std::map<u8, std::vector<GroundPlace>> walkedPlaces(const RoomPlan& room, u8 state = 1);
