// The settings, which the player opens over the game or, without one, in a window of their own.
#pragma once

#include "vantic/types.h"

struct SDL_Window;

namespace host {

/// Attaches the settings to the video layer, so that they can be opened over the game.
void installSettings();
/// Opens them, and returns when the player has closed them; false when that was by quitting the program, or
/// when they can't be shown.
bool settings();
/// Lets the next opening show the discs, with this one's row selected.
void selectDiscSetting(s32 disc);

/// The window that they are drawn in while they are open, else null.
extern SDL_Window* uiWindow;

} // namespace host
