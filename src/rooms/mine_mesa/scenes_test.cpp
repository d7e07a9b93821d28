// Who skips the companion's farewell stands where those stand who have seen it, with the same fight before
// her. The chasers leap in by chance, so this scene isn't among those whose whole room is compared.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/script.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"

namespace {

/// The frame of its skip; 0 when it is watched.
class Farewell : public MesaTest, public testing::WithParamInterface<s32> {};

} // namespace

TEST_P(Farewell, LeavesHerAloneWithTheChasers) {
    arriveLater();
    ASSERT_TRUE(TestCompanion::task());

    mine_mesa::playCompanionBattle();
    const auto isOver = [] { return !evsIsScriptRunning(); };
    if (GetParam()) {
        hold(0, GetParam());
        EXPECT_TRUE(holdUntil(PAD_START, isOver));
    } else {
        EXPECT_TRUE(pressUntil(PAD_CROSS, isOver));
    }
    EXPECT_EQ(gGameSession->evtSkipped, GetParam() != 0);

    EXPECT_FALSE(TestCompanion::task());
    EXPECT_FALSE(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE));
    EXPECT_EQ(gMcSaveData[0].state.companionType, 0);
    EXPECT_TRUE(mine_mesa::enemyWave());
    EXPECT_EQ(gSceneCombatState.signals.parts.battlePhase, SCENE_COMBAT_BATTLE_ENGAGED);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 8);
    EXPECT_NEAR(place()[0], 7670, 8);
    // Our own disc lets her back up to where one sees her face. Start knows the game's own place.
    EXPECT_NEAR(place()[2], GetParam() ? 2200 : 2650, 8);
    EXPECT_EQ(actor().rotation.vy, 785);
    EXPECT_EQ(actor().animationSlots[1].currentPose.indices.setIndex, PLAYER_ANIMATION_AIM_IDLE);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
    EXPECT_FALSE(gGameSession->hideHud);
}
// In its first fade, as she walks, as he talks.
INSTANTIATE_TEST_SUITE_P(WatchedOrSkipped, Farewell, testing::Values(0, 8, 40, 300));
