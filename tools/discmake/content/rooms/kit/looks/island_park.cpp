/*
 * Builds the scenery of rooms by a lake by appending props to a RoomPlan. begin sets the sky, the
 * surfaces and the sun; the other functions add boxes, pillars and globes, placed by WATER, BED
 * and the level 0 of the ways. Except for the kerbs, these props are marked as not blocking.
 * Variety comes from island_woods::chanceOf, seeded with places and counters, so the same plan
 * gives the same scenery. layKerbs reads the outline and the doors, which therefore have to be in
 * the plan before it runs.
 */
#include "discmake/content/rooms/kit/looks/island_park.h"

#include "discmake/content/rooms/kit/looks/island_woods.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace island_park;

constexpr PropStyle SEEN = {.blocks = false};

constexpr Finish LAKE = {.pattern = PATTERN_LAKE,
                         .color = color(40, 104, 108),
                         .other = color(58, 132, 122),
                         .size = 2300,
                         .gloss = 0.5f};
constexpr Finish LAKE_BED = {
    .pattern = Pattern::SAND, .color = color(176, 168, 122), .other = color(96, 112, 74)};
constexpr Finish BEACH = {
    .pattern = Pattern::SAND, .color = color(214, 198, 156), .other = color(168, 160, 120)};
constexpr Finish LILY = {.color = color(96, 150, 70)};
constexpr Finish PETALS = {.color = color(244, 226, 236)};
constexpr Finish MOSSY = {
    .pattern = Pattern::TILES, .color = color(206, 208, 184), .other = color(118, 134, 96), .size = 420};

/// Along a shore, in two rows that don't stand straight.
void _plantWoods(RoomPlan& room, PlanPoint from, PlanPoint to, PlanPoint inland) {
    constexpr float APART = 1900;
    const float length = std::hypot(to.x - from.x, to.z - from.z);
    // Rounds down: a shore of 30000 gets 15 trees. One shorter than 1900 gets none, and then the
    // division by `trees` isn't reached.
    const s32 trees = static_cast<s32>(length / APART);
    for (s32 i = 0; i != trees; i++) {
        const s32 seed = i * 7 + static_cast<s32>(from.x + from.z * 3);
        // Each tree strays within its own stretch of the shore, so chance can't heap them all at
        // one end.
        const float share =
            (static_cast<float>(i) + island_woods::chanceOf(seed)) / static_cast<float>(trees);
        // At least 900 inland, which is behind the beach of 700 that pourLake lays.
        const float in = 900 + 2600 * island_woods::chanceOf(seed + 1);
        const PlanPoint at = {std::lerp(from.x, to.x, share) + inland.x * in,
                              std::lerp(from.z, to.z, share) + inland.z * in};
        // The -300 is the top of the land in pourLake; the two have to change together, or the
        // trees float or sink in. About one in eight is in blossom.
        plantTree(room, at, 2600 + 2400 * island_woods::chanceOf(seed + 2),
                  island_woods::chanceOf(seed + 3) > 0.88f ? BLOSSOM : HEDGE, -300);
    }
}

} // namespace

void island_park::begin(RoomPlan& room, const std::string& module, const std::string& name) {
    room.isWild = true;
    room.height = 0;
    room.sky = SKY_OVER_PARK;
    room.walls = HEDGE; // there are none
    room.floorSurface = SURFACE_STONE;
    room.wallSurface = SURFACE_WATER; // one shoots over the water, and divers shoot back
    room.surfaces = {{.name = "SilentSurface"},
                     {.name = "WaterSurface", .letsProbesPass = true, .takesShots = false},
                     {.name = "StoneSurface"}};
    room.footsteps = {{"StoneFootstepSounds", STEPS_ON_STONE}};
    addSunlight(room, "room/" + module + "/_g" + name, {-1900, -3200, -1500});
}

// `above` is the level of the underside, so the top lies at above + height: the lake's sheet
// starts at WATER - 4, is 4 thick and ends exactly at WATER.
void island_park::put(RoomPlan& room, const Field& at, float above, float height, const Finish& finish) {
    room.props.push_back(block((at.west + at.east) / 2, (at.south + at.north) / 2, at.east - at.west,
                               at.north - at.south, height, finish, {.above = above, .blocks = false}));
}

