// The mine's gorge: a gallery of rock that breaks off in the middle. Once she has laid the board, it lies
// there.
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/usual_rows.h"
#include "gameplay/areas/room.h"
#include "main/memory/places.h"

namespace {

constexpr PlanStates OPEN = inStates(1), BRIDGED = inStates(2);
constexpr u8 ACTION_AMBUSH = 1, KEY_ITEM = 255;
enum Caption : u8 {
    CAPTION_GORGE = 1,
    CAPTION_BOARD,
    CAPTION_NO_POWER,
    CAPTION_AMBUSH,
    CAPTION_SHRINE = 6,
    CAPTION_CART,
    CAPTION_POWER_LOST,
    CAPTIONS,
};

constexpr float NORTH = 4200, EAST = 18100;
constexpr float WEST_EDGE = 9100, EAST_EDGE = 10800, DEEP = -2600;
constexpr float BOARD_SOUTH = 1150, BOARD_NORTH = 1950;
constexpr u8 VIEW_DOWN = 10, VIEW_BOARD = 11; // of the scenes
constexpr s16 SURFACE_GROUND = 2, SURFACE_BOARD = 3;

constexpr Finish ROCK = {
    .pattern = Pattern::BRICKS, .color = color(74, 62, 52), .other = color(40, 34, 30), .size = 900};
constexpr Finish OAK = {
    .pattern = Pattern::PLANKS, .color = color(158, 118, 72), .other = color(84, 58, 34), .size = 260};

PlanAction _look(PlanPoint at, Caption caption, PlanStates states = 0) {
    return {.middle = at,
            .width = 1400,
            .depth = 1400,
            .control = DIRECTION_ACTION_CAPTION,
            .parameter0 = caption,
            .parameter1 = CAP_EVENT_ACTION_CAPTURE,
            .facing = FACING_THE_MIDDLE,
            .states = states};
}
PlanAction _ambush(float x, PlanStates states) {
    return {.middle = {x, NORTH / 2},
            .width = 600,
            .depth = NORTH,
            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
            .parameter0 = ACTION_AMBUSH,
            .states = states};
}

/// The three that see the gorge show it once more with the board.
void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 1, .from = {17800, -2650, 3900}, .at = {9000, -300, 1900}, .zoom = 200},
        {.number = 2, .from = {11000, -2600, 350}, .at = {17100, -500, 2450}, .zoom = 185},
        {.number = 3, .from = {16800, -2600, 3850}, .at = {11700, -350, 1600}, .zoom = 185},
        {.number = 4, .from = {14700, -2650, 350}, .at = {9100, 0, 2300}, .zoom = 185},
        {.number = 5, .from = {1500, -2600, 350}, .at = {7700, -350, 2200}, .zoom = 185},
        {.number = 6, .from = {7200, -2600, 3850}, .at = {1300, -500, 1900}, .zoom = 185},
    };
    for (const u8 number : {3, 4, 5}) {
        PlanView bridged = room.views[number - 1u];
        bridged.number = static_cast<u8>(number + 4);
        bridged.state = 2;
        room.views.push_back(bridged);
    }
    room.views.push_back(
        {.number = VIEW_DOWN, .from = {12300, -1900, 1500}, .at = {9900, 1500, 2300}, .zoom = 200});
    room.views.push_back({.number = VIEW_BOARD,
                          .from = {12700, -1500, 2900},
                          .at = {9700, 100, 1500},
                          .zoom = 200,
                          .state = 2});
    room.viewMaps = {{}, {1, 2, 7, 8, 9, 6, 3, 4, 5, 10, 11}};
    const struct {
        float x;
        u8 west, east;
    } changes[] = {{13600, 3, 2}, {11700, 4, 3}, {8100, 5, 4}, {4300, 6, 5}};
    for (const auto& [x, west, east] : changes) {
        room.boundaries.push_back({.from = {x, 0}, .to = {x, NORTH}, .left = west, .right = east});
    }
}

RoomPlan _gorge() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineGorge};
    room.outline = {{0, 0}, {0, NORTH}, {EAST, NORTH}, {EAST, 0}};
    room.floorSurface = SURFACE_GROUND;
    room.banks = {
        {{WEST_EDGE, 0}, {EAST_EDGE, NORTH}, DEEP, DEEP, ROCK, SURFACE_GROUND},
        {.from = {WEST_EDGE - 200, BOARD_SOUTH},
         .to = {EAST_EDGE + 200, BOARD_NORTH},
         .west = 0,
         .east = 0,
         .finish = OAK,
         .surface = SURFACE_BOARD,
         .thick = 260,
         .states = BRIDGED},
    };
    _addViews(room);
    room.actions = {
        _look({11900, 3500}, CAPTION_GORGE, OPEN),
        _look({17100, 3600}, CAPTION_CART, OPEN),
        _look({2750, 3700}, CAPTION_SHRINE),
        _ambush(EAST_EDGE + 700, OPEN),
        _ambush(WEST_EDGE - 700, BRIDGED),
        {.middle = {EAST_EDGE + 1300, (BOARD_SOUTH + BOARD_NORTH) / 2},
         .width = 2400,
         .depth = 2400,
         .control = DIRECTION_ACTION_ROOM,
         .parameter0 = KEY_ITEM,
         .parameter1 = KEY_ITEM,
         .states = OPEN},
    };
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_GORGE, {kesraSays("Four steps too wide to jump. A long\nboard would do.")});
    say(room, CAPTION_BOARD,
        {silence(1, 10), silence(2, 90, VIEW_BOARD), silence(3, 30),
         kesraSays("It bends, but it holds.", {.cue = 4})});
    say(room, CAPTION_NO_POWER, {kesraSays("The lock has no power.")});
    say(room, CAPTION_AMBUSH,
        {kesraSays("Something moves down there.", {.cue = 1}), silence(2, 30), silence(3, 40)});
    say(room, CAPTION_SHRINE, {kesraSays("Candle stumps, and a name scratched\ninto the rock.")});
    say(room, CAPTION_CART, {kesraSays("The rails end here. The carts don't\nseem to have known.")});
    say(room, CAPTION_POWER_LOST, {kesraSays("The lights flicker. Something has\nlost its power.")});
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_COLA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gGorge(_gorge);

} // namespace
