// Every item of the game is a number. The order of the classes is that of the catalogue.
#pragma once

#include "vantic/types.h"

/// INVENTORY_ITEM_... for what lies in rows, INVENTORY_COLLECTION_ID_... for key items.
enum ItemId : s32 {
    INVENTORY_ITEM_NONE = 0,
#define ITEM(id, constant, name) constant = id,
#include "gameplay/items/items.def"
#undef ITEM
};

// The first id of each class.
constexpr s32 ITEM_FIRST_ARMOR = 96;
constexpr s32 ITEM_FIRST_WEAPON = 128;
constexpr s32 ITEM_FIRST_CONSUMABLE = 160;
constexpr s32 ITEM_ROW_ID_LIMIT = 192;
constexpr s32 ITEM_FIRST_KEY_ITEM = 256;
constexpr s32 ITEM_KEY_ITEMS = 128;

constexpr s32 ITEM_ARMORS = ITEM_FIRST_WEAPON - ITEM_FIRST_ARMOR;
constexpr s32 ITEM_WEAPONS = ITEM_FIRST_CONSUMABLE - ITEM_FIRST_WEAPON;
constexpr s32 ITEM_CONSUMABLES = ITEM_ROW_ID_LIMIT - ITEM_FIRST_CONSUMABLE;

constexpr bool itemIsArmor(s32 itemId) {
    return itemId >= ITEM_FIRST_ARMOR && itemId < ITEM_FIRST_WEAPON;
}
constexpr bool itemIsWeapon(s32 itemId) {
    return itemId >= ITEM_FIRST_WEAPON && itemId < ITEM_FIRST_CONSUMABLE;
}
/// What weapons load: the only items that stack.
constexpr bool itemIsConsumable(s32 itemId) {
    return itemId >= ITEM_FIRST_CONSUMABLE && itemId < ITEM_ROW_ID_LIMIT;
}

/// What PlayerStatus::weaponSlotItem is with this consumable loaded: its WeaponAttack.
constexpr u8 attackOfConsumable(s32 itemId) {
    return itemIsConsumable(itemId) ? static_cast<u8>(itemId - ITEM_FIRST_CONSUMABLE + 1) : u8{0};
}
