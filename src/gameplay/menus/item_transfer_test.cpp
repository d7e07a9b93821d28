/*
 * Drives the transfer screen with button presses and checks rows, quantities, weapon loads, drawn
 * text and the screen's result. The fixture sets up a known carried list, fills a box or the
 * battle reward range, publishes the matching pickup and then opens the screen; that order
 * matters, because the screen starts from what was published. From then on side 0 is the box or
 * battlefield and side 1 is what she carries. Loads, player status and item descriptors are
 * global, so the fixture sets them afresh and restores the descriptors afterwards.
 */
#include "gameplay/menus/item_transfer.h"

#include "gameplay/items/equipment.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/menu_fixture.h"
#include "main/memory/stages.h"

#include <array>

namespace {

constexpr s32 BOX = 6, HELD = INVENTORY_ITEM_M93R, WORN = INVENTORY_ITEM_TACTICAL_VEST;
constexpr s32 AMMO = INVENTORY_ITEM_9MM_PB;

class Transfer : public MenuTest {
protected:
    Transfer() {
        // The originals are saved in the order of NAMES, so that the destructor can restore them
        // by the same index.
        for (const auto& [id, name] : NAMES) {
            descriptors.push_back(gItemDescriptors[id]);
            gItemDescriptors[id].textFields = textBytes(name);
        }
        // The equipped weapon is stored as an index counted from 1: the first weapon's id gives 1.
        gPlayerStatus = {.hp = 20, .hpMax = 90, .weapon = HELD - ITEM_FIRST_WEAPON + 1};
        gPlayerStatus.armor = WORN - ITEM_FIRST_ARMOR + 1;
        *equipmentGetWeaponLoad(HELD) = {.primaryItemId = AMMO, .primaryQty = 20};
        // The tests rely on these places: row 0 the handgun, 1 the vest, 2 the 70 rounds in slot
        // 3, 3 the medicine in slot 2. Row 4 is the first free one; slot -1 goes with what is
        // equipped.
        carry({{HELD, -1, 1}, {WORN, -1, 1}, {AMMO, 3, 70}, {INVENTORY_ITEM_RECOVERY_1, 2, 1}});
    }
    ~Transfer() override {
        for (size_t i = 0; i != descriptors.size(); i++) {
            gItemDescriptors[NAMES[i].id] = descriptors[i];
        }
        gGameSession->uiOpen = 0;
    }

    void openBox(std::initializer_list<InventoryItemRow> items) {
        fill(gInventoryContainerRanges[BOX], items);
        // The low part of the published kind is the box number, here 0x706. The battlefield below
        // publishes 0x700 and opens with argument 1.
        itemPickupPublish(9, 0x700 | BOX);
        openScreen(0);
    }
    void openBattleField(std::initializer_list<InventoryItemRow> items) {
        fill(gInventoryBattleRewardRange, items);
        itemPickupPublish(9, 0x700);
        openScreen(1);
    }
    /// With time for the panels to open and for the cursor to rest.
    void press(std::initializer_list<u16> buttons) {
        for (const u16 button : buttons) {
            MenuTest::press(button);
            step(OPENING_FRAMES);
        }
    }

    // Goes through the screen's own ranges, so a screen must be open before this is used.
    static InventoryItemRow& box(s32 row) { return *inventoryGetRow(&gItemMenuTransferRanges[0], row); }
    static InventoryItemRow& hers(s32 row) { return *inventoryGetRow(inventoryCarriedRange(), row); }
    static s32 quantityIn(s32 side, s32 itemId) {
        return inventoryGetItemQuantity(&gItemMenuTransferRanges[side], itemId);
    }

    UiObject* screen = nullptr;

private:
    static void fill(const InventoryItemRange& range, std::initializer_list<InventoryItemRow> items) {
        // Clearing first leaves the rows after the given items empty, whatever an earlier case put
        // there.
        inventoryClearItems(&range);
        s32 i = 0;
        for (const InventoryItemRow& item : items) {
            itemSetIdentified(item.itemId, 1);
            *inventoryGetRow(&range, i++) = item;
        }
    }
    void openScreen(s32 argument) {
        screen = open(gItemMenuTransferScreenDescriptor, argument);
        step(2 * OPENING_FRAMES);
    }

