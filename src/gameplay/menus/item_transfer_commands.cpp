// The commands of the transfer screen: what may be done with a row, and how the battle field is left.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_transfer.h"
#include "main/pads/pad.h"
#include "main/text/ui_frame.h"

#include <algorithm>

namespace transfer {
namespace {

/// Of the row for which the commands are.
s32 _selectedItem() {
    return gItemMenuSelectedRow ? s32{gItemMenuSelectedRow->itemId} : INVENTORY_ITEM_NONE;
}

// --- "Move"

void _moveAll(s32 side, InventoryItemRow* row) {
    // The copy is needed because the row is given up before the item arrives on the other side.
    // Callers must have asked _refuseMove() first: the answer of inventoryGiveItem() isn't looked
    // at.
    const InventoryItemRow moved = *row;
    if (itemIsWeapon(moved.itemId)) {
        equipmentClearRemovableLoads(moved.itemId);
    }
    inventoryRemoveItemRow(&rangeOf(side), row, INVENTORY_REMOVE_WHOLE_STACK);
    inventoryGiveItem(&rangeOf(otherSide(side)), moved.itemId, moved.qty);
}

/// -1 for nothing.
s32 _refuseMove(s32 argument, s32 itemId) {
    // Room is checked before anything else, so a full destination is named even for a thing that
    // couldn't move anyway.
    const s32 side = argument & SIDE_MASK;
    const InventoryItemRange* const destination = &rangeOf(otherSide(side));
    const bool isAmmunition = itemIsConsumable(itemId);
    // Where there is some already, what is too much is lost, or stays behind in the choice of how much.
    if (!inventoryCanAddItem(destination, itemId) &&
        !(isAmmunition && inventoryFindLastItemRowInRange(itemId, destination))) {
        return ITEM_MENU_NOTICE_DESTINATION_FULL;
    }
    // Ammunition is neither bound nor equipped for this purpose, so room is all it needs.
    if (isAmmunition) {
        return -1;
    }
    return isBound(argument, itemId)  ? ITEM_MENU_NOTICE_CANNOT_MOVE
           : isEquipped(side, itemId) ? ITEM_MENU_NOTICE_MOVES_EQUIPPED
                                      : -1;
}

// A refusal or the choice of how much opens another panel and leaves the commands where they are;
// a finished move closes them with UI_RESULT_CONFIRMED.
void itemMenuDrawTransferMoveRow(UiList* list, UiPanel* panel, s32) {
    if (!commandRow(list, panel, {.label = "Move"})) {
        return;
    }
    UiObject* const menu = uiObjectOf(panel);
    const s32 argument = menu->owner->spawnArg1.value, itemId = _selectedItem();
    const s32 refusal = _refuseMove(argument, itemId);
    if (refusal >= 0) {
        itemMenuSpawnNotice(menu, refusal, 0, 0);
    } else if (itemIsConsumable(itemId) && !(argument & ON_BATTLE_FIELD)) {
        // This panel gets the item as its argument, not the side with its flag like the commands.
        panelOpen(menu, gItemMenuTransferPanelDescriptors[PANEL_AMMO_SPLIT], itemId);
    } else {
        _moveAll(argument & SIDE_MASK, gItemMenuSelectedRow);
        menu->result = UI_RESULT_CONFIRMED;
    }
}

// --- "Switch"

void itemMenuDrawSwitchRow(UiList* list, UiPanel* panel, s32) {
    // Checks the selected row alone, as the partner is chosen later and checked by
    // _choosePartner(). Bound and equipped things are therefore refused even if the partner would
    // have been in the same pane.
    if (!commandRow(list, panel, {.label = "Switch"})) {
        return;
    }
    UiObject* const menu = uiObjectOf(panel);
    const s32 argument = menu->owner->spawnArg1.value, itemId = _selectedItem();
    if (isBound(argument, itemId)) {
        itemMenuSpawnNotice(menu, ITEM_MENU_NOTICE_CANNOT_MOVE, 0, 0);
    } else if (isEquipped(argument & SIDE_MASK, itemId)) {
        itemMenuSpawnNotice(menu, ITEM_MENU_NOTICE_MOVES_EQUIPPED, 0, 0);
    } else {
        // Goes through the pane to the screen, which notes the row and moves the focus to the
        // other side.
        menu->result = ANSWER_SWITCH;
    }
}

// --- The commands for a row

bool _isMedicine(s32 itemId) {
    // Decides which items get the "Use" command here; one that isn't listed has none in this
    // screen.
    switch (itemId) {
    case INVENTORY_ITEM_RECOVERY_1:
    case INVENTORY_ITEM_RECOVERY_2:
    case INVENTORY_ITEM_RECOVERY_3:
    case INVENTORY_ITEM_COLA:
    case INVENTORY_ITEM_MP_BOOST_1:
    case INVENTORY_ITEM_MP_BOOST_2:
    case INVENTORY_ITEM_PROTEIN_CAPSULE:
    case INVENTORY_ITEM_RINGERS_SOLUTION:
        return true;
    default:
        return false;
    }
}

// Room for "Move", "Switch" and "Use" together. _listActions() doesn't check for the end, so a
// fourth command needs a longer array.
UiListRowCallback _gActionRows[3];
UiList _gItemMenuTransferActionList = {
    .rowCallbacks = _gActionRows, .wrapNavigation = 1, .rowHeight = ui::LINE_HEIGHT};

// Fills the array from the front without gaps and returns how many there are. An empty row has no
// "Move"; ammunition beside a box has no "Switch", because _refusePartner() wouldn't take it as a
// partner there either.
u8 _listActions(s32 itemId, bool isBattleField) {
    UiListRowCallback* next = _gActionRows;
    if (itemId != INVENTORY_ITEM_NONE) {
        *next++ = itemMenuDrawTransferMoveRow;
    }
    if (!itemIsConsumable(itemId) || isBattleField) {
        *next++ = itemMenuDrawSwitchRow;
    }
    if (_isMedicine(itemId)) {
        *next++ = itemMenuDrawUseRow;
    }
    return static_cast<u8>(next - _gActionRows);
}

} // namespace

void _itemMenuTransferActionsTask(Task* task) {
    constexpr s32 LOWER_EDGE = 100;
    UiObject* const menu = panelBegin(task);
    UiPanel* const panel = &menu->panel;
    UiList& list = _gItemMenuTransferActionList;
    const bool isBattleField = task->spawnArg1.value & ON_BATTLE_FIELD;
    if (panelIsNew(task)) {
        // Built once, when the menu is new: the commands belong to the row that was selected then.
        list.itemCount = list.visibleRowCount.u = _listActions(_selectedItem(), isBattleField);
        list.selectedItemIndex = 0;
        uiFitPanelToList(&list, panel);
        // Comes after the fitting, which settles the height. With a height of 46, a menu at 80 is
        // raised to 100 - 46 = 54; one at 20 stays.
        panel->bounds.y = static_cast<s16>(std::min<s32>(panel->bounds.y, LOWER_EDGE - panel->bounds.h));
    }
    uiUpdateList(&list, panel);
    const bool closesMenu = panelIsPressed(panel, gPadMenuButtonMask);
    // On a battle field the menu button closes just the commands: the answer becomes
    // UI_RESULT_CONFIRMED, so the pane sees no cancelling.
    if (panelAnswerButtons(menu, UI_RESULT_CONFIRMED) && closesMenu && isBattleField) {
        menu->result = UI_RESULT_CONFIRMED;
    }
    panelTakeAnswers(menu, UI_RESULT_CONFIRMED);
}

// --- How the battle field is left

namespace {

// The order is that of the table below, which is indexed with the row of the list.
enum ExitRow : s32 { EXIT_ALL, EXIT_SELECT, EXIT_DISCARD, EXIT_ROWS };
// "Select" answers with a plain confirmation, which the pane doesn't pass on to the screen, so the
// lists stay open. The other two answers end the screen.
constexpr CommandRow _gItemMenuTransferExitRows[EXIT_ROWS] = {
    {.label = "All", .answer = ANSWER_TAKE_ALL},
    {.label = "Select", .answer = UI_RESULT_CONFIRMED},
    {.label = "Discard", .answer = ANSWER_LEAVE, .sound = ITEM_MENU_SOUND_CANCEL},
};

/// Built into its weapon: nobody carries it.
bool _isSupply(s32 itemId) {
    return std::ranges::any_of(gEquipmentWeaponSupplies, [itemId](const EquipmentWeaponSupply& supply) {
        return supply.supplyItemId == itemId;
    });
}

// Asked when the battle field is left for good: ammunition of which no row is carried any more.
// Supplies are exempt, since they never have a row and would always look lost.
bool _isOrphan(s32 itemId) {
    return itemIsConsumable(itemId) && !_isSupply(itemId) && !inventoryFindLastCarriedItemRow(itemId);
}

/// What was loaded and stays behind is gone from the weapons, too.
void _equipmentClearOrphanedWeaponLoads() {
    // Goes through the carried rows and skips those without a load. Both loads are judged
    // separately, and just the quantity becomes 0; the kind of ammunition stays noted.
    for (s32 i = 0; i != inventoryCarriedRange()->rowCount; i++) {
        const s32 weaponId = inventoryGetRow(inventoryCarriedRange(), i)->itemId;
        if (EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weaponId)) {
            load->primaryQty = _isOrphan(load->primaryItemId) ? 0 : load->primaryQty;
            load->secondaryQty = _isOrphan(load->secondaryItemId) ? 0 : load->secondaryQty;
        }
    }
}

void _itemMenuTransferExitRow(UiList* list, UiPanel* panel, s32 item) {
    // The bar has to be set before commandRow() handles the row.
    if (item == EXIT_ALL && !uiObjectOf(panel)->owner->spawnArg1.value) {
        barRow(list, panel);
    }
    // The answer comes from the table; the loads are cleared in the same run, before the screen
    // acts on it.
    if (commandRow(list, panel, _gItemMenuTransferExitRows[item]) && item == EXIT_DISCARD) {
        _equipmentClearOrphanedWeaponLoads();
    }
}

UiListRowCallback _gExitRow[] = {_itemMenuTransferExitRow};
UiList _gItemMenuTransferExitList = {
    .rowCallbacks = _gExitRow, .itemCount = EXIT_ROWS, .visibleRowCount = {EXIT_ROWS}, .rowHeight = 15};

/// The cursor goes to "Discard" first.
void _cancelExit(UiObject* menu, UiList& list) {
    // It takes two presses to discard: from "All" or "Select" the first one just moves the cursor,
    // and the second, on "Discard", does the same as confirming that row.
    itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
    if (list.selectedItemIndex == EXIT_DISCARD) {
        _equipmentClearOrphanedWeaponLoads();
        menu->result = ANSWER_LEAVE;
    }
    list.selectedItemIndex = EXIT_DISCARD;
}

} // namespace

void _itemMenuTransferExitMenuTask(Task* task) {
    UiObject* const menu = panelBegin(task);
    UiList& list = _gItemMenuTransferExitList;
    if (panelIsNew(task)) {
        uiInitList(&list, &menu->panel);
        // Starts on "Select" when not everything fits, since "All" is barred then.
        list.selectedItemIndex = task->spawnArg1.value ? EXIT_ALL : EXIT_SELECT;
        list.flags = UI_LIST_ONE_CALLBACK;
    }
    uiUpdateList(&list, &menu->panel);
    // A row confirmed in this run has set the result already, and cancelling must not replace it.
    if (!menu->result && panelIsPressed(&menu->panel, gPadCancelButtonMask)) {
        _cancelExit(menu, list);
    }
}

} // namespace transfer
