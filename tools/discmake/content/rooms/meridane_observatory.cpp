// The observatory: a hall without a roof, high above the city, with a telescope as long as a bus.
#include "discmake/content/rooms/meridane_finishes.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/room_records.h"
#include "gameplay/areas/area.h"

namespace {

constexpr u8 AREA_FORKED_ROAD = 9, AREA_PROMENADE = 11;
constexpr u8 WEST_HALF = 2, EAST_HALF = 3; // views
// CORNER is cut off both ends of each side. It must stay below HALF_DEPTH, or nothing would be
// left of the west and east walls with their doors.
constexpr float HALF_WIDTH = 4300, HALF_DEPTH = 3300, CORNER = 1300;

constexpr Finish STAR_MAP = {.pattern = Pattern::TILES,
                             .color = color(46, 54, 88),
                             .other = color(170, 140, 84),
                             .size = 1100,
                             .gloss = 0.3f};
constexpr Finish IRON = {.color = color(62, 66, 72), .gloss = 0.2f};

/// Over her head, from the south-west up to the north-east.
void _addTelescope(RoomPlan& room) {
    // Twelve balls in a slanting row make up the tube. They are about 246 apart, less than two
    // neighbours' radii together, so they merge into one body.
    constexpr s32 PIECES = 12;
    room.props.push_back(pillar(0, 0, 620, 180, GREEN_MARBLE));
    room.props.push_back(pillar(0, 0, 230, 1750, IRON));
    for (s32 i = 0; i < PIECES; i++) {
        // Runs from -4 to 7, with 0 right above the pillar. The last ball is therefore at x =
        // 1050, z = 735 and 3205 up, and the first at x = -600, z = -420 and 1390 up.
        const float along = static_cast<float>(i) - 4;
        // The first two, at the low end, are the narrow eyepiece. From the third on the radius
        // grows by 6 each time, from 203 to 257.
        room.props.push_back(globe(along * 150, along * 105, i < 2 ? 130.0f : 215.0f + 6 * along, BRASS,
                                   {.above = 2050 + along * 165, .blocks = false}));
    }
}

void _furnish(RoomPlan& room) {
    _addTelescope(room);
    // Mirrors everything to the south and the north wall.
    for (const float side : {-1.0f, 1.0f}) {
        for (const float x : {-2400.0f, 2400.0f}) {
            room.props.push_back(pillar(x, side * (HALF_DEPTH - 260), 190, 2900, WHITE_MARBLE));
            // Hangs 340 farther into the hall than its column, whose radius is 190, so the light
            // isn't inside the stone.
            room.lamps.push_back({.x = x, .z = side * (HALF_DEPTH - 600), .above = 2300, .power = 1.3f});
        }
        // Where one may sit and wait for the night
        room.props.push_back(block(0, side * (HALF_DEPTH - 320), 1900, 420, 430, WALNUT));
    }
}

/// Two grinning strangers, one of them in the dark by the wall; a horned one on its round; or blood sucklers,
/// one of them asleep.
void _addCreatures(RoomPlan& room) {
    // These ids only tie placements to resources within one variant: STRANGER stands for file 19
    // in variant 1 and for file 13 in variant 10.
    constexpr u8 STRANGER = 1, SLEEPS = 4, SUCKLER = 40;
    const std::string placements = "room/meridane_stage/gMeridaneStageObservatoryVariant";
    const std::string resources = "room/meridane_observatory/_gMeridaneObservatoryVariant";
    // Shared by the resource tables alone. Placements are of another type and need an end record
    // of their own.
    const AreaResource end = {.entryId = AREA_ENTRY_END};
    room.tables[placements + "1Placements"] = discRecords<AreaPlacement>(
        {{.entryId = STRANGER, .x = 1900, .z = 1300, .yaw = 3072},
         {.entryId = STRANGER, .variant = SLEEPS, .mode = 2, .x = 3300, .z = -2100, .yaw = 700},
         {.entryId = AREA_ENTRY_END}});
    // One resource is enough for both strangers, since they share an id.
    room.tables[resources + "1Resources"] =
        discRecords<AreaResource>({{.entryId = STRANGER, .fileNumber = 19, .fileGroupIndex = 2}, end});
    room.tables[resources + "14Placements"] =
        discRecords<AreaPlacement>({{.entryId = SUCKLER, .x = -300, .z = -1900, .yaw = 900},
                                    {.entryId = SUCKLER, .variant = 1, .x = 2300, .z = 1500, .yaw = 2700},
                                    {.entryId = AREA_ENTRY_END}});
    room.tables[resources + "14Resources"] =
        discRecords<AreaResource>({{.entryId = SUCKLER, .fileNumber = 40}, end});
    room.tables[placements + "10Placements"] = discRecords<AreaPlacement>(
        {{.entryId = STRANGER, .x = 1900, .z = -1500, .yaw = 3072}, {.entryId = AREA_ENTRY_END}});
    room.tables[resources + "10Resources"] =
        discRecords<AreaResource>({{.entryId = STRANGER, .fileNumber = 13, .fileGroupIndex = 3}, end});
}

RoomPlan _observatory() {
    // Short names for the outline, where each corner of the rectangle becomes two points.
    constexpr float X = HALF_WIDTH, Z = HALF_DEPTH, C = CORNER;
    RoomPlan room = {.stage = 1, .area = 10};
    // Eight walls, counted from the first corner: 0 is the west side and 4 the east side, the two
    // with doors. The slanted ones have odd numbers. Another starting corner would renumber them
    // all.
    room.outline = {{-X, -Z + C}, {-X, Z - C}, {-X + C, Z}, {X - C, Z},
                    {X, Z - C},   {X, -Z + C}, {X - C, -Z}, {-X + C, -Z}};
    // Goes with the open sky; no ceiling finish is set either.
    room.height = 0;
    room.floor = STAR_MAP;
    room.walls = CREAM;
    room.wainscot = 1100;
    room.wainscotFinish = WALNUT;
    room.floorSurface = 1;
    // The west and east walls are 2 * (Z - C) = 4000 long, so Z - C is their middle and both doors
    // are at z = 0.
    room.doors = {
        {.wall = 0,
         .at = Z - C,
         .entry = 2,
         .toArea = AREA_FORKED_ROAD,
         .toEntry = 5,
         .view = WEST_HALF,
         .width = 1300},
        {.wall = 4,
         .at = Z - C,
         .entry = 1,
         .toArea = AREA_PROMENADE,
         .toEntry = 1,
         .view = EAST_HALF,
         .width = 1300},
    };
    // Where rides end
    room.entries = {{.number = 3, .at = {X - 1300, 500}, .yaw = 3072, .view = EAST_HALF},
                    {.number = 4, .at = {-X + 1300, 500}, .yaw = 1024, .view = WEST_HALF}};
    _furnish(room);
    // Mirror images of each other: each camera stands in one half, near the south wall, and looks
    // across into the other.
    room.views = {
        {.number = WEST_HALF, .from = {1500, -3500, -2700}, .at = {-2300, -500, 500}, .zoom = 170},
        {.number = EAST_HALF, .from = {-1500, -3500, -2700}, .at = {2300, -500, 500}, .zoom = 170},
    };
    // Going north along x = 0, the west is on the left. The entries above fit this, each with the
    // view of its own half.
    room.boundaries = {{.from = {0, -Z}, .to = {0, Z}, .left = WEST_HALF, .right = EAST_HALF}};
    _addCreatures(room);
    return room;
}
const RoomContent _gObservatory(_observatory);

} // namespace
