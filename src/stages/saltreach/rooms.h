// The tables and tasks of the rooms of Saltreach, by which the stages find them.
#pragma once

#include "stages/room_data.h"

#define SALTREACH_ROOM(area, name, day, night)                                                               \
    ROOM_DATA(Saltreach##name, day);                                                                         \
    ROOM_DATA(SaltreachNight##name, night);
#include "stages/saltreach/rooms.def"
#undef SALTREACH_ROOM

// Their mirrors
TaskRoutine saltreachMotelRoom6PlayerReflectionTask, saltreachNightMotelRoom6PlayerReflectionTask;
extern TaskDesc gSaltreachMotelRoom6ReflectionTaskDescs[], gSaltreachNightMotelRoom6ReflectionTaskDescs[];

/// How long her run at the water tower has taken, and how long it may take.
extern u16 gSaltreachWaterTowerRunElapsedFrames, gSaltreachWaterTowerRunTimeLimitFrames;
