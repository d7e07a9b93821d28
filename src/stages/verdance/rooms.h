// The tables and tasks of the rooms of the park island, by which the stage finds them.
#pragma once

#include "stages/room_data.h"

#define ROOM(area, name, task) ROOM_DATA(name, task);
#include "stages/verdance/rooms.def"
#undef ROOM

// Its floor is a mirror.
extern TaskDesc gVerdanceObservatoryReflectionTaskDescs[];
