// The proving ground as it is played: each fight there has an end, and a beaten creature is there again.
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/tour/player_fixture.h"
#include "main/tasks/session.h"
#include "rooms/proving_ground/proving_ground.h"

#include <algorithm>

namespace {

class ProvingGround : public PlayerTest {
protected:
    void meet(u8 variant) {
        GameLocationKey place = PROVING_GROUND;
        place.variant = variant;
        enter(place);
        ASSERT_EQ(enemies().size(), 1u);
    }
    /// As its saved game has it.
    static void take(ItemId weapon) {
        const InventoryItemRange* const carried = inventoryCarriedRange();
        const s32 rounds =
            gEquipmentWeaponPrimaryLoadOptions.rows[weapon - ITEM_FIRST_WEAPON].acceptedItemIds[0];
        inventoryClearItems(carried);
        gPlayerStatus.weapon = 0;
        inventoryGiveItem(carried, weapon, 1);
        equipmentEquipCarriedWeapon(weapon);
        inventoryGiveItem(carried, rounds, INVENTORY_GIVE_FULL_STACK);
        equipmentLoadWeaponConsumable(carried, weapon, rounds, EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
    }
};

/// With the weapon that each creature's row tells.
TEST_F(ProvingGround, EachFightHasAnEnd) {
    constexpr s16 WEAK = 5, PLENTY = 9999;
    startProgram();
    newGame("2,33,1,1,1,1");
    u8 variant = 0;
    for (const ProvenCreature& creature : provenCreatures()) {
        SCOPED_TRACE(creature.name);
        take(creature.weapon);
        meet(++variant);
        gPlayerStatus.hp = PLENTY;
        enemies()[0]->hp = std::min(enemies()[0]->hp, WEAK); // this is about the ends
        EXPECT_TRUE(shootAll());
        EXPECT_TRUE(holdUntil(0, [] { return !sceneIsBattleActive(); }));
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    }
}

/// It comes at her from its round.
TEST_F(ProvingGround, TheStingerDoesNotStandStill) {
    constexpr s32 STINGER = 6;
    startProgram();
    newGame("2,33,1,1,1,1");
    meet(STINGER);
    EXPECT_TRUE(holdUntil(0, [] { return gPlayerStatus.hp < gPlayerStatus.hpMax; }));
}

TEST_F(ProvingGround, ABeatenCreatureIsThereAgain) {
    startProgram();
    newGame("2,33,1,1,1,2"); // the moth
    ASSERT_EQ(enemies().size(), 1u);
    ASSERT_TRUE(shootAll());
    ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(goTo(0, 2600));
    EXPECT_TRUE(turnTo(0));
    press(PAD_CROSS); // the door
    EXPECT_TRUE(holdUntil(0, [] { return !enemies().empty(); })) << "the ground stays empty";
    EXPECT_EQ(gGameSession->location.area, PROVING_GROUND.area);
}

} // namespace
