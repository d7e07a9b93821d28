// Walls that are not always there: a room's or a creature's code sets them into the mesh (grid_patch.h) and
// takes them out again. A plan tells where they stand, and the mesh keeps a place for them by itself.
//
//     // Tobrin works there.
//     addBarrier(room, "brin_parking_collision_126F8",
//                {.line = {{-150, 2300}, {-150, 620}, {3100, 620}}, .height = 1300});
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

struct PlanBarrier {
    /// From one point to the next. Nobody comes through from the right; the way is free from the left.
    std::vector<PlanPoint> line;
    float height = 2900, above = 0;
    s16 surface = 0; // class
    /// Tells where the code puts it when others lie in the mesh before it.
    PlanPatch behind = {};
};

/// Adds a whole box, which the code binds with CY_COLLISION under this key.
void addBarrier(RoomPlan& room, const std::string& key, const PlanBarrier& barrier);

/// Keys of single arrays of the code, whose faces count corners and normals as the mesh does.
struct BarrierArrays {
    std::string normals, corners, faces;
};
void addBarrier(RoomPlan& room, const BarrierArrays& keys, const PlanBarrier& barrier);
