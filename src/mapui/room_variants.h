// Which state a room takes, by stage: for the rooms' answers to message 5102. `reply` is a copy of `request`;
// a mere query leaves it so. All give 1, the door stands open.
#pragma once

#include "gameplay/areas/room.h"

/// By day and by night.
s32 mapSaltreachResolveRoomVariant(const RoomEventMsg* request, RoomEventMsg* reply);
s32 mapSaltreachFullResolveRoomVariant(const RoomEventMsg* request, RoomEventMsg* reply);
s32 mapShelterRoomVariantResolve(const RoomEventMsg* request, RoomEventMsg* reply);
s32 mapVerdanceResolveRoomVariant(const RoomEventMsg* request, RoomEventMsg* reply);
