// What the files of the bridge's plan share. The river flows between two quays; its ground is the room's
// floor.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace bridge_plan {

// Heights above the river's ground. The game's code has the water at 300 and the raised deck at -1000.
constexpr float GROUND = -1000, WATER = 700, QUAY = 1464, DECK = 2000;

constexpr float WEST = -14690, EAST = -3943, SOUTH = -5000, NORTH = 600; // of the river
constexpr float DECK_SOUTH = -2700, DECK_NORTH = -1300;

/// By its numbers: with the bridge under water, raised, and the three of single things.
enum View : u8 {
    WADES_MIDDLE = 2,
    RAISED_EAST,
    RAISED_MIDDLE,
    RAISED_WEST,
    WADES_WEST, // in which the code leaves her at the keypad, after the bridge has risen
    WADES_EAST,
    KEYPAD,
    RISING,
    LAST_DOOR,
};

constexpr Finish BOARDS = {
    .pattern = Pattern::GRATING, .color = color(112, 116, 120), .other = color(36, 40, 44), .size = 260};

/// When it is raised.
std::vector<PlanBank> deck();

// --- What the code lays over the keypad, and the way of those that the movie lifts:
// bridge_pictures.cpp

void addKeypadSprites(RoomPlan& room);
void addSwimmersHeights(RoomPlan& room);

} // namespace bridge_plan
