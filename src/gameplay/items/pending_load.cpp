/*
 * Loads a remembered consumable into a weapon, once for each choice.
 */
#include "gameplay/items/pending_load.h"

#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"

#include <cstdlib>
#include <utility>

s32 gEquipmentPendingConsumableId;
s32 gEquipmentMenuReloadPending;

s32 equipmentLoadPendingConsumable(s32 weaponItemId) {
    // Zeroed before the load, so a failed one is not repeated. The sign is dropped: 5 and -5 load
    // the same item.
    const s32 consumable = std::abs(std::exchange(gEquipmentPendingConsumableId, 0));
    return consumable ? equipmentLoadWeaponConsumable(inventoryCarriedRange(), weaponItemId, consumable,
                                                      EQUIPMENT_WEAPON_LOAD_TO_CAPACITY)
                      : EQUIPMENT_WEAPON_LOAD_FAILED;
}
