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

// What scenes ask of the rooms in which they play
extern TaskDesc gShelterB1ControlRoomMovieTaskDescs[];
void shelterB2LaboratoryStartAmbience();
extern TaskDesc gShelterB3DumpingHoleEncounterTaskDescriptors[],
    gShelterB3DumpingHoleEncounterCaptionTaskDescriptors[];
/// A puff of garbage, at a place in the frame from which it is thrown.
void shelterB3DumpingHoleSpawnActorSprite(GfxCoord* thrower, const SVECTOR& from);
extern const AreaApplyRec gShelterR47SavedAreaUpdates[];
/// Its first argument is 1 when a scene shows the map for a while.
extern TaskDesc gShelterR47MapTerminalTaskDesc[];
