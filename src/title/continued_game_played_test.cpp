// "Continue" as it is played: from the title into a saved game.
#include "gameplay/hud/hud_draw.h"
#include "tour/player_fixture.h"

namespace {

class ContinuedGame : public PlayerTest {};

TEST_F(ContinuedGame, ShowsHerStateAtOnce) {
    constexpr s32 OF_NEW_GAME = 100;
    ASSERT_TRUE(continueGame("the parking: a soldier sells"));
    EXPECT_GT(gPlayerStatus.hp, OF_NEW_GAME);
    EXPECT_EQ(gHudDisplayedVitals.hp, gPlayerStatus.hp);
    EXPECT_EQ(gHudDisplayedVitals.mp, gPlayerStatus.mp);
}

} // namespace
