/*
 * Runs a panel in which one item is picked from a list. choiceSpawn() places it, choiceOpen() fits
 * it to its rows and makes room for the picture above them, and choiceUpdate() draws and answers
 * in each frame. The Choice passed in supplies the title and the item behind a row, so this code
 * keeps no state of its own. The rows must be in the list before choiceOpen(), and choiceOpen()
 * must come before the first choiceUpdate().
 */
#include "gameplay/menus/choice.h"

#include "gameplay/heroine/player_status.h"
#include "gameplay/items/equipment.h"

namespace {

constexpr s32 PICTURE_HEIGHT = 76;
constexpr s32 PREVIEW_SLOT = 2;
constexpr s32 OPENING_DELAY = 16;

/// The held weapon's picture is that of the panel beside, while the choice waits for a panel of its own.
s32 _previewSlot(const Choice& choice, const UiPanel& panel, s32 itemId) {
    const bool isBeside =
        choice.detail == EQUIPMENT_DETAIL_WEAPON && !panelHasFocus(&panel) && itemId == heldWeapon();
    return isBeside ? 0 : PREVIEW_SLOT;
}

} // namespace

UiObject* choiceSpawn(UiObject* parent, ItemMenuPanel row, TaskSpawnArg argument) {
    UiObject* const opened = panelOpen(parent, row, argument, OPENING_DELAY);
    if (opened) {
        opened->panel.bounds.x = -8;
        opened->panel.bounds.y = -92;
    }
    return opened;
}

void choiceFitPanel(UiList* list, UiPanel* panel) {
    uiFitPanelToList(list, panel);
    list->selectedItemIndex = 0;
    list->firstVisibleItemIndex.u = 0;
    list->flags = UI_LIST_ONE_CALLBACK;
}

void choiceOpen(const Choice& choice, UiList* list, UiObject* object) {
    // The fit comes first, because the picture's height is added to the size it gives.
    choiceFitPanel(list, &object->panel);
    choiceAddPicture(choice, list, object);
}

void choiceAddPicture(const Choice& choice, UiList* list, UiObject* object) {
    // The inset is an s8: with 76 added, the list may bring at most 51 of its own.
    list->topInset = static_cast<s8>(list->topInset + PICTURE_HEIGHT);
    object->panel.bounds.h = static_cast<s16>(object->panel.bounds.h + PICTURE_HEIGHT);
    uiUpdatePanelContentLayout(&object->panel, nullptr, nullptr, 0);
    if (const Task* const parent = object->owner->parent) {
        uiStartPanelHiding(uiObjectOf(parent), nullptr);
    }
    panelShow(object, ITEM_MENU_PANEL_EQUIPMENT_DETAIL, choice.detail, OPENING_DELAY);
}

void choiceUpdate(const Choice& choice, UiList* list, UiObject* object, s16 done) {
    UiPanel& panel = object->panel;
    uiDrawPanelLabel(&panel, choice.title);
    panelDrawSeparator(&panel, PICTURE_HEIGHT - 2);
    uiUpdateList(list, &panel);
    // Read after uiUpdateList(), which may move the selection, so that figures and picture belong
    // to the row selected in this frame.
    const s32 itemId = choice.itemAt(list->selectedItemIndex);
    if (choice.hasFigures) {
        itemMenuDrawEquipmentStats(object, itemId, 1);
    }
    itemMenuUpdateSelectionPreview(list, object, itemId, _previewSlot(choice, panel, itemId));
    if (object->result == ITEM_MENU_RESULT_COMMAND_DONE) {
        object->result = done; // a row's answer
    }
    panelAnswerButtons(object, done);
    panelTakeAnswers(object, done);
}
