// The hall as it is played: the lift asks, and brings her back into the hall; a stinger walks at the other
// end.
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <cstdlib>

namespace {

constexpr s32 STINGER_STEP = 0x40030001;

class ElevatorHallPlayed : public PlayerTest {
protected:
    // Polls the live translation in the enemy's frame, so the stinger must be the sole enemy and
    // keep its task while this runs.
    void watchTheStinger() {
        ASSERT_EQ(enemies().size(), 1u);
        const s32* const stinger = modelObjectFrameOf(enemies()[0]->task)->coord.t;
        const s32 before = stinger[0];
        // The way is measured from where it first stood, to either side: from x 2000 it has to get
        // past 3000 or below 1000.
        EXPECT_TRUE(holdUntil(0, [&] { return std::abs(stinger[0] - before) > 1000; }));
        EXPECT_LT(std::abs(stinger[2]), 600) << "it keeps to the middle of the hall";
        EXPECT_TRUE(holdUntil(0, [] { return sndScriptHasActiveId(STINGER_STEP) != 0; }));
    }

    // The empty hold at the end gives the press time to act, since the test looks at capIsBusy
    // straight after.
    void callLift() {
        EXPECT_TRUE(goTo(9300, 1000));
        EXPECT_TRUE(goTo(10200, -493));
        EXPECT_TRUE(turnTo(FACING_EAST));
        press(PAD_CROSS);
        hold(0, 10);
    }
};

TEST_F(ElevatorHallPlayed, TheLiftAsksForTheFloor) {
    startProgramWithBothDiscs();
    newGame(
        placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4})); // by the walkway's door
    watchTheStinger();

    callLift();
    EXPECT_TRUE(capIsBusy()) << "it has no power";
    press(PAD_TRIANGLE);
    EXPECT_FALSE(gGameSession->uiOpen) << "she reads first";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));

    // The flag changes while she stands in the hall, so the second call must find the power
    // without her coming in anew.
    gameFlagSetNibble(GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1);
    callLift();
    EXPECT_TRUE(capIsBusy()) << "it asks for the floor";
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return !capIsBusy(); })); // the first floor is this one
    // She was placed with warp 4, so warp 3 tells that she has been brought in again although the
    // area stays the same.
    EXPECT_TRUE(holdUntil(0, [] { return gGameSession->location.warp == 3; }));
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_EQ(gGameSession->location.area, area::ShelterB1ElevatorHall);
    EXPECT_EQ(gGameSession->location.view, 8);
}

} // namespace
