// What lies in a room for the heroine: each thing has a place, a trigger round it and a caption that asks.
// What is seen of it belongs to the room's props: pictures don't change, so it lies in something.
#pragma once

#include "discmake/content/rooms/room_plan.h"

struct PlanThing {
    u8 number; // among the stage's 64 things: no other room has it, but for the same one by night
    u16 kind;  // an item, 0x100 and more a key item, 0x700 + n a box, 0x800 + n a telephone
    PlanPoint at;
    const char* text;
    u16 state = 1;     // an AreaObjectState
    float reach = 800; // how far from its middle she can ask for it
    float above = 0;   // of its model, if the code has one
    s32 yaw = 0;
};

/// Their commands follow those that the plan has.
void addThings(RoomPlan& plan, const std::vector<PlanThing>& things);
