// Yrel's access tunnel as it is played: from where one sees a machine, one can hit it.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/tour/player_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "shared/actor/creature.h"

namespace {

class YrelsAccessTunnel : public PlayerTest {
protected:
    /// Each press aims at another one.
    bool breaks(s32 flag, const VECTOR3& at) {
        const auto isBroken = [flag] { return gameFlagGetNibble(flag) != 0; };
        for (s32 tries = 0; tries != 60 && !isBroken(); tries++) {
            const WorldTargetNode* const target = actor().targetNode;
            const bool isAimedAt = target && distanceTo(rootOf(enemyOfTargetNode(target)->task), at) < 500;
            hold(isAimedAt ? PAD_R1 : PAD_SQUARE, isAimedAt ? 12 : 2);
            hold(0, 4);
        }
        hold(0, 30);
        press(PAD_CIRCLE); // she lowers her weapon
        return isBroken();
    }
};

TEST_F(YrelsAccessTunnel, HerMachinesCostEnergyUntilTheyBreak) {
    ASSERT_TRUE(continueGame("Yrel's access tunnel"));
    const s16 mp = gPlayerStatus.mp;
    ASSERT_TRUE(goTo(-3000, 1040));
    EXPECT_TRUE(breaks(GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN, {-4550, -1100, 1030}));
    EXPECT_LT(gPlayerStatus.mp, mp);
    ASSERT_TRUE(goTo(-1250, 1040));
    ASSERT_TRUE(goTo(-1250, 5600));
    EXPECT_TRUE(breaks(GAME_FLAG_YREL_ACCESS_TUNNEL_PART_1_DOWN, {-1260, -1100, 7420}));
    EXPECT_FALSE(sceneIsBattleActive());
}

} // namespace
