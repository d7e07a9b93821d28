// Ordering tables, and the primitives that are linked into the one being filled.
#pragma once

#include "main/frame/display.h"

constexpr s32 GPU_OT_ENTRIES = 1088;
/// Entries that lie in front of the one tasks count from.
constexpr s32 GPU_OT_FRONT_ENTRIES = 32;
/// The furthest that tasks use: what lies there is drawn first.
constexpr s32 OT_LAST_ENTRY = 1023;
constexpr s32 DISPLAY_STATIC_ARENA_BYTES = 49152;

extern OT_TYPE gGpuFrameOtTags[2][GPU_OT_ENTRIES];
extern GsOT gGpuFrameOrderingTables[2];
/// Entry 32 of the table being filled.
extern OT_TYPE* gGpuCurrentOt;
/// Where the next primitive goes; reset every frame.
extern u8* gGpuPrimCursor;
extern u8* gGpuSystemPrimCursor;
extern u8 gDisplayStaticPrimitiveArena[];

/// The nearest that a display task's own table has: it is shorter than a room's, and has nothing in front.
OT_TYPE* otEntryOfDisplayTask(s32 index);

/// By number; tasks also use those from -1 to -32, which are drawn over all others.
inline OT_TYPE* otEntry(s32 index) {
    const auto isOf = [](const OT_TYPE* frameTable) {
        return gGpuCurrentOt == frameTable + GPU_OT_FRONT_ENTRIES;
    };
    const bool isRooms = isOf(gGpuFrameOtTags[0]) || isOf(gGpuFrameOtTags[1]);
    return isRooms ? gGpuCurrentOt + index : otEntryOfDisplayTask(index);
}
/// By distance from the camera.
inline OT_TYPE* otEntryAtDepth(s32 depth) {
    return otEntry((depth << gDisplayState.otDepthShift & 0x3FF0) >> 4);
}

/// Takes the next primitive of this frame; link it with addPrim(otEntry(depth), prim).
template <typename Prim> inline Prim* allocPrim() {
    Prim* prim = reinterpret_cast<Prim*>(gGpuPrimCursor);
    gGpuPrimCursor += (sizeof(Prim) + 7) & ~7u;
    return prim;
}

// --- For the frame loop and the modes that own the screen

void gpuClearFrameOrderingTable(s16 bufferIndex);
/// Display tasks take the frame's own tables, for modes that need their full depth.
void gpuInitTaskOrderingTables();
/// Empties the table of `frameBuffer` and makes it the current one.
void displayBeginTaskOrderingTable();
extern GsOT gGpuTaskOrderingTables[2];

/// Memory for the primitives of two frames, one half for each buffer.
struct PrimArena {
    u8* base;
    s32 bytes;
    s32* reportedBytes; // the most that was reported of it

    u8* half(s32 buffer) const { return base + buffer * (bytes / 2); }
};
/// Behind an arena. A frame that needs more than its half may go on into this.
constexpr s32 PRIM_ARENA_SLACK_BYTES = 0x10000;

/// Tells when a frame went beyond its half. False beyond the slack: the frame's lists are broken then and
/// must go.
[[nodiscard]] bool primArenaHolds(const PrimArena& arena, s32 buffer, const u8* cursor,
                                  const char* frameName);
