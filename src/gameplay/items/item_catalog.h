// What the disc tells of every item: its price, its kind and its texts, for a player who knows it and for one
// who doesn't.
#pragma once

#include "gameplay/items/item_ids.h"

/// ItemDesc::flags
constexpr u8 ITEM_FLAG_KEPT = 0x1;       // can't be thrown away
constexpr u8 ITEM_FLAG_UNWEARABLE = 0x4; // doesn't go into an armour's slots

struct ItemDesc {
    u16 price;         // BP; of one pack, where an item comes in packs
    u8 classification; // the low four bits choose its icon
    u8 flags;
    const u8* textFields;
};
extern ItemDesc gItemDescriptors[ITEM_ROW_ID_LIMIT];
extern ItemDesc gItemKeyDescriptors[ITEM_KEY_ITEMS];
/// Ids from 192 to 255 count as the first key items.
const ItemDesc& itemDescriptor(s32 itemId);

/// The fields of a text. Three more of the same kinds are for a player who doesn't know the item.
enum ItemTextField : s32 {
    ITEM_TEXT_NAME = 0,
    ITEM_TEXT_DESCRIPTION_FIRST = 1, // shown below the menu's list
    ITEM_TEXT_DESCRIPTION_SECOND = 2,
};
constexpr s32 ITEM_TEXT_FIELDS_PER_FORM = 3;

/// Texts that belong to no item: 768 + 16 x element + 4 x ability + level names a power, 1280 + n an enemy.
constexpr s32 ITEM_TEXT_PACKED_ID_FIRST = 768;
constexpr s32 ITEM_TEXT_ENEMY_ID_FIRST = 1280;
constexpr s32 ITEM_TEXT_ENEMIES = 63;
extern const char* const gQuorNamesEnemyNameTable[ITEM_TEXT_ENEMIES];

/// Ends with a line break or a zero.
const u8* itemGetText(s32 itemId, s32 fieldIndex, s32 forceIdentified);

/// What the player knows by name.
constexpr s32 ITEM_IDENTIFICATION_ID_LIMIT = 384;
s32 itemIsIdentified(s32 itemId);
void itemSetIdentified(s32 itemId, s32 identified);
/// A new game: what has no name for the ignorant is known from the start.
void itemResetIdentified();

/// Lower keys stand first in a sorted list; that of an empty row is the last.
s32 inventoryGetItemSortKey(s32 itemId);
