// The mine's cavern as it is played: the blizzard chaser finds her wherever she is, and with its death the
// battle ends.
#include "gameplay/combat/combat.h"
#include "gameplay/items/equipment.h"
#include "gameplay/tour/player_fixture.h"
#include "main/tasks/session.h"

namespace {

class CavernPlayed : public PlayerTest {
protected:
    static void heal() { gPlayerStatus.hp = gPlayerStatus.hpMax; }
};

TEST_F(CavernPlayed, TheChaserHuntsHerAndDies) {
    startProgramWithBothDiscs();
    newGame("4,2,2,1,1,1");
    ASSERT_EQ(enemies().size(), 1u);
    EXPECT_TRUE(sceneIsBattleActive());
    const s16 before = gPlayerStatus.hp;
    EXPECT_TRUE(holdUntil(
        0, [before] { return gPlayerStatus.hp < before; }, 3000))
        << "it doesn't find her";
    heal();
    EXPECT_TRUE(holdUntil(
        0, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }, 600))
        << "it keeps her";

    const s32 exp = gSceneCombatState.expReward;
    for (s32 bursts = 0; bursts != 300 && !enemies().empty(); bursts++) {
        heal();
        enemies()[0]->hp = 1;
        equipmentGetWeaponLoad(itemOfHeldWeapon(gPlayerStatus.weapon))->primaryQty = 20;
        hold(PAD_SQUARE, 8);
        hold(PAD_R1, 12);
    }
    EXPECT_TRUE(enemies().empty());
    EXPECT_TRUE(holdUntil(0, [] { return !sceneIsBattleActive(); }));
    EXPECT_EQ(gSceneCombatState.expReward, exp + 300);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
}

} // namespace
