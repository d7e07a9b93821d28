// Where somebody stands, in one line: placeIn(STAGE_MERIDANE, area::MeridaneHallway, {.view = 2, .warp = 2}).
#pragma once

#include "main/memory/stages.h"
#include "main/saves/savedata.h"

// Whatever a caller leaves out is 1, not 0, so naming just a stage and an area gives view 1, room
// state 1, warp 1 and variant 1.
struct PlaceInRoom {
    u8 view = 1, roomState = 1, warp = 1, variant = 1;
};

constexpr GameLocationKey placeIn(Stage stage, area::Area area, const PlaceInRoom& place = {}) {
    return {.view = place.view,
            .roomState = place.roomState,
            .area = area,
            .stage = stage,
            .warp = place.warp,
            .variant = place.variant,
            .reserved = {}};
}
