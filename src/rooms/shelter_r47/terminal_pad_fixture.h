// A player who works the terminal room's console and its maps with the pad.
#pragma once

#include "gameplay/scripts/cap_player.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/cursor.h"

/// `Player` is a PanelPad.
template <typename Player> class TerminalPad : public Player {
protected:
    static bool isPointerThere() {
        return gActionPromptSlots[0].cursorSpeed && !capIsBusy() && !gGameSession->uiOpen;
    }
    bool waitForPointer() { return Player::holdUntil(0, isPointerThere, 900) && (Player::hold(0, 4), true); }
    bool chooseRow(s32 row) { return waitForPointer() && Player::choose(137, -75 + 16 * row); }
    bool pressButton() { return waitForPointer() && Player::choose(-116, 80); }
    bool turnOn() { return waitForPointer() && Player::choose(-116, 87); }
    bool turnBack() { return waitForPointer() && Player::choose(-122, 68); }
    /// She is told something, and nothing happens.
    bool isTold() { return capIsBusy() && Player::readOn() && waitForPointer(); }
};
