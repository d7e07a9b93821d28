// The menus that take the whole screen: who asks for one, and what it leaves behind.
#pragma once

#include "main/tasks/task_types.h"

/// Requests for gDisplayState.pendingMode.
enum MenuRootMode : u8 {
    MENU_ROOT_ITEMS = 65,
    MENU_ROOT_QUICK_PANEL = 66, // in a battle
    MENU_ROOT_MAP = 67,
    MENU_ROOT_GALLERY = 68, // the shooting gallery's choice of a weapon
    MENU_ROOT_OPTIONS = 69,
};

/// Opens the menu of its first argument, a MenuRootMode, and gives the room back once it has closed.
void menuRootTask(Task* task);

/// What the menu has left to the room: her hands load the weapon, medicine and scent take effect.
void menuApplyPendingItemUseTask(Task* task);
