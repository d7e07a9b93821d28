// The sterilization room's views, commands and things by name, and what is said there.
#pragma once

#include "discmake/content/rooms/room_plan.h"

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
    VIEW_CALL = 19,
    VIEW_LATER_HALL,
    VIEW_SOLDIER,
    VIEW_BEFORE_SOLDIER,
};
/// The room's code answers them.
enum Command : u8 {
    COMMAND_SCREEN = 4,
    COMMAND_CABLES = 12,
    COMMAND_OTHER_CABLES,
    COMMAND_INTERCOM,
    COMMAND_TELEPHONE = 17,
    COMMAND_NOTICE = 19,
    COMMAND_SOLDIER = 21,
};
enum Thing : u8 { THING_TELEPHONE = 38, THING_BOX, THING_MEDICINE = 42 };

void addTexts(RoomPlan& room);

} // namespace sterilization_room
