// The golems' freezer. The control room shows a film of it.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace golem_freezer_plan {

constexpr float NORTH = 3300, CELL = 860, CELL_DEEP = 620, CELL_WALL = 70;
constexpr size_t HUMAN = 4; // her cell in the northern row
constexpr float HUMAN_X = 420 + CELL * HUMAN;

/// Floor, walls, light and all who stand there in the ice; on demand without the one who isn't a golem.
void addFreezer(RoomPlan& room, bool hasHuman = true);

} // namespace golem_freezer_plan
