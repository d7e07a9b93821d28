// How the disc tells what part of the stranger's shape becomes the woman's.
#pragma once

#include "actors/actor_323300/actor_323300.h"
#include "gameplay/areas/room_records.h"

ROOM_RECORD(ModelMorph, 24, ROOM_VALUES(ModelMorph, 16, savedVertexCount, deltaCount));
