// What the graphics library's own files share: its state, and one view of all records.
#pragma once

#include "vantic/libgpu.h"

namespace libgpu {

constexpr const char* LOG_SOURCE = "vantic\\src\\vantic\\libgpu";

/// Any record's header and its packet words: records of every type are read and linked through these.
struct [[gnu::may_alias]] Record {
    u_long tag;
    u_long len;
};
using Word [[gnu::may_alias]] = u32;
/// A tag that low is no address.
constexpr u_long HIGHEST_BAD_LINK = 4095;

/// Reset by ResetGraph(); the environments are then all ones, which no caller's are.
struct LibraryState {
    s32 debugLevel; // 1 reports bad rectangles, 2 traces every call
    s32 reverse;
    s32 queueMode;
    DrawSyncProc drawSyncCallback;
    DRAWENV drawEnv;
    DISPENV dispEnv;
};
extern LibraryState info;

/// Prints when every call is traced.
[[gnu::format(printf, 1, 2)]] void trace(const char* format, ...);
/// The low half of an address, as traces show it.
inline u32 shownAddress(const void* address) {
    return static_cast<u32>(reinterpret_cast<u_long>(address));
}

/// Two halves of a GP0 word: positions and sizes.
constexpr u32 packXy(s32 x, s32 y) {
    return static_cast<u32>(y) << 16 | (x & 0xFFFF);
}

/// True for command records, whose `count` entries are 64 bits wide; false for the drawing primitives' 32-bit
/// words and for records that MargePrim() joined.
bool hasWideEntries(const Word* words, u_long count);

} // namespace libgpu
