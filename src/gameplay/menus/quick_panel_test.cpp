/*
 * Tests the battle panel in two ways. The first fixture opens it alone and checks what each kind
 * of item leaves behind: changed vitals, a queued power, exchanged weapons or a pending load. The
 * second plays a real battle, where the requests must also be carried out once the panel has
 * closed. Both keep their own count of the selected slot, which must agree with the index that the
 * panel holds from one opening to the next.
 */
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/pending_load.h"
#include "gameplay/menus/menu_fixture.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

#include <utility>

namespace {

constexpr s32 HELD = INVENTORY_ITEM_M4A1_GRENADE;

class QuickPanel : public MenuTest {
protected:
    QuickPanel() {
        // These globals outlive a test, so they are cleared here and again at the end; a pending
        // load must not reach the next test.
        gAttachmentState = {};
        gEquipmentPendingConsumableId = gEquipmentMenuReloadPending = 0;
        // Worn armour and held weapon are stored as numbers from 1 within their group, which
        // leaves 0 for none.
        gPlayerStatus.armor = INVENTORY_ITEM_ASSAULT_SUIT - ITEM_FIRST_ARMOR + 1; // five slots
        gPlayerStatus.weapon = HELD - ITEM_FIRST_WEAPON + 1;
        gPlayerStatus.hpMax = gPlayerStatus.hp = 120;
        gPlayerStatus.mpMax = gPlayerStatus.mp = 60;
        *load() = {.primaryItemId = INVENTORY_ITEM_556_RIFLE_ROUND, .primaryQty = 12};
    }
    ~QuickPanel() override {
        gAttachmentState = {};
        gEquipmentPendingConsumableId = gEquipmentMenuReloadPending = 0;
    }
    static EquipmentWeaponLoad* load() { return equipmentGetWeaponLoad(HELD); }
    static s32 slotOf(s32 itemId) { return inventoryFindLastCarriedItemRow(itemId)->attachSlot; }

    /// Confirms the slot; gives whether the panel closes.
    bool use(s32 slot) {
        UiObject* const panel = open(gItemMenuArmorAttachmentPanelDesc);
        // Goes right only and wraps as the panel does with five slots: from 3 to 2 takes four
        // presses. The slot must be 1 to 5, or the loop has no end.
        while (at != slot) {
            press(PAD_RIGHT);
            at = at % 5 + 1;
        }
        press(PAD_CROSS);
        // Read before the closing starts. The panel is closed by hand in both cases, so that a
        // refused use doesn't leave it open for the next call.
        const bool closes = panel->result == UI_RESULT_CANCELLED;
        uiStartTreeClosing(panel, panel->owner);
        step(OPENING_FRAMES);
        return closes;
    }
    void selectFirst() {
        // The selected slot stays from one battle to the next; fewer slots put it back.
        const u8 armor = std::exchange(gPlayerStatus.armor, 0);
        // With no slots, even index 0 is out of range, so opening the panel once puts it back to
        // the first slot.
        UiObject* const panel = open(gItemMenuArmorAttachmentPanelDesc);
        uiStartTreeClosing(panel, panel->owner);
        step(OPENING_FRAMES);
        // Comes after the closing, because the panel reads the worn armour in every frame.
        gPlayerStatus.armor = armor;
        at = 1;
    }
    void SetUp() override { selectFirst(); }

