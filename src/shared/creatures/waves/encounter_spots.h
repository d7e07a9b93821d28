// Where the two rooms in the shelter's third basement let their creatures in: high up along the walls.
#pragma once

#include "vantic/types.h"

struct EncounterSpot {
    s16 x, y, z, yaw; // into the room
};
extern const EncounterSpot gShelterB3DumpingHoleEncounterSpots[12],
    gShelterB3GarbageIncineratorEncounterSpots[16];

/// A spot of the room where she is now. Null when it has none of this number.
const EncounterSpot* encounterSpot(s32 number);
/// What is heard there when a creature comes; 0 for nothing.
s32 encounterSpotSound();
