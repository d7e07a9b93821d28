/*
 * Tests the trace functions at three levels. Temporary files and plain strings check the line
 * format and the control commands. Whole game runs are recorded and replayed, and compared frame
 * by frame through the random state and a hash of the video memory. Exit tests run padTraceStep in
 * a child process, as faults, the end of a trace and "quit" all end the program. The runs share a
 * fixture that gives them a temporary folder and a virtual raster.
 */
#include "main/pads/padtrace.h"

#include "dbgserver/dbgserver.h"
#include "main/frame/loop_fixture.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/pads/pad.h"
#include "main/pads/pad_fixture.h"
#include "platform/sdl3_common/pacing.h"
#include "vantic/debug_server.h"
#include "vantic/pads.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string_view>
#include <unistd.h>

namespace {

using File = std::unique_ptr<FILE, decltype(&std::fclose)>;

File _fileWith(const std::string& text) {
    // The file has no name and vanishes when the pointer closes it.
    File file(std::tmpfile(), std::fclose);
    std::fputs(text.c_str(), file.get());
    // Back to the start, so that the function under test reads the text just written.
    std::rewind(file.get());
    return file;
}

TEST(PadTrace, ReadsBackOnlyWhatItWrites) {
    const u8 report[] = {0x00, 0x41, 0xAF, 0x7E};
    const File file = _fileWith("");
    ASSERT_TRUE(cyPadTraceHeader(file.get(), 1));
    ASSERT_TRUE(cyPadTraceWrite(file.get(), 0, report, sizeof report));
    // 0 and 257 lie just outside the valid lengths. The comparison of the text below also shows
    // that they left nothing in the file.
    EXPECT_FALSE(cyPadTraceWrite(file.get(), 1, report, 0));
    EXPECT_FALSE(cyPadTraceWrite(file.get(), 1, report, 257));
    // A stream open for both needs repositioning between writing and reading.
    std::rewind(file.get());
    // Zeroed and longer than the expected text, so what is read ends in a zero.
    char text[64] = {};
    std::fread(text, 1, sizeof text, file.get());
    EXPECT_STREQ(text, "CY2PAD 1\n0 0041af7e\n");

    EXPECT_TRUE(cyPadTraceHeader(_fileWith("CY2PAD 1\n").get(), 0));
    for (const char* header : {"CY2PAD 1", "CY2PAD 12\n", "CY2PAD 2\n", ""}) {
        EXPECT_FALSE(cyPadTraceHeader(_fileWith(header).get(), 0)) << header;
    }

    // All are read as frame 8 with 4 bytes. The bad ones have, in order: another frame's number, a
    // digit too many, a digit too few, no line feed, a second blank, a blank in front, a character
    // that is no digit, and a sign.
    const struct {
        const char* line;
        s32 result;
    } lines[] = {
        {"8 0041AF7e\n", 1},  {"", 0},
        {"7 0041af7e\n", -1}, {"8 0041af7e0\n", -1},
        {"8 0041af7\n", -1},  {"8 0041af7e", -1},
        {"8  041af7e\n", -1}, {" 8 0041af7e\n", -1},
        {"8 0041ag7e\n", -1}, {"-8 0041af7e\n", -1},
    };
    for (const auto& [line, result] : lines) {
        u8 read[sizeof report] = {};
        EXPECT_EQ(cyPadTraceRead(_fileWith(line).get(), 8, read, sizeof read), result) << line;
        // The buffer starts as zeros, so it must match the report on success and must not after a
        // failure.
        EXPECT_EQ(std::equal(report, std::end(report), read), result == 1) << line;
    }
}

TEST(PadTrace, ControlTakesTwoCommands) {
    // Rows that leave out the last two members get 0 there. As the loop's variables start at 0 as
    // well, the comparison also shows that "quit" and refused lines leave the outputs alone.
    const struct {
        const char* line;
        s32 result;
        u32 frames;
        u16 buttons;
    } lines[] = {
        {"advance 3 0x0800\n", 1, 3, 0x800},
        {"advance 4294967295 \t010 \n", 1, 4294967295, 8},
        {"advance 1 65535", 1, 1, 65535},
        {"quit \n", 0},
        {"quitter", -1},
        {"advance 0 1", -1},
        {"advance 4294967296 1", -1},
        {"advance -1 1", -1},
        {"advance 1 0x10000", -1},
        {"advance 1 -1", -1},
        {"advance 1 1 1", -1},
        {"advance 1", -1},
        {"Advance 1 1", -1},
        {nullptr, -1},
    };
    for (const auto& [line, result, frames, buttons] : lines) {
        s32 readFrames = 0;
        u16 readButtons = 0;
        EXPECT_EQ(cyPadControlParse(line, &readFrames, &readButtons), result) << (line ? line : "null");
        EXPECT_EQ(static_cast<u32>(readFrames), frames);
        EXPECT_EQ(readButtons, buttons);
    }
}

/// One frame of a run.
struct Shot {
    // The generator's state after the frame. It depends on how many numbers were drawn so far, so
    // a press at another time shows up here.
    u32 random;
    // A hash of the whole video memory, not of the visible part alone.
    size_t picture;
    bool operator==(const Shot&) const = default;
};

class PadReplay : public LoopTest {
protected:
    PadReplay() {
        // mkdtemp writes the folder's real name over the X characters, so it needs a string that
        // can be changed.
        std::string pattern = std::filesystem::temp_directory_path() / "pad-test-XXXXXX";
        mFolder = mkdtemp(pattern.data());
        gPacing.raster_is_virtual = true;
    }
    ~PadReplay() override {
        // The flag is global and would otherwise carry over into other tests.
        gPacing.raster_is_virtual = false;
        std::filesystem::remove_all(mFolder);
    }

