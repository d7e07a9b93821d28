// What the files of the panels share.
#pragma once

#include "main/text/ui.h"

namespace ui {

constexpr s32 LINE_HEIGHT = 15;
/// A titled frame has this much more at its top.
constexpr s32 TITLE_HEIGHT = 7;
/// The border on both sides together.
constexpr s32 BORDER = 7;
constexpr s32 ANIMATION_TICKS = 9;

constexpr s32 titleHeight(s32 style) {
    return (style & 15) == UI_STYLE_TITLED ? TITLE_HEIGHT : 0;
}

/// What a frame of these outer measures encloses.
constexpr RECT innerRect(const RECT& outer) {
    return {static_cast<s16>(outer.x + 2), static_cast<s16>(outer.y + 2), static_cast<s16>(outer.w - 3),
            static_cast<s16>(outer.h - 3)};
}

/// The panel as it shows while it opens or closes: lower, on the same bottom edge.
RECT shownBounds(const UiPanel& panel);
/// Goes into entry `otIndex` + 3.
void drawFrame(const RECT& bounds, s32 otIndex, s32 style, s32 animationTicks);
/// Everything from here on is drawn into a part of the centred screen only.
void addDrawArea(s32 otEntryIndex, const RECT& area);
constexpr RECT SCREEN = {-160, -120, 320, 240};

} // namespace ui
