// The terminal room's console and its maps.
#pragma once

#include "rooms/kit/screen_cell.h"

namespace terminal_room {

enum View : u8 {
    VIEW_DOOR = 2,
    VIEW_STAIRS,
    VIEW_LANDING,
    VIEW_GALLERY,
    VIEW_FIRST_SWITCH = 16,
    VIEW_PLATFORM_SWITCH,
    VIEW_DEAD_CAMERA,
    VIEW_WATCHERS,
    VIEW_SKY,
    VIEW_DEAD_CAMERA_LIT = 36,
    VIEW_FIRST_MAP,
    VIEW_CALL = 44,
};

enum TerminalUser : u8 {
    SHE_ALONE,
    SHE_IS_SHOWN, // Tobrin tells her what to choose, and nothing else is taken
};
void openConsole(TerminalUser user);
void openMaps(TerminalUser user);
/// The first click on each thing only explains it, at each visit.
void resetConsole();
void resetMaps();

/// Its last frame stays black, for whatever follows.
void darken();

struct ScreenPlace {
    s32 left, top, right, bottom;
};
constexpr s32 OWN_COLORS = -1;
/// A piece of a texture page, stretched; its light goes up to 255, where 128 is usual.
void stretchedCellDraw(const ScreenPlace& place, const ScreenCell& cell, s32 entry, s32 light = OWN_COLORS);

} // namespace terminal_room
