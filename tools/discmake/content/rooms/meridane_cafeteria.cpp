// The cafeteria between the patio and the hallway: tables under a row of windows, and a long counter.
#include "discmake/content/rooms/meridane_finishes.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/room_records.h"
#include "gameplay/areas/area.h"

namespace {

constexpr u8 AREA_PATIO = 3, AREA_HALLWAY = 7;
// Each number names the half that a view shows, not the end where its camera stands: VIEW_WEST is
// filmed from the east. The doors, the entry and the boundary in _cafeteria must agree on them.
constexpr u8 VIEW_WEST = 2, VIEW_EAST = 3;
// On the plan x grows to the east and z to the north.
constexpr float WEST = -3800, EAST = 3800, SOUTH = -2900, NORTH = 2900;

constexpr Finish CLOTH = {.color = color(206, 198, 184)};
constexpr Finish LEATHER = {.color = color(96, 34, 30), .gloss = 0.12f};

void _addTable(RoomPlan& room, float x, float z) {
    // The cloth is a thin disc from 700 to 740, and the leg below it is 700 high so that the two
    // meet.
    room.props.push_back(pillar(x, z, 330, 40, CLOTH, {.above = 700}));
    room.props.push_back(pillar(x, z, 60, 700, BRASS));
    room.props.push_back(globe(x, z, 60, LAMPLIGHT, {.above = 800}));
    for (const float side : {-1.0f, 1.0f}) {
        room.props.push_back(block(x + side * 520, z, 360, 360, 420, LEATHER));
        // The back is centred 160 farther out than the seat, so it runs from 650 to 710 while the
        // seat ends at 700. The seat does the blocking for both.
        room.props.push_back(block(x + side * 680, z, 60, 360, 860, LEATHER, {.blocks = false}));
    }
}

void _furnish(RoomPlan& room) {
    for (const float x : {-2600.0f, 2600.0f}) {
        _addTable(room, x, 2000);
    }
    room.props.push_back(block(600, SOUTH + 900, 4200, 420, 1050, WALNUT));
    // Starts at 1050, the height of the counter, and is 100 larger in both directions, so it juts
    // out by 50 on every side. A change to the counter's height has to be made here too.
    room.props.push_back(
        block(600, SOUTH + 900, 4300, 520, 60, GREEN_MARBLE, {.above = 1050, .blocks = false}));
    // Stands flush against the south wall, from -2900 to -2600. The counter's back edge is at
    // -2210, which leaves an aisle of 390.
    room.props.push_back(block(600, SOUTH + 150, 4200, 300, 1900, DARK_WOOD));
    for (const float x : {WEST + 260, EAST - 260}) {
        room.props.push_back(pillar(x, NORTH - 260, 180, 500, GREEN_MARBLE));
        room.props.push_back(globe(x, NORTH - 260, 300, FOLIAGE, {.above = 780}));
    }
    // Distances from the west end of the north wall. Steps of 2300 with panes of 1700 leave 600
    // between them, and 3800 is the middle of the wall.
    for (const float at : {1500.0f, 3800.0f, 6100.0f}) {
        room.panels.push_back(
            {.wall = 1, .at = at, .above = 700, .width = 1700, .height = 1600, .finish = NIGHT_PANE});
    }
}

// --- Who is here

/// In one variant. The files that bring them: number and group.
void _place(RoomPlan& room, const char* variant, const char* resources, std::vector<AreaPlacement> placements,
            s16 fileNumber, u8 fileGroupIndex) {
    // Only the first placement's id is read, and one resource is written for it, so the list must
    // not be empty and all its placements must share that id.
    const u8 entry = placements[0].entryId;
    placements.push_back({.entryId = AREA_ENTRY_END});
    room.tables[std::string("room/meridane_stage/gMeridaneStageCafeteria") + variant + "Placements"] =
        discRecords(placements);
    room.tables[std::string("room/meridane_cafeteria/_gMeridaneCafeteria") + resources + "Resources"] =
        discRecords<AreaResource>(
            {{.entryId = entry, .fileNumber = fileNumber, .fileGroupIndex = fileGroupIndex},
             {.entryId = AREA_ENTRY_END}});
}

// Plain lists are assigned, while _furnish and _place add to what is there. Walls are counted in
// the order of the outline's corners: 0 is west, 1 north, 2 east and 3 south.
RoomPlan _cafeteria() {
    constexpr u8 SUCKLER = 12, GOLEM = 57;
    RoomPlan room = {.stage = 1, .area = 4};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.floor = CHEQUERED;
    room.walls = CREAM;
    room.ceiling = CREAM;
    room.wainscot = 600;
    room.wainscotFinish = WALNUT;
    room.doors = {
        {.wall = 0, .at = 2900, .entry = 1, .toArea = AREA_PATIO, .toEntry = 2, .view = VIEW_WEST},
        {.wall = 2, .at = 2900, .entry = 3, .toArea = AREA_HALLWAY, .toEntry = 2, .view = VIEW_EAST},
    };
    // The doors take the entry numbers 1 and 3, so this one is 2. She faces south, to the counter,
    // and x = 600 lies in the half that VIEW_EAST shows.
    room.entries = {{.number = 2, .at = {600, 0}, .yaw = 2048, .view = VIEW_EAST}};
    // Each half is seen from the other one.
    room.views = {
        {.number = VIEW_WEST,
         .from = {EAST - 900, -2650, NORTH - 250},
         .at = {-1500, -500, -500},
         .zoom = 190},
        {.number = VIEW_EAST,
         .from = {WEST + 900, -2650, NORTH - 250},
         .at = {1500, -500, -500},
         .zoom = 190},
    };
    // Left and right are meant as seen when going from the first point to the second, here
    // northwards, so the west is on the left.
    room.boundaries = {{.from = {0, SOUTH}, .to = {0, NORTH}, .left = VIEW_WEST, .right = VIEW_EAST}};
    room.lamps = {{.x = -2200, .z = 600, .power = 1.3f, .inner = 700, .outer = 5600},
                  {.x = 2200, .z = 600, .power = 1.3f, .inner = 700, .outer = 5600},
                  {.x = 0, .z = -1300, .power = 1, .inner = 600, .outer = 4600}};
    _furnish(room);
    room.captions = {{}};
    _place(room, "Variant5", "BoneSuckler",
           {{.entryId = SUCKLER, .x = -700, .z = 900, .yaw = 2100},
            {.entryId = SUCKLER, .x = 300, .z = 1300, .yaw = 600},
            {.entryId = SUCKLER, .x = 1300, .z = 500, .yaw = 3300},
            {.entryId = SUCKLER, .x = 2500, .z = -700, .yaw = 1500},
            {.entryId = SUCKLER, .x = -2300, .z = -1500, .yaw = 2900}},
           12, 0);
    _place(room, "Variant7", "RookGolem", {{.entryId = GOLEM, .x = 700, .z = 100, .yaw = 3072}}, 57, 1);
    return room;
}
// Takes the function itself. Nothing else refers to _cafeteria, so without this object the room
// would not be handed on.
const RoomContent _gCafeteria(_cafeteria);

} // namespace
