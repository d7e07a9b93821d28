// The stranger that is fought in the cafeteria.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/tasks/task_types.h"

extern TaskDesc gCafeteriaBossStrangerTaskDesc;

namespace cafeteria_boss {

/// To it: it joins the battle, and notices her.
constexpr s32 MESSAGE_FIGHT = 2007;

/// Of its placement's variant: it waits until a scene shows it.
constexpr u8 WAITS_HIDDEN = 2;

// --- What scripts command

enum Order : u8 {
    ORDER_START = 1, // it has just noticed her
    ORDER_COLLAPSE,
    ORDER_FALL_SHOT,
    ORDER_SLUMP,
    ORDER_RISE,
    ORDER_FLINCH_SHOT,
    ORDER_SETTLE,
    ORDER_BURN,
    ORDER_TWITCH,
};
constexpr ActorCommand order(Order number) {
    return {.context = {.bytes = {1, 4}}, .command = number};
}
constexpr ActorCommand ORDER_LURK = {.context = {.bytes = {1, 3}}, .command = 1}; // on the patio

} // namespace cafeteria_boss
