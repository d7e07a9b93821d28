/*
 * Checks what "Use" does to her status, powers, armour and weapons, and which commands and
 * refusals an item gets. The fixture equips a vest and a handgun and leaves her with little hp and
 * mp, so that gains show. A test puts items into the carried rows, then selects row 0 and opens
 * the panel for it, as the command would. The panels act in their first frame, so most effects are
 * checked without further steps; the rows, the player status and the selected row are global and
 * carry over from one case to the next.
 */
#include "gameplay/menus/item_use.h"

#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/medicine.h"
#include "gameplay/menus/menu_fixture.h"

namespace {

class ItemUse : public MenuTest {
protected:
    // Equipment comes first, then the maxima are recalculated with it. The low hp and mp are set
    // last, so they hold whatever the recalculation does.
    ItemUse() {
        gPlayerStatus.armor = INVENTORY_ITEM_TACTICAL_VEST - ITEM_FIRST_ARMOR + 1; // seven slots
        gPlayerStatus.weapon = INVENTORY_ITEM_M93R - ITEM_FIRST_WEAPON + 1;
        equipmentRecalculateMaxHp();
        equipmentRecalculateMaxMp();
        gPlayerStatus.hp = 31;
        gPlayerStatus.mp = 7;
    }
    static InventoryItemRow& row(s32 index) { return *inventoryGetRow(inventoryCarriedRange(), index); }
    /// The first carried row, as "Use" does it.
    UiObject* use() {
        gItemMenuSelectedRow = &row(0);
        return open(ITEM_MENU_PANEL_USE, row(0).itemId);
    }
    /// 0 when it stays.
    s16 answerWithin(const UiObject* panel, s32 frames) {
        // Steps at most the given number of frames and stops at the first answer, so the panel is
        // not run on after it has closed.
        while (!panel->result && frames--) {
            step();
        }
        return panel->result;
    }
};

// --- Medicine

TEST_F(ItemUse, MedicineActsLessInABattle) {
    struct Case {
        s32 itemId;
        s16 menuHp, menuMp, battleHp, battleMp;
    };
    // From 31 hp and 7 mp: the first recovery gives 50 in the menu and 45 in battle, the second
    // 100 and 90. The third gives 150 in battle (181) and reaches the maximum of 190 in the menu.
    // Cola gives 20 hp and 80 mp in both places.
    for (const Case& c : {Case{INVENTORY_ITEM_RECOVERY_1, 81, 7, 76, 7},
                          {INVENTORY_ITEM_RECOVERY_2, 131, 7, 121, 7},
                          {INVENTORY_ITEM_RECOVERY_3, 190, 7, 181, 7},
                          {INVENTORY_ITEM_COLA, 51, 87, 51, 87},
                          {INVENTORY_ITEM_MP_BOOST_1, 31, 37, 31, 32},
                          {INVENTORY_ITEM_MP_BOOST_2, 31, 140, 31, 107},
                          {INVENTORY_ITEM_RINGERS_SOLUTION, 190, 140, 190, 140}}) {
        SCOPED_TRACE(c.itemId);
        const auto take = [&c](MedicinePlace place) {
            // Each call starts from the same values, so the menu dose doesn't add to the battle
            // dose.
            gPlayerStatus.hp = 31;
            gPlayerStatus.hpMax = 190;
            gPlayerStatus.mp = 7;
            gPlayerStatus.mpMax = 140;
            EXPECT_TRUE(medicineHelps(c.itemId, place));
            medicineTake(c.itemId, place);
            return std::pair{gPlayerStatus.hp, gPlayerStatus.mp};
        };
        EXPECT_EQ(take(MEDICINE_IN_MENU), std::pair(c.menuHp, c.menuMp));
        EXPECT_EQ(take(MEDICINE_IN_BATTLE), std::pair(c.battleHp, c.battleMp));
        // With both values at their maximum there is nothing left to help with, whatever the item
        // restores.
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        gPlayerStatus.mp = gPlayerStatus.mpMax;
        EXPECT_FALSE(medicineHelps(c.itemId, MEDICINE_IN_MENU));
    }
}

TEST_F(ItemUse, TheMetersFollowAndThenThePanelCloses) {
    carry({{INVENTORY_ITEM_RECOVERY_1, 0, 1}});
    const UiObject* const panel = use();
    EXPECT_EQ(gPlayerStatus.hp, 81);
    EXPECT_EQ(row(0).itemId, INVENTORY_ITEM_NONE);
    // The status has its 50 hp at once, while the meter is still on its way from 31.
    EXPECT_LT(gHudDisplayedVitals.hp, 81);
    EXPECT_EQ(answerWithin(panel, 187), 0) << "its time begins when the meters have stopped";
    EXPECT_EQ(gHudDisplayedVitals.hp, 81);
    EXPECT_EQ(answerWithin(panel, 100), ITEM_MENU_RESULT_COMMAND_DONE);

    // At full hp the medicine stays in its row although mp is still low, and a button closes the
    // panel without the wait.
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    carry({{INVENTORY_ITEM_RECOVERY_1, 0, 1}});
    const UiObject* const useless = use();
    EXPECT_EQ(row(0).itemId, INVENTORY_ITEM_RECOVERY_1);
    press(PAD_CROSS);
    EXPECT_EQ(useless->result, ITEM_MENU_RESULT_COMMAND_DONE);
}

// --- What changes her for good

TEST_F(ItemUse, BoostsRaiseAMaximumAndFillItUp) {
    const s16 hpMax = gPlayerStatus.hpMax, mpMax = gPlayerStatus.mpMax;
    carry({{INVENTORY_ITEM_PROTEIN_CAPSULE, 0, 1}});
    use();
    EXPECT_TRUE(read().find("Maximum HP increased.") != std::string::npos);
    EXPECT_EQ(gPlayerStatus.hpMax, hpMax + 5);
    EXPECT_EQ(gPlayerStatus.hp, gPlayerStatus.hpMax);
    // Only the value whose maximum rises is filled up; the other keeps its 7.
    EXPECT_EQ(gPlayerStatus.mp, 7);
    EXPECT_EQ(row(0).itemId, INVENTORY_ITEM_NONE);

    carry({{INVENTORY_ITEM_LIPSTICK, 0, 1}});
    use();
    // Measured against the maximum from before the capsule, which has changed hp alone.
    EXPECT_EQ(gPlayerStatus.mpMax, mpMax + 1);
    EXPECT_EQ(gPlayerStatus.mp, gPlayerStatus.mpMax);
    EXPECT_EQ(row(0).itemId, INVENTORY_ITEM_NONE);
}

TEST_F(ItemUse, APouchAddsASlotUpToTen) {
    const auto slots = [] { return equipmentGetArmorAttachmentSlotCount(INVENTORY_ITEM_TACTICAL_VEST); };
    // The vest begins with seven slots, so three pouches bring it to 8, 9 and 10. The fourth is
    // refused and stays in its row.
    for (s32 expected = 8; expected <= 10; expected++) {
        carry({{INVENTORY_ITEM_BELT_POUCH, 0, 1}});
        use();
        EXPECT_EQ(slots(), expected);
        EXPECT_EQ(row(0).itemId, INVENTORY_ITEM_NONE);
    }
    carry({{INVENTORY_ITEM_BELT_POUCH, 0, 1}});
    use();
    EXPECT_TRUE(read().find("No further modifications.") != std::string::npos);
    EXPECT_EQ(slots(), 10);
    EXPECT_EQ(row(0).itemId, INVENTORY_ITEM_BELT_POUCH);
}

TEST_F(ItemUse, PowersAreLearnedAndNeverForgotten) {
    using Levels = std::array<u8, 3>;
    struct Case {
        s32 itemId;
        Levels before, after; // of the second element
    };
    // A power's own item sets its level: the second goes from 0 straight to 2. An item below the
    // level already reached changes nothing, as with {2, 0, 0}. The wheel raises one power by one
    // step, so {2, 1, 0} becomes {2, 2, 0} and {3, 3, 1} becomes {3, 3, 2}; at {3, 3, 3} there is
    // nothing to raise.
    for (const Case& c : {Case{INVENTORY_ITEM_PLASMA_2, {1, 0, 0}, {1, 2, 0}},
                          {INVENTORY_ITEM_NECROSIS_1, {2, 0, 0}, {2, 0, 0}},
                          {INVENTORY_ITEM_MEDICINE_WHEEL, {0, 0, 0}, {1, 0, 0}},
                          {INVENTORY_ITEM_MEDICINE_WHEEL, {2, 1, 0}, {2, 2, 0}},
                          {INVENTORY_ITEM_MEDICINE_WHEEL, {3, 2, 0}, {3, 3, 0}},
                          {INVENTORY_ITEM_MEDICINE_WHEEL, {3, 3, 1}, {3, 3, 2}},
                          {INVENTORY_ITEM_MEDICINE_WHEEL, {3, 3, 3}, {3, 3, 3}}}) {
        u8* const levels = &gMcSaveData[0].state.attachLevels[3];
        std::ranges::copy(c.before, levels);
        // Lowered for each case, so that the refill to the maximum is seen even where no level
        // rises.
        gPlayerStatus.mp = 7;
        carry({{static_cast<u8>(c.itemId), 0, 1}});
        use();
        EXPECT_EQ((Levels{levels[0], levels[1], levels[2]}), c.after) << c.itemId;
        EXPECT_EQ(gPlayerStatus.mp, gPlayerStatus.mpMax);
        EXPECT_EQ(row(0).itemId, INVENTORY_ITEM_NONE) << "also when nothing rises";
    }
}

// --- Parts of weapons

TEST_F(ItemUse, PartsMakeAnotherWeapon) {
    struct Case {
        ItemId addon, weapon;
        // The items in row order, with empty rows left out.
        std::vector<s32> carried; // afterwards
    };
    // Whatever comes off goes back to the list. The hammer on the M4A1 with two clip holders frees
    // both: one takes the hammer's row 0, the other the free row 2, with the changed weapon
    // between them. A refused part leaves both items as they were.
    for (const Case& c : std::vector<Case>{
             {INVENTORY_ITEM_SMG_CLIP_HOLDER, INVENTORY_ITEM_MP5A5_PLUS_1, {INVENTORY_ITEM_MP5A5_PLUS_2}},
             {INVENTORY_ITEM_SNAIL_MAGAZINE, INVENTORY_ITEM_P08, {INVENTORY_ITEM_P08_SNAIL_MAGAZINE}},
             {INVENTORY_ITEM_RIFLE_CLIP_HOLDER, INVENTORY_ITEM_M4A1_PLUS_1, {INVENTORY_ITEM_M4A1_PLUS_2}},
             {INVENTORY_ITEM_RIFLE_CLIP_HOLDER,
              INVENTORY_ITEM_M4A1_HAMMER,
              {INVENTORY_ITEM_HAMMER, INVENTORY_ITEM_M4A1_PLUS_1}},
             {INVENTORY_ITEM_HAMMER,
              INVENTORY_ITEM_M4A1_PLUS_2,
              {INVENTORY_ITEM_RIFLE_CLIP_HOLDER, INVENTORY_ITEM_M4A1_HAMMER,
               INVENTORY_ITEM_RIFLE_CLIP_HOLDER}},
             // Refused
             {INVENTORY_ITEM_PYKE, INVENTORY_ITEM_M4A1_PYKE, {INVENTORY_ITEM_PYKE, INVENTORY_ITEM_M4A1_PYKE}},
             {INVENTORY_ITEM_M9, INVENTORY_ITEM_AS12, {INVENTORY_ITEM_M9, INVENTORY_ITEM_AS12}}}) {
        SCOPED_TRACE(testing::Message() << c.addon << " on " << c.weapon);
        inventoryClearItems(inventoryCarriedRange());
        // The weapon must be the held one as well as a carried row, since the check at the end
        // compares the two.
        gPlayerStatus.weapon = static_cast<u8>(c.weapon - ITEM_FIRST_WEAPON + 1);
        carry({{static_cast<u8>(c.addon), 2, 1}, {static_cast<u8>(c.weapon), -1, 1}});
        use();
        std::vector<s32> carried;
        for (s32 i = 0; i != inventoryCarriedRange()->rowCount; i++) {
            if (row(i).itemId) {
                carried.push_back(row(i).itemId);
            }
        }
        EXPECT_EQ(carried, c.carried);
        // The weapon is exchanged within its row 1, and the equipped index has to follow its new
        // id.
        EXPECT_EQ(heldWeapon(), row(1).itemId) << "it stays in her hand";
    }
}

TEST_F(ItemUse, AChangedWeaponKeepsItsRoundsAndNeedsRoomForWhatComesOff) {
    carry({{INVENTORY_ITEM_HAMMER, 0, 1}, {INVENTORY_ITEM_M4A1_PLUS_2, 0, 1}, {176, 0, 70}});
    // Fills the remaining rows. Two clip holders come off and the hammer's row takes only one, so
    // the first use is refused; freeing row 4 makes room for the second.
    for (s32 i = 3; i != inventoryCarriedRange()->rowCount; i++) {
        row(i) = {INVENTORY_ITEM_COLA, 0, 1};
    }
    equipmentLoadWeaponConsumable(inventoryCarriedRange(), INVENTORY_ITEM_M4A1_PLUS_2, 176, 23);
    use();
    EXPECT_TRUE(read().find("Empty slot required.") != std::string::npos);
    EXPECT_EQ(row(1).itemId, INVENTORY_ITEM_M4A1_PLUS_2);
    row(4) = {};
    use();
    EXPECT_EQ(row(1).itemId, INVENTORY_ITEM_M4A1_HAMMER);
    // Loads belong to a weapon's id, so the 23 rounds have to move to the new id, and the old one
    // must end with none.
    const EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(INVENTORY_ITEM_M4A1_HAMMER);
    EXPECT_EQ(load.primaryItemId, 176);
    EXPECT_EQ(load.primaryQty, 23);
    EXPECT_EQ(equipmentGetWeaponLoad(INVENTORY_ITEM_M4A1_PLUS_2)->primaryQty, 0);
}

// --- The commands

TEST_F(ItemUse, EachKindOfItemHasItsCommands) {
    struct Case {
        InventoryItemRow row;
        ItemCommandMode mode;
        const char* commands;
    };
    *equipmentGetWeaponLoad(INVENTORY_ITEM_M93R) = {.primaryItemId = INVENTORY_ITEM_9MM_PB, .primaryQty = 20};
    // The rounds differ by one to meet the limit: 20 are loaded, so a row of 21 has one to spare
    // and offers "Load", a row of 20 does not. A weapon offers "Load" only in a slot, and the
    // baton not even there.
    for (const Case& c :
         {Case{{}, ITEM_COMMANDS_OF_LIST, "Move\n"},
          {{INVENTORY_ITEM_COLA, 0, 1}, ITEM_COMMANDS_OF_LIST, "Use\nMove\nDiscard\n"},
          {{INVENTORY_ITEM_AS12, 0, 1}, ITEM_COMMANDS_OF_LIST, "Move\nDiscard\n"},
          {{INVENTORY_ITEM_9MM_PB, 0, 21}, ITEM_COMMANDS_OF_LIST, "Load\nMove\nDiscard\n"},
          {{INVENTORY_ITEM_9MM_PB, 0, 20}, ITEM_COMMANDS_OF_LIST, "Move\nDiscard\n"},
          {{}, ITEM_COMMANDS_OF_SLOT, "Exchange\n"},
          {{INVENTORY_ITEM_COLA, 3, 1}, ITEM_COMMANDS_OF_SLOT, "Exchange\nUse\nDiscard\n"},
          {{INVENTORY_ITEM_AS12, 3, 1}, ITEM_COMMANDS_OF_SLOT, "Exchange\nLoad\nDiscard\n"},
          {{INVENTORY_ITEM_TONFA_BATON, 3, 1}, ITEM_COMMANDS_OF_SLOT, "Exchange\nDiscard\n"}}) {
        carry({c.row, {INVENTORY_ITEM_M93R, -1, 1}});
        // An empty place is selected as null, not as a pointer to an empty row.
        gItemMenuSelectedRow = c.row.itemId ? &row(0) : nullptr;
        UiObject* const panel = open(ITEM_MENU_PANEL_COMMANDS, c.mode);
        EXPECT_EQ(read(), c.commands);
        // The whole drawn text is compared, so the commands of this case must be gone before the
        // next opens.
        uiStartTreeClosing(panel, panel->owner);
        step(OPENING_FRAMES);
    }
}

TEST_F(ItemUse, WhatIsInUseCannotBeDiscarded) {
    struct Case {
        s32 itemId;
        ItemMenuNotice notice;
    };
    // The flag is set for this test alone; the descriptor is global and is put back at the end.
    ItemDesc& key = gItemDescriptors[INVENTORY_ITEM_GPS];
    const ItemDesc before = key;
    key.flags = ITEM_FLAG_KEPT;
    *equipmentGetWeaponLoad(INVENTORY_ITEM_M93R) = {.primaryItemId = INVENTORY_ITEM_9MM_PB, .primaryQty = 9};
    *equipmentGetWeaponLoad(INVENTORY_ITEM_AS12) = {.primaryItemId = INVENTORY_ITEM_BUCKSHOT};
    // A bonus that has to be gone once the jacket is discarded.
    gMcSaveData[0].state.itemLevelBonus[INVENTORY_ITEM_LEATHER_JACKET - ITEM_FIRST_ARMOR] = 2;
    // One loaded round is enough to refuse: 9 of the 30 are in the handgun, and the whole row
    // stays. For the shells the shotgun has only a kind and no quantity, so they may go.
    for (const Case& c : {Case{INVENTORY_ITEM_GPS, ITEM_MENU_NOTICE_KEPT},
                          {INVENTORY_ITEM_9MM_PB, ITEM_MENU_NOTICE_LOADED},
                          {INVENTORY_ITEM_M93R, ITEM_MENU_NOTICE_EQUIPPED},
                          {INVENTORY_ITEM_TACTICAL_VEST, ITEM_MENU_NOTICE_EQUIPPED},
                          {INVENTORY_ITEM_BUCKSHOT, ITEM_MENU_NOTICE_ASK_DISCARD},
                          {INVENTORY_ITEM_LEATHER_JACKET, ITEM_MENU_NOTICE_ASK_DISCARD}}) {
        SCOPED_TRACE(c.itemId);
        carry({{static_cast<u8>(c.itemId), 0, 30}, {INVENTORY_ITEM_M93R, -1, 1}});
        gItemMenuSelectedRow = &row(0);
        UiObject* const panel = open(gItemMenuDiscardPanelDesc);
        EXPECT_TRUE(read().find(gItemMenuNoticeTexts[c.notice]) != std::string::npos);
        step(OPENING_FRAMES);
        // For the question, PAD_UP goes to the consenting answer and PAD_CROSS gives it. For a
        // refusal the same presses just close the notice.
        for (const u16 button : {PAD_UP, PAD_CROSS}) {
            press(button);
        }
        // The answer is the same whether the item was discarded or refused, so the row has to tell
        // the two apart.
        EXPECT_EQ(answerWithin(panel, 3), ITEM_MENU_RESULT_COMMAND_DONE);
        EXPECT_EQ(row(0).itemId, c.notice == ITEM_MENU_NOTICE_ASK_DISCARD ? 0 : c.itemId);
        uiStartTreeClosing(panel, panel->owner);
        step(OPENING_FRAMES);
    }
    // The kind remembered in the shotgun is cleared together with the last shells.
    EXPECT_EQ(equipmentGetWeaponLoad(INVENTORY_ITEM_AS12)->primaryItemId, 0);
    EXPECT_EQ(gMcSaveData[0].state.itemLevelBonus[INVENTORY_ITEM_LEATHER_JACKET - ITEM_FIRST_ARMOR], 0);
    key = before;
}

} // namespace
