// The desert's beginning as it is played: Kesra arrives, and calls the agency.
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

namespace {

class GasStationPlayed : public PlayerTest {};

TEST_F(GasStationPlayed, SheArrivesAndSavesAtTheTelephone) {
    startProgramWithBothDiscs();
    beginGame(placeIn(STAGE_SALTREACH, area::SaltreachGasStation, {.view = 2}));
    EXPECT_TRUE(pressUntil(PAD_START, mayWalk));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER), CHAPTER_DESERT);

    // Both legs share x 4378, so the second one runs along z alone, from -2500 to -800, where she
    // can turn to the telephone.
    EXPECT_TRUE(goTo(4378, -2500));
    EXPECT_TRUE(goTo(4378, -800));
    EXPECT_TRUE(turnTo(0));
    press(PAD_CROSS);
    // Walking again proves that the first look is over. Only the second press may open the menu
    // that the next wait looks for in uiOpen.
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "at first she only looks at it";
    press(PAD_CROSS);
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->uiOpen != 0; }));
    // Read while the menu is still open: warp 2 must be in the record before circle closes it.
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 2);
    EXPECT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
}

} // namespace
