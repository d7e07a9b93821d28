// The second basement's main corridor: a walkway over deep water, in which divers live. What its doors and
// scenes do isn't built yet, nor how the water looks.
#include "actors/actor_00400/diver_room.h"
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/effects.h"
#include "stages/shelter/rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2MainCorridor
#define ROOM_MODULE "shelter_b2_main_corridor"
#define ROOM_MESH "06E80"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 18
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 1) heard(FloorSurface, FootstepSounds, 4)
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12) view(13)
#include "rooms/kit/room_tables.h"

namespace {

// --- Who lives here, by variant

constexpr AreaPlacement LAST_PLACEMENT = {.entryId = AREA_ENTRY_END};
// The lists are handed on without a length, so every array of placements or resources below must
// end with its closing row.
constexpr AreaResource LAST_RESOURCE = {.entryId = AREA_ENTRY_END};
// Shared by two variants. Its entryId of 4 must match the placements that use it.
constexpr AreaResource DIVER = {.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks};
constexpr AreaResource WATCHER = {.entryId = 21, .fileNumber = 21, .taskTable = &gActor02100WatcherTaskDesc};

// Three divers, told apart by the upper digit of their mode: 0, 1 and 2. Each begins on a point of
// the rounds with the same number. The second, for example, stands at 1700, 3000, -13500, which is
// the first point of rounds 1. Whoever moves a diver should keep it on its rounds.
AreaPlacement _gDiverPlacements[] = {
    {.entryId = 4, .mode = 0x01, .x = 1700, .y = 1500, .z = -7400},
    {.entryId = 4, .mode = 0x11, .x = 1700, .y = 3000, .z = -13500, .yaw = 1024},
    {.entryId = 4, .mode = 0x21, .x = -1700, .y = 2200, .z = -12800},
    LAST_PLACEMENT,
};
// One row is enough for all three divers, since they have the same entryId.
AreaResource _gDiverResources[] = {DIVER, LAST_RESOURCE};
// The diver here has the same place and mode as the first one above, but another rowIndex.
AreaPlacement _gMossbackPlacements[] = {
    {.entryId = 4, .mode = 0x01, .x = 1700, .y = 1500, .z = -7400, .rowIndex = 4},
    {.entryId = 49, .variant = 2, .z = -12000},
    LAST_PLACEMENT,
};
// For entry 49 the file number differs from the entryId, and a group index is given too, so one
// can't be derived from the other.
AreaResource _gMossbackResources[] = {
    DIVER,
    {.entryId = 49, .fileNumber = 11, .fileGroupIndex = 1, .taskTable = gActor201100Tasks},
    LAST_RESOURCE,
};
/// Above the walkway: one in the west, and one in the east.
constexpr AreaPlacement _watcher(u8 variant, u16 mode, s16 x, s16 yaw) {
    // Height and z are the same for both watchers; the callers choose side and direction. Yaw 1024
    // and 3072 are 2048 apart, half of a full turn of 4096, so the two face opposite ways.
    return {.entryId = 21,
            .variant = variant,
            .mode = mode,
            .x = x,
            .y = -1750,
            .z = -7000,
            .yaw = yaw,
            .rowIndex = 7};
}
// Two watchers with variant 20, and the golem of entry 23. The western watcher alone has mode
// 0x800.
AreaPlacement _gRookPlacements[] = {
    _watcher(20, 0x800, -3600, 1024),
    _watcher(20, 0, 3600, 3072),
    {.entryId = 23, .variant = 8, .mode = 1, .z = -2000, .yaw = 2048},
    LAST_PLACEMENT,
};
AreaResource _gRookResources[] = {
    WATCHER,
    {.entryId = 23, .fileNumber = 23, .taskTable = gActor02300RookGolemTasks},
    LAST_RESOURCE,
};
// The same two places for the watchers, now with variant 23, and another golem, entry 57, farther
// along the corridor.
AreaPlacement _gSecondRookPlacements[] = {
    _watcher(23, 0x800, -3600, 1024),
    _watcher(23, 0, 3600, 3072),
    {.entryId = 57, .variant = 4, .mode = 1, .z = -6000},
    LAST_PLACEMENT,
};
AreaResource _gSecondRookResources[] = {
    WATCHER,
    {.entryId = 57, .fileNumber = 57, .taskTable = gActor05700RookGolemTasks},
    LAST_RESOURCE,
};

// --- Where divers make their rounds

constexpr SVECTOR _gShelterB2MainCorridorDiverPatrolWaypoints0[DIVER_WAYPOINTS] = {
    {1700, 1500, -4300, 0}, {-1700, 1500, -4300, 0}, {1700, 1500, -6700, 0},  {-1700, 1500, -6700, 0},
    {1700, 1500, -7400, 0}, {-1700, 1500, -7400, 0}, {-1700, 1500, -4300, 0}, {1700, 1500, -7400, 0},
};
// The deepest rounds, at y 3000 all the way, against 1500 for the first and 2200 for the third.
// Different depths keep the paths apart where they cross. Eight points are written out and some
// return: the third and the seventh are the same.
constexpr SVECTOR _gShelterB2MainCorridorDiverPatrolWaypoints1[DIVER_WAYPOINTS] = {
    {1700, 3000, -13500, 0}, {-1700, 3000, -13500, 0}, {1700, 3000, -7900, 0}, {-1700, 3000, -7900, 0},
    {1700, 3000, -12300, 0}, {-1700, 3000, -12300, 0}, {1700, 3000, -7900, 0}, {-1700, 3000, -13500, 0},
};
// These reach from z -4800 to -12800 and so pass over or under both other rounds.
constexpr SVECTOR _gShelterB2MainCorridorDiverPatrolWaypoints2[DIVER_WAYPOINTS] = {
    {-1700, 2200, -6200, 0},  {1700, 2200, -6200, 0},  {-1700, 2200, -4800, 0}, {1700, 2200, -4800, 0},
    {-1700, 2200, -12800, 0}, {1700, 2200, -12800, 0}, {1700, 2200, -4800, 0},  {-1700, 2200, -12800, 0},
};

// --- What it shows

constexpr RoomEffectIds _gEffectIds = {GOLEM_EFFECTS(shelterB2MainCorridor),
                                       .waterRipple = EffectRow::shelterB2MainCorridorWaterRippleTask,
                                       .waterSpray = EffectRow::shelterB2MainCorridorWaterDriftTask};
// No lamps and no update of its own, just the ids of the effects that the golems and the water
// need.
constexpr RoomEffects _gEffects = {.ids = &_gEffectIds};

} // namespace

