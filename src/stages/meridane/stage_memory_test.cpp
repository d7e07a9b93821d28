/*
 * Calls meridaneStageSetupMovieBuffers for six areas and compares the buffers it picks with
 * offsets into one block of memory, which serves as both the ring buffer and the workspace. The
 * fixture swaps those two pointers in and puts the real ones back at the end. Area 7 has no movie
 * layout, and there the buffers must stay as they were.
 */
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/frame_fixture.h"
#include "stages/meridane/meridane_areas.h"

#include <utility>

// Must match the definition in stage_memory.cpp, or the test will not link.
void meridaneStageSetupMovieBuffers(const GameLocationKey* location);

namespace {

class MovieBuffers : public FrameTest {
protected:
    MovieBuffers()
        : mRing(std::exchange(gStreamMovieRingBuffer, mMemory)),
          mWorkspace(std::exchange(gStreamMovieWorkspace, mMemory + WORKSPACE)) {
        // 25 by 41 is 1025, an odd count, so the cases also pin down the rounding: 3 * 1025 / 2 is
        // 1537, which is PIXELS + HALF.
        gStreamMovieWidthPixels = 25;
        gStreamMovieHeightRows = 41;
    }
    ~MovieBuffers() override {
        gStreamMovieRingBuffer = mRing;
        gStreamMovieWorkspace = mWorkspace;
        gStreamMovieBackgroundPlayback = 0;
        gStreamMovieReleasePauseOnStop = 1;
        gCdCmdQueue = {};
    }

    static constexpr s32 WORKSPACE = 0x30000, PIXELS = 25 * 41;
    // Only addresses into it are compared; nothing is read or written through them.
    u8 mMemory[0x40000];

private:
    u8 *mRing, *mWorkspace;
};

TEST_F(MovieBuffers, LieWhereTheAreaHasRoom) {
    constexpr s32 RING = 0x10000, HALF = PIXELS / 2;
    constexpr s32 KEPT[2] = {111, 222};
    const struct {
        u8 area;
        s32 expanded[2], outputs[2];
    } cases[] = {
        {5, {RING, WORKSPACE}, {WORKSPACE + PIXELS, WORKSPACE + PIXELS}},
        {7, {KEPT[0], KEPT[0]}, {KEPT[1], KEPT[1]}},
        {8, {RING, RING + 2 * PIXELS}, {WORKSPACE, WORKSPACE + 2 * PIXELS}},
        {10, {RING, WORKSPACE}, {WORKSPACE + 2 * PIXELS, WORKSPACE + 4 * PIXELS}},
        {11, {RING, WORKSPACE}, {WORKSPACE + PIXELS + HALF, WORKSPACE + 3 * PIXELS + HALF}},
        {14, {RING, RING + PIXELS + HALF}, {WORKSPACE, WORKSPACE + 2 * PIXELS}},
    };
    for (const auto& [area, expanded, outputs] : cases) {
        SCOPED_TRACE(area);
        for (s32 i = 0; i < 2; i++) {
            gMdecMovieExpandedBuffers[i] = mMemory + KEPT[0];
            gMdecMovieOutputBuffers[i] = mMemory + KEPT[1];
        }
        const GameLocationKey location = {.view = 1, .roomState = 1, .area = area, .stage = STAGE_MERIDANE};
        meridaneStageSetupMovieBuffers(&location);
        for (s32 i = 0; i < 2; i++) {
            EXPECT_EQ(gMdecMovieExpandedBuffers[i] - mMemory, expanded[i]);
            EXPECT_EQ(gMdecMovieOutputBuffers[i] - mMemory, outputs[i]);
        }
        EXPECT_EQ(gStreamMovieBufferLayoutEnd - mMemory, outputs[1] + 2 * PIXELS);
        EXPECT_EQ(gStreamMovieBackgroundPlayback, area == area::MeridaneFountain);
        // The setup sets this for the fountain but never clears it, so it is cleared before the
        // next case.
        gStreamMovieBackgroundPlayback = 0;
    }
}

} // namespace
