// The dilapidated house as it is by day and by night.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace house_plan {

constexpr float WEST = -6300, EAST = 1700, SOUTH = -3030, NORTH = 1700, HEIGHT = 2900;
constexpr float WALL = -4000, GAP_NORTH = -1450; // a wall with a gap in the south; she is hidden behind it
constexpr float EAST_ROOM = -400;                // where the view changes

enum View : u8 { VIEW_WEST = 2, VIEW_MIDDLE = 3, VIEW_EAST = 5 };

struct Weather {
    Finish sky; // behind windows, and above the holes
    u32 light;
    float power;
    Light ambient;
};

/// Walls, what is left of the roof, doors and the three views in which she walks.
RoomPlan room(u8 stage, const Weather& weather);

constexpr u8 CUE = 1; // a scene goes on
/// With `frames` in a scene, which goes on with it.
CaptionText kesra(std::string_view text, u8 frames = 0, u8 view = 0);

/// A plain chair. Its back is to the north before the turn.
void addChair(RoomPlan& room, PlanPoint at, s32 yaw);

} // namespace house_plan
