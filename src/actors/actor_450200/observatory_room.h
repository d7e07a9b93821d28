// What these scenes change in the observatory itself. Without the room nothing happens.
#pragma once

#include "vantic/types.h"

/// How bright the beams of light are, up to 160.
void observatorySetLightBeams(s32 intensity);
/// What keeps her out of the place where her companion is.
void observatoryUpdateObstacle();
