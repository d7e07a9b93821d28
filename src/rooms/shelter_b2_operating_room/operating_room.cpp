// The operating room of the shelter's second basement. Three doors: one opens from within, one only from its
// other side, and the third leads to the laboratory.
#include "gameplay/areas/area.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b2_breeding_room/breeding_room_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2OperatingRoom
// Like the other settings here, it has to come before the include of room_tables.h, which reads
// them.
#define ROOM_MODULE "shelter_b2_operating_room"
#define ROOM_MESH "03DA4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 10
#define ROOM_ACTION_TRIGGERS 13
#define ROOM_OCCLUDERS 8
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard) silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1, 2)
#define ROOM_POINT_LIGHTS 14
#define ROOM_AMBIENT_TABLE OWN(AmbientTable)
#define ROOM_CAMERAS 12
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6) view(7)
#define ROOM_THINGS 4 // Stiller's card, medicine, rounds
#include "rooms/kit/room_tables.h"

namespace {

// --- Its doors

constexpr ShutDoor _gShutDoors[] = {{.area = area::ShelterB2SouthMaintenanceWalkway,
                                     .openFlag = GAME_FLAG_OPERATING_ROOM_SOUTH_DOOR_UNLOCKED,
                                     .caption = 3}};
// This door has two captions and two sounds, where a ShutDoor has one caption and no way to be
// opened from here. The second sound is also the departureSound of the north entry in the warp
// table.
constexpr GatedDoor _gGatedDoors[] = {{.area = area::ShelterB2NorthMaintenanceWalkway,
                                       .openFlag = GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED,
                                       .caption = 2,
                                       .lockedCaption = 1,
                                       .sounds = {0x541D0007, 0x541D0003}}};
// The south door is in _gShutDoors as well: it is refused until its flag is set, and its first
// passage after that shows the scene. The sounds are those of the same doors in the warp table, so
// they have to be changed in both places.
constexpr StagedDoor _gStagedDoors[] = {{.area = area::ShelterB2SouthMaintenanceWalkway,
                                         .seenFlag = GAME_FLAG_B2_OPERATING_TO_SOUTH_WALKWAY_SCENE,
                                         .caption = 14,
                                         .sound = 0x541D0001},
                                        {.area = area::ShelterB2Laboratory,
                                         .seenFlag = GAME_FLAG_B2_OPERATING_TO_LAB_SCENE,
                                         .caption = 13,
                                         .sound = 0x541D0005}};

// --- What she looks at. Once she has been in the nursery she knows what she sees.

constexpr RoomCaption _gCaptions[] = {
    {.command = 5, .caption = 15, .way = CAPTION_STOPS_NOBODY, .flag = GAME_FLAG_B6_NURSERY_PROGRESS},
    {.command = 5, .way = CAPTION_STOPS_NOBODY},
    {.command = 4, .caption = 16, .way = CAPTION_STOPS_NOBODY, .flag = GAME_FLAG_B6_NURSERY_PROGRESS},
    {.command = 4, .way = CAPTION_STOPS_NOBODY},
};

// The doors are tried in the order of the arguments: shut, gated, staged, so a scene can't be used
// up on a door that doesn't open. In _gCaptions the row that depends on the nursery flag stands
// before the plain row for the same command; keep that order, since the plain one has no condition
// to hold it back.
constexpr RoomLogic _gRoom = {
    .doors = onMessage<openDoors<resolveInShelter, _gShutDoors, _gGatedDoors, _gStagedDoors>>,
    .command = onMessage<sayCaption<_gCaptions>>};

// --- Who is here, by variant

using namespace b2_residents;

// Coordinates and yaw left out are 0: the second one stands at x 0 and z 2600.
auto _gStrangerPlacements = placements({
    {.entryId = 70, .x = 5250, .z = 900, .yaw = 800},
    {.entryId = 70, .z = 2600, .yaw = 2300},
    {.entryId = 72, .x = 4900, .z = 4400, .yaw = 1200},
    {.entryId = 72, .x = 5500, .z = 1500, .yaw = 1024},
    {.entryId = 72, .x = 3700, .z = 3000, .yaw = 2048},
    {.entryId = 73, .mode = 1, .x = 10000, .z = 3000, .yaw = 3072},
});
// Four resources for the three ids 70, 72 and 73 placed above, so one of them has no placement of
// its own in this variant.
auto _gStrangerResources = resources({SLOUCH, SUCKLERCEPH, CREEPING_STRANGER, SKULL_STALKER});

// One in each corner of a rectangle, x 3100 or 7200 and z 1600 or 4300. Their yaws are 0, 1024,
// 2048 and 3072, a quarter turn of 4096 apart, so no two look the same way.
auto _gAmoebaPlacements = placements({
    {.entryId = 24, .x = 3100, .z = 4300, .yaw = 1024},
    {.entryId = 24, .x = 7200, .z = 4300, .yaw = 2048},
    {.entryId = 24, .x = 3100, .z = 1600},
    {.entryId = 24, .x = 7200, .z = 1600, .yaw = 3072},
});
auto _gAmoebaResources = resources({AMOEBA});

// The first three have mode 1, the other four the default 0.
auto _gCaterpillarPlacements = placements({
    {.entryId = 26, .mode = 1, .x = 7800, .z = 1950, .yaw = 1150},
    {.entryId = 26, .mode = 1, .x = 7900, .z = 2250, .yaw = 950},
    {.entryId = 26, .mode = 1, .x = 500, .z = 4500, .yaw = 1950},
    {.entryId = 26, .x = 6700, .z = 4300, .yaw = 1850},
    {.entryId = 26, .x = 5400, .z = 1400, .yaw = 500},
    {.entryId = 26, .x = 3600, .z = 4100},
    {.entryId = 26, .x = 400, .z = 2900, .yaw = 1700},
});
auto _gCaterpillarResources = resources({CATERPILLAR});

// The first one with id 70 stands exactly where _gStrangerPlacements has it. Only one variant is
// in use at a time, so the two never meet.
auto _gMixedPlacements = placements({
    {.entryId = 24, .x = 5700, .z = 1900, .yaw = 800},
    {.entryId = 24, .x = 3650, .z = 1500, .yaw = 400},
    {.entryId = 24, .x = 4950, .z = 4700, .yaw = 2650},
    {.entryId = 24, .x = 800, .z = 3400, .yaw = 1950},
    {.entryId = 70, .x = 5250, .z = 900, .yaw = 800},
    {.entryId = 70, .z = 2450, .yaw = 1800},
    {.entryId = 70, .x = 10500, .z = 3300, .yaw = 2800},
    {.entryId = 71, .mode = 1, .x = 9200, .z = 2200, .yaw = 1024},
});
// SLOUCH goes through besideOthers here, while the strangers' variant takes it as it is. Keep the
// difference when rows are copied between the two lists.
auto _gMixedResources = resources({AMOEBA, besideOthers(SLOUCH), SUCKLERCEPH});

// --- Lamps: white ones below the floor, red ones under the ceiling, tubes over the doors, and a screen on
// which pictures of bones hang

constexpr u8 POINT_FIRST_RED = 18, POINT_SCREEN = 49;

// Order carries meaning. Points 0 to 17 are the lamps below the floor (y 200, as y grows downward)
// and 18 to 31 those under the ceiling. From 32 on come the ends of tubes in pairs, apart from the
// screen: 46 to 48 are three of its corners, and 49 is its middle, with x 3672 between 2980 and
// 4365. A point put in between shifts every index after it, in _gLamps and in both constants
// above.
constexpr SVECTOR _gGlowPoints[] = {
    {5235, 200, 3525, 0},    {5855, 200, 3525, 0},    {6475, 200, 3525, 0},    {7100, 200, 3525, 0},
    {3360, 200, 2925, 0},    {3880, 200, 2925, 0},    {4600, 200, 2925, 0},    {5235, 200, 2925, 0},
    {5855, 200, 2925, 0},    {6475, 200, 2925, 0},    {7100, 200, 2925, 0},    {3360, 200, 2310, 0},
    {3880, 200, 2310, 0},    {4600, 200, 2310, 0},    {5235, 200, 2310, 0},    {5855, 200, 2310, 0},
    {6475, 200, 2310, 0},    {7100, 200, 2310, 0},    {3885, -2245, 4640, 0},  {4865, -2245, 4640, 0},
    {5845, -2245, 4640, 0},  {6825, -2245, 4640, 0},  {3885, -2245, 960, 0},   {4865, -2245, 960, 0},
    {5845, -2245, 960, 0},   {6825, -2245, 960, 0},   {2560, -2245, 3670, 0},  {2560, -2245, 2800, 0},
    {2560, -2245, 1930, 0},  {8140, -2245, 3670, 0},  {8140, -2245, 2800, 0},  {8140, -2245, 1930, 0},
    {-150, -1820, 5300, 0},  {460, -1820, 5300, 0},   {360, -2245, 3825, 0},   {720, -2245, 3825, 0},
    {360, -2245, 1345, 0},   {720, -2245, 1345, 0},   {390, -2025, 295, 0},    {690, -2025, 295, 0},
    {1690, -2130, 1810, 0},  {1690, -2130, 1425, 0},  {2310, -1980, 1625, 0},  {2310, -1980, 1390, 0},
    {1875, -1825, 1090, 0},  {2115, -1825, 1090, 0},  {2980, -1765, 335, 0},   {4365, -1765, 335, 0},
    {2980, -995, 335, 0},    {3672, -1380, 335, 0},   {8560, -1980, 2310, 0},  {8560, -1980, 1925, 0},
    {9990, -2300, 5940, 0},  {10375, -2300, 5940, 0}, {10145, -2300, 45, 0},   {10525, -2300, 45, 0},
    {8915, -2720, 4090, 0},  {8915, -2720, 3605, 0},  {8915, -2720, 2125, 0},  {8915, -2720, 1640, 0},
    {11600, -2720, 4090, 0}, {11600, -2720, 3605, 0}, {11600, -2720, 2125, 0}, {11600, -2720, 1640, 0},
};

constexpr GlowRow _lamp(u8 view, u8 point) {
    // The colour follows from the index alone: point 17 still gets 0x433, point 18 already 0x400.
    // A new white lamp therefore has to go before POINT_FIRST_RED, and that constant has to move
    // with it.
    return discLamp(viewSet(view), point, 512, point < POINT_FIRST_RED ? 0x433 : 0x400);
}
constexpr GlowRow _tube(u8 view, u8 point, u16 color = 0x444) {
    // The point is the first end and the next point in the table the other, so it has to be even:
    // 54 runs from x 10145 to 10525 at z 45.
    return {.view = view, .shape = GLOW_CAPSULE, .point = point, .scale = 256, .color = color};
}
// A row counts for a single view, so a lamp seen from two views needs two rows, as points 8, 13,
// 14 and 15 have for views 4 and 5. Points without a row for the current view draw nothing there.
constexpr GlowRow _gLamps[] = {
    _tube(2, 54),
    _tube(2, 58),
    _tube(2, 62), //
    _tube(3, 52),
    _tube(3, 60),
    {.view = 4, .shape = GLOW_DISC, .point = POINT_SCREEN, .scale = 896, .color = 0x444},
    _lamp(4, 1),
    _lamp(4, 5),
    _lamp(4, 8),
    _lamp(4, 11),
    _lamp(4, 12),
    _lamp(4, 13),
    _lamp(4, 14),
    _lamp(4, 15),
    _lamp(4, 18),
    _lamp(4, 19),
    _lamp(4, 22),
    _lamp(4, 23),
    _lamp(4, 26),
    _lamp(4, 27),
    _lamp(4, 28),
    _tube(4, 42, 0x400), //
    _lamp(5, 0),
    _lamp(5, 6),
    _lamp(5, 8),
    _lamp(5, 9),
    _lamp(5, 10),
    _lamp(5, 13),
    _lamp(5, 14),
    _lamp(5, 15),
    _lamp(5, 16),
    _lamp(5, 17),
    _lamp(5, 20),
    _lamp(5, 21),
    _lamp(5, 24),
    _lamp(5, 25),
    _lamp(5, 29),
    _lamp(5, 30),
    _lamp(5, 31), //
    _tube(6, 32),
    _tube(6, 34), //
    _tube(7, 36),
    _tube(7, 38),
    _tube(7, 40),
    _tube(7, 44),
};
// The rows hold just indices, so _gLamps has to be handed over together with _gGlowPoints.
constexpr RoomEffects _gEffects = {.has = FIREBALL_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

// This and the effects task stand outside the unnamed namespace, so that the stage can refer to
// them.
ROOM_LOGIC(shelterB2OperatingRoomTask, _gRoom);

ROOM_EFFECTS(shelterB2OperatingRoomDrawGlowsTask, _gEffects);

// --- What the stage's tables name

// From the south walkway, the north walkway and the laboratory
DirectionWarpEntry gShelterB2OperatingRoomWarpEntries[3] = {
    {.player = {.x = 10200, .z = 400},
     .companion = {.x = 10200, .z = 400},
     .arrivalSound = 0x541D0002,
     .departureSound = 0x541D0001,
     .blockedSound = 0x541D0008,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_OPERATING_ROOM_SOUTH},
    {.player = {.yaw = 2048, .x = 10200, .z = 5600},
     .companion = {.yaw = 2048, .x = 10200, .z = 5600},
     .arrivalSound = 0x541D0004,
     .departureSound = 0x541D0003,
     .initialView = 3,
     .mapFlagId = GAME_FLAG_MAP_MARK_OPERATING_ROOM_NORTH},
    {.player = {.x = 496, .z = 1017},
     .companion = {.x = 496, .z = 1017},
     .arrivalSound = 0x541D0006,
     .departureSound = 0x541D0005,
     .initialView = 7},
};
// The south entry alone has a blockedSound, and its door is the one that _gShutDoors can refuse.
// The two doors with an openFlag also have a mark on the map; the laboratory's, which has no lock
// here, has none.
CY_LOCATION_TABLE(gShelterB2OperatingRoomWarpEntries);
// Each row joins a variant's number to its placements and resources, which must fit by entryId.
// Numbers without a row, such as 4, put nobody in the room.
ROOM_VARIANTS(gShelterB2OperatingRoomAreaVariants, {1, _gStrangerPlacements, _gStrangerResources},
              {2, _gAmoebaPlacements, _gAmoebaResources},
              {3, _gCaterpillarPlacements, _gCaterpillarResources},
              {11, _gMixedPlacements, _gMixedResources});
