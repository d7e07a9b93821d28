// The foot of the water tower: a court, and in its middle a walled one, from which a shaft leads up to the
// tank. Only a gap in the east joins them.
#include "discmake/content/rooms/room_plan.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"

namespace {

constexpr float WEST = -5500, EAST = 5500, SOUTH = -6000, NORTH = 5000;
constexpr float INNER_WEST = -3150, INNER_EAST = 3350, INNER_SOUTH = -3150, INNER_NORTH = 3150;
constexpr float THICK = 150; // of the walls between them
constexpr float GAP_SOUTH = -900, GAP_NORTH = 900;
constexpr float SHAFT_EAST = -1200, SHAFT_SOUTH = 1400;
constexpr float VIEW_CHANGES = -500; // along the east side

constexpr Finish CONCRETE = {
    .pattern = Pattern::PANELS, .color = color(150, 140, 124), .other = color(96, 88, 78), .size = 1300};
constexpr Finish RUST = {.color = color(116, 66, 40), .gloss = 0.1f};

void _addInnerCourt(RoomPlan& room) {
    constexpr float HEIGHT = 420; // one sees over it
    // Takes the four edges and works out middle and size, so that walls which meet can share the
    // same numbers. The west wall, from -3150 to -3000, becomes a block 150 wide round -3075.
    const auto add = [&room](float west, float east, float south, float north, float height,
                             const Finish& finish) {
        room.props.push_back(
            block((west + east) / 2, (south + north) / 2, east - west, north - south, height, finish));
    };
    add(INNER_WEST, INNER_WEST + THICK, INNER_SOUTH, INNER_NORTH, HEIGHT, CONCRETE);
    add(INNER_WEST, INNER_EAST, INNER_SOUTH, INNER_SOUTH + THICK, HEIGHT, CONCRETE);
    add(INNER_WEST, INNER_EAST, INNER_NORTH - THICK, INNER_NORTH, HEIGHT, CONCRETE);
    // The east wall comes in two parts, which leave the gap of 1800 between them free.
    add(INNER_EAST - THICK, INNER_EAST, INNER_SOUTH, GAP_SOUTH, HEIGHT, CONCRETE);
    add(INNER_EAST - THICK, INNER_EAST, GAP_NORTH, INNER_NORTH, HEIGHT, CONCRETE);
    // The shaft fills the north-west corner from the inner faces of the walls, and at 2400 stands
    // far above their 420.
    add(INNER_WEST + THICK, SHAFT_EAST, SHAFT_SOUTH, INNER_NORTH - THICK, 2400, CONCRETE);
    // No camera sees what is behind the shaft.
    for (const float at : {0.0f, 240.0f, 480.0f}) {
        // Three rusty boxes going down towards the east, 480, 360 and 240 high. Each is 220 wide
        // and the next starts after 240, which leaves a slit of 20.
        add(SHAFT_EAST + at, SHAFT_EAST + at + 220, SHAFT_SOUTH + 300, INNER_NORTH - THICK, 480 - at / 2,
            RUST);
    }
}

/// Two for each side, each seen from the other half. The game counts on three of the numbers: 3 in the south
/// and 8 in the east, where chasers lie in wait, and 9 within.
void _addViews(RoomPlan& room) {
    // The eight views of the way round share their heights and zoom, so just the two points on the
    // ground differ.
    const auto add = [&room](u8 number, PlanPoint from, PlanPoint at) {
        room.views.push_back(
            {.number = number, .from = {from.x, -2900, from.z}, .at = {at.x, -1100, at.z}, .zoom = 160});
    };
    add(4, {2500, -4500}, {-1300, -4600});
    add(3, {-2500, -4500}, {1300, -4600});
    add(6, {4450, 2000}, {4400, -1800});
    add(8, {4450, -3000}, {4400, 800});
    add(7, {-2500, 4100}, {1300, 4050});
    add(1, {2500, 4100}, {-1300, 4050});
    add(2, {-4300, -2500}, {-4350, 1300});
    add(5, {-4300, 2500}, {-4350, -1300});
    // This camera stands outside the walls, at their south-west corner, and looks over them into
    // the court. It works because they are low.
    room.views.push_back({.number = 9, .from = {-3900, -4200, -3900}, .at = {600, 300, 600}, .zoom = 170});
    // Left and right are as seen when going from .from to .to: the first line runs north, so view
    // 4 is west of it and 3 east. Turning a line round would swap its views. The gap needs two
    // lines, because the view outside it changes at VIEW_CHANGES, between its ends.
    room.boundaries = {
        {.from = {0, SOUTH}, .to = {0, INNER_SOUTH}, .left = 4, .right = 3},
        {.from = {EAST, SOUTH}, .to = {INNER_EAST, INNER_SOUTH}, .left = 3, .right = 6},
        {.from = {INNER_EAST, VIEW_CHANGES}, .to = {EAST, VIEW_CHANGES}, .left = 8, .right = 6},
        {.from = {INNER_EAST, GAP_SOUTH}, .to = {INNER_EAST, VIEW_CHANGES}, .left = 9, .right = 6},
        {.from = {INNER_EAST, VIEW_CHANGES}, .to = {INNER_EAST, GAP_NORTH}, .left = 9, .right = 8},
        {.from = {INNER_EAST, INNER_NORTH}, .to = {EAST, NORTH}, .left = 7, .right = 8},
        {.from = {0, INNER_NORTH}, .to = {0, NORTH}, .left = 1, .right = 7},
        {.from = {WEST, NORTH}, .to = {INNER_WEST, INNER_NORTH}, .left = 1, .right = 2},
        {.from = {WEST, 0}, .to = {INNER_WEST, 0}, .left = 2, .right = 5},
        {.from = {WEST, SOUTH}, .to = {INNER_WEST, INNER_SOUTH}, .left = 5, .right = 4},
    };
}

RoomPlan _tower() {
    RoomPlan room = {.stage = STAGE_SALTREACH, .area = area::SaltreachWaterTower};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    // The front of the shaft. The outline's walls are 0 to 3 in the order of its corners, so this
    // one is wall 4, which the third door names.
    room.innerWalls = {{{INNER_WEST + THICK, SHAFT_SOUTH}, {SHAFT_EAST, SHAFT_SOUTH}}};
    // A door's .at counts along its wall from the wall's first corner. Wall 3 starts in the east,
    // so 7700 is x -2200, in the half that view 4 shows.
    room.doors = {{.wall = 3, .at = 7700, .entry = 1, .view = 4},
                  {.wall = 1, .at = 2500, .entry = 2, .view = 1},
                  {.wall = 4, .at = 1100, .entry = 3, .view = 9},
                  {.wall = 0, .at = 9000, .entry = 4, .view = 2}};
    _addInnerCourt(room);
    _addViews(room);
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_9MM_HYDRA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gTower(_tower);

std::vector<SavedGame> _makeGames() {
    return {savedFight("creatures", "water tower",
                       placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4}),
                       INVENTORY_ITEM_M4A1_RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
