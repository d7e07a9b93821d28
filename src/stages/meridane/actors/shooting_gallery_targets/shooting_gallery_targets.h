// The boards of the shooting gallery, each on a mount that rises from the floor or hangs from the ceiling.
#pragma once

#include "main/models/coord.h"
#include "main/tasks/task_types.h"

/// Row 0 is the mount, which brings one of the boards behind it.
constexpr s32 SHOOTING_GALLERY_TARGETS_TASK_COUNT = 19;
extern TaskDesc gShootingGalleryTargetsTaskDescriptors[SHOOTING_GALLERY_TARGETS_TASK_COUNT];

enum MountBehaviour : u8 {
    MOUNT_STANDING = 0,
    MOUNT_HANGING = 1,
    MOUNT_FIXED = 2, // for show: its board has three holes already, and folds
};
constexpr s16 HANGING_MOUNT_Y = -3900;

/// What a mount is told when it is spawned, in a word as the disc has it.
struct MountOrder {
    u8 kind; // of its board, 0 to 15
    MountBehaviour behaviour;
    u8 path;        // 0 to 61; on path 0 it stays where it is
    u8 holdSeconds; // and for how long; 0 until its board has gone
    bool turns;
    bool attacks;       // its board shoots back
    bool comesAnywhere; // also right before her

    constexpr u32 word() const {
        return kind | static_cast<u32>(behaviour) << 12 | static_cast<u32>(path) << 16 |
               static_cast<u32>(holdSeconds) << 24 | static_cast<u32>(turns) << 28 |
               static_cast<u32>(attacks) << 29 | static_cast<u32>(comesAnywhere) << 30;
    }
    static constexpr MountOrder of(u32 word) {
        return {.kind = static_cast<u8>(word & 15),
                .behaviour = static_cast<MountBehaviour>(word >> 12 & 15),
                .path = static_cast<u8>(word >> 16),
                .holdSeconds = static_cast<u8>(word >> 24 & 15),
                .turns = (word >> 28 & 1) != 0,
                .attacks = (word >> 29 & 1) != 0,
                .comesAnywhere = (word >> 30 & 1) != 0};
    }
};
/// In the low byte of an order: nothing comes.
constexpr u32 MOUNT_ORDER_NONE = 255;

/// The mount's task, or null. It and its board end by themselves, or with the task that takes it as a child.
Task* shootingGalleryTargetsRaise(u32 order, const VECTOR3& place);
