/*
 * Plays a short fight twice and compares the logged states line by line: first with the pad
 * recorded, then from that trace alone. Each run has a child process, which writes its stderr to a
 * file for the parent to read. The recording has to come first, since it makes both the trace and
 * the frame count that the replay needs.
 */
#include "tour/player_fixture.h"

#include "main/pads/pad_fixture.h"
#include "platform/sdl3_common/pacing.h"

#include <fstream>
#include <unistd.h>

namespace {

constexpr GameLocationKey HALLWAY = placeIn(STAGE_MERIDANE, area::MeridaneHallway);
constexpr s32 TEN_SECONDS = 300; // frames of a room

class Fight : public PlayerTest {
public:
    /// Tells how many frames it has played.
    s32 record() {
        startProgram();
        newGame(HALLWAY);
        goTo(300, 0);
        const s32 start = framesPlayed;
        while (framesPlayed < start + TEN_SECONDS) {
            press(PAD_SQUARE);
            hold(PAD_R1, 12);
        }
        hold(0, 2); // where a trace ends, the program does
        // Leaves out the two idle frames, so that the replay stops before the trace runs out.
        return framesPlayed - 2;
    }
    /// The trace presses the buttons.
    void replay(s32 frames) {
        startProgram();
        // startProgram() has used up some of the frames already: of 900 recorded, with 200 played,
        // 700 are left.
        run(frames - framesPlayed);
    }

private:
    // Pure in googletest's Test, so without it _play() couldn't make a Fight by hand.
    void TestBody() override {}
};

/// In a process of its own, whose trace goes into the file.
[[noreturn]] void _play(const std::string& output, const PadSettings::Values& settings, s32 frames) {
    std::freopen(output.c_str(), "w", stderr);
    envSet("CY2_TRACE", "state");
    envSet("CY2_START_LOCATION", startLocation(HALLWAY).c_str());
    gPacing.raster_is_virtual = true;
    const PadSettings set(settings);
    if (frames) {
        Fight().replay(frames);
    } else {
        std::ofstream(output + ".frames") << Fight().record();
    }
    // _exit() neither flushes stdio nor runs the destructors of locals.
    std::fflush(stderr);
    _exit(0);
}

std::vector<std::string> _stateLines(const std::string& output) {
    std::vector<std::string> lines;
    std::ifstream file(output);
    for (std::string line; std::getline(file, line);) {
        if (line.starts_with("[state]")) {
            lines.push_back(line);
        }
    }
    return lines;
}

TEST(RecordedBattle, ComesOutTheSameWhenItIsReplayed) {
    // The fast style forks without running the test again; else the child would make a folder of
    // its own.
    GTEST_FLAG_SET(death_test_style, "fast");
    std::string folder = testing::TempDir() + "battle-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder.data()));
    const std::string trace = folder + "/trace", recorded = folder + "/recorded",
                      replayed = folder + "/replayed";
    EXPECT_EXIT(_play(recorded, {{"CY2_PAD_RECORD", trace}}, 0), testing::ExitedWithCode(0), "");
    s32 frames = 0;
    std::ifstream(recorded + ".frames") >> frames;
    ASSERT_GT(frames, TEN_SECONDS);
    EXPECT_EXIT(_play(replayed, {{"CY2_PAD_REPLAY", trace}}, frames), testing::ExitedWithCode(0), "");

    const std::vector<std::string> first = _stateLines(recorded), second = _stateLines(replayed);
    ASSERT_GE(second.size(), 20u);
    // The recording may be longer by its last frames, so the replay sets the count; at() throws if
    // the recording is shorter.
    for (size_t i = 0; i != second.size(); i++) {
        ASSERT_EQ(second[i], first.at(i));
    }
    // Two idle runs would match as well, so the random state must have moved on.
    EXPECT_EQ(second.back().find("rand=00000001"), std::string::npos) << "no shot was fired";
    std::filesystem::remove_all(folder);
}

} // namespace
