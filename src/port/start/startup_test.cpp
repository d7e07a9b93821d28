/*
 * Tests cyHostStartup() by its result, its messages and what it leaves in gState. start() rebuilds
 * gState for each run, so a remembered disc has to come from the config folder. The order of the
 * calls within a test therefore matters, as a later start can depend on what an earlier one saved.
 * The log is tested in child processes, because openLog() takes over the standard error stream and
 * doesn't give it back.
 */
#include "port/start/host_fixture.h"

#include <vector>

namespace {

using host::gState;

// The destructor also unsets CY2_HD_BACKGROUNDS, which only one of the tests sets, so that it
// can't leak into another.
class StartupTest : public HostTest {
protected:
    StartupTest() { setenv("CY2_CONFIG_DIR", path("config").c_str(), 1); }
    ~StartupTest() override {
        for (const char* name : {"CY2_CONFIG_DIR", "CY2_HD_BACKGROUNDS"}) {
            unsetenv(name);
        }
    }
    /// Starts as the next run of the program would.
    s32 start(std::vector<std::string> arguments) {
        // State holds atomics and can't be assigned, so it is destroyed and built again in place.
        // construct_at() clears the arrays and flags, and hdEnabled is 1 again.
        std::destroy_at(&gState);
        std::construct_at(&gState);
        gOverlay = {};
        arguments.insert(arguments.begin(), "kesra");
        std::vector<char*> argv;
        for (std::string& argument : arguments) {
            argv.push_back(argument.data());
        }
        testing::internal::CaptureStderr();
        const s32 result = cyHostStartup(static_cast<s32>(argv.size()), argv.data(), &discPath);
        // printed holds the messages of the latest run alone, so says() can't match those of an
        // earlier one.
        printed = testing::internal::GetCapturedStderr();
        return result;
    }
    bool says(const std::string& text) const { return printed.find(text) != std::string::npos; }

    const char* discPath = nullptr;
    std::string printed;
};

TEST_F(StartupTest, RemembersTheDisc) {
    makeDiscs();
    // The results are those of StartResult: -1 for a reported error, 0 for a normal end and 1 when
    // the game may start.
    EXPECT_EQ(start({}), -1);
    EXPECT_TRUE(says("error: Provide Disc 1 with --disc or CY2_DISC.\n")) << printed;
    EXPECT_EQ(start({path("discs/disc2.cue")}), -1);
    EXPECT_TRUE(says("error: Disc 1: This is USA Disc 2, but Disc 1 is needed here.\n")) << printed;

    EXPECT_EQ(start({path("discs/disc1.bin")}), 1) << printed;
    // Without an argument the disc must come from what the run before has saved. That run was
    // given a BIN image, yet the path remembered is a CUE sheet in the config folder.
    EXPECT_EQ(start({}), 1) << printed;
    EXPECT_EQ(discPath, path("config/disc1.cue"));
    EXPECT_EQ(start({"--validate-discs"}), -1);
    EXPECT_TRUE(says("error: Disc 2 validation failed: no image is configured\n")) << printed;
    // With both discs in order validation ends the program normally, hence 0 and not 1.
    EXPECT_EQ(start({"--validate-discs", "--disc2", path("discs/disc2.cue")}), 0) << printed;

    // The images go but the config folder stays, so the remembered path is still found and is the
    // one that the error names.
    std::filesystem::remove_all(path("discs"));
    EXPECT_EQ(start({}), -1);
    EXPECT_TRUE(says("error: Disc 1 (" + path("config/disc1.cue") + ") cannot be used: ")) << printed;
}

TEST_F(StartupTest, SettlesTheBackgroundPack) {
    const std::string here = std::filesystem::current_path();
    // An empty variable counts as unset, a relative path gets the current directory in front, a
    // drive letter is left alone, and either option beats the environment.
    const struct {
        const char* environment;
        std::vector<std::string> arguments;
        std::string path;
        s32 enabled;
    } rows[] = {
        {"", {}, "", 1},
        {"packs", {}, here + "/packs", 1},
        {"C:packs", {}, "C:packs", 1},
        {"/packs", {"--no-hd-backgrounds"}, "", 0},
        {"/packs", {"--hd-backgrounds", "/others"}, "/others", 1},
    };
    for (const auto& row : rows) {
        setenv("CY2_HD_BACKGROUNDS", row.environment, 1);
        // The path and the switch can be checked although the start fails, because
        // _settlePackPath() writes both before it looks for the pack and before the discs are
        // settled.
        EXPECT_EQ(start(row.arguments), -1); // for want of a disc
        EXPECT_EQ(gState.hdPackPath, row.path);
        EXPECT_EQ(gState.hdEnabled, row.enabled);
    }
    // A pack that isn't there is refused, and what was asked for in vain isn't remembered. The environment's may
    // be missing.
    makeDiscs();
    setenv("CY2_HD_BACKGROUNDS", path("missing").c_str(), 1);
    EXPECT_EQ(start({path("discs/disc1.cue")}), 1) << printed;
    EXPECT_TRUE(says("[hd] There is no background pack in \"" + path("missing") + "\"")) << printed;
    const std::vector<std::string> withDisc = {path("discs/disc1.cue"), "--hd-backgrounds"};
    EXPECT_EQ(start({withDisc[0], withDisc[1], path("missing")}), -1);
    EXPECT_TRUE(says("error: There is no background pack in \"" + path("missing") + "\".")) << printed;
    // An existing folder is enough for _mayBeginWithPack(), whatever it holds. The notice shows
    // that the picture detail is still below 2.
    EXPECT_EQ(start({withDisc[0], withDisc[1], path("discs")}), 1) << printed;
    EXPECT_TRUE(says("[hd] Background packs are shown from a picture detail of 2x on")) << printed;
    // No pack option is given this time, so the variable is read, and its line break is refused
    // before a disc is looked for.
    setenv("CY2_HD_BACKGROUNDS", "a\nb", 1);
    EXPECT_EQ(start({}), -1);
    EXPECT_TRUE(says("Invalid CY2_HD_BACKGROUNDS path.\n")) << printed;
}

/// Ends the test's child process: the log takes its error stream.
[[noreturn]] void _startWithLog(const std::string& log) {
    setenv("CY2_LOG", log.c_str(), 1);
    char program[] = "kesra";
    char* argv[] = {program, nullptr};
    const char* discPath;
    cyHostStartup(1, argv, &discPath);
    // The exit code carries logToFile out of the child: 1 when the log took the stream, 0 when it
    // didn't. The start's own result doesn't matter, as it has no disc and fails either way.
    _exit(gState.logToFile);
}

TEST_F(StartupTest, KeepsTheErrorStreamWhenTheLogCannotBeOpened) {
    // The log's folder doesn't exist, so fopen() fails and the error still reaches the stream that
    // the test reads.
    EXPECT_EXIT(_startWithLog(path("missing/log")), testing::ExitedWithCode(0), "error: Provide Disc 1");
    // The empty pattern demands that nothing reaches the old stream once the log is open.
    EXPECT_EXIT(_startWithLog(path("log")), testing::ExitedWithCode(1), "^$");
    const std::string log = read("log");
    EXPECT_TRUE(log.starts_with("Cindral Yrel II PC port 0.4.0 (37823a931f), started ")) << log;
    // The heading can name the config folder only because _settleConfigDir() ran before openLog().
    EXPECT_NE(log.find("\nPreferences: " + path("config") + "\nCommand line: kesra\n"), std::string::npos)
        << log;
    EXPECT_NE(log.find("error: Provide Disc 1"), std::string::npos) << log;
}

} // namespace
