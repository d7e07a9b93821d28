// Angles and shares as the engine counts them: a turn has 4096 steps, and 4096 is 1.
#pragma once

#include "vantic/types.h"

constexpr s32 FULL_TURN = 4096, HALF_TURN = 2048, QUARTER_TURN = 1024, EIGHTH_TURN = 512;
/// Keeps a yaw within one turn.
constexpr s32 YAW_MASK = 0xFFF;
/// 1.0 in sines, matrices and sizes, and in the colours of lights.
constexpr s32 ONE = 4096;

/// The yaws of those who look that way.
constexpr s32 FACING_NORTH = 0, FACING_EAST = 1024, FACING_SOUTH = 2048, FACING_WEST = 3072;
