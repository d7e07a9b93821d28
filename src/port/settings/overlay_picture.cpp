// The look of the settings overlay: a canvas of 680 by 600 units, drawn in the window's own pixels.
#include "port/settings/overlay_picture.h"

#include "port/settings/overlay_paint.h"
#include "port/settings/overlay_rows.h"
#include "port/settings/overlay_state.h"
#include "port/start/host_state.h"

#include <SDL3/SDL_stdinc.h>
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <memory>
#include <new>
#include <string>
#include <vector>

namespace host {

OverlayLayout s_overlayLayout;
// The window size that the layout was made for. Releasing the GPU objects sets it to 0, which
// stops the render hook.
s32 s_overlayWindowW, s_overlayWindowH;

namespace {

constexpr float CANVAS_WIDTH = 680, CANVAS_HEIGHT = 600;
constexpr float MARGIN_LEFT = 32, MARGIN_RIGHT = 648;
// _click repeats this geometry in plain numbers: 101 is FIRST_ROW less the 27 units from baseline
// to box top, and 46 is the row height. Change them together, or clicks land on the wrong row.
constexpr float FIRST_ROW = 128, ROW_HEIGHT = 46;

constexpr OverlayColour kPanel = {0.075f, 0.082f, 0.102f, 0.96f};
constexpr OverlayColour kText = {0.93f, 0.95f, 0.98f, 1};
constexpr OverlayColour kMuted = {0.60f, 0.65f, 0.73f, 1};
constexpr OverlayColour kAccent = {0.27f, 0.62f, 1, 1};
constexpr OverlayColour SELECTION = {0.27f, 0.62f, 1, 0.16f};
constexpr OverlayColour SCROLL_TRACK = {0.93f, 0.95f, 0.98f, 0.10f};
constexpr OverlayColour SCROLL_THUMB = {0.27f, 0.62f, 1, 0.65f};

// These take units of the canvas.
void _box(float x, float y, float w, float h, float radius, const OverlayColour& colour) {
    const float scale = s_overlayLayout.scale;
    FillRoundRect(x * scale, y * scale, w * scale, h * scale, radius * scale, colour);
}

void _text(float x, float y, float size, const char* text, const OverlayColour& colour,
           OverlayAlign align = OverlayAlign::START) {
    const float scale = s_overlayLayout.scale;
    DrawText(x * scale, y * scale, size * scale, text, colour, align);
}

// Picks the scale and centres the canvas. A window of 1280 by 720 allows 720 / 820 = 0.878 by
// height and 1.769 by width; the smaller, rounded down to eighths, is 0.875, which gives 595 by
// 525 pixels at 342, 97. Below the minimum scale of 0.5 the canvas may outgrow the window, and
// left or top turn negative.
void _layOut(s32 windowWidth, s32 windowHeight) {
    const auto wide = static_cast<float>(windowWidth), high = static_cast<float>(windowHeight);
    const float fitting = std::clamp(std::min(high / 820, 0.94f * wide / CANVAS_WIDTH), 0.5f, 2.5f);
    // Rounds down so that the canvas doesn't outgrow the fit. Both canvas sides divide by 8, so
    // each step gives whole pixels.
    const float scale = std::floor(fitting * 8) / 8;
    const s32 width = static_cast<s32>(std::ceil(CANVAS_WIDTH * scale));
    const s32 height = static_cast<s32>(std::ceil(CANVAS_HEIGHT * scale));
    s_overlayLayout = {scale, (windowWidth - width) / 2, (windowHeight - height) / 2, width, height};
    s_overlayWindowW = windowWidth;
    s_overlayWindowH = windowHeight;
}

/// Gives the surface the canvas's size and one row more, all transparent.
bool _clearSurface() {
    OverlaySurface& surface = s_overlaySurface;
    const s32 width = s_overlayLayout.width, height = s_overlayLayout.height + 1;
    // Keeps the memory while the size is unchanged, so that a rebuild normally needs no
    // allocation.
    if (!surface.pixels || surface.width != width || surface.height != height) {
        // The size is set first because bytes() works from it. If the allocation fails the surface
        // is emptied, so that no size stands without pixels.
        surface = {nullptr, width, height};
        surface.pixels.reset(new (std::nothrow) u8[surface.bytes()]);
        if (!surface.pixels) {
            surface = {};
            return false;
        }
    }
    std::memset(surface.pixels.get(), 0, surface.bytes());
    return true;
}

void _drawHead() {
    _text(MARGIN_LEFT, 42, 24, "CINDRAL YREL II", kText);
    _text(MARGIN_RIGHT, 42, 14, "0.4.0 alpha", kMuted, OverlayAlign::END);
    // Each label starts about 12 units inside the fifth of the bar that _click assigns to its
    // page, so the two must change together. The loop indexes gOverlayPages once per entry here.
    constexpr float TABS[] = {32, 160, 289, 418, 547};
    for (s32 page = 0; const float x : TABS) {
        _text(x, 87, 17, gOverlayPages[page].tab, page == s_overlayState.page ? kAccent : kMuted);
        page++;
    }
}

void _drawRows() {
    const auto rows = gOverlayPages[s_overlayState.page].rows;
    // scroll must be in range already; only the end is cut to the page's length.
    const s32 end = std::min(s_overlayState.scroll + OVERLAY_ROWS_SHOWN, static_cast<s32>(rows.size()));
    float baseline = FIRST_ROW;
    for (s32 row = s_overlayState.scroll; row < end; row++, baseline += ROW_HEIGHT) {
        const bool isSelected = row == s_overlayState.row;
        if (isSelected) {
            _box(20, baseline - 27, 640, 40, 7, SELECTION);
        }
        _text(MARGIN_LEFT, baseline, 17, rows[row].label, kText);
        _text(MARGIN_RIGHT, baseline, 16, rows[row].value(row).c_str(), isSelected ? kAccent : kMuted,
              OverlayAlign::END);
    }
}

void _drawScrollBar() {
    constexpr float TRACK = 360;
    const auto rows = static_cast<float>(gOverlayPages[s_overlayState.page].rows.size());
    // The thumb takes the share of the track that the visible rows take of all. The step spreads
    // the rest over the possible scroll positions, so at the last one the thumb ends at 105 + 360
    // = 465, the track's end. The page must have more rows than are shown, or the divisor isn't
    // positive.
    const float thumb = TRACK * OVERLAY_ROWS_SHOWN / rows;
    const float step = (TRACK - thumb) / (rows - OVERLAY_ROWS_SHOWN);
    _box(668, 105, 4, TRACK, 2, SCROLL_TRACK);
    _box(668, 105 + static_cast<float>(s_overlayState.scroll) * step, 4, thumb, 2, SCROLL_THUMB);
}

/// Where a line that starts here ends: behind its last whole word, or in the middle of a longer one.
size_t _lineLength(const std::string& text, float size) {
    float room = (MARGIN_RIGHT - MARGIN_LEFT) * s_overlayLayout.scale;
    size_t end = 0, wordsEnd = 0;
    // Steps by whole UTF-8 characters, so a cut never splits one. If the room runs out inside the
    // last word of "open the file", the result is 9, with the space left on the first line.
    for (const char* next = text.c_str(); SDL_StepUTF8(&next, nullptr);) {
        const std::string character(text.c_str() + end, next);
        room -= TextWidth(size * s_overlayLayout.scale, character.c_str());
        // The first character is taken even if it is too wide. Each line thus uses up some text,
        // and the loop in _drawStatus comes to an end.
        if (room < 0 && end > 0) {
            return wordsEnd ? wordsEnd : end;
        }
        end += character.size();
        if (character == " ") {
            wordsEnd = end;
        }
    }
    return end;
}

/// Most sentences need one line. The longer ones, with a path and a reason, grow upwards.
void _drawStatus() {
    constexpr float SIZE = 14, LINE_HEIGHT = 17;
    constexpr size_t LINES_MAX = 3;
    std::vector<std::string> lines;
    // Cuts off one line per turn; what is left after the third is not shown.
    for (std::string rest = gState.statusText; !rest.empty() && lines.size() < LINES_MAX;) {
        const size_t length = _lineLength(rest, SIZE);
        lines.push_back(rest.substr(0, length));
        rest.erase(0, length);
    }
    float baseline = 512;
    // Goes from the last line up, so the last always sits at 512. Three lines get the baselines
    // 478, 495 and 512.
    for (auto line = lines.rbegin(); line != lines.rend(); ++line, baseline -= LINE_HEIGHT) {
        _text(MARGIN_LEFT, baseline, SIZE, line->c_str(), kMuted);
    }
}

void _drawFoot() {
    _drawStatus();
    _text(MARGIN_LEFT, 539, 13, "Tab / shoulders: page   Arrows: select / change   Enter: choose", kMuted);
    _text(MARGIN_LEFT, 560, 13,
          gState.requiredDisc ? "Select the requested disc; Esc tries again."
                              : "Esc / controller Start: resume   Controls: Enter to bind a key",
          kMuted);
}

/// Writes the picture without its alpha, by which the colours are multiplied once more.
void _dump(const char* path) {
    // The pointer closes the file on every way out, and doesn't call fclose when the open failed.
    const std::unique_ptr<std::FILE, decltype(&std::fclose)> file(std::fopen(path, "wb"), std::fclose);
    if (!file) {
        return;
    }
    const OverlaySurface& surface = s_overlaySurface;
    std::fprintf(file.get(), "P6\n%d %d\n255\n", surface.width, surface.height);
    for (const u8* pixel = surface.pixels.get(); pixel < surface.pixels.get() + surface.bytes(); pixel += 4) {
        for (s32 channel = 0; channel < 3; channel++) {
            std::fputc(pixel[channel] * pixel[3] / 255, file.get());
        }
    }
}

} // namespace

// Draws the picture anew from the current state; uploadOverlayPicture then takes it to the device.
// The layout must come first, as it sets the surface's size and the scale of all drawing. False
// for an empty window, an unreadable font or lack of memory.
bool buildOverlayPicture(s32 windowWidth, s32 windowHeight) {
    if (windowWidth <= 0 || windowHeight <= 0 || !openOverlayFont()) {
        return false;
    }
    _layOut(windowWidth, windowHeight);
    if (!_clearSurface()) {
        return false;
    }
    // Everything blends over what is there already, so the panel has to be drawn before text and
    // boxes.
    _box(0, 0, CANVAS_WIDTH, CANVAS_HEIGHT, 16, kPanel);
    _drawHead();
    _drawRows();
    if (s_overlayState.page == PAGE_CONTROLS) {
        _drawScrollBar();
    }
    _drawFoot();

    // The quad that dims the game takes its black from the free row.
    const size_t rowBytes = s_overlaySurface.bytes() / static_cast<size_t>(s_overlaySurface.height);
    // Sets the alpha byte of the last row's first pixel; its colours are still 0 from the
    // clearing. In a surface of 595 by 526 that is byte 1,251,880 - 2,380 + 3. It has to be set on
    // each build, because _clearSurface wipes it.
    s_overlaySurface.pixels[s_overlaySurface.bytes() - rowBytes + 3] = 255;
    if (const char* path = envText("CY2_DUMP_MENU")) {
        _dump(path);
    }
    return true;
}

} // namespace host
