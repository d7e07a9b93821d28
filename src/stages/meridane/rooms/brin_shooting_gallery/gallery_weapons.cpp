// The weapons that she may shoot with in the gallery: a list from which she takes one, with ammunition for
// all day. The menus open it as their root.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_use.h"
#include "main/text/panel_row.h"
#include "main/text/ui_frame.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// Offers the weapons she has as a list and leaves her with the chosen one alone. When the panel is
// new, _begin counts the owned weapons and sizes the list by them; after that uiUpdateList works
// through the rows, and _weaponRow asks _weaponInRow which weapon stands in each. _begin and
// _weaponInRow must use the same test, or the count and the rows would disagree. A confirmed row
// runs _equip and then sets the panel's result.
constexpr s32 _gWeaponItemIds[] = {
    INVENTORY_ITEM_M93R,     INVENTORY_ITEM_M950, INVENTORY_ITEM_MP5A5, INVENTORY_ITEM_M4A1_RIFLE,
    INVENTORY_ITEM_MONGOOSE, INVENTORY_ITEM_P229, INVENTORY_ITEM_M249,  INVENTORY_ITEM_PA3,
    INVENTORY_ITEM_SP12,     INVENTORY_ITEM_AS12,
};

/// The n-th of them that she has anywhere, from 0; 0 past the last.
s32 _weaponInRow(s32 row) {
    for (const s32 weapon : _gWeaponItemIds) {
        // The test for having it stands first, so row counts down only on weapons that she has.
        // With just the M950 and the M4A1, row 1 drops to 0 at the M950 and returns the M4A1.
        if (inventoryIsItemLimitReached(weapon) && row-- == 0) {
            return weapon;
        }
    }
    return INVENTORY_ITEM_NONE;
}

/// All that she carries from now on.
void _equip(s32 weapon) {
    constexpr u16 ROUNDS = 999;
    constexpr s8 FIRST_SLOT = 1;
    // Counts from 1: the first weapon item gives 1, while the load table below is indexed from 0.
    gPlayerStatus.weapon = static_cast<u8>(weapon - ITEM_FIRST_WEAPON + 1);
    inventoryResetCarriedRange();
    const InventoryItemRange* const carried = inventoryCarriedRange();
    // Has to come before the gifts below, as it empties the whole carried range.
    inventoryClearItems(carried);
    gPlayerStatus.armor = 0; // it lay in one of those rows
    inventoryGiveItem(carried, weapon, 1);
    inventoryGiveItem(carried, INVENTORY_ITEM_SHOULDER_HOLSTER, 1);
    equipmentEquipCarriedArmor(INVENTORY_ITEM_SHOULDER_HOLSTER);
    const s32 rounds = gEquipmentWeaponPrimaryLoadOptions.rows[weapon - ITEM_FIRST_WEAPON].acceptedItemIds[0];
    // Given as one and then raised in the row itself; without a row there is nothing to raise.
    if (InventoryItemRow* const row = inventoryGiveItem(carried, rounds, 1)) {
        row->qty = ROUNDS; // more than she could carry elsewhere
        row->attachSlot = FIRST_SLOT;
    }
    equipmentLoadWeaponConsumable(carried, weapon, rounds, EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
    equipmentRestoreHpMp();
}

void _weaponRow(UiList* list, UiPanel* panel, s32 row) {
    UiObject* const object = uiObjectOf(panel);
    const s32 weapon = _weaponInRow(row);
    itemMenuDrawItemRow(object, list->rowTextX.s, list->rowTextY.s, weapon, list->colorRgb, 0);
    showSelected(list, panel, weapon);
    if (rowIsConfirmed(list)) {
        _equip(weapon);
        itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_CONFIRM);
        object->result = UI_RESULT_CONFIRMED;
    } else if (list->rowInputEnabled) {
        openInfo(object, weapon);
    }
}

UiListRowCallback _gRows[] = {_weaponRow};
UiList _gWeaponList;

void _begin(UiPanel* panel) {
    u8 count = 0;
    for (const s32 weapon : _gWeaponItemIds) {
        if (inventoryIsItemLimitReached(weapon)) {
            itemSetIdentified(weapon, 1);
            count++;
        }
    }
    _gWeaponList = {
        .rowCallbacks = _gRows, .itemCount = count, .visibleRowCount = {count}, .rowHeight = ui::LINE_HEIGHT};
    uiFitPanelToList(&_gWeaponList, panel);
    // The assignment above zeroes whatever it doesn't name, flags included, so they are set after
    // it. One callback serves all rows.
    _gWeaponList.flags = UI_LIST_ONE_CALLBACK | UI_LIST_SYSTEM_SOUND;
    panelCentre(panel, 0);
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
}

void _weaponSelectPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    uiDrawPanelLabel(panel, "Select");
    if (panelIsNew(task)) {
        _begin(panel);
    }
    if (!_gWeaponList.itemCount) {
        object->result = UI_RESULT_CONFIRMED; // there is nothing to choose
        return;
    }
    uiUpdateList(&_gWeaponList, panel);
    if (UiObject* const detail = itemMenuAnsweringChild(task)) {
        uiStartTreeClosing(detail, detail->owner);
        panel->control = 1;
    }
}

} // namespace

constexpr UiObjectDesc gBrinShootingGalleryWeaponSelectPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, {-8, 0, 144, 64}, 32, _weaponSelectPanelTask);
