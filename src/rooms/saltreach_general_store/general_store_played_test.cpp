// The store as it is played: up through the hatch, past what leaps at her, and out into the sun.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

namespace {

class GeneralStorePlayed : public PlayerTest {};

TEST_F(GeneralStorePlayed, SheIsAmbushedAndFindsTheWayOut) {
    const auto isFighting = [] { return sceneIsBattleActive() != 0; };
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachGeneralStore, {.view = 2, .warp = 2}));
    // A new game has the ambush still waiting, so the room hides them as she enters.
    for (const Enemy* const suckler : enemies()) {
        EXPECT_TRUE(suckler->task->extra.tmd->flags & TMD_HIDDEN);
    }
    EXPECT_TRUE(goTo(4600, 4700));
    // The walk has set off the noise, which moves the state to 1 but starts no fight.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_AMBUSH_STATE), 1);
    EXPECT_FALSE(isFighting());
    // Whether she arrives isn't checked, since the ambush scene may take her over on the way.
    goTo(2900, 4900);
    EXPECT_TRUE(holdUntil(0, isFighting));
    // The battle is engaged while the scene still runs, so shooting has to wait until the event is
    // over.
    EXPECT_TRUE(holdUntil(0, [] { return !gGameSession->eventState; }));
    EXPECT_EQ(enemies().size(), 3u);
    EXPECT_TRUE(shootAll());
    hold(0, 150);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what they brought";

    EXPECT_TRUE(goTo(3000, 4700));
    EXPECT_TRUE(goTo(5950, 5350)) << "she could climb down again";
    EXPECT_TRUE(goTo(3000, 4700));
    EXPECT_TRUE(goTo(2000, 4300));
    EXPECT_TRUE(goTo(2000, 2900));
    EXPECT_TRUE(goTo(5600, 2900));
    EXPECT_TRUE(goTo(5600, 500));
    // The door is tried facing it; the first press unlocks it, and those that follow read the
    // caption and take her out.
    EXPECT_TRUE(turnTo(FACING_SOUTH));
    press(PAD_CROSS);
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isIn(area::SaltreachGasStation); }));
}

} // namespace
