/*
 * Drives the whole screen of carried items, its list, its two panes and the choices opened from
 * them, through button presses and frames. The fixture fills eight inventory rows, of which five
 * are loose and therefore listed, and sets the weapon, its load and the suit. openScreen has to
 * run before a test uses the panel pointers or focus(). The tests then compare the drawn text, the
 * panel with the focus, the selected row and the inventory. Those that go through several cases
 * close the screen after each one, and put back the state that a case has changed.
 */
#include "gameplay/menus/carried_items.h"

#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/menu_fixture.h"

#include <array>

namespace {

constexpr s32 HELD = INVENTORY_ITEM_M4A1_GRENADE, WORN = INVENTORY_ITEM_ASSAULT_SUIT; // five slots

/// The screen of a heroine with a rifle, a suit and something in its second slot.
class CarriedItems : public MenuTest {
protected:
    // Saves each descriptor whole before its text and flags are replaced, in the order of NAMES,
    // by which the destructor restores them.
    CarriedItems() {
        for (const auto& [id, name] : NAMES) {
            descriptors.push_back(gItemDescriptors[id]);
            gItemDescriptors[id].textFields = textBytes(name);
            gItemDescriptors[id].flags = itemIsArmor(id) ? ITEM_FLAG_UNWEARABLE : 0;
        }
        hold(HELD, WORN);
        // The rifle and the suit are in use and the GPS is in slot 2. That leaves rounds,
        // Mongoose, jacket, flare and magnum rounds as rows 0 to 4 of the list, with "Sort" as row
        // 5.
        carry({{HELD, -1, 1},
               {WORN, -1, 1},
               {INVENTORY_ITEM_556_RIFLE_ROUND, 0, 90},
               {INVENTORY_ITEM_GPS, 2, 1},
               {INVENTORY_ITEM_MONGOOSE, 0, 1},
               {INVENTORY_ITEM_LEATHER_JACKET, 0, 1},
               {INVENTORY_ITEM_FLARE, 0, 1},
               {INVENTORY_ITEM_44_MAGNUM, 0, 50}});
    }
    ~CarriedItems() override {
        for (size_t i = 0; i != descriptors.size(); i++) {
            gItemDescriptors[NAMES[i].id] = descriptors[i];
        }
    }

    // Zero stands for nothing held or worn; other numbers count from one. Only a weapon that has a
    // load gets the thirty rounds.
    static void hold(s32 weapon, s32 armor) {
        gPlayerStatus.weapon = static_cast<u8>(weapon ? weapon - ITEM_FIRST_WEAPON + 1 : 0);
        gPlayerStatus.armor = static_cast<u8>(armor ? armor - ITEM_FIRST_ARMOR + 1 : 0);
        if (EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weapon)) {
            *load = {.primaryItemId = INVENTORY_ITEM_556_RIFLE_ROUND, .primaryQty = 30};
        }
    }
    void openScreen() {
        items = open(ITEM_MENU_PANEL_ITEMS);
        // The list gives up the focus at once, so that the weapon pane can have it, as the cursor
        // begins there.
        items->panel.control = 0;
        step(3 * OPENING_FRAMES);
        // The panes are opened by the list's own task and tried again until they find room, so
        // their pointers are read only after these frames.
        weapon = gItemMenuDestinationPanes[ITEM_MENU_PANE_WEAPON];
        armor = gItemMenuDestinationPanes[ITEM_MENU_PANE_ARMOR];
    }
    void pressAll(const std::vector<u16>& buttons) {
        for (const u16 button : buttons) {
            press(button);
            step(16); // the cursor and the list come to rest
        }
    }
    /// As the command "Move" does.
    void move(s32 itemId) {
        // Row and mode are both set before the step. With the mode off, the next frame's row
        // callback could replace the selected row.
        gItemMenuSelectedRow = rowOf(itemId);
        gItemMenuDestinationSelectionMode = 1;
        step();
    }
    static InventoryItemRow* rowOf(s32 itemId) { return inventoryFindLastCarriedItemRow(itemId); }
    // The names are joined, so two panels with the focus at once would give a text such as
    // "itemsweapon" and fail the comparison.
    std::string focus() const {
        return std::string(items->panel.control == 1 ? "items" : "") +
               (weapon->panel.control == 1 ? "weapon" : "") + (armor->panel.control == 1 ? "armor" : "");
    }
    static bool has(const std::string& text, const char* line) {
        // Matches whole lines only: "60" isn't found in "160". The line break put in front lets
        // the first line match as well.
        return ('\n' + text).find(std::string("\n") + line + "\n") != std::string::npos;
    }

