/*
 * Runs the loadout, new-game and save functions against save slot 0 and gPlayerStatus, then reads
 * the inventory rows back to see what changed. The helpers go through the current carried range,
 * so the same call shows her own gear or the gallery's kit, depending on which loadout ran last.
 * Tests that need belongings first call inventoryInitializeNewGame and build on what it hands out.
 * The expected lists are compared in row order, so handing out the same gear in another order
 * breaks them too.
 */
#include "gameplay/items/starter_inventory.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "main/flow/room_hooks.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "stages/meridane/meridane_areas.h"

#include <array>
#include <tuple>
#include <vector>

namespace {

// Held weapons are numbered from 1, counting from the first weapon's item id, which leaves 0 for
// an empty hand.
constexpr u8 M93R = INVENTORY_ITEM_M93R - ITEM_FIRST_WEAPON + 1;

class StarterInventory : public RoomTest {
protected:
    /// The carried rows up to the last item.
    static std::vector<std::array<s32, 3>> carried() {
        // The triples are item, slot and quantity; the armour she wears shows as slot -1 in the
        // lists below.
        std::vector<std::array<s32, 3>> rows;
        for (s32 i = 0; i != inventoryCountOccupiedRows(inventoryCarriedRange()); i++) {
            const InventoryItemRow& row = *inventoryGetRow(inventoryCarriedRange(), i);
            rows.push_back({row.itemId, row.attachSlot, row.qty});
        }
        return rows;
    }
    // Range 3 is the box that takes her old gear at headquarters.
    static s32 stored(s32 itemId) { return inventoryGetItemQuantity(&gInventoryContainerRanges[3], itemId); }
    static void give(s32 itemId, s32 quantity) {
        inventoryGiveItem(inventoryCarriedRange(), itemId, quantity);
    }
    static s32 worn() { return wornArmor(); }

    McSaveState& game = gMcSaveData[0].state;
};

TEST_F(StarterInventory, ANewGameKeepsTheVariantItWasStartedWith) {
    GameLocationKey& start = gMcSaveData[0].state.location;
    // Variant 3 belongs to the place and must outlast both calls, while the costume seeded for the
    // same start is 1.
    start = {.view = 1, .roomState = 1, .area = ROOM_SECOND, .stage = ROOM_STAGE, .variant = 3};
    playerSeedNewGameStatus();
    areaSyncLocationVariant(&start); // as the loading does
    EXPECT_EQ(start.variant, 3);
    EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_MERIDANE);

    // Members left out here become zero, so the training costume and the kit follow from area and
    // stage.
    start = {.area = area::BrinShootingGallery, .stage = STAGE_MERIDANE};
    playerSeedNewGameStatus();
    EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_TRAINING);
    EXPECT_EQ(worn(), INVENTORY_ITEM_SHOULDER_HOLSTER) << "the gallery's kit";
}

/// The player may reset the console at any moment, such as with the wheel of powers open.
TEST_F(StarterInventory, ANewGameForgetsThePowersOfTheLast) {
    // A game broken off midway: wheel open, 50 ticks of antibody left, the ward up. The reset is
    // the one call between this and the checks.
    gAttachmentState = {
        .menuOpen = 1, .mode = ATTACHMENT_MODE_WHEEL_OPEN, .antibodyTicks = 50, .bodyWard = 1};
    mcResetSaveData();
    EXPECT_EQ(gAttachmentState.mode, ATTACHMENT_MODE_IDLE);
    EXPECT_EQ(gAttachmentState.antibodyTicks, 0);
    EXPECT_FALSE(equipmentHasEffect(EQUIPMENT_EFFECT_RESIST_POISON));
}

TEST_F(StarterInventory, ASaveNotesWhereSheStandsAndWhatSheEarned) {
    startRoom();
    placePlayer(321, -654);
    gfxRotMatrixY(&modelObjectFrameOf(player())->coord, 3000, 1);
    gPlayerStatus.exp = 1234;
    gPlayerStatus.bp = 567;
    playerCaptureSaveState();
    const PlayerPosition& place = gPlayerStatus.pos;
    EXPECT_EQ(std::tuple(place.x, place.y, place.z), std::tuple(321, 0, -654));
    // Angles count 4096 to a turn, and the yaw comes back from the turned frame as a signed angle:
    // 3000 becomes 3000 - 4096 = -1096, give or take rounding.
    EXPECT_NEAR(place.yaw, 3000 - 4096, 2);
    EXPECT_EQ(gMcSaveData[0].state.playerExp, 1234);
    EXPECT_EQ(gMcSaveData[0].state.playerBp, 567);
}

