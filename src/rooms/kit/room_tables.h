// The tables that most rooms have: declares them, binds them to the disc and joins them. A room tells what is
// its own and includes this, outside of any namespace:
//
//     #define ROOM_NAME SaltreachCellar      // in the names of its tables
//     #define ROOM_MODULE "saltreach_cellar" // under which the disc has them
//     #define ROOM_MESH "03E44"              // floor and walls: "saltreach_cellar_collision_03E44"
//     #define ROOM_VIEW_BOUNDARY_TRIGGERS 12
//     #define ROOM_ACTION_TRIGGERS 4
//     #define ROOM_FLOOR_CLASS 4
//     #define ROOM_POINT_LIGHTS 3
//     #define ROOM_VIEWS(view) view(1) view(2, 31, 4) view(3)
//     #include "rooms/kit/room_tables.h"
//
// Each group below begins with what it is told. What a room doesn't tell isn't made: it writes those tables
// out, as it does with its ways in and its variants. A room with several states that share all this says so:
//
//     #define ROOM_STATES(same) same, same, same

#include "gameplay/areas/room_tables.h"
#include "port/assets/location_rows.h"

#ifndef ROOM_STATES
#define ROOM_STATES(same) same
#endif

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

// --- ROOM_MESH, ROOM_VIEW_BOUNDARY_TRIGGERS, ROOM_ACTION_TRIGGERS, perhaps ROOM_OCCLUDERS

#ifdef ROOM_MESH
namespace {

WorldCollisionGrid OWN(CollisionGrid);
WorldCollisionTrigger OWN(ViewBoundaryTriggers)[ROOM_VIEW_BOUNDARY_TRIGGERS];
WorldCollisionTrigger OWN(ActionTriggers)[ROOM_ACTION_TRIGGERS];
CY_COLLISION(ROOM_MODULE "_collision_" ROOM_MESH, OWN(CollisionGrid));
BIND(OWN(CollisionGrid));
BIND(OWN(ViewBoundaryTriggers));
BIND(OWN(ActionTriggers));
#ifdef ROOM_OCCLUDERS
WorldCollisionOccluder OWN(Occluders)[ROOM_OCCLUDERS];
BIND(OWN(Occluders));
#else
constexpr WorldCollisionOccluder* OWN(Occluders) = nullptr;
#endif

} // namespace

#define STATE                                                                                                \
    { &OWN(CollisionGrid), OWN(ViewBoundaryTriggers), OWN(ActionTriggers), OWN(Occluders) }
WorldCollisionRoomResources SHARED(RoomCollisionResources)[] = {ROOM_STATES(STATE)};
#undef STATE
BIND_POINTERS(SHARED(RoomCollisionResources));
CY_LOCATION_TABLE(SHARED(RoomCollisionResources));
#endif

// --- ROOM_FLOOR_CLASS: the one class of surfaces on which her steps are heard

#ifdef ROOM_FLOOR_CLASS
namespace {

WorldCollisionFootstepSounds OWN(FootstepSounds);
WorldCollisionSurfaceProperties OWN(SilentSurface);
WorldCollisionSurfaceProperties OWN(FloorSurface) = {.footstepSounds = &OWN(FootstepSounds)};
BIND(OWN(FootstepSounds));
BIND(OWN(SilentSurface));
BIND(OWN(FloorSurface));

} // namespace

#define SURFACE(number) (number == ROOM_FLOOR_CLASS ? &OWN(FloorSurface) : &OWN(SilentSurface))
WorldCollisionSurfaceProperties* SHARED(SurfacePropertiesByClass)[] = {
    SURFACE(0), SURFACE(1), SURFACE(2), SURFACE(3), SURFACE(4), SURFACE(5), SURFACE(6), SURFACE(7)};
#undef SURFACE
BIND_POINTERS(SHARED(SurfacePropertiesByClass));
#endif

// --- ROOM_VIEWS: view(number), or view(number, sprites, batches) when sprites stand in front of its figures

#ifdef ROOM_VIEWS
namespace {

/// The last batch is the end row. The disc has batches for a view without sprites, too.
struct ViewSprites {
    s32 sprites = 0, batches = 2;
};
#define DECLARE_VIEW(number, ...)                                                                            \
    SpriteBatch OWN(View##number##SpriteBatches)[ViewSprites{__VA_ARGS__}.batches];                          \
    BIND(OWN(View##number##SpriteBatches));                                                                  \
    __VA_OPT__(SpriteSource OWN(View##number##SpriteSources)[ViewSprites{__VA_ARGS__}.sprites];              \
               BIND(OWN(View##number##SpriteSources));)
ROOM_VIEWS(DECLARE_VIEW)

} // namespace

#define VIEW_ROW(number, ...)                                                                                \
    {__VA_OPT__(.sources = OWN(View##number##SpriteSources), ).batches = OWN(View##number##SpriteBatches)},
SpriteView SHARED(SpriteViews)[] = {ROOM_VIEWS(VIEW_ROW)};
constexpr s16 OWN(Views) = sizeof SHARED(SpriteViews) / sizeof(SpriteView);
ViewCamera SHARED(ViewCameras)[OWN(Views)];
s16 SHARED(ViewCounts)[] = {ROOM_STATES(OWN(Views))};
u8* SHARED(ViewMaps)[] = {ROOM_STATES(gViewIdentityMap)};
BIND(SHARED(ViewCameras));
BIND_POINTERS(SHARED(SpriteViews));
BIND_POINTERS(SHARED(ViewCounts));
BIND_POINTERS(SHARED(ViewMaps));
#endif

// --- ROOM_POINT_LIGHTS, perhaps ROOM_AMBIENT_TABLE: the name of the table with a colour for each view

#ifdef ROOM_POINT_LIGHTS
namespace {

WorldCoordPointLight OWN(PointLights)[ROOM_POINT_LIGHTS];
WorldCoordRoomLights OWN(RoomLights) = {.pointLights = OWN(PointLights)};
BIND(OWN(PointLights));
BIND(OWN(RoomLights));
#ifdef ROOM_AMBIENT_TABLE
WorldCoordRoomAmbientEntry ROOM_AMBIENT_TABLE[1 + OWN(Views)];
BIND(ROOM_AMBIENT_TABLE);
#else
#define ROOM_AMBIENT_TABLE nullptr
#endif

} // namespace

#define STATE                                                                                                \
    { &OWN(RoomLights), ROOM_AMBIENT_TABLE }
WorldCoordRoomLighting SHARED(RoomLightingTable)[] = {ROOM_STATES(STATE)};
#undef STATE
BIND_POINTERS(SHARED(RoomLightingTable));
#endif

#undef OWN
#undef SHARED
#undef BIND
#undef BIND_POINTERS
