// The tunnel from the main corridor to the control room.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "main/memory/places.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/shelter_b1_tunnels/tunnel.h"
#include "rooms/shelter_b1_walkways/residents.h"
#include "stages/shelter/rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1ControlRoomAccessTunnel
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
AreaPlacement _gAmoebaPlacements[] = {WATCHERS(2),
                                      {.entryId = 24, .x = 2650, .z = -350, .yaw = 700},
                                      {.entryId = 24, .x = 2250, .z = 650, .yaw = 1300},
                                      LAST_PLACEMENT};
AreaResource _gAmoebaResources[] = {WATCHER, OTHER_AMOEBA, LAST_RESOURCE};
AreaPlacement _gWatchedMossbackPlacements[] = {
    WATCHERS(2), {.entryId = 11, .x = 2600, .yaw = 3072}, LAST_PLACEMENT};
AreaResource _gWatchedMossbackResources[] = {WATCHER, OTHER_MOSSBACK, LAST_RESOURCE};
AreaPlacement _gMossbackPlacements[] = {{.entryId = 11, .x = 1500, .z = 140}, LAST_PLACEMENT};
AreaResource _gMossbackResources[] = {MOSSBACK, LAST_RESOURCE};
AreaPlacement _gPawnPlacements[] = {
    WATCHERS(3), {.entryId = 20, .variant = 4, .mode = 1, .x = 1500, .yaw = 1024}, LAST_PLACEMENT};
AreaResource _gPawnResources[] = {WATCHER, OTHER_PAWN, LAST_RESOURCE};
#undef WATCHERS

constexpr RoomLogic _gShelterB1ControlRoomAccessTunnel = {.doors = onMessage<openDoors<resolveInShelter>>};

// --- Lamps

constexpr SVECTOR _gShelterB1ControlRoomAccessTunnelGlowPoints[] = {TUNNEL_TUBES, {4266, -1272, -1160, 0}};

using b2_walkways::tube;
constexpr GlowRow _gLamps[] = {
    tube(2, TUBE_NORTH_EAST, 1024),  tube(2, TUBE_SOUTH_EAST, 1024),  redLamp(2),
    tube(3, TUBE_NORTH_WEST, -1024), tube(3, TUBE_SOUTH_WEST, -1024),
};
constexpr RoomEffectIds _gEffectIds = {GOLEM_EFFECTS(shelterB1ControlRoomAccessTunnel),
                                       FIREBALL_EFFECTS(shelterB1ControlRoomAccessTunnel)};
constexpr RoomEffects _gEffects = {
    .ids = &_gEffectIds, .glows = _gLamps, .points = _gShelterB1ControlRoomAccessTunnelGlowPoints};

} // namespace

ROOM_LOGIC(shelterB1ControlRoomAccessTunnelRoomTask, _gShelterB1ControlRoomAccessTunnel);

ROOM_EFFECTS(shelterB1ControlRoomAccessTunnelDrawGlowsTask, _gEffects);

// --- What the stage's tables name

AreaVariant gShelterB1ControlRoomAccessTunnelAreaVariants[22] = {
    {},
    {_gAmoebaPlacements, _gAmoebaResources},
    {_gWatchedMossbackPlacements, _gWatchedMossbackResources},
    {_gMossbackPlacements, _gMossbackResources},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {_gPawnPlacements, _gPawnResources},
};
CY_LOCATION_TABLE(gShelterB1ControlRoomAccessTunnelAreaVariants);
