// The screen of the carried items: a list on the right, and on the left the panes of what she holds and
// wears.
#pragma once

#include "gameplay/menus/panel_kit.h"
#include "main/saves/savedata.h"

/// Ends a pane's frame: hides it for the panel of what is equipped, passes the focus to the list on Right,
/// and reads the buttons and the panels below.
void carriedItemsUpdatePane(UiObject* pane);
/// The item that waited for its destination stays where it is, and the list has the focus again.
void carriedItemsRefuseMove(UiObject* pane);

inline s32 itemIdOf(const InventoryItemRow* row) {
    return row ? s32{row->itemId} : INVENTORY_ITEM_NONE;
}
/// The last carried row with the item; null for none.
InventoryItemRow* carriedRowOf(s32 itemId);

/// Shows the item's first line of description, if its row is the selected one.
void showDescription(const UiList* list, const UiPanel* panel, s32 itemId);

/// A command that opens the choice in which the selected item was chosen; without an item, that of
/// ammunition.
ItemMenuRow itemMenuDrawExchangeRow;
