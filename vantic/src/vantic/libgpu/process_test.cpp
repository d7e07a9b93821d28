/*
 * Checks what the queue's commands do, by writing raw GP0 words, running them and comparing the
 * recorded operations. Display commands are tested apart, since they act without the queue being
 * run. The last test follows the optional copy of video memory, which must know which pixels can
 * still be relied on after fills, moves, loads and drawing. Draw mode, drawing area and handlers
 * outlive a single run, and several tests build on that from one run to the next.
 */
#include "vantic/host_memory.h"
#include "vantic/libgpu.h"
#include "vantic/libgpu/recorded_drawing_fixture.h"

#include <gtest/gtest.h>

namespace {

using Operations = std::vector<std::string>;

class GpuCommandTest : public testing::Test {
protected:
    // Only one test turns the copy on; switching it off here keeps it from reaching the others.
    ~GpuCommandTest() override { Vantic_GpuSetVramCopy(0); }

    // Puts each word into an entry of its own, without any record around it, so a command can also
    // be cut short.
    static Operations run(std::initializer_list<u32> words) {
        for (u32 word : words) {
            Vantic_GpuWriteGP0(word);
        }
        Vantic_GpuExeque();
        return RecordedDrawing::take();
    }

    /// "1234" for a known pixel, "?" for one that drawing may have changed.
    static std::string copied(s32 x, s32 y) {
        const u8* known;
        const u16* pixels = Vantic_GpuGetVramCopy(&known);
        char text[8];
        std::snprintf(text, sizeof text, "%04X", pixels[y * VRAM_WIDTH + x]);
        // A pixel that is not known must not be compared by value, whatever the copy still holds
        // for it.
        return known[y * VRAM_WIDTH + x] ? text : "?";
    }

