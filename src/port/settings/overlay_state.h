// What the settings overlay's modules share: which page and row are shown, and the events that change it.
#pragma once

#include "vantic/types.h"

union SDL_Event;

namespace host {

struct OverlayState {
    bool open;
    s32 page;
    s32 row;
    s32 scroll; // the first row that is shown
    bool quitRequested;
    s32 capture; // the row of "Controls" that waits for its key, 0 for none
};
extern OverlayState s_overlayState;

constexpr s32 OVERLAY_ROWS_SHOWN = 8;
enum OverlayPageNumber : s32 { PAGE_GRAPHICS, PAGE_CONTROLS, PAGE_AUDIO, PAGE_DISCS, PAGE_MODS };

/// Goes to a page's top, and ends a wait for a key. The status sentence goes with the old page, unless it
/// asks for a disc.
void showOverlayPage(s32 page);
/// Scrolls as far as the selected row needs it.
void keepRowVisible();
/// Handles one event while the overlay is open.
void processEvent(const SDL_Event& event);

} // namespace host
