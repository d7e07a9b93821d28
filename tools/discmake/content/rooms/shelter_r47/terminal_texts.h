// The terminal room's texts beside those of the room itself.
#pragma once

#include "discmake/content/rooms/room_plan.h"

namespace terminal_texts {

void addTexts(RoomPlan& room);
PlanCaptionFile tobrinsTexts();
PlanCaptionFile darrosTexts();

} // namespace terminal_texts
