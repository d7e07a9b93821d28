// In a battle Start opens the slots of the worn armour: what hangs there is used at once, and the fight goes
// on.
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/pending_load.h"
#include "gameplay/menus/carried_items.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/medicine.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"

#include <utility>

namespace {

/// Stays for the next battle.
s32 gItemMenuSelectedAttachmentIndex;

// --- Combat items work like powers, once the menu has closed

/// Their places in the list of powers; 0 for other items.
s32 _combatItemIndex(s32 itemId) {
    // The result also serves as a condition, so none of the three indices may be 0.
    switch (itemId) {
    case INVENTORY_ITEM_FLARE:
        return ATTACHMENT_INDEX_FLARE;
    case INVENTORY_ITEM_PEPPER_SPRAY:
        return ATTACHMENT_INDEX_PEPPER_SPRAY;
    case INVENTORY_ITEM_COMBAT_LIGHT:
        return ATTACHMENT_INDEX_COMBAT_LIGHT;
    default:
        return 0;
    }
}

// Dims the icons and also guards _use, so a slot that looks dim is one that refuses.
s32 _itemIsAttachedItemUnusable(s32 itemId, const InventoryItemRow* row) {
    const InventoryItemRange* const carried = inventoryCarriedRange();
    if (itemIsConsumable(itemId)) {
        // Ammunition is refused when all of it is loaded already (30 loaded from a row of 30), or
        // when the held weapon doesn't take it. This check loads nothing.
        return equipmentGetLoadedConsumableQuantity(carried, itemId) >= row->qty ||
               equipmentLoadWeaponConsumable(carried, heldWeapon(), itemId,
                                             EQUIPMENT_WEAPON_LOAD_CHECK_ONLY) != 0;
    }
    return !itemIsWeapon(itemId) && !_combatItemIndex(itemId) && !medicineHelps(itemId, MEDICINE_IN_BATTLE);
}

// --- Ammunition: she loads it as soon as the menu has closed

constexpr s32 QUICK_SLOTS = 3;

/// What was loaded before stays at hand: in a free slot, or in place of the new ammunition.
void _keepAtHand(s32 consumableId, InventoryItemRow* chosen) {
    InventoryItemRow* const row = carriedRowOf(consumableId);
    // The load has been switched by now, so the old rounds have left this weapon when the loaded
    // quantity is asked. Ammunition that is not carried, hangs in a slot already or is wholly
    // loaded needs no place.
    if (!row || row->attachSlot != INVENTORY_ATTACHMENT_NONE ||
        equipmentGetLoadedConsumableQuantity(inventoryCarriedRange(), consumableId) >= row->qty) {
        return;
    }
    for (s8 slot = 1; slot <= QUICK_SLOTS; slot++) {
        if (!inventoryFindAttachedRow(slot)) {
            row->attachSlot = slot;
            return;
        }
    }
    // With the first three slots taken, the old ammunition gets the slot of the new one: if that
    // hung in slot 2, the old now hangs there and the new in none, though it is still carried.
    row->attachSlot = std::exchange(chosen->attachSlot, INVENTORY_ATTACHMENT_NONE);
}

/// Gives what was chosen before.
s32 _chooseLoad(u8& itemId, u8& quantity, u8 consumableId) {
    // Changes the weapon's load in place through the references. The same ammunition keeps its
    // count, so 12 stay 12; another kind starts at 0 until it is really loaded.
    const u8 before = std::exchange(itemId, consumableId);
    quantity = before == consumableId ? quantity : 0;
    return before;
}

bool _useAmmunition(InventoryItemRow* row) {
    const u8 consumable = row->itemId;
    const s32 weapon = heldWeapon();
    const auto accepts = [weapon, consumable](s32 selection) {
        return equipmentLoadCarriedWeaponConsumable(selection, weapon, consumable,
                                                    EQUIPMENT_WEAPON_LOAD_CHECK_ONLY) == 0;
    };
    // Selection 0 is the primary load and 1 the secondary. The primary wins if both would accept,
    // and nothing has been changed yet when both refuse.
    const bool isPrimary = accepts(0);
    if (!isPrimary && !accepts(1)) {
        return false;
    }
    EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(weapon);
    s32 before;
    if (isPrimary) {
        before = _chooseLoad(load.primaryItemId, load.primaryQty, consumable);
        gPlayerStatus.weaponSlotItem = attackOfConsumable(consumable);
    } else {
        before = _chooseLoad(load.secondaryItemId, load.secondaryQty, consumable);
    }
    // The sign tells the later loading which part is meant: positive for the primary load,
    // negative for the secondary.
    gEquipmentPendingConsumableId = isPrimary ? consumable : -consumable;
    gEquipmentMenuReloadPending = 1;
    itemSetIdentified(consumable, 1);
    // Must follow _chooseLoad, which supplies the old ammunition and empties its count.
    _keepAtHand(before, row);
    return true;
}

// --- Using what hangs in the selected slot

bool _isScripted() {
    const Task* const player = gPlayerActorTasks[0];
    return player && gameActorOf(player)->mode == GAME_ACTOR_MODE_SCRIPTED;
}

/// False when nothing happens.
bool _use(InventoryItemRow* row) {
    // The id is asked for before the null check, so itemIdOf has to accept an empty slot.
    const s32 itemId = itemIdOf(row);
    if (!row || _itemIsAttachedItemUnusable(itemId, row)) {
        return false;
    }
    if (itemIsConsumable(itemId)) {
        return _useAmmunition(row);
    }
    if (itemIsWeapon(itemId)) {
        // In scripted mode the weapon stays as it is, but the choice still counts and the panel
        // closes.
        if (!_isScripted()) {
            equipmentEquipCarriedWeapon(itemId);
        }
        return true;
    }
    gItemMenuAttemptedUseItemId = itemId;
    if (const s32 index = _combatItemIndex(itemId)) {
        attachmentQueueIndex(index);
        // The pointer outlives the panel, so the row must stay in place and keep its item until
        // the throw.
        gItemMenuSelectedRow = row; // used up when it is thrown
        return true;
    }
    // Only medicine that helps gets this far, as the check at the top has turned away the rest.
    // Clearing the row afterwards also frees its slot.
    medicineTake(itemId, MEDICINE_IN_BATTLE);
    gItemMenuUsePresentationPending = 1;
    itemSetIdentified(itemId, 1);
    *row = {};
    return true;
}

// --- The panel

enum QuickPanelState : s32 { QUICK_PANEL_BEGIN, QUICK_PANEL_READY, QUICK_PANEL_DONE };
constexpr RECT BOUNDS = {0, 28, 152, 72};

void _begin(Task* task, s32 slots) {
    gItemMenuUsePresentationPending = 0;
    gItemMenuAttemptedUseItemId = INVENTORY_ITEM_NONE;
    // The kept index may come from armour with more slots: index 4 fits five slots, but with two
    // it goes back to 0.
    if (gItemMenuSelectedAttachmentIndex >= slots) {
        gItemMenuSelectedAttachmentIndex = 0;
    }
    // If the weapon panel can't be spawned, the state stays at the beginning. No buttons are read,
    // and the next frame tries again.
    if (uiSpawnObject(&gItemMenuAttachmentUseWeaponPanelDesc, 0, 0, 0, uiObjectOf(task))) {
        task->state = QUICK_PANEL_READY;
    }
}

void _drawSlot(UiObject* object, s32 slot) {
    constexpr s32 SLOT_DISTANCE = 13;
    const s32 left = object->panel.contentLeft.s + 4, top = object->panel.contentTop.s;
    // The index counts from 0 but attachSlot from 1, so index 0 shows what hangs in slot 1.
    const InventoryItemRow* const row = inventoryFindAttachedRow(slot + 1);
    const s32 itemId = itemIdOf(row);
    const bool isSelected = slot == gItemMenuSelectedAttachmentIndex;
    const bool isUnusable = !row || _itemIsAttachedItemUnusable(itemId, row);
    if (row && isSelected) {
        panelDrawText(&object->panel, left, top + 53, itemGetText(itemId, ITEM_TEXT_NAME, 0), TEXT_COLOR, 0);
        itemMenuDrawUnloadedConsumableQuantity(object, left - 15, top + 59, row, TEXT_COLOR);
    }
    itemMenuDrawItemIcon(object, left + SLOT_DISTANCE * slot, top + 43, itemId,
                         (isSelected ? ITEM_ICON_ENLARGED : 0) | (isUnusable ? ITEM_ICON_DIMMED : 0));
}

/// What is added first lies in front: the selected one covers its neighbours.
void _drawSlots(UiObject* object, s32 slots) {
    const s32 selected = gItemMenuSelectedAttachmentIndex;
    // Without slots the index is still 0, so this check keeps a slot from being drawn that the
    // armour doesn't have.
    if (slots) {
        _drawSlot(object, selected);
    }
    for (s32 slot = 0; slot != slots; slot++) {
        if (slot != selected) {
            _drawSlot(object, slot);
        }
    }
}

void _drawArmor(UiObject* object, s32 armor) {
    const UiPanel* const panel = &object->panel;
    const s32 x = panel->contentLeft.s + 2, top = panel->contentTop.s;
    itemMenuDrawItemRow(object, x, top + 15, armor, TEXT_COLOR, 0);
    panelDrawSeparator(panel, 17);
    panelDrawText(panel, x, top + 24, textBytes("Attachments"), TEXT_COLOR, 5);
}

void _select(s32 step, s32 slots) {
    itemMenuPlay(ITEM_MENU_SOUND_CURSOR);
    s32& selected = gItemMenuSelectedAttachmentIndex;
    // Adding the count keeps the remainder from going negative: with five slots, left from 0 gives
    // (0 - 1 + 5) % 5 = 4. Without slots the division must not happen at all.
    selected = slots ? (selected + step + slots) % slots : 0;
}

/// The battle goes on.
void _finish(UiObject* object, ItemMenuSound sound) {
    itemMenuPlay(sound);
    // The result is the same whether something was used or not; only the sound differs. The new
    // state stops the reading of buttons while the panel is still drawn.
    object->result = UI_RESULT_CANCELLED;
    object->owner->state = QUICK_PANEL_DONE;
}

void _readButtons(UiObject* object, s32 slots) {
    const UiPanel* const panel = &object->panel;
    if (panelIsPressed(panel, PAD_LEFT)) {
        _select(-1, slots);
    } else if (panelIsPressed(panel, PAD_RIGHT)) {
        _select(1, slots);
    } else if (panelIsPressed(panel, gPadMenuButtonMask | gPadCancelButtonMask)) {
        _finish(object, ITEM_MENU_SOUND_CANCEL);
    } else if (panelIsPressed(panel, gPadConfirmButtonMask) &&
               _use(inventoryFindAttachedRow(gItemMenuSelectedAttachmentIndex + 1))) {
        _finish(object, ITEM_MENU_SOUND_CONFIRM);
    }
}

void itemMenuArmorAttachmentPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    const s32 armor = wornArmor();
    const s32 slots = equipmentGetArmorAttachmentSlotCount(armor);
    // It stays where it is while the screen shakes.
    panel->bounds.y = static_cast<s16>(BOUNDS.y - gDisplayState.vramYOffset);
    // Works from the bounds just set: an offset of 4 moves the top from 28 to 24, and the slots
    // and texts follow, since they are placed from the content's edges.
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
    uiDrawPanelLabel(panel, "Armor");
    if (task->state == QUICK_PANEL_BEGIN) {
        // Has to come before the drawing, because it brings the kept index back into range. If it
        // succeeds, buttons are read in this same frame.
        _begin(task, slots);
    }
    _drawSlots(object, slots);
    _drawArmor(object, armor);
    if (task->state == QUICK_PANEL_READY) {
        _readButtons(object, slots);
    }
}

} // namespace

constexpr UiObjectDesc gItemMenuArmorAttachmentPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, BOUNDS, 56, itemMenuArmorAttachmentPanelTask);
