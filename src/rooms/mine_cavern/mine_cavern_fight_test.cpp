// Both fights against the cavern's beast, as they are: whoever only shoots, without powers and fuel, needs
// many medicines, but it always comes to an end.
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/tour/fighter_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"

namespace {

class CavernFight : public Fighter, public testing::WithParamInterface<u32> {
protected:
    static bool isFighting() { return sceneIsBattleActive() && !evsIsScriptRunning() && nearestEnemy(); }
    static s32 beaten() { return gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS); }
};

TEST_P(CavernFight, IsWonTwice) {
    constexpr Post ROUND_RIDGE[] = {{17300, 2100}, {13250, 2100}, {8900, 2100}, {5100, 2100},  {1500, 2100},
                                    {1500, 6700},  {5100, 6700},  {8900, 6700}, {13250, 6700}, {17300, 6700}};
    constexpr size_t MEDICINES = 14;
    skips = true;
    posts = ROUND_RIDGE;
    keepsAway = 1000;
    goesNearerFrom = 8000;
    medicines.assign(MEDICINES, INVENTORY_ITEM_RECOVERY_2);
    ASSERT_TRUE(continueGame("mine cavern"));
    for (const s32 fight : {1, 2}) {
        ASSERT_TRUE(goOnUntil(isFighting));
        gRandomLcgState = GetParam();
        const bool isSoonWon = winsFight();
        EXPECT_TRUE(isSoonWon || winsFight()) << situation();
        ASSERT_EQ(beaten(), fight);
    }
    EXPECT_TRUE(goOnUntil(mayWalk));
}
INSTANTIATE_TEST_SUITE_P(All, CavernFight, testing::Values(1, 2));

} // namespace
