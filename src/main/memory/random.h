// The game's random numbers. Replays depend on how many are drawn and in which order.
#pragma once

#include "vantic/types.h"

extern u32 gRandomLcgState;

/// Sixteen random bits.
inline s32 randomNext() {
    gRandomLcgState = gRandomLcgState * 5 + 0x71357911;
    return static_cast<s32>(gRandomLcgState >> 16);
}

/// Any angle, from 0 to a turn. Takes one random number.
inline s16 randomAngle() {
    return static_cast<s16>(randomNext() & 0xFFF);
}