    std::string path(const char* name) const { return mFolder + '/' + name; }
    std::string write(const char* name, const std::string& text) const {
        // The temporary stream closes at the end of this statement, so the file is complete before
        // its path is handed out.
        std::ofstream(path(name)) << text;
        return path(name);
    }
    std::string read(const char* name) const {
        std::ifstream file(path(name));
        return std::string(std::istreambuf_iterator<char>(file), {});
    }

    /// Starts the game anew with a tile that the pad moves and that chance colours.
    std::vector<Shot> play(const PadSettings::Values& settings, s32 frames) {
        // Has to live until the last frame has run, hence a named object and not a temporary.
        const PadSettings set(settings);
        gameMainStart();
        taskResetDefaultList();
        SetDispMask(1);
        // The same seed for each run: what then differs between two runs comes from the input.
        gRandomLcgState = 1;
        spawn(_tileTask);
        std::vector<Shot> shots;
        while (frames-- > 0) {
            run();
            shots.push_back({gRandomLcgState, _hashPicture()});
        }
        return shots;
    }

private:
    // Turns input into something that can be compared. While Cross counts as pressed, a number is
    // drawn in each frame, which changes both the colour and the generator's state; Right moves
    // the tile.
    static void _tileTask(Task* task) {
        if (padCheckButtons(0, 0, PAD_CROSS)) {
            task->spawnArg1 = randomNext();
        }
        task->spawnArg2 = task->spawnArg2.value + padCheckButtons(0, 0, PAD_RIGHT);
        TILE* tile = allocPrim<TILE>();
        SetTile(tile);
        tile->r0 = static_cast<u8>(task->spawnArg1.value);
        tile->x0 = static_cast<s16>(task->spawnArg2.value - 100);
        tile->y0 = 0;
        tile->w = tile->h = 20;
        addPrim(otEntry(5), tile);
    }

    static size_t _hashPicture() {
        // Static, as an array of the whole video memory is too large for the stack.
        static u16 vram[VRAM_HEIGHT * VRAM_WIDTH];
        constexpr RECT ALL = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};
        StoreImage(&ALL, vram);
        // Waits for the transfer to finish; the hash would otherwise see a half-filled array.
        DrawSync(0);
        return std::hash<std::string_view>()({reinterpret_cast<const char*>(vram), sizeof vram});
    }

    std::string mFolder;
};

TEST_F(PadReplay, ARecordedRunComesOutTheSameInEveryFrame) {
    constexpr s32 FRAMES = 120;
    // One frame more than is replayed, because a replay that reaches the end of its trace ends the
    // program, and the test with it.
    const std::vector<Shot> recorded = play({{"CY2_PAD_RECORD", path("first")},
                                             {"CY2_AUTOPRESS", "10"},
                                             {"CY2_PAD_HOLD", "0020"}, // Right
                                             {"CY2_PAD_FROM", "50"},
                                             {"CY2_PAD_UNTIL", "120"}},
                                            FRAMES + 1);
    // Recording during the replay shows that the reports taken from the trace are also the ones
    // written out.
    std::vector<Shot> replayed =
        play({{"CY2_PAD_REPLAY", path("first")}, {"CY2_PAD_RECORD", path("copy")}}, FRAMES);
    EXPECT_TRUE(std::equal(replayed.begin(), replayed.end(), recorded.begin()));
    const std::string copy = read("copy");
    // The copy is a frame shorter, so it is compared with the beginning of the first trace.
    EXPECT_EQ(copy, read("first").substr(0, copy.size()));

    // Without the trace the run is another one.
    const std::vector<Shot> idle = play({}, FRAMES);
    // Guards against a test that passes for nothing: were the input without effect, the runs would
    // be equal anyway.
    EXPECT_NE(idle.back().random, replayed.back().random);
    EXPECT_NE(idle.back().picture, replayed.back().picture);
}

