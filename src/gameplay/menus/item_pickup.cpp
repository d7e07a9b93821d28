/*
 * Shows a found item and settles whether the player takes it. The outer panel opens a title, which
 * opens the picture, and then one of three panels: the question, the warning that the inventory is
 * full, or at once the "Obtained" notice. Each of these closes with UI_RESULT_CANCELLED and puts
 * the real answer in resultValue, which its parent copies upwards until the outer panel ends. The
 * panels read the published kind and quantity while they run, so those must not change before the
 * end.
 */
#include "gameplay/menus/item_pickup.h"

#include "gameplay/items/item_inventory.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_preview.h"
#include "main/text/panel_row.h"

namespace {

/// Of the notice's argument: it stays for its whole time.
constexpr s32 OBTAINED_WITHOUT_BUTTONS = 0x10000;

TaskRoutine _itemPickupTitleTask, _itemPickupAskTask, _itemPickupInventoryFullTask, _itemPickupPreviewTask,
    _itemPickupObtainedNoticeTask;

// The room goes on behind them: they lie before all of its figures.
constexpr UiObjectDesc _gItemPickupTitleDesc =
    uiPanelRow(UI_STYLE_TITLED, {-144, -104, 144, 136}, -4, _itemPickupTitleTask);
constexpr UiObjectDesc _gItemPickupPreviewDesc = uiPanelRow(0, {-144, 0, 90, 70}, -8, _itemPickupPreviewTask);
constexpr UiObjectDesc _gItemPickupAskDesc =
    uiPanelRow(UI_STYLE_TITLED, {-144, 32, 288, 48}, -12, _itemPickupAskTask);
constexpr UiObjectDesc _gItemPickupInventoryFullDesc =
    uiPanelRow(UI_STYLE_TITLED, {-144, 32, 288, 48}, -12, _itemPickupInventoryFullTask);
constexpr UiObjectDesc _gItemPickupObtainedNoticeDesc =
    uiPanelRow(UI_STYLE_TITLED, {-80, -40, 160, 80}, -16, _itemPickupObtainedNoticeTask);

// The result is UI_RESULT_CANCELLED even for a Yes. Whoever waits for the panel has to look at
// resultValue.
void _close(UiObject* object, s16 answer) {
    object->resultValue = answer;
    object->result = UI_RESULT_CANCELLED;
}

/// False when there is no room for it.
bool _take() {
    const u16 itemId = gItemPickupPublishedKind;
    // These ids take no inventory row, only a collected bit, so taking them cannot fail for lack
    // of room.
    if (itemId >= ITEM_ROW_ID_LIMIT) {
        inventorySetCollectedBit(itemId);
        return true;
    }
    return inventoryCanAddItem(inventoryCarriedRange(), itemId) &&
           inventoryGiveItem(inventoryCarriedRange(), itemId, gItemPickupPublishedQuantity);
}

// --- What it is

void _itemPickupTitleTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    UiPanel& panel = object->panel;
    if (panelIsNew(task)) {
        uiSetPanelContentSize(&panel, 0, uiGetTextRowsHeight(1) + 1);
        UiObjectDesc preview = _gItemPickupPreviewDesc;
        // Puts the picture directly below the title. The title's height has to be set by then, so
        // this follows its sizing.
        preview.bounds.y = static_cast<s16>(panel.bounds.y + panel.bounds.h);
        uiSpawnObject(&preview, 0, 0, 1, object);
    }
    const s32 itemId = gItemPickupPublishedKind;
    const s32 x = panel.contentLeft.s + 2, y = panel.contentTop.s + 15;
    uiDrawTitle(&panel, itemId >= ITEM_FIRST_KEY_ITEM ? "Key Item" : "Item");
    itemMenuDrawItemRow(object, x, y, itemId, TEXT_COLOR, 0);
    if (itemIsConsumable(itemId)) {
        itemMenuDrawQuantity(object, x, y, gItemPickupPublishedQuantity, TEXT_COLOR);
    }
}

void _itemPickupPreviewTask(Task* task) {
    if (panelIsNew(task)) {
        // Without this, itemMenuSetPreviewItem() would return early if slot 0 still named the same
        // item, and no picture would be loaded.
        itemMenuClearPreviewItems();
        itemMenuSetPreviewItem(gItemPickupPublishedKind, 0);
    }
    itemMenuDrawPreview(uiObjectOf(task), 2, 2, ITEM_PREVIEW_SMALLER);
}

// --- Whether she takes it

enum AskState : s32 { ASK_BEGIN, ASK_QUESTION, ASK_OBTAINED };

