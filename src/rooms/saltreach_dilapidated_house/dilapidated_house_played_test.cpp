// The dilapidated house as it is played: she comes to the gap in the wall, the golem wakes, follows her round
// that wall, and is beaten once.
#include "actors/actor_521100/actor_521100.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/tour/player_fixture.h"
#include "main/tasks/session.h"

namespace {

using namespace actor_521100;

class DilapidatedHousePlayed : public PlayerTest {
protected:
    static Task* golem() { return sceneFindPlacedActor(0); }
    static Work& work() { return workOf<Work>(golem()); }
};

TEST_F(DilapidatedHousePlayed, TheGolemIsFought) {
    startProgram();
    newGame("2,9,2,1,1,1");
    ASSERT_TRUE(golem());
    EXPECT_FALSE(sceneIsBattleActive());
    goTo(-4700, -2200);
    goTo(-3000, -2200);
    EXPECT_TRUE(gGameSession->eventState) << "a scene";
    EXPECT_TRUE(holdUntil(0, [] { return !gGameSession->eventState; }));
    hold(0, 3);
    ASSERT_TRUE(work().isAwake);
    EXPECT_TRUE(sceneIsBattleActive());

    // Behind the wall it finds her by a way of its own.
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    goTo(-4700, -2300);
    goTo(-5300, 900);
    EXPECT_EQ(gGameSession->location.view, 2);
    EXPECT_TRUE(holdUntil(0, [] { return work().behavior == WALKS_ITS_WAY; }));
    EXPECT_TRUE(holdUntil(
        0, [] { return rootOf(golem()).coord.t[0] < -4300; }, 1500))
        << "it comes";

    enemyOf(golem())->hp = 1;
    const auto isGone = [] { return !golem(); };
    for (s32 bursts = 0; bursts != 200 && !isGone(); bursts++) {
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        equipmentGetWeaponLoad(itemOfHeldWeapon(gPlayerStatus.weapon))->primaryQty = 20;
        hold(PAD_SQUARE, 8);
        hold(PAD_R1, 12);
    }
    EXPECT_TRUE(isGone());
    EXPECT_TRUE(holdUntil(0, [] { return !sceneIsBattleActive(); }));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
    goTo(-4700, -2300);
    goTo(-3000, -2200);
    hold(0, 10);
    EXPECT_FALSE(gGameSession->eventState) << "once";
    EXPECT_FALSE(sceneIsBattleActive());
}

} // namespace
