// The motel's guest rooms 1 to 5. Each is a bed, a lamp and a bathroom; only the first has more to tell.
#pragma once

#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"

namespace motel_rooms {

/// The master key does for all doors.
void dropOtherKeys();

/// A room without anything of its own.
inline constexpr RoomLogic QUIET_ROOM = {.doors = onMessage<openDoors<resolveInSaltreach>>};

constexpr AreaPlacement suckler(s16 x, s16 z, s16 yaw) {
    constexpr u8 NAPS = 1; // the way in which it begins
    return {.entryId = 12, .variant = NAPS, .x = x, .z = z, .yaw = yaw};
}
/// Two in a room. By day they are in the first two, once she has heard Dunmo; by night in all, though moths
/// come to room 5 first.
extern AreaPlacement sucklersInRoom1[], sucklersInRoom2[];
extern AreaResource sucklerResources[];
constexpr AreaVariant SUCKLERS_IN_1 = {sucklersInRoom1, sucklerResources},
                      SUCKLERS_IN_2 = {sucklersInRoom2, sucklerResources};

/// By day something comes for the breakfast in room 1. The actors wait for it as the room starts.
void awaitAmbush();
void startAmbush();

} // namespace motel_rooms
