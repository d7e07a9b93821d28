// What is heard all the time in some areas, below the song: wind, birds, machines far away.
#pragma once

#include "vantic/types.h"

#include <vector>

/// What a song table marks for the engine: each area of the stage that has an ambience.
std::vector<u8> areasWithAmbience(u8 stage);

/// The files that bring it, one a landscape; for tests.
std::vector<std::vector<u8>> ambienceFiles();
