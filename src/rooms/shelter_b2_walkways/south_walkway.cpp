// The walkway between the lift's hall and the operating room. Both of its doors play a scene when they are
// first used.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b2_walkways/walkways.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2SouthMaintenanceWalkway
// The macros hold for this source file alone, so the northern walkway can use the same names with
// other values.
#define ROOM_MODULE "shelter_b2_south_maintenance_walkway"
#define ROOM_MESH "05428"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 2
#define ROOM_OCCLUDERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
// Five views, of which the lamp rows light 2 to 5. A view added here stays without glows until it
// gets rows in _gLamps.
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5)
#include "rooms/kit/room_tables.h"

namespace {

using namespace b2_walkways;

// The first try plays the scene and then takes her to the hall; once the flag is set, the door
// opens without it. The sound is the one both warp entries use for a departure.
constexpr StagedDoor _gStagedDoors[] = {
    {.area = area::ShelterB2ElevatorHall,
     .seenFlag = GAME_FLAG_B2_SOUTH_WALKWAY_TO_ELEVATOR_SCENE,
     .caption = 2,
     .sound = 0x541C0001},
};
// No item is named, so this door needs no key: the first try already sets the flag and leads
// through, and the next passes without a scene. Caption 1 belongs to the opening here, while in
// the northern walkway the same number is the locked door's.
constexpr GatedDoor _gGatedDoors[] = {{.area = area::ShelterB2OperatingRoom,
                                       .openFlag = GAME_FLAG_OPERATING_ROOM_SOUTH_DOOR_UNLOCKED,
                                       .caption = 1,
                                       .sounds = {0x541C0005, 0x541C0001}}};
// The doors are all this room answers for itself; it has no action or sound handler. The staged
// table comes before the gated one, as openDoors takes them.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter, _gStagedDoors, _gGatedDoors>>};

// --- Who stands here, by variant

auto _gAmoebaPlacements =
    placements({{.entryId = 21, .variant = 3, .x = 950, .y = -2000, .z = 2500, .yaw = 1024, .rowIndex = 1},
                {.entryId = 21, .variant = 3, .x = 950, .y = -2000, .z = -500, .yaw = 1024, .rowIndex = 7},
                {.entryId = 21, .variant = 2, .x = 1400, .y = -2000, .z = 5000, .yaw = 2048, .rowIndex = 5},
                {.entryId = 21, .variant = 2, .x = 2600, .y = -2000, .z = 5000, .yaw = 2048, .rowIndex = 5},
                {.entryId = 24, .x = 2000, .z = -4000, .yaw = 3700},
                {.entryId = 24, .x = 2400, .z = -2900, .yaw = 3200},
                {.entryId = 24, .x = 2400, .z = -850, .yaw = 3600},
                {.entryId = 24, .x = 1450, .z = -2500, .yaw = 1700}});
// Two rows serve eight placements, four for each id. What differs between creatures of one kind,
// such as variant, height and rowIndex, stays with the placement.
auto _gAmoebaResources =
    resources({WATCHER, {.entryId = 24, .fileNumber = 24, .taskTable = gActor02400Tasks}});
// The last row leaves out z, which makes it 0 and not unset: that creature stands at 1650, 0.
auto _gMossbackPlacements = placements({
    {.entryId = 72, .x = 2150, .z = 2050, .yaw = 3700},
    {.entryId = 49, .x = 1600, .z = -3600, .yaw = 3500},
    {.entryId = 49, .x = 1650, .yaw = 1000},
});
// Id 49 loads file 11 and runs the tasks that id 11 runs in the northern walkway. The entry id is
// only the link between the two lists and need not equal the file number.
auto _gMossbackResources =
    resources({CREEPING_STRANGER, {.entryId = 49, .fileNumber = 11, .taskTable = gActor01100Tasks}});
// A yaw of 3584 is seven eighths of a full turn of 4096, the same as an eighth turned back.
auto _gMadChaserPlacements = placements({
    {.entryId = 44, .x = 2050, .z = 720, .yaw = 3584},
    {.entryId = 72, .x = 2000, .z = -1400, .yaw = 2048},
    {.entryId = 72, .x = 850, .z = -4200, .yaw = 3072},
    {.entryId = 73, .mode = 1, .x = 1500, .z = -230, .yaw = 1000},
});
// The last two share file 72 and differ in id and task, so a change to that file touches both.
auto _gMadChaserResources = resources({MAD_CHASER, CREEPING_STRANGER, SKULL_STALKER});
// The four with id 55 start at y -2700, overhead since y grows downwards, while id 24 starts on
// the floor.
auto _gCaterpillarPlacements =
    placements({{.entryId = 24, .mode = 1, .x = 2150, .z = 1750, .yaw = 2000},
                {.entryId = 55, .mode = 3, .x = 2550, .y = -2700, .z = 550, .yaw = 3360, .rowIndex = 5},
                {.entryId = 55, .mode = 3, .x = 2050, .y = -2700, .z = -1050, .yaw = 3900, .rowIndex = 3},
                {.entryId = 55, .mode = 3, .x = 1600, .y = -2700, .z = -2200, .yaw = 200, .rowIndex = 4},
                {.entryId = 55, .mode = 3, .x = 1000, .y = -2700, .z = -4100, .yaw = 200, .rowIndex = 5}});
auto _gCaterpillarResources =
    resources({{.entryId = 24, .fileNumber = 24, .taskTable = gActor02400Tasks},
               {.entryId = 55, .fileNumber = 55, .taskTable = gActor05500MaggotCaterpillarTasks}});
// The watchers hang up to 200 units higher than in the amoeba variant, at -2200 against -2000 for
// the first two, and the second leaves out z and so sits at 0.
auto _gGolemPlacements =
    placements({{.entryId = 21, .variant = 3, .x = 800, .y = -2200, .z = 2500, .yaw = 1024, .rowIndex = 1},
                {.entryId = 21, .variant = 3, .x = 800, .y = -2200, .yaw = 1024, .rowIndex = 5},
                {.entryId = 21, .variant = 2, .x = 1400, .y = -2000, .z = 5000, .yaw = 2048, .rowIndex = 5},
                {.entryId = 21, .variant = 2, .x = 2600, .y = -2000, .z = 5000, .yaw = 2048, .rowIndex = 5},
                {.entryId = 23, .variant = 7, .mode = 1, .x = 2000, .z = -3000}});
auto _gGolemResources =
    resources({WATCHER, {.entryId = 23, .fileNumber = 23, .taskTable = gActor02300RookGolemTasks}});

// --- Lamps

constexpr GlowRow _gLamps[] = {
    tube(2, 12, 0),    tube(2, 14, -1024), tube(2, 16, 0),    tube(2, 18, -1024),
    tube(3, 10, 2048), tube(3, 12, 0),     tube(3, 14, 1024), redLamp(4, SOUTH_RED_LAMP),
    tube(4, 0, 0),     tube(4, 2, 0),      tube(4, 4, 0),     tube(4, 6, 1024),
    tube(4, 8, 1024),  tube(4, 10, 1024),  tube(4, 12, 0),    tube(5, 0, 0),
    tube(5, 6, 1024),
};

// The lamp rows index the shared points of walkways.h, where a tube takes its point and the next:
// tube(2, 12, 0) uses 12 and 13. The red lamp is the single point 20. With no card reader here,
// nothing changes from frame to frame and no update is needed.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | FIREBALL_EFFECTS, .glows = _gLamps, .points = SOUTH_LAMP_POINTS};

} // namespace