    UiObject *items, *weapon, *armor;

private:
    struct Name {
        s32 id;
        const char* text;
    };
    static constexpr Name NAMES[] = {
        {HELD, "Rifle\nr\nr\n\n\n\n"},
        {WORN, "Suit\ns\ns\n\n\n\n"},
        {INVENTORY_ITEM_556_RIFLE_ROUND, "Rounds\n.\n.\n\n\n\n"},
        {INVENTORY_ITEM_GPS, "GPS\n.\n.\n\n\n\n"},
        {INVENTORY_ITEM_MONGOOSE, "Mongoose\n.\n.\n\n\n\n"},
        {INVENTORY_ITEM_LEATHER_JACKET, "Jacket\n.\n.\n\n\n\n"},
        {INVENTORY_ITEM_FLARE, "Flare\n.\n.\n\n\n\n"},
        {INVENTORY_ITEM_44_MAGNUM, "Magnum\n.\n.\n\n\n\n"},
    };
    std::vector<ItemDesc> descriptors;
};

TEST_F(CarriedItems, ListsWhatIsLoose) {
    openScreen();
    EXPECT_EQ(focus(), "weapon");
    const std::string text = read();
    const auto find = [&text](const char* name) { return text.find(name); };
    EXPECT_TRUE(has(text, "60")) << "ninety rounds, thirty of them loaded";
    EXPECT_LT(find("Mongoose"), find("Jacket"));
    EXPECT_LT(find("Flare"), find("Sort"));
    EXPECT_EQ(find("GPS"), text.rfind("GPS")) << "only in its slot";
    EXPECT_EQ(find("Rifle"), text.rfind("Rifle")) << "only in the pane";
    EXPECT_TRUE(has(text, "8/12"));

    const s32 cursor = panelCursorY();
    inventoryClearItems(inventoryCarriedRange());
    // The inventory is emptied first and then the hand and body, so that neither the list nor the
    // panes have an item left.
    hold(0, 0);
    step(20);
    EXPECT_EQ(panelCursorY(), cursor) << "the empty pane leaves it where it is";
    // The count is now 0 + 1, so Down wraps from "Sort" to itself, and Cross sorts an empty
    // inventory.
    pressAll({PAD_RIGHT, PAD_CROSS, PAD_DOWN});
    EXPECT_EQ(focus(), "items") << "there is nothing but \"Sort\"";
    EXPECT_TRUE(has(read(), "Sort"));
}

