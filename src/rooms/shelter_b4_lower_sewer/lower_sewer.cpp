// The lower sewer in the shelter's fourth basement: a channel with ledges on its sides, from which doors lead
// to the lift, the control room, the reservoir and the upper sewer. It is dry until the reservoir's water
// comes.
#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/water/pool.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b4_reservoir/basement_water.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB4LowerSewer
// room_tables.h builds the room's tables from these macros, so they have to be defined before it
// is included.
#define ROOM_MODULE "shelter_b4_lower_sewer"
#define ROOM_MESH "05324"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 14
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7, 160, 9)          \
        view(8, 160, 9) view(9, 160, 9)
#define ROOM_WAYS_IN 4
#define ROOM_THINGS 2
#include "rooms/kit/room_tables.h"

namespace {

// The wall before the steps is a grid of its own, apart from the room's collision, so that
// barSteps can lay it over the room or take it away.
WorldCollisionGrid _gShelterB4LowerSewerStepsBarrier;
CY_COLLISION("shelter_b4_lower_sewer_collision_steps_barrier", _gShelterB4LowerSewerStepsBarrier);

// --- Who lives here, by variant. Those on the ledges stand 2000 above the channel

constexpr AreaResource DIVER = {.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks};
// Named because the strangers' and the mossback's variants both use this pair. Heights grow
// downwards: -2000 is a ledge, 0 the channel's floor, and 1000 lies below that, deep under the
// water at -1700.
constexpr AreaPlacement
    EASTERN_DIVER = {.entryId = 4, .mode = 0x01, .x = 11500, .y = 1000, .z = 1000, .yaw = 3072},
    WESTERN_DIVER = {.entryId = 4, .mode = 0x11, .x = -5000, .y = 1000, .z = 2000, .yaw = 1024};

// No y is given, so both stand at 0, on the floor of the channel. The pawn golem further down does
// too, while the rook golem has -2000 and stands on a ledge.
auto _gMadChaserPlacements = placements(
    {{.entryId = 44, .x = -500, .z = 700, .yaw = 2700}, {.entryId = 44, .x = 4500, .z = 2500, .yaw = 3400}});
auto _gMadChaserResources =
    resources({{.entryId = 44, .fileNumber = 44, .taskTable = gActor04400MadChaserTaskDescs}});
// The place of the eastern diver, but turned another way, which is why it is written out again.
auto _gDiverPlacements =
    placements({{.entryId = 4, .mode = 0x01, .x = 11500, .y = 1000, .z = 1000, .yaw = 1280}});
auto _gDiverResources = resources({DIVER});
auto _gStrangerPlacements =
    placements({EASTERN_DIVER,
                WESTERN_DIVER,
                {.entryId = 72, .y = -2000, .z = -930, .yaw = 1024},
                {.entryId = 73, .mode = 1, .x = -3600, .y = -2000, .z = -1400, .yaw = 1200},
                {.entryId = 73, .mode = 1, .x = 2250, .y = -2000, .z = -400, .yaw = 700}});
// An entryId ties a placement to its resource, so each one placed in a variant needs a row here.
// The two with 73 share a single row, and 72 and 73 come out of the same file with different
// tasks.
auto _gStrangerResources = resources(
    {DIVER,
     {.entryId = 72,
      .fileNumber = 72,
      .fileGroupIndex = 1,
      .taskTable = &gActor207200CreepingStrangerTaskDesc},
     {.entryId = 73, .fileNumber = 72, .fileGroupIndex = 1, .taskTable = &gActor207200SkullStalkerTaskDesc}});
auto _gPawnPlacements =
    placements({{.entryId = 20, .variant = 4, .mode = 1, .x = -2000, .z = 1600, .yaw = 1024}});
auto _gPawnResources =
    resources({{.entryId = 20, .fileNumber = 20, .taskTable = gActor102000PawnGolemTasks}});
auto _gRookPlacements =
    placements({{.entryId = 23, .variant = 5, .mode = 1, .x = 7000, .y = -2000, .z = -1000, .yaw = 3072}});
auto _gRookResources =
    resources({{.entryId = 23, .fileNumber = 23, .taskTable = gActor102300RookGolemTasks}});
auto _gMossbackPlacements =
    placements({EASTERN_DIVER,
                WESTERN_DIVER,
                {.entryId = 49, .variant = 1, .x = 1950, .y = -2000, .z = -1300, .yaw = 200}});
auto _gMossbackResources =
    resources({DIVER, {.entryId = 49, .fileNumber = 11, .taskTable = gActor101100Tasks}});

// --- Its water: dark, with a wave that runs along the middle

constexpr WaterSurface _gWaterSurfaces[] = {
    {.x = -10400, .z = 0, .width = 23392, .depth = 2900, .strips = 32, .axis = WATER_ALONG_X, .bands = 2},
    {.x = -13000, .z = 0, .width = 3600, .depth = 1450, .strips = 8, .axis = WATER_ALONG_X, .bands = 1},
};
// The two bands mirror each other: the far colour of the first is the near colour of the second,
// so the wide surface has no step of colour where they meet. The height is held by reference,
// since a constexpr object can't copy a variable that isn't constant. At -1700 the water stands
// 300 below the ledges.
constexpr Pool _gPool = {.surfaces = _gWaterSurfaces,
                         .look = {.bands = {{.near = {0, 32, 128}, .far = {32, 32, 32}},
                                            {.near = {32, 32, 32}, .far = {0, 32, 128}}},
                                  .swing = 64,
                                  .setBack = 16},
                         .height = gShelterB4LowerSewerWaterY};

// --- The room's task

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Has to come first, as it fills the reply that openDoor then completes. No door here waits
    // for a flag.
    resolveInShelter(request, reply);
    return openDoor(reply); // the map takes the control room's stairs for flooded
}

