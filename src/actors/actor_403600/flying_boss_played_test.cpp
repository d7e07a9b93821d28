// The flying boss at the bottom of the shaft, as a player meets it.
#include "actors/actor_403600/flying_boss_fighter_fixture.h"
#include "main/tasks/session.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace actor_403600;

class FlyingBossPlayed : public FlyingBossFighter {
protected:
    static bool isInNextPlace() {
        return gGameSession->location.stage == STAGE_VERDANCE && isAt(area::VerdanceR31) &&
               gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    }
};

/// From the saved game, with what she has in it, and what lies in two boxes.
TEST_F(FlyingBossPlayed, IsBeatenFromItsFullHitPoints) {
    ASSERT_TRUE(continueGame("the pod bottom: the fight"));
    mayBeUnseen = true; // it throws her about
    hold(0, 10);
    ASSERT_EQ(enemyOf(placed())->hp, 6000);
    medicinesLeft = 5;
    const bool isWon = beatsFlyingBoss();
    EXPECT_TRUE(isWon) << gPlayerStatus.hp << " hit points and " << medicinesLeft << " medicines left, "
                       << enemyOf(placed())->hp << " of the boss's, frame " << framesPlayed;
    EXPECT_TRUE(goOnUntil(isInNextPlace));
}

TEST_F(FlyingBossPlayed, KillsHerWhoOnlyStandsThere) {
    ASSERT_TRUE(continueGame("the pod bottom: the fight"));
    mayBeUnseen = true; // it throws her about
    EXPECT_TRUE(holdUntil(
        0, [] { return gPlayerStatus.hp <= 0; }, 3000));
    hold(0, 120);
    EXPECT_TRUE(!placed() || enemyOf(placed())->hp == 6000);
}

} // namespace
