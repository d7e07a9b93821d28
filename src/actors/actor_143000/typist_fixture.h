// A player who types on the laboratory's keyboard.
#pragma once

#include "main/pads/pad.h"

#include <string_view>

/// `Player` is a PanelPad.
template <typename Player> class Typist : public Player {
protected:
    bool examineKeyboard() { return Player::choose(-120, 40) && Player::readOn(); }
    void type(std::string_view text) {
        constexpr std::string_view ROWS[] = {"0123456789-# ", "ABCDEFGHIJKLM", "NOPQRSTUVWXYZ"};
        for (const char key : text) {
            for (s32 row = 0; row != 3; row++) {
                if (const size_t column = ROWS[row].find(key); column != std::string_view::npos) {
                    ASSERT_TRUE(Player::point(-120 + static_cast<s32>(column) * 16, 40 + row * 16));
                    Player::press(PAD_CROSS);
                }
            }
        }
    }
    /// Until the keypad has answered.
    void enterCode() {
        ASSERT_TRUE(Player::choose(108, 72));
        Player::hold(0, 400);
    }
};
