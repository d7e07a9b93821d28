// What the mount and its board know of each other.
#pragma once

#include "shared/kit/creature.h"
#include "stages/meridane/actors/shooting_gallery_targets/shooting_gallery_targets.h"

namespace shooting_gallery_targets {

/// One way, straight along x or z, at so many units a frame. A speed of 0 ends a path; at its beginning the
/// mount stays where it is.
struct Waypoint {
    s16 x, z, speed;
};
struct MountPath {
    Waypoint points[11];
};
constexpr s32 MOUNT_PATHS = 62;
extern const MountPath gMountPaths[MOUNT_PATHS];

/// As far as the board has come.
enum BoardState : s16 {
    BOARD_RISES,
    BOARD_STANDS,
    BOARD_LEAVES, // shot down, or it folds
    BOARD_IS_GONE,
};
enum MountStep : s16 {
    MOUNT_RISES,
    MOUNT_SETTLES,
    MOUNT_WAITS, // from here on the board may rise
    MOUNT_TRAVELS,
    MOUNT_HOLDS,
    MOUNT_LEAVES, // as soon as the board is gone, which has to go then
};

/// The board is its child and hangs from it.
struct Mount {
    ModelLight light;
    MountOrder order;
    MountStep step;
    BoardState board;
    s16 timer;
    s16 waypoint;
    s16 yaw;
    s16 heightPercent;
};

/// Neither of them ever strikes or pays.
constexpr DamageAttack NO_ATTACK = {};
constexpr EnemyParams BOARD_PARAMS = {.attacks = &NO_ATTACK, .hpMax = 50, .critChance = 255};

/// From a board's first state on: its spawn argument is its row.
void boardTask(Task* task);

} // namespace shooting_gallery_targets
