// Something has come into the saloon by night, and she finds it.
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

class SaloonAmbush : public PlayerTest {
protected:
    // Counts by what is drawn, not by what exists: an enemy whose model still has the hidden flag
    // is left out.
    static s64 seen() {
        return std::ranges::count_if(
            enemies(), [](const Enemy* enemy) { return !(enemy->task->extra.tmd->flags & TMD_HIDDEN); });
    }
};

TEST_F(SaloonAmbush, TwoComeOutOfTheHall) {
    startProgramWithBothDiscs();
    newGame();
    // Chapter and cutscene flag are set before she enters, since the room finds them as they stand
    // on her way in.
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT);
    gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN, 1);
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachSaloonGR, {.view = 3, .variant = 2}));
    // These two walks must succeed and still leave her without a battle.
    ASSERT_TRUE(goTo(-1700, -1200) && goTo(-1900, 3900));
    EXPECT_FALSE(sceneIsBattleActive());
    // The result of this walk isn't checked, because the fight may cut it short; the wait below
    // decides.
    goTo(500, 4600);
    EXPECT_TRUE(holdUntil(0, [] { return sceneIsBattleActive() && seen() == 2; }));
    EXPECT_TRUE(shootAll());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
}

} // namespace
