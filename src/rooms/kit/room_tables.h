// The tables that most rooms have: declares them, binds them to the disc and joins them. A room tells what is
// its own and includes this, outside of any namespace:
//
//     #define ROOM_NAME Cellar     // in the names of its tables
//     #define ROOM_MODULE "cellar" // under which the disc has them
//     #define ROOM_MESH "03E44"    // floor and walls
//     #define ROOM_ACTION_TRIGGERS 6
//     #define ROOM_FLOOR_CLASS 4 // of surfaces on which her steps are heard
//     #define ROOM_POINT_LIGHTS 3
//     #define ROOM_VIEWS(view) view(1) view(2, 31, 4) // the second has 31 sprites in 4 batches
//     #define ROOM_WAYS_IN 2
//     #include "rooms/kit/room_tables.h"
//
// This makes what follows. The disc fills all without an initial value: "room/cellar/_gCellarPointLights" ...
//
//     namespace {
//     WorldCollisionGrid _gCellarCollisionGrid;
//     WorldCollisionTrigger _gCellarActionTriggers[6];
//     WorldCollisionFootstepSounds _gCellarFootstepSounds;
//     WorldCollisionSurfaceProperties _gCellarSilentSurface;
//     WorldCollisionSurfaceProperties _gCellarFloorSurface = {.footstepSounds = &_gCellarFootstepSounds};
//     SpriteBatch _gCellarView1SpriteBatches[2], _gCellarView2SpriteBatches[4];
//     SpriteSource _gCellarView2SpriteSources[31];
//     WorldCoordPointLight _gCellarPointLights[3];
//     WorldCoordRoomLights _gCellarRoomLights = {.pointLights = _gCellarPointLights};
//     } // namespace
//
//     // By these the stage finds the room. The first four have a row for each of its states.
//     WorldCollisionRoomResources gCellarRoomCollisionResources[] = {
//         {&_gCellarCollisionGrid, nullptr, _gCellarActionTriggers, nullptr}};
//     WorldCoordRoomLighting gCellarRoomLightingTable[] = {{&_gCellarRoomLights, nullptr}};
//     s16 gCellarViewCounts[] = {2};
//     u8* gCellarViewMaps[] = {gViewIdentityMap};
//     WorldCollisionSurfaceProperties* gCellarSurfacePropertiesByClass[] = {
//         &_gCellarSilentSurface, ..., &_gCellarFloorSurface, ...};
//     SpriteView gCellarSpriteViews[] = {
//         {.batches = _gCellarView1SpriteBatches},
//         {.sources = _gCellarView2SpriteSources, .batches = _gCellarView2SpriteBatches}};
//     ViewCamera gCellarViewCameras[2];
//     DirectionWarpEntry gCellarWarpEntries[2];
//
// Each group below begins with what else it can be told. What a room doesn't tell isn't made.
//
// A room with several states names them in their order. `same` is the one above; another tells what it has in
// place of that. OWN(ViewMap) is _gCellarViewMap, and tables that only this room has come from ROOM_TABLES:
//
//     #define ROOM_TABLES(table)
//         table(WorldCollisionTrigger, FloodedActionTriggers, 5) table(u8, FloodedViewMap, 4)
//     #define ROOM_STATES(same)
//         same, same, STATE(.actions = OWN(FloodedActionTriggers), .views = OWN(FloodedViewMap))

#include "gameplay/areas/room_records.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/room_table_rows.h"

#define NAME_JOINED(prefix, room, table) prefix##room##table
#define NAME_OF(prefix, room, table) NAME_JOINED(prefix, room, table)
#define OWN(table) NAME_OF(_g, ROOM_NAME, table)   // for the room alone
#define SHARED(table) NAME_OF(g, ROOM_NAME, table) // by which the stage finds the room
#define BIND(table) ROOM_TABLE(ROOM_MODULE, table)
#ifdef ROOM_POINTERS_ON_DISC
#define BIND_POINTERS(table) BIND(table)
#else
#define BIND_POINTERS(table)
#endif

