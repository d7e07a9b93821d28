// The geometry unit's registers, and the bits of its status word.
#pragma once

#include "vantic/gte_types.h"

/// The whole register file. Names and indices are the console's: `gte.sz[3]` is SZ3, `gte.mac[1]` is MAC1.
/// It belongs to the game's thread.
struct alignas(64) GteRegisters {
    // What a projection reads fills one cache line, what it writes the next.
    SVECTOR v[3];
    MATRIX m;     // rotation, and the translation TRX, TRY, TRZ
    s32 ofx, ofy; // whole pixels

    s32 dqb;
    s16 dqa;
    u16 h;
    s16 zsf3, zsf4;
    u16 sz[4];
    DVECTOR sxy[3];
    DVECTOR sxyp;
    s16 ir[4];
    s32 mac[4];
    u32 flag;

    MATRIX l1; // light directions, and the background colour
    MATRIX l2; // light colours, and the far colour

    CVECTOR rgb[3];
    CVECTOR rgbc; // `cd` goes into every colour that a command makes
    u16 otz;
    s32 lzcs, lzcr;
    u32 res1;
};
static_assert(sizeof(GteRegisters) == 256);
extern GteRegisters gte;

// Bits of FLAG. A bit of IR1, MAC1 or R stands above those of the two components that follow it.
constexpr u32 GTE_FLAG_ERROR = 1u << 31; // any of the bits that GTE_FLAG_ERRORS names
constexpr u32 GTE_FLAG_MAC1_POSITIVE = 1u << 30;
constexpr u32 GTE_FLAG_MAC1_NEGATIVE = 1u << 27;
constexpr u32 GTE_FLAG_IR1 = 1u << 24;
constexpr u32 GTE_FLAG_IR3 = 1u << 22;
constexpr u32 GTE_FLAG_RED = 1u << 21;
constexpr u32 GTE_FLAG_DEPTH = 1u << 18;
constexpr u32 GTE_FLAG_DIVIDE = 1u << 17;
constexpr u32 GTE_FLAG_MAC0_POSITIVE = 1u << 16;
constexpr u32 GTE_FLAG_MAC0_NEGATIVE = 1u << 15;
constexpr u32 GTE_FLAG_SX = 1u << 14;
constexpr u32 GTE_FLAG_SY = 1u << 13;
constexpr u32 GTE_FLAG_IR0 = 1u << 12;
constexpr u32 GTE_FLAG_ERRORS = 0x7F87E000;
