#include "discmake/games/continued_game_fixture.h"

#include "discmake/games/saved_games.h"
#include "discmake/shared_disc_fixture.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// Gives the disc. A child makes the game, since this process may use the engine for something else.
std::string _insertCard(const std::string& name, const std::string& folder) {
    const std::string discs = ownDisc();
    const pid_t child = fork();
    if (child == 0) {
        _exit(savedGameInsert(discs, name, folder + "/cards") ? 0 : 1);
    }
    s32 status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0) << "the saved game can't be written: " << name;
    return discs + "/disc1.cue";
}

} // namespace

ContinuedGame::ContinuedGame(const std::string& name, const std::string& folder)
    : GameProcess(_insertCard(name, folder), folder) {
    wait(400);
    press("start"); // skips the intro
    press("down");
    press("cross");
    wait(100); // the card is read
    press("cross");
    wait(60);
}
