/*
 * Drives the pad hook with settings from the environment and checks at which ticks it acts.
 * heldAt() calls the hook directly with made-up reports and turns the held ticks into spans, while
 * the warp and video memory tests run the game loop and look at the save data or the file written.
 * The settings live in a PadSettings object, which must exist before the first tick is counted, as
 * it restarts the tick count.
 */
#include "main/frame/loop_fixture.h"
#include "main/pads/pad.h"
#include "main/pads/pad_fixture.h"
#include "main/saves/savedata.h"
#include "vantic/pads.h"

#include <filesystem>

namespace {

class PadOverride : public LoopTest {
protected:
    /// The ticks at which port 0 has a button held, as "first-last" spans.
    static std::string heldAt(const PadSettings::Values& settings, PadButton button, s32 ticks) {
        const PadSettings set(settings);
        std::string spans;
        s32 first = -1, last = -1;
        const auto close = [&] {
            if (first >= 0) {
                spans += std::to_string(first) + '-' + std::to_string(last) + ' ';
            }
            first = -1;
        };
        while (cyPadTickCount < ticks) {
            const s32 tick = cyPadTickCount;
            // Made fresh in each pass, since the hook clears bits in it and they would stay
            // cleared.
            u8 report[] = {0, PAD_KIND_DIGITAL, 0xFF, 0xFF};
            Vantic_PadsOverride(0, report, sizeof report);
            Vantic_PadsOverride(1, report, sizeof report);
            // A set bit means released.
            if ((report[2] << 8 | report[3]) & button) {
                close();
            } else {
                first = first < 0 ? tick : first;
                last = tick;
            }
        }
        // Ends a span still open at the last tick, such as 190-198.
        close();
        return spans;
    }
};

// Port 0 has every other tick.
TEST_F(PadOverride, PressesAndHoldsAtItsTicks) {
    const PadSettings::Values press = {{"CY2_AUTOPRESS", "10"}};
    EXPECT_EQ(heldAt(press, PAD_START, 200), "10-28 130-148 ");
    EXPECT_EQ(heldAt(press, PAD_CROSS, 200), "70-88 190-198 ");
    EXPECT_EQ(heldAt({{"CY2_AUTOPRESS", "10"}, {"CY2_AUTOPRESS_UNTIL", "80"}}, PAD_CROSS, 200), "70-78 ");
    EXPECT_EQ(
        heldAt({{"CY2_PAD_HOLD", "0800"}, {"CY2_PAD_FROM", "20"}, {"CY2_PAD_UNTIL", "31"}}, PAD_R1, 200),
        "20-30 ");
    EXPECT_EQ(
        heldAt({{"CY2_PAD_HOLD", "0800"}, {"CY2_PAD_FROM", "100"}, {"CY2_PAD_UNTIL", "100"}}, PAD_R1, 200),
        "");
}

TEST_F(PadOverride, WarpsAreReadUpToTheFirstMalformedOne) {
    // The only place that exists without the disc's tables is the debug room.
    const PadSettings set(
        PadSettings::Values{{"CY2_WARP", "5:1,21,1,0,0,0;9:1,21,2,0,0,0;20:1,21,3,0,0;30:1,21,4,0,0,0"}});
    std::vector<s32> views;
    while (cyPadTickCount < 60) {
        run();
        const u8 view = gMcSaveData[0].state.location.view;
        if (views.empty() || views.back() != view) {
            views.push_back(view);
        }
    }
    // The entry for view 3 lacks its last field, so it and the one for view 4 never run.
    EXPECT_EQ(views, (std::vector{0, 1, 2}));
}

TEST_F(PadOverride, VideoMemoryIsWrittenAtItsTick) {
    const std::string path = std::filesystem::temp_directory_path() / ("vram-" + std::to_string(getpid()));
    const PadSettings set(PadSettings::Values{{"CY2_DUMP_VRAM", "7:" + path}});
    // Port 0 sees ticks 0 to 6 in this loop. Tick 7 belongs to port 1, so the file comes with the
    // report at 8, in the run after it.
    while (cyPadTickCount < 7) {
        EXPECT_FALSE(std::filesystem::exists(path));
        run();
    }
    run();
    EXPECT_EQ(std::filesystem::file_size(path), 1024u * 512 * 2);
    std::filesystem::remove(path);
}

} // namespace
