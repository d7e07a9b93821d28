// What the water tank's plans by day and by night have in common: where one stands and looks.
#pragma once

#include "discmake/content/rooms/saltreach_water_tank/water_tank_scenery.h"

enum TankView : u8 {
    VIEW_NORTH = 1,
    VIEW_SOUTH,
    VIEW_ROOF,
    VIEW_WEST,
    VIEW_EAST,
    VIEW_DARRO,
    VIEW_MECHANISM, // by night the one without the drum
    VIEW_COURT,     // from here on only by day
    VIEW_RAILING,
    VIEW_TOWN,
};

constexpr u8 TANK_CAPTION_MECHANISM = 14;

/// Deck, town, door and views; without light and texts
RoomPlan tankPlan(u8 stage);

/// What the room's code hears at either end of the ladder
struct LadderActions {
    u8 foot, top;
};
/// With the mechanism on the roof
void addTankActions(RoomPlan& room, const LadderActions& ladder);