// The flag is read once, so that sprites, wall and water agree. After the reservoir's event the
// water is filled in, what lies over waders is shown and the steps are barred. Before it the
// channel is dry and open.
void _start(Task*) {
    const bool hasWater = b4_water::isReservoirDrained();
    b4_water::showOverWaders(gShelterB4LowerSewerViewCounts[0], hasWater);
    // Called in the dry case too, where it takes the wall away again.
    b4_water::barSteps(_gShelterB4LowerSewerStepsBarrier, hasWater);
    if (hasWater) {
        poolFill(_gPool);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>, .start = _start};

// --- Lamps: tubes under the ceiling, to the north from the west on and back in the south; one in the channel

#define TUBE(x, end, z)                                                                                      \
    {x, -5090, z, 0}, {                                                                                      \
        end, -5090, z, 0                                                                                     \
    }
// Tube n takes the points 2n and 2n + 1. Tubes 0 to 7 run along the north, 8 to 13 along the
// south, and 14 is written out because it lies lower and along z. Tube 5 has no row among the
// lamps, but its points have to stay: without them each later tube would light at its neighbour's
// place.
constexpr SVECTOR _gGlowEndpoints[] = {
    TUBE(-15170, -13970, 2290), TUBE(-11150, -9950, 2290), TUBE(-7780, -6580, 2290), TUBE(-4250, -3050, 2290),
    TUBE(-780, -420, 2290),     TUBE(2730, 3930, 2290),    TUBE(6730, 7930, 2290),   TUBE(10730, 11930, 2290),
    TUBE(11930, 10730, -1290),  TUBE(7930, 6730, -1290),   TUBE(3930, 2730, -1290),  TUBE(420, -780, -1290),
    TUBE(-3050, -4250, -1290),  TUBE(-6580, -7780, -1290), {-12930, -1800, 370, 0},  {-12930, -1800, 1130, 0},
};
#undef TUBE

constexpr GlowRow _tube(u8 number, ViewSet views) {
    return litTube(views, number, 512, 0x222);
}
/// The sixth one is broken.
constexpr GlowRow _gLamps[] = {
    _tube(0, viewSet(4, 5, 8, 9)), _tube(1, viewSet(4, 5, 8, 9)),  _tube(2, viewSet(4, 8, 9)),
    _tube(3, viewSet(4, 8)),       _tube(4, viewSet(8)),           _tube(6, viewSet(3, 7)),
    _tube(7, viewSet(2, 3, 6, 7)), _tube(8, viewSet(2, 3, 6, 7)),  _tube(9, viewSet(3, 7)),
    _tube(10, viewSet(7)),         _tube(11, viewSet(8)),          _tube(12, viewSet(4, 8, 9)),
    _tube(13, viewSet(4, 8, 9)),   _tube(14, viewSet(4, 5, 8, 9)),
};

// Water effects are asked for whether or not there is water. In the dry sewer splashInWaterOnly
// then sets the ripple and the spray to 0, so that creatures don't splash on bare ground.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | WATER_EFFECTS,
                                   .glows = _gLamps,
                                   .points = _gGlowEndpoints,
                                   .start = b4_water::splashInWaterOnly};

} // namespace

