// The tables and tasks of the rooms of Saltreach, by which the stages find them.
#pragma once

#include "gameplay/scenes/room_visuals.h"
#include "stages/room_data.h"

#define NO_ROOM(area)
#define SALTREACH_ROOM(area, name, day, night, ...)                                                          \
    ROOM_DATA(Saltreach##name, day);                                                                         \
    ROOM_DATA(SaltreachNight##name, night);
#include "stages/saltreach/rooms.def"
#undef NO_ROOM
#undef SALTREACH_ROOM

// Their mirrors
TaskRoutine saltreachMotelRoom6PlayerReflectionTask, saltreachNightMotelRoom6PlayerReflectionTask;

/// How long her run at the water tower has taken, and how long it may take.
extern u16 gSaltreachWaterTowerRunElapsedFrames, gSaltreachWaterTowerRunTimeLimitFrames;

// What scenes ask of the rooms in which they play
/// The first row's argument is 0 for the scene's movie, 1 for the departure.
extern TaskDesc gSaltreachNightGarageMovieTasks[];
void saltreachNightGaragePlaceLowCollisionBox(s32 useFarPosition);
/// Lamps count from 0 to 10.
void saltreachR08SetLampSpritesHidden(u8 lampSprite, s8 isHidden);
void saltreachR08SetShatteredLampCount(s32 count);
void saltreachR08SelectLightingBank(s16 isAlternate);
