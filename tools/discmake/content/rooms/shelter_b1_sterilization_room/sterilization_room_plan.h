// The sterilization room's views and things by name, and what is said there.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "rooms/shelter_b1_sterilization_room/sterilization_room.h"

namespace sterilization_room {

enum View : u8 {
    VIEW_HALL = 1,
    VIEW_HALL_SOUTH,
    VIEW_HALL_NORTH,
    VIEW_CHAMBER_SOUTH,
    VIEW_CHAMBER_NORTH,
    VIEW_WEST_SOUTH,
    VIEW_WEST_NORTH,
    VIEW_TELEPHONE,
    VIEW_TO_TUNNEL,
    VIEW_RED_SOUTH,
    VIEW_RED_NORTH,
    VIEW_HATCH = 18,
    VIEW_CALL,
    VIEW_LATER_HALL,
    VIEW_SOLDIER,
    VIEW_BEFORE_SOLDIER,
};
enum Thing : u8 { THING_TELEPHONE = 38, THING_BOX, THING_MEDICINE = 42 };

void addTexts(RoomPlan& room);

} // namespace sterilization_room
