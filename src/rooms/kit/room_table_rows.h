// What room_tables.h makes its tables of.
#pragma once

#include "gameplay/collision/collision.h"
#include "vantic/types.h"

/// The last batch is the end row. The disc has batches for a view without sprites, too.
struct ViewSpriteCounts {
    s32 sprites = 0, batches = 2;
};

struct RoomSurface {
    WorldCollisionSurfaceProperties* surface;
    u32 classes; // a bit each
};
template <typename... Numbers> constexpr u32 surfaceClasses(Numbers... numbers) {
    return ((1u << numbers) | ... | 0);
}
/// A class that no surface names has the first one.
template <s32 COUNT>
constexpr WorldCollisionSurfaceProperties* surfaceOfClass(const RoomSurface (&surfaces)[COUNT], s32 number) {
    for (const RoomSurface& row : surfaces) {
        if (row.classes >> number & 1) {
            return row.surface;
        }
    }
    return surfaces[0].surface;
}
