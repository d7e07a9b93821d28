// The water tower from its foot up to the tank, with the walled court between its legs.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

void putUpTower(RoomPlan& room);
/// Right before the court's gap, so that the wall is nearer than the block all along its way: the game draws
/// what covers something as far away as its middle.
PlanView viewOfCourtsBlock(u8 number, float below = 0);
/// The wall behind which the block goes, so that it covers the block in this view.
void coverCourtsBlock(RoomPlan& room, u8 view, float below = 0);
