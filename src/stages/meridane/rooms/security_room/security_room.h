// What the security room's panels, lamps and figures know of each other.
#pragma once

#include "vantic/types.h"

namespace security_room {

constexpr s32 ROUTE_ESCALATOR_UNLOCKED = 2; // the last step at which the monitors still work
constexpr s32 LOCK_LEFT = 1, LOCK_RIGHT = 2;
constexpr s32 SEEN_SOLDIER = 1, SEEN_ORSK = 2;

enum View : u8 {
    VIEW_ROOM_AFTER_LOCKS = 3,
    VIEW_ROOM_AFTER_MONITORS = 4,
    VIEW_DEAD_SCREEN = 5,
    VIEW_LOCKS = 6,
    VIEW_FIRST_CAMERA = 8, // six of them
    VIEW_ORSK = 10,
    VIEW_SOLDIER = 11,
    VIEW_LAST_CAMERA = 13,
    VIEW_LEFT_OPENS = 14,
    VIEW_LEAVES = 15,
    VIEW_RIGHT_OPENS = 16,
};

} // namespace security_room
