/*
 * Checks the panels that load, unload, equip and attach weapons against a small fixed inventory.
 * The fixture puts a rifle with two loads into the hand and gives a second weapon a load from the
 * same inventory, so that what is free differs from what is carried. A test sets which load is
 * meant, opens a panel and presses buttons, then compares the drawn text, the panel's result and
 * the weapon's load. Panels are closed between two openings, so that one doesn't mix with the
 * next.
 */
#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/menu_fixture.h"

namespace {

constexpr s32 HELD = INVENTORY_ITEM_M4A1_GRENADE;

/// A rifle with a grenade launcher, and rounds for both; another weapon has some of them.
class Ammunition : public MenuTest {
protected:
    // The descriptors are global. Whole copies are kept in the order of NAMES, and the destructor
    // relies on that order to put them back.
    Ammunition() {
        for (const auto& [id, name] : NAMES) {
            descriptors.push_back(gItemDescriptors[id]);
            gItemDescriptors[id].textFields = textBytes(name);
        }
        // Weapons are numbered from one here: the id ITEM_FIRST_WEAPON gives 1.
        gPlayerStatus.weapon = HELD - ITEM_FIRST_WEAPON + 1;
        carry({{HELD, -1, 1},
               {INVENTORY_ITEM_M249, 1, 1},
               {INVENTORY_ITEM_556_RIFLE_ROUND, 0, 90},
               {INVENTORY_ITEM_PARALIZER, 0, 14},
               {INVENTORY_ITEM_GRENADE_ROUND, 0, 1},
               {INVENTORY_ITEM_TONFA_BATON, 2, 1},
               {INVENTORY_ITEM_PA3, 0, 1}});
        *held() = {.primaryItemId = INVENTORY_ITEM_556_RIFLE_ROUND,
                   .primaryQty = 11,
                   .secondaryItemId = INVENTORY_ITEM_GRENADE_ROUND,
                   .secondaryQty = 1};
        *equipmentGetWeaponLoad(INVENTORY_ITEM_M249) = {.primaryItemId = INVENTORY_ITEM_PARALIZER,
                                                        .primaryQty = 14};
    }
    ~Ammunition() override {
        for (size_t i = 0; i != descriptors.size(); i++) {
            gItemDescriptors[NAMES[i].id] = descriptors[i];
        }
    }

    static EquipmentWeaponLoad* held() { return equipmentGetWeaponLoad(HELD); }
    // The panel's argument carries only the weapon, so the global selection has to be set before
    // the panel opens.
    UiObject* choose(ItemMenuLoadSelection selection, s32 weapon = HELD) {
        gItemMenuWeaponLoadSelection = selection;
        return open(ITEM_MENU_PANEL_AMMO_CHOICE, weapon);
    }
    void close(UiObject* panel) {
        uiStartTreeClosing(panel, panel->owner);
        step(OPENING_FRAMES);
    }

private:
    struct Name {
        s32 id;
        const char* text;
    };
    static constexpr Name NAMES[] = {
        {INVENTORY_ITEM_556_RIFLE_ROUND, "Rounds\n.\n.\n\n\n\n"},
        {INVENTORY_ITEM_PARALIZER, "Paralizer\n.\n.\n\n\n\n"},
        {INVENTORY_ITEM_GRENADE_ROUND, "Grenade\n.\n.\n\n\n\n"},
        {INVENTORY_ITEM_TONFA_BATON, "Baton\n.\n.\n\n\n\n"},
    };
    std::vector<ItemDesc> descriptors;
};

TEST_F(Ammunition, ListsWhatIsLeftForALoad) {
    const auto listed = [this](ItemMenuLoadSelection selection) {
        UiObject* const panel = choose(selection);
        const std::string text = read();
        close(panel);
        return text;
    };
    // 90 rounds carried less the 11 in the rifle leave 79. All 14 Paralizer sit in the M249, so
    // they get no row.
    EXPECT_EQ(listed(ITEM_MENU_LOAD_PRIMARY), "79\nRounds\nRemove ammunition\n") << "the M249 has the others";
    // For both loads at once the rifle's own count as free again: 79 + 11 rounds, and 0 + 1
    // grenade.
    EXPECT_EQ(listed(ITEM_MENU_LOAD_BOTH), "90\nRounds\n1\nGrenade\n") << "its own may be loaded anew";
    EXPECT_EQ(listed(ITEM_MENU_LOAD_SECONDARY), "NOTICE\nYou do not have the correct ammo.\n")
        << "the only grenade is loaded";
}

TEST_F(Ammunition, LoadsAndRemoves) {
    UiObject* panel = choose(ITEM_MENU_LOAD_PRIMARY);
    press(PAD_CROSS);
    step(OPENING_FRAMES);
    // Loading fills the rifle up from 11 to 30; the 79 free rounds are more than enough.
    EXPECT_EQ(held()->primaryQty, 30);
    EXPECT_TRUE(read().find("Loaded\nRounds.\n") != std::string::npos);
    press(PAD_CROSS);
    step();
    EXPECT_EQ(panel->result, ITEM_MENU_RESULT_COMMAND_DONE);
    close(panel);

    // The second pass finds the load already empty, so its notice has no item to name. The grenade
    // has to survive both passes.
    for (const char* notice : {"Removed\nRounds.\n", "Removed ammunition.\n"}) {
        panel = choose(ITEM_MENU_LOAD_PRIMARY);
        press(PAD_DOWN);
        step(OPENING_FRAMES);
        press(PAD_CROSS);
        step(OPENING_FRAMES);
        EXPECT_TRUE(read().find(notice) != std::string::npos) << notice;
        EXPECT_EQ(held()->primaryItemId, 0);
        EXPECT_EQ(held()->secondaryQty, 1);
        close(panel);
    }
}

TEST_F(Ammunition, AWeaponWithoutLoadIsSimplyEquipped) {
    // The flag is or-ed into the item id, so that both travel in the panel's one argument.
    UiObject* panel = choose(ITEM_MENU_LOAD_BOTH, INVENTORY_ITEM_TONFA_BATON | ITEM_MENU_JUST_EQUIPPED);
    EXPECT_EQ(read(), "EQUIP\nEquipped\nBaton.\n");
    press(PAD_CIRCLE);
    EXPECT_EQ(panel->result, ITEM_MENU_RESULT_COMMAND_DONE);
    close(panel);
    panel = choose(ITEM_MENU_LOAD_BOTH, INVENTORY_ITEM_PA3 | ITEM_MENU_JUST_EQUIPPED);
    press(PAD_CIRCLE);
    EXPECT_EQ(panel->result, UI_RESULT_CONFIRMED) << "the choice of a weapon stays open";
}

TEST_F(Ammunition, TheEquipNoticeEquips) {
    open(ITEM_MENU_PANEL_EQUIP_NOTICE, INVENTORY_ITEM_TONFA_BATON);
    EXPECT_EQ(heldWeapon(), INVENTORY_ITEM_TONFA_BATON);
    // The baton came from slot 2, so the rifle lands there, with its 11 rounds still loaded.
    EXPECT_EQ(inventoryFindAttachedRow(2)->itemId, HELD) << "they change places";
    EXPECT_EQ(held()->primaryQty, 11);
}

TEST_F(Ammunition, TheAttachNoticeNamesTheItem) {
    open(ITEM_MENU_PANEL_ATTACH_NOTICE, INVENTORY_ITEM_TONFA_BATON);
    EXPECT_EQ(read(), "ATTACH\nEquipped\nBaton.\n");
}

} // namespace