TEST_F(StarterInventory, ANewGameBeginsWithHerOwnThings) {
    // A clear count of 1 makes this a later game, in which the 777 points survive.
    game.clearCount = 1;
    gPlayerStatus.bp = 777;
    inventoryInitializeNewGame();
    EXPECT_EQ(carried(), (std::vector<std::array<s32, 3>>{{INVENTORY_ITEM_LEATHER_JACKET, -1, 1},
                                                          {INVENTORY_ITEM_TONFA_BATON, 0, 1},
                                                          {INVENTORY_ITEM_GPS, 1, 1},
                                                          {INVENTORY_ITEM_9MM_PB, 2, 100},
                                                          {INVENTORY_ITEM_M93R, 0, 1},
                                                          {INVENTORY_ITEM_RECOVERY_2, 3, 1}}));
    // Loading does not lower the row: 20 rounds are in the gun while the row above still says 100.
    EXPECT_EQ(equipmentGetLoadedConsumableQuantity(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB), 20);
    EXPECT_EQ(gPlayerStatus.bp, 777) << "a later game keeps them";
}

TEST_F(StarterInventory, AtHeadquartersHerOldGearGoesIntoABox) {
    inventoryInitializeNewGame();
    // Rounds of the kind she is handed are not stored: whatever she had, she ends with 100 on her
    // and none in the box. Buckshot, which she is not handed, goes into the box whole.
    give(INVENTORY_ITEM_9MM_PB, 200);
    give(INVENTORY_ITEM_BUCKSHOT, 50);
    give(INVENTORY_ITEM_TACTICAL_VEST, 1);
    give(INVENTORY_ITEM_GRENADE_PISTOL, 1);
    give(INVENTORY_ITEM_MP5A5_PLUS_1, 1);
    game.itemLevelBonus[0] = 4;
    // One record of each sort: the journal must survive, the blue key must be forgotten.
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_VESSOP_JOURNAL);
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BLUE_KEY);
    inventoryInitializeStarterLoadout();

    EXPECT_EQ(stored(INVENTORY_ITEM_9MM_PB), 0);
    EXPECT_EQ(stored(INVENTORY_ITEM_BUCKSHOT), 50);
    EXPECT_EQ(stored(INVENTORY_ITEM_BELT_POUCH), 1);
    EXPECT_EQ(stored(INVENTORY_ITEM_PROTEIN_CAPSULE), 1);
    EXPECT_EQ(stored(INVENTORY_ITEM_RINGERS_SOLUTION), 1);
    EXPECT_EQ(stored(INVENTORY_ITEM_RECOVERY_2), 1);
    // The five items found above fill these five rows, so the jacket, the vest, the grenade pistol
    // and the MP5A5 are not in the box. The next list shows that she does not carry them either.
    EXPECT_EQ(inventoryCountOccupiedRows(&gInventoryContainerRanges[3]), 5);
    EXPECT_EQ(carried(), (std::vector<std::array<s32, 3>>{{INVENTORY_ITEM_ASSAULT_SUIT, -1, 1},
                                                          {INVENTORY_ITEM_GPS, 1, 1},
                                                          {INVENTORY_ITEM_RECOVERY_2, 2, 1},
                                                          {INVENTORY_ITEM_M93R, 3, 1},
                                                          {INVENTORY_ITEM_9MM_PB, 0, 100},
                                                          {INVENTORY_ITEM_TONFA_BATON, 0, 1}}));
    EXPECT_EQ(worn(), INVENTORY_ITEM_ASSAULT_SUIT);
    EXPECT_EQ(game.itemLevelBonus[0], 0);
    EXPECT_TRUE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_VESSOP_JOURNAL));
    EXPECT_TRUE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_MANUAL));
    EXPECT_FALSE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_BLUE_KEY));
}

