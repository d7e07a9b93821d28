// The terminal room's views and places, its console and its maps.
#pragma once

#include "rooms/kit/panels/screen_cell.h"

struct Task;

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

/// Places where she does something
enum Action : u8 { ACTION_DARRO = 1, ACTION_SOUND, ACTION_TOUR, ACTION_TOBRIN, ACTION_MAPS, ACTION_CONSOLE };

enum TerminalUser : u8 {
    SHE_ALONE,
    SHE_IS_SHOWN, // Tobrin tells her what to choose, and nothing else is taken
};
void openConsole(TerminalUser user);
void openMaps(TerminalUser user);
/// When the room starts: the first click on each thing only explains it.
void resetConsole();
void resetMaps();

/// What the terminal or Tobrin says, without a change of view.
void say(s32 caption, s32 text = 0);
/// Goes a quarter of the way that is left, once a frame.
void ease(s16& at, s32 to);

/// Fades to black, and stays black for whatever follows.
void darken();
/// A state of a panel, after darken(). Whatever follows comes out of the dark, and chooses its view.
void closeInTheDark(Task* panel);

struct ScreenPlace {
    s32 left, top, right, bottom;
};
constexpr s32 OWN_COLORS = -1;
/// Draws a piece of a texture page, stretched. Its light goes up to 255, where 128 is usual.
void stretchedCellDraw(const ScreenPlace& place, const ScreenCell& cell, s32 entry, s32 light = OWN_COLORS);

} // namespace terminal_room
