// The toilet as it is played: by day a woman in the stall, by night what hangs from the ceiling.
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

namespace {

class ToiletPlayed : public PlayerTest {
protected:
};

TEST_F(ToiletPlayed, SheMeetsWhoSobsThereAndWhoHangsThere) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachToilet, {.view = 2}));
    goTo(-1660, 300); // a scene begins on her way
    EXPECT_TRUE(holdUntil(0, isInBattle, 900));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TOILET_AMBUSH_SEEN), 1);
    EXPECT_TRUE(shootAll());
    hold(0, 150);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
    goTo(-300, 0);
    EXPECT_TRUE(goTo(-1650, 0));
    EXPECT_TRUE(goTo(-1650, -1200)) << "the stall stands open";
    EXPECT_TRUE(goTo(-1650, 0));
    EXPECT_TRUE(goTo(0, 0));

    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachToilet, {.view = 2}));
    EXPECT_EQ(enemies().size(), 6u);
    EXPECT_TRUE(goTo(-1660, 0));
    EXPECT_FALSE(sceneIsBattleActive());
    goTo(-300, 0);
    goTo(-300, 900);
    EXPECT_TRUE(holdUntil(0, isInBattle)) << "she stands among them";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_TOILET_EVENT_SEEN), 1);
}

} // namespace
