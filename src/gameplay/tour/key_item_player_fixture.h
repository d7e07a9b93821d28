// A player for tests who uses a key item out of the menu.
#pragma once

#include "gameplay/items/item_inventory.h"
#include "gameplay/tour/player_fixture.h"
#include "main/frame/display.h"

/// `Player` is a PlayerTest.
template <typename Player> class KeyItemUser : public Player {
protected:
    /// The one that she has, or this one.
    void useKeyItem(s32 item = -1) {
        Player::hold(0, 30); // the view may have changed
        Player::press(PAD_START);
        Player::hold(0, 60);
        if (!mHasOpenedMenu) {
            Player::press(PAD_DOWN); // the menu remembers its row
            mHasOpenedMenu = true;
        }
        for (const s32 row : {0, rowOf(item), 0}) { // the list, the item, "Use"
            Player::hold(0, 30);
            for (s32 i = 0; i != row; i++) {
                Player::press(PAD_DOWN);
            }
            Player::press(PAD_CROSS);
        }
        Player::hold(0, 30);
        EXPECT_TRUE(Player::pressUntil(PAD_CIRCLE, [] { return !gDisplayState.displayOwner; }));
    }

private:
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
