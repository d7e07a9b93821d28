// The integer names of the console SDK and of the game's code, and the rectangle both layers share.
#pragma once

#include <cstdint>

using s8 = int8_t;
using s16 = int16_t;
using s32 = int32_t;
using s64 = int64_t;
using u8 = uint8_t;
using u16 = uint16_t;
using u32 = uint32_t;
using u64 = uint64_t;

/// The SDK's own name. It carries pointers here, so it is 64 bits wide.
using u_long = uint64_t;

struct RECT {
    s16 x, y;
    s16 w, h;
};
static_assert(sizeof(RECT) == 8);
