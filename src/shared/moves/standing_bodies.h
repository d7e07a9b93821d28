// The two bodies of most creatures: spheres that stand on the floor at its root.
#pragma once

#include "shared/moves/bodies.h"

/// A creature that walks falls so far in each frame after the floor has held it, and is drawn there. What the
/// floor holds hangs as much lower than its feet, so that these are on the floor then.
constexpr s16 GROUND_FALL = 128;

constexpr BodySpec standingBody(u16 radius, s32 key, u32 flags) {
    return {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
            .pos = {0, static_cast<s16>(-radius), 0, 0},
            .radius = radius,
            .key = key,
            .flags = static_cast<u16>(flags)};
}
/// What can be touched and hit.
constexpr BodySpec standingHit(u16 radius, s32 key) {
    return standingBody(radius, key, WORLD_COLLISION_BODY_PAIR_ENABLED);
}
/// What keeps it out of walls, and on the floor.
constexpr BodySpec standingGrid(u16 radius, s32 key) {
    BodySpec body =
        standingBody(radius, key, WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY);
    body.pos.vy += GROUND_FALL;
    return body;
}
