// The golems' freezer. The control room shows a film of it.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace golem_freezer_plan {

/// Floor, walls, light and all who stand there in the ice.
void addFreezer(RoomPlan& room);

} // namespace golem_freezer_plan
