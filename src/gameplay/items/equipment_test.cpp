/*
 * Checks how carried items, weapon loads and worn armour act on one another: each test sets up
 * shared state, calls the equipment or inventory functions and reads that state back. Rows, loads,
 * `game` and `gPlayerStatus` are shared by these calls, so a value set for one expectation still
 * counts in those after it, and the order of steps within a test matters. A load marks part of a
 * stack's quantity as being in a weapon rather than taking it out of the row, so a test has to set
 * stack and loads to fit each other.
 */
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/items_fixture.h"
#include "gameplay/items/starter_inventory.h"

#include <vector>

namespace {

class Equipment : public ItemsTest {
protected:
    // Gives a reference into the live load, so tests can write it as well as read it. The pointer
    // isn't checked: the id must be one that has a load.
    EquipmentWeaponLoad& loadOf(s32 weaponId) { return *equipmentGetWeaponLoad(weaponId); }
};

// The stack is shared by two weapons. Of 30 rounds the other weapon holds 25, so a load to
// capacity gets 30 - 25 = 5.
TEST_F(Equipment, LoadsWhatOtherWeaponsLeave) {
    setIds({INVENTORY_ITEM_M93R, INVENTORY_ITEM_M950, INVENTORY_ITEM_9MM_PB});
    row(2).qty = 30;
    loadOf(INVENTORY_ITEM_M950) = {.primaryItemId = INVENTORY_ITEM_9MM_PB, .primaryQty = 25};
    const auto load = [this](s32 quantity) {
        return equipmentLoadWeaponConsumable(carried, INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB, quantity);
    };
    // The check alone must leave the load untouched, which is why the quantity is read before the
    // real load.
    EXPECT_EQ(load(EQUIPMENT_WEAPON_LOAD_CHECK_ONLY), 0);
    EXPECT_EQ(loadOf(INVENTORY_ITEM_M93R).primaryQty, 0);
    EXPECT_EQ(load(EQUIPMENT_WEAPON_LOAD_TO_CAPACITY), 5);
    EXPECT_TRUE(itemIsIdentified(INVENTORY_ITEM_9MM_PB));

    row(2).qty = 47; // 12 in the weapon, 25 in the other, 10 free
    loadOf(INVENTORY_ITEM_M93R).primaryQty = 12;
    EXPECT_TRUE(equipmentCanReloadSelectedWeaponConsumable(INVENTORY_ITEM_M93R, 0));
    // Only the other weapon's 25 are out of reach: 47 - 25 = 22 are left, and 20 go in. Without
    // its own 12, just 10 would be free.
    EXPECT_EQ(equipmentReloadSelectedWeaponConsumable(INVENTORY_ITEM_M93R, 0), 20) << "its own count as free";

    // Neither the item loaded here nor the weapon in the next call is among the three ids set
    // above. A refusal is -1, which callers can tell from a count of 0.
    EXPECT_EQ(equipmentLoadWeaponConsumable(carried, INVENTORY_ITEM_M93R, INVENTORY_ITEM_RIOT, -1), -1);
    EXPECT_EQ(equipmentLoadWeaponConsumable(carried, INVENTORY_ITEM_P08, INVENTORY_ITEM_9MM_PB, -1), -1);
}

TEST_F(Equipment, SpendsARoundFromWeaponAndStack) {
    setIds({INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_HYDRA});
    row(1).qty = 40;
    // The fields left out of the initializer become zero, so there is no secondary load to spend
    // below.
    loadOf(INVENTORY_ITEM_M93R) = {.primaryItemId = INVENTORY_ITEM_9MM_HYDRA, .primaryQty = 7};
    const auto spend = [](s32 request) { return equipmentConsumeWeaponLoad(INVENTORY_ITEM_M93R, request); };
    EXPECT_EQ(spend(EQUIPMENT_WEAPON_LOAD_QUERY_PRIMARY), 7);
    EXPECT_EQ(spend(EQUIPMENT_WEAPON_LOAD_CONSUME_PRIMARY), 6);
    EXPECT_EQ(spend(EQUIPMENT_WEAPON_LOAD_CONSUME_SECONDARY), 0);
    // With the cheat on, a shot still reports the 6 rounds but costs nothing. The stack at 39 and
    // the use count at 1 show that just the one earlier shot was booked.
    game.cheatMode = 1;
    EXPECT_EQ(spend(EQUIPMENT_WEAPON_LOAD_CONSUME_PRIMARY), 6);
    EXPECT_EQ(row(1).qty, 39);
    EXPECT_EQ(game.weaponUseCounts[INVENTORY_ITEM_M93R - ITEM_FIRST_WEAPON], 1);
}

TEST_F(Equipment, KeepsSuppliesInTheirWeapons) {
    equipmentInitializeWeaponSupplies();
    loadOf(INVENTORY_ITEM_P229).primaryItemId = INVENTORY_ITEM_9MM_PB;
    loadOf(INVENTORY_ITEM_P229).primaryQty = 12;
    // Takes out the loaded rounds, but the built-in supply of 50 in the secondary stays.
    equipmentClearRemovableLoads(INVENTORY_ITEM_P229);
    EXPECT_EQ(loadOf(INVENTORY_ITEM_P229).primaryQty, 0);
    EXPECT_EQ(loadOf(INVENTORY_ITEM_P229).secondaryQty, 50);
    // The marker must survive the clearing as well, and so must a supply that sits in the primary,
    // here 100.
    loadOf(INVENTORY_ITEM_HYPERVELOCITY).secondaryItemId = EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE;
    equipmentClearRemovableLoads(INVENTORY_ITEM_HYPERVELOCITY);
    EXPECT_EQ(loadOf(INVENTORY_ITEM_HYPERVELOCITY).primaryQty, 100);
    EXPECT_EQ(loadOf(INVENTORY_ITEM_HYPERVELOCITY).secondaryItemId, EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE);
    setIds({0, INVENTORY_ITEM_M4A1_PYKE});
    // The weapon is in row 1 but the result is 3, so it must not be used as a plain row index. A
    // search from 4 finds nothing and gives -1.
    EXPECT_EQ(equipmentFindNextCarriedWeaponSupply(0), 3);
    EXPECT_EQ(equipmentFindNextCarriedWeaponSupply(4), -1);
}

TEST_F(Equipment, ArmorSetsTheMaximaAndEmptiesItsSlots) {
    setIds({INVENTORY_ITEM_EOD_SUIT, INVENTORY_ITEM_GPS, INVENTORY_ITEM_MONK_ROBE});
    row(1).attachSlot = 2;
    game.hpBonus = 120;
    game.attachLevels[11] = 3; // 2 + 4 + 9
    EXPECT_TRUE(equipmentHasEffect(EQUIPMENT_EFFECT_MOTION_DETECTOR));
    // Putting on armour empties the attachment slots, so the effect that the item in slot 2 gave a
    // moment ago is gone afterwards. The sum of 320 HP is cut to 250.
    equipmentEquipCarriedArmor(INVENTORY_ITEM_EOD_SUIT);
    EXPECT_EQ(gPlayerStatus.hpMax, 250) << "100 + 120 + 100 is too much";
    EXPECT_EQ(gPlayerStatus.mpMax, 45);
    EXPECT_EQ(row(0).attachSlot, INVENTORY_ATTACHMENT_EQUIPPED_ARMOR);
    EXPECT_EQ(row(1).attachSlot, INVENTORY_ATTACHMENT_NONE);
    EXPECT_FALSE(equipmentHasEffect(EQUIPMENT_EFFECT_MOTION_DETECTOR));
    EXPECT_TRUE(equipmentHasEffect(EQUIPMENT_EFFECT_RESIST_IMPACT));
    EXPECT_FALSE(equipmentHasEffect(EQUIPMENT_EFFECT_RESIST_POISON));
    // A running metabolism timer gives the poison resistance without any item, but not the other
    // status resistance.
    gAttachmentState.metabolismTicks = 1;
    EXPECT_TRUE(equipmentHasEffect(EQUIPMENT_EFFECT_RESIST_POISON));
    EXPECT_FALSE(equipmentHasEffect(EQUIPMENT_EFFECT_RESIST_TIMED_STATUS_20));

    gPlayerStatus.hp = 240;
    // 7 and 8 differ from the real vitals on purpose: if they are still there after the call, it
    // returned without touching the display.
    gHudDisplayedVitals = {.hp = 7, .mp = 8};
    equipmentEquipCarriedArmor(INVENTORY_ITEM_EOD_SUIT);
    EXPECT_EQ(gHudDisplayedVitals.hp, 7) << "worn already";
    equipmentEquipCarriedArmor(INVENTORY_ITEM_MONK_ROBE);
    // The new maximum is 100 + 120 = 220, so the 240 HP are cut down to it and the display follows
    // at once.
    EXPECT_EQ(gPlayerStatus.hp, 220);
    EXPECT_EQ(gHudDisplayedVitals.hp, 220);
    EXPECT_EQ(row(0).attachSlot, INVENTORY_ATTACHMENT_NONE);

    game.itemLevelBonus[0] = 9;
    EXPECT_EQ(equipmentGetArmorAttachmentSlotCount(INVENTORY_ITEM_LEATHER_JACKET), 10);
    EXPECT_EQ(equipmentGetArmorAttachmentSlotCount(INVENTORY_ITEM_GPS), 0);
}

TEST_F(Equipment, TheNewGamesKit) {
    inventoryInitializeNewGame();
    struct {
        s32 itemId, slot, quantity;
    } const kit[] = {
        {INVENTORY_ITEM_LEATHER_JACKET, INVENTORY_ATTACHMENT_EQUIPPED_ARMOR, 1},
        {INVENTORY_ITEM_TONFA_BATON, 0, 1},
        {INVENTORY_ITEM_GPS, 1, 1},
        {INVENTORY_ITEM_9MM_PB, 2, 100},
        {INVENTORY_ITEM_M93R, 0, 1},
        {INVENTORY_ITEM_RECOVERY_2, 3, 1},
        {0, 0, 0},
    };
    s32 i = 0;
    // The closing zero entry checks that the row after the last item is empty. The index moves on
    // in the third expectation, which evaluates its argument once.
    for (const auto& item : kit) {
        EXPECT_EQ(idAt(i), item.itemId);
        EXPECT_EQ(row(i).attachSlot, item.slot) << item.itemId;
        EXPECT_EQ(row(i++).qty, item.quantity) << item.itemId;
    }
    EXPECT_EQ(carried->rowCount, 20);
    EXPECT_EQ(loadOf(INVENTORY_ITEM_M93R).primaryQty, 20);
    EXPECT_EQ(gPlayerStatus.hp, 110);
    EXPECT_EQ(gPlayerStatus.bp, 200);
    EXPECT_EQ(inventoryGetItemQuantity(&gInventoryContainerRanges[8], INVENTORY_ITEM_BUCKSHOT), 20);

    // After a cleared game the kit is dealt again, but the BP are kept instead of being set to
    // 200.
    game.clearCount = 1;
    gPlayerStatus.bp = 777;
    inventoryInitializeNewGame();
    EXPECT_EQ(gPlayerStatus.bp, 777);
    EXPECT_EQ(equipmentEnsureM93rEquipped(), 20);
    loadOf(INVENTORY_ITEM_M93R).primaryItemId = INVENTORY_ITEM_9MM_HYDRA;
    // The result has two meanings: 20 with the kit's own rounds loaded, but the id of the loaded
    // item when it is another kind.
    EXPECT_EQ(equipmentEnsureM93rEquipped(), INVENTORY_ITEM_9MM_HYDRA);
}

TEST_F(Equipment, TheGallerysKitIsLentAndGivenBack) {
    inventoryInitializeNewGame();
    inventoryInitializeShootingGalleryLoadout();
    EXPECT_EQ(idAt(0), INVENTORY_ITEM_SHOULDER_HOLSTER);
    EXPECT_EQ(gPlayerStatus.hpMax, 100);
    // The maximum was down to 100 in the gallery, so 110 HP shows that the vitals come back along
    // with the rows.
    inventoryRestoreCarriedLoadout();
    EXPECT_EQ(wornArmor(), INVENTORY_ITEM_LEATHER_JACKET);
    EXPECT_EQ(gPlayerStatus.hp, 110);
    EXPECT_EQ(idAt(2), INVENTORY_ITEM_GPS);

    inventoryInitializeShootingGalleryLoadout();
    // With this row emptied before the return, nothing is restored and the gallery's holster stays
    // on.
    game.itemRows[0] = {};
    inventoryRestoreCarriedLoadout();
    EXPECT_EQ(wornArmor(), INVENTORY_ITEM_SHOULDER_HOLSTER);
}

} // namespace
