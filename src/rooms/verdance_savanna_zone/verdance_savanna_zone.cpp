// The savanna: high grass between the south promenade and the shrine.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceSavannaZone
// The macros down to ROOM_THINGS are read by room_tables.h, so they have to stand before its
// include. Those that take a parameter are lists: a macro is passed in and applied to each entry.
#define ROOM_MODULE "verdance_savanna_zone"
#define ROOM_MESH "02610"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 5
#define ROOM_STEPS(steps) steps(GrassFootstepSounds) steps(PathFootstepSounds)
// A heard surface names its footstep sounds, which are among those listed in ROOM_STEPS; a silent
// one names none.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SolidSurface) silent(OpenSurface, 1) heard(GrassSurface, GrassFootstepSounds, 2)                  \
        heard(PathSurface, PathFootstepSounds, 3)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 1
#define ROOM_AMBIENT_TABLE _gVerdanceSavannaZoneAmbientTable
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 3 // Medicine and rounds
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

constexpr AreaPlacement CHASER = {.entryId = 1, .x = 2600, .z = -7700, .yaw = 0};
// The entryId ties a placement to its resource: each id among a variant's placements has a row in
// its resources, and one row serves several actors of that id.
constexpr AreaResource CHASERS_FILE = {
    .entryId = 1, .fileNumber = 1, .taskTable = &gActor00100DesertChaserTaskDesc};

// Variants 1 and 4 both use this pair of tables, so a change here shows in both.
auto _gChaserAndScorpionPlacements = placements({CHASER, {.entryId = 25, .x = 500, .z = -6100, .yaw = 300}});
auto _gChaserAndScorpionResources =
    resources({CHASERS_FILE, {.entryId = 25, .fileNumber = 25, .taskTable = gActor02500Tasks}});
auto _gBeetlePlacements = placements({
    {.entryId = 38, .x = 400, .z = -5500, .yaw = 1024},
    {.entryId = 38, .x = 3300, .z = -6300, .yaw = 3300},
    {.entryId = 38, .x = 3000, .z = -8400, .yaw = 200},
});
auto _gBeetleResources =
    resources({{.entryId = 38, .fileNumber = 38, .taskTable = &gActor103800BlackBeetleTaskDesc}});
auto _gChaserAndCaterpillarPlacements = placements({
    CHASER,
    {.entryId = 26, .x = 300, .z = -5700, .yaw = 900},
    {.entryId = 26, .x = 3500, .z = -5600, .yaw = 2900},
});
auto _gChaserAndCaterpillarResources = resources(
    {CHASERS_FILE, {.entryId = 26, .fileNumber = 26, .taskTable = &gActor02600MaggotCaterpillarBodyTask}});
// Ids 20 and 56 are both pawns, but each has its own file and task table, so they take two
// resource rows.
auto _gPawnPlacements = placements(
    {{.entryId = 20, .x = 600, .z = -5900, .yaw = 0}, {.entryId = 56, .x = 2900, .z = -8200, .yaw = 0}});
auto _gPawnResources = resources({
    {.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks},
    {.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks},
});
auto _gPawnAndRookPlacements = placements(
    {{.entryId = 56, .x = 600, .z = -5900, .yaw = 0}, {.entryId = 57, .x = 2900, .z = -8200, .yaw = 0}});
// The rook is the only actor of this room with a file group given; the others keep the default.
auto _gPawnAndRookResources = resources(
    {{.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks},
     {.entryId = 57, .fileNumber = 57, .fileGroupIndex = 1, .taskTable = gActor05700RookGolemTasks}});

// --- Messages

/// She sees something on each way when she first takes it.
constexpr StagedDoor _gStagedDoors[] = {
    {.area = area::VerdanceSouthPromenade,
     .seenFlag = GAME_FLAG_SAVANNA_TO_PROMENADE_SCENE,
     .caption = 3,
     .sound = 0x55120003},
    {.area = area::VerdanceShrine,
     .seenFlag = GAME_FLAG_SAVANNA_TO_SHRINE_SCENE,
     .caption = 2,
     .sound = 0x55120001},
};

// The table serves each way once: the first try brings up its caption and sound, sets seenFlag to
// 1 and reports the passage as handled. With the flag set, or for a door that isn't in the table,
// the passage goes through plainly.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance, _gStagedDoors>>};

// Golems come only in variants 5 and 11, but the effects are set for the whole room, whichever
// variant is there.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .dustViews = ALL_VIEWS};

} // namespace

ROOM_LOGIC(verdanceSavannaZoneRoomTask, _gRoom);

ROOM_EFFECTS(verdanceSavannaZoneConfigureEffectsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceSavannaZoneAreaVariants,
              {1, _gChaserAndScorpionPlacements, _gChaserAndScorpionResources},
              {2, _gBeetlePlacements, _gBeetleResources},
              {3, _gChaserAndCaterpillarPlacements, _gChaserAndCaterpillarResources},
              {4, _gChaserAndScorpionPlacements, _gChaserAndScorpionResources},
              {5, _gPawnPlacements, _gPawnResources}, {11, _gPawnAndRookPlacements, _gPawnAndRookResources});
