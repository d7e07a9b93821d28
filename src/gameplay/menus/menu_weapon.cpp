// The pane of the held weapon and its ammunition, and the lists in which another weapon is chosen.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/carried_items.h"
#include "gameplay/menus/choice.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/item_use.h"
#include "main/text/text_draw.h"

#include <algorithm>

namespace {

// Gives itemIsWeapon the form of a row test, as countRows wants it.
bool _isWeapon(const InventoryItemRow& row) {
    return itemIsWeapon(row.itemId);
}

// --- The pane: the weapon's row, and one for each load

/// The ammunition's rows lie below a line and a heading.
constexpr s16 HEADING_HEIGHT = 10;

/// gItemMenuSelectedRow is the weapon that was moved here.
void _equipMovedWeapon(UiObject* pane) {
    // Played before the check, so a refused move sounds as well. On a refusal this function leaves
    // the destination mode as it is.
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    if (!itemIsWeapon(itemIdOf(gItemMenuSelectedRow))) {
        carriedItemsRefuseMove(pane);
        return;
    }
    equipmentEquipCarriedWeapon(gItemMenuSelectedRow->itemId);
    gItemMenuDestinationSelectionMode = 0;
}

void _chooseWeapon(UiObject* pane, s32 held) {
    // The held weapon is one of the carried rows and is no choice: three carried with one in hand
    // leave 3 - 1 = 2. With empty hands nothing is taken off.
    const s32 others = countRows(inventoryCarriedRange(), _isWeapon) - (held != INVENTORY_ITEM_NONE);
    if (others <= 0) {
        itemMenuSpawnNotice(pane, ITEM_MENU_NOTICE_NO_OTHER_WEAPON, 0, 1);
    } else if (choiceSpawn(pane, ITEM_MENU_PANEL_WEAPON_SELECTION, 0)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    }
}

void itemMenuDrawEquippedWeaponRow(UiList* list, UiPanel* panel, s32) {
    UiObject* const object = uiObjectOf(panel);
    const s32 weapon = heldWeapon();
    const s32 x = list->rowTextX.s, y = list->rowTextY.s;
    showSelected(list, panel, weapon);
    // While a destination is being chosen, gItemMenuSelectedRow still names the item on the move,
    // so this branch must not set it. Otherwise the row with the cursor becomes the selected one,
    // which the info panel and the commands then read.
    if (gItemMenuDestinationSelectionMode) {
        if (rowIsConfirmed(list)) {
            _equipMovedWeapon(object);
        }
    } else if (list->rowInputEnabled) {
        gItemMenuSelectedRow = carriedRowOf(weapon);
        if (rowIsConfirmed(list)) {
            _chooseWeapon(object, weapon);
        } else {
            itemMenuOpenInfoOnTriangle(object);
        }
    }
    itemMenuDrawItemRow(object, x, y, weapon, list->colorRgb, 0);
    panelDrawSeparator(panel, 17);
    panelDrawText(panel, x, y + 9, textBytes("AMMO"), TEXT_COLOR, 5);
    // Moves the list's writing position down for the heading, so this row has to be drawn before
    // the load rows.
    list->rowTextY.s = static_cast<s16>(y + HEADING_HEIGHT);
}

struct Load {
    s32 itemId, quantity;
};
// A weapon without a load gives item 0 and quantity 0, which the row shows as empty. Any selection
// but the primary one reads the secondary load.
Load _loadOf(s32 weaponId, s32 selection) {
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weaponId);
    return !load                                 ? Load{}
           : selection == ITEM_MENU_LOAD_PRIMARY ? Load{load->primaryItemId, load->primaryQty}
                                                 : Load{load->secondaryItemId, load->secondaryQty};
}

void _loadMovedAmmunition(UiObject* pane) {
    // Read once before loading and used again after it, so nothing depends on the row still
    // holding the item by then.
    const s32 moved = itemIdOf(gItemMenuSelectedRow);
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    if (equipmentLoadWeaponConsumable(inventoryCarriedRange(), heldWeapon(), moved,
                                      EQUIPMENT_WEAPON_LOAD_TO_CAPACITY) == EQUIPMENT_WEAPON_LOAD_FAILED) {
        carriedItemsRefuseMove(pane);
        return;
    }
    // Reached only when the load succeeded; a refused item does not become known.
    itemSetIdentified(moved, 1);
    gItemMenuDestinationSelectionMode = 0;
}