    struct Name {
        s32 id;
        const char* text;
    };
    // The first line is the name and the second the description; the tests look for both in the
    // drawn text.
    static constexpr Name NAMES[] = {
        {HELD, "Handgun\nIt fires thrice.\n\n\n\n\n"},
        {WORN, "Vest\n\n\n\n\n\n"},
        {AMMO, "Rounds\n\n\n\n\n\n"},
        {INVENTORY_ITEM_RECOVERY_1, "Medicine\nIt heals.\n\n\n\n\n"},
        {INVENTORY_ITEM_P08, "Pistol\nIt is old.\n\n\n\n\n"},
        {INVENTORY_ITEM_FLARE, "Flare\nIt blinds.\n\n\n\n\n"},
        {INVENTORY_ITEM_BUCKSHOT, "Shells\nThey scatter.\n\n\n\n\n"},
    };
    std::vector<ItemDesc> descriptors;
};

constexpr u16 OK = PAD_CROSS, BACK = PAD_CIRCLE;

TEST_F(Transfer, ShowsBothSidesAndWhatIsSelected) {
    openBox({{INVENTORY_ITEM_FLARE, 0, 1}, {INVENTORY_ITEM_BUCKSHOT, 0, 31}});
    EXPECT_TRUE(shows("ITEM BOX\n"));
    EXPECT_TRUE(shows("PLAYER ITEM\n"));
    // The quantity is drawn before the name.
    EXPECT_TRUE(shows("31\nShells\n"));
    EXPECT_TRUE(shows("70\nE\nRounds\n")) << "the loaded ones, too";
    EXPECT_TRUE(shows("They scatter.\n"));
    press({PAD_RIGHT});
    EXPECT_TRUE(shows("It fires thrice.\n"));
    press({PAD_LEFT, PAD_DOWN, OK});
    EXPECT_TRUE(shows("Move\nSwitch\n"));
    EXPECT_EQ(gGameSession->uiOpen, 1);
    // The first press closes the commands, the second the screen.
    press({BACK, BACK});
    EXPECT_EQ(screen->result, UI_RESULT_CANCELLED);
    EXPECT_EQ(screen->resultValue, ITEM_MENU_ANSWER_NO);
    EXPECT_EQ(gGameSession->uiOpen, 0);
}

TEST_F(Transfer, ThingsMoveAndWeaponsArriveEmpty) {
    openBox({{INVENTORY_ITEM_P08, 0, 1}, {INVENTORY_ITEM_FLARE, 0, 1}});
    *equipmentGetWeaponLoad(INVENTORY_ITEM_P08) = {.primaryItemId = AMMO, .primaryQty = 7};
    press({OK, OK}); // "Move" is the first command
    // She had rows 0 to 3 filled, so the pistol lands in row 4; its 7 rounds are no longer loaded
    // on arrival.
    EXPECT_EQ(hers(4).itemId, INVENTORY_ITEM_P08);
    EXPECT_EQ(equipmentGetWeaponLoad(INVENTORY_ITEM_P08)->primaryQty, 0);
    EXPECT_EQ(box(0).itemId, INVENTORY_ITEM_NONE);

    // Three steps down reach the medicine in row 3. It fills the gap the pistol left in row 0 of
    // the box, which shows that the flare behind it has not moved up, and it loses its slot 2.
    press({PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_DOWN, OK, OK});
    EXPECT_EQ(box(0).itemId, INVENTORY_ITEM_RECOVERY_1);
    EXPECT_EQ(box(0).attachSlot, 0);
    EXPECT_EQ(hers(3).itemId, INVENTORY_ITEM_NONE);
}

TEST_F(Transfer, RefusesWithoutTouchingARow) {
    enum Way { MOVE, SWITCH_IT, SWITCH_WITH };
    struct Case {
        const char* notice;
        Way way;
        // With MOVE and SWITCH_IT this is the row whose command is chosen; with SWITCH_WITH it is
        // the row picked as the partner.
        s32 side, row;
        bool isFull = false, isBoxWithHandgun = false;
    };
    constexpr Case CASES[] = {
        {"Cannot move equipped items.", MOVE, 1, 0},
        {"Cannot move equipped items.", SWITCH_IT, 1, 1},
        {"Cannot switch with equipped items.", SWITCH_WITH, 1, 1},
        {"Cannot switch with ammunition.", SWITCH_WITH, 1, 2},
        {"Destination full.", MOVE, 0, 0, true},
        {"Cannot move this item.", MOVE, 0, 0, false, true},
        {"Cannot move this item.", SWITCH_IT, 0, 0, false, true},
        {"Cannot switch with this item.", SWITCH_WITH, 0, 0, false, true},
    };
    for (const Case& row : CASES) {
        SCOPED_TRACE(&row - CASES);
        gMcSaveData[0].state.location.stage = STAGE_MERIDANE;
        openBox({{row.isBoxWithHandgun ? u8{HELD} : u8{INVENTORY_ITEM_FLARE}, 0, 1}});
        // Replaced after the screen has opened: the rows are still those of BOX, while the
        // published number becomes 3 for the handgun cases.
        gItemPickupPublishedKind = row.isBoxWithHandgun ? 0x703 : 0x706;
        // Together with the fixture's four rows this fills all twelve, or empties these eight
        // again after a case that had filled them.
        for (s32 i = 4; i != 12; i++) {
            hers(i) = {row.isFull ? u8{INVENTORY_ITEM_FLARE} : u8{0}, 0, u16{row.isFull}};
        }
        const auto select = [this](s32 side, s32 index) {
            // R2 goes to the carried pane; 0 presses nothing and leaves the cursor in the pane
            // where it is.
            press({static_cast<u16>(side ? PAD_R2 : 0)});
            for (s32 i = 0; i != index; i++) {
                press({PAD_DOWN});
            }
        };
        const std::vector<InventoryItemRow> before(&hers(0), &hers(12));
        if (row.way == SWITCH_WITH) {
            // An empty row of the other pane waits.
            select(!row.side, row.side ? 1 : 5);
            press({OK, OK});
            // Choosing "Switch" has already taken the cursor to the opposite pane, so no pane
            // button is pressed here, even when the partner is on side 1.
            select(0, row.row);
            press({OK});
        } else {
            select(row.side, row.row);
            press({OK});
            // "Switch" is the second command, so it needs one step down; "Move" needs none.
            press({static_cast<u16>(row.way == SWITCH_IT ? PAD_DOWN : 0), OK});
        }
        EXPECT_TRUE(shows(row.notice)) << read();
        for (s32 i = 0; i != 12; i++) {
            EXPECT_EQ(hers(i).itemId, before[static_cast<size_t>(i)].itemId);
        }
        // The next case opens a screen of its own, so this one and its panels have to be gone
        // first.
        uiStartTreeClosing(screen, screen->owner);
        step(2 * OPENING_FRAMES);
    }
}

TEST_F(Transfer, RowsChangePlaces) {
    openBox({{INVENTORY_ITEM_P08, 0, 1}, {INVENTORY_ITEM_FLARE, 0, 1}});
    *equipmentGetWeaponLoad(INVENTORY_ITEM_P08) = {.primaryItemId = AMMO, .primaryQty = 7};
    // Within a pane with their slots: the first row with the fourth.
    press({PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_DOWN, OK, PAD_DOWN, OK});
    // "Switch" has put the cursor into the box pane. PAD_RIGHT brings it back to row 3 and PAD_UP
    // to row 2, so medicine and rounds change places and keep slots 2 and 3.
    press({PAD_RIGHT, PAD_UP, OK});
    EXPECT_EQ(hers(2).itemId, INVENTORY_ITEM_RECOVERY_1);
    EXPECT_EQ(hers(2).attachSlot, 2);
    EXPECT_EQ(hers(3).itemId, AMMO);
    EXPECT_EQ(hers(3).attachSlot, 3);
    EXPECT_EQ(hers(3).qty, 70);
    // Between the panes without.
    press({OK, PAD_DOWN, OK, OK});
    // The pistol came out of the box: it takes the medicine's row but not its slot, and its 7
    // rounds are unloaded as with a plain move.
    EXPECT_EQ(hers(2).itemId, INVENTORY_ITEM_P08);
    EXPECT_EQ(hers(2).attachSlot, 0);
    EXPECT_EQ(box(0).itemId, INVENTORY_ITEM_RECOVERY_1);
    EXPECT_EQ(box(0).attachSlot, 0);
    EXPECT_EQ(equipmentGetWeaponLoad(INVENTORY_ITEM_P08)->primaryQty, 0);
    // Who changes her mind is where she began.
    press({OK, PAD_DOWN, OK, BACK, OK});
    EXPECT_TRUE(shows("Move\nSwitch\nUse\n"));
}

TEST_F(Transfer, AmmunitionIsDivided) {
    openBox({{AMMO, 0, 480}});
    // Opens the commands, takes "Move" and then works the quantity panel that ammunition brings
    // up.
    const auto split = [this](std::initializer_list<u16> buttons) {
        press({OK, OK});
        press(buttons);
    };
    press({PAD_RIGHT, PAD_DOWN, PAD_DOWN});
    // Two steps towards the box and one back move a single round: 70 becomes 69 and 480 becomes
    // 481.
    split({PAD_LEFT, PAD_LEFT, PAD_RIGHT, OK});
    EXPECT_EQ(hers(2).qty, 69);
    EXPECT_EQ(box(0).qty, 481);
    // Leaving the panel with BACK moves nothing.
    split({PAD_LEFT, BACK});
    EXPECT_EQ(hers(2).qty, 69);
    // After PAD_UP a step is larger, but it stops at the box's limit of 500: 19 rounds go, leaving
    // 50 of 69.
    split({PAD_UP, PAD_LEFT});
    EXPECT_TRUE(shows("Maximum capacity.\n"));
    press({OK});
    EXPECT_EQ(hers(2).qty, 50);
    EXPECT_EQ(box(0).qty, 500);
    // With room in the box the loaded rounds are the limit: 30 of 50 may go, 20 stay, and the box
    // has 1 + 30 = 31.
    box(0).qty = 1;
    split({PAD_UP, PAD_LEFT});
    EXPECT_TRUE(shows("Ammo loaded in a weapon\ncannot be moved.\n"));
    // The notice gives way to the button prompt, and the chosen quantity can still be confirmed.
    step(ITEM_MENU_NOTICE_TIMEOUT_TICKS);
    EXPECT_TRUE(shows("buttons.")) << read();
    press({OK});
    EXPECT_EQ(hers(2).qty, 20) << "what her handgun has loaded";
    EXPECT_EQ(box(0).qty, 31);
    // R1 takes everything from the box at once: 20 + 31 = 51, and the emptied row loses its item.
    split({PAD_R1, OK});
    EXPECT_EQ(hers(2).qty, 51);
    EXPECT_EQ(box(0).itemId, INVENTORY_ITEM_NONE);
}

TEST_F(Transfer, AFullBoxStillTakesWhatItHas) {
    openBox({{AMMO, 0, 30}});
    // Rows 1 to 9 are taken by flares, but the rounds can join row 0, so the quantity panel opens
    // instead of a refusal.
    for (s32 i = 1; i != 10; i++) {
        box(i) = {INVENTORY_ITEM_FLARE, 0, 1};
    }
    press({PAD_RIGHT, PAD_DOWN, PAD_DOWN, OK, OK});
    EXPECT_TRUE(shows("BULLET\n")) << read();
}

TEST_F(Transfer, TheBattleFieldIsLeftByItsOwnMenu) {
    openBattleField({{INVENTORY_ITEM_FLARE, 0, 1}, {AMMO, 0, 50}});
    EXPECT_TRUE(shows("BATTLE FIELD\n"));
    EXPECT_TRUE(shows("All\nSelect\nDiscard\n"));
    press({OK});
    // Her 70 and the 50 found. With nothing left on the field the screen closes by itself.
    EXPECT_EQ(quantityIn(1, AMMO), 120);
    EXPECT_EQ(quantityIn(1, INVENTORY_ITEM_FLARE), 1);
    EXPECT_EQ(inventoryCountOccupiedRows(&gInventoryBattleRewardRange), 0);
    EXPECT_EQ(screen->result, UI_RESULT_CANCELLED);
}

TEST_F(Transfer, WhatStaysOnTheBattleFieldIsNoLongerLoaded) {
    openBattleField({{INVENTORY_ITEM_FLARE, 0, 1}});
    press({PAD_DOWN, OK}); // "Select"
    press({PAD_RIGHT, PAD_DOWN, PAD_DOWN, OK, OK});
    EXPECT_EQ(quantityIn(0, AMMO), 70) << "all of it, and nobody asks how much";
    // Moving the rounds away does not touch the load yet; it is emptied when the screen closes, as
    // the last check shows.
    EXPECT_EQ(equipmentGetWeaponLoad(HELD)->primaryQty, 20);
    press({BACK});
    EXPECT_TRUE(shows("Discard\n"));
    press({BACK});
    EXPECT_EQ(screen->result, 0) << "only the cursor has moved";
    press({BACK});
    EXPECT_EQ(screen->result, UI_RESULT_CANCELLED);
    EXPECT_EQ(equipmentGetWeaponLoad(HELD)->primaryQty, 0);
}

TEST_F(Transfer, AllIsOfferedWhileThereIsRoom) {
    // Eleven of twelve rows are now taken. The 50 rounds could join row 2, but flare and pistol
    // need a row each.
    for (s32 i = 4; i != 11; i++) {
        hers(i) = {INVENTORY_ITEM_FLARE, 0, 1};
    }
    openBattleField({{INVENTORY_ITEM_FLARE, 0, 1}, {INVENTORY_ITEM_P08, 0, 1}, {AMMO, 0, 50}});
    press({PAD_UP, OK}); // steps over "All"
    EXPECT_EQ(screen->result, 0);
    press({OK, OK, BACK, PAD_UP, OK});
    EXPECT_EQ(inventoryCountOccupiedRows(&gInventoryBattleRewardRange), 2)
        << "there is one row for two things";
}

TEST_F(Transfer, ABoxThatThereIsNotClosesAtOnce) {
    // Box number 0xFF has no box. The result is there as soon as the screen is opened, without a
    // button.
    itemPickupPublish(9, 0x7FF);
    EXPECT_EQ(open(gItemMenuTransferScreenDescriptor)->result, UI_RESULT_CANCELLED);
}

} // namespace
