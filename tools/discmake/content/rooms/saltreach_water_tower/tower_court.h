// The water tower from its foot up to the tank, with the walled court between its legs.
#pragma once

#include "discmake/content/rooms/room_plan.h"

void putUpTower(RoomPlan& room);
/// The wall behind which the court's block goes, so that it covers the block in this view. The game draws
/// such things whole, each as far away as its middle: the wall's top and its end are nearer than the rest.
void coverCourtsBlock(RoomPlan& room, u8 view, float below = 0);
