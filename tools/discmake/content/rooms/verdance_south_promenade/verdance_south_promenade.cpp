// The south promenade: a paved way between clipped bushes, from the observatory's terrace to a basin, and on
// to the savanna's gate.
#include "discmake/content/rooms/kit/looks/island_woods.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/games/saved_games.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace island_woods;
using island_park::put;

// Each field reads west, east, south, north, and north is the greater z. Neighbours share an edge:
// z = -4600 between the first two, z = -9000 before the basin, x = 2300 before the last. The
// outline, the paving and the view boundaries are all built from these numbers, so an edge that
// moves must move in both of its fields.
constexpr Field FIRST = {-1600, 1600, -4600, 0}, SECOND = {-1600, 1600, -9000, -4600},
                BASIN = {-2300, 2300, -13000, -9000}, LAST = {2300, 7000, -13000, -10000};
// Wall n runs from corner n of the outline to the next one. Corners 3 and 4 are the north end of
// FIRST, corners 8 and 9 the east end of LAST. A corner put in before them shifts these numbers.
enum Wall : u32 { WALL_OF_OBSERVATORY = 3, WALL_OF_SAVANNA = 8 };
enum View : u8 { VIEW_FIRST = 2, VIEW_SECOND, VIEW_BASIN, VIEW_LAST };
// Counting starts at 1, so CAPTIONS comes to 5 and entry 0 of the list stays empty.
enum Caption : u8 { CAPTION_DOME = 1, CAPTION_BASIN, CAPTION_BENCH, CAPTION_STATUE, CAPTIONS };
constexpr s16 SURFACE_PAVING = 2;

// WELL is the middle of BASIN, but written out: it doesn't follow when that field changes.
constexpr PlanPoint WELL = {0, -11000}, BENCH = {1330, -6800}, STATUE = {6200, -10500};

constexpr Finish FLOWERS = {
    .pattern = Pattern::LEAVES, .color = color(226, 150, 96), .other = color(70, 104, 48), .size = 220};

/// Round, as somebody still cuts it.
void _plantTopiary(RoomPlan& room, PlanPoint at, float chance) {
    // The radius of 300 and the height of 560 are given again to land.grow as .radius and .top.
    // Change them together.
    room.props.push_back(pillar(at.x, at.z, 300, 560, island_park::HEDGE, {.blocks = false}));
    if (chance > 0.7f) {
        room.props.push_back(globe(at.x, at.z, 240, FLOWERS, {.above = 560, .blocks = false}));
    }
}
void _plantTree(RoomPlan& room, PlanPoint at, float chance) {
    // A chance from 0 to 1 gives a height from 3000 to 4600, and 4600 is the .top that land.grow
    // gets for the trees.
    island_park::plantTree(room, at, 3000 + 1600 * chance,
                           chance > 0.8f ? island_park::BLOSSOM : island_park::HEDGE);
}

void _furnish(RoomPlan& room) {
    using namespace island_park;
    // The observatory
    put(room, {-6000, 6000, 3600, 12000}, 0, 2500, MARBLE);
    // The slab starts at 2500, where the walls end, and reaches 300 past them at the sides, 200 in
    // front and behind.
    put(room, {-6300, 6300, 3400, 12200}, 2500, 300, MARBLE);
    room.props.push_back(globe(0, 7800, 3900, COPPER, {.above = 2700, .blocks = false}));
    // The basin, which has run dry
    room.props.push_back(pillar(WELL.x, WELL.z, 900, 420, MARBLE));
    // Its top lies 4 above the marble's, so the dry bed shows inside a rim 120 wide. At the same
    // height the two tops would share one plane.
    room.props.push_back(pillar(WELL.x, WELL.z, 780, 424, {.color = color(92, 96, 78)}, {.blocks = false}));
    room.props.push_back(pillar(WELL.x, WELL.z, 150, 1250, MARBLE, {.blocks = false}));
    room.props.push_back(globe(WELL.x, WELL.z, 230, COPPER, {.above = 1350, .blocks = false}));
    room.props.push_back(block(BENCH.x, BENCH.z, 420, 1500, 430, MARBLE));
    room.props.push_back(block(STATUE.x, STATUE.z, 620, 620, 700, MARBLE));
    // It stands on the base: .above is the height of the block under it.
    room.props.push_back(pillar(STATUE.x, STATUE.z, 170, 900, MARBLE, {.above = 700, .blocks = false}));
    room.props.push_back(globe(STATUE.x, STATUE.z, 150, MARBLE, {.above = 1720, .blocks = false}));
    for (const float z : {-2300.0f, -8300.0f}) {
        putLamp(room, {-1430, z});
    }
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_DOME, "The observatory. From down here it looks\nlike an eye.");
    say(room, CAPTION_BASIN, "Dry. Nothing has power for its pump.");
    say(room, CAPTION_BENCH, "Carved for two. Nobody has ever sat on it.");
    say(room, CAPTION_STATUE, "\"To the animals that will come.\" They came.");
    addLook(room, {0, -1700}, 1500, 900, CAPTION_DOME, 0);
    addLook(room, {WELL.x, WELL.z + 1350}, 1500, 700, CAPTION_BASIN, 2048);
    // The field spans x from 380 to 1080, just short of the bench's edge at 1120. A full turn is
    // 4096, clockwise from the north, so 1024 looks east.
    addLook(room, {BENCH.x - 600, BENCH.z}, 700, 1500, CAPTION_BENCH, 1024);
    addLook(room, {STATUE.x - 100, STATUE.z - 750}, 900, 700, CAPTION_STATUE, 0);
}

