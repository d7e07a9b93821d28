// "Discard": asks, and throws the selected item away with all that belongs to it.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/carried_items.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_use.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"

namespace {

/// The notice that refuses it, or the question.
ItemMenuNotice _noticeFor(s32 itemId) {
    // The first reason found is the one told: a kept item that is also equipped gives
    // ITEM_MENU_NOTICE_KEPT.
    if (itemDescriptor(itemId).flags & ITEM_FLAG_KEPT) {
        return ITEM_MENU_NOTICE_KEPT;
    }
    if (equipmentGetLoadedConsumableQuantity(inventoryCarriedRange(), itemId) > 0) {
        return ITEM_MENU_NOTICE_LOADED;
    }
    return equipmentIsInUse(itemId) ? ITEM_MENU_NOTICE_EQUIPPED : ITEM_MENU_NOTICE_ASK_DISCARD;
}

/// Empty loads still name it.
void _itemMenuClearDiscardedConsumableSelections(s32 consumableId) {
    // Relies on the weapons' ids ending where the consumables' begin, and on there being a load
    // for each id between.
    for (s32 weapon = ITEM_FIRST_WEAPON; weapon != ITEM_FIRST_CONSUMABLE; weapon++) {
        EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(weapon);
        if (load.primaryItemId == consumableId) {
            load.primaryItemId = load.primaryQty = 0;
        }
        if (load.secondaryItemId == consumableId) {
            load.secondaryItemId = load.secondaryQty = 0;
        }
    }
}

void _discard(InventoryItemRow* row) {
    // Loads and slot bonuses are stored by item id, outside the row. Left alone, they would pass
    // to the next item of the same kind: an armour thrown away with a bonus of 2 would have it
    // again when found anew.
    if (itemIsConsumable(row->itemId)) {
        _itemMenuClearDiscardedConsumableSelections(row->itemId);
    } else if (itemIsWeapon(row->itemId)) {
        equipmentClearRemovableLoads(row->itemId);
    } else if (itemIsArmor(row->itemId)) {
        gMcSaveData[0].state.itemLevelBonus[row->itemId - ITEM_FIRST_ARMOR] = 0;
    }
    // The row goes last, since the steps above still read its item id.
    inventoryRemoveItemRow(inventoryCarriedRange(), row, INVENTORY_REMOVE_WHOLE_STACK);
}

void _ask(UiObject* object) {
    if (UiObject* const dialog = itemMenuSpawnYesNoMenuDefaultNo(object)) {
        const RECT& question = object->panel.bounds;
        // Overlaps the question by 24 pixels: a panel at x -60 and 120 wide puts the dialog at 36.
        dialog->panel.bounds.x = static_cast<s16>(question.x + question.w - 24);
        // Set only when the dialog was spawned; otherwise state 0 remains and the next frame asks
        // again.
        object->owner->state = 1;
    }
}

void itemMenuDiscardTask(Task* task) {
    UiObject* const object = panelBegin(task);
    const char* const question = gItemMenuNoticeTexts[ITEM_MENU_NOTICE_ASK_DISCARD];
    s32& notice = task->extraState.value;
    // 0 means undecided. The notice is chosen once and kept in the task, so a change of the item's
    // state while the panel is open doesn't swap the text.
    if (!notice) {
        // With no row selected there is nothing to ask about, and the command ends at once.
        if (!gItemMenuSelectedRow) {
            object->result = ITEM_MENU_RESULT_COMMAND_DONE;
            return;
        }
        notice = _noticeFor(gItemMenuSelectedRow->itemId);
        uiSizePanelForTextWide(&object->panel, textBytes(question));
    }
    if (notice != ITEM_MENU_NOTICE_ASK_DISCARD) {
        itemMenuRunNotice(task, static_cast<ItemMenuNotice>(notice));
        return;
    }
    if (task->state == 0) {
        _ask(object);
    }
    uiDrawPanelLabelWithChildFocus(&object->panel, "Attention");
    itemMenuDrawLine(object, 15, question);
    // Looked up before panelTakeAnswers() deals with the child's answer, as the value is needed
    // after it.
    const UiObject* const dialog = itemMenuAnsweringChild(task);
    const bool isYes = dialog && dialog->resultValue == ITEM_MENU_ANSWER_YES;
    if (panelTakeAnswers(object) == UI_RESULT_CONFIRMED) {
        // A confirmed answer ends the command either way; the item goes only on
        // ITEM_MENU_ANSWER_YES.
        if (isYes) {
            _discard(gItemMenuSelectedRow);
        }
        object->result = ITEM_MENU_RESULT_COMMAND_DONE;
    }
}

} // namespace

constexpr UiObjectDesc gItemMenuDiscardPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, {-60, -30, 120, 60}, 8, itemMenuDiscardTask);
