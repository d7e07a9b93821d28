// Water that stands in a room as long as she is there. The room fills it when it begins:
//
//     constexpr Pool _gPool = {.surfaces = _gSurfaces, .look = _gLook, .height = gSepticTankWaterY};
//
//     constexpr RoomLogic _gRoom = {.start = [](Task*) { poolFill(_gPool); }};
#pragma once

#include "rooms/kit/constant_rows.h"
#include "rooms/kit/views.h"
#include "rooms/kit/water/water.h"

struct Pool {
    ConstantRows<WaterSurface> surfaces;
    WaterLook look;
    const s16& height; // creatures read it, too
    ViewSet hiddenIn = 0;
};
void poolFill(const Pool& pool);
/// In each frame, where the water is deep: brings her back to where she stood when she is thrown into it.
void poolKeepHerOut(const Pool& pool);
