// The president's office: a round room with a desk before three tall windows, and beside it the island below
// the desert, as it was to be. Whoever plays there tells what is said in it.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

enum OfficeView : u8 {
    OFFICE_ALL = 1,
    OFFICE_VISITOR, // over the desk, from behind his chair
    OFFICE_PRESIDENT,
    OFFICE_WINDOW, // towards the room: he looks out
    OFFICE_BOTH,
    // Only for whoever adds them
    OFFICE_ISLAND,
    OFFICE_OUTSIDE, // past him, what he looks at
    OFFICE_LAMP,    // he stands beside the desk
};

enum class OfficeHour : u8 { MORNING, SUNRISE, NIGHT };

RoomPlan presidentsOffice(u8 stage, u8 area, OfficeHour hour = OfficeHour::MORNING);
PlanView officeView(OfficeView view);
