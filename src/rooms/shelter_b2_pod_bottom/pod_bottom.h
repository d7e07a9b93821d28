// What the flying boss takes from its room.
#pragma once

#include "main/models/tmd_types.h"

struct Task;

/// Fly off when it turns pale.
extern TmdSource gShelterB2PodBottomModel0A2A0, gShelterB2PodBottomModel0A68C, gShelterB2PodBottomModel0AA08,
    gShelterB2PodBottomModel0AE48;

/// At one of its joints, by chance two of them.
void shelterB2PodBottomSpawnJointFlash(const Task* boss);
void shelterB2PodBottomSpawnJointEnergySparks(const Task* boss);
