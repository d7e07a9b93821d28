/*
 * Opens the item information page and the key item list as a player would, and checks the text
 * they draw and the results they leave. A test first prepares global state: item descriptors, the
 * text in the disc's payload buffer and, for key items, a room task that answers a message. It
 * then opens a panel, presses buttons and steps frames. Those globals outlive a single test, so
 * the fixtures put the descriptor tables and the cutscene hold back when they are destroyed.
 */
#include "gameplay/areas/room.h"
#include "gameplay/menus/menu_fixture.h"
#include "main/disc/fs.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"

#include <cstring>

namespace {

class ItemInformation : public MenuTest {
protected:
    ItemInformation() {
        // Tests overwrite rows of these global tables, so both are copied whole here and written
        // back by the destructor.
        std::ranges::copy(gItemDescriptors, mItems);
        std::ranges::copy(gItemKeyDescriptors, mKeyItems);
        gFsReadFailed = false;
    }
    ~ItemInformation() override {
        std::ranges::copy(mItems, gItemDescriptors);
        std::ranges::copy(mKeyItems, gItemKeyDescriptors);
        loadText("");
    }
    /// As the disc's last file brought it.
    static void loadText(const char* text) {
        // The payload is handed out as const, hence the cast. strcpy checks no length, so the text
        // must fit the payload buffer.
        std::strcpy(const_cast<char*>(reinterpret_cast<const char*>(fsGetChunkPayload())), text);
    }

private:
    ItemDesc mItems[ITEM_ROW_ID_LIMIT], mKeyItems[ITEM_KEY_ITEMS];
};

TEST_F(ItemInformation, TellsFiguresAndLearnsTheName) {
    gItemDescriptors[INVENTORY_ITEM_44_POISON] = {
        .classification = 3, .textFields = textBytes("Poison\nFirst.\nSecond.\n???\n\n\n")};
    loadText("H0\nH1\nH2\nH3\nH4\nL5\nL6\nL7\n\\zAnother file");
    // Cleared first, so that the check further down proves that opening the page identified the
    // item.
    itemSetIdentified(INVENTORY_ITEM_44_POISON, 0);
    carry({{INVENTORY_ITEM_44_POISON, 0, 37}});
    UiObject* const page = open(ITEM_MENU_PANEL_INFO, INVENTORY_ITEM_44_POISON);
    const std::string text = read();
    // The search is case-sensitive: "Poison" comes from the descriptor above, while "POISON" has
    // to come from elsewhere on the page. "37/" is the 37 of the carried row.
    for (const char* line : {"Poison", "H0", "H4", "First.", "Second.", "L7", ".44Mag.", "37/", "POISON"}) {
        EXPECT_NE(text.find(line), std::string::npos) << line;
    }
    for (const char* line : {"???", "L5", "Another"}) {
        EXPECT_EQ(text.find(line), std::string::npos) << line;
    }
    EXPECT_TRUE(itemIsIdentified(INVENTORY_ITEM_44_POISON));
    press(PAD_TRIANGLE);
    EXPECT_EQ(page->result, UI_RESULT_CONFIRMED);
}

TEST_F(ItemInformation, AMissingFileShowsNoOtherItemsText) {
    // Leaves another item's text in the buffer, which a page that ignored the failed read would
    // draw.
    loadText("H0\nH1\nH2\nH3\nH4\nL5\n\\z");
    gFsReadFailed = true;
    open(ITEM_MENU_PANEL_INFO, INVENTORY_ITEM_COLA);
    EXPECT_FALSE(shows("H0") || shows("L5"));
    // The fixture's destructor does not reset this flag.
    gFsReadFailed = false;
}

TEST_F(ItemInformation, ALongDescriptionScrollsToItsEnd) {
    loadText("\n\n\n\n\nL1\nL2\nL3\nL4\nL5\nL6\nL7\nL8\nL9\n\\z");
    open(ITEM_MENU_PANEL_INFO, INVENTORY_COLLECTION_ID_TOBRIN_MEMO);
    // Each call goes on from where the last one left the page, so the order of the checks below
    // matters. The 20 frames let the scrolling settle.
    const auto view = [this](u16 button) {
        press(button);
        step(20);
        return std::pair{shows("L1"), shows("L9")};
    };
    // UP at the top and DOWN at the end change nothing. One DOWN from the top hides L1 but does
    // not yet reach L9; R1 and L1 go the rest of the way.
    EXPECT_EQ(view(PAD_UP), std::pair(true, false));
    EXPECT_EQ(view(PAD_DOWN), std::pair(false, false));
    EXPECT_EQ(view(PAD_R1), std::pair(false, true));
    EXPECT_EQ(view(PAD_DOWN), std::pair(false, true));
    EXPECT_EQ(view(PAD_L1), std::pair(true, false));
}

TEST_F(ItemInformation, OnePageAtMostIsOpen) {
    UiObject* const first = open(ITEM_MENU_PANEL_INFO, INVENTORY_ITEM_COLA);
    EXPECT_EQ(gItemMenuInfoPanel, first);
    UiObject* const second =
        uiSpawnObject(&gItemMenuPanelDescriptors[ITEM_MENU_PANEL_INFO], INVENTORY_ITEM_STIM, 1, 1, nullptr);
    // Four frames in, the global already names the second page, though that one is still hidden;
    // it is open 40 frames later.
    step(4);
    EXPECT_EQ(gItemMenuInfoPanel, second);
    EXPECT_EQ(second->panel.state, UI_PANEL_HIDDEN);
    step(40);
    EXPECT_EQ(second->panel.state, UI_PANEL_OPEN);
    uiStartTreeClosing(second, second->owner);
    step(OPENING_FRAMES);
    EXPECT_EQ(gItemMenuInfoPanel, nullptr);
}

// --- Key items

s32 _gUsedItem, _gRoomAnswer;
// Plays the room's part: notes which item was used and returns the answer that the running test
// has chosen.
s32 _useKeyItem(Task*, s32, TaskMessageWord itemId, TaskMessageWord) {
    _gUsedItem = static_cast<s32>(itemId);
    return _gRoomAnswer;
}
constexpr TaskMessageEntry _gRoomMessages[] = {{ROOM_MESSAGE_USE_KEY_ITEM, _useKeyItem},
                                               {TASK_MESSAGE_TABLE_END, nullptr}};

class KeyItems : public ItemInformation {
protected:
    KeyItems() {
        for (const s32 itemId : {INVENTORY_COLLECTION_ID_BLUE_KEY, INVENTORY_COLLECTION_ID_MANUAL}) {
            inventorySetCollectedBit(itemId);
            itemSetIdentified(itemId, 1);
        }
        gItemKeyDescriptors[INVENTORY_COLLECTION_ID_BLUE_KEY - ITEM_FIRST_KEY_ITEM].textFields =
            textBytes("Blue key\nOpens.\n\n\n\n\n");
        // The task itself does nothing. It is there to hold the message table in the room's slot,
        // where the use of a key item looks for it.
        Task* const room = spawn([](Task*) {});
        room->msgTable = _gRoomMessages;
        gameSetTaskSlot(room, GAME_TASK_SLOT_ROOM);
    }
    ~KeyItems() override { gGameSession->cutsceneHold = 0; }
};

TEST_F(KeyItems, TheRoomDecidesWhatAUseDoes) {
    struct Case {
        s32 answer;
        const char* notice;
        bool closesMenu;
    };
    for (const Case& c : {Case{ROOM_KEY_ITEM_USE_REFUSED, "No use for this now.", false},
                          {ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE, "Used\nBlue key.", true},
                          {ROOM_KEY_ITEM_USE_NO_NOTICE, nullptr, true}}) {
        SCOPED_TRACE(c.answer);
        _gRoomAnswer = c.answer;
        UiObject* const list = open(ITEM_MENU_PANEL_KEY_ITEMS);
        choose({PAD_DOWN, PAD_CROSS, PAD_CROSS});
        EXPECT_EQ(_gUsedItem, INVENTORY_COLLECTION_ID_BLUE_KEY);
        if (c.notice) {
            EXPECT_TRUE(shows(c.notice)) << read();
            press(PAD_CROSS);
        }
        // A panel clears its result as its frame begins, so a cancel can be gone one step later.
        // It is therefore looked for before the first step and after each of the four.
        bool hasClosed = list->result == UI_RESULT_CANCELLED;
        for (s32 frame = 0; frame != 4; frame++) {
            step();
            hasClosed |= list->result == UI_RESULT_CANCELLED;
        }
        EXPECT_EQ(hasClosed, c.closesMenu);
        // Closes the list in the cases where it stayed open too, so that the next case starts with
        // a new one.
        uiStartTreeClosing(list, list->owner);
        step(2 * OPENING_FRAMES);
    }
}

TEST_F(KeyItems, ASceneThatAsksGetsTheItemAtOnce) {
    gGameSession->cutsceneHold = 1;
    _gRoomAnswer = ROOM_KEY_ITEM_USE_REFUSED;
    UiObject* const list = open(ITEM_MENU_PANEL_KEY_ITEMS);
    // One CROSS is enough here, where the test above needs a second one to get past the item's
    // commands.
    choose({PAD_CROSS});
    EXPECT_TRUE(shows("No use for this now."));
    choose({PAD_CROSS});
    // The refusal leaves the list open and in control, so CIRCLE can still cancel it.
    EXPECT_EQ(list->panel.control, 1);
    press(PAD_CIRCLE);
    EXPECT_EQ(list->result, UI_RESULT_CANCELLED);
}

} // namespace
