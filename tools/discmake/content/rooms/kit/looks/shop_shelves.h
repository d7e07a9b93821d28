// Shelves full of goods, for shops:
//
//     putUpShelf(room, {.from = {2950, 3400}, .to = {7600, 3900}, .fronts = SHELF_NORTH | SHELF_SOUTH},
//     TINS);
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

#include <span>

enum ShelfFronts : u8 { SHELF_WEST = 1, SHELF_EAST = 2, SHELF_SOUTH = 4, SHELF_NORTH = 8 };

struct ShopShelf {
    PlanPoint from, to; // its south-western and its north-eastern corner
    u8 fronts;          // where one sees goods: ShelfFronts along its length
    float height = 1800;
    u32 boards = 4;
    float full = 0.8f; // how much of it is still there
};

/// What lies there: as wide and as high as it is, in one of the colours.
struct ShopGoods {
    float width, height;
    std::span<const u32> colors;
    Pattern pattern = Pattern::PLAIN;
};

void putUpShelf(RoomPlan& room, const ShopShelf& shelf, const ShopGoods& goods, const Finish& wood);
