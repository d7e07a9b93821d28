// A player for tests who uses a key item out of the menu.
#pragma once

#include "gameplay/items/item_inventory.h"
#include "main/frame/display.h"
#include "main/saves/savedata.h"
#include "tour/player_fixture.h"

/// `Player` is a PlayerTest.
template <typename Player> class KeyItemUser : public Player {
protected:
    /// The one that she has, or this one.
    void useKeyItem(s32 item = -1) {
        goToKeyItem(item);
        for (s32 times = 0; times != 2; times++) { // it, and "Use"
            Player::press(PAD_CROSS);
            Player::hold(0, 30);
        }
        closeMenu();
    }
    /// The page about it.
    void lookAtKeyItem(s32 item) {
        goToKeyItem(item);
        Player::press(PAD_TRIANGLE);
        Player::hold(0, 60);
        closeMenu();
    }

private:
    void goToKeyItem(s32 item) {
        Player::hold(0, 30); // the view may have changed
        Player::press(PAD_START);
        Player::hold(0, 60);
        if (!mHasOpenedMenu || gMcSaveData[0].state.cursorMode) {
            Player::press(PAD_DOWN); // else the menu remembers its row
            mHasOpenedMenu = true;
        }
        Player::hold(0, 30);
        Player::press(PAD_CROSS); // the list
        Player::hold(0, 30);
        for (s32 i = 0; i != rowOf(item); i++) {
            Player::press(PAD_DOWN);
        }
    }
    void closeMenu() {
        EXPECT_TRUE(Player::pressUntil(PAD_CIRCLE, [] { return !gDisplayState.displayOwner; }));
    }
    static s32 rowOf(s32 item) {
        for (s32 row = 0; row != inventoryCountCollectedBits(); row++) {
            if (inventoryGetCollectedItemId(row) == item) {
                return row;
            }
        }
        return 0;
    }

    bool mHasOpenedMenu = false;
};