/// The row's number is also which load it shows.
void itemMenuDrawWeaponLoadRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* const object = uiObjectOf(panel);
    const Load load = _loadOf(heldWeapon(), item);
    const s32 x = list->rowTextX.s, y = list->rowTextY.s;
    showSelected(list, panel, load.itemId, "Ammunition: None");
    // An empty load keeps its row but shows no number.
    if (load.itemId != INVENTORY_ITEM_NONE) {
        itemMenuDrawQuantity(object, x, y, load.quantity, list->colorRgb);
    }
    itemMenuDrawItemSlotRow(object, x, y, load.itemId, list->colorRgb, 0);
    if (!list->rowInputEnabled) {
        return;
    }
    // Rows without input have returned above, so only the row under the cursor sets which load is
    // meant. It is set in both modes, before a move is carried out or a list opened.
    gItemMenuWeaponLoadSelection = item;
    if (gItemMenuDestinationSelectionMode) {
        if (rowIsConfirmed(list)) {
            _loadMovedAmmunition(object);
        }
        return;
    }
    // From here on the row stands for what is loaded: confirming opens the ammunition list for the
    // held weapon, and without a confirmation the triangle button may open the info.
    gItemMenuSelectedRow = carriedRowOf(load.itemId);
    if (!rowIsConfirmed(list)) {
        itemMenuOpenInfoOnTriangle(object);
    } else if (choiceSpawn(object, ITEM_MENU_PANEL_AMMO_SELECTION, heldWeapon())) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    }
}

// The place in this array is the row's number, which the load rows take as their selection. The
// weapon's row must stay first, since it makes room for the heading.
UiListRowCallback _gEquippedWeaponRows[] = {itemMenuDrawEquippedWeaponRow, itemMenuDrawWeaponLoadRow,
                                            itemMenuDrawWeaponLoadRow};
UiList gItemMenuEquippedWeaponList = {.rowCallbacks = _gEquippedWeaponRows, .rowHeight = 16};

// One row for empty hands or the baton, two for a weapon with one load, three with a secondary. A
// secondary that is merely empty still has its row; only the mark for unavailable removes it.
u8 _countPaneRows() {
    const s32 weapon = heldWeapon();
    if (weapon == INVENTORY_ITEM_NONE || weapon == INVENTORY_ITEM_TONFA_BATON) {
        return 1;
    }
    // The result is used without a null check, so a weapon that has no load entry must be caught
    // by the test above.
    const bool hasSecondary =
        equipmentGetWeaponLoad(weapon)->secondaryItemId != EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE;
    return hasSecondary ? 3 : 2;
}

// Picks the row nearest to where the cursor left the neighbouring pane. With rows of 16 and a
// heading of 10, a height below 16 gives row 0, 16 to 42 gives row 1, and more gives row 2, cut to
// the last row there is.
void _takeFocus(UiList& list, UiObject* pane) {
    s32 fromTop;
    if (panelTakesFocus(pane, &fromTop)) {
        const s32 row = fromTop < list.rowHeight ? 0 : fromTop <= 2 * list.rowHeight + HEADING_HEIGHT ? 1 : 2;
        list.selectedItemIndex = std::min(row, list.itemCount - 1);
    }
}

} // namespace

void itemMenuWeaponPanelTask(Task* task) {
    constexpr s32 ABOVE_SCREEN = -160;
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    UiList& list = gItemMenuEquippedWeaponList;
    uiDrawPanelLabel(panel, "Weapon");
    // Counted in every frame, because equipping another weapon can add or remove load rows while
    // the pane stays open.
    list.itemCount = _countPaneRows();
    if (panelIsNew(task)) {
        uiInitList(&list, panel);
        list.selectedItemIndex = 0;
    }
    uiRefreshListViewport(&list, panel);
    uiUpdateList(&list, panel);
    UiObject* const armor = gItemMenuDestinationPanes[ITEM_MENU_PANE_ARMOR];
    // Moving down past the last row hands the focus to the armor pane, if there is one. The height
    // passed lies above the screen, and so above that pane's rows.
    if (panelHasFocus(panel) && list.actionResult == UI_LIST_BUMPED_BOTTOM && armor) {
        passFocus(object, armor, ABOVE_SCREEN);
    }
    carriedItemsUpdatePane(object);
    // Comes after the list's update, so a row picked for an arriving focus is first used by the
    // list in the next frame.
    _takeFocus(list, object);
}

