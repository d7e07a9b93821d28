/*
 * Tests the whole program by its exit codes, its messages and its pictures. The first two tests
 * call host::run() in a child process, because cyHostShutdown() ends the process it runs in. The
 * last one drives a game process with button presses, compares its pictures with the title's and
 * then crashes it to read the report.
 */
#include "port/start/game_process_fixture.h"
#include "port/start/host_fixture.h"
#include "port/start/startup.h"

#include "discmake/shared_disc_fixture.h"
#include "port/assets/asset_layout.h"
#include "port/crash/crash.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <csignal>
#include <sstream>
#include <sys/wait.h>
#include <vector>

namespace {

using Environment = std::vector<std::pair<const char*, std::string>>;

// Points CY2_CONFIG_DIR at a folder of the test's own, which _settleConfigDir() takes instead of
// the player's preferences folder. It is unset again so that later tests in this process don't
// inherit it.
class ProgramTest : public HostTest {
protected:
    ProgramTest() { setenv("CY2_CONFIG_DIR", path("config").c_str(), 1); }
    ~ProgramTest() override { unsetenv("CY2_CONFIG_DIR"); }
};

/// Runs the whole program, in a test's child process.
[[noreturn]] void _run(std::vector<std::string> arguments, const Environment& environment) {
    // This runs in the child that EXPECT_EXIT() starts, so the variables of one row don't reach
    // the next.
    for (const auto& [name, value] : environment) {
        setenv(name, value.c_str(), 1);
    }
    arguments.insert(arguments.begin(), "kesra");
    std::vector<char*> argv;
    // The pointers are taken once the vector is complete, as inserting the program's name could
    // move the strings they point into.
    for (std::string& argument : arguments) {
        argv.push_back(argument.data());
    }
    cyHostShutdown(host::run(static_cast<s32>(argv.size()), argv.data()));
}

TEST_F(ProgramTest, EveryEndHasItsCodeAndItsMessage) {
    makeDiscs();
    DiscBuilder damaged;
    // These bytes make a layout file that is there but can't be loaded. _layoutIsKnown() accepts
    // it and cyAssetsLoad() then fails, which is what the last row expects.
    damaged.addRootFile(CY_LAYOUT_NAME, std::vector<u8>(64, 0xEE), OnDisc::FIRST);
    writeDiscs(damaged, "damaged");

    const std::string disc = path("discs/disc1.cue");
    // The rows stop at different depths: the first four end within cyHostStartup(), the last two
    // get past the mount and fail in _loadData().
    const struct {
        std::vector<std::string> arguments;
        Environment environment;
        s32 code;
        const char* message;
    } rows[] = {
        {{}, {}, 2, "error: Provide Disc 1 with --disc or CY2_DISC"},
        {{"--widescreen"}, {}, 2, "Missing, invalid or duplicate --widescreen"},
        {{path("discs/disc2.cue")}, {}, 2, "error: Disc 1: This is USA Disc 2"},
        {{"--validate-discs"}, {{"CY2_DISC", disc}, {"CY2_DISC2", path("discs/disc2.cue")}}, 0, "USA Disc 2"},
        {{disc}, {}, 2, "error: This build doesn't know yet where the game's data lies"},
        {{path("damaged/disc1.cue")}, {}, 2, "error: Cannot load the game tables from "},
    };
    for (const auto& row : rows) {
        // The message is a regular expression that may match anywhere in the child's standard
        // error stream.
        EXPECT_EXIT(_run(row.arguments, row.environment), testing::ExitedWithCode(row.code), row.message);
    }
}

[[noreturn]] void _playUntilQuit(const std::string& disc, const char* debugPort) {
    // SDL_PushEvent() needs the event subsystem, so it is started here, ahead of the program's own
    // start-up.
    SDL_Init(SDL_INIT_EVENTS);
    SDL_Event quit{.type = SDL_EVENT_QUIT};
    SDL_PushEvent(&quit); // the game finds it at its first vertical blank
    _run({disc}, {{"CY2_DEBUG_PORT", debugPort}});
}

TEST_F(ProgramTest, TheGameStartsAndEndsWithAQuit) {
    // 65536 is one past the highest port, so no server starts. The pattern joins both lines
    // directly and thus fails if anything is printed between them.
    EXPECT_EXIT(_playUntilQuit(ownDisc() + "/disc1.cue", "65536"), testing::ExitedWithCode(0),
                "\\[assets\\] [0-9]+ arrays loaded from the disc\n"
                "\\[debug\\] ignoring invalid CY2_DEBUG_PORT: 65536\n");
}

/// How much of a picture differs, in per cent.
size_t _changed(const std::vector<u8>& before, const std::vector<u8>& after) {
    size_t changed = 0;
    for (size_t i = 0; i < before.size() && i < after.size(); i++) {
        changed += before[i] != after[i];
    }
    // 50 differing bytes out of 200 give 25. The division rounds down, so 0 means less than one
    // per cent, and max() keeps an empty picture from dividing by zero.
    return 100 * changed / std::max<size_t>(before.size(), 1);
}

TEST_F(ProgramTest, TheTitleLeadsToTheOptionsAndIntoANewGame) {
    GameProcess game(ownDisc() + "/disc1.cue", path("config"));
    game.wait(600); // the intro
    const std::vector<u8> title = game.picture();
    for (const char* button : {"down", "down", "cross"}) {
        game.press(button);
    }
    EXPECT_GT(_changed(title, game.picture()), 20);
    // Circle leaves the options and the two ups undo the two downs, so the next cross picks the
    // entry that the menu began with.
    for (const char* button : {"circle", "up", "up"}) {
        game.press(button);
    }
    EXPECT_LT(_changed(title, game.picture()), 1) << "only the menu's arrow moves";
    game.press("cross");
    game.wait(300);
    EXPECT_GT(_changed(title, game.picture()), 50);

    // A crash report tells where the player was.
    EXPECT_EQ(WTERMSIG(game.end(SIGABRT)), SIGABRT);
    char report[CY_PATH_BYTES];
    // Collects the report from the config folder just as the next start would in
    // _readyCrashReports().
    ASSERT_TRUE(cyCrashTakePreviousReport(path("config").c_str(), report, sizeof report))
        << read("config/log");
    std::stringstream text;
    text << std::ifstream(report).rdbuf();
    // The newline at the end keeps "area: 20" from matching a longer number such as 205.
    EXPECT_NE(text.str().find("\n  stage: 1\n  area: 20\n"), std::string::npos) << text.str();
}

} // namespace
