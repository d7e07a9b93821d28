// The motel's guest rooms 1 to 5. Each is a bed, a lamp and a bathroom; only the first has more to tell.
#pragma once

#include "gameplay/areas/room.h"

namespace motel_rooms {

/// The street's and the balcony's state go by the story.
s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);

/// The master key does for all doors.
void dropOtherKeys();

/// A room without anything of its own.
void runQuietRoom(Task* task);

constexpr u8 SUCKLER_NAPS = 1; // the way in which it begins

/// By day something comes for the breakfast in room 1. The actors' first command, then the scene.
void awaitAmbush();
void startAmbush();

} // namespace motel_rooms
