/*
 * Checks how the game catches up on missed blanks and which blank VSync() waits for.
 * showPictures() makes the blanks, and `order` records the calls: 'h' from the hook, 'c' from the
 * kernel's handler. The constructor polls once, so that earlier blanks count as seen.
 */
#include "kernel_fixture.h"
#include "platform/backend.h"
#include "vantic/pads.h"
#include "vantic/video.h"

#include <vector>

namespace {

std::vector<char> order;

class VBlankTest : public KernelTest {
protected:
    VBlankTest() {
        EXPECT_TRUE(InitPlatform());
        // Without a clock of its own each picture is a blank.
        Vantic_VideoSetVsyncMode(3);
        Vantic_PollInterrupts();
        order.clear();
    }
    ~VBlankTest() override {
        Vantic_SetVSyncCb(nullptr);
        // The buffer was a local of the test and is gone by now.
        pad_buffers[0] = nullptr;
    }

    static void showPictures(s32 count) {
        while (count-- > 0) {
            Vantic_VideoVSync(0);
        }
    }
};

TEST_F(VBlankTest, MissedBlanksAreMadeUpForThreeAtMost) {
    Vantic_SetVSyncCb([] { order.push_back('h'); });
    VSyncCallback([] { order.push_back('c'); });
    u8 frame[5] = {0xAA, 0xAA, 0xAA, 0xAA, 0xAA};
    pad_buffers[0] = frame;
    pad_buffer_lens[0] = 4;
    showPictures(10);
    // Three of the ten blanks are delivered and the rest dropped, so the second poll finds nothing
    // new.
    Vantic_PollInterrupts();
    Vantic_PollInterrupts();
    EXPECT_EQ(order, (std::vector<char>{'h', 'c', 'h', 'c', 'h', 'c'}));
    EXPECT_NE(frame[0], 0xAA);
    EXPECT_EQ(frame[4], 0xAA);
}

TEST_F(VBlankTest, AWaitForTwoBlanksKeepsItsBeat) {
    VSync(0);
    s32 start = VSync(-1);
    VSync(2);
    EXPECT_EQ(VSync(-1), start + 2);
    showPictures(1);
    VSync(2);
    EXPECT_EQ(VSync(-1), start + 4) << "the beat counts from the last target";
    // This leads to start + 9, past the due start + 6, so the target becomes the next blank.
    showPictures(5);
    VSync(2);
    EXPECT_EQ(VSync(-1), start + 10) << "a late caller waits for the next blank only";
    VSync(2);
    EXPECT_EQ(VSync(-1), start + 12) << "and begins a new beat there";
    VSync(1);
    EXPECT_EQ(VSync(-1), start + 12);
}

} // namespace
