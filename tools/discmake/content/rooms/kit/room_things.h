// What lies in a room for the heroine: each thing has a place, a trigger round it and a caption that asks.
// What is seen of it belongs to the room's props: pictures don't change, so it lies in something.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

struct PlanThing {
    u8 number; // among the stage's 64 things: no other room has it, but for the same one by night
    u16 kind;  // an item, 0x100 and more a key item, 0x700 + n a box, 0x800 + n a telephone
    PlanPoint at;
    const char* text = nullptr; // null for what the room's code gives or opens by itself, as a telephone
    u16 state = 1;              // an AreaObjectState
    float reach = 800;          // how far from its middle she can ask for it
    float above = 0;            // of its model, if the code has one
    s32 yaw = 0;
};

/// Their commands follow those that the plan has.
void addThings(RoomPlan& plan, const std::vector<PlanThing>& things);

/// For the tables of all rooms. The build fails when two rooms of a stage have a thing of the same number:
/// who takes one would take the other. What the town has only by night gets its first state among the things
/// of the day, since a new game looks there alone.
void joinThings(RoomTables& tables);