TEST_F(CarriedItems, TheCursorSeesEveryRow) {
    // The fixture fills rows 0 to 7 and the flares below rows 8 to 15, more than the twelve rows
    // there are otherwise. Listed are 5 + 8 items, and with "Sort" 14 rows, of which nine are in
    // view.
    gMcSaveData[0].state.carriedItems.rowCount = 20;
    for (s32 i = 8; i != 16; i++) {
        *inventoryGetRow(inventoryCarriedRange(), i) = {INVENTORY_ITEM_FLARE, 0, 1};
    }
    openScreen();
    pressAll({PAD_RIGHT});
    for (const u16 button : {PAD_DOWN, PAD_UP}) {
        std::vector<const InventoryItemRow*> seen;
        for (s32 i = 0; i != 14; i++) { // thirteen items and "Sort"
            // "Sort" enters the list as null, so it counts as one of the fourteen different rows.
            seen.push_back(gItemMenuSelectedRow);
            press(button);
            s32 frames = 0;
            // The selected row changes only when its callback runs, and that happens only for rows
            // in view. If it hasn't changed after 20 frames, the view has lost the cursor.
            do {
                step();
            } while (gItemMenuSelectedRow == seen.back() && ++frames < 20);
            EXPECT_LT(frames, 20) << "the selected row isn't run: it lies outside the view";
        }
        // Compared before the sort, which would put another row to the front.
        EXPECT_EQ(gItemMenuSelectedRow, seen.front()) << "once round";
        std::ranges::sort(seen);
        // std::ranges::unique returns the leftover tail, so a size of 0 means that no row was seen
        // twice.
        EXPECT_EQ(std::ranges::unique(seen).size(), 0u);
    }

    // The view has turned past the end when an item goes.
    pressAll(std::vector<u16>(14, PAD_DOWN));
    *inventoryGetRow(inventoryCarriedRange(), 15) = {};
    // Cleared so that the value checked below can only come from the row drawn in the next frame.
    // 14 rows become 13, and the view goes back to the selected first one.
    gItemMenuSelectedRow = nullptr;
    step();
    EXPECT_EQ(itemIdOf(gItemMenuSelectedRow), INVENTORY_ITEM_556_RIFLE_ROUND);
}

TEST_F(CarriedItems, TheFocusGoesWhereTheCursorPoints) {
    // `row` is the place within the panel that has the focus. In the armor pane -1 is the suit
    // itself and 1 its second slot, where the GPS is.
    struct Case {
        std::vector<u16> buttons;
        const char* focus;
        s32 row;
    };
    for (const Case& c : {
             Case{{PAD_RIGHT}, "items", 0}, Case{{PAD_DOWN, PAD_DOWN}, "weapon", 2},
             Case{{PAD_DOWN, PAD_DOWN, PAD_RIGHT}, "items", 3}, // its rows lie closer
             Case{{PAD_DOWN, PAD_DOWN, PAD_DOWN}, "armor", -1},
             Case{{PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_UP}, "weapon", 2},
             Case{{PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN}, "armor", 1},
             Case{{PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_UP}, "armor", -1},
             Case{{PAD_RIGHT, PAD_LEFT}, "weapon", 0},
             Case{{PAD_RIGHT, PAD_UP, PAD_LEFT}, "armor", -1}, // "Sort" is the sixth row
         }) {
        SCOPED_TRACE(testing::PrintToString(c.buttons));
        openScreen();
        pressAll(c.buttons);
        EXPECT_EQ(focus(), c.focus);
        const InventoryItemRow* const selected = gItemMenuSelectedRow;
        // In the weapon pane row 0 is the rifle, and row 2 has no carried item. In the list row 0
        // is the rounds and row 3 the flare.
        const s32 expected = c.focus == std::string("weapon") ? (c.row == 0 ? HELD : INVENTORY_ITEM_NONE)
                             : c.focus == std::string("items")
                                 ? (c.row == 0 ? INVENTORY_ITEM_556_RIFLE_ROUND : INVENTORY_ITEM_FLARE)
                                 : (c.row == 1 ? INVENTORY_ITEM_GPS : WORN);
        EXPECT_EQ(itemIdOf(selected), expected);
        uiStartTreeClosing(items, items->owner);
        step(OPENING_FRAMES);
    }
}

