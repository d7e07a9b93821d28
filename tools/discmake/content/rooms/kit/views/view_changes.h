// Where a room's picture changes as she walks: along lines between two views.
//
//     changeViewAtX(room, 2400, 3640, 6360, VIEW_CORNER, VIEW_NORTH_HALL);
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// The line lies at `x`, from `south` to `north`.
inline void changeViewAtX(RoomPlan& room, float x, float south, float north, u8 viewWest, u8 viewEast) {
    room.boundaries.push_back({.from = {x, south}, .to = {x, north}, .left = viewWest, .right = viewEast});
}
/// The line lies at `z`, from `west` to `east`.
inline void changeViewAtZ(RoomPlan& room, float z, float west, float east, u8 viewNorth, u8 viewSouth) {
    room.boundaries.push_back({.from = {west, z}, .to = {east, z}, .left = viewNorth, .right = viewSouth});
}
