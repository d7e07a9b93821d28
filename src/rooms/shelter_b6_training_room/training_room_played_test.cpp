// The training room as it is fought.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/fighter_fixture.h"

namespace {

constexpr Post IN_SOUTH[] = {{1300, 1600}, {3700, 1600}, {3700, 3400}, {1300, 3400}};

/// She breaks Yrel's machines first. Then she fires grenades, which break off whatever the stinger does.
class TrainingRoomPlayed : public Fighter {
protected:
    static bool isMachineLeft() {
        return !gameFlagGetNibble(GAME_FLAG_TRAINING_ROOM_PART_0_DOWN) ||
               !gameFlagGetNibble(GAME_FLAG_TRAINING_ROOM_PART_0_DOWN + 1);
    }
    bool isWorthShooting(const WorldTargetNode* target) const override {
        const bool isAtStinger = !target || !nearestEnemy() || target == &nearestEnemy()->node;
        return isAtStinger != isMachineLeft();
    }
    u16 trigger() const override {
        const EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(INVENTORY_ITEM_M4A1_GRENADE);
        const bool hasGrenades =
            load.secondaryQty > 0 ||
            inventoryGetItemQuantity(inventoryCarriedRange(), INVENTORY_ITEM_GRENADE_ROUND);
        return hasGrenades && !isMachineLeft() ? PAD_R2 : PAD_R1;
    }
};

/// What follows leads her to the nursery.
TEST_F(TrainingRoomPlayed, ItsStingerIsBeaten) {
    ASSERT_TRUE(continueGame("the training room"));
    posts = IN_SOUTH;
    worstBlow = 72;                // its strike, and a fireball
    ASSERT_TRUE(goTo(1600, 3100)); // where beams pass her by
    medicines = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3,
                 INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3};
    const bool isWon = winsFight() || winsFight(); // it takes long

    EXPECT_TRUE(isWon) << gPlayerStatus.hp << " hit points left, " << medicines.size() << " medicines, "
                       << (nearestEnemy() ? nearestEnemy()->hp : 0) << " of the stinger's, frame "
                       << framesPlayed;
    EXPECT_TRUE(goOnUntil([] { return isIn(area::ShelterB6Nursery); }));
}

} // namespace
