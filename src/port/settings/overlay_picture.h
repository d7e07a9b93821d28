// Lays the settings overlay out and draws its picture.
#pragma once

#include "vantic/types.h"

namespace host {

/// Where the canvas lies in the window, in pixels.
struct OverlayLayout {
    float scale; // pixels for one unit of the design
    s32 left, top, width, height;
};
extern OverlayLayout s_overlayLayout;
/// The window's size in pixels at the last layout.
extern s32 s_overlayWindowW, s_overlayWindowH;

/// Draws the open page for a window of this size into `s_overlaySurface`. False when there is no picture.
[[nodiscard]] bool buildOverlayPicture(s32 windowWidth, s32 windowHeight);

} // namespace host
