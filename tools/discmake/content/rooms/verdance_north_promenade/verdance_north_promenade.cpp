// The north promenade: from the observatory's gate along a row of columns to a sundial, and on under arches
// of roses to the forest, which has begun to take the garden back.
#include "discmake/content/rooms/kit/looks/island_woods.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace island_woods;
using island_park::put;

// Builds the plan of an L-shaped garden walk: the outline, ground and paving come first, then a
// Land with five views and the field each one covers, and then gates, plants, props and texts. The
// edges of the fields are used again for the view boundaries and for the change from clipped to
// wild plants, so moving an edge moves these too. Land has to exist before the gates and plants,
// which are placed through it, and before _furnish, where _putColumns asks it which columns would
// stand in the way.
constexpr float WEST = 0, EAST = 12900, SOUTH = 0, NORTH = 13100, WIDE = 3200;
constexpr float INNER_X = EAST - WIDE, INNER_Z = NORTH - WIDE;
// Each field lists its west, east, south and north edge, and neighbours share an edge, so no strip
// of the walk is left without paving or a view. INNER_X is 9700 and INNER_Z is 9900.
constexpr Field FIRST = {INNER_X, EAST, SOUTH, 5000}, SECOND = {INNER_X, EAST, 5000, INNER_Z},
                CORNER = {INNER_X, EAST, INNER_Z, NORTH}, ROSES = {4700, INNER_X, INNER_Z, NORTH},
                LAST = {WEST, 4700, INNER_Z, NORTH};
// A wall has the number of the outline corner it starts from: wall 0 runs from the first corner up
// the west end, and wall 3 from {EAST, SOUTH} to {INNER_X, SOUTH}. A corner added before either of
// them shifts these numbers.
enum Wall : u32 { WALL_OF_FOREST, WALL_OF_OBSERVATORY = 3 };
enum View : u8 { VIEW_FIRST = 2, VIEW_SECOND, VIEW_CORNER, VIEW_ROSES, VIEW_LAST };
enum Caption : u8 {
    CAPTION_SHUT = 1,
    CAPTION_COLUMNS,
    CAPTION_SUNDIAL,
    CAPTION_ROSES,
    CAPTION_GLASS,
    CAPTIONS
};
constexpr s16 SURFACE_PAVING = 2;

constexpr PlanPoint SUNDIAL = {11900, 12050};

constexpr Finish ROSE = {
    .pattern = Pattern::LEAVES, .color = color(206, 70, 92), .other = color(52, 92, 46), .size = 180};
constexpr Finish IVY = {
    .pattern = Pattern::LEAVES, .color = color(76, 112, 50), .other = color(34, 60, 28), .size = 160};
constexpr Finish FOREST_GROUND = {
    .pattern = Pattern::LEAVES, .color = color(98, 98, 54), .other = color(52, 54, 30), .size = 520};
constexpr Finish PANES = {.pattern = Pattern::GRATING,
                          .color = color(150, 200, 196),
                          .other = color(232, 236, 224),
                          .size = 620,
                          .gloss = 0.4f};

/// Cut near the observatory, and wild where nobody comes any more.
void _plantHedge(RoomPlan& room, PlanPoint at, float chance) {
    // 4700 is where the last field begins; _plantTree changes at the same edge, so hedges and
    // trees turn wild together.
    if (at.x < ROSES.west) {
        plantBush(room, at, chance);
        return;
    }
    room.props.push_back(
        block(at.x, at.z, 620, 620, 620 + 60 * chance, island_park::HEDGE, {.blocks = false}));
    if (chance > 0.75f) {
        room.props.push_back(globe(at.x, at.z, 230, ROSE, {.above = 720, .blocks = false}));
    }
}
void _plantTree(RoomPlan& room, PlanPoint at, float chance) {
    if (at.x < ROSES.west) {
        plantHighTree(room, at, chance);
    } else {
        island_park::plantTree(room, at, 3000 + 1500 * chance,
                               chance > 0.75f ? island_park::BLOSSOM : island_park::HEDGE);
    }
}

/// Beside the way, where they hide nobody. Some have fallen, others are overgrown.
void _putColumns(RoomPlan& room, const Land& land) {
    constexpr float APART = 1250, RADIUS = 150, HIGH = 2500, BESIDE = 330;
    s32 number = 0;
    for (float z = 700; z < INNER_Z; z += APART) {
        for (const float x : {FIRST.west - BESIDE, FIRST.east + BESIDE}) {
            // The number goes up before a column can be skipped, so a skipped place doesn't change
            // the chances of the columns after it.
            const float chance = chanceOf(++number);
            // Above 0.72 the column is a broken one: a chance of 0.8 gives 900 + 720 = 1620
            // instead of 2500. HIGH is passed on unchanged, which is why the exact comparison for
            // the capital below works.
            const float high = chance > 0.72f ? 900 + 900 * chance : HIGH;
            if (land.isInTheWay({x, z}, RADIUS + 120, high)) {
                continue;
            }
            using island_park::MARBLE;
            room.props.push_back(block(x, z, 460, 460, 260, MARBLE, {.blocks = false}));
            room.props.push_back(pillar(x, z, RADIUS, high - 260, MARBLE, {.above = 260, .blocks = false}));
            if (high == HIGH) {
                room.props.push_back(block(x, z, 420, 420, 130, MARBLE, {.above = HIGH, .blocks = false}));
            }
            // Far below the limit for broken columns, so ivy grows on whole ones only. It is 16
            // wider than the shaft, or it would vanish inside it.
            if (chance < 0.45f) {
                room.props.push_back(
                    pillar(x, z, RADIUS + 16, 700 + 1500 * chance, IVY, {.above = 260, .blocks = false}));
            }
        }
    }
}