void island_park::pourLake(RoomPlan& room, const Field& lake, bool hasWoodsInSouth) {
    constexpr float LAND = 16000, BANK = 700, THIN = 4, DEEP = 3000;
    const auto [west, east, south, north] = lake;
    // Reaches under the beaches by BANK, so no gap shows along the shore.
    put(room, {west - BANK, east + BANK, south - BANK, north + BANK}, WATER - THIN, THIN, LAKE);
    put(room, {west - BANK, east + BANK, south - BANK, north + BANK}, BED - 300, 300, LAKE_BED);
    const auto addShore = [&](const Field& beach, const Field& land, PlanPoint from, PlanPoint to,
                              PlanPoint inland) {
        // Its top lies 40 over the water, and it goes down to -3500, past the lake's bed, so the
        // beaches close the sides of the basin.
        put(room, beach, WATER + 40 - DEEP, DEEP, BEACH);
        put(room, land, -300 - DEEP, DEEP, GRASS);
        // Of the four shores, the southern one alone has a negative inland.z. Without woods it
        // still gets its beach and its grass.
        if (inland.z >= 0 || hasWoodsInSouth) {
            _plantWoods(room, from, to, inland);
        }
    };
    // The western and eastern lands take the corners, and the other two fit between them, so no
    // two pieces of grass overlap.
    addShore({west - BANK, west, south, north}, {west - LAND, west - BANK, south - LAND, north + LAND},
             {west, south}, {west, north}, {-1, 0});
    addShore({east, east + BANK, south, north}, {east + BANK, east + LAND, south - LAND, north + LAND},
             {east, south}, {east, north}, {1, 0});
    addShore({west - BANK, east + BANK, south - BANK, south},
             {west - BANK, east + BANK, south - LAND, south - BANK}, {west, south}, {east, south}, {0, -1});
    addShore({west - BANK, east + BANK, north, north + BANK},
             {west - BANK, east + BANK, north + BANK, north + LAND}, {west, north}, {east, north}, {0, 1});
}

void island_park::layDeck(RoomPlan& room, const Field& deck, const Finish& top) {
    constexpr float SLAB = 200, IN = 90;
    put(room, deck, -SLAB, SLAB, top);
    // The masonry stands back by 90 on each side and rises from the bed at -2100 to the slab's
    // underside at -200, so it is 1900 high.
    put(room, {deck.west + IN, deck.east - IN, deck.south + IN, deck.north - IN}, BED, -SLAB - BED, MASONRY);
}

void island_park::layKerbs(RoomPlan& room) {
    constexpr float WIDE = 150, HIGH = 130;
    for (u32 number = 0; number != room.outline.size(); number++) {
        // A wall with a door goes without a kerb along its whole length, not just at the opening.
        if (std::ranges::count(room.doors, number, &PlanDoor::wall)) {
            continue;
        }
        const PlanWall wall = planWall(room, number);
        // Moved inwards by half its width, so its outer face runs along the outline.
        const PlanPoint middle = wall.at(wall.length / 2, WIDE / 2);
        room.props.push_back(block(middle.x, middle.z, wall.length, WIDE, HIGH, MARBLE, {.yaw = wall.yaw()}));
    }
}

void island_park::plantTree(RoomPlan& room, PlanPoint at, float height, const Finish& crown, float above) {
    // The place is the seed, so a tree planted there again looks the same.
    const s32 seed = static_cast<s32>(at.x * 3 + at.z);
    const float wide = height * (0.24f + 0.08f * island_woods::chanceOf(seed));
    room.props.push_back(
        pillar(at.x, at.z, height * 0.045f, height * 0.6f, BARK, {.above = above, .blocks = false}));
    // `x`, `z` and `share` count in crown widths and `up` in tree heights, so the crown grows with
    // the tree.
    const auto addBall = [&](float x, float z, float up, float share) {
        room.props.push_back(globe(at.x + x * wide, at.z + z * wide, wide * share, crown,
                                   {.above = above + height * up, .blocks = false}));
    };
    addBall(0, 0, 0.74f, 1);
    addBall(0.7f, 0.3f, 0.6f, 0.72f);
    addBall(-0.6f, -0.4f, 0.62f, 0.76f);
}

