// The water supply, for its plan and its tests.
#pragma once

#include "vantic/types.h"

namespace water_supply {

enum Caption : s32 { CAPTION_VALVE_IS_STUCK = 1, CAPTION_VALVE_TURNS = 3, CAPTION_TO_UPPER_SEWER };
constexpr s32 CUE_VALVE_TURNS = 6;

/// The place before the valve, and what lies there.
constexpr u8 ACTION_USE = 10, VALVE = 32;

constexpr s16 WATER_Y = -2500;

} // namespace water_supply
