// The mine mesa for tests that play it: she gets out of the car there, with Darro.
#pragma once

#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/places.h"

#include <initializer_list>

constexpr GameLocationKey MESA = {
    .view = 2, .roomState = 1, .area = area::MineMesa, .stage = STAGE_SHELTER, .warp = 1, .variant = 1};

class MesaTest : public PlayerTest {
protected:
    /// For the first time.
    void arrive() { arriveAfter({}); }

    /// Once the first chaser is dead. Nothing begins by itself any more.
    void arriveLater() {
        constexpr s32 BATTLE_BEGUN = 113, ARRIVAL_SEEN = 144, FIRST_CHASER_DEAD = 205;
        arriveAfter({BATTLE_BEGUN, ARRIVAL_SEEN, FIRST_CHASER_DEAD});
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