// The tests start this room by the task's name, so it needs linkage outside this file.
ROOM_LOGIC(shelterB2SouthMaintenanceWalkwayRoomTask, _gRoom);

ROOM_EFFECTS(shelterB2SouthMaintenanceWalkwayDrawGlowsTask, _gEffects);

// --- What the stage's tables name

DirectionWarpEntry gShelterB2SouthMaintenanceWalkwayWarpEntries[2] = {
    {.player = {.yaw = 1024, .x = -2412, .z = -3946},
     .companion = {.yaw = 1024, .x = -2412, .z = -3946},
     .arrivalSound = 0x541C0002,
     .departureSound = 0x541C0001,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_HALL_SOUTH_WALKWAY},
    {.player = {.yaw = 2048, .x = 2048, .z = 4600},
     .companion = {.yaw = 2048, .x = 2048, .z = 4600},
     .arrivalSound = 0x541C0002,
     .departureSound = 0x541C0001,
     .initialView = 5,
     .mapFlagId = GAME_FLAG_MAP_MARK_OPERATING_ROOM_SOUTH},
};
// The first entry stands by the elevator hall and the second by the operating room. Each gives the
// player and her companion the same spot and sets the view that shows it, so moving an entry may
// call for another view.
CY_LOCATION_TABLE(gShelterB2SouthMaintenanceWalkwayWarpEntries);
// The first number of each row is the variant itself, not its place in the list, so the jump from
// 3 to 11 leaves no empty rows to fill.
ROOM_VARIANTS(gShelterB2SouthMaintenanceWalkwayAreaVariants, {1, _gAmoebaPlacements, _gAmoebaResources},
              {2, _gMossbackPlacements, _gMossbackResources},
              {3, _gMadChaserPlacements, _gMadChaserResources},
              {11, _gCaterpillarPlacements, _gCaterpillarResources},
              {21, _gGolemPlacements, _gGolemResources});
