// What the files of the observatory's plan share.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace observatory_plan {

enum View : u8 {
    VIEW_BENCH = 2,
    VIEW_CORNER,
    VIEW_PASSAGE,
    VIEW_PASSAGE_END,
    VIEW_HALL_ENTRY,
    VIEW_HALL_SOUTH,
    VIEW_HALL_MIDDLE,
    VIEW_HALL_NORTH,
    VIEW_SOUTH_WING,
    VIEW_NORTH_WING,
    VIEW_LIFT,
    VIEW_FALLEN,
    VIEW_FROM_LIFT,
    VIEW_BRIGHT_HALL_ENTRY = 18,
    VIEW_DARK_HALL,
    VIEW_DARK_WINDOW,
};

void addTexts(RoomPlan& room);

} // namespace observatory_plan
