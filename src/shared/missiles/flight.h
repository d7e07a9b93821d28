// What flies through a room: grenades, fireballs, spit.
#pragma once

#include "gameplay/collision/collision.h"

/// Whether what a capsule has met stops it. Some surfaces let everything through that flies.
bool stopsFlight(const WorldCollisionContact& contact);