namespace {

#define DECLARE(Record, name, ...)                                                                           \
    Record OWN(name) __VA_OPT__([__VA_ARGS__]);                                                              \
    BIND(OWN(name));

// --- ROOM_TABLES: table(record, name), or table(record, name, rows)

#ifdef ROOM_TABLES
ROOM_TABLES(DECLARE)
#endif

// --- ROOM_MESH, or ROOM_MESHES when states have their own: mesh(name, number); `same` has the first one.
// ROOM_VIEW_BOUNDARY_TRIGGERS, ROOM_ACTION_TRIGGERS, ROOM_OCCLUDERS. ROOM_COLLISION_TABLE when the stage
// calls what joins them otherwise

#ifdef ROOM_MESH
#define ROOM_MESHES(mesh) mesh(CollisionGrid, ROOM_MESH)
#endif
#ifdef ROOM_MESHES
#define DECLARE_MESH(name, number)                                                                           \
    DECLARE(WorldCollisionGrid, name)                                                                        \
    CY_COLLISION(ROOM_MODULE "_collision_" number, OWN(name));
ROOM_MESHES(DECLARE_MESH)
#undef DECLARE_MESH
#define MESH_ROW(name, number) &OWN(name),
constexpr WorldCollisionGrid* OWN(Meshes)[] = {ROOM_MESHES(MESH_ROW)};
#undef MESH_ROW
#else
constexpr WorldCollisionGrid* OWN(Meshes)[] = {nullptr};
#endif

#ifdef ROOM_VIEW_BOUNDARY_TRIGGERS
DECLARE(WorldCollisionTrigger, ViewBoundaryTriggers, ROOM_VIEW_BOUNDARY_TRIGGERS)
#else
constexpr WorldCollisionTrigger* OWN(ViewBoundaryTriggers) = nullptr;
#endif
#ifdef ROOM_ACTION_TRIGGERS
DECLARE(WorldCollisionTrigger, ActionTriggers, ROOM_ACTION_TRIGGERS)
#else
constexpr WorldCollisionTrigger* OWN(ActionTriggers) = nullptr;
#endif
#ifdef ROOM_OCCLUDERS
DECLARE(WorldCollisionOccluder, Occluders, ROOM_OCCLUDERS)
#else
constexpr WorldCollisionOccluder* OWN(Occluders) = nullptr;
#endif

// --- ROOM_FLOOR_CLASS: the one class of surfaces on which her steps are heard. Or ROOM_STEPS: steps(name),
// and ROOM_SURFACES: silent(name, classes...) and heard(name, steps, classes...). The first one has all other
// classes. There are eight, and a ninth with ROOM_HAS_CLASS_8

#ifdef ROOM_FLOOR_CLASS
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(FloorSurface, FootstepSounds, ROOM_FLOOR_CLASS)
#endif
#ifdef ROOM_SURFACES
#ifdef ROOM_STEPS
#define DECLARE_STEPS(name) DECLARE(WorldCollisionFootstepSounds, name)
ROOM_STEPS(DECLARE_STEPS)
#undef DECLARE_STEPS
#endif
#define DECLARE_SILENT(name, ...) DECLARE(WorldCollisionSurfaceProperties, name)
#define DECLARE_HEARD(name, steps, ...)                                                                      \
    WorldCollisionSurfaceProperties OWN(name) = {.footstepSounds = &OWN(steps)};                             \
    BIND(OWN(name));
ROOM_SURFACES(DECLARE_SILENT, DECLARE_HEARD)
#undef DECLARE_SILENT
#undef DECLARE_HEARD
#define SILENT_ROW(name, ...) {&OWN(name), surfaceClasses(__VA_ARGS__)},
#define HEARD_ROW(name, steps, ...) {&OWN(name), surfaceClasses(__VA_ARGS__)},
constexpr RoomSurface OWN(Surfaces)[] = {ROOM_SURFACES(SILENT_ROW, HEARD_ROW)};
#undef SILENT_ROW
#undef HEARD_ROW
#endif

// --- ROOM_VIEWS: view(number), or view(number, sprites, batches) when sprites stand in front of its figures.
// VIEW(.batches = OWN(...)) takes its tables from elsewhere, such as those of another view. Perhaps
// ROOM_CAMERAS, when there are not as many, and ROOM_VIEW_COUNTS, when the disc counts them for more states.

#ifdef ROOM_VIEWS
#define VIEW(...)
#define DECLARE_VIEW(number, ...)                                                                            \
    DECLARE(SpriteBatch, View##number##SpriteBatches, ViewSpriteCounts{__VA_ARGS__}.batches)                 \
    __VA_OPT__(DECLARE(SpriteSource, View##number##SpriteSources, ViewSpriteCounts{__VA_ARGS__}.sprites))
ROOM_VIEWS(DECLARE_VIEW)
#undef DECLARE_VIEW
#undef VIEW
#endif

// --- ROOM_POINT_LIGHTS, perhaps ROOM_DIRECTIONAL_LIGHTS and ROOM_CONE_LIGHTS. Or ROOM_LIGHTS: a record of
// the room's own. Perhaps ROOM_AMBIENT_TABLE: the name of the table with a colour for each view

#ifdef ROOM_POINT_LIGHTS
#define ROOM_LIGHTS OWN(RoomLights)
#ifdef ROOM_DIRECTIONAL_LIGHTS
DECLARE(WorldCoordLight, DirectionalLights, ROOM_DIRECTIONAL_LIGHTS)
#else
constexpr WorldCoordLight* OWN(DirectionalLights) = nullptr;
#endif
DECLARE(WorldCoordPointLight, PointLights, ROOM_POINT_LIGHTS)
#ifdef ROOM_CONE_LIGHTS
DECLARE(WorldCoordSpotLight, ConeLights, ROOM_CONE_LIGHTS)
#else
constexpr WorldCoordSpotLight* OWN(ConeLights) = nullptr;
#endif
WorldCoordRoomLights OWN(RoomLights) = {.directionalLights = OWN(DirectionalLights),
                                        .pointLights = OWN(PointLights),
                                        .coneLights = OWN(ConeLights)};
BIND(OWN(RoomLights));
#endif

#undef DECLARE

} // namespace

// --- ROOM_STATES, and what STATE() may tell

#ifndef ROOM_STATES
#define ROOM_STATES(same) same
#endif

namespace {

struct NAME_OF(, ROOM_NAME, State) {
    WorldCollisionGrid* mesh = OWN(Meshes)[0];
    WorldCollisionTrigger* boundaries = OWN(ViewBoundaryTriggers);
    WorldCollisionTrigger* actions = OWN(ActionTriggers);
    WorldCollisionOccluder* occluders = OWN(Occluders);
    u8* views = gViewIdentityMap;
#ifdef ROOM_LIGHTS
    WorldCoordRoomLights* lights = &ROOM_LIGHTS;
#endif
};

} // namespace
#define TOLD(...)                                                                                            \
    NAME_OF(, ROOM_NAME, State) {                                                                            \
        __VA_ARGS__                                                                                          \
    }

// --- By which the stage finds the room

#ifdef ROOM_MESHES
#ifndef ROOM_COLLISION_TABLE
#define ROOM_COLLISION_TABLE RoomCollisionResources
#endif
#define STATE(...)                                                                                           \
    {                                                                                                        \
        TOLD(__VA_ARGS__).mesh, TOLD(__VA_ARGS__).boundaries, TOLD(__VA_ARGS__).actions,                     \
            TOLD(__VA_ARGS__).occluders                                                                      \
    }
WorldCollisionRoomResources SHARED(ROOM_COLLISION_TABLE)[] = {ROOM_STATES(STATE())};
#undef STATE
BIND_POINTERS(SHARED(ROOM_COLLISION_TABLE));
CY_LOCATION_TABLE(SHARED(ROOM_COLLISION_TABLE));
#endif

#ifdef ROOM_SURFACES
#define CLASS(number) surfaceOfClass(OWN(Surfaces), number)
WorldCollisionSurfaceProperties* SHARED(SurfacePropertiesByClass)[] = {
    CLASS(0), CLASS(1), CLASS(2), CLASS(3), CLASS(4), CLASS(5), CLASS(6), CLASS(7),
#ifdef ROOM_HAS_CLASS_8
    CLASS(8),
#endif
};
#undef CLASS
BIND_POINTERS(SHARED(SurfacePropertiesByClass));
#endif

#ifdef ROOM_VIEWS
#define VIEW(...) {__VA_ARGS__},
#define VIEW_ROW(number, ...)                                                                                \
    {__VA_OPT__(.sources = OWN(View##number##SpriteSources), ).batches = OWN(View##number##SpriteBatches)},
SpriteView SHARED(SpriteViews)[] = {ROOM_VIEWS(VIEW_ROW)};
#undef VIEW_ROW
#undef VIEW
constexpr s16 OWN(Views) = sizeof SHARED(SpriteViews) / sizeof(SpriteView);
#ifndef ROOM_CAMERAS
#define ROOM_CAMERAS OWN(Views)
#endif
#ifndef ROOM_VIEW_COUNTS
#define ROOM_VIEW_COUNTS
#endif
ViewCamera SHARED(ViewCameras)[ROOM_CAMERAS];
#define STATE(...) OWN(Views)
s16 SHARED(ViewCounts)[ROOM_VIEW_COUNTS] = {ROOM_STATES(STATE())};
#undef STATE
#define STATE(...) TOLD(__VA_ARGS__).views
u8* SHARED(ViewMaps)[] = {ROOM_STATES(STATE())};
#undef STATE
BIND(SHARED(ViewCameras));
BIND_POINTERS(SHARED(SpriteViews));
BIND_POINTERS(SHARED(ViewCounts));
BIND_POINTERS(SHARED(ViewMaps));
CY_LOCATION_TABLE(SHARED(SpriteViews));
CY_LOCATION_TABLE(SHARED(ViewCounts));
CY_LOCATION_TABLE(SHARED(ViewMaps));
#endif

#ifdef ROOM_LIGHTS
#ifdef ROOM_AMBIENT_TABLE
namespace {

WorldCoordRoomAmbientEntry ROOM_AMBIENT_TABLE[1 + OWN(Views)];
BIND(ROOM_AMBIENT_TABLE);

} // namespace
#else
#define ROOM_AMBIENT_TABLE nullptr
#endif
#define STATE(...)                                                                                           \
    { TOLD(__VA_ARGS__).lights, ROOM_AMBIENT_TABLE }
WorldCoordRoomLighting SHARED(RoomLightingTable)[] = {ROOM_STATES(STATE())};
#undef STATE
BIND_POINTERS(SHARED(RoomLightingTable));
CY_LOCATION_TABLE(SHARED(RoomLightingTable));
#endif

#ifdef ROOM_WAYS_IN
DirectionWarpEntry SHARED(WarpEntries)[ROOM_WAYS_IN];
BIND(SHARED(WarpEntries));
#endif

// --- ROOM_THINGS: how many places for things it has, with the one that ends them

#ifdef ROOM_THINGS
AreaObjectPlace SHARED(ObjectPlaces)[ROOM_THINGS];
BIND(SHARED(ObjectPlaces));
#endif

#undef TOLD
#undef OWN
#undef SHARED
#undef BIND
#undef BIND_POINTERS

// Another room may follow in the same file.
#undef ROOM_NAME
#undef ROOM_MODULE
#undef ROOM_MESH
#undef ROOM_VIEW_BOUNDARY_TRIGGERS
#undef ROOM_ACTION_TRIGGERS
#undef ROOM_FLOOR_CLASS
#undef ROOM_POINT_LIGHTS
#undef ROOM_VIEWS
#undef ROOM_WAYS_IN
#undef ROOM_THINGS
#undef ROOM_TABLES
#undef ROOM_STATES
#undef ROOM_MESHES
#undef ROOM_OCCLUDERS
#undef ROOM_STEPS
#undef ROOM_SURFACES
#undef ROOM_CAMERAS
#undef ROOM_VIEW_COUNTS
#undef ROOM_DIRECTIONAL_LIGHTS
#undef ROOM_CONE_LIGHTS
#undef ROOM_LIGHTS
#undef ROOM_AMBIENT_TABLE
#undef ROOM_COLLISION_TABLE
#undef ROOM_HAS_CLASS_8
