// The tunnel from the main corridor to the control room.
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_tunnels/tunnel.h"
#include "rooms/shelter_b1_walkways/walkway_residents.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1ControlRoomAccessTunnel
// These settings are read by room_tables.h, so each has to be defined before that include.
#define ROOM_MODULE "shelter_b1_control_room_access_tunnel"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 3
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 4
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

using namespace b1_residents;
using namespace b1_tunnels;

// --- Who lives here, by variant

#define WATCHERS(how)                                                                                        \
    {.entryId = 21, .variant = how, .x = 400, .y = -2000, .z = 800, .yaw = 1024}, {                          \
        .entryId = 21, .variant = how, .x = 400, .y = -2000, .z = -650, .yaw = 1024                          \
    }
// WATCHERS(2) unfolds to two entries, at z 800 and z -650 with the same x, y and yaw, so this list
// holds four. Fields that are left out take their defaults.
auto _gAmoebaPlacements = placements({
    WATCHERS(2),
    {.entryId = 24, .x = 2650, .z = -350, .yaw = 700},
    {.entryId = 24, .x = 2250, .z = 650, .yaw = 1300},
});
auto _gAmoebaResources = resources({WATCHER, OTHER_AMOEBA});
auto _gWatchedMossbackPlacements = placements({WATCHERS(2), {.entryId = 11, .x = 2600, .yaw = 3072}});
auto _gWatchedMossbackResources = resources({WATCHER, OTHER_MOSSBACK});
// Nobody watches in this variant, so its resources leave WATCHER out as well; a list and its
// resources have to change together.
auto _gMossbackPlacements = placements({{.entryId = 11, .x = 1500, .z = 140}});
auto _gMossbackResources = resources({MOSSBACK});
// Here the watchers get variant 3 instead of 2, which is why the macro takes it as an argument.
auto _gPawnPlacements =
    placements({WATCHERS(3), {.entryId = 20, .variant = 4, .mode = 1, .x = 1500, .yaw = 1024}});
auto _gPawnResources = resources({WATCHER, OTHER_PAWN});
#undef WATCHERS

// Doors are the only messages this room answers itself.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>};

// --- Lamps

constexpr SVECTOR _gGlowPoints[] = {TUNNEL_TUBES, {4266, -1272, -1160, 0}};

using b2_walkways::redLamp, b2_walkways::tube;
// The second argument is the first of a tube's two points in _gGlowPoints. TUNNEL_TUBES has to
// stay at the front there: it fills indices 0 to 7, so the room's own lamp lands on 8, which is
// RED_LAMP.
constexpr GlowRow _gLamps[] = {
    tube(2, TUBE_NORTH_EAST, 1024),  tube(2, TUBE_SOUTH_EAST, 1024),  redLamp(2, RED_LAMP),
    tube(3, TUBE_NORTH_WEST, -1024), tube(3, TUBE_SOUTH_WEST, -1024),
};
// The rows hold bare indices, so lamps and points must be handed over as a pair from the same
// room.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | FIREBALL_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

ROOM_LOGIC(shelterB1ControlRoomAccessTunnelRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1ControlRoomAccessTunnelDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1ControlRoomAccessTunnelAreaVariants, {1, _gAmoebaPlacements, _gAmoebaResources},
              {2, _gWatchedMossbackPlacements, _gWatchedMossbackResources},
              {3, _gMossbackPlacements, _gMossbackResources}, {11, _gPawnPlacements, _gPawnResources});
