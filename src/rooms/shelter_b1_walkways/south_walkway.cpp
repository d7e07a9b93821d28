// The walkway from the lift's hall to the storeroom. Both of its doors play a scene when they are first used.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_walkways/walkway_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1SouthMaintenanceWalkway
#define ROOM_MODULE "shelter_b1_south_maintenance_walkway"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 3
#define ROOM_OCCLUDERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

using namespace b1_residents;

// Each door has a flag, caption and sound of its own, so going through to the elevator hall leaves
// the scene at the storeroom's door still to come. A row that borrowed the other's flag would
// count as seen along with it.
constexpr StagedDoor _gStagedDoors[] = {
    {.area = area::ShelterB1ElevatorHall,
     .seenFlag = GAME_FLAG_B1_SOUTH_WALKWAY_TO_ELEVATOR_SCENE,
     .caption = 1,
     .sound = 0x540A0001},
    {.area = area::ShelterB1Storeroom,
     .seenFlag = GAME_FLAG_B1_SOUTH_WALKWAY_TO_STOREROOM_SCENE,
     .caption = 2,
     .sound = 0x540A0003},
};
// The table goes in as a template argument, so it has to stay an object with static storage; a
// local array would not compile here.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter, _gStagedDoors>>};

// --- Who lives here, by variant

auto _gRatPlacements = placements({
    {.entryId = 21, .x = 2700, .y = -2000, .z = 5000, .yaw = 2048},
    {.entryId = 21, .x = 1300, .y = -2000, .z = 5000, .yaw = 2048},
    {.entryId = 7, .x = 2300, .z = -2500, .yaw = -200},
    {.entryId = 7, .x = 1700, .z = -2500, .yaw = 200},
    {.entryId = 7, .x = 2300, .z = -2200},
    {.entryId = 7, .x = 1700, .z = -2200, .yaw = -500},
    {.entryId = 7, .x = 2300, .z = -1900, .yaw = 2600},
    {.entryId = 7, .x = 1700, .z = -1900, .yaw = 1600},
});
// The placements use ids 21 and 7, and each needs a row here: WATCHER brings 21, the rat's row
// brings 7. Only the rat has group index 1, which keeps its pictures from sharing a place with the
// watcher's.
auto _gRatResources = resources(
    {WATCHER, {.entryId = 7, .fileNumber = 7, .fileGroupIndex = 1, .taskTable = &gActor200700RatTaskDesc}});
auto _gMossbackPlacements = placements({
    {.entryId = 11, .x = 2000, .z = 800},
    {.entryId = 11, .x = 2400, .z = -4000, .yaw = 3072},
    {.entryId = 24, .x = 2550, .yaw = 3600},
    {.entryId = 24, .x = 1750, .z = -600, .yaw = 3072},
    {.entryId = 24, .x = 1550, .z = -1600, .yaw = 1024},
});
// Ids 11 and 24. The amoeba is the one that gives way here, so it comes as OTHER_AMOEBA with group
// index 1 while MOSSBACK keeps the usual place.
auto _gMossbackResources = resources({MOSSBACK, OTHER_AMOEBA});
auto _gCaterpillarPlacements = placements({
    {.entryId = 24, .mode = 1, .x = 2000, .z = -800},
    {.entryId = 24, .x = 1500, .z = 2400, .yaw = 450},
    {.entryId = 24, .x = 2350, .z = 400, .yaw = 3400},
    {.entryId = 24, .x = 900, .z = -4500, .yaw = 3100},
    {.entryId = 24, .x = 750, .z = -3500, .yaw = 2750},
    {.entryId = 26, .x = 2500, .z = -4500, .yaw = 3400},
    {.entryId = 26, .x = 2450, .z = -3400},
    {.entryId = 26, .x = 1500, .z = -3300, .yaw = 1600},
});
// Here the amoeba keeps the usual place and the caterpillar takes group index 1, the reverse of
// the mossbacks' set. Two residents of one variant shouldn't both leave the group index unset.
auto _gCaterpillarResources = resources({
    AMOEBA,
    {.entryId = 26,
     .fileNumber = 26,
     .fileGroupIndex = 1,
     .taskTable = &gActor202600MaggotCaterpillarBodyTask},
});
// The watchers hang where those of the rats' variant do. Negative y is up, so -2000 puts them
// above the pawn, whose y is left at zero.
auto _gGolemPlacements =
    placements({{.entryId = 21, .variant = 4, .x = 2700, .y = -2000, .z = 5000, .yaw = 2048},
                {.entryId = 21, .variant = 4, .x = 1300, .y = -2000, .z = 5000, .yaw = 2048},
                {.entryId = 20, .x = 2000, .z = 3500, .yaw = 2048}});
auto _gGolemResources = resources({WATCHER, OTHER_PAWN});

// --- Lamps

constexpr GlowRow _tube(u8 view, u8 number, s16 angle) {
    // Lamps are counted by tube but the points are indexed singly, two to a tube: tube 7 starts at
    // point 14. The product is an int, hence the cast; a number from 128 on would wrap, 128 giving
    // 0.
    return b2_walkways::tube(view, static_cast<u8>(2 * number), angle);
}
constexpr GlowRow _redLamp(u8 view) {
    return b2_walkways::redLamp(view, b2_walkways::SOUTH_RED_LAMP);
}
// A tube needs a row for each view that shows it, with an angle for that view: tube 7 stands here
// with 2048 for view 4 and -1024 for view 5.
constexpr GlowRow _gLamps[] = {
    _tube(2, 0, 0), _tube(2, 3, 1024),                                         //
    _tube(3, 0, 0), _tube(3, 1, 0),     _tube(3, 3, 1024),  _tube(3, 4, 1024), //
    _redLamp(4),    _tube(4, 2, 0),     _tube(4, 5, -1024), _tube(4, 7, 2048), //
    _redLamp(5),    _tube(5, 2, 0),     _tube(5, 6, 0),     _tube(5, 7, -1024),
    _tube(5, 8, 0), _tube(5, 9, -1024),
};

// The rows carry plain view numbers rather than sets of views, and GLOWS_BY_VIEW_NUMBER says so.
// It has to change together with the way _tube and _redLamp fill in their view.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | FIREBALL_EFFECTS,
                                   .glows = _gLamps,
                                   .points = b2_walkways::SOUTH_LAMP_POINTS,
                                   .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(shelterB1SouthMaintenanceWalkwayRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1SouthMaintenanceWalkwayDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1SouthMaintenanceWalkwayAreaVariants, {1, _gRatPlacements, _gRatResources},
              {2, _gMossbackPlacements, _gMossbackResources},
              {3, _gCaterpillarPlacements, _gCaterpillarResources},
              {11, _gGolemPlacements, _gGolemResources});