TEST_F(StarterInventory, TheGalleryHasAKitOfItsOwn) {
    inventoryInitializeNewGame();
    // With a weapon in hand beforehand, the empty hand and empty gun below must come from the
    // gallery's loadout.
    equipmentEquipCarriedWeapon(INVENTORY_ITEM_M93R);
    const auto own = carried();
    inventoryInitializeShootingGalleryLoadout();
    EXPECT_EQ(gPlayerStatus.weapon, 0);
    EXPECT_EQ(equipmentGetWeaponLoad(INVENTORY_ITEM_M93R)->primaryQty, 0);
    EXPECT_EQ(carried(), (std::vector<std::array<s32, 3>>{{INVENTORY_ITEM_SHOULDER_HOLSTER, -1, 1}}));
    EXPECT_EQ(worn(), INVENTORY_ITEM_SHOULDER_HOLSTER);

    // Low health makes the refill on her return visible.
    gPlayerStatus.hp = 1;
    inventoryRestoreCarriedLoadout();
    EXPECT_EQ(carried().size(), own.size());
    EXPECT_EQ(worn(), INVENTORY_ITEM_LEATHER_JACKET);
    EXPECT_EQ(gPlayerStatus.hp, gPlayerStatus.hpMax);

    inventoryInitializeShootingGalleryLoadout();
    // Her own rows are emptied while the gallery's kit is on her, and slot -1 is taken off the
    // first, so the restore finds no armour to put on and the holster stays worn.
    inventoryClearItems(&gInventoryContainerRanges[0]);
    game.itemRows[0].attachSlot = 0; // she wears nothing of her own
    inventoryRestoreCarriedLoadout();
    EXPECT_EQ(worn(), INVENTORY_ITEM_SHOULDER_HOLSTER);
}

TEST_F(StarterInventory, SheLeavesHeadquartersWithHerHandgun) {
    constexpr u8 MONGOOSE = INVENTORY_ITEM_MONGOOSE - ITEM_FIRST_WEAPON + 1;
    // A MONGOOSE in hand is left there and the M93R stays unloaded. Three 9MM_PB rounds are topped
    // up to 20, and 20 is the result. Three rounds of the next item id are left as they are, and
    // the result is that id instead of a count.
    constexpr struct {
        bool hasHandgun;
        u8 held, loaded, quantity;
        s32 result;
        u8 heldAfter, quantityAfter;
    } ROWS[] = {
        {false, 0, 0, 0, 0, 0, 0},
        {true, 0, 0, 0, 20, M93R, 20},
        {true, MONGOOSE, 0, 0, MONGOOSE, MONGOOSE, 0},
        {true, M93R, INVENTORY_ITEM_9MM_PB, 3, 20, M93R, 20},
        {true, M93R, INVENTORY_ITEM_9MM_PB + 1, 3, INVENTORY_ITEM_9MM_PB + 1, M93R, 3},
    };
    // With the range beginning at row 7, a loadout that looked from row 0 would miss the handgun.
    game.carriedItems = {.firstRow = 7, .rowCount = 5};
    for (const auto& row : ROWS) {
        SCOPED_TRACE(&row - ROWS);
        // Nothing may carry over from the case before, least of all its M93R.
        inventoryClearItems(inventoryCarriedRange());
        give(INVENTORY_ITEM_9MM_PB, 90);
        if (row.hasHandgun) {
            give(INVENTORY_ITEM_M93R, 1);
        }
        gPlayerStatus.weapon = row.held;
        *equipmentGetWeaponLoad(INVENTORY_ITEM_M93R) = {
            .primaryItemId = row.loaded, .primaryQty = row.quantity, .secondaryItemId = 0xFF};
        EXPECT_EQ(playerActorPrepareSaltreachLoadout(), row.result);
        EXPECT_EQ(gPlayerStatus.weapon, row.heldAfter);
        EXPECT_EQ(equipmentGetWeaponLoad(INVENTORY_ITEM_M93R)->primaryQty, row.quantityAfter);
        // The costume changes in every case, even without a handgun to hold.
        EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_SALTREACH);
    }
}

} // namespace
