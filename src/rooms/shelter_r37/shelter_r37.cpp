// An empty room of the shelter, without a door. Nothing happens here.
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_rooms.h"

#define ROOM_NAME ShelterR37
#define ROOM_MODULE "shelter_r37"
#define ROOM_MESH "1"
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 2
#define ROOM_VIEWS(view) view(1) view(2, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>};

} // namespace

ROOM_LOGIC(shelterR37RoomTask, _gRoom);

EMPTY_ROOM(gShelterR37AreaVariants);
