// A player who works panels with the pad, in a room or without one.
#pragma once

#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/caption_text.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/cursor.h"

#include <cstdlib>

/// `Player` is a PlayerTest.
template <typename Player> class PanelPad : public Player {
protected:
    /// Brings the pointer there, in pixels from the screen's centre.
    bool point(s32 x, s32 y) {
        constexpr s32 NEAR = 3;
        Player::hold(0, 10); // a second press at once doesn't count
        return Player::holdUntil(0, [=, this] {
            const ActionPromptCursorPos at = gActionPromptSlots[0].screen;
            const s32 right = x - at.x, down = y - at.y;
            u16 buttons = std::abs(right) <= NEAR ? 0 : right > 0 ? PAD_RIGHT : PAD_LEFT;
            buttons |= std::abs(down) <= NEAR ? 0 : down > 0 ? PAD_DOWN : PAD_UP;
            if (buttons) {
                Player::hold(buttons);
            }
            return !buttons;
        });
    }
    /// Presses there, and takes what the menu offers first: "Examine" or "Push".
    bool choose(s32 x, s32 y) {
        if (!openMenu(x, y)) {
            return false;
        }
        Player::press(PAD_CROSS);
        const bool isClosed = Player::holdUntil(0, isMenuClosed);
        Player::hold(0, 4);
        return isClosed;
    }
    /// There, too, but the n-th key item that she has.
    bool useItem(s32 x, s32 y, s32 number = 0) {
        if (!openMenu(x, y)) {
            return false;
        }
        Player::press(PAD_DOWN); // "Item"
        Player::press(PAD_CROSS);
        Player::hold(0, 40);
        for (s32 i = 0; i != number; i++) {
            Player::press(PAD_DOWN);
        }
        Player::press(PAD_CROSS);
        const bool isClosed = Player::pressUntil(PAD_CIRCLE, isMenuClosed);
        Player::hold(0, 4);
        return isClosed;
    }
    /// The same with this one, wherever it stands in the list.
    bool useKey(s32 x, s32 y, s32 item) {
        s32 number = 0;
        while (number != inventoryCountCollectedBits() && inventoryGetCollectedItemId(number) != item) {
            number++;
        }
        return number != inventoryCountCollectedBits() && useItem(x, y, number);
    }
    /// Reads on, and takes the answer of this number where there are some.
    bool readOn(s32 number = 0) {
        constexpr s32 PRESSES = 20;
        const auto isRead = [] { return !capIsBusy(); };
        Player::hold(0, 60); // until its text is there
        for (s32 i = 0; i != number; i++) {
            Player::press(PAD_RIGHT); // also from one line to the next
        }
        // Another caption may follow at once.
        for (s32 i = 0; i != PRESSES; i++) {
            if (Player::holdUntil(PAD_CROSS, isRead, 3) || Player::holdUntil(0, isRead, 8)) {
                return true;
            }
        }
        return false;
    }
    /// Reads as far as a question, and takes the answer with this key, wherever it stands.
    bool answer(s32 key) {
        constexpr s32 TEXTS = 10;
        for (s32 texts = 0; texts != TEXTS && Player::holdUntil(0, [] { return capIsBusy() != 0; });
             texts++) {
            if (const s32 number = numberOfAnswer(key); number >= 0) {
                return readOn(number);
            }
            readOn();
        }
        return false;
    }

private:
    /// -1 when this text has none of that key.
    static s32 numberOfAnswer(s32 key) {
        s32 number = 0;
        for (const u16* code = capCaptionFindRecord(gCapSelectedSequence, 0)->textRef.text;
             *code != CAP_CAPTION_TEXT_END; code++) {
            if ((*code & CAP_CAPTION_TEXT_KIND_MASK) == CAP_CAPTION_TEXT_CHOICE) {
                if ((*code & 0xFF) == key) {
                    return number;
                }
                number++;
            }
        }
        return -1;
    }
    bool openMenu(s32 x, s32 y) {
        if (!point(x, y)) {
            return false;
        }
        Player::press(PAD_CROSS);
        const bool isOpen = Player::holdUntil(0, [] { return gGameSession->uiOpen != 0; });
        Player::hold(0, 20);
        return isOpen;
    }
    static bool isMenuClosed() { return !gDisplayState.displayOwner && !gDisplayState.pendingMode; }
};