/// Higher than any camera.
void _putArch(RoomPlan& room, float x) {
    constexpr float HIGH = 2250;
    for (const float z : {INNER_Z - 170, NORTH + 170}) {
        room.props.push_back(pillar(x, z, 75, HIGH, island_park::IRON, {.blocks = false}));
        for (s32 ball = 0; ball != 7; ball++) {
            // The place of the post goes into the number, so the two posts and the three arches
            // don't repeat one another. One chance then sets lean, size and plant together: 0.9
            // gives a rose 64 to the east with radius 213, and 0.2 gives ivy 48 to the west with
            // radius 164.
            const float chance = chanceOf(ball + static_cast<s32>(x + z));
            room.props.push_back(globe(x + 160 * (chance - 0.5f), z, 150 + 70 * chance,
                                       chance > 0.4f ? ROSE : IVY,
                                       {.above = 150 + 330 * static_cast<float>(ball), .blocks = false}));
        }
    }
    // 3900 deep, while the posts stand 3540 apart, so the top reaches 180 past each of them.
    room.props.push_back(
        block(x, (INNER_Z + NORTH) / 2, 300, WIDE + 700, 240, ROSE, {.above = HIGH, .blocks = false}));
}

void _furnish(RoomPlan& room, const Land& land) {
    using namespace island_park;
    // The observatory
    constexpr float X = (INNER_X + EAST) / 2;
    put(room, {X - 6000, X + 6000, -12000, -3400}, 0, 2500, MARBLE);
    put(room, {X - 6300, X + 6300, -12200, -3200}, 2500, 300, MARBLE);
    room.props.push_back(globe(X, -7600, 3900, COPPER, {.above = 2700, .blocks = false}));
    // A house of glass behind the sundial
    put(room, {8800, 14400, 15600, 19000}, 0, 500, MASONRY);
    put(room, {8900, 14300, 15700, 18900}, 500, 2300, PANES);
    put(room, {8700, 14500, 15500, 19100}, 2800, 160, COPPER);
    room.props.push_back(globe(11600, 17300, 1500, PANES, {.above = 2900, .blocks = false}));

    // The parts stack by hand: the disc lies at 820, the height of the column, and the pointer at
    // 880, on top of the disc. Only the wide step leaves out .blocks = false; its radius of 620
    // covers the narrower parts.
    room.props.push_back(pillar(SUNDIAL.x, SUNDIAL.z, 620, 130, MARBLE));
    room.props.push_back(pillar(SUNDIAL.x, SUNDIAL.z, 230, 820, MARBLE, {.blocks = false}));
    room.props.push_back(pillar(SUNDIAL.x, SUNDIAL.z, 400, 60, COPPER, {.above = 820, .blocks = false}));
    room.props.push_back(
        block(SUNDIAL.x, SUNDIAL.z + 60, 24, 330, 270, IRON, {.above = 880, .blocks = false}));
    _putColumns(room, land);
    for (const float x : {5700.0f, 7100.0f, 8500.0f}) {
        _putArch(room, x);
    }
    putLamp(room, {INNER_X + 150, 3000});
    putLamp(room, {EAST - 150, NORTH - 150});
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_SHUT, "It has no lock. It waits for power: the\nplant behind the shrine feeds it.");
    say(room, CAPTION_COLUMNS, "Built as a ruin. By now it really is one.");
    say(room, CAPTION_SUNDIAL, "\"I count the bright hours only.\" It has had\nfew of them.");
    say(room, CAPTION_ROSES, "Roses. They have grown wild, and nobody has\ntold them where they are.");
    say(room, CAPTION_GLASS, "A house of glass, in a garden that is one\nitself.");
    addLook(room, {INNER_X + 500, 6900}, 800, 1500, CAPTION_COLUMNS, 3072);
    addLook(room, {SUNDIAL.x, SUNDIAL.z - 950}, 1100, 600, CAPTION_SUNDIAL, 0);
    addLook(room, {7100, NORTH - 500}, 1600, 800, CAPTION_ROSES, 0);
    addLook(room, {10400, NORTH - 500}, 1100, 800, CAPTION_GLASS, 0);
}