RoomPlan _promenade() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceSouthPromenade};
    // Clockwise from the basin's south-west corner. FIRST and SECOND are equally wide, so there is
    // no corner where they meet.
    room.outline = {{BASIN.west, BASIN.south}, {BASIN.west, BASIN.north}, {SECOND.west, SECOND.south},
                    {FIRST.west, FIRST.north}, {FIRST.east, FIRST.north}, {SECOND.east, SECOND.south},
                    {BASIN.east, BASIN.north}, {LAST.west, LAST.north},   {LAST.east, LAST.north},
                    {LAST.east, LAST.south}};
    begin(room, "room/verdance_south_promenade/_gVerdanceSouthPromenade");
    room.floorSurface = SURFACE_PAVING;
    room.footsteps = {{"PavingFootstepSounds", STEPS_ON_STONE}, {"GrassFootstepSounds", STEPS_ON_SAND}};
    // The ground reaches from -300 up to 0, and the paving lies on top of it.
    put(room, {-26000, 30000, -36000, 26000}, -300, 300, island_park::GRASS);
    for (const Field& part : {FIRST, SECOND, BASIN}) {
        put(room, part, 0, 4, island_park::PAVING);
    }
    // Its joints go on from the basin's: they count from the middle of what is laid.
    constexpr float HIDDEN = 400;
    // The extra 400 in the south move the middle of this paving from z = -11500 to -11700, and its
    // joints with it.
    put(room, {LAST.west, LAST.east, LAST.south - HIDDEN, LAST.north}, 0, 4, island_park::PAVING);
    // One higher than the paving, this grass covers the 400 that were laid only for the joints.
    put(room, {LAST.west, LAST.east, LAST.south - HIDDEN, LAST.south}, 0, 5, island_park::GRASS);
    // Heights in views count downwards, so -2000 is above the ground. Each camera stands outside
    // the field it shows: the first at z = -7276 looks north into FIRST.
    Land land(room,
              {{{.number = VIEW_FIRST, .from = {-1320, -2000, -7276}, .at = {387, -251, -2914}, .zoom = 320},
                {FIRST}},
               {{.number = VIEW_SECOND, .from = {1320, -2000, -1874}, .at = {-372, -273, -6250}, .zoom = 320},
                {SECOND}},
               {{.number = VIEW_BASIN, .from = {-1631, -2000, -4965}, .at = {-156, -696, -9561}, .zoom = 316},
                {BASIN}},
               {{.number = VIEW_LAST, .from = {-326, -2000, -10180}, .at = {4009, -240, -11944}, .zoom = 320},
                {LAST}}});
    // Left and right are meant as one goes from .from to .to. Eastward along z = -4600, FIRST lies
    // on the left.
    room.boundaries = {{.from = {FIRST.west, FIRST.south},
                        .to = {FIRST.east, FIRST.south},
                        .left = VIEW_FIRST,
                        .right = VIEW_SECOND},
                       {.from = {SECOND.west, SECOND.south},
                        .to = {SECOND.east, SECOND.south},
                        .left = VIEW_SECOND,
                        .right = VIEW_BASIN},
                       {.from = {LAST.west, LAST.south},
                        .to = {LAST.west, LAST.north},
                        .left = VIEW_BASIN,
                        .right = VIEW_LAST}};
    // The wall is 3200 long, so 1600 puts the gate in its middle, as 1500 does in the savanna's
    // wall of 3000.
    land.putGate({.wall = WALL_OF_OBSERVATORY,
                  .at = 1600,
                  .entry = 1,
                  .toArea = area::VerdanceObservatory,
                  .toEntry = 3,
                  .view = VIEW_FIRST});
    land.putGate({.wall = WALL_OF_SAVANNA,
                  .at = 1500,
                  .entry = 2,
                  .toArea = area::VerdanceSavannaZone,
                  .toEntry = 1,
                  .view = VIEW_LAST});
    land.grow({.apart = 640, .from = 340, .to = 345, .radius = 300, .top = 560, .plant = _plantTopiary});
    land.grow({.apart = 1500,
               .from = 1300,
               .to = 5500,
               .radius = 1200,
               .top = 4600,
               .crown = 1700,
               .plant = _plantTree});
    _furnish(room);
    _addTexts(room);
    room.rewards = {{.variant = 4, .items = {INVENTORY_ITEM_RECOVERY_1}}};
    return room;
}
const RoomContent _gPromenade(_promenade);

} // namespace
