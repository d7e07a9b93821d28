// What the lobby's cash register shows as somebody types on it.
#pragma once

#include "vantic/types.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace motel_lobby {

/// Keys 0 to 9 are digits.
enum RegisterKey : s16 { KEY_DOUBLE_ZERO = 10, KEY_CLEAR, KEY_CLEAR_WIDE, KEY_ENTER };

struct RegisterDisplay {
    static constexpr u8 BLANK = 10;
    static constexpr s32 CELLS = 7;

    u8 cells[CELLS] = {BLANK, BLANK, BLANK, BLANK, BLANK, BLANK, BLANK}; // from the right
    s32 typed = 0;

    /// A single 0 is left, and gives way to the first digit.
    constexpr void clear() {
        *this = {};
        cells[0] = 0;
    }
    /// All keys but Enter.
    constexpr void press(s32 key) {
        if (key == KEY_CLEAR || key == KEY_CLEAR_WIDE) {
            clear();
        } else if (key == KEY_DOUBLE_ZERO) {
            add(0);
            add(0);
        } else {
            add(static_cast<u8>(key));
        }
    }
    /// The code and nothing else.
    constexpr bool shows(std::string_view code) const {
        return typed == static_cast<s32>(code.size()) &&
               std::equal(code.rbegin(), code.rend(), cells,
                          [](char digit, u8 cell) { return digit - '0' == cell; });
    }

private:
    constexpr void add(u8 digit) {
        if (typed == CELLS || (typed == 0 && digit == 0)) {
            return;
        }
        if (typed == 0) {
            cells[0] = BLANK;
        }
        std::copy_backward(cells, std::end(cells) - 1, std::end(cells));
        cells[0] = digit;
        typed++;
    }
};

} // namespace motel_lobby
