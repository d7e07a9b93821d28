// The pavilion in the lake. Stairs go down from it to the submarine tunnel, the bridge leads to the garden,
// and once the altar's switch is on, a causeway rises to the island.
#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/water/island_water.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables. In the second state the causeway is there.

#define ROOM_NAME VerdancePavilion
// These macros are the input of room_tables.h, so they all have to stand before its include.
#define ROOM_MODULE "verdance_pavilion"
#define ROOM_MESH "06C24"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_STEPS(steps) steps(StoneFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 1) heard(StoneSurface, StoneFootstepSounds, 4)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 1
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)          \
        view(7, 160, 9)
#define ROOM_TABLES(table) table(WorldCollisionTrigger, Room2ActionTriggers, 12) table(u8, Room2ViewMap, 8)
// The first state takes everything from the common tables. The second replaces only the action
// triggers and the view map, with the two tables declared above, and shares the rest.
#define ROOM_STATES(same) same, STATE(.actions = OWN(Room2ActionTriggers), .views = OWN(Room2ViewMap))
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

/// `round` is that of its rings which it swims. They come up far from her: slower shots would fall short.
constexpr AreaPlacement _diver(u16 round, s16 x, s16 y, s16 z) {
    // The mode packs two things: the round from bit 4 upwards, and a 1 in the lowest bits. Round 0
    // gives 1, round 1 gives 17 and round 2 gives 33. The round is an index into
    // gVerdancePavilionDiverPatrolRings.
    constexpr u8 FASTEST_SHOTS = 7;
    return {.entryId = 4,
            .mode = static_cast<u16>(round << 4 | 1),
            .x = x,
            .y = y,
            .z = z,
            .rowIndex = FASTEST_SHOTS};
}
// Each diver begins at the depth of its own round. The southern one stands exactly on the first
// waypoint of round 0, and the western one shares the y of 4500 with round 2. If a round is moved,
// its diver should move with it.
constexpr AreaPlacement SOUTH_DIVER = _diver(0, 3700, 1500, 5900), WEST_DIVER = _diver(2, -8600, 4500, 8600);
constexpr AreaResource DIVER = {.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks};

auto _gDiverPlacements = placements({SOUTH_DIVER, WEST_DIVER});
auto _gDiverResources = resources({DIVER});
// The beetle faces 3072 of 4096 units, three quarters of a full turn. The mossback and the golem
// of later variants use the same spot and the same yaw.
auto _gBeetlePlacements = placements({SOUTH_DIVER, {.entryId = 38, .x = 960, .z = 9590, .yaw = 3072}});
auto _gBeetleResources =
    resources({DIVER, {.entryId = 38, .fileNumber = 38, .taskTable = &gActor103800BlackBeetleTaskDesc}});
// Three placements share one entryId, so the single row of _gDiverResources serves them all.
auto _gThreeDiverPlacements = placements({SOUTH_DIVER, WEST_DIVER, _diver(1, 7000, 3000, 13500)});
auto _gMossbackPlacements =
    placements({SOUTH_DIVER, {.entryId = 49, .variant = 1, .x = 960, .z = 9590, .yaw = 3072}});
auto _gMossbackResources =
    resources({DIVER, {.entryId = 49, .fileNumber = 11, .taskTable = gActor101100Tasks}});
// No diver is placed in this variant, so its resources leave the diver out too.
auto _gGolemPlacements =
    placements({{.entryId = 57, .variant = 5, .mode = 1, .x = 960, .z = 9590, .yaw = 3072}});
auto _gGolemResources = resources(
    {{.entryId = 57, .fileNumber = 57, .fileGroupIndex = 1, .taskTable = gActor05700RookGolemTasks}});

// --- Where divers swim: round the pavilion, and under its arms

