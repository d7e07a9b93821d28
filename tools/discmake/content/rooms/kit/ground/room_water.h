// Water over a room's ground: translucent lines across the pictures of its views, each at its own depth, so
// that whoever wades is seen through the water up to where it ends.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// The water's texels lie here, and beside them what covers figures.
constexpr PlanTexels WATER_TEXELS = {320, 256};

/// The sprites of all views that have it, behind those that cover figures. Takes the finished plan.
void addWater(RoomPlan& room);
