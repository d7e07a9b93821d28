// A menu that opens above the room as a mode of its own: the hotspot menu, shops, lists of things to read.
#pragma once

#include "main/text/ui.h"

struct MenuMode {
    /// Null is tried again in the next frame.
    UiObject* (*open)(Task* task);
    s16 closingFrames;
    /// May be null; the panel has answered and begins to close.
    void (*close)(Task* task, UiObject* panel);
};
/// The whole task: opens, waits for UI_RESULT_CONFIRMED or UI_RESULT_CANCELLED, and gives the room back.
void menuModeTask(Task* task, const MenuMode& mode);
