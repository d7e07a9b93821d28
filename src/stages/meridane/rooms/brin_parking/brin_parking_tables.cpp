// The car park's tables. It has two halves, each with lamps of its own, and two sets of places: until the
// story begins, and afterwards.
#include "actors/tower_scenes.h"
#include "port/assets/location_rows.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"

// Saves repeating the module's name, which has to be the same for each table here.
#define CAR_PARK_TABLE(table) ROOM_TABLE("brin_parking", table)

// --- The lamps of each half

namespace {

// The first half has 28 lamps, the second 2. The light records below hold only the address of
// these arrays.
WorldCoordPointLight _gBrinParkingRoom1PointLights[28], _gBrinParkingRoom2PointLights[2];
WorldCoordRoomLights _gBrinParkingRoom1Lights = {.pointLights = _gBrinParkingRoom1PointLights},
                     _gBrinParkingRoom2Lights = {.pointLights = _gBrinParkingRoom2PointLights};
// The views are numbered from 1 to 20, so a table by view needs 21 places, with place 0 among
// them. Only the second half has one; the first passes null.
WorldCoordRoomAmbientEntry _gBrinParkingRoom2AmbientByView[21];
CAR_PARK_TABLE(_gBrinParkingRoom1PointLights);
CAR_PARK_TABLE(_gBrinParkingRoom2PointLights);
CAR_PARK_TABLE(_gBrinParkingRoom1Lights);
CAR_PARK_TABLE(_gBrinParkingRoom2Lights);
CAR_PARK_TABLE(_gBrinParkingRoom2AmbientByView);

} // namespace

// By room state: the first half, the second one, and both once the story has begun.
WorldCoordRoomLighting gBrinParkingRoomLightingTable[] = {
    {&_gBrinParkingRoom1Lights, nullptr},
    {&_gBrinParkingRoom2Lights, _gBrinParkingRoom2AmbientByView},
    {&_gBrinParkingRoom1Lights, nullptr},
    {&_gBrinParkingRoom2Lights, _gBrinParkingRoom2AmbientByView},
};
CAR_PARK_TABLE(gBrinParkingRoomLightingTable);

// --- What is usual

#define ROOM_NAME BrinParking
// These names are settings for room_tables.h and have to stand above its include. From them come
// tables used further down, such as _gBrinParkingViewBoundaryTriggers.
#define ROOM_MODULE "brin_parking"
#define ROOM_STEPS(steps) steps(FootstepSounds)
// Classes 1 and 3 are heard and share one set of footsteps; class 2 and the default are silent.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) heard(SurfaceClass1Properties, FootstepSounds, 1)                       \
        silent(SurfaceClass2Properties, 2) heard(SurfaceClass3Properties, FootstepSounds, 3)
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 21) view(3) view(4, 26) view(5, 39) view(6, 37) view(7, 9) view(8) view(9) view(10, 25)  \
        view(11, 4) view(12) view(13) view(14) view(15) view(16) view(17) view(18, 35) view(19, 43) view(20)
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
// The view map has 20 entries, as many as there are views above, so a new view needs one here too.
// The later chapter has 14 action triggers, one more than the early one.
#define ROOM_TABLES(table)                                                                                   \
    table(u8, EarlyChapterViewMap, 20) table(WorldCollisionTrigger, EarlyChapterActionTriggers, 13)          \
        table(WorldCollisionTrigger, LaterChapterActionTriggers, 14)
// States 0 and 1 bring their own view map; states 2 and 3 keep the usual views.
#define ROOM_STATES(same)                                                                                    \
    STATE(.views = OWN(EarlyChapterViewMap)), STATE(.views = OWN(EarlyChapterViewMap)), same, same
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"

// --- The ground, which all states share

WorldCollisionGrid gBrinParkingCollisionGrid;
CAR_PARK_TABLE(gBrinParkingCollisionGrid);
CY_COLLISION("brin_parking_collision_14C44", gBrinParkingCollisionGrid);

// Only the action triggers differ between the states. The rows below stand in the order of the
// room states: 0 and 1 take the early triggers, 2 and 3 the later ones, the same split as in
// ROOM_STATES.
#define GROUND(triggers)                                                                                     \
    { &gBrinParkingCollisionGrid, _gBrinParkingViewBoundaryTriggers, triggers, nullptr }
WorldCollisionRoomResources gBrinParkingRoomCollisionResources[] = {
    GROUND(_gBrinParkingEarlyChapterActionTriggers), GROUND(_gBrinParkingEarlyChapterActionTriggers),
    GROUND(_gBrinParkingLaterChapterActionTriggers), GROUND(_gBrinParkingLaterChapterActionTriggers)};
#undef GROUND
CAR_PARK_TABLE(gBrinParkingRoomCollisionResources);
CY_LOCATION_TABLE(gBrinParkingRoomCollisionResources);

// --- Who is there

namespace {

// Two of the three places are filled, with Tobrin and Pell; the third stays zeroed behind them.
AreaResource _gBrinParkingActorResources[3] = {{.taskTable = gParkingTobrinTaskDescs},
                                               {.taskTable = gActor213100PellHeldModelTaskDescriptors}};
CAR_PARK_TABLE(_gBrinParkingActorResources);

} // namespace

// Variants 1 and 2 have the same people in the same places. Variant 0 and those from 3 to 12 are
// left empty.
AreaVariant gBrinParkingAreaVariants[13] = {
    {},
    {gMeridaneStageBrinParkingPlacements, _gBrinParkingActorResources},
    {gMeridaneStageBrinParkingPlacements, _gBrinParkingActorResources}};
CAR_PARK_TABLE(gBrinParkingAreaVariants);
