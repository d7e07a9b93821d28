/*
 * Tests that the heaps report failed allocations, keep emptied blocks for two releases and then
 * give them back, and that image memory is laid out by stage, area and video mode. The tests of
 * parked blocks depend on the order of calls: emptying a heap only parks its blocks, and the
 * second release after that frees them.
 */
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/memory/mem.h"
#include "vantic/host_memory.h"

#include <cstring>
#include <malloc.h>
#include <string>

namespace {

class HeapTest : public FrameTest {};

TEST_F(HeapTest, AFailedAllocationIsReported) {
    testing::internal::CaptureStdout();
    // Adding the 16-byte header to SIZE_MAX would wrap around to 15, so the size is refused before
    // malloc() is asked.
    EXPECT_EQ(memMalloc(SIZE_MAX, false), nullptr);
    EXPECT_EQ(memCalloc(SIZE_MAX, true), nullptr);
    std::fflush(stdout);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "gmalloc-->NULL\ngmalloc2-->NULL\n");
}

// The caller of a reset still runs on its own block, and the screen still reads the last frame's models.
TEST_F(HeapTest, AnEmptiedHeapKeepsItsBlocksForTwoFrames) {
    u8* kept = static_cast<u8*>(memMalloc(64, false));
    u8* voided = static_cast<u8*>(memMalloc(64, true));
    std::memset(kept, 1, 64);
    memInitAuxHeap();
    // The first release only moves the block on to the older ring, so it can still be written to.
    memReleaseParked();
    std::memset(voided, 2, 64);
    memReleaseParked(); // frees it

    memInitHeaps();
    memReleaseParked();
    EXPECT_EQ(kept[63], 1);
    // Freeing takes the block out of the parked ring, so the release that follows doesn't free it
    // again.
    memFree(kept); // even now a late owner may give it back
    memReleaseParked();
}

TEST_F(HeapTest, EveryNewGameGivesItsMemoryBack) {
    // Both counts are needed: malloc() may serve large blocks by mmap, and those appear only in
    // hblkhd.
    const auto used = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
    const size_t before = used();
    for (s32 game = 0; game < 10; game++) {
        memMalloc(100'000, false);
        memMalloc(1'000'000, true);
        memInitHeaps();
        step(2);
    }
    // The margin is less than what a single game allocates, so even one game's memory left behind
    // would fail this.
    EXPECT_LT(used(), before + 100'000);
}

TEST_F(HeapTest, FillsExactlyTheBytesAsked) {
    u8 bytes[8];
    for (s32 start = 0; start < 4; start++) {
        for (s32 size = 1; size < 4; size++) {
            std::memset(bytes, 0, sizeof bytes);
            memFillBytes(bytes + start, 0x1234, size);
            u8 expected[8] = {};
            std::memset(expected + start, 0x34, size);
            // All eight bytes are compared, so a write before or behind the range is noticed too.
            EXPECT_EQ(std::memcmp(bytes, expected, sizeof bytes), 0) << start << ' ' << size;
        }
    }
}

TEST_F(HeapTest, ImageMemoryFollowsTheStagesTables) {
    GfxImageSlot slots[] = {{}, {gHostRam + 0x18C080, 0x4AF80}};
    GfxImageSlot* const saved = _gGfxImageSlotTablesByStage[1];
    _gGfxImageSlotTablesByStage[1] = slots;

    struct Case {
        s32 stage, area;
        u8 videoMode;
        u32 base, auxBytes, savedBytes, savedAuxBytes;
    };
    // Only the last case takes its base from the table. The sizes follow from fixed ends: 0x179950
    // + 0x10000 + 0x4D6B0 and 0x18C080 + 0x10000 + 0x3AF80 are both 0x1D7000.
    for (const Case& c : {Case{0, 1, 1, 0x179950, 0x4D6B0, 0x836B0, 0x736B0},
                          Case{1, 1, 0, 0x179950, 0x4D6B0, 0x836B0, 0x736B0},
                          Case{1, 1, 1, 0x18C080, 0x3AF80, 0x70F80, 0x60F80}}) {
        gDisplayState.videoMode = c.videoMode;
        memConfigureImageMemory(c.stage, c.area);
        EXPECT_EQ(gGpuPrimitiveBufferBase - gHostRam, c.base);
        EXPECT_EQ(static_cast<u8*>(gMemActiveAuxHeap) - gHostRam, c.base + 0x10000);
        EXPECT_EQ(gMemActiveAuxHeapBytes, c.auxBytes);
        EXPECT_EQ(gMemSavedImageRegionBytes, c.savedBytes);
        EXPECT_EQ(gMemSavedAuxHeapBytes, c.savedAuxBytes);
    }
    // The slots lie on this function's stack, so the global table must not keep pointing to them.
    _gGfxImageSlotTablesByStage[1] = saved;
}

} // namespace
