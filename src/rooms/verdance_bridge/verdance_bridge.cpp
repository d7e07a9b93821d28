// The long bridge over the lake, from the pavilion to the garden. Divers come up beside it.
#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "main/sound/sound.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/water/island_water.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/verdance_garden/chimneys.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceBridge
// What is defined from here on is read by room_tables.h, so it has to stand before that include.
#define ROOM_MODULE "verdance_bridge"
#define ROOM_MESH "05254"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_STEPS(steps) steps(StoneFootstepSounds) steps(WoodFootstepSounds)
// A heard surface names one of the sound sets of ROOM_STEPS; a new kind of ground that is heard
// needs an entry in both.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 1) heard(StoneSurface, StoneFootstepSounds, 4)                \
        heard(WoodSurface, WoodFootstepSounds, 5)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 1
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 3 // Medicine and rounds, at the end of the landing stage
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

/// `round` is that of its rings which it swims.
constexpr AreaPlacement _diver(u16 round, s16 x, s16 y, s16 z) {
    // The round sits above the low four bits of the mode, and the lowest bit is set: round 0 gives
    // 1, round 2 gives 0x21. The cast is needed because the shift yields an int, which braces
    // won't narrow to u16.
    return {.entryId = 4, .mode = static_cast<u16>(round << 4 | 1), .x = x, .y = y, .z = z};
}
// The east diver starts exactly on the first waypoint of round 0. The west one starts at 4000, the
// depth of round 2. Whoever moves a round should move its diver along.
constexpr AreaPlacement EAST_DIVER = _diver(0, -5600, 1500, -5000), WEST_DIVER = _diver(2, -7000, 4000, 2000);
// The entry number ties a placement to its resource, so each list that places a diver needs this
// row beside it.
constexpr AreaResource DIVER = {.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks};

auto _gDiverPlacements = placements({EAST_DIVER, WEST_DIVER});
auto _gDiverResources = resources({DIVER});
// One diver stays with the two beetles, which is why their resources hold both kinds.
auto _gBeetlePlacements = placements({
    EAST_DIVER,
    {.entryId = 38, .x = -2100, .z = -1200, .yaw = 400},
    {.entryId = 38, .x = -2900, .z = -4200, .yaw = 3800},
});
auto _gBeetleResources = resources(
    {DIVER,
     {.entryId = 38, .fileNumber = 38, .fileGroupIndex = 1, .taskTable = &gActor203800BlackBeetleTaskDesc}});
// Serves variants 3 and 4 alike, so a change here shows in both.
auto _gMossbackPlacements = placements({EAST_DIVER, {.entryId = 49, .variant = 1, .x = -2500, .z = -3000}});
auto _gMossbackResources = resources(
    {DIVER, {.entryId = 49, .fileNumber = 11, .fileGroupIndex = 1, .taskTable = gActor201100Tasks}});
// No diver is placed with the golem, and so none is among its resources.
auto _gGolemPlacements = placements({{.entryId = 23, .variant = 5, .mode = 1, .x = -2500, .z = -2500}});
auto _gGolemResources =
    resources({{.entryId = 23, .fileNumber = 23, .taskTable = gActor102300RookGolemTasks}});

// --- Where divers swim: under the bridge, from one side to the other

constexpr SVECTOR _gRounds[][DIVER_WAYPOINTS] = {
    {{-5600, 1500, -5000, 0},
     {0, 1500, -5500, 0},
     {-5500, 1500, -9300, 0},
     {0, 1500, -9300, 0},
     {-5500, 1500, -5000, 0},
     {-7000, 1500, 1800, 0},
     {0, 1500, 4000, 0},
     {0, 1500, 2500, 0}},
    {{2300, 3000, -9000, 0},
     {3000, 3000, -7100, 0},
     {0, 3000, -6500, 0},
     {-6000, 3000, -6000, 0},
     {2000, 3000, -8000, 0},
     {-5600, 3000, -7100, 0},
     {0, 3000, -6000, 0},
     {-5300, 3000, 2500, 0}},
    {{-7000, 4000, 5600, 0},
     {-8200, 4000, 9000, 0},
     {-6000, 4000, 2800, 0},
     {0, 4000, 2100, 0},
     {-600, 4000, 5000, 0},
     {-7000, 4000, 6100, 0},
     {-7000, 4000, 10100, 0},
     {-5200, 4000, 4800, 0}},
};

// --- Messages

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>, .start = [](Task*) {
                                  startSounds({0x551B0003, 0x551B0004});
                              }};

// --- What lies beyond the garden

constexpr ViewSet VIEWS_OF_SUBSTATION = viewSet(5, 6);
// The same point as the star in the garden's own file: it is one light, seen from two rooms, and
// both copies must move together.
constexpr SVECTOR _gRedMarkerCentre[] = {{-6360, -1370, -18980, 0}};
constexpr GlowRow _gGlows[] = {
    {.views = VIEWS_OF_SUBSTATION, .shape = GLOW_CLIPPED_STAR, .scale = 192, .pulse = 1536}};
// Smoke is asked for only in views 5 and 6. Without the test, puffs would be spawned in the other
// four views too, where the substation isn't in the picture.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | WATER_EFFECTS, .glows = _gGlows, .points = _gRedMarkerCentre, .update = [](Task*) {
        if (isViewIn(VIEWS_OF_SUBSTATION)) {
            substationSmokes();
        }
    }};

} // namespace

// The tasks and tables from here on stand outside the unnamed namespace, since other files refer
// to them by name.
ROOM_LOGIC(verdanceBridgeRoomTask, _gRoom);

ROOM_EFFECTS(verdanceBridgeAmbientEffectsTask, _gEffects);

TaskDesc gVerdanceBridgeWaterRefractionTaskDesc[] = {WATER_REFRACTION_ROW};

// Y grows downwards: the rounds, at 1500 to 4000, lie below this level, and the spots where divers
// surface, at 0, lie above it.
s16 gVerdanceBridgeDiverWaterY = 300;
// There are three rounds for four places, and the last place repeats the first, so that round
// number 3 also finds waypoints.
DiverRounds gVerdanceBridgeDiverPatrolRings = {_gRounds[0], _gRounds[1], _gRounds[2], _gRounds[0]};
// The first row is all zero and the last is marked by its pad, which leaves rows 1 to 7 as spots.
// A new one goes in before the end mark; without that mark a reader would run past the table.
const SVECTOR gVerdanceBridgeDiverSurfaceSpots[] = {{},
                                                    {-5000, 0, 5000, 0},
                                                    {0, 0, 4400, 0},
                                                    {-5000, 0, 1600, 0},
                                                    {-5000, 0, -5400, 0},
                                                    {0, 0, -6600, 0},
                                                    {0, 0, -10000, 0},
                                                    {-5400, 0, -10000, 0},
                                                    {.pad = DIVER_SPOTS_END}};

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceBridgeAreaVariants, {1, _gDiverPlacements, _gDiverResources},
              {2, _gBeetlePlacements, _gBeetleResources}, {3, _gMossbackPlacements, _gMossbackResources},
              {4, _gMossbackPlacements, _gMossbackResources}, {5, _gDiverPlacements, _gDiverResources},
              {11, _gGolemPlacements, _gGolemResources}, {12, _gGolemPlacements, _gGolemResources});