ROOM_LOGIC(shelterB4LowerSewerRoomTask, _gRoom);

ROOM_EFFECTS(shelterB4LowerSewerDrawGlowsTask, _gEffects);

// --- What its divers are told

s16 gShelterB4LowerSewerWaterY = -1700;

namespace {

/// To and fro along the channel, on one of its sides.
#define ROUND(z)                                                                                             \
    {                                                                                                        \
        {8256, 1000, z, 0}, {3584, 1000, z, 0}, {-2592, 1000, z, 0}, {-6528, 1000, z, 0},                    \
            {-1700, 1000, z, 0}, {2000, 1000, z, 0}, {7300, 1000, z, 0}, {11500, 1000, z, 0},                \
    }
// The first four points lead west to -6528 and the other four back east to 11500, stopping at
// other places on the way. The sides match the placed divers: the eastern one starts at z 1000,
// the western one at 2000, both at the depth of their round.
constexpr SVECTOR _gDiverPatrolWaypoints1[DIVER_WAYPOINTS] = ROUND(1000),
                  _gDiverPatrolWaypoints2[DIVER_WAYPOINTS] = ROUND(2000);
#undef ROUND

} // namespace

// Four entries but two routes: entries 0 and 2 swim at z 1000, entries 1 and 3 at z 2000.
DiverRounds gShelterB4LowerSewerDiverPatrolRings = {_gDiverPatrolWaypoints1, _gDiverPatrolWaypoints2,
                                                    _gDiverPatrolWaypoints1, _gDiverPatrolWaypoints2};
// Entry 0 is left empty, and the places are 1 to 8, from west to east. The last entry is no place:
// its pad marks the end, so a new spot goes before it and the array's size grows with it.
const SVECTOR gShelterB4LowerSewerDiverSurfaceSpots[10] = {
    {},
    {-4900, 1000, 1000, 0},
    {-2600, 1000, 1000, 0},
    {200, 1000, 1000, 0},
    {2000, 1000, 1000, 0},
    {3800, 1000, 1000, 0},
    {5400, 1000, 1000, 0},
    {8400, 1000, 1000, 0},
    {11500, 1000, 1000, 0},
    {.pad = DIVER_SPOTS_END},
};

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB4LowerSewerAreaVariants, {1, _gMadChaserPlacements, _gMadChaserResources},
              {2, _gDiverPlacements, _gDiverResources}, {3, _gStrangerPlacements, _gStrangerResources},
              {7, _gPawnPlacements, _gPawnResources}, {8, _gRookPlacements, _gRookResources},
              {11, _gMossbackPlacements, _gMossbackResources});
