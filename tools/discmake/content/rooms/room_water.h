// Water over a room's ground: translucent lines across the pictures of its views, each at its own depth, so
// that whoever wades is seen through the water up to where it ends.
#pragma once

#include "discmake/content/rooms/room_plan.h"

/// Covers all ground of the finished plan that lies below `height`. Cameras that look to the north-west or
/// south-east would mix it with the strips of waterDraw(). Lines are so many pixels high: fewer do for a room
/// whose code has fewer sprites.
void addWater(RoomPlan& room, float height, s32 pixels = 3);
/// Belongs into the room's file 0. `light` 1 is that of a bright room. It takes the page of the sprites that
/// cover figures: a room has one or the other.
Chunk waterTexels(float light);