/// The parent ends with the notice.
void _showObtained(UiObject* parent, s32 argument) {
    // The item is already taken here, so a notice that cannot open must still end in Yes.
    if (!uiSpawnObject(&_gItemPickupObtainedNoticeDesc, argument, 1, 1, parent)) {
        _close(parent, ITEM_MENU_ANSWER_YES);
    }
}

void _answerQuestion(UiObject* object, Task* task, UiObject* dialog) {
    // _take() runs only after a Yes. If it finds no room, the panel closes with No, just as if she
    // had declined.
    if (dialog->resultValue == ITEM_MENU_ANSWER_YES && _take()) {
        uiStartTreeClosing(dialog, dialog->owner);
        _showObtained(object, gItemPickupPublishedKind);
        // From here on the child is the notice, which ends with UI_RESULT_CANCELLED, so
        // _itemPickupAskTask() passes its answer on and never takes the item twice.
        task->state = ASK_OBTAINED;
    } else {
        _close(object, ITEM_MENU_ANSWER_NO);
    }
}

void _itemPickupAskTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    if (task->state == ASK_BEGIN) {
        // If the dialog cannot be opened, the state stays and the next frame tries again.
        task->state = itemMenuSpawnYesNoMenu(object) ? ASK_QUESTION : ASK_BEGIN;
    }
    uiDrawPanelLabelWithChildFocus(&object->panel, "Message");
    itemMenuDrawLine(object, 15, "Pick up this item?");
    UiObject* const child = itemMenuAnsweringChild(task);
    if (!child || object->result) {
        return;
    }
    // UI_RESULT_CONFIRMED counts only while the question is open. A child that is cancelled in
    // either state closes this panel with the child's own resultValue.
    if (task->state == ASK_QUESTION && child->result == UI_RESULT_CONFIRMED) {
        _answerQuestion(object, task, child);
    } else if (child->result == UI_RESULT_CANCELLED) {
        _close(object, child->resultValue);
    }
}

void _itemPickupInventoryFullTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    if (task->state == 0) {
        task->state = itemMenuSpawnOkMenu(object) != nullptr;
    }
    uiDrawPanelLabelWithChildFocus(&object->panel, "Warning");
    itemMenuDrawLine(object, 15, "Inventory full.");
    // Its only row is OK, so which answer came does not matter: the item was not taken.
    if (itemMenuAnsweringChild(task)) {
        _close(object, ITEM_MENU_ANSWER_NO);
    }
}

void _itemPickupObtainedNoticeTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    // The low half holds the item's id. OBTAINED_WITHOUT_BUTTONS is bit 16 and does not disturb
    // it.
    const s32 itemId = task->spawnArg1.halves.low;
    if (panelIsNew(task)) {
        noticeStart(task);
        itemMenuSizeWordAndItem(&object->panel, "Obtained", itemId);
    }
    itemMenuDrawWordAndItem(object, "Obtained", itemId);
    const bool takesButtons = !(task->spawnArg1.value & OBTAINED_WITHOUT_BUTTONS);
    if (noticeUpdate(task, {.label = "Notice", .endsWithButtons = takesButtons})) {
        // Replaces the result that noticeUpdate() has set. Timeout, confirm and the menu buttons
        // all end in Yes, because the item is hers before the notice opens.
        _close(object, ITEM_MENU_ANSWER_YES);
    }
}

// --- All of it

void _openPickup(UiObject* object, bool takesAtOnce) {
    uiSpawnObject(&_gItemPickupTitleDesc, 0, 0, 1, object);
    // When _take() fails, control goes on to the panels below, so even a pickup without a question
    // can end in the warning.
    if (takesAtOnce && _take()) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
        _showObtained(object, gItemPickupPublishedKind | OBTAINED_WITHOUT_BUTTONS);
        return;
    }
    const bool hasRoom = inventoryCanAddItem(inventoryCarriedRange(), gItemPickupPublishedKind);
    // With neither panel on screen nobody could answer, so the pickup ends with No at once.
    if (!uiSpawnObject(hasRoom ? &_gItemPickupAskDesc : &_gItemPickupInventoryFullDesc, 0, 1, 1, object)) {
        _close(object, ITEM_MENU_ANSWER_NO);
    }
}

} // namespace

void itemPickupPanelTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    if (panelIsNew(task)) {
        _openPickup(object, task->spawnArg1.value);
        return;
    }
    UiObject* const child = itemMenuAnsweringChild(task);
    if (child && child->result == UI_RESULT_CANCELLED) {
        _close(object, child->resultValue);
    }
}
