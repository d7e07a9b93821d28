// The mesa's ground, rocks and lights.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace mine_mesa_land {

// Where the open ground ends
constexpr float WEST = -435, EAST = 12300, SOUTH = -300, NORTH = 8300;
constexpr float DOOR_Z = 3562;

// The floodlights on the open ground
constexpr Point LAMP_EAST = {11340, -3320, 6720}, LAMP_NORTH = {6170, -1710, 7860},
                LAMP_WEST = {2550, -3190, 6380}, LAMP_SOUTH = {5050, -3350, 540},
                LAMP_CORNER = {560, -1930, 380};

enum SurfaceClass : s16 {
    SURFACE_GROUND = 2,
    SURFACE_EDGE = 3,
    SURFACE_NOTHING = 4, // she can't go on, but shots can
};

} // namespace mine_mesa_land

void addMesaLand(RoomPlan& room);
