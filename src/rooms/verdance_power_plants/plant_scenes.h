// The scenes that open and end the fights in the power plants.
#pragma once

#include "vantic/types.h"

constexpr s32 PLANT_GENERATOR = 0; // its placement

/// She sees the generator for the first time.
void playPlant1Entered();
/// It sinks, and the battle ends with the scene.
void playPlant1Cleared();
void playPlant2Cleared();
