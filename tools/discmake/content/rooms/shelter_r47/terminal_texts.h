// The terminal room's texts beside those of the room itself.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace terminal_texts {

/// In scenes only
enum SceneView : u8 {
    VIEW_DARRO = 8, // who comes in, and she
    VIEW_OF_DARRO,
    VIEW_OF_KESRA,
    VIEW_TALK = 13,
    VIEW_BEFORE_MAPS,
    VIEW_TOBRIN,
};

void addTexts(RoomPlan& room);
PlanCaptionFile tobrinsTexts();
PlanCaptionFile darrosTexts();

} // namespace terminal_texts
