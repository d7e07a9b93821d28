/*
 * Opens the telephone's menu as a player would and checks the texts and results that come back.
 * The fixture gives four items short names and sets up a finished game; each test then changes the
 * save, moves through the menu with button presses and reads what is shown. The save and the item
 * table are global, so what a test writes is what the menu's code sees.
 */
#include "gameplay/items/pickup_dispatch.h"
#include "gameplay/menus/menu_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/memcard_fixture.h"
#include "stages/meridane/meridane_areas.h"

namespace {

class Telephone : public MenuTest {
protected:
    Telephone() {
        // The item table is shared by the whole program, so its rows are kept here before the
        // names below replace some of them.
        std::ranges::copy(gItemDescriptors, mItems);
        for (const auto& [id, name] : {std::pair{INVENTORY_ITEM_M93R, "Pistol\n\n\n\n\n\n"},
                                       {INVENTORY_ITEM_P08, "Old one\n\n\n\n\n\n"},
                                       {INVENTORY_ITEM_PA3, "Shotgun\n\n\n\n\n\n"},
                                       {INVENTORY_ITEM_COMBUSTION_2, "Flames\n\n\n\n\n\n"}}) {
            gItemDescriptors[id].textFields = textBytes(name);
        }
        game.location = {.area = area::MeridaneSquare, .stage = STAGE_MERIDANE};
        // One finished game is what brings up the menu with its data rows. The last test sets this
        // back to 0.
        game.clearCount = 1;
        game.cursorMode = 1; // begins at the first row
    }
    // Puts back all rows, not just the four renamed ones, so that other tests find the table as it
    // was.
    ~Telephone() override { std::ranges::copy(mItems, gItemDescriptors); }

    // Opens the telephone and then presses the buttons in order. An empty list leaves it at its
    // first screen.
    void call(std::initializer_list<u16> buttons) {
        telephone = open(gTelephoneMenuDescriptor);
        choose(buttons);
    }

    McSaveState& game = gMcSaveData[0].state;
    UiObject* telephone = nullptr;
    CardFolder cards;

private:
    ItemDesc mItems[ITEM_ROW_ID_LIMIT];
};

TEST_F(Telephone, HasAMenuAfterAFinishedGame) {
    call({});
    EXPECT_TRUE(shows("Weapon Data"));
    choose({PAD_DOWN, PAD_CROSS});
    EXPECT_FALSE(shows("Weapon Data"));
    choose({PAD_CIRCLE});
    EXPECT_TRUE(shows("Weapon Data")) << "and it is there again";
    // Circle in a panel only leads back to the menu, so the telephone has no result yet. Circle in
    // the menu itself ends the call.
    EXPECT_EQ(telephone->result, 0);
    press(PAD_CIRCLE);
    EXPECT_EQ(telephone->result, UI_RESULT_CANCELLED);
    EXPECT_EQ(gGameSession->uiOpen, 0);
}

// Shares are cut off, not rounded: 187 won of 199 battles is 93.969 and reads 93.96. The second
// figures fit won battles plus island kills out of 326: 187 + 3 gives 58.28, and 333 + 3 gives
// 103.06, so it may pass 100. With no battles at all the share reads 0.00.
TEST_F(Telephone, SharesAreCountedInHundredths) {
    struct Case {
        u16 won, escaped;
        u8 islandKills;
        const char *battles, *exterminated;
    };
    call({PAD_DOWN, PAD_CROSS});
    for (const Case& c : {Case{0, 0, 0, "0.00%", "0.00%"}, Case{1, 1999, 0, "0.05%", "0.30%"},
                          Case{187, 12, 3, "93.96%", "58.28%"}, Case{333, 0, 3, "100.00%", "103.06%"}}) {
        game.battlesWon = c.won;
        game.battlesEscaped = c.escaped;
        gameFlagSetNibble(GAME_FLAG_FOREST_ROAMERS_KILLED, c.islandKills);
        // The panel stays open through all cases, so it must show the new counts without being
        // opened again.
        const std::string text = read();
        EXPECT_NE(text.find(c.battles), std::string::npos) << text;
        EXPECT_NE(text.find(c.exterminated), std::string::npos) << text;
    }
    // The last case leaves 3 kills in the flags; they are cleared for whatever runs next.
    gameFlagSetNibble(GAME_FLAG_FOREST_ROAMERS_KILLED, 0);
}

TEST_F(Telephone, TheMostUsedStandsFirst) {
    // The counts begin at the first weapon, so an item's id must be shifted down to find its
    // place.
    const auto uses = [this](s32 weaponId) -> s32& {
        return game.weaponUseCounts[weaponId - ITEM_FIRST_WEAPON];
    };
    uses(INVENTORY_ITEM_M93R) = 200000;
    uses(INVENTORY_ITEM_P08) = 600000;
    uses(INVENTORY_ITEM_PA3) = 200000;
    // The total must leave this one out: 600000 of 1000007 would be cut off to 59.99, while 600000
    // of 1000000 gives the 60.00 expected below. Pistol and Shotgun are equal, and the Pistol
    // keeps its place before the Shotgun.
    uses(INVENTORY_ITEM_MM1) = 7; // has no name
    call({PAD_DOWN, PAD_DOWN, PAD_CROSS});
    const std::string text = read();
    const size_t first = text.find("Old one"), second = text.find("Pistol"), third = text.find("Shotgun");
    EXPECT_LT(first, second);
    EXPECT_LT(second, third);
    // A missing text gives npos, the greatest size_t, which would pass as third in the comparison
    // above.
    EXPECT_NE(third, std::string::npos);
    EXPECT_NE(text.find("60.00%"), std::string::npos) << text;
    EXPECT_NE(text.find("20.00%"), std::string::npos);

    // The only power with uses, at level 2, so it has the whole share and goes by the name given
    // to INVENTORY_ITEM_COMBUSTION_2.
    game.attachUseCounts[1] = 5;
    game.attachLevels[1] = 2;
    choose({PAD_CIRCLE, PAD_DOWN, PAD_CROSS});
    EXPECT_TRUE(shows("Flames"));
    EXPECT_TRUE(shows("100.0%"));
}

// Without a finished game the call goes straight to saving. Turning that down brings a notice, and
// closing the notice ends the call as cancelled.
TEST_F(Telephone, BeforeThatItOnlySaves) {
    game.clearCount = 0;
    call({});
    EXPECT_FALSE(shows("Play Data"));
    choose({PAD_CIRCLE});
    // The dialog takes several presses to give up; the limit of 20 lets the test fail instead of
    // running for ever.
    for (s32 tries = 0; tries != 20 && !shows("Save cancelled."); tries++) {
        choose({PAD_CIRCLE});
    }
    EXPECT_TRUE(shows("Save cancelled."));
    choose({PAD_CROSS});
    EXPECT_EQ(telephone->result, UI_RESULT_CANCELLED);
}

} // namespace
