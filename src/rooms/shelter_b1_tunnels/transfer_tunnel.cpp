// The tunnel from the main corridor to the golems' freezers and the car park. Its door in the corridor has no
// current until the terminal room gives it some.
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_tunnels/tunnel.h"
#include "rooms/shelter_b1_walkways/walkway_residents.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1TransferTunnel
#define ROOM_MODULE "shelter_b1_transfer_tunnel"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 4
// The list takes a macro's name and applies it to each view, so a new view is added here by one
// more entry.
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 2
#include "rooms/kit/room_tables.h"

namespace {

using namespace b1_residents;
using namespace b1_tunnels;

// --- Who lives here, by variant

#define WATCHERS                                                                                             \
    {.entryId = 21, .variant = 3, .x = 600, .y = -1900, .z = 770, .yaw = 1024},                              \
        {.entryId = 21, .variant = 3, .x = 600, .y = -1900, .z = -700, .yaw = 1024},                         \
        {.entryId = 21, .variant = 1, .x = 1900, .y = -1900, .z = 970, .yaw = 2048},                         \
        {.entryId = 21, .variant = 1, .x = 1900, .y = -1900, .z = -800},                                     \
        {.entryId = 21, .variant = 1, .x = 2700, .y = -1900, .z = 970, .yaw = 2048}, {                       \
        .entryId = 21, .variant = 1, .x = 2700, .y = -1900, .z = -800                                        \
    }
// The macro gives six entries: a pair of variant 3 at x 600, then two pairs of variant 1 at x 1900
// and 2700. In those pairs the one at z 970 is turned by 2048, half of a 4096-unit turn, and the
// one at z -800 keeps the default yaw.
auto _gStingerPlacements = placements({WATCHERS, {.entryId = 3, .x = 4500, .z = 80, .yaw = 3072}});
auto _gStingerResources = resources({WATCHER, OTHER_STINGER});
// The same six watchers as in the other variant; only the last entry differs, and with it the
// second resource.
auto _gRookPlacements =
    placements({WATCHERS, {.entryId = 23, .variant = 4, .mode = 1, .x = 1500, .yaw = 1024}});
auto _gRookResources = resources({WATCHER, ROOK});
#undef WATCHERS

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>};

// --- Lamps

constexpr SVECTOR _gGlowPoints[] = {TUNNEL_TUBES, {6559, -1206, -1163, 0}};

using b2_walkways::redLamp, b2_walkways::tube;
// A lamp seen from two views needs a row for each, so the north-east tube and the red lamp stand
// here twice. The southern tubes are turned by 2048 against the northern ones. RED_LAMP is index
// 8, the point that this room adds after the shared eight.
constexpr GlowRow _gLamps[] = {
    tube(2, TUBE_NORTH_EAST, 0),    redLamp(2, RED_LAMP), tube(3, TUBE_NORTH_EAST, 0),
    tube(3, TUBE_SOUTH_EAST, 2048), redLamp(3, RED_LAMP), tube(4, TUBE_NORTH_WEST, 0),
    tube(4, TUBE_SOUTH_WEST, 2048),
};
// Effects are flags joined by OR, so another set can be added without touching the lamps.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | HALO_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

ROOM_LOGIC(shelterB1TransferTunnelRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1TransferTunnelDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1TransferTunnelAreaVariants, {1, _gStingerPlacements, _gStingerResources},
              {11, _gRookPlacements, _gRookResources});
