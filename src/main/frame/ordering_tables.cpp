// Ordering tables and the memory of the primitives that are linked into them.
#include "main/frame/ordering_tables.h"

#include "port/hd/background.h"

#include <algorithm>
#include <cstdio>

OT_TYPE gGpuFrameOtTags[2][GPU_OT_ENTRIES];
GsOT gGpuFrameOrderingTables[2];
OT_TYPE* gGpuCurrentOt;
u8* gGpuPrimCursor;
u8* gGpuSystemPrimCursor;
alignas(16) u8 gDisplayStaticPrimitiveArena[DISPLAY_STATIC_ARENA_BYTES + PRIM_ARENA_SLACK_BYTES];
GsOT gGpuTaskOrderingTables[2];

void gpuClearFrameOrderingTable(s16 bufferIndex) {
    OT_TYPE* table = gGpuFrameOtTags[bufferIndex];
    ClearOTagR(table, GPU_OT_ENTRIES);
    cyForegroundBeginOt(table, GPU_OT_ENTRIES);
    // ClearOTagR() chains each entry to the one below it, so drawing starts at the highest index
    // and has to end at entry 0.
    table[0] = {OT_END, 0};
}

void gpuInitTaskOrderingTables() {
    for (s32 buffer = 0; buffer < 2; buffer++) {
        // Length 10 means 1 << 10 = 1024 entries, which fit into the 1088 of the frame's table.
        gGpuTaskOrderingTables[buffer].length = 10;
        gGpuTaskOrderingTables[buffer].org = gGpuFrameOtTags[buffer];
    }
    displayBeginTaskOrderingTable();
}

void displayBeginTaskOrderingTable() {
    GsOT& table = gGpuTaskOrderingTables[gDisplayState.frameBuffer];
    GsClearOt(0, 0, &table);
    table.org[0] = {OT_END, 0};
    gGpuCurrentOt = table.org;
    cyForegroundBeginOt(table.org, 1 << table.length);
}

OT_TYPE* otEntryOfDisplayTask(s32 index) {
    // With length 10 the last entry is 1023: index -16 becomes 0 and 1087 becomes 1023, so no
    // index leaves the table.
    const s32 last = (1 << gGpuTaskOrderingTables[gDisplayState.frameBuffer].length) - 1;
    return gGpuCurrentOt + std::clamp(index, 0, last);
}

bool primArenaHolds(const PrimArena& arena, s32 buffer, const u8* cursor, const char* frameName) {
    const s32 halfBytes = arena.bytes / 2;
    const s32 used = static_cast<s32>(cursor - arena.half(buffer));
    // Only a new maximum is told: once 1200 bytes of a 1000-byte half were reported, 1100 stays
    // silent and 1300 is printed.
    if (used > halfBytes && used > *arena.reportedBytes) {
        *arena.reportedBytes = used;
        std::fprintf(stderr, "[display] %s used %d primitive bytes of a %d-byte half\n", frameName, used,
                     halfBytes);
    }
    return cursor <= arena.base + arena.bytes + PRIM_ARENA_SLACK_BYTES;
}
