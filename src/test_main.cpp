// Runs all tests. None of them may open a window or wait for a click.
#include "port/restart/fresh_game_fixture.h"

#include <cstdlib>
#include <gtest/gtest.h>

int main(int argc, char** argv) {
    setenv("VANTIC_HEADLESS", "1", 1);
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1); // who ends the tests ends them, whatever runs
    testing::InitGoogleTest(&argc, argv);
    giveEachTestAFreshGame();
    return RUN_ALL_TESTS();
}