ROOM_EFFECTS(shelterB2MainCorridorDrawViewGlowsTask, _gEffects);

// Y grows downwards, so the surface lies 150 below a floor at 0, and the divers' depths of 1500 to
// 3000 are well under it.
s16 gShelterB2MainCorridorWaterY = 150;
// The order counts, because the sets are told apart by their place here. Three sets fill four
// places: the last repeats rounds 1, so index 3 has a path as well.
DiverRounds gShelterB2MainCorridorDiverPatrolWaypointSets = {
    _gShelterB2MainCorridorDiverPatrolWaypoints0,
    _gShelterB2MainCorridorDiverPatrolWaypoints1,
    _gShelterB2MainCorridorDiverPatrolWaypoints2,
    _gShelterB2MainCorridorDiverPatrolWaypoints1,
};
// The first row is empty, so the ten spots have the indices 1 to 10. They lie in pairs at x -1700
// and 1700, the same two lanes as the rounds. The row with DIVER_SPOTS_END in its pad closes the
// list and must stay last.
const SVECTOR gShelterB2MainCorridorDiverSurfaceSpots[] = {
    {},
    {-1700, 0, -3900, 0},
    {1700, 0, -3900, 0},
    {-1700, 0, -6000, 0},
    {1700, 0, -6000, 0},
    {-1700, 0, -8000, 0},
    {1700, 0, -8000, 0},
    {-1700, 0, -12200, 0},
    {1700, 0, -12200, 0},
    {-1700, 0, -14500, 0},
    {1700, 0, -14500, 0},
    {.pad = DIVER_SPOTS_END},
};

// --- What the stage's tables name

DirectionWarpEntry gShelterB2MainCorridorWarpEntries[6] = {
    {.player = {.x = -67, .y = -6, .z = -18697},
     .companion = {.x = -67, .y = -6, .z = -18697},
     .arrivalSound = 0x54210002,
     .departureSound = 0x54210001,
     .blockedSound = 0x5421000B,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_CORRIDOR_ELEVATOR_HALL},
    {.player = {.yaw = 1024, .x = -4600, .z = -9900},
     .companion = {.yaw = 1024, .x = -4600, .z = -9900},
     .arrivalSound = 0x5421000A,
     .initialView = 10,
     .flags = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_CORRIDOR_TUNNEL_PLATFORM},
    {.player = {.yaw = 3072, .x = 3448, .z = -9932},
     .companion = {.yaw = 3072, .x = 3448, .z = -9932},
     .arrivalSound = 0x54210002,
     .departureSound = 0x54210001,
     .blockedSound = 0x5421000B,
     .initialView = 5,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_CORRIDOR_LABORATORY},
    {.player = {.yaw = 1024, .x = -4900, .z = -1900},
     .companion = {.yaw = 1536, .x = -5450, .z = -1400},
     .arrivalSound = 0x5421000A,
     .initialView = 11,
     .flags = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR},
    {.player = {.yaw = 3072, .x = 3467, .z = -1983},
     .companion = {.yaw = 3072, .x = 3467, .z = -1983},
     .arrivalSound = 0x54210002,
     .departureSound = 0x54210001,
     .initialView = 9},
    {.player = {.yaw = 2048, .x = 31, .z = 72},
     .companion = {.yaw = 2304, .x = -1000, .z = -1400},
     .arrivalSound = 0x54210002,
     .departureSound = 0x54210001,
     .initialView = 7},
};
// In the fourth and the sixth entry the companion arrives at a place of their own, in the others
// on the player's. The second and the fourth have flags 2 and no departure sound.
CY_LOCATION_TABLE(gShelterB2MainCorridorWarpEntries);
// The variant is the index, so rows can't be removed or moved without changing who is met. Divers
// are at 1 and 2, the mossback at 3, and the two golems at 11 and 21. An empty row places nobody.
AreaVariant gShelterB2MainCorridorAreaVariants[22] = {
    {},
    {_gDiverPlacements, _gDiverResources},
    {_gDiverPlacements, _gDiverResources},
    {_gMossbackPlacements, _gMossbackResources},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {_gRookPlacements, _gRookResources},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {_gSecondRookPlacements, _gSecondRookResources},
};
CY_LOCATION_TABLE(gShelterB2MainCorridorAreaVariants);
