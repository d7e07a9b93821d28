/*
 * Checks the award sums against tables of known results, then plays the award screen with
 * simulated button presses. The first two tests write directly to the save record and the player's
 * status, call endingCountTotals and compare what it leaves in gEndingTotals; the second goes on
 * to build the next game's record. The last test runs the real tasks frame by frame with a memory
 * card fixture and finds panels by looking through the task list. Records, item prices, pad and
 * display are global, so the base fixture puts them back after each test.
 */
#include "kesra/ending/awards.h"

#include "gameplay/combat/attachment_tables.h"
#include "gameplay/items/item_catalog.h"
#include "kesra/ending/award_panels.h"
#include "main/frame/frame_fixture.h"
#include "main/pads/pad.h"
#include "main/saves/mcdialog.h"
#include "main/saves/memcard_fixture.h"
#include "main/saves/savedata.h"

#include <algorithm>

namespace {

class Awards : public FrameTest {
protected:
    Awards() {
        mcResetSaveData();
        std::ranges::copy(gItemDescriptors, mItems);
        for (ItemDesc& item : gItemDescriptors) {
            // One price for all items makes the sums easy to follow: each bounty is 150. The real
            // table is saved first and restored by the destructor.
            item.price = 300;
        }
    }
    ~Awards() override {
        std::ranges::copy(mItems, gItemDescriptors);
        mcResetSaveData();
        gPadStates[0] = {.inputFormat = 0x41};
        gDisplayState = {};
    }

    McSaveState& game = gMcSaveData[0].state;

private:
    ItemDesc mItems[ITEM_ROW_ID_LIMIT];
};

} // namespace

// The rows cover the ceiling's edge at 14501, the shift by game mode, the cap at tier 12, the wrap
// from 12 to 0 and a shop with nothing left to unlock. That case has to stay last, because the
// checks after the loop rely on the state it leaves.
TEST_F(Awards, EachGameUnlocksATierOfTheShop) {
    constexpr struct {
        s32 exp, unlocked;
        s8 gameMode;
        s32 tier;
    } ROWS[] = {
        {14000, 0, 0, 0},         {14000, 1, 0, 1},      {14501, 0, 0, 1},
        {14000, 0, 2, 2},         {1000000, 0, 0, 12},   {1000000, 0, 3, 12},
        {1000000, 1 << 12, 0, 0}, {14000, 0x1FFE, 0, 0}, {14000, 0x1FFF, 0, ENDING_NO_SHOP_TIER},
    };
    std::ranges::fill(game.attachLevels, 0);
    for (const auto& row : ROWS) {
        gPlayerStatus.exp = row.exp;
        game.shopTiers = row.unlocked;
        game.gameMode = row.gameMode;
        // A null list is fine here, since a count of 0 means it is not read.
        endingCountTotals(nullptr, 0);
        EXPECT_EQ(gEndingTotals.shopTier, row.tier) << row.exp << ' ' << row.unlocked;
    }
    // 39 * 300 is 11700, which is rounded up to the next 100000.
    EXPECT_EQ(gEndingTotals.extraBonusBp, 100000) << "for 39 items of 300";
    EXPECT_EQ(_endingShopItem(0), INVENTORY_ITEM_NONE);
}

