// The briefing's menu: what she has been handed, to be read. The briefing goes on once she has opened the
// map.
#include "stages/meridane/stage_key_items.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/menu_mode.h"
#include "gameplay/menus/panel_kit.h"
#include "main/frame/displaymode.h"
#include "main/pads/pad.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <iterator>

namespace {

// These are the rows from top to bottom. The menu hands out the same four when it is opened
// afresh.
constexpr s32 _gBriefingItemIds[] = {INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT,
                                     INVENTORY_COLLECTION_ID_QUOR_PHOTO, INVENTORY_COLLECTION_ID_MANUAL,
                                     INVENTORY_COLLECTION_ID_SALTREACH_MAP};

// Outlives the menu: only an opening without `retainSelection` clears it.
bool _gSaltreachMapOpened;

// The list calls this with an index into _gBriefingItemIds. It both draws the row and answers the
// pad for it.
void _drawKeyItemRow(UiList* list, UiPanel* panel, s32 row) {
    const s32 item = _gBriefingItemIds[row];
    UiObject* const object = uiObjectOf(panel);
    textDrawUiLine(object, list->rowTextX.s, list->rowTextY.s, itemGetText(item, 0, 0), list->colorRgb, 1, 0);
    if (isSelectedRow(list, panel)) {
        itemMenuSetPreviewItem(item, 0);
    }
    // The item's page must really have opened: if panelOpen fails, there is neither a sound nor a
    // mark for the map.
    if (rowIsConfirmed(list) && panelOpen(object, ITEM_MENU_PANEL_INFO, item)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
        // Or-ed in, so that reading another item after the map does not take the mark away.
        _gSaltreachMapOpened |= item == INVENTORY_COLLECTION_ID_SALTREACH_MAP;
    }
}

UiListRowCallback _gKeyItemRowCallbacks[] = {_drawKeyItemRow};
// The list is static, so its selected row is still there when the menu is opened again with
// `retainSelection`.
UiList _gKeyItemList = {.rowCallbacks = _gKeyItemRowCallbacks,
                        .itemCount = std::size(_gBriefingItemIds),
                        .visibleRowCount = {std::size(_gBriefingItemIds)},
                        .wrapNavigation = 1,
                        .rowHeight = ui::LINE_HEIGHT};

void _keyItemPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    uiDrawPanelLabel(&object->panel, "Key Item");
    if (panelIsNew(task)) {
        uiFitPanelToList(&_gKeyItemList, &object->panel);
        // _gKeyItemRowCallbacks has one entry for four rows, and this flag tells the list so.
        _gKeyItemList.flags = UI_LIST_ONE_CALLBACK;
    }
    uiUpdateList(&_gKeyItemList, &object->panel);
    if (panelIsPressed(&object->panel, gPadCancelButtonMask | gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    }
    panelTakeAnswers(object);
}

constexpr UiObjectDesc _gKeyItemPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-100, -40, 200, 60}, 60, _keyItemPanelTask);

UiObject* _openPanel(Task* mode) {
    // Earlier previews have to go before the panel's rows set their own.
    itemMenuClearPreviewItems();
    return uiSpawnObject(&_gKeyItemPanelDescriptor, mode->spawnArg1, 1, 1, nullptr);
}

void _keyItemMenuTask(Task* task) {
    menuModeTask(task, {.open = _openPanel, .closingFrames = 9, .close = nullptr});
}
TaskDesc _gKeyItemMenuTaskDescriptor = taskRow(TASK_PRIORITY_PROP, _keyItemMenuTask);

} // namespace

// Opening afresh gives her the items, forgets the map and goes back to the first row. The menu is
// only queued here, so it is not yet on screen when this returns 1.
s32 meridaneStageOpenKeyItemMenu(s32, s32 retainSelection) {
    if (!retainSelection) {
        for (const s32 item : _gBriefingItemIds) {
            inventorySetCollectedBit(item);
        }
        _gSaltreachMapOpened = false;
        _gKeyItemList.selectedItemIndex = 0;
    }
    displayQueueModeTask(&_gKeyItemMenuTaskDescriptor, 0, nullptr, 0);
    return 1;
}

s32 meridaneStageWasSaltreachMapSelected() {
    return _gSaltreachMapOpened;
}