TEST_F(CarriedItems, AMovedItemGoesWhereItFits) {
    // `way` leads from the weapon to the destination: one Down to its ammunition, three to the
    // suit, four and five to the first and second slot. The last four fields are the state
    // expected afterwards.
    struct Case {
        s32 itemId;
        std::vector<u16> way;
        bool fits;
        s32 held, worn, loaded, slot;
    };
    constexpr s32 ROUNDS = INVENTORY_ITEM_556_RIFLE_ROUND;
    // The Mongoose replaces the rifle, whose load is then expected to be empty. What doesn't fit
    // has to leave hand, body, load and slots as they were.
    for (const Case& c : {
             Case{INVENTORY_ITEM_MONGOOSE, {}, true, INVENTORY_ITEM_MONGOOSE, WORN, 0, 0},
             Case{INVENTORY_ITEM_FLARE, {}, false, HELD, WORN, ROUNDS, 0},
             Case{ROUNDS, {PAD_DOWN}, true, HELD, WORN, ROUNDS, 0},
             Case{INVENTORY_ITEM_44_MAGNUM, {PAD_DOWN}, false, HELD, WORN, ROUNDS, 0},
             Case{INVENTORY_ITEM_LEATHER_JACKET,
                  {PAD_DOWN, PAD_DOWN, PAD_DOWN},
                  true,
                  HELD,
                  INVENTORY_ITEM_LEATHER_JACKET,
                  ROUNDS,
                  0},
             Case{INVENTORY_ITEM_FLARE, {PAD_DOWN, PAD_DOWN, PAD_DOWN}, false, HELD, WORN, ROUNDS, 0},
             Case{INVENTORY_ITEM_FLARE,
                  {PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN},
                  true,
                  HELD,
                  WORN,
                  ROUNDS,
                  2},
             Case{INVENTORY_ITEM_LEATHER_JACKET,
                  {PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN},
                  false,
                  HELD,
                  WORN,
                  ROUNDS,
                  0},
         }) {
        SCOPED_TRACE(std::to_string(c.itemId) + " after " + std::to_string(c.way.size()));
        // An accepted move changes both the inventory and the player, so each case starts from
        // copies of the two.
        const McSaveState before = gMcSaveData[0].state;
        const PlayerStatus player = gPlayerStatus;
        openScreen();
        pressAll(c.way);
        move(c.itemId);
        // Cleared after the screen is open and the move has begun, so that only the confirm that
        // follows can identify the item.
        itemSetIdentified(c.itemId, 0);
        pressAll({PAD_CROSS});
        EXPECT_EQ(gItemMenuDestinationSelectionMode, 0);
        // An accepted item leaves the focus in the pane; a refused one sends it back to the list.
        EXPECT_EQ(focus() == "items", !c.fits);
        EXPECT_EQ(heldWeapon(), c.held);
        EXPECT_EQ(wornArmor(), c.worn);
        EXPECT_EQ(equipmentGetWeaponLoad(HELD)->primaryItemId, c.loaded);
        // Equipped rows may carry -1 and loose ones 0. Both count as no slot here.
        EXPECT_EQ(std::max<s32>(rowOf(c.itemId)->attachSlot, 0), c.slot);
        EXPECT_TRUE(has(read(), "Rifle")) << "in the pane or in the list";
        // The GPS keeps slot 2 unless the flare takes it or the jacket replaces the suit.
        EXPECT_EQ(rowOf(INVENTORY_ITEM_GPS)->attachSlot == 2, c.slot == 0 && c.worn == WORN);
        // Taking an item in hand, wearing it or loading it identifies it; putting it into a slot
        // doesn't.
        EXPECT_EQ(itemIsIdentified(c.itemId), c.fits && c.slot == 0);
        uiStartTreeClosing(items, items->owner);
        step(OPENING_FRAMES);
        gMcSaveData[0].state = before;
        gPlayerStatus = player;
    }
}

