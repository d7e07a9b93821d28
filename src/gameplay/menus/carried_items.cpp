/*
 * Runs the list of loose carried items and ties it to the weapon and armor panes beside it. Each
 * frame the list's task opens missing panes, recounts and draws the rows, and only then reads
 * buttons, answers and focus. The row callback keeps gItemMenuSelectedRow up to date; while a move
 * is under way it leaves that row alone, since it is the item that waits, and a confirm on a row
 * of the list moves the item there. A pane ends its frame with carriedItemsUpdatePane, which sends
 * focus and cancel back to the list.
 */
#include "gameplay/menus/carried_items.h"

#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_icons.h"
#include "main/pads/pad.h"

#include <algorithm>

namespace {

constexpr u8 ROWS_SHOWN = 9;

/// Neither in her hand nor on her body. A weapon that was in her hand may still be marked as equipped.
bool _isListed(const InventoryItemRow& row) {
    // Hand and body are compared by item id, not by row, so a second row with the held weapon's id
    // is left out too.
    return row.itemId != INVENTORY_ITEM_NONE && row.attachSlot <= INVENTORY_ATTACHMENT_NONE &&
           row.itemId != heldWeapon() && row.itemId != wornArmor();
}

// --- Rows

void _moveSelectedRowTo(const InventoryItemRow* destination) {
    const InventoryItemRange* const carried = inventoryCarriedRange();
    const s32 from = inventoryIndexOfRow(carried, gItemMenuSelectedRow);
    const s32 to = inventoryIndexOfRow(carried, destination);
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    // A row that isn't found has a negative index. Nothing is moved then, but the move still ends.
    if (from >= 0 && to >= 0) {
        inventoryMoveItemRow(carried, from, to);
    }
    gItemMenuDestinationSelectionMode = 0;
}

void itemMenuDrawReorderableItemRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* const object = uiObjectOf(panel);
    // `item` counts listed rows only. The index after the last one finds no row, and that is where
    // "Sort" is drawn.
    InventoryItemRow* const row = nthRow(inventoryCarriedRange(), _isListed, item);
    const bool isDestination = gItemMenuDestinationSelectionMode;
    // This comes before the return for "Sort", so that the selected row is null while the cursor
    // is there.
    if (list->rowInputEnabled && !isDestination) {
        gItemMenuSelectedRow = row;
    }
    if (!row) {
        itemMenuDrawSortRow(list, panel, item);
        return;
    }
    showSelected(list, panel, row->itemId);
    // The waiting item stays highlighted while the cursor is elsewhere. The color has to be set
    // before the quantity is drawn with it.
    if (isDestination && row == gItemMenuSelectedRow && !isSelectedRow(list, panel)) {
        list->colorRgb = ITEM_MENU_HIGHLIGHT_COLOR;
    }
    itemMenuDrawUnloadedConsumableQuantity(object, list->rowTextX.s, list->rowTextY.s, row, list->colorRgb);
    _gpDrawItemName(list, object, row->itemId, ITEM_ATTACHMENT_LOOSE);
    if (!rowIsConfirmed(list)) {
        if (list->rowInputEnabled && !isDestination) {
            itemMenuOpenInfoOnTriangle(object);
        }
    } else if (isDestination) {
        _moveSelectedRowTo(row);
    } else if (panelOpenBeside(list, panel, ITEM_MENU_PANEL_COMMANDS, ITEM_COMMANDS_OF_LIST)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    }
}

UiListRowCallback _gItemRow[] = {itemMenuDrawReorderableItemRow};
UiList gItemMenuInventoryList = {.rowCallbacks = _gItemRow, .wrapNavigation = 1, .rowHeight = 15};

/// Of the items and "Sort".
void _countRows(UiList& list, const UiPanel* panel) {
    // "Sort" keeps the count at 1 when nothing is listed, so _takeFocus has something to divide
    // by.
    const u8 count = static_cast<u8>(countRows(inventoryCarriedRange(), _isListed) + 1);
    if (count != list.itemCount) {
        // With the view at 13 of 14 rows and the first row selected, the loss of one gives min(13,
        // 13 - 9, 0) = 0. Below nine rows the difference is negative, and max lifts it to 0.
        list.itemCount = count;
        // The view may have turned past the end, to the first rows again.
        list.firstVisibleItemIndex.u = static_cast<u8>(std::max(
            0, std::min({list.firstVisibleItemIndex.u + 0, count - ROWS_SHOWN, list.selectedItemIndex})));
    }
    uiRefreshListViewport(&list, panel);
    list.flags = UI_LIST_ONE_CALLBACK;
}

// --- The panel

void _open(UiObject* object) {
    UiList& list = gItemMenuInventoryList;
    UiPanel* const panel = &object->panel;
    gItemMenuEquipmentDetailOpen = 0;
    gItemMenuDestinationSelectionMode = 0;
    std::ranges::fill(gItemMenuDestinationPanes, nullptr);
    // The panel is fitted to nine rows whatever is carried; _countRows puts in the real count
    // later in the same frame.
    list.itemCount = list.visibleRowCount.u = ROWS_SHOWN;
    uiFitPanelToList(&list, panel);
    list.selectedItemIndex = 0;
    list.firstVisibleItemIndex.u = 0;
    if (UiObject* const count = panelShow(object, ITEM_MENU_PANEL_COUNT, 0, 1)) {
        count->panel.bounds.y = static_cast<s16>(panel->bounds.y + panel->bounds.h);
    }
}

