// The machines that keep the masked Yrel going: a bright column in a steel frame, which stands in a wall.
// Also the supplies that lie in rooms with such machines.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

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

struct Supplies {
    u8 number; // of the medicine among the stage's things; the rounds have the next one
    u16 medicine;
    PlanPoint medicineAt, roundsAt;
    const char* medicineText;
};
/// A case of medicine and one of rifle rounds.
void addSupplies(RoomPlan& room, const Supplies& supplies);