TEST_F(PadReplay, WhatTheDebugServerPressesIsRecorded) {
    constexpr s32 FRAMES = 30;
    ASSERT_GT(Vantic_DebugServer(0), 0);
    ASSERT_EQ(dbgserver::QueueInput(0, PAD_CROSS, 20), 1);
    const std::vector<Shot> recorded = play({{"CY2_PAD_RECORD", path("pressed")}}, FRAMES + 1);
    // Stopped before the replay, so that the presses can come from the trace alone.
    Vantic_DebugServerStop();
    const std::vector<Shot> replayed = play({{"CY2_PAD_REPLAY", path("pressed")}}, FRAMES);
    EXPECT_TRUE(std::equal(replayed.begin(), replayed.end(), recorded.begin()));
    EXPECT_NE(replayed.back().random, play({}, FRAMES).back().random);
}

TEST_F(PadReplay, EveryFaultEndsTheProgram) {
    const std::string good = write("good", "CY2PAD 1\n0 0041ffff\n");
    const std::string bad = write("bad", "CY2PAD 1\n0 0041ffff\n2 0041ffff\n");
    const std::string damaged = write("damaged", "CY2PAD 1 \n");
    // Another path to the same file: comparing the names isn't enough to notice it.
    std::filesystem::create_hard_link(good, path("alias"));
    // The messages are regular expressions, searched for in the standard error output. The good
    // trace holds frame 0 alone, so the second step meets its end at frame 1; the bad one goes on
    // with frame 2 where 1 is due.
    const struct {
        PadSettings::Values settings;
        s32 status;
        const char* message;
    } cases[] = {
        {{{"CY2_PAD_REPLAY", good}}, 0, "replay complete at frame 1"},
        {{{"CY2_PAD_REPLAY", bad}}, 1, "replay invalid at frame 1"},
        {{{"CY2_PAD_REPLAY", damaged}}, 1, "cannot read replay: .*damaged"},
        {{{"CY2_PAD_REPLAY", good}, {"CY2_PAD_RECORD", path("alias")}}, 1, "paths must differ"},
        {{{"CY2_PAD_RECORD", path("no/where")}}, 1, "cannot write recording: .*no/where"},
        {{{"CY2_PAD_CONTROL", "1"}}, 1, "control requires CY2_PAD_REPLAY and VANTIC_HEADLESS=1"},
    };
    for (const auto& [settings, status, message] : cases) {
        const auto runTwoFrames = [&settings] {
            const PadSettings set(settings);
            u8 report[4] = {};
            padTraceStep(report, sizeof report);
            padTraceStep(report, sizeof report);
        };
        EXPECT_EXIT(runTwoFrames(), testing::ExitedWithCode(status), message);
    }
    // 9 bytes of header and 11 of the one report, "0 0041ffff" with its line feed.
    EXPECT_EQ(read("good").size(), 20u) << "a recording must not empty the trace that is replayed";
}

TEST_F(PadReplay, ADriverTakesOverWhereTheTraceEnds) {
    const std::string trace = write("trace", "CY2PAD 1\n0 0041ffff\n");
    const std::string commands = write("commands", "advance 2 0x0800\nadvance 1 0\nquit\n");
    const auto drive = [&] {
        // Happens in the child process, so the standard input of the test program itself stays as
        // it is.
        ASSERT_TRUE(std::freopen(commands.c_str(), "r", stdin));
        const PadSettings set(
            {{"CY2_PAD_REPLAY", trace}, {"CY2_PAD_CONTROL", "1"}, {"CY2_PAD_RECORD", path("driven")}});
        // Has no end of its own; the "quit" command ends the process.
        for (;;) {
            u8 report[4] = {};
            padTraceStep(report, sizeof report);
        }
    };
    // Frame 0 comes from the trace, 1 and 2 from the first command, 3 from the second. The step
    // for frame 4 asks again and gets "quit", so nothing is recorded for it.
    EXPECT_EXIT(drive(), testing::ExitedWithCode(0), "control waiting at frame 4\n.*control complete");
    // The child's recording can be read here because its lines were flushed as they were written.
    // Buttons 0x0800 appear inverted as "fff7".
    EXPECT_EQ(read("driven"), "CY2PAD 1\n0 0041ffff\n1 0041fff7\n2 0041fff7\n3 0041ffff\n");
}

} // namespace