    RecordedDrawing drawing_;
};

TEST_F(GpuCommandTest, CommandsReachTheirOperation) {
    const struct {
        std::initializer_list<u32> words;
        Operations expected;
    } cases[] = {
        {{}, {}},
        {{0x00000000, 0x01000000, 0xA0000000, 0xC0000000}, {}},
        {{0x02030201, 0x00050004, 0x00070006}, {"clear 4,5 6x7 010203"}},
        {{0x80000000, 0x00020001, 0x0004FFFF, 0x00060005}, {"move 1,2 5x6 to -1,4"}},
        {{0xE1000FFF}, {"page 7FF"}},
        {{0xE2000000 | 4 << 15 | 3 << 10 | 2 << 5 | 1}, {"window 1,2 3,4"}},
        {{0xE3000000 | 511 << 10 | 1023, 0xE4000000 | 2 << 10 | 1}, {"from 1023,511", "to 1,2"}},
        {{0xE5000000 | 0x7FE << 11 | 0x3FF}, {"offset 1023,-2"}},
        {{0xE6000001, 0xE6000002}, {"mask 1,0", "mask 0,1"}},
        // Cut short
        {{0xE6000000, 0x02000000, 0x00050004}, {"mask 0,0"}},
        {{0x80000000, 0, 0}, {}},
        {{0x20000000, 0}, {"draw 20, cut short"}},
    };
    // In the move row 0x0004FFFF is the target (-1, 4), as halves are signed. In the rows cut
    // short, commands before the broken one still run, and nothing is made of its operands.
    for (const auto& row : cases) {
        EXPECT_EQ(run(row.words), row.expected);
    }
}

TEST_F(GpuCommandTest, OnlyAFilledQueueIsFlushed) {
    Vantic_GpuExeque();
    // Read through operations(), as the lists from take() show no flush.
    EXPECT_EQ(drawing_.operations(), Operations{});
    Vantic_GpuWriteGP0(0);
    Vantic_GpuExeque();
    EXPECT_EQ(drawing_.operations(), Operations{"flush"});
}

TEST_F(GpuCommandTest, ATexturedPolygonLeavesItsPageInForce) {
    run({0xE100060F});
    // 0xFF45 holds page 0x145 in its low 9 bits; with 0x600 kept from the first run that makes
    // 745.
    EXPECT_EQ(run({0x24000000, 0, 0, 0, 0xFF450000, 0, 0}), (Operations{"page 745", "draw 24"}));
    EXPECT_EQ(run({0x3C000000, 0, 0, 0, 0, 0x00030000, 0, 0, 0, 0, 0, 0}),
              (Operations{"page 603", "draw 3C"}));
    // A sprite has no page of its own, so no page operation may appear.
    EXPECT_EQ(run({0x64000000, 0, 0, 0x00050005}), Operations{"draw 64"});
}

TEST_F(GpuCommandTest, HandlersTakeTheCommandsOfTheirOwn) {
    // Static, so that the lambda can use them without a capture.
    static s32 taken, seen;
    seen = 0;
    const auto handler = [](const u64* words, s32 remaining, void* userData) {
        seen += static_cast<s32>(words[0] & 0xFF) * 10 + remaining;
        EXPECT_EQ(userData, &taken);
        return taken;
    };
    EXPECT_EQ(Vantic_GpuRegisterCommandHandler(256, handler, &taken), -1);
    ASSERT_EQ(Vantic_GpuRegisterCommandHandler(0xF8, handler, &taken), 0);
    taken = 2;
    // The handler takes two of three entries and so swallows the first mask command.
    EXPECT_EQ(run({0xF8000005, 0xE6000000, 0xE6000001}), Operations{"mask 1,0"});
    // 5 from the low byte times 10, plus 3 entries remaining.
    EXPECT_EQ(seen, 53);
    // Both lengths lie outside 1 to 3, so one word is skipped and both mask commands are run.
    for (s32 wrong : {0, 4}) {
        taken = wrong;
        EXPECT_EQ(run({0xF8000000, 0xE6000000, 0xE6000001}), (Operations{"mask 0,0", "mask 1,0"})) << wrong;
    }
    Vantic_GpuRegisterCommandHandler(0xF8, nullptr, nullptr);
    EXPECT_EQ(run({0xF8000000, 0xE6000000}), Operations{"mask 0,0"});
}

TEST_F(GpuCommandTest, DisplayCommandsActAtOnce) {
    // The last word has a code that no case handles and must add no operation.
    for (u32 word : {0x00000000, 0x03000001, 0x05000000 | 272 << 10 | 8, 0x06000000 | 3168 << 12 | 608,
                     0x07000000 | 256 << 10 | 16, 0x08000080, 0x10000000}) {
        Vantic_GpuDisplayCommand(word);
    }
    EXPECT_EQ(drawing_.take(), (Operations{"reset", "display 0", "display area 8,272", "columns 608-3168",
                                           "lines 16-256", "display mode 80"}));
    EXPECT_EQ(gHostGpuStatus >> 31, 1u);
    // The status word is global, so the display is left switched on.
    Vantic_GpuDisplayCommand(0x03000000);
    EXPECT_EQ(gHostGpuStatus >> 31, 0u);
}

TEST_F(GpuCommandTest, TheCopyKnowsWhatWasNotDrawnOver) {
    ASSERT_EQ(Vantic_GpuSetVramCopy(1), 0);
    EXPECT_EQ(copied(0, 0), "?");
    // Only columns 0 and 1 of the fill lie inside the memory. Full red becomes 001F, five bits at
    // the low end.
    run({0x020000FF, 0x0000FFFE, 0x00020004}); // 4x2 at (-2, 0)
    EXPECT_EQ(copied(1, 1), "001F");
    EXPECT_EQ(copied(2, 1), "?");

    const u16 pixels[] = {1, 2, 3, 4};
    const RECT rect = {0, 0, 1, 4};
    LoadImage(&rect, pixels);
    // The rows are copied from the top down: row 1 receives the 1 of row 0 and passes it on to
    // rows 2 and 3.
    run({0x80000000, 0x00000000, 0x00010000, 0x00030001}); // one line down: the first line spreads
    EXPECT_EQ(copied(0, 0) + copied(0, 1) + copied(0, 2) + copied(0, 3), "0001000100010001");

    // The area is row 1 alone, columns 0 to 5. That whole area becomes unknown, whatever the
    // rectangle covers, and the rows around it stay known.
    run({0xE3000000 | 1 << 10, 0xE4000000 | 1 << 10 | 5, 0x60000000, 0, 0x00010001});
    EXPECT_EQ(copied(0, 0), "0001");
    EXPECT_EQ(copied(0, 1), "?");
    EXPECT_EQ(copied(0, 2), "0001");
    LoadImage(&rect, pixels);
    EXPECT_EQ(copied(0, 1), "0002");
    // The area has not been set again, yet this drawing must mark it anew after the load.
    run({0x60000000, 0, 0x00010001});
    EXPECT_EQ(copied(0, 1), "?") << "drawing over a loaded picture";
}

} // namespace
