// The briefing's menu: what she has been handed, to be read. The briefing goes on once she has opened the
// map.
#include "stages/meridane/stage_key_items.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/menu_mode.h"
#include "gameplay/menus/panel_kit.h"
#include "gameplay/menus/panel_row.h"
#include "main/frame/displaymode.h"
#include "main/pads/pad.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <iterator>

namespace {

constexpr s32 _gMeridaneStageBriefingItemIds[] = {
    INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT, INVENTORY_COLLECTION_ID_QUOR_PHOTO,
    INVENTORY_COLLECTION_ID_MANUAL, INVENTORY_COLLECTION_ID_SALTREACH_MAP};

bool _gMeridaneStageSaltreachMapOpened;

void _meridaneStageDrawKeyItemRow(UiList* list, UiPanel* panel, s32 row) {
    const s32 item = _gMeridaneStageBriefingItemIds[row];
    UiObject* const object = uiObjectOf(panel);
    textDrawUiLine(object, list->rowTextX.s, list->rowTextY.s, itemGetText(item, 0, 0), list->colorRgb, 1, 0);
    if (isSelectedRow(list, panel)) {
        itemMenuSetPreviewItem(item, 0);
    }
    if (rowIsConfirmed(list) && panelOpen(object, ITEM_MENU_PANEL_INFO, item)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
        _gMeridaneStageSaltreachMapOpened |= item == INVENTORY_COLLECTION_ID_SALTREACH_MAP;
    }
}

UiListRowCallback _gMeridaneStageKeyItemRowCallbacks[] = {_meridaneStageDrawKeyItemRow};
UiList _gMeridaneStageKeyItemList = {.rowCallbacks = _gMeridaneStageKeyItemRowCallbacks,
                                     .itemCount = std::size(_gMeridaneStageBriefingItemIds),
                                     .visibleRowCount = {std::size(_gMeridaneStageBriefingItemIds)},
                                     .wrapNavigation = 1,
                                     .rowHeight = ui::LINE_HEIGHT};

void _meridaneStageKeyItemPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    uiDrawPanelLabel(&object->panel, "Key Item");
    if (panelIsNew(task)) {
        uiFitPanelToList(&_gMeridaneStageKeyItemList, &object->panel);
        _gMeridaneStageKeyItemList.flags = UI_LIST_ONE_CALLBACK;
    }
    uiUpdateList(&_gMeridaneStageKeyItemList, &object->panel);
    if (panelIsPressed(&object->panel, gPadCancelButtonMask | gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    }
    panelTakeAnswers(object);
}

constexpr UiObjectDesc _gMeridaneStageKeyItemPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-100, -40, 200, 60}, 60, _meridaneStageKeyItemPanelTask);

UiObject* _openPanel(Task* mode) {
    itemMenuClearPreviewItems();
    return uiSpawnObject(&_gMeridaneStageKeyItemPanelDescriptor, mode->spawnArg1, 1, 1, nullptr);
}

void _meridaneStageKeyItemMenuTask(Task* task) {
    menuModeTask(task, {.open = _openPanel, .closingFrames = 9, .close = nullptr});
}
TaskDesc _gMeridaneStageKeyItemMenuTaskDescriptor =
    taskRow(TASK_PRIORITY_PROP, _meridaneStageKeyItemMenuTask);

} // namespace

s32 meridaneStageOpenKeyItemMenu(s32, s32 retainSelection) {
    if (!retainSelection) {
        for (const s32 item : _gMeridaneStageBriefingItemIds) {
            inventorySetCollectedBit(item);
        }
        _gMeridaneStageSaltreachMapOpened = false;
        _gMeridaneStageKeyItemList.selectedItemIndex = 0;
    }
    displayQueueModeTask(&_gMeridaneStageKeyItemMenuTaskDescriptor, 0, nullptr, 0);
    return 1;
}

s32 meridaneStageWasSaltreachMapSelected() {
    return _gMeridaneStageSaltreachMapOpened;
}
