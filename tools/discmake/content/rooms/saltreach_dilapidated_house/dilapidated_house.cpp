// The dilapidated house: one long room, and behind a wall with a gap in it another one, from which the ways
// of the town lead in.
#include "discmake/content/rooms/room_plan.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"

namespace {

constexpr float WEST = -6300, EAST = 1700, SOUTH = -3030, NORTH = 1700;
constexpr float WALL = -4000, GAP_NORTH = -1450; // she is hidden from the golem behind it
constexpr u8 ACTION_ENCOUNTER = 1;

constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(108, 88, 66), .other = color(62, 48, 36), .size = 420};
constexpr Finish PLASTER = {
    .pattern = Pattern::PANELS, .color = color(138, 124, 98), .other = color(96, 82, 64), .size = 1500};
constexpr Finish BEAM = {.color = color(74, 56, 40)};
constexpr Finish RUBBLE = {
    .pattern = Pattern::BRICKS, .color = color(118, 92, 72), .other = color(84, 64, 50)};
constexpr Finish DESERT = {
    .pattern = Pattern::PAINTING, .color = color(178, 134, 84), .other = color(190, 216, 236)};

RoomPlan _house() {
    RoomPlan room = {.stage = STAGE_SALTREACH, .area = area::SaltreachDilapidatedHouse};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.floor = BOARDS;
    room.walls = PLASTER;
    room.ceiling = {.color = color(70, 60, 50)};
    room.doors = {
        {.wall = 0, .at = 3500, .entry = 1, .toArea = area::SaltreachWarehouse, .toEntry = 2, .view = 2},
        {.wall = 2,
         .at = 1500,
         .entry = 3,
         .toArea = area::SaltreachBackStreet,
         .toEntry = 3,
         .view = 1,
         .mapFlagId = GAME_FLAG_MAP_MARK_BACK_STREET_HOUSE}};
    room.entries = {{.number = 2, .at = {-1400, -2200}, .yaw = 3072, .view = 3}};
    // Their light falls on the floor of the long room.
    for (const float x : {-5000.0f, -2500.0f, 0.0f}) {
        room.panels.push_back(
            {.wall = 3, .at = EAST - x, .above = 1030, .width = 1000, .height = 1220, .finish = DESERT});
        room.lamps.push_back({.x = x,
                              .z = SOUTH + 900,
                              .above = 1500,
                              .color = color(255, 232, 190),
                              .power = 1.1f,
                              .inner = 1200,
                              .outer = 5600,
                              .radius = 0});
    }
    room.props = {
        block(WALL, (GAP_NORTH + NORTH) / 2, 180, NORTH - GAP_NORTH, 2900, PLASTER),
        block(-1700, 1450, 1100, 300, 380, RUBBLE),
        block(-2500, 1500, 500, 260, 620, RUBBLE, {.yaw = 200}),
        block(-1150, -600, 2900, 170, 150, BEAM, {.above = 2650, .yaw = 300, .blocks = false}),
    };
    room.occluders = {{.from = {WALL, GAP_NORTH}, .to = {WALL, NORTH}}};
    room.views = {
        {.number = 1, .from = {-2900, -2600, 1300}, .at = {900, -500, -1100}, .zoom = 190},
        {.number = 2, .from = {-6150, -2600, -2900}, .at = {-4700, 0, -700}, .zoom = 170},
        {.number = 3, .from = {1400, -2500, 1400}, .at = {-2300, -500, -1200}, .zoom = 185},
        {.number = 4, .from = {1500, -1700, -2800}, .at = {-2600, -900, 500}, .zoom = 200},
    };
    room.boundaries = {
        {.from = {WALL, SOUTH}, .to = {WALL, GAP_NORTH}, .left = 2, .right = 3},
        {.from = {-400, SOUTH}, .to = {-400, NORTH}, .left = 3, .right = 1},
    };
    room.actions = {{.middle = {-3200, (SOUTH + GAP_NORTH) / 2},
                     .width = 500,
                     .depth = GAP_NORTH - SOUTH,
                     .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                     .parameter0 = ACTION_ENCOUNTER}};
    room.captions = {{}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_MP_BOOST_2},
                     .forMedicineWheel = INVENTORY_ITEM_RINGERS_SOLUTION,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gHouse(_house);

std::vector<SavedGame> _makeGames() {
    return {savedFight("creatures", "the Ostrane golem in the dilapidated house",
                       placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}),
                       INVENTORY_ITEM_M4A1_RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
