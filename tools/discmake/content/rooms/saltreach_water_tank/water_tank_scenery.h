// What one sees on the water tank and from there: the deck on its roof with a machine house, and the town
// below, with all places where Kesra goes.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// So far below the deck
constexpr float TOWN_BELOW = 12000;

void addTown(RoomPlan& room);

// --- The deck: a ring round the hatch, which the machine house shuts in the west

constexpr PlanPoint HATCH = {100, 0};
constexpr float HATCH_RADIUS = 1400;
constexpr float HOUSE_WEST = -3550, HOUSE_EAST = -1250, HOUSE_SOUTH = -300, HOUSE_NORTH = 1500,
                HOUSE_HEIGHT = 2400;
constexpr PlanPoint LADDER = {-2300, HOUSE_SOUTH}, MECHANISM = {-2700, 1300}, BED = {-700, -2050},
                    KEY_AT = {450, -2160}, MEDICINE = {-1560, HOUSE_NORTH + 80};
constexpr float RAILING = 1040;

/// Its outline, and all that stands there
void addDeck(RoomPlan& room);
void addSun(RoomPlan& room);
