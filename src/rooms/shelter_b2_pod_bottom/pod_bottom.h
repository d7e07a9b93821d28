// What the flying boss takes from its room.
#pragma once

#include "main/models/tmd_types.h"

struct Task;

/// Pieces that fly off when it turns pale.
extern TmdSource gShelterB2PodBottomModel0A2A0, gShelterB2PodBottomModel0A68C, gShelterB2PodBottomModel0AA08,
    gShelterB2PodBottomModel0AE48;

/// One effect at a joint that chance chooses, or two.
void shelterB2PodBottomSpawnJointFlash(const Task* boss);
void shelterB2PodBottomSpawnJointEnergySparks(const Task* boss);