/// The cursor begins at the weapon. What finds no room is tried again in the next frame.
void _openPanes(UiObject* object) {
    UiObject*& weapon = gItemMenuDestinationPanes[ITEM_MENU_PANE_WEAPON];
    UiObject*& armor = gItemMenuDestinationPanes[ITEM_MENU_PANE_ARMOR];
    weapon = weapon ? weapon : panelOpen(object, ITEM_MENU_PANEL_WEAPON_PANE, 1);
    armor = armor ? armor : panelShow(object, ITEM_MENU_PANEL_ARMOR_PANE, 1, 1);
}

void _passFocusToPane(UiObject* object) {
    const s32 cursor = panelCursorY();
    UiObject* const armor = gItemMenuDestinationPanes[ITEM_MENU_PANE_ARMOR];
    // y grows downwards: a cursor level with the armor pane's top or below it goes there, a higher
    // one to the weapon. With no pane open yet the focus stays.
    UiObject* const pane =
        armor && cursor >= armor->panel.bounds.y ? armor : gItemMenuDestinationPanes[ITEM_MENU_PANE_WEAPON];
    if (pane) {
        passFocus(object, pane, cursor);
    }
}

/// At the cursor's height, among the rows that are seen.
void _takeFocus(UiList& list, UiObject* object) {
    s32 fromTop;
    if (panelTakesFocus(object, &fromTop)) {
        // At 15 a row, a cursor 50 below the top is in row 3. If the view begins at item 12 of 14,
        // that is (12 + 3) % 14 = 1, as the list wraps.
        const s32 row = std::clamp(fromTop / list.rowHeight, 0, list.visibleRowCount.u - 1);
        list.selectedItemIndex = (list.firstVisibleItemIndex.u + row) % list.itemCount;
    }
}

void _endMove(UiObject* object, UiObject* items) {
    gItemMenuDestinationSelectionMode = 0;
    // Cleared first, then set: when the move ends in the list itself, both are the same panel, and
    // it must keep the focus.
    object->panel.control = 0;
    items->panel.control = 1;
}

/// Cancel gives up a move, or goes back to the main screen. `items` is the list's panel.
void _answerButtons(UiObject* object, UiObject* items) {
    const bool isMoving = gItemMenuDestinationSelectionMode;
    if (!panelAnswerButtons(object, UI_RESULT_CONFIRMED) || object->result != UI_RESULT_CONFIRMED) {
        return;
    }
    // The panel's own answer is withdrawn, so that giving up a move closes nothing. Otherwise the
    // list's panel answers for the whole screen, even if a pane had the focus.
    object->result = 0;
    if (isMoving) {
        _endMove(object, items);
    } else {
        items->result = UI_RESULT_CONFIRMED;
        items->resultValue = ITEM_MENU_PANEL_MAIN;
    }
}

void _takeAnswers(UiObject* object) {
    if (panelTakeAnswers(object, 0) == ITEM_MENU_RESULT_MOVE) {
        // The rows of this frame are already drawn, so the list first treats a confirm as a
        // destination in the next one.
        gItemMenuDestinationSelectionMode = 1;
    }
}

UiObject* _itemsOf(const UiObject* pane) {
    // The parent is gone once the screen closes, which is why carriedItemsUpdatePane tests it
    // before coming here.
    return uiObjectOf(pane->owner->parent);
}

} // namespace

void itemMenuInventoryPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    UiList& list = gItemMenuInventoryList;
    if (panelIsNew(task)) {
        _open(object);
    }
    _openPanes(object);
    uiDrawPanelLabel(panel, "Item");
    _countRows(list, panel);
    uiUpdateList(&list, panel);
    panelHideForDetail(object);
    if (panelIsPressed(panel, PAD_LEFT)) {
        _passFocusToPane(object);
    }
    _answerButtons(object, object);
    _takeAnswers(object);
    _takeFocus(list, object);
}

void carriedItemsUpdatePane(UiObject* pane) {
    if (!pane->owner->parent) {
        return; // it closes
    }
    panelHideForDetail(pane);
    if (panelIsPressed(&pane->panel, PAD_RIGHT)) {
        passFocus(pane, _itemsOf(pane), panelCursorY());
    }
    _answerButtons(pane, _itemsOf(pane));
    _takeAnswers(pane);
}

void carriedItemsRefuseMove(UiObject* pane) {
    _endMove(pane, _itemsOf(pane));
}

InventoryItemRow* carriedRowOf(s32 itemId) {
    // Empty rows carry INVENTORY_ITEM_NONE themselves, so a search for it could find one of them.
    return itemId != INVENTORY_ITEM_NONE ? inventoryFindLastCarriedItemRow(itemId) : nullptr;
}

void showDescription(const UiList* list, const UiPanel* panel, s32 itemId) {
    if (isSelectedRow(list, panel)) {
        itemMenuSetItemDescriptionPrompt(itemId);
    }
}