void island_park::growLilies(RoomPlan& room, const Field& at, s32 count) {
    for (s32 i = 0; i != count; i++) {
        // A lily uses the numbers up to seed + 2 and the next one starts 11 further, so they don't
        // share their chances.
        const s32 seed = i * 11 + static_cast<s32>(at.west + at.south);
        const float x = std::lerp(at.west, at.east, island_woods::chanceOf(seed)),
                    z = std::lerp(at.south, at.north, island_woods::chanceOf(seed + 1));
        const float radius = 110 + 120 * island_woods::chanceOf(seed + 2);
        room.props.push_back(pillar(x, z, radius, 14, LILY, {.above = WATER, .blocks = false}));
        // Numbers 0, 3, 6 and so on get a flower: three of 7 lilies.
        if (i % 3 == 0) {
            room.props.push_back(globe(x + 40, z, 60, PETALS, {.above = WATER + 50, .blocks = false}));
        }
    }
}

void island_park::sinkRuin(RoomPlan& room, PlanPoint at, s32 yaw) {
    const float sine = std::sin(yawRadians(yaw)), cosine = std::cos(yawRadians(yaw));
    // Turns an offset along the ruin's own axes into a place in the room. At a quarter turn, with
    // sine 1 and cosine 0, 420 along z becomes 420 along x.
    const auto place = [&](float x, float z) {
        return PlanPoint{at.x + x * cosine + z * sine, at.z + z * cosine - x * sine};
    };
    constexpr s32 STEPS = 6;
    for (s32 step = 0; step != STEPS; step++) {
        const PlanPoint middle = place(0, 420 * static_cast<float>(step));
        // Each step is solid from the bed up. The sixth is 1140 high and ends at -960, still 420
        // under the water.
        room.props.push_back(block(middle.x, middle.z, 2600, 420, 190 * static_cast<float>(step + 1), MOSSY,
                                   {.above = BED, .yaw = yaw, .blocks = false}));
    }
    for (const float side : {-1550.0f, 1550.0f}) {
        const PlanPoint foot = place(side, 2000);
        room.props.push_back(
            block(foot.x, foot.z, 520, 520, 500, MARBLE, {.above = BED, .yaw = yaw, .blocks = false}));
        room.props.push_back(pillar(foot.x, foot.z, 150, 560, MARBLE, {.above = BED + 500, .blocks = false}));
        room.props.push_back(globe(foot.x, foot.z, 170, MARBLE, {.above = BED + 1150, .blocks = false}));
    }
    const PlanPoint fallen = place(600, -900);
    room.props.push_back(
        block(fallen.x, fallen.z, 260, 1900, 260, MARBLE, {.above = BED, .yaw = yaw + 340, .blocks = false}));
}

void island_park::sinkBoat(RoomPlan& room, PlanPoint at, s32 yaw) {
    const float sine = std::sin(yawRadians(yaw)), cosine = std::cos(yawRadians(yaw));
    // Offsets run along the boat's own axes, as in sinkRuin, and `above` counts from the lake's
    // bed.
    const auto add = [&](float x, float z, float width, float length, float above, float height,
                         const Finish& finish) {
        room.props.push_back(block(at.x + x * cosine + z * sine, at.z + z * cosine - x * sine, width, length,
                                   height, finish, {.above = BED + above, .yaw = yaw, .blocks = false}));
    };
    add(0, 0, 900, 3000, 0, 120, WOOD);
    for (const float side : {-1.0f, 1.0f}) {
        add(side * 460, 0, 90, 2900, 60, 460, WOOD);
        // Shorter boards further in narrow this end, up to the piece at 1850 that closes it.
        add(side * 240, 1620, 90, 560, 60, 500, WOOD);
    }
    add(0, 1850, 420, 110, 60, 560, WOOD);
    add(0, -1450, 900, 90, 60, 460, WOOD);
    for (const float z : {-700.0f, 300.0f}) {
        add(0, z, 860, 260, 330, 50, MARBLE);
    }
}

void island_park::putLamp(RoomPlan& room, PlanPoint at) {
    room.props.push_back(pillar(at.x, at.z, 90, 120, MARBLE, SEEN));
    room.props.push_back(pillar(at.x, at.z, 26, 1900, IRON, SEEN));
    room.props.push_back(globe(at.x, at.z, 130, LAMPLIGHT, {.above = 2000, .blocks = false}));
}

void island_park::keepStill(RoomPlan& room, u8 view, const Field& at, float above, float height) {
    // The box isn't drawn and stops nobody, so its finish stays empty; what matters is its extent
    // and the view in coverIn.
    room.props.push_back(block((at.west + at.east) / 2, (at.south + at.north) / 2, at.east - at.west,
                               at.north - at.south, height, {},
                               {.above = above, .blocks = false, .isSeen = false, .coverIn = view}));
}
