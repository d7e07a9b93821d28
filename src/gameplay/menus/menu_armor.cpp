// The pane of the worn armour and its slots, and the lists in which another armour or an attachment is
// chosen.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/carried_items.h"
#include "gameplay/menus/choice.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "main/pads/pad.h"
#include "main/text/text_draw.h"

#include <algorithm>

namespace {

// Counting, sizing and indexing of the armour list share this test, so a list index means the same
// row in each of them. The comparison is by item id: a second carried row with the id of the worn
// armour is left out too.
bool _isOtherArmor(const InventoryItemRow& row) {
    return itemIsArmor(row.itemId) && row.itemId != wornArmor();
}

// The empty row is ruled out first, so the descriptor is looked up for a real id. attachSlot is
// not tested: an item that already sits in a slot passes and can be moved to another one.
bool _isAttachable(const InventoryItemRow& row) {
    return row.itemId != INVENTORY_ITEM_NONE && !(itemDescriptor(row.itemId).flags & ITEM_FLAG_UNWEARABLE) &&
           row.itemId != heldWeapon();
}

/// What lay there is loose. An item from another slot leaves it.
void _attach(InventoryItemRow* row, s32 slot) {
    // The occupant is looked up before the new row gets its number, because afterwards two rows
    // could carry the same slot.
    InventoryItemRow* const before = inventoryFindAttachedRow(slot);
    // An item put back into its own slot is its own occupant and must not be detached.
    if (before && before != row) {
        inventoryDetachItem(before);
    }
    // With a null or empty row the work ends here, and the slot has merely been cleared. The
    // picker's remove row relies on this.
    if (row && row->itemId != INVENTORY_ITEM_NONE) {
        // A row holds one slot number, so writing it is the whole move. An item from slot 1 put
        // into slot 3 has its 1 overwritten by 3, and slot 1 is then found empty.
        row->attachSlot = static_cast<s8>(slot);
    }
}

// --- The slots of the pane

void _attachMovedItem(UiObject* pane, s32 slot) {
    // The refusal returns before the mode is cleared, so this function leaves the move pending.
    if (!gItemMenuSelectedRow || !_isAttachable(*gItemMenuSelectedRow)) {
        carriedItemsRefuseMove(pane);
        return;
    }
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    _attach(gItemMenuSelectedRow, slot);
    gItemMenuDestinationSelectionMode = 0;
}

// Rows count from 0 and slots from 1: row 0 shows slot 1. The row draws itself first, and then
// handles the buttons if the list says that it has the input.
void itemMenuDrawArmorAttachmentRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* const object = uiObjectOf(panel);
    const s32 slot = item + 1, x = list->rowTextX.s, y = list->rowTextY.s;
    InventoryItemRow* const row = inventoryFindAttachedRow(slot);
    const s32 itemId = itemIdOf(row);
    showSelected(list, panel, itemId, "Attachments: None");
    if (row) {
        itemMenuDrawUnloadedConsumableQuantity(object, x, y, row, list->colorRgb);
    }
    itemMenuDrawItemSlotRow(object, x, y, itemId, list->colorRgb, ITEM_ATTACHMENT_LOOSE);
    if (!list->rowInputEnabled) {
        return;
    }
    // During a move gItemMenuSelectedRow is the item being moved. This branch has to return before
    // the assignment below, which would replace it with the row of the slot under the cursor.
    if (gItemMenuDestinationSelectionMode) {
        if (rowIsConfirmed(list)) {
            _attachMovedItem(object, slot);
        }
        return;
    }
    // Null when the slot is empty. An occupied slot then opens its commands, while an empty one
    // goes straight to the picker, and the sound is played when the panel did open.
    gItemMenuSelectedRow = row;
    if (!rowIsConfirmed(list)) {
        itemMenuOpenInfoOnTriangle(object);
    } else if (row ? panelOpenBeside(list, panel, ITEM_MENU_PANEL_COMMANDS, ITEM_COMMANDS_OF_SLOT)
                   : choiceSpawn(object, ITEM_MENU_PANEL_ATTACHMENT_PICKER, 0)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    }
}

UiListRowCallback _gAttachmentRow[] = {itemMenuDrawArmorAttachmentRow};
// The list is static, so its cursor outlasts a single call: the attachment picker reads
// selectedItemIndex from here to learn which slot to fill. The item count is missing because
// _countSlots sets it in each frame.
UiList gItemMenuArmorAttachmentList = {.rowCallbacks = _gAttachmentRow, .rowHeight = 16};

