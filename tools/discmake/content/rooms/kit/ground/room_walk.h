// Where she walks in a room, and while which view shows.
#pragma once

#include "discmake/content/rooms/kit/ground/room_ground.h"

#include <map>
#include <span>
#include <vector>

/// Where she walks while each view shows, in one of the room's states: a place each two steps.
std::map<u8, std::vector<GroundPlace>> walkedPlaces(const RoomPlan& room, u8 state = 1);

/// The view that shows once she has gone there from `here`, where it was `view`.
u8 viewAfter(const RoomPlan& room, const GroundPlace& here, PlanPoint to, u8 view);

/// The corners of her way to the nearest place in there, round all that stands in the room; none where no way
/// leads. `others` are in the way, too: what only the room's code puts there is unknown here.
std::vector<PlanPoint> wayInto(const PlanAction& goal, const RoomPlan& room, u8 state,
                               const GroundPlace& from, std::span<const PlanPoint> others = {});
