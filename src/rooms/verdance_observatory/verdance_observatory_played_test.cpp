// The observatory as it is played: up with Darro, past his breakdown, into the light and out to the south.
#include "gameplay/heroine/companion_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class ObservatoryPlayed : public Guide, public testing::WithParamInterface<bool> {
protected:
    // The parameter goes into the base's skips before a test body runs, so each scenario is played
    // twice, once with false and once with true.
    ObservatoryPlayed() { skips = GetParam(); }
};

TEST_P(ObservatoryPlayed, SheLeavesDarroAndFindsTheLight) {
    ASSERT_TRUE(continueGame("the observatory"));
    ASSERT_TRUE(TestCompanion::task());
    ASSERT_TRUE(useAction(1));
    hold(0, 10);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(objectiveNow(), OBJECTIVE_OBSERVATORY_REACHED_WITH_DARRO);
    // Anything from 9650 to 9850 passes, so he need not stop on an exact spot.
    EXPECT_NEAR(TestCompanion::place().vx, 9750, 100);

    ASSERT_TRUE(useAction(3));
    EXPECT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_OBSERVATORY_DARRO_TALK_COUNT), 1);

    ASSERT_TRUE(useAction(2));
    hold(0, 10);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gGameSession->location.roomState, 2);

    // The passage itself takes him off the schedule and saves a new variant for this room, so only
    // coming back can show that he is gone. The room state of 2 has to outlast the round trip as
    // well.
    ASSERT_TRUE(goThroughDoor(area::VerdanceSouthPromenade));
    // Set by hand while she is outside, in place of the fight in the plant, so it already holds
    // when the room is entered again.
    gameFlagSetNibble(GAME_FLAG_POWER_PLANT_1_CLEARED, 1);
    ASSERT_TRUE(goThroughDoor(area::VerdanceObservatory));
    EXPECT_EQ(gGameSession->location.roomState, 2);
    EXPECT_FALSE(TestCompanion::task()) << "he has gone on by himself";
    ASSERT_TRUE(useAction(4));
    hold(0, 10);
    EXPECT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_OBSERVATORY_ROOM_SCENE_SEEN), 1);
}

TEST_P(ObservatoryPlayed, TheLiftTakesHerToTheControlRoomOnce) {
    ASSERT_TRUE(continueGame("the observatory: the last lift"));
    ASSERT_TRUE(useAction(10));
    // The stage is compared along with the area, since the lift leads out of Verdance.
    const auto isThere = [] {
        return gGameSession->location.stage == STAGE_SHELTER && isAt(area::ShelterB1ControlRoom);
    };
    EXPECT_TRUE(holdUntil(0, isThere));
    EXPECT_EQ(gGameSession->location.warp, 3);
}
INSTANTIATE_TEST_SUITE_P(WatchedAndSkipped, ObservatoryPlayed, testing::Bool());

} // namespace
