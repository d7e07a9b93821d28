// The laboratory's texts beside those of the room itself, and what lies there.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace laboratory {

enum View : u8 {
    VIEW_ALL = 1,
    VIEW_CORRIDOR_DOOR,
    VIEW_BAY,
    VIEW_NORTH_DOOR,
    VIEW_FROM_FAR,
    VIEW_PUMPS,
    VIEW_COLD_ROOM,
    VIEW_TANKS,
    VIEW_KEYBOARD,
    VIEW_TERMINAL,
    VIEW_KEYPAD, // painted, as the screen
    VIEW_CONSOLE_BEYOND,
    VIEW_CONSOLE,
    VIEW_SCREEN,
    VIEW_MIDDLE,
};
enum Thing : u8 { THING_TELEPHONE = 28, THING_BOX, THING_MEDICINE, THING_ROUNDS };

/// What the terminal asks and answers, and what it finds in the end.
PlanCaptionFile terminalTexts();
PlanCaptionFile sceneTexts();

} // namespace laboratory
