// What the files of the transfer screen share: a box, or what a battle has left, beside what she carries.
#pragma once

#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/panel_kit.h"
#include "main/tasks/task_rows.h"

namespace transfer {

enum Side : s32 { CONTAINER, CARRIED, SIDES };

/// Added to a side in the argument of its pane, and of panels below it.
constexpr s32 ON_BATTLE_FIELD = 0x100;
constexpr s32 SIDE_MASK = 0xFF;

/// Rows of gItemMenuTransferPanelDescriptors.
enum Panel : s32 { PANEL_ACTIONS = 4, PANEL_AMMO_SPLIT = 5, PANEL_EXIT = 9 };

/// What a pane answers beside the answers of all menus.
enum Answer : s16 {
    ANSWER_OTHER_PANE = 10,
    ANSWER_SWITCH = ITEM_MENU_RESULT_MOVE, // the selected row waits for its partner
    ANSWER_KEEP_ROW = 36,
    ANSWER_PARTNER = 37,
    ANSWER_TAKE_ALL = 38,
    ANSWER_LEAVE = 39,
};

inline InventoryItemRange& rangeOf(s32 side) {
    return gItemMenuTransferRanges[side];
}
constexpr Side otherSide(s32 side) {
    return side == CONTAINER ? CARRIED : CONTAINER;
}

/// Holstered and worn things don't leave her.
bool isEquipped(s32 side, s32 itemId);
/// Where it lies is where it stays.
bool isBound(s32 argument, s32 itemId);

TaskRoutine _itemMenuTransferActionsTask;  // its argument is that of its pane
TaskRoutine _itemMenuAmmoSplitTask;        // the ammunition
TaskRoutine _itemMenuTransferExitMenuTask; // 1 when there is room for everything

} // namespace transfer
