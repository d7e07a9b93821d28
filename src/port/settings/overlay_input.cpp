// What keys, gamepad buttons and the mouse do in the settings overlay.
#include "port/settings/overlay_picture.h"
#include "port/settings/overlay_rows.h"
#include "port/settings/overlay_state.h"
#include "port/settings/settings_window.h"
#include "port/start/host_state.h"
#include "vantic/pads.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <utility>

namespace host {

OverlayState s_overlayState;

namespace {

// Counts the rows of the current page, so it changes with each page switch.
s32 _rowCount() {
    return static_cast<s32>(gOverlayPages[s_overlayState.page].rows.size());
}

// Keeps the first visible row in range, so that the last page of rows stays full. A page with
// fewer rows than fit stays at 0.
void _setScroll(s32 scroll) {
    s_overlayState.scroll = std::clamp(scroll, 0, std::max(_rowCount() - OVERLAY_ROWS_SHOWN, 0));
}

void _stepPage(s32 step) {
    const auto pages = static_cast<s32>(gOverlayPages.size());
    // Adding the page count keeps the left side of % from going negative: from page 0 of five, a
    // step of -1 gives (0 - 1 + 5) % 5 = 4.
    showOverlayPage((s_overlayState.page + step + pages) % pages);
}

// Wraps at both ends like _stepPage. The page must have at least one row, as the count is the
// divisor.
void _stepRow(s32 step) {
    s_overlayState.row = (s_overlayState.row + step + _rowCount()) % _rowCount();
}

void _pressKey(SDL_Scancode key) {
    // capture is the index of the binding that waits for a key, plus one, so that 0 can mean none:
    // 3 stands for index 2. It is reset as it is read, so one key press ends the wait and does
    // nothing else.
    if (s_overlayState.capture) {
        // Escape and keys that can't be bound leave the old one.
        Vantic_SetKeyboardBinding_SDL3(std::exchange(s_overlayState.capture, 0) - 1, key);
        return;
    }
    switch (key) {
    case SDL_SCANCODE_ESCAPE:
        s_overlayState.open = false;
        break;
    case SDL_SCANCODE_TAB:
        _stepPage(1);
        break;
    case SDL_SCANCODE_DOWN:
        _stepRow(1);
        break;
    case SDL_SCANCODE_UP:
        _stepRow(-1);
        break;
    case SDL_SCANCODE_RETURN:
        // The second argument tells choosing a row, by Enter, the south button or a click, from
        // merely stepping its value with left and right.
        changeRow(1, true);
        break;
    case SDL_SCANCODE_RIGHT:
        changeRow(1, false);
        break;
    case SDL_SCANCODE_LEFT:
        changeRow(-1, false);
        break;
    default:
        break;
    }
}

void _pressButton(u8 button) {
    switch (button) {
    case SDL_GAMEPAD_BUTTON_SOUTH:
        changeRow(1, true);
        break;
    case SDL_GAMEPAD_BUTTON_EAST:
    case SDL_GAMEPAD_BUTTON_START:
        s_overlayState.open = false;
        break;
    case SDL_GAMEPAD_BUTTON_LEFT_SHOULDER:
        _stepPage(-1);
        break;
    case SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER:
        _stepPage(1);
        break;
    case SDL_GAMEPAD_BUTTON_DPAD_UP:
        _stepRow(-1);
        break;
    case SDL_GAMEPAD_BUTTON_DPAD_DOWN:
        _stepRow(1);
        break;
    case SDL_GAMEPAD_BUTTON_DPAD_LEFT:
        changeRow(-1, false);
        break;
    case SDL_GAMEPAD_BUTTON_DPAD_RIGHT:
        changeRow(1, false);
        break;
    default:
        break;
    }
}

/// Turns window coordinates into units of the overlay's canvas.
SDL_FPoint _toCanvas(float x, float y) {
    s32 width = 1, height = 1, pixelWidth = 1, pixelHeight = 1;
    SDL_GetWindowSize(uiWindow, &width, &height);
    // Mouse events come in window units but the layout is in pixels, and the two differ on a
    // high-density display. With 1280 units across 2560 pixels, a canvas at 685 and a scale of
    // 1.75, x = 640 becomes (1280 - 685) / 1.75 = 340, the canvas's middle.
    SDL_GetWindowSizeInPixels(uiWindow, &pixelWidth, &pixelHeight);
    const auto toUnits = [](float at, s32 pixels, s32 size, s32 canvas) {
        const float pixel = at * static_cast<float>(pixels) / static_cast<float>(std::max(size, 1));
        return (pixel - static_cast<float>(canvas)) / s_overlayLayout.scale;
    };
    return {toUnits(x, pixelWidth, width, s_overlayLayout.left),
            toUnits(y, pixelHeight, height, s_overlayLayout.top)};
}

void _click(const SDL_MouseButtonEvent& button) {
    // A scale of 0 means that no picture has been laid out yet, and _toCanvas would divide by it.
    if (button.button != SDL_BUTTON_LEFT || !uiWindow || s_overlayLayout.scale <= 0) {
        return;
    }
    const auto [x, y] = _toCanvas(button.x, button.y);
    if (x >= 20 && x < 664 && y >= 60 && y <= 100) {
        // Five tabs share 644 units, 128.8 each. The strict bound at 664 keeps the result at 4 or
        // less.
        showOverlayPage(static_cast<s32>((x - 20) * 5 / 644));
    } else if (x >= 20 && x <= 660 && y >= 101) {
        // Rows start at 101, the top of the first selection box, and repeat every 46 units as in
        // _drawRows. At y = 200, 99 / 46 gives slot 2.
        const s32 slot = static_cast<s32>((y - 101) / 46);
        if (slot < OVERLAY_ROWS_SHOWN && slot + s_overlayState.scroll < _rowCount()) {
            s_overlayState.row = slot + s_overlayState.scroll;
            // The value stands at the right, so a click from 500 on steps forward and one on the
            // label steps back.
            changeRow(x < 500 ? -1 : 1, true);
        }
    }
}

} // namespace

void showOverlayPage(s32 page) {
    // A message belongs to the page where it arose, but while a disc is requested the text stays.
    if (page != s_overlayState.page && !gState.requiredDisc) {
        gState.statusText[0] = '\0';
    }
    s_overlayState.page = page;
    s_overlayState.row = s_overlayState.scroll = s_overlayState.capture = 0;
}

// Moves the list only as far as needed to show the selected row. The clamp comes first, so that
// the comparisons work on a valid scroll position.
void keepRowVisible() {
    const s32 row = s_overlayState.row;
    _setScroll(s_overlayState.scroll);
    if (row < s_overlayState.scroll) {
        s_overlayState.scroll = row;
    } else if (row >= s_overlayState.scroll + OVERLAY_ROWS_SHOWN) {
        s_overlayState.scroll = row - OVERLAY_ROWS_SHOWN + 1;
    }
}

void processEvent(const SDL_Event& event) {
    switch (event.type) {
    case SDL_EVENT_QUIT:
        s_overlayState.open = false;
        s_overlayState.quitRequested = true;
        break;
    case SDL_EVENT_KEY_DOWN:
        // Repeats are dropped, so a key still held from choosing a row can't become its new
        // binding.
        if (!event.key.repeat) {
            _pressKey(event.key.scancode);
            keepRowVisible();
        }
        break;
    case SDL_EVENT_GAMEPAD_BUTTON_DOWN:
        _pressButton(event.gbutton.button);
        keepRowVisible();
        break;
    case SDL_EVENT_MOUSE_BUTTON_DOWN:
        _click(event.button);
        break;
    case SDL_EVENT_MOUSE_WHEEL:
        // Moves one row per event whatever the distance, and wheel up goes towards the top. The
        // selection stays, possibly out of view, until the next key or button brings it back.
        _setScroll(s_overlayState.scroll + (event.wheel.y < 0) - (event.wheel.y > 0));
        break;
    default:
        break;
    }
}

} // namespace host
