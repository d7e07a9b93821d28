// The heliport as the shelter's lower floors have it: an open place with doors that nobody watches.
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME Shelter1fHeliportS4
#define ROOM_MODULE "shelter_1f_heliport_s4"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 4
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#include "rooms/kit/room_tables.h"

namespace {

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>};

} // namespace

ROOM_LOGIC(shelter1fHeliportS4RoomTask, _gRoom);

// --- What the stage's tables name

DirectionWarpEntry gShelter1fHeliportS4WarpEntries[1] = {
    {.player = {.x = 8000, .z = 1632}, .companion = {.x = 8000, .z = 1632}, .initialView = 2}};
CY_LOCATION_TABLE(gShelter1fHeliportS4WarpEntries);
EMPTY_ROOM(gShelter1fHeliportS4AreaVariants);