/// Room for the header.
constexpr s8 HEADER_HEIGHT = 26;

/// The worn armour, and with it the number of slots, may have changed.
void _countSlots(UiList& list, const UiPanel* panel) {
    // Count and inset are set before the viewport is refreshed, so that it is worked out for the
    // armour worn now.
    list.itemCount = static_cast<u8>(equipmentGetArmorAttachmentSlotCount(wornArmor()));
    list.topInset = HEADER_HEIGHT;
    uiRefreshListViewport(&list, panel);
    list.flags = UI_LIST_ONE_CALLBACK;
}

// --- Its header: the armour

void _wearMovedArmor(UiObject* pane) {
    if (!itemIsArmor(itemIdOf(gItemMenuSelectedRow))) {
        carriedItemsRefuseMove(pane);
        return;
    }
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    equipmentEquipCarriedArmor(gItemMenuSelectedRow->itemId);
    itemSetIdentified(gItemMenuSelectedRow->itemId, 1);
    gItemMenuDestinationSelectionMode = 0;
}

void _chooseArmor(UiObject* pane) {
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    // The test is the one that sizes the list, so a count of 0 means that the list would open
    // without a row. The notice takes its place.
    if (countRows(inventoryCarriedRange(), _isOtherArmor) == 0) {
        itemMenuSpawnNotice(pane, ITEM_MENU_NOTICE_NO_OTHER_ARMOR, 0, 1);
    } else {
        choiceSpawn(pane, ITEM_MENU_PANEL_ARMOR_SELECTION, 0);
    }
}

// Stored in the state of the pane's task, which the helpers reach through pane->owner.
// ARMOR_PANE_BEGIN does not outlast its first call: the task sets up the list and goes on as
// ARMOR_PANE_HEADER.
enum ArmorPaneState : s32 { ARMOR_PANE_BEGIN, ARMOR_PANE_SLOTS, ARMOR_PANE_HEADER };

// Moving the cursor is tested before the confirm button, so a frame in which both are pressed
// moves and chooses nothing.
void _runHeader(UiObject* pane, const UiList& slots) {
    UiPanel* const panel = &pane->panel;
    uiEaseAndDrawCursor(panel, panel->contentLeft.s, panel->contentTop.s + 7);
    UiObject* const weapon = gItemMenuDestinationPanes[ITEM_MENU_PANE_WEAPON];
    if (panelIsPressed(panel, PAD_DOWN) && slots.itemCount) {
        itemMenuPlay(ITEM_MENU_SOUND_CURSOR);
        pane->owner->state = ARMOR_PANE_SLOTS;
        // The cursor enters at the first row in view, not at the first of the list. If the list is
        // scrolled down by two rows, it lands on index 2 and nothing scrolls.
        gItemMenuArmorAttachmentList.selectedItemIndex = slots.firstVisibleItemIndex.u;
    } else if (panelIsPressed(panel, PAD_UP) && weapon) {
        passFocus(pane, weapon, panel->bounds.y); // on its last row
    } else if (gItemMenuDestinationSelectionMode) {
        if (panelIsPressed(panel, gPadConfirmButtonMask)) {
            _wearMovedArmor(pane);
        }
    } else {
        // Reached outside a move only, since a pending move keeps its item in this variable.
        gItemMenuSelectedRow = carriedRowOf(wornArmor());
        if (panelIsPressed(panel, gPadConfirmButtonMask)) {
            _chooseArmor(pane);
        } else {
            itemMenuOpenInfoOnTriangle(pane);
        }
    }
}

void _drawHeader(UiObject* pane, bool isSelected) {
    const UiPanel* const panel = &pane->panel;
    const s32 left = panel->contentLeft.s, top = panel->contentTop.s;
    itemMenuDrawItemRow(pane, left + 2, top + 15, wornArmor(), uiGetTextColor(pane, 1), 0);
    if (isSelected) {
        constexpr u32 GROUND_COLOR = 0x01741F;
        // A copy one step further back in the ordering table puts the bar behind the text, while
        // the panel's own depth stays as it is.
        UiPanel behind = *panel;
        behind.otIndex.s++;
        uiFillRectInterior(&behind, left, top, panel->contentRight.s - left - 1, 16, GROUND_COLOR);
    }
    panelDrawSeparator(panel, 17);
    panelDrawText(panel, left + 2, top + 24, textBytes("ATTACHMENTs"), TEXT_COLOR, 5);
}

