// What the pod service gantry has for the scene with the chains.
#pragma once

#include "main/models/coord.h"

/// The light at a chain's tip, whose frame is composed. `color` holds by how many bits it flickers, and four
/// bits each of red, green and blue.
void shelterB1PodServiceGantryDrawChainGlow(const GfxCoord* tip, s32 chain, s16 radius, s16 color);
