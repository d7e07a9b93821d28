// The stages' lists of what won battles bring, gathered from the plans of their rooms.
#pragma once

#include "discmake/content/rooms/room_plan.h"

#include <span>

RoomTables rewardTables(std::span<const RoomPlan> rooms);