void _updateHeader(UiObject* pane, UiList& slots) {
    // The header is not part of a list, so a zeroed one stands in for the parameter.
    constexpr UiList ITS_ONLY_ROW = {};
    UiPanel* const panel = &pane->panel;
    const bool hasFocus = panelHasFocus(panel);
    showSelected(&ITS_ONLY_ROW, panel, wornArmor());
    if (slots.itemCount) { // an empty list would draw the cursor to itself
        const s32 control = panel->control;
        // Borrowed for the length of one list update. It must be put back before _runHeader, which
        // asks the same panel for its buttons.
        panel->control = 0; // the slots take no input
        uiUpdateList(&slots, panel);
        panel->control = control;
    }
    _drawHeader(pane, hasFocus);
    if (hasFocus) {
        _runHeader(pane, slots);
    }
}

void _updateSlots(UiObject* pane, UiList& slots) {
    uiUpdateList(&slots, &pane->panel);
    _drawHeader(pane, false);
    // The header runs from the next frame on. The press that left the list is therefore not seen
    // by _runHeader as well, which would hand the focus on to the weapon pane.
    if (slots.actionResult == UI_LIST_BUMPED_TOP) {
        itemMenuPlay(ITEM_MENU_SOUND_CURSOR);
        pane->owner->state = ARMOR_PANE_HEADER;
    }
}

/// At the cursor's height.
void _takeFocus(UiObject* pane, UiList& slots) {
    constexpr s32 HEADER_BOTTOM = 14;
    s32 fromTop;
    if (!panelTakesFocus(pane, &fromTop)) {
        return;
    }
    // Without slots the header takes the focus at whatever height the cursor arrives.
    const bool isHeader = fromTop <= HEADER_BOTTOM || slots.itemCount == 0;
    pane->owner->state = isHeader ? ARMOR_PANE_HEADER : ARMOR_PANE_SLOTS;
    if (!isHeader) {
        // With rows 16 high this is fromTop - 42. A height of 41 gives -1 and row 0, 42 gives row
        // 1, and 58 gives row 2. The sign is tested apart because -1 / 16 rounds to 0 and would
        // yield row 1.
        const s32 belowFirst = fromTop - 2 * slots.rowHeight - 10;
        const s32 row = belowFirst < 0 ? 0 : belowFirst / slots.rowHeight + 1;
        // The row is held within the view and then shifted by the scroll position: row 5 in a view
        // of 3 that starts at index 2 becomes 2 + 2 = 4.
        slots.selectedItemIndex = slots.firstVisibleItemIndex.u + std::min(row, slots.visibleRowCount.u - 1);
    }
}

} // namespace

void itemMenuArmorPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    UiList& slots = gItemMenuArmorAttachmentList;
    uiDrawPanelLabel(panel, "Armor");
    if (task->state == ARMOR_PANE_BEGIN) {
        uiInitList(&slots, panel);
        task->state = ARMOR_PANE_HEADER;
    }
    // Must come before the choice below, which reads itemCount. If the armour worn now has no
    // slots, the header runs even though the state may still be ARMOR_PANE_SLOTS.
    _countSlots(slots, panel);
    if (task->state == ARMOR_PANE_HEADER || slots.itemCount == 0) {
        _updateHeader(object, slots);
    } else {
        _updateSlots(object, slots);
    }
    carriedItemsUpdatePane(object);
    // Asked after the update, so a focus that arrives in this frame picks header or slot here and
    // is acted on in the next.
    _takeFocus(object, slots);
}

// --- Which armour?

void itemMenuSizeUnequippedArmorList(UiList* list, UiObject*) {
    constexpr u8 ROWS_BELOW_PICTURE = 4;
    list->itemCount = static_cast<u8>(countRows(inventoryCarriedRange(), _isOtherArmor));
    list->visibleRowCount.u = ROWS_BELOW_PICTURE;
}

namespace {

s32 _itemAt(InventoryRowTest test, s32 number) {
    return itemIdOf(nthRow(inventoryCarriedRange(), test, number));
}

s32 _armorAt(s32 row) {
    return _itemAt(_isOtherArmor, row);
}

// Confirming equips nothing yet. It opens the equip notice, which gets the armour's id as its
// argument.
void itemMenuDrawArmorChoiceRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* const object = uiObjectOf(panel);
    const s32 armor = _armorAt(item);
    showDescription(list, panel, armor);
    _gpDrawItemName(list, object, armor, ITEM_ATTACHMENT_LOOSE);
    if (rowIsConfirmed(list)) {
        panelOpen(object, ITEM_MENU_PANEL_EQUIP_NOTICE, armor);
    } else if (list->rowInputEnabled) {
        openInfo(object, armor, ITEM_INFO_PREVIEW_2);
    }
}