// --- Which weapon? Any, or those at hand that take some ammunition

namespace {

/// Of the panel's task: the ammunition, or 0.
s32 _consumableOf(UiPanel* panel) {
    // The Load command passes the ammunition's id as this argument when it opens the panel.
    return uiObjectOf(panel)->owner->spawnArg1.value;
}

// INVENTORY_ITEM_NONE as the ammunition lets every carried weapon count.
s32 _weaponAt(s32 row) {
    return inventoryGetNthWeaponForConsumable(inventoryCarriedRange(), row, INVENTORY_ITEM_NONE);
}

// Equips first and then asks for ammunition. The id and the mark that it was just equipped travel
// in one argument, so the mark must not share bits with an id.
void _equip(UiList* list, UiPanel* panel, s32 weapon) {
    itemMenuPlay(ITEM_MENU_SOUND_EQUIP);
    equipmentEquipCarriedWeapon(weapon);
    gItemMenuWeaponLoadSelection = ITEM_MENU_LOAD_BOTH;
    panelOpenBeside(list, panel, ITEM_MENU_PANEL_AMMO_CHOICE, weapon | ITEM_MENU_JUST_EQUIPPED);
}

// Draws the rows of two lists. Without ammunition, confirming equips the weapon; with it,
// confirming opens the notice about reloading that weapon.
void itemMenuDrawWeaponChoiceRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* const object = uiObjectOf(panel);
    const s32 consumable = _consumableOf(panel);
    const s32 weapon = inventoryGetNthWeaponForConsumable(inventoryCarriedRange(), item, consumable);
    showDescription(list, panel, weapon);
    if (consumable && isSelectedRow(list, panel)) {
        itemMenuSetPreviewItem(weapon, 0);
    }
    _gpDrawItemName(list, object, weapon, consumable ? 0 : ITEM_ATTACHMENT_LOOSE);
    if (!list->rowInputEnabled) {
        return;
    }
    // For the reload notice the ammunition goes into the low eight bits and the weapon above them:
    // 160 and weapon 3 give 160 + 3 * 256 = 928. This holds only while ammunition ids stay below
    // 256.
    if (!rowIsConfirmed(list)) {
        openInfo(object, weapon, consumable ? 0 : ITEM_INFO_PREVIEW_2);
    } else if (!consumable) {
        _equip(list, panel, weapon);
    } else if (panelOpen(object, ITEM_MENU_PANEL_RELOAD_NOTICE, consumable | weapon << 8)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    }
}

UiListRowCallback _gWeaponChoiceRow[] = {itemMenuDrawWeaponChoiceRow};
UiList gItemMenuWeaponChoiceList = {.rowCallbacks = _gWeaponChoiceRow, .rowHeight = 15};

void itemMenuSetWeaponChoiceRows(UiList* list, s32 consumableId) {
    constexpr u8 ROWS_BELOW_PICTURE = 4;
    u8 count = 0;
    // Asks for one weapon after another until the lookup gives 0, so the count agrees with what
    // the rows will find by the same call.
    while (inventoryGetNthWeaponForConsumable(inventoryCarriedRange(), count, consumableId)) {
        count++;
    }
    list->itemCount = count;
    // A list for some ammunition shows all its rows at once; the full list scrolls through a
    // window of four.
    list->visibleRowCount.u = consumableId ? count : ROWS_BELOW_PICTURE;
}

constexpr Choice WEAPON_CHOICE = {
    .title = "Select Weapon", .detail = EQUIPMENT_DETAIL_WEAPON, .hasFigures = true, .itemAt = _weaponAt};

} // namespace