TEST_F(Awards, TheNextGameTakesOverPointsOptionsAndRecords) {
    game.gameMode = 3;
    game.clearCount = 99;
    game.cursorMode = 1;
    game.weaponUseCounts[5] = 17;
    game.attachLevels[ATTACHMENT_INDEX_INFERNO] = 2;
    game.shopStock = 1 << 2 * ATTACHMENT_INDEX_INFERNO | 3u << 2 * ATTACHMENT_INDEX_HEALING;
    game.shopTiers = 1;
    gPlayerStatus.exp = 1234;
    gPlayerStatus.bp = 998000;
    const u16 items[] = {INVENTORY_ITEM_M93R, INVENTORY_ITEM_GPS};
    endingCountTotals(items, 2);
    // Two bounties of 150 on top of 998000. Mode 3 then multiplies the sum by 10, which stays just
    // under the cap of 9999999.
    EXPECT_EQ(gEndingTotals.totalBp, 998300);
    EXPECT_EQ(gEndingTotals.nextBp, 9983000);
    endingPrepareClearedSave();

    EXPECT_EQ(game.clearCount, 99);
    EXPECT_EQ(game.gameMode, 0);
    EXPECT_EQ(game.replayRank, 2);
    EXPECT_EQ(game.savePoint, 15);
    EXPECT_EQ(game.cursorMode, 1);
    EXPECT_EQ(game.weaponUseCounts[5], 17);
    EXPECT_EQ(game.attachLevels[ATTACHMENT_INDEX_INFERNO], 0);
    // Inferno rises from 1 to its learned level 2, and Healing keeps its 3 though it is not set as
    // learned here. The 1 in the lowest field comes from the level that the first power has after
    // a reset.
    EXPECT_EQ(game.shopStock, 1u | 2 << 2 * ATTACHMENT_INDEX_INFERNO | 3u << 2 * ATTACHMENT_INDEX_HEALING);
    EXPECT_EQ(game.shopTiers, 1 | 1 << gEndingTotals.shopTier);
    EXPECT_EQ(game.maxBp, 998300);
    // Ten times the unspent 1234; the cost of Inferno's levels is not part of it.
    EXPECT_EQ(gPlayerStatus.exp, 12340);
    EXPECT_EQ(gPlayerStatus.bp, 9983000);
    EXPECT_EQ(gPlayerStatus.pos.x, 0) << "she begins at the warp";
}

namespace {

/// The awards with an empty memory card.
class AwardScreen : public Awards {
protected:
    AwardScreen() {
        gPadConfirmButtonMask = PAD_CROSS;
        gPadCancelButtonMask = PAD_CIRCLE;
        endingSpawnReplayAwardScreen();
    }
    void press(u16 buttons) {
        // The buttons are down in the first frame alone. The other 29 give panels time to open or
        // close and the card time to work.
        for (s32 frame = 0; frame != 30; frame++) {
            gPadStates[0] = {.inputFormat = 0x41, .buttons = buttons, .pressedButtons = buttons};
            step();
            cyMemoryCardAdvanceIo();
            buttons = 0;
        }
    }
    /// Presses it until the panel is open or the game restarts.
    bool pressUntilOpen(u16 buttons, const UiObjectDesc& panel) {
        for (s32 presses = 0; presses != 100; presses++) {
            if (isOpen(panel)) {
                return true;
            }
            press(buttons);
        }
        return false;
    }
    static bool isOpen(const UiObjectDesc& panel) {
        for (Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            if (task->callback == _uiDispatchPanelLifecycle &&
                uiObjectOf(task)->panel.contentCallback == panel.contentCallback) {
                return uiObjectOf(task)->panel.state == UI_PANEL_OPEN;
            }
        }
        return false;
    }

    CardFolder cards;
};

} // namespace

TEST_F(AwardScreen, WhoDoesNotSaveIsAskedUntilSheMeansIt) {
    // Three rounds show that answering No leads back to the save dialog each time, not just the
    // first.
    for (s32 i = 0; i != 3; i++) {
        ASSERT_TRUE(pressUntilOpen(PAD_CIRCLE, _gEndingQuitWarningPanelDescriptor));
        press(PAD_CROSS); // "No" stands first
        ASSERT_TRUE(pressUntilOpen(0, gMcDialogDescriptors[MC_DIALOG_SAVE]));
    }
    ASSERT_TRUE(pressUntilOpen(PAD_CIRCLE, _gEndingQuitWarningPanelDescriptor));
    // Moves from "No" to "Yes", which the next press confirms.
    press(PAD_UP);
    press(PAD_CROSS);
    press(PAD_CROSS); // reads the notice
    // Gives the screen 30 more frames, enough for the 16 it waits before it asks for the restart.
    press(0);
    EXPECT_EQ(gDisplayState.gameMode, DISPLAY_GAME_RESTART);
}
