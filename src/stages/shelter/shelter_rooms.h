// The tables and tasks of the rooms of mine and shelter, by which the stage finds them.
#pragma once

#include "stages/room_data.h"

#define ROOM(area, name, task, things) ROOM_DATA(name, task);
#include "stages/shelter/rooms.def"
#undef ROOM

/// Builds walls along the mesa's drop, in the room that is played.
void mineMesaBuildWalls(s32 height);
/// Where a chaser leaps from.
struct LeapPlace {
    s16 x, z, yaw;
};
/// Onto the mesa, and not where the camera looks. Takes one random number.
const LeapPlace& mineMesaChooseLeap();

/// From the scene in room 49 into the observatory
extern TaskDesc gShelterR49ObservatoryTransitionTasks[];

// What scenes ask of the rooms in which they play
extern TaskDesc gShelterB1ControlRoomMovieTaskDescs[];
void shelterB2LaboratoryStartAmbience();
extern TaskDesc gShelterB3DumpingHoleEncounterTaskDescriptors[],
    gShelterB3DumpingHoleEncounterCaptionTaskDescriptors[];
/// Raises a puff of garbage, at a place in the frame from which it is thrown.
void shelterB3DumpingHoleSpawnActorSprite(GfxCoord* thrower, const SVECTOR& from);
/// Lets her look at the dead glutton, at this place.
void shelterB3DumpingHoleMarkGlutton(const VECTOR3& place);
/// What its glutton tells the incinerator, as ROOM_MESSAGE_ACTOR_EVENT.
enum IncineratorEvent : u8 { GLUTTON_STEPS_ON_LIFT, GLUTTON_DIES_ON_ITS_WAY, GLUTTON_DIES_ON_LIFT };
/// The incinerator's pit: shut but for a way over it, or open.
void shelterB3GarbageIncineratorSetExitCollisionWalls();
void shelterB3GarbageIncineratorSetLiftCollisionWalls();
/// While the glutton still dies on its lift, the scene at the exit waits.
extern bool gShelterB3GarbageIncineratorDoorEventSuspended;
/// It burns from now on, and she has five minutes.
void shelterB3GarbageIncineratorSetOnFire();
/// How the pictures of the fire show the pit.
enum IncineratorPit : u8 { INCINERATOR_PIT_AS_IT_IS, INCINERATOR_PIT_IS_SHUT };
void shelterB3GarbageIncineratorShowFire(IncineratorPit pit);
/// The map shows for a while, in a scene.
extern TaskDesc gShelterR47MapTerminalTaskDesc[];
