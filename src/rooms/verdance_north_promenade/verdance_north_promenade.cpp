// The north promenade, from the observatory to the forest.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceNorthPromenade
// These values are read by room_tables.h further down and have to be defined before it is
// included.
#define ROOM_MODULE "verdance_north_promenade"
#define ROOM_MESH "02A10"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 9
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_STEPS(steps) steps(PavingFootstepSounds) steps(GrassFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SolidSurface) heard(PavingSurface, PavingFootstepSounds, 2)                                       \
        heard(GrassSurface, GrassFootstepSounds, 3)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 1
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

/// Each flies along its part of the way. The nearer one turns its back to who comes in: she sees it first.
auto _gStingerPlacements = placements({
    {.entryId = 3, .x = 6500, .z = 11500, .yaw = 3072},
    {.entryId = 3, .mode = 1, .x = 11300, .z = 5200, .yaw = 0},
});
// One row is enough for both placements above, since they share entryId 3; their modes, 0 and 1,
// tell them apart.
auto _gStingerResources = resources({{.entryId = 3, .fileNumber = 3, .taskTable = gActor00300Tasks}});
// The two golems have different entryIds, 20 and 56, so each needs its own row in the resources
// below. With 4096 units to a turn, their yaws are a half and a quarter turn.
auto _gGolemPlacements = placements({
    {.entryId = 20, .x = 11300, .z = 7000, .yaw = 2048},
    {.entryId = 56, .x = 5600, .z = 11500, .yaw = 1024},
});
auto _gGolemResources =
    resources({{.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks},
               {.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks}});

// --- Messages

constexpr ShutDoor _gShutDoors[] = {
    {.area = area::VerdanceForestZone, .openFlag = GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN, .caption = 1}};

// For each door request openDoors looks through _gShutDoors first. The forest is refused with
// caption 1 until its flag is set; the observatory isn't listed there, so it is left to
// resolveInVerdance from the start. Another gate needs only another row in that table.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance, _gShutDoors>>};

// Set once for the room and not per variant, so the golems' effects are named here although only
// variant 11 has golems.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | HALO_EFFECTS};

} // namespace

ROOM_LOGIC(verdanceNorthPromenadeRoomTask, _gRoom);

ROOM_EFFECTS(verdanceNorthPromenadeBindRoomEffectsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceNorthPromenadeAreaVariants, {1, _gStingerPlacements, _gStingerResources},
              {11, _gGolemPlacements, _gGolemResources});
