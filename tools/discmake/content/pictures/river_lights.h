// What the stars and lamps along the river are painted with (stages/meridane/riverside.h), for each of its
// rooms.
#pragma once

#include "discmake/disc_builder.h"

/// Into the room's file 0.
void addRiverLights(DiscBuilder& discs, const DiscPlace& file);
