// The warehouse by night: the shutter is open, the machine is silent, and the moon shines through the roof.
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_warehouse/warehouse.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightWarehouse
#define ROOM_MODULE "saltreach_night_warehouse"
#define ROOM_MESH "01CD8"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
// Nine views against the day's twelve. Nothing changes the room's state by night, so there is
// neither a second state nor a view map for one.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5) view(6) view(7) view(8) view(9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// No y is given, as the floor of the warehouse lies at 0, unlike the underpass, where people stand
// at -1000. Variants 1 and 3 both use these two.
auto _gScavengerPlacements = placements(
    {{.entryId = 16, .x = 2600, .z = -2500, .yaw = 3072}, {.entryId = 16, .x = 4300, .z = 600, .yaw = 3072}});

// The doors follow the stage's rules alone: there is no shutter to check and no hum to stop, and
// so no start or update either.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>};

constexpr RoomEffects _gEffects = {.update = warehouse::drawMoonlight};

} // namespace

ROOM_LOGIC(saltreachNightWarehouseRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightWarehouseDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightWarehouseAreaVariants, {1, _gScavengerPlacements, gFilesOf<SCAVENGER>},
              {3, _gScavengerPlacements, gFilesOf<SCAVENGER>});