TEST_F(CarriedItems, AMoveEndsInTheList) {
    openScreen();
    // Row 1 of the list is the Mongoose, which is row 4 of the inventory, because the rifle, the
    // suit and the GPS aren't listed. The magnum rounds have to arrive there.
    pressAll({PAD_RIGHT, PAD_DOWN});
    move(INVENTORY_ITEM_44_MAGNUM);
    press(PAD_CROSS);
    EXPECT_EQ(inventoryGetRow(inventoryCarriedRange(), 4)->itemId, INVENTORY_ITEM_44_MAGNUM);
    EXPECT_EQ(gItemMenuDestinationSelectionMode, 0);

    // Sorting may put another item into the row that waits.
    pressAll({PAD_UP, PAD_UP});
    // Two Ups from row 1 pass row 0 and wrap to "Sort", so the confirm sorts instead of moving.
    // The move has to end all the same.
    move(INVENTORY_ITEM_FLARE);
    press(PAD_CROSS);
    EXPECT_EQ(gItemMenuDestinationSelectionMode, 0);

    move(INVENTORY_ITEM_FLARE);
    // The first Circle only gives up the move and leaves the screen without a result. The second
    // one, with no move under way, goes back to the main screen.
    press(PAD_CIRCLE);
    EXPECT_EQ(gItemMenuDestinationSelectionMode, 0);
    EXPECT_EQ(items->result, 0);
    press(PAD_CIRCLE);
    EXPECT_EQ(items->result, UI_RESULT_CONFIRMED);
    EXPECT_EQ(items->resultValue, ITEM_MENU_PANEL_MAIN);
}

TEST_F(CarriedItems, CancelInAPaneLeavesTheScreen) {
    // Once from the weapon and once from the suit: the pane has the focus, yet the answer has to
    // appear on the list's panel.
    for (const std::vector<u16>& way : {std::vector<u16>{}, {PAD_DOWN, PAD_DOWN, PAD_DOWN}}) {
        openScreen();
        pressAll(way);
        press(PAD_CIRCLE);
        EXPECT_EQ(items->result, UI_RESULT_CONFIRMED);
        EXPECT_EQ(items->resultValue, ITEM_MENU_PANEL_MAIN);
        press(PAD_START);
        // Start is pressed in the pane, and a further frame brings its answer to the list's panel.
        step();
        EXPECT_EQ(items->result, UI_RESULT_CANCELLED);
        uiStartTreeClosing(items, items->owner);
        step(OPENING_FRAMES);
    }
}

TEST_F(CarriedItems, AllPanelsCloseWithTheScreen) {
    openScreen();
    pressAll({PAD_CROSS}); // the choice of weapons covers the panes
    step(3 * OPENING_FRAMES);
    press(PAD_START);
    step(2);
    EXPECT_EQ(items->result, UI_RESULT_CANCELLED);
    uiStartTreeClosing(items, items->owner);
    step(2 * OPENING_FRAMES);
    // An empty task list shows that the choice, the panes and the count went with the screen and
    // left no task running.
    EXPECT_EQ(gTaskDefaultList.next, nullptr);
}

// --- Choices

TEST_F(CarriedItems, AnotherWeaponIsChosen) {
    openScreen();
    pressAll({PAD_CROSS});
    step(3 * OPENING_FRAMES);
    const std::string text = read();
    EXPECT_TRUE(has(text, "Mongoose"));
    EXPECT_FALSE(has(text, "Magnum")) << "the list is covered";
    // The held rifle is the first row, so one Down reaches the Mongoose.
    pressAll({PAD_DOWN});
    press(PAD_CROSS);
    EXPECT_EQ(soundsStarted, std::vector<s32>{ITEM_MENU_SOUND_EQUIP});
    EXPECT_EQ(heldWeapon(), INVENTORY_ITEM_MONGOOSE);
}

