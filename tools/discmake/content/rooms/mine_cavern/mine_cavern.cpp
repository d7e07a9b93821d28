// The mine's cavern: two long galleries on either side of a low ridge.
#include "discmake/content/rooms/room_plan.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"

namespace {

constexpr float WEST = 0, EAST = 18600, SOUTH = -500, NORTH = 8900;
constexpr float RIDGE_WEST = 3000, RIDGE_EAST = 15600, RIDGE_SOUTH = 3900, RIDGE_NORTH = 4900;
constexpr float RIDGE = 1100; // the cameras see over it what moves in the other gallery

constexpr Finish ROCK = {
    .pattern = Pattern::BRICKS, .color = color(84, 76, 70), .other = color(44, 40, 40), .size = 900};

RoomPlan _cavern() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineCavern};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.props = {block((RIDGE_WEST + RIDGE_EAST) / 2, (RIDGE_SOUTH + RIDGE_NORTH) / 2,
                        RIDGE_EAST - RIDGE_WEST, RIDGE_NORTH - RIDGE_SOUTH, RIDGE, ROCK)};
    room.occluders = {{{RIDGE_WEST, RIDGE_SOUTH}, {RIDGE_EAST, RIDGE_SOUTH}, RIDGE},
                      {{RIDGE_WEST, RIDGE_NORTH}, {RIDGE_EAST, RIDGE_NORTH}, RIDGE}};
    // Each part of a gallery is seen from the next one.
    const auto add = [&room](u8 number, float from, float at, float z) {
        room.views.push_back({.number = number, .from = {from, -2700, z}, .at = {at, -1300, z}, .zoom = 160});
    };
    constexpr float SOUTHERN = 1700, NORTHERN = 6900;
    add(2, 9000, 12800, SOUTHERN);
    add(3, 2800, 6600, SOUTHERN);
    add(23, 9600, 5800, SOUTHERN);
    add(5, 9600, 5800, NORTHERN);
    add(6, 2800, 6600, NORTHERN);
    add(7, 9000, 12800, NORTHERN);
    const float middle = (RIDGE_SOUTH + RIDGE_NORTH) / 2;
    room.boundaries = {
        {.from = {6200, SOUTH}, .to = {6200, RIDGE_SOUTH}, .left = 23, .right = 3},
        {.from = {12400, SOUTH}, .to = {12400, RIDGE_SOUTH}, .left = 3, .right = 2},
        {.from = {6200, RIDGE_NORTH}, .to = {6200, NORTH}, .left = 5, .right = 6},
        {.from = {12400, RIDGE_NORTH}, .to = {12400, NORTH}, .left = 6, .right = 7},
        {.from = {WEST, middle}, .to = {RIDGE_WEST, middle}, .left = 5, .right = 23},
        {.from = {RIDGE_EAST, middle}, .to = {EAST, middle}, .left = 7, .right = 2},
    };
    for (const float x : {1500.0f, 6500.0f, 12000.0f, 17000.0f}) {
        room.lamps.push_back({.x = x, .z = 1700, .color = color(255, 206, 150), .power = 0.8f});
        room.lamps.push_back({.x = x, .z = 6900, .color = color(255, 206, 150), .power = 0.8f});
    }
    room.hints = {
        {OBJECTIVE_MINE_CAVERN_EVENT_OVER, "The far door has lost its power. The refuge\nhas the wires."}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gCavern(_cavern);

std::vector<SavedGame> _makeGames() {
    return {savedFight("creatures", "mine cavern", placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2}),
                       INVENTORY_ITEM_M4A1_RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
