// Fences around furniture, as low as her knees, which nobody sees.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// She stays on the side of `out`.
struct PlanFence {
    PlanPoint from, to, out;
};

constexpr float FENCE_HEIGHT = 480;

bool isOnFloor(const RoomPlan& room, PlanPoint at);

/// Behind her shoulder as she walks along the wall, and in nobody's way.
bool isFlatOnWall(const RoomPlan& room, const PlanProp& prop);

/// Whether she meets it on the floor. What has a ground of its own is for standing on, and needs no fence.
bool isFenced(const RoomPlan& room, const PlanProp& prop);

/// What is in her way: furniture, and the posts of lamps.
std::vector<PlanProp> standingProps(const RoomPlan& room);

/// Around all of these that are fenced, as they stand in the room. Fences leave no place that is too narrow
/// for her: there she would slip through a corner, since the game ignores the edges of faces while she
/// touches another one, and the faces behind would push her on, even out of the room.
std::vector<PlanFence> roomFences(const RoomPlan& room, const std::vector<PlanProp>& props);
