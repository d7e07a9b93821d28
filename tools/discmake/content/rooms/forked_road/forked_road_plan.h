// The forked road, for those who look at it from elsewhere.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace forked_road_plan {

constexpr float ROAD_WEST = -4600;
/// In the bay's eastern wall, which has this number. The escalator lies behind it.
constexpr PlanPoint GATE = {-200, -3000};
constexpr u32 GATE_WALL = 4;
constexpr float GATE_WIDE = 1210;

/// The gate is open, and the treads go up: `picture` counts their steps, of which the ninth is the first
/// again.
void showEscalator(RoomPlan& room, s32 picture);

} // namespace forked_road_plan
