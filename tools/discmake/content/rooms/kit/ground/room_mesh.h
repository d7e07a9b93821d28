// The ground and the walls of a plan, as bodies meet them.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// The arrays as the disc stores them; each entry of `table` is a place among the cells, or GRID_EMPTY.
struct RoomMesh {
    std::vector<SVECTOR> normals, vertices;
    std::vector<WorldCollisionGridFace> faces;
    std::vector<s16> cells;
    std::vector<u32> table;
    WorldCollisionGrid grid = {};
};
RoomMesh roomMesh(const RoomPlan& room);
/// Rounds it to what the game stores for places and directions.
SVECTOR roomVector(Point p);