constexpr SVECTOR _gRounds[][DIVER_WAYPOINTS] = {
    {{3700, 1500, 5900, 0},
     {-1600, 1500, 6000, 0},
     {-6400, 1500, 6000, 0},
     {-6200, 1500, 10700, 0},
     {-3900, 1500, 13400, 0},
     {4000, 1500, 13100, 0},
     {7328, 1500, 11200, 0},
     {8000, 1500, 5800, 0}},
    {{-6400, 3000, 13800, 0},
     {-6400, 3000, 10000, 0},
     {-8000, 3000, 5000, 0},
     {-9400, 3000, 11000, 0},
     {-5000, 3000, 14500, 0},
     {7000, 3000, 13500, 0},
     {-13472, 3000, 7136, 0},
     {6700, 3000, 15800, 0}},
    {{-7000, 4500, 3300, 0},
     {-10000, 4500, 7100, 0},
     {-8600, 4500, 13600, 0},
     {-8000, 4500, 9000, 0},
     {-6800, 4500, 8500, 0},
     {-6400, 4500, 3000, 0},
     {-8100, 4500, 3800, 0},
     {-11100, 4500, 5000, 0}},
};

// --- Messages

/// Something passes under her.
constexpr StagedDoor _gStagedDoors[] = {{.area = area::VerdanceSubmarineTunnel,
                                         .seenFlag = GAME_FLAG_PAVILION_TO_SUBMARINE_TUNNEL_SCENE,
                                         .caption = 4}};

// The row with the flag has to come first, because the row after it matches the same command
// without a condition. That second row names no caption and so falls back to the command's own
// number: caption 1 before the flag is set, caption 5 after.
constexpr RoomCaption _gCaptions[] = {
    {.command = 1, .caption = 5, .way = CAPTION_HOLDS_ACTORS, .flag = GAME_FLAG_VERDANCE_LATER_TEXTS},
    {.command = 1, .way = CAPTION_HOLDS_ACTORS},
};

// Doors and commands arrive as messages, while the start function runs for the room's beginning.
// Only the staged door needs data of its own; the others are settled by resolveInVerdance.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance, _gStagedDoors>>,
                              .command = onMessage<sayCaption<_gCaptions>>,
                              .start = [](Task*) {
                                  startSounds({0x550D0005, 0x550D0006});
                              }};

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | FIREBALL_EFFECTS | WATER_EFFECTS};

} // namespace

ROOM_LOGIC(verdancePavilionRoomTask, _gRoom);

ROOM_EFFECTS(verdancePavilionInstallRoomEffectsTask, _gEffects);

TaskDesc gVerdancePavilionWaterRefractionTaskDesc[] = {WATER_REFRACTION_ROW};

// Y grows downwards, so the rounds at 1500, 3000 and 4500 all lie under this level, each deeper
// than the last.
s16 gVerdancePavilionDiverWaterY = 300;
// The order is what _diver counts by. The placements use 0 to 2, and the fourth entry repeats
// round 0, so index 3 points at real waypoints too.
DiverRounds gVerdancePavilionDiverPatrolRings = {_gRounds[0], _gRounds[1], _gRounds[2], _gRounds[0]};
// Six spots lie between an empty first row and the row whose pad marks the end. A new spot has to
// go before that last row, or it is not part of the list.
const SVECTOR gVerdancePavilionDiverSurfaceSpots[] = {{},
                                                      {6600, 0, 4000, 0},
                                                      {-6000, 0, 7000, 0},
                                                      {-6000, 0, 10000, 0},
                                                      {-4000, 0, 13000, 0},
                                                      {5800, 0, 13000, 0},
                                                      {6600, 0, 5800, 0},
                                                      {.pad = DIVER_SPOTS_END}};

// --- What the stage's tables name

ROOM_VARIANTS(gVerdancePavilionAreaVariants, {1, _gDiverPlacements, _gDiverResources},
              {2, _gBeetlePlacements, _gBeetleResources}, {3, _gThreeDiverPlacements, _gDiverResources},
              {4, _gMossbackPlacements, _gMossbackResources}, {5, _gDiverPlacements, _gDiverResources},
              {11, _gGolemPlacements, _gGolemResources});
