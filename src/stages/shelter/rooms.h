// The tables and tasks of the rooms of mine and shelter, by which the stage finds them.
#pragma once

#include "stages/room_data.h"

#define ROOM(area, name, task) ROOM_DATA(name, task);
#include "stages/shelter/rooms.def"
#undef ROOM

/// Along the mesa's drop, in the room that is played.
void mineMesaBuildWalls(s32 height);
/// Where a chaser leaps from.
struct LeapPlace {
    s16 x, z, yaw;
};
/// Onto the mesa, and not where the camera looks. Draws one random number.
const LeapPlace& mineMesaChooseLeap();

/// From the scene in room 49 into the observatory
extern TaskDesc gShelterR49ObservatoryTransitionTasks[];
