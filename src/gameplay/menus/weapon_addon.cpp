// Parts that make another weapon of one that she carries. What was mounted before comes off.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_use.h"
#include "main/memory/mem.h"

#include <initializer_list>

namespace {

/// A weapon in one of its forms. Rifles take other parts in place of theirs; the clip holder of the last form
/// is the second.
struct WeaponForm {
    // `mounted` is what comes off when another part goes on, or none for the bare rifle.
    s32 weapon, mounted;
};
// The order matters. A search by part takes the first match, so the form with one clip holder has
// to stand before the form with two.
constexpr WeaponForm _gItemMenuM4a1VariantTable[] = {
    {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_NONE},
    {INVENTORY_ITEM_M4A1_PLUS_1, INVENTORY_ITEM_RIFLE_CLIP_HOLDER},
    {INVENTORY_ITEM_M4A1_PLUS_2, INVENTORY_ITEM_RIFLE_CLIP_HOLDER},
    {INVENTORY_ITEM_M4A1_HAMMER, INVENTORY_ITEM_HAMMER},
    {INVENTORY_ITEM_M4A1_GRENADE, INVENTORY_ITEM_M203},
    {INVENTORY_ITEM_M4A1_BAYONET, INVENTORY_ITEM_M9},
    {INVENTORY_ITEM_M4A1_PYKE, INVENTORY_ITEM_PYKE},
    {INVENTORY_ITEM_M4A1_JAVELIN, INVENTORY_ITEM_JAVELIN},
};

/// The panel's work. What doesn't come off is 0.
struct WeaponConversion {
    s32 spentAddon;
    s32 oldWeapon, newWeapon;
    s32 returnedAddon, returnedClipHolder;
};

bool _isCarried(s32 itemId) {
    return inventoryGetItemQuantity(inventoryCarriedRange(), itemId) > 0;
}

// Each fills in `conversion`, or gives the notice that tells why it can't be done.

/// Parts that stay on the weapon. `forms` end with the one that takes no more.
template <s32 COUNT>
s32 _extend(const s32 (&forms)[COUNT], ItemMenuNotice missing, WeaponConversion& conversion) {
    // Searched from the last form down, so the furthest one she carries decides: with the first
    // and second MP5A5 forms at hand, the second becomes the third.
    for (s32 i = COUNT - 1; i >= 0; i--) {
        if (_isCarried(forms[i])) {
            if (i == COUNT - 1) {
                return ITEM_MENU_NOTICE_FULLY_MODIFIED;
            }
            conversion.oldWeapon = forms[i];
            conversion.newWeapon = forms[i + 1];
            return 0;
        }
    }
    return missing;
}

const WeaponForm* _carriedRifle() {
    for (const WeaponForm& form : _gItemMenuM4a1VariantTable) {
        if (_isCarried(form.weapon)) {
            return &form;
        }
    }
    return nullptr;
}

s32 _rifleWith(s32 addon) {
    for (const WeaponForm& form : _gItemMenuM4a1VariantTable) {
        if (form.mounted == addon) {
            return form.weapon;
        }
    }
    return INVENTORY_ITEM_NONE;
}

s32 _mountOnRifle(s32 addon, WeaponConversion& conversion) {
    const WeaponForm* const rifle = _carriedRifle();
    if (!rifle) {
        return ITEM_MENU_NOTICE_NEEDS_M4A1;
    }
    const bool isClipHolder = addon == INVENTORY_ITEM_RIFLE_CLIP_HOLDER;
    const bool hasTwo = rifle->weapon == INVENTORY_ITEM_M4A1_PLUS_2;
    const bool isSecond = isClipHolder && rifle->weapon == INVENTORY_ITEM_M4A1_PLUS_1;
    // A clip holder is already mounted on the form with one, yet a second still fits, so for clip
    // holders only the form with two is full.
    if (isClipHolder ? hasTwo : addon == rifle->mounted) {
        return ITEM_MENU_NOTICE_FULLY_MODIFIED;
    }
    // One returned part needs no check here, as the spent part is used up before it is given. Two
    // come back from this form, so there must be room for the other.
    if (hasTwo && !inventoryCanAddItem(inventoryCarriedRange(), INVENTORY_ITEM_RIFLE_CLIP_HOLDER)) {
        return ITEM_MENU_NOTICE_NEEDS_SLOT;
    }
    conversion.oldWeapon = rifle->weapon;
    // A hammer on the form with two clip holders gives the hammer rifle and returns both holders.
    // A holder on the form with one gives the form with two and returns nothing.
    conversion.newWeapon = isSecond ? INVENTORY_ITEM_M4A1_PLUS_2 : _rifleWith(addon);
    conversion.returnedAddon = isSecond ? INVENTORY_ITEM_NONE : rifle->mounted;
    conversion.returnedClipHolder = hasTwo ? INVENTORY_ITEM_RIFLE_CLIP_HOLDER : INVENTORY_ITEM_NONE;
    return 0;
}

s32 _plan(s32 addon, WeaponConversion& conversion) {
    // Also sets the other fields to 0, so parts that merely extend a weapon return nothing.
    conversion = {.spentAddon = addon};
    switch (addon) {
    case INVENTORY_ITEM_SMG_CLIP_HOLDER:
        return _extend({INVENTORY_ITEM_MP5A5, INVENTORY_ITEM_MP5A5_PLUS_1, INVENTORY_ITEM_MP5A5_PLUS_2},
                       ITEM_MENU_NOTICE_NEEDS_MP5A5, conversion);
    case INVENTORY_ITEM_SNAIL_MAGAZINE:
        return _extend({INVENTORY_ITEM_P08, INVENTORY_ITEM_P08_SNAIL_MAGAZINE}, ITEM_MENU_NOTICE_NEEDS_P08,
                       conversion);
    default:
        return _mountOnRifle(addon, conversion);
    }
}

/// The weapon stays where it is, and keeps what it has loaded.
void _convert(const WeaponConversion& conversion) {
    const InventoryItemRange* const carried = inventoryCarriedRange();
    const s32 before = conversion.oldWeapon, after = conversion.newWeapon;
    InventoryItemRow* const row = inventoryFindLastCarriedItemRow(before);
    // A copy, because the old form's load is cleared further down while its values are still
    // needed.
    const EquipmentWeaponLoad old = *equipmentGetWeaponLoad(before);
    EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(after);
    // Comes before the returned parts are given, so that the spent one no longer takes up room.
    itemUseUpSelected();
    // Changing the id within the row keeps its slot and its place in the list.
    row->itemId = static_cast<u8>(after);
    equipmentClearRemovableLoads(after);
    load.primaryItemId = old.primaryItemId;
    equipmentLoadWeaponConsumable(carried, after, old.primaryItemId, old.primaryQty);
    // Secondary rounds carry over only if no part came off and the new form has the same secondary
    // ammunition.
    if (conversion.returnedAddon == INVENTORY_ITEM_NONE && load.secondaryItemId == old.secondaryItemId) {
        load.secondaryQty = old.secondaryQty;
    }
    equipmentClearRemovableLoads(before);
    // The held weapon is stored as a number from 1, apart from the inventory row. Without this it
    // would still name the form that has just gone.
    if (heldWeapon() == before) {
        gPlayerStatus.weapon = static_cast<u8>(after - ITEM_FIRST_WEAPON + 1);
    }
    for (const s32 returned : {conversion.returnedAddon, conversion.returnedClipHolder}) {
        if (returned != INVENTORY_ITEM_NONE) {
            inventoryGiveItem(carried, returned, INVENTORY_GIVE_ONE_PACK);
        }
    }
}

void _drawConversion(UiObject* object, const WeaponConversion& conversion) {
    constexpr s32 LINE = 15;
    s32 line = 0;
    // Items that are 0 take no line, so the list has no gaps. The counter is shared with the two
    // captions, which must be drawn in this order.
    const auto drawItem = [object, &line](s32 itemId) {
        if (itemId != INVENTORY_ITEM_NONE) {
            line++;
            itemMenuDrawItemRow(object, object->panel.contentLeft.s + 2,
                                object->panel.contentTop.s + LINE * line, itemId, TEXT_COLOR, 0);
        }
    };
    drawItem(conversion.oldWeapon);
    drawItem(conversion.spentAddon);
    itemMenuDrawLine(object, LINE * ++line, "used.");
    drawItem(conversion.newWeapon);
    drawItem(conversion.returnedAddon);
    drawItem(conversion.returnedClipHolder);
    itemMenuDrawLine(object, LINE * ++line, "created.");
}

/// Gives the notice that refuses it, or 0. Without memory nothing happens, and the next frame tries again.
s32 _begin(UiObject* object, Task* task) {
    constexpr s32 WIDTH = 168, RAISED = 20;
    WeaponConversion conversion;
    // Planning changes nothing she carries, so a refusal leaves the inventory as it was.
    if (const s32 refusal = _plan(task->spawnArg1.value, conversion)) {
        return refusal;
    }
    // Memory comes before the conversion: if there is none, the part isn't spent and the state
    // stays 0.
    if (auto* const work = static_cast<WeaponConversion*>(memCalloc(sizeof(WeaponConversion), false))) {
        task->work = work;
        task->state = 1;
        *work = conversion;
        // Happens once, as the state has left 0. Later frames draw from the stored plan, because a
        // new one would start from the converted weapon.
        _convert(conversion);
        // Old weapon, part, new weapon and two captions make 5 lines; with two returned clip
        // holders there are 7. This must match what _drawConversion draws.
        const s32 lines = 5 + (conversion.returnedAddon != 0) + (conversion.returnedClipHolder != 0);
        uiSetPanelContentSize(&object->panel, WIDTH, uiGetTextRowsHeight(lines) + 1);
        panelCentre(&object->panel, RAISED);
        noticeStart(task);
    }
    return 0;
}

} // namespace

void itemMenuApplyWeaponAddonPanel(UiObject* object, Task* task) {
    // Kept in the task, so the notice has its reason in later frames too.
    s32& refusal = task->extraState.value;
    if (task->state == 0) {
        refusal = _begin(object, task);
    }
    if (refusal) {
        // Without memory there is no work yet, and this frame draws nothing.
        itemMenuRunNotice(task, static_cast<ItemMenuNotice>(refusal));
    } else if (const auto* const conversion = static_cast<const WeaponConversion*>(task->work)) {
        _drawConversion(object, *conversion);
        noticeUpdate(task, {.label = "Notice", .clock = NOTICE_CLOCK_FOCUS_FRAMES});
    }
}
