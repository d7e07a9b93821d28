// What the files of the altar's plan share.
#pragma once

#include "discmake/content/rooms/kit/looks/island_park.h"

namespace altar_plan {

/// The southern half is seen with the switch from the room's second state on, and each state has a picture.
enum View : u8 {
    VIEW_SOUTH = 2,
    VIEW_NORTH,
    VIEW_SOUTH_2,
    VIEW_LEVER,
    VIEW_SOUTH_3 = 7,
    VIEW_LAGOON, // in movies
};

/// Through the lagoon, to the island.
constexpr Finish WAY = {.pattern = Pattern::TILES,
                        .color = color(202, 190, 160),
                        .other = color(128, 124, 98),
                        .size = 640,
                        .gloss = 0.05f};
constexpr float WAY_HEIGHT = 500, WAY_SUNK = island_park::WATER - WAY_HEIGHT - 160, WAY_UP = -WAY_HEIGHT;

} // namespace altar_plan
