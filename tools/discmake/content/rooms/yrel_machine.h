// The machines that keep the masked Yrel going: a bright column in a steel frame, which stands in a wall.
#pragma once

#include "discmake/content/rooms/room_plan.h"

#include <vector>

/// What is left of its casing hangs before the column. The room's code shows it, in each view by itself.
struct BrokenMachine {
    u8 view, batch;
    PlanPoint towardsCamera; // 1 along one axis
};
/// `inward` is 1 along one axis: from the wall into the room.
void addYrelMachine(RoomPlan& room, PlanPoint atWall, PlanPoint inward,
                    const std::vector<BrokenMachine>& broken);
/// What is said there. The room answers the command.
void addYrelMachineText(RoomPlan& room, u8 command, PlanPoint atWall, PlanPoint inward);

/// A case of medicine, or of rounds.
void addSupplyCase(RoomPlan& room, PlanPoint at);
