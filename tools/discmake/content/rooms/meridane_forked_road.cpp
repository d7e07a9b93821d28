// The road that forks below the observatory: a vaulted street, wide enough for everything that clings to its
// walls.
#include "discmake/content/rooms/meridane_finishes.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/room_records.h"
#include "gameplay/areas/area.h"

namespace {

constexpr u8 AREA_SQUARE = 1, AREA_FOUNTAIN = 8, AREA_OBSERVATORY = 10;
// The outline, the doors, the lamps and the creatures on the walls and under the vault are all
// placed from these, so a change here moves them together.
constexpr float WEST = -4600, EAST = 4600, SOUTH = -2300, NORTH = 2300, VAULT = 3300;

constexpr Finish PAVING = {.pattern = Pattern::TILES,
                           .color = color(118, 112, 104),
                           .other = color(66, 66, 70),
                           .size = 800,
                           .gloss = 0.2f};
constexpr Finish STONE = {
    .pattern = Pattern::BRICKS, .color = color(136, 124, 108), .other = color(82, 76, 70), .size = 900};

// --- Who is here, by variant

struct Kind {
    // One file and the creatures that come from it. The places leave their entryId out, because
    // _place sets it.
    s16 fileNumber;
    u8 fileGroupIndex;
    std::vector<AreaPlacement> places;
};
// Writes two tables for a variant, one of placements and one of resources, tied together by
// entryId. With no kinds, each would hold its end record alone.
void _place(RoomPlan& room, s32 variant, const std::vector<Kind>& kinds) {
    std::vector<AreaPlacement> placements;
    std::vector<AreaResource> resources;
    for (const Kind& kind : kinds) {
        // Taken before the push, so the first kind gets 1, the second 2, and so on. The ids count
        // anew in every variant and follow the order of the kinds.
        const u8 entry = static_cast<u8>(resources.size() + 1);
        resources.push_back(
            {.entryId = entry, .fileNumber = kind.fileNumber, .fileGroupIndex = kind.fileGroupIndex});
        // A copy, since the kinds are const and the id has yet to be filled in.
        for (AreaPlacement place : kind.places) {
            place.entryId = entry;
            placements.push_back(place);
        }
    }
    // Both tables need their own end record, and it has to come after the last real one.
    placements.push_back({.entryId = AREA_ENTRY_END});
    resources.push_back({.entryId = AREA_ENTRY_END});
    // The same stem serves both keys: variant 14 gives gMeridaneStageForkedRoadVariant14Placements
    // and _gMeridaneForkedRoadVariant14Resources.
    const std::string name = "ForkedRoadVariant" + std::to_string(variant);
    room.tables["room/meridane_stage/gMeridaneStage" + name + "Placements"] = discRecords(placements);
    room.tables["room/meridane_forked_road/_gMeridane" + name + "Resources"] = discRecords(resources);
}

// A place without y is on the floor. Heights above it are negative, and a yaw of 0 looks north,
// 1024 east, 2048 south and 3072 west. Designated fields must keep the order in which
// AreaPlacement declares them, or the list won't compile.
void _addCreatures(RoomPlan& room) {
    // The vault's underside as a y value, -3300. It follows VAULT, so whatever hangs there stays
    // attached when the height changes.
    constexpr s16 CEILING = static_cast<s16>(-VAULT);
    _place(room, 2, {{19, 2, {{.x = 1700, .z = 900, .yaw = 2900}}}});
    // The two with a mode of their own, 2 and 3, are the ones at the ceiling. The other two keep
    // the default mode and the floor, so mode and y have to be changed together.
    _place(room, 4,
           {{55,
             0,
             {{.mode = 2, .x = -700, .y = CEILING, .z = 500, .yaw = 3072},
              {.mode = 3, .x = 1100, .y = CEILING, .z = -1100, .yaw = 2600},
              {.x = 2300, .z = 1300, .yaw = 2500},
              {.x = 3700, .z = -300, .yaw = 2900}}}});
    // Two files in one variant: the single creature of file 20 gets entry 1, and the three of file
    // 7 get entry 2.
    _place(room, 7,
           {{20, 0, {{.x = 2100, .z = -300, .yaw = 3072}}},
            {7, 1, {{.x = -1300, .z = 1500}, {.x = 300, .z = -1700}, {.x = 3500, .z = 1300}}}});
    _place(room, 9, {{18, 3, {{.x = 1900, .z = -700, .yaw = 3072}}}});
    // File 7 is listed twice on purpose of the ids: the five on the floor get entry 1 and the six
    // in the air, 1200 to 1600 up, get entry 2. Merged into one kind they would all share entry 1.
    _place(room, 10,
           {{7,
             0,
             {{.x = -1900, .z = 1100, .yaw = 300},
              {.x = -700, .z = -1300, .yaw = 1700},
              {.x = 900, .z = 1700, .yaw = 2500},
              {.x = 2300, .z = -900, .yaw = 3900},
              {.x = 3700, .z = 500, .yaw = 1100}}},
            {7,
             0,
             {{.x = -2300, .y = -1300, .z = -700},
              {.x = -300, .y = -1500, .z = 500},
              {.x = 1300, .y = -1200, .z = -1500},
              {.x = 2700, .y = -1400, .z = 1300},
              {.x = 3300, .y = -1600, .z = -1100},
              {.x = 4100, .y = -1300, .z = 1500}}}});
    // Some come out of the ground, one after the other.
    _place(room, 12,
           {{25,
             0,
             {{.x = 3300, .z = 1100, .yaw = 2700},
              {.x = 3700, .z = -1300, .yaw = 3300},
              {.mode = 1, .x = -500, .z = 900, .yaw = 3072},
              {.mode = 2, .x = 300, .z = -1100, .yaw = 2900},
              {.mode = 2, .x = 1300, .z = 1500, .yaw = 2800},
              {.mode = 2, .x = 1900, .z = -500, .yaw = 3072}}}});
    // Split like variant 4: modes 2 and 3 go with the ceiling, the default mode with the floor.
    _place(room, 13,
           {{26,
             0,
             {{.mode = 2, .x = 100, .y = CEILING, .z = -700, .yaw = 3300},
              {.mode = 3, .x = 1500, .y = CEILING, .z = 900, .yaw = 2800},
              {.x = 2700, .z = -1500, .yaw = 3300},
              {.x = 3900, .z = 700, .yaw = 2700}}}});
    // In the air, under the vault, and on the south wall, with their faces to it.
    _place(room, 14,
           {{37,
             0,
             {{.x = 700, .y = -1700, .z = 300},
              {.x = 2900, .y = -1900, .z = -900},
              {.mode = 1, .x = -300, .y = CEILING + 130, .z = 1300, .yaw = 900},
              {.mode = 1, .x = 2100, .y = CEILING + 130, .z = 1500, .yaw = 3300},
              {.mode = 2, .x = 1300, .y = -2300, .z = static_cast<s16>(SOUTH) + 290, .yaw = 2048},
              {.mode = 2, .x = 3300, .y = -1900, .z = static_cast<s16>(SOUTH) + 290, .yaw = 2048}}}});
    // One on the north wall, with its face to it, and one under the vault.
    _place(room, 15,
           {{15,
             0,
             {{.x = 900, .y = -1900, .z = static_cast<s16>(NORTH), .yaw = 0},
              {.mode = 1, .x = 2500, .y = CEILING, .z = -300, .yaw = 3072}}}});
    // Three on the floor and three under the vault, all of one kind and so with one id. Mode 20
    // goes with the ceiling.
    _place(room, 16,
           {{38,
             0,
             {{.x = -900, .z = 1100, .yaw = 900},
              {.x = 1100, .z = -1500, .yaw = 2300},
              {.x = 2900, .z = 700, .yaw = 3300},
              {.mode = 20, .x = 700, .y = CEILING, .z = 300},
              {.mode = 20, .x = 2100, .y = CEILING, .z = -900},
              {.mode = 20, .x = 3700, .y = CEILING, .z = 1100}}}});
    // One file in two kinds again, so each of the two creatures has an id of its own.
    _place(room, 21,
           {{46, 0, {{.x = 1100, .z = 700, .yaw = 3072}}}, {46, 0, {{.x = 2700, .z = -900, .yaw = 3072}}}});
}

RoomPlan _road() {
    RoomPlan room = {.stage = 1, .area = 9};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = VAULT;
    room.isClimbed = true;
    room.spritesAt = {448, 256}; // beside the maggots' spray
    room.floor = PAVING;
    room.walls = STONE;
    room.ceiling = STONE;
    // Distances run along a wall from its first corner. NORTH, 2300, is half of the 4600 of the
    // west and east walls, which puts those doors in the middle. On the north wall -2500 - WEST
    // gives 2100, so that door is at x = -2500. Entry 5 here and entry 2 of the observatory name
    // each other, and must be renumbered together.
    room.doors = {
        {.wall = 0, .at = NORTH, .entry = 1, .toArea = AREA_FOUNTAIN, .toEntry = 5, .width = 1500},
        {.wall = 1, .at = -2500 - WEST, .entry = 3, .toArea = AREA_SQUARE, .toEntry = 3, .width = 1500},
        {.wall = 2, .at = NORTH, .entry = 5, .toArea = AREA_OBSERVATORY, .toEntry = 2, .width = 1500},
    };
    // Where rides end
    room.entries = {{.number = 2, .at = {EAST - 1500, 700}, .yaw = 3072, .view = 1}};
    for (const float x : {-2700.0f, 0.0f, 2700.0f}) {
        for (const float side : {-1.0f, 1.0f}) {
            // Three pairs at z = -1970 and 1970, each lamp 330 off its long wall.
            room.lamps.push_back({.x = x, .z = side * (NORTH - 330), .above = 2100, .power = 1.2f});
        }
    }
    for (const float x : {-3700.0f, 3700.0f}) {
        // The tub is 330 from the south wall, exactly the radius of the foliage above it, which
        // therefore just reaches the wall without going through it.
        room.props.push_back(pillar(x, SOUTH + 330, 230, 520, GREEN_MARBLE));
        room.props.push_back(globe(x, SOUTH + 330, 330, FOLIAGE, {.above = 820}));
    }
    room.captions = {{}};
    _addCreatures(room);
    return room;
}
const RoomContent _gRoad(_road);

} // namespace
