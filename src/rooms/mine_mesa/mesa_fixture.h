// The mine mesa for tests that play it: she gets out of the car there, with Darro.
#pragma once

#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"

#include <initializer_list>

constexpr GameLocationKey MESA = placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2});

class MesaTest : public PlayerTest {
protected:
    /// For the first time.
    void arrive() { arriveAfter({}); }

    /// Once the first chaser is dead. Nothing begins by itself any more.
    void arriveLater() {
        arriveAfter({GAME_FLAG_MINE_MESA_BATTLE_STARTED, GAME_FLAG_MINE_MESA_ARRIVAL_SEEN,
                     GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD});
        EXPECT_TRUE(holdUntil(0, mayWalk));
    }

private:
    void arriveAfter(std::initializer_list<s32> flags) {
        startProgramWithBothDiscs();
        newGame("4,9,7,1,4,1"); // in the elevator hall, where no scene begins by itself
        for (const s32 flag : flags) {
            gameFlagSetNibble(flag, 1);
        }
        TestCompanion::join();
        enter(MESA);
    }
};
