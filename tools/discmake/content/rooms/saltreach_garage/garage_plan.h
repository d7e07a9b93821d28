// Dunmo's garage as it is by day and by night: one hall with a workbench in the middle, tools on the north
// wall and a car before the gate in the east. The game draws the light of its tubes.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace garage_plan {

constexpr float EAST = 9600, SOUTH = 600, NORTH = 7000;

/// In front of the figures' views stands nothing: who talks here is seen from near by.
enum View : u8 {
    VIEW_FACTORY_DOOR = 1,
    VIEW_JUNK_YARD_DOOR,
    VIEW_HALL,
    VIEW_BENCH,
    VIEW_DUNMO,
    VIEW_KESRA,
    VIEW_DARRO,
    VIEW_BOTH,
    VIEW_SOUTH = 11,
    VIEW_LEAVING = 13, // by night
    VIEW_KESRA_WITH_DARRO = 14,
    VIEW_WITH_DARRO,
};

/// `stage` is that of the town by day or by night.
RoomPlan begin(u8 stage);
/// Number `action` comes from the room's code.
PlanAction place(PlanPoint middle, float width, float depth, u8 action, s32 facing, s32 number = -1);

constexpr u8 CUE = 1; // the script goes on
CaptionText line(CaptionSpeaker who, std::string_view text, u8 view = 0);

} // namespace garage_plan