    s32 at = 1;
};

TEST_F(QuickPanel, MedicineIsTakenOnlyWhenItHelps) {
    // Each row is an item, its slot and its quantity. Slot 0 means carried but not attached, and
    // -1 marks the held weapon.
    carry({{INVENTORY_ITEM_RECOVERY_1, 2, 1}, {INVENTORY_ITEM_STIM, 4, 1}, {INVENTORY_ITEM_GPS, 1, 1}});
    EXPECT_FALSE(use(1)) << "nothing to use";
    EXPECT_FALSE(use(2)) << "she is well";
    EXPECT_FALSE(use(3)) << "an empty slot";
    EXPECT_FALSE(gItemMenuUsePresentationPending);
    gPlayerStatus.hp = 31;
    EXPECT_TRUE(use(2));
    // The medicine gives 45, which stays below the maximum of 120.
    EXPECT_EQ(gPlayerStatus.hp, 76);
    EXPECT_TRUE(gItemMenuUsePresentationPending);
    EXPECT_EQ(inventoryFindAttachedRow(2), nullptr);

    gPlayerStatus.statusFlags = PLAYER_STATUS_CONFUSION | PLAYER_STATUS_POISON;
    EXPECT_TRUE(use(4));
    // The stimulant takes away the confusion alone; the poison has to remain.
    EXPECT_EQ(gPlayerStatus.statusFlags, PLAYER_STATUS_POISON);
    EXPECT_TRUE(gAttachmentState.mindWard);
}

TEST_F(QuickPanel, CombatItemsStayUntilTheyAreThrown) {
    carry({{INVENTORY_ITEM_PEPPER_SPRAY, 1, 1}, {INVENTORY_ITEM_FLARE, 3, 1}});
    EXPECT_TRUE(use(3));
    EXPECT_EQ(gAttachmentState.queuedIndex, ATTACHMENT_INDEX_FLARE);
    // The throw finds its item through this pointer, so the row must still be the attached one.
    EXPECT_EQ(gItemMenuSelectedRow, inventoryFindAttachedRow(3));
    EXPECT_EQ(slotOf(INVENTORY_ITEM_FLARE), 3);
    EXPECT_FALSE(gItemMenuUsePresentationPending);
}

TEST_F(QuickPanel, AWeaponChangesPlacesWithTheHeldOne) {
    carry({{HELD, -1, 1}, {INVENTORY_ITEM_M93R, 3, 1}});
    EXPECT_TRUE(use(3));
    EXPECT_EQ(heldWeapon(), INVENTORY_ITEM_M93R);
    EXPECT_EQ(slotOf(HELD), 3);
    EXPECT_EQ(load()->primaryQty, 12) << "it stays loaded";
}

TEST_F(QuickPanel, AmmunitionWaitsForHerHands) {
    carry({{HELD, -1, 1},
           {INVENTORY_ITEM_556_RIFLE_ROUND, 0, 50},
           {INVENTORY_ITEM_PARALIZER, 2, 40},
           {INVENTORY_ITEM_AIRBURST, 1, 3},
           {INVENTORY_ITEM_BUCKSHOT, 4, 9}});
    // Neither the rifle's primary nor its secondary load accepts buckshot, so nothing may change
    // before the next use.
    EXPECT_FALSE(use(4)) << "the rifle doesn't take it";
    EXPECT_TRUE(use(2));
    EXPECT_EQ(gEquipmentPendingConsumableId, INVENTORY_ITEM_PARALIZER);
    EXPECT_TRUE(gEquipmentMenuReloadPending);
    EXPECT_EQ(load()->primaryItemId, INVENTORY_ITEM_PARALIZER);
    // Another kind of ammunition was chosen, so the 12 rounds are out and the new ones aren't in
    // yet.
    EXPECT_EQ(load()->primaryQty, 0);
    // Slots 1 and 2 are taken by the airburst and the paralizer, which leaves 3.
    EXPECT_EQ(slotOf(INVENTORY_ITEM_556_RIFLE_ROUND), 3) << "the first free one keeps it at hand";
    // Does at once what her hands do in a battle: 30 of the 40 rounds go in.
    EXPECT_EQ(equipmentLoadPendingConsumable(HELD), 30);

    EXPECT_TRUE(use(1));
    EXPECT_EQ(gEquipmentPendingConsumableId, -INVENTORY_ITEM_AIRBURST) << "for the launcher";
    EXPECT_EQ(load()->secondaryItemId, INVENTORY_ITEM_AIRBURST);

    // Without a free slot the two change places.
    *load() = {.primaryItemId = INVENTORY_ITEM_FLASHBOMB, .primaryQty = 5};
    carry({{HELD, -1, 1},
           {INVENTORY_ITEM_556_RIFLE_ROUND, 3, 50},
           {INVENTORY_ITEM_PARALIZER, 2, 40},
           {INVENTORY_ITEM_AIRBURST, 1, 3},
           {INVENTORY_ITEM_FLASHBOMB, 0, 9}});
    // All three quick slots are full, so the flashbomb that was loaded takes slot 2 from the
    // paralizer.
    EXPECT_TRUE(use(2));
    EXPECT_EQ(slotOf(INVENTORY_ITEM_FLASHBOMB), 2);
    EXPECT_EQ(slotOf(INVENTORY_ITEM_PARALIZER), 0);
}

// --- In the hallway of our own disc

class QuickPanelInABattle : public PlayerTest {
protected:
    /// Opens it, confirms a slot, and waits until the fight goes on.
    void use(s32 slot) {
        ASSERT_TRUE(pressUntil(PAD_START, [] { return gGameSession->uiOpen != 0; }));
        hold(0, 20);
        // Goes straight to the slot without wrapping, so it doesn't depend on how many slots the
        // armour has. The count carries over between calls, as the panel's index does.
        for (; at != slot; at += at < slot ? 1 : -1) {
            press(at < slot ? PAD_RIGHT : PAD_LEFT);
            // The button is let go between presses, so that each counts as a new one.
            hold(0, 2);
        }
        press(PAD_CROSS);
        ASSERT_TRUE(holdUntil(0, [] { return !gDisplayState.displayOwner && gDisplayState.holdState >= 0; }));
    }
    /// In place of what hangs there.
    static InventoryItemRow* hang(s32 slot, s32 itemId, u16 quantity = 1) {
        if (InventoryItemRow* const before = inventoryFindAttachedRow(slot)) {
            // Two rows must not share a slot. The earlier item stays in the inventory.
            before->attachSlot = INVENTORY_ATTACHMENT_NONE;
        }
        InventoryItemRow* const row = inventoryAddItem(inventoryCarriedRange(), itemId, quantity);
        row->attachSlot = static_cast<s8>(slot);
        return row;
    }
    s32 at = 1;
};

TEST_F(QuickPanelInABattle, SheHealsLoadsChangesTheWeaponAndThrowsAFlare) {
    startProgram();
    newGame();
    ASSERT_TRUE(approachUntil(
        [] { return gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED; }));
    const InventoryItemRow* const medicine = hang(1, INVENTORY_ITEM_RECOVERY_3);
    gPlayerStatus.hp = 60;
    use(1);
    EXPECT_GT(gPlayerStatus.hp, 60);
    // The row is emptied in place, so the pointer can still be read.
    EXPECT_EQ(medicine->itemId, INVENTORY_ITEM_NONE);

    gMcSaveData[0].state.cheatMode = 1; // a bite would stop her hands
    const s32 weapon = heldWeapon();
    const EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(weapon);
    hang(2, INVENTORY_ITEM_9MM_HYDRA, 50);
    use(2);
    EXPECT_EQ(load.primaryItemId, INVENTORY_ITEM_9MM_HYDRA);
    EXPECT_TRUE(holdUntil(0, [&load] { return load.primaryQty > 0; })) << "her hands load it";

    const EquipmentWeaponLoad& rifle = *equipmentGetWeaponLoad(INVENTORY_ITEM_M4A1_RIFLE);
    hang(3, INVENTORY_ITEM_M4A1_RIFLE);
    use(3);
    EXPECT_EQ(inventoryFindAttachedRow(3)->itemId, weapon);
    // Sixty rounds are more than one load; 30 of them fill the rifle.
    hang(1, INVENTORY_ITEM_556_RIFLE_ROUND, 60);
    use(1);
    EXPECT_TRUE(holdUntil(0, [&rifle] { return rifle.primaryQty == 30; }));
    gMcSaveData[0].state.cheatMode = 0; // or its rounds would have no end
    EXPECT_TRUE(holdUntil(PAD_SQUARE | PAD_R1, [&rifle] { return rifle.primaryQty < 30; })) << "it fires";

    const InventoryItemRow* const flare = hang(2, INVENTORY_ITEM_FLARE);
    use(2);
    EXPECT_TRUE(holdUntil(0, [flare] { return flare->itemId == INVENTORY_ITEM_NONE; })) << "it is thrown";
    // Combat items are counted in the same table as the powers, under their own index.
    EXPECT_EQ(gMcSaveData[0].state.attachUseCounts[ATTACHMENT_INDEX_FLARE], 1);
}

} // namespace