TEST_F(CarriedItems, WithoutAnotherOneThereIsNoChoice) {
    struct Case {
        s32 loose, held;
        std::vector<u16> way;
        const char* text;
    };
    // With something in use, the only alternative is taken away and a notice is expected. In the
    // second case the hand is empty and the Mongoose goes instead, so the rifle is the one weapon
    // left to choose and the list opens.
    for (const Case& c : {
             Case{INVENTORY_ITEM_MONGOOSE, HELD, {}, "I have no other weapons."},
             Case{HELD, 0, {}, nullptr},
             Case{INVENTORY_ITEM_LEATHER_JACKET,
                  HELD,
                  {PAD_DOWN, PAD_DOWN, PAD_DOWN},
                  "I have no other armor."},
         }) {
        SCOPED_TRACE(c.text ? c.text : "a choice of one");
        const McSaveState before = gMcSaveData[0].state;
        *rowOf(c.held ? c.loose : INVENTORY_ITEM_MONGOOSE) = {};
        // The player is set anew for each case, so only the inventory needs to be put back at the
        // end.
        hold(c.held, WORN);
        openScreen();
        pressAll(c.way);
        pressAll({PAD_CROSS});
        const std::string text = read(2 * OPENING_FRAMES);
        EXPECT_EQ(has(text, c.text ? c.text : "I have no other weapons."), c.text != nullptr);
        // The flag for the open detail tells the two outcomes apart: set for a real choice, clear
        // for a mere notice.
        EXPECT_EQ(gItemMenuEquipmentDetailOpen, !c.text);
        uiStartTreeClosing(items, items->owner);
        step(OPENING_FRAMES);
        gMcSaveData[0].state = before;
    }
}

TEST_F(CarriedItems, AttachmentsMoveFromSlotToSlot) {
    openScreen();
    pressAll({PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN}); // the first slot, which is free
    pressAll({PAD_CROSS});
    const std::string text = read(3 * OPENING_FRAMES);
    EXPECT_TRUE(has(text, "Mongoose"));
    EXPECT_FALSE(has(text, "Rifle")) << "it is in her hand";
    EXPECT_FALSE(has(text, "Jacket")) << "armour doesn't fit";
    pressAll({PAD_DOWN, PAD_CROSS});
    // The GPS was in slot 2. It has to move to slot 1 and leave the old slot empty, not occupy
    // both.
    EXPECT_EQ(rowOf(INVENTORY_ITEM_GPS)->attachSlot, 1);
    EXPECT_EQ(inventoryFindAttachedRow(2), nullptr);

    // An occupied slot has commands; they open the same list.
    UiObject* const picker = open(ITEM_MENU_PANEL_ATTACHMENT_PICKER, 1, armor);
    step(3 * OPENING_FRAMES);
    pressAll({PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN});
    EXPECT_TRUE(has(read(), "Remove from armor"));
    press(PAD_CROSS);
    EXPECT_EQ(picker->result, ITEM_MENU_RESULT_COMMAND_DONE);
    EXPECT_EQ(rowOf(INVENTORY_ITEM_GPS)->attachSlot, INVENTORY_ATTACHMENT_NONE);
}

TEST_F(CarriedItems, AmmunitionAsksForAWeaponAtHand) {
    const auto answer = [this](s32 itemId, const char* line, bool isThere) {
        UiObject* const panel = open(ITEM_MENU_PANEL_WEAPON_CHOICE, itemId);
        EXPECT_EQ(has(read(), line), isThere) << line;
        uiStartTreeClosing(panel, panel->owner);
        step(OPENING_FRAMES);
    };
    answer(INVENTORY_ITEM_556_RIFLE_ROUND, "Rifle", true);
    // The Mongoose is carried but loose, and that isn't enough. Once it sits in slot 3 of the
    // suit, the same ammunition finds it.
    answer(INVENTORY_ITEM_44_MAGNUM, "No applicable weapon equipped.", true);
    rowOf(INVENTORY_ITEM_MONGOOSE)->attachSlot = 3;
    answer(INVENTORY_ITEM_44_MAGNUM, "Mongoose", true);

    UiObject* const notice = open(ITEM_MENU_PANEL_WEAPON_CHOICE, INVENTORY_ITEM_BUCKSHOT);
    // The count begins with the frames that opening the panel has already used, so it can be
    // compared with the full timeout. The limit of 300 ends the loop if the notice never answers
    // by itself.
    s32 frames = OPENING_FRAMES;
    for (; !notice->result && frames < 300; frames++) {
        step();
    }
    EXPECT_EQ(frames, ITEM_MENU_NOTICE_TIMEOUT_TICKS);
    EXPECT_EQ(notice->result, ITEM_MENU_RESULT_COMMAND_DONE);
}

} // namespace
