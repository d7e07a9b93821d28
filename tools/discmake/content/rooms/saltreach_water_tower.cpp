// The foot of the water tower: a court, and in its middle a walled one.
#include "discmake/content/rooms/room_plan.h"
#include "main/memory/places.h"

namespace {

constexpr float WEST = -5500, EAST = 5500, SOUTH = -6000, NORTH = 5000;
constexpr float INNER_WEST = -3150, INNER_EAST = 3350, INNER_SOUTH = -3150, INNER_NORTH = 3150;

constexpr Finish CONCRETE = {
    .pattern = Pattern::PANELS, .color = color(150, 140, 124), .other = color(96, 88, 78), .size = 1300};

void _addInnerCourt(RoomPlan& room) {
    constexpr float THICK = 150, HEIGHT = 420; // one sees over it
    constexpr float MIDDLE_X = (INNER_WEST + INNER_EAST) / 2, MIDDLE_Z = (INNER_SOUTH + INNER_NORTH) / 2;
    constexpr float WIDTH = INNER_EAST - INNER_WEST, DEPTH = INNER_NORTH - INNER_SOUTH;
    for (const float x : {INNER_WEST + THICK / 2, INNER_EAST - THICK / 2}) {
        room.props.push_back(block(x, MIDDLE_Z, THICK, DEPTH, HEIGHT, CONCRETE));
    }
    for (const float z : {INNER_SOUTH + THICK / 2, INNER_NORTH - THICK / 2}) {
        room.props.push_back(block(MIDDLE_X, z, WIDTH, THICK, HEIGHT, CONCRETE));
    }
}

/// Two for each side, each seen from the other half. The game counts on three of the numbers: 3 in the south
/// and 8 in the east, where chasers lie in wait, and 9 within.
void _addViews(RoomPlan& room) {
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
    room.views.push_back({.number = 9, .from = {-2900, -3900, -2900}, .at = {900, 300, 900}, .zoom = 170});
    room.boundaries = {
        {.from = {0, SOUTH}, .to = {0, INNER_SOUTH}, .left = 4, .right = 3},
        {.from = {EAST, SOUTH}, .to = {INNER_EAST, INNER_SOUTH}, .left = 3, .right = 6},
        {.from = {INNER_EAST, -500}, .to = {EAST, -500}, .left = 8, .right = 6},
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
    room.doors = {{.wall = 3, .at = 7700, .entry = 1, .view = 4},
                  {.wall = 1, .at = 2500, .entry = 2, .view = 1},
                  {.wall = 2, .at = 9500, .entry = 3, .view = 6},
                  {.wall = 0, .at = 9000, .entry = 4, .view = 2}};
    _addInnerCourt(room);
    _addViews(room);
    return room;
}
const RoomContent _gTower(_tower);

} // namespace