UiListRowCallback _gArmorChoiceRow[] = {itemMenuDrawArmorChoiceRow};
UiList gItemMenuArmorChoiceList = {.rowCallbacks = _gArmorChoiceRow, .rowHeight = 15};

constexpr Choice ARMOR_CHOICE = {
    .title = "Select Armor", .detail = EQUIPMENT_DETAIL_ARMOR, .hasFigures = true, .itemAt = _armorAt};

} // namespace

void itemMenuArmorSelectionTask(Task* task) {
    UiObject* const object = panelBegin(task);
    if (panelIsNew(task)) {
        // Sized once, when the panel is new, and before choiceOpen receives the list. The count
        // then stands for as long as the panel is open.
        itemMenuSizeUnequippedArmorList(&gItemMenuArmorChoiceList, object);
        choiceOpen(ARMOR_CHOICE, &gItemMenuArmorChoiceList, object);
    }
    choiceUpdate(ARMOR_CHOICE, &gItemMenuArmorChoiceList, object);
}

// --- Which attachment? It goes into the slot under the pane's cursor

namespace {

InventoryItemRow* inventoryFindNthAttachmentCandidate(const InventoryItemRange* range, s32 n) {
    return nthRow(range, _isAttachable, n);
}

s32 _attachmentAt(s32 row) {
    return _itemAt(_isAttachable, row);
}

// Reads the cursor of the armour pane, not that of the picker: index 2 there means slot 3.
s32 _selectedSlot() {
    return gItemMenuArmorAttachmentList.selectedItemIndex + 1;
}

void _drawRemoveRow(const UiList* list, UiPanel* panel) {
    showPrompt(list, panel, "Detach items from armor.");
    panelDrawText(panel, list->rowTextX.s, list->rowTextY.s - 6, textBytes("Remove from armor"),
                  list->colorRgb, 0);
}

void itemMenuDrawAttachmentCandidateRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* const object = uiObjectOf(panel);
    InventoryItemRow* const row = inventoryFindNthAttachmentCandidate(inventoryCarriedRange(), item);
    // The list is one row longer than the candidates. With three of them, indices 0 to 2 find a
    // row, and index 3 finds none and becomes the remove row.
    if (row) {
        const bool isAttached = row->attachSlot > INVENTORY_ATTACHMENT_NONE;
        showDescription(list, panel, row->itemId);
        itemMenuDrawUnloadedConsumableQuantity(object, list->rowTextX.s, list->rowTextY.s, row,
                                               list->colorRgb);
        _gpDrawItemName(list, object, row->itemId,
                        isAttached ? ITEM_ATTACHMENT_IN_SLOT : ITEM_ATTACHMENT_LOOSE);
    } else {
        _drawRemoveRow(list, panel);
    }
    if (rowIsConfirmed(list)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
        // On the remove row this passes null, which empties the slot.
        _attach(row, _selectedSlot());
        object->result = ITEM_MENU_RESULT_COMMAND_DONE;
    } else if (row && list->rowInputEnabled) {
        openInfo(object, row->itemId, ITEM_INFO_PREVIEW_2);
    }
}

UiListRowCallback _gAttachmentCandidateRow[] = {itemMenuDrawAttachmentCandidateRow};
UiList gItemMenuAttachmentCandidateList = {.rowCallbacks = _gAttachmentCandidateRow, .rowHeight = 15};

constexpr Choice ATTACHMENT_CHOICE = {
    .title = "Select", .detail = EQUIPMENT_DETAIL_SELECTED_ROW, .hasFigures = false, .itemAt = _attachmentAt};

} // namespace

void itemMenuAttachmentItemPickerTask(Task* task) {
    constexpr u8 ROWS_BELOW_PICTURE = 4;
    UiObject* const object = panelBegin(task);
    UiList& list = gItemMenuAttachmentCandidateList;
    if (panelIsNew(task)) {
        // One more for the remove row, so the list has a row even when nothing can be attached.
        list.itemCount = static_cast<u8>(countRows(inventoryCarriedRange(), _isAttachable) + 1);
        list.visibleRowCount.u = ROWS_BELOW_PICTURE;
        choiceOpen(ATTACHMENT_CHOICE, &list, object);
    }
    const bool endsCommands = task->spawnArg1.value; // those of an occupied slot
    choiceUpdate(ATTACHMENT_CHOICE, &list, object,
                 endsCommands ? ITEM_MENU_RESULT_COMMAND_DONE : UI_RESULT_CONFIRMED);
}