RoomPlan _promenade() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceNorthPromenade};
    room.outline = {{WEST, INNER_Z}, {WEST, NORTH},    {EAST, NORTH},
                    {EAST, SOUTH},   {INNER_X, SOUTH}, {INNER_X, INNER_Z}};
    begin(room, "room/verdance_north_promenade/_gVerdanceNorthPromenade");
    room.floorSurface = SURFACE_PAVING;
    room.footsteps = {{"PavingFootstepSounds", STEPS_ON_STONE}, {"GrassFootstepSounds", STEPS_ON_SAND}};
    put(room, {ROSES.west - 1500, 34000, -26000, 36000}, -300, 300, island_park::GRASS);
    put(room, {-26000, ROSES.west - 1500, -26000, 36000}, -300, 300, FOREST_GROUND);
    // The ground ends at height 0, so the paving rises 4 above it; at the same height the two
    // surfaces would fight for the same pixels.
    for (const Field& part : {FIRST, SECOND, CORNER, ROSES, LAST}) {
        put(room, part, 0, 4, island_park::PAVING);
    }
    constexpr s32 ZOOM = 262;
    // Views give x, height and z, and height is negative upwards: -2000 is 2000 above the ground,
    // whereas the props count upwards with positive numbers. The arches at 2250 clear the cameras
    // of the roses and of the last field.
    Land land(
        room,
        {{{.number = VIEW_FIRST, .from = {6200, -2700, 900}, .at = {10200, -700, 2550}, .zoom = 230},
          {FIRST}},
         {{.number = VIEW_SECOND, .from = {10100, -2000, 2300}, .at = {11650, -453, 6800}, .zoom = ZOOM},
          {SECOND}},
         {{.number = VIEW_CORNER, .from = {12000, -2000, 6700}, .at = {11200, -600, 11400}, .zoom = ZOOM},
          {CORNER}},
         {{.number = VIEW_ROSES, .from = {2000, -2000, 10300}, .at = {6500, -453, 11850}, .zoom = ZOOM},
          {ROSES}},
         {{.number = VIEW_LAST, .from = {7400, -2000, 12700}, .at = {2900, -453, 11150}, .zoom = ZOOM},
          {LAST}}});
    // The line runs from west to east, so north is on its left. changeAtX draws its line from
    // south to north, which puts west on the left; turning a line round would swap its two views.
    const auto changeAtZ = [&room](float z, View north, View south) {
        room.boundaries.push_back({.from = {INNER_X, z}, .to = {EAST, z}, .left = north, .right = south});
    };
    const auto changeAtX = [&room](float x, View west, View east) {
        room.boundaries.push_back({.from = {x, INNER_Z}, .to = {x, NORTH}, .left = west, .right = east});
    };
    changeAtZ(FIRST.north, VIEW_SECOND, VIEW_FIRST);
    changeAtZ(INNER_Z, VIEW_CORNER, VIEW_SECOND);
    changeAtX(INNER_X, VIEW_ROSES, VIEW_CORNER);
    changeAtX(LAST.east, VIEW_LAST, VIEW_ROSES);
    // Entry 1 here and entry 2 in the observatory name each other: the door over there has .entry
    // = 2 and .toEntry = 1. Change both sides together.
    land.putGate({.wall = WALL_OF_OBSERVATORY,
                  .at = WIDE / 2,
                  .entry = 1,
                  .toArea = area::VerdanceObservatory,
                  .toEntry = 2,
                  .view = VIEW_FIRST});
    land.putGate({.wall = WALL_OF_FOREST,
                  .at = WIDE / 2,
                  .entry = 2,
                  .toArea = area::VerdanceForestZone,
                  .toEntry = 1,
                  .view = VIEW_LAST,
                  .mapFlagId = GAME_FLAG_MAP_MARK_NORTH_PROMENADE_FOREST});
    // Radius and top are a little more than what _plantHedge builds: half of 620 is 310, and a
    // chance of 1 makes a block 680 high. The trees below likewise stay under their top of 4600
    // with at most 4500 at that chance.
    land.grow({.apart = 640, .from = 700, .to = 760, .radius = 330, .top = 700, .plant = _plantHedge});
    land.grow({.apart = 1400,
               .from = 1500,
               .to = 5500,
               .radius = 1200,
               .top = 4600,
               .crown = 1700,
               .plant = _plantTree});
    _furnish(room, land);
    _addTexts(room);
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 11, .items = {INVENTORY_ITEM_556_RIFLE_ROUND}}};
    return room;
}
const RoomContent _gPromenade(_promenade);

std::vector<SavedGame> _makeGames() {
    return {savedIslandFight("woods", "the north promenade",
                             placeIn(STAGE_VERDANCE, area::VerdanceNorthPromenade, {.view = VIEW_FIRST}),
                             INVENTORY_ITEM_MP5A5,
                             {GAME_FLAG_POWER_PLANT_1_CLEARED, GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN})};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