// Rows are counted when the panel opens and not again. This task and itemMenuWeaponChoiceListTask
// share one list object, so two such panels open together would overwrite each other's counts.
void itemMenuWeaponSelectionTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiList* const list = &gItemMenuWeaponChoiceList;
    if (panelIsNew(task)) {
        itemMenuSetWeaponChoiceRows(list, INVENTORY_ITEM_NONE);
        choiceOpen(WEAPON_CHOICE, list, object);
    }
    choiceUpdate(WEAPON_CHOICE, list, object);
}

namespace {

// The first state must be 0, the state in which a new task starts.
enum WeaponChoiceState : s32 { WEAPON_CHOICE_BEGIN, WEAPON_CHOICE_LIST, WEAPON_CHOICE_NOTICE };
constexpr const char* gItemMenuNoApplicableWeaponText = "No applicable weapon equipped.";

// Decides once, on opening, between the list and a notice that no weapon fits, and gives the state
// in which the task stays.
WeaponChoiceState _openWeaponChoice(Task* task, UiPanel* panel, UiList* list) {
    itemMenuSetWeaponChoiceRows(list, task->spawnArg1.value);
    if (list->itemCount == 0) {
        panel->style |= UI_STYLE_TITLED;
        uiSizePanelForTextDefault(panel, textBytes(gItemMenuNoApplicableWeaponText));
        noticeStart(task);
        return WEAPON_CHOICE_NOTICE;
    }
    choiceFitPanel(list, panel);
    panelKeepAbovePrompt(panel);
    return WEAPON_CHOICE_LIST;
}

} // namespace

void itemMenuWeaponChoiceListTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiList* const list = &gItemMenuWeaponChoiceList;
    // The state is set before the tests below, so the list or the notice is already drawn in the
    // first frame.
    if (task->state == WEAPON_CHOICE_BEGIN) {
        task->state = _openWeaponChoice(task, &object->panel, list);
    }
    if (task->state == WEAPON_CHOICE_NOTICE) {
        itemMenuDrawLine(object, 15, gItemMenuNoApplicableWeaponText);
        noticeUpdate(task, {.label = "Attention"});
        return;
    }
    uiUpdateList(list, &object->panel);
    // Cancelling answers as confirmed on purpose: panelTakeAnswers in the panel above then closes
    // just this one and takes the focus back, where a cancelled result would be handed on further
    // up.
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
    panelTakeAnswers(object);
}

// --- Commands for the selected item

void itemMenuDrawLoadRow(UiList* list, UiPanel* panel, s32) {
    // commandRow comes first because it also draws the row; with nothing selected the command
    // stays visible and does nothing.
    if (!commandRow(list, panel, {.label = "Load"}) || !gItemMenuSelectedRow) {
        return;
    }
    const s32 itemId = gItemMenuSelectedRow->itemId;
    // Ammunition asks for a weapon, a weapon asks for ammunition. Other items open nothing, though
    // the sound has been played by then.
    if (itemIsConsumable(itemId)) {
        panelOpenBeside(list, panel, ITEM_MENU_PANEL_WEAPON_CHOICE, itemId);
    } else if (itemIsWeapon(itemId)) {
        gItemMenuWeaponLoadSelection = ITEM_MENU_LOAD_BOTH;
        panelOpenBeside(list, panel, ITEM_MENU_PANEL_AMMO_CHOICE, itemId);
    }
}

void itemMenuDrawExchangeRow(UiList* list, UiPanel* panel, s32) {
    if (!commandRow(list, panel, {.label = "Exchange"})) {
        return;
    }
    UiObject* const object = uiObjectOf(panel);
    // No item is treated like ammunition below, so an empty load can be filled by the same
    // command. The list then offers what fits the held weapon, not the selected row.
    const s32 itemId = itemIdOf(gItemMenuSelectedRow);
    if (itemIsArmor(itemId)) {
        choiceSpawn(object, ITEM_MENU_PANEL_ARMOR_SELECTION, 0);
    } else if (itemIsWeapon(itemId)) {
        choiceSpawn(object, ITEM_MENU_PANEL_WEAPON_SELECTION, 0);
    } else if (itemId == INVENTORY_ITEM_NONE || itemIsConsumable(itemId)) {
        choiceSpawn(object, ITEM_MENU_PANEL_AMMO_SELECTION, heldWeapon());
    }
}
