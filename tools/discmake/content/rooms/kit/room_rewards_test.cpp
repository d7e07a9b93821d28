// What won battles bring on our own disc.
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_inventory.h"
#include "main/tasks/session.h"
#include "stages/areas.h"
#include "tour/player_fixture.h"

namespace {

// Asks the game itself what a fight brings, so the lists are tested through the lookup that reads
// them, not by their bytes. Each call sets mode, stage, area and variant anew, so the expectations
// don't depend on their order.
class RoomRewards : public PlayerTest {
protected:
    /// By a fight of the game's usual mode, and by the same one of a hard game.
    static u8 rewardOf(Stage stage, area::Area area, u8 variant, u8 gameMode) {
        gMcSaveData[0].state.gameMode = gameMode;
        gGameSession->location.stage = stage;
        gGameSession->location.area = area;
        gGameSession->location.variant = variant;
        InventoryItemRange rewards = gInventoryBattleRewardRange;
        // Emptied before each grant, so that what an earlier call left there can't affect the
        // result.
        inventoryClearItems(&rewards);
        return inventoryGrantBattleRewards(&rewards);
    }
};

TEST_F(RoomRewards, AreThereInEachStageThatHasFights) {
    constexpr u8 USUAL = 0, HARD = 1;
    startProgram();
    newGame();
    EXPECT_EQ(rewardOf(STAGE_MERIDANE, area::MeridaneHallway, 1, USUAL), 1);
    // The same fight as above, but its reward is in the usual list only. The water tower below has
    // one in both.
    EXPECT_EQ(rewardOf(STAGE_MERIDANE, area::MeridaneHallway, 1, HARD), 0);
    EXPECT_EQ(rewardOf(STAGE_SALTREACH, area::SaltreachWaterTower, 1, USUAL), 1);
    EXPECT_EQ(rewardOf(STAGE_SALTREACH, area::SaltreachWaterTower, 1, HARD), 1);
    // The variant is part of the key, so a reward for variant 1 of the same area must not be found
    // here.
    EXPECT_EQ(rewardOf(STAGE_SALTREACH, area::SaltreachWaterTower, 2, USUAL), 0) << "others stand there";
    EXPECT_EQ(rewardOf(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony, 2, USUAL), 1);
    EXPECT_EQ(rewardOf(STAGE_SHELTER, area::MineMesa, 1, USUAL), 1);
}

} // namespace
