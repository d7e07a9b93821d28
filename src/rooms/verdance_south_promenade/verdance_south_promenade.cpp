// The south promenade, from the observatory to the savanna.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceSouthPromenade
// These names have to be defined before room_tables.h is included, since that header builds the
// room's tables from them.
#define ROOM_MODULE "verdance_south_promenade"
#define ROOM_MESH "027CC"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 6
#define ROOM_STEPS(steps) steps(PavingFootstepSounds) steps(GrassFootstepSounds)
// A silent surface is given by its name, a heard one also by its footstep sounds, which must be
// among those listed in ROOM_STEPS.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SolidSurface) heard(PavingSurface, PavingFootstepSounds, 2)                                       \
        heard(GrassSurface, GrassFootstepSounds, 3)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 1
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant: nobody at first

auto _gBeetlePlacements = placements({
    {.entryId = 38, .x = -700, .z = -8100, .yaw = 2300},
    {.entryId = 38, .x = 900, .z = -10100, .yaw = 1800},
});
// Both beetles carry entryId 38, so this one row serves the two placements. Variant 4 uses the
// pair.
auto _gBeetleResources =
    resources({{.entryId = 38, .fileNumber = 38, .taskTable = &gActor103800BlackBeetleTaskDesc}});
// Variant 5 has this golem alone. Its entryId must be the same here and in the resources, since
// that is what joins the two lists.
auto _gPawnPlacements = placements({{.entryId = 56, .z = -8600, .yaw = 0}});
auto _gPawnResources = resources({{.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks}});
auto _gPawnAndRookPlacements =
    placements({{.entryId = 20, .z = -6300, .yaw = 0}, {.entryId = 23, .z = -11400, .yaw = 0}});
// Variant 11 needs a row for each golem, as they come from different files. They stand 5100 apart
// along z, at -6300 and -11400.
auto _gPawnAndRookResources =
    resources({{.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks},
               {.entryId = 23, .fileNumber = 23, .taskTable = gActor02300RookGolemTasks}});

// --- Messages

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>};

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS};

} // namespace

// It stands outside the unnamed namespace, because the stage's tables refer to this task by name
// from elsewhere.
ROOM_LOGIC(verdanceSouthPromenadeRoomTask, _gRoom);

ROOM_EFFECTS(verdanceSouthPromenadeRegisterGolemEffectsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceSouthPromenadeAreaVariants, {4, _gBeetlePlacements, _gBeetleResources},
              {5, _gPawnPlacements, _gPawnResources}, {11, _gPawnAndRookPlacements, _gPawnAndRookResources});
