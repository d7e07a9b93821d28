// What the submarine gallery and the sea diver that is fought there tell each other.
#pragma once

#include "actors/actor_00400/diver_room.h"
#include "gameplay/areas/area.h"
#include "main/tasks/task_types.h"

/// 1 while the sea diver is still outside.
extern s16 gVerdanceSubmarineGallerySeaDiverAwaitingArrival;
/// What its death changes in other rooms.
extern const AreaApplyRec gVerdanceSubmarineGallerySeaDiverDefeatAreaUpdates[];
/// Its blood, which spreads under the water and stays.
extern TaskDesc gVerdanceSubmarineGalleryRedDiscTaskDesc[];
