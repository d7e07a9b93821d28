// What the heroine carries and what lies in the boxes: ranges of rows in the saved table. Key items take no
// rows: each has a bit.
#pragma once

#include "gameplay/items/item_ids.h"
#include "main/saves/savedata.h"

/// InventoryItemRow::attachSlot; 1 to 10 are the slots of the armour that is worn.
constexpr s8 INVENTORY_ATTACHMENT_NONE = 0;
constexpr s8 INVENTORY_ATTACHMENT_EQUIPPED_ARMOR = -1; // of the held weapon, too

/// InventoryItemRange::tableId
enum InventoryItemTable : u8 {
    INVENTORY_ITEM_TABLE_SAVED = 0,
    INVENTORY_ITEM_TABLE_INDIRECT = 1, // gInventoryIndirectRows
    INVENTORY_ITEM_TABLE_AREA_GRANTS = 2,
};
constexpr u8 INVENTORY_INITIAL_CARRIED_ROWS = 20;
constexpr u8 INVENTORY_ITEM_RANGE_MAX_ROWS = 255;

extern InventoryItemRow* gInventoryIndirectRows; // of the transfer screen
extern InventoryItemRow gInventoryBattleRewardRows[5];
extern const InventoryItemRange gInventoryTrainingCarriedRange;
/// The boxes of the world from 1 on; entry 0 is what a battle has brought.
extern const InventoryItemRange gInventoryContainerRanges[12];
inline const InventoryItemRange& gInventoryBattleRewardRange = gInventoryContainerRanges[0];
/// The panes of the transfer screen: the box and what is carried.
extern InventoryItemRange gItemMenuTransferRanges[2];
/// What is carried, in the saved game.
inline InventoryItemRange* inventoryCarriedRange() {
    return &gMcSaveData[0].state.carriedItems;
}

struct InventoryConsumableStack {
    u8 packQty;
    u8 reserved;
    u16 maxHeld; // in one row
};
extern const InventoryConsumableStack gInventoryConsumableStacks[ITEM_CONSUMABLES];

// --- Rows. An index counts from the range's first row.

InventoryItemRow* inventoryGetRangeTable(const InventoryItemRange* range);
InventoryItemRow* inventoryGetRow(const InventoryItemRange* range, s32 index);
s32 inventoryIndexOfRow(const InventoryItemRange* range, const InventoryItemRow* row); // or -1
s32 inventoryGetRangeCapacity(const InventoryItemRange* range);
s32 inventoryCountOccupiedRows(const InventoryItemRange* range);
/// The last row with this item, or null.
InventoryItemRow* inventoryFindLastItemRowInRange(s32 itemId, const InventoryItemRange* range);
InventoryItemRow* inventoryFindLastCarriedItemRow(s32 itemId);
/// What lies in a slot of the armour, from 1; null when nothing does.
InventoryItemRow* inventoryFindAttachedRow(s32 slot);

/// How many there are in all rows; 0 or 1 for a key item.
s32 inventoryGetItemQuantity(const InventoryItemRange* range, s32 itemId);
/// The size of the next stack from the table's row `rowIndex` on, which then tells where the stack was found.
s32 inventoryFindStackQuantity(const InventoryItemRow* rows, const InventoryItemRange* range, s32* rowIndex,
                               s32 itemId);
s32 inventoryGetConsumableStackQuantity(const InventoryItemRange* range, s32 itemId);

/// Quantities to give.
constexpr s32 INVENTORY_GIVE_ONE_PACK = -1;
constexpr s32 INVENTORY_GIVE_FULL_STACK = -2;
/// Gives the row that has it, or null when there is no room.
InventoryItemRow* inventoryAddItem(const InventoryItemRange* range, s32 itemId, s32 quantity);
InventoryItemRow* inventoryGiveItem(const InventoryItemRange* range, s32 itemId, s32 quantity);
s32 inventoryCanAddItem(const InventoryItemRange* range, s32 itemId);
/// True when she can't have another one: some items exist once in the game, in whatever form.
s32 inventoryIsItemLimitReached(s32 itemId);
/// Puts the item into that row. What lay there moves to the first empty one.
InventoryItemRow* inventoryPlaceItemAtRow(const InventoryItemRange* range, s32 index, s32 itemId,
                                          s32 quantity);
/// Puts a row into another place. Only the rows between there and the nearest gap move.
void inventoryMoveItemRow(const InventoryItemRange* range, s32 sourceIndex, s32 destinationIndex);

constexpr s32 INVENTORY_REMOVE_WHOLE_STACK = -1;
/// A consumable is taken from the range's first stack; anything else clears the row, and needs no range.
void inventoryRemoveItemRow(const InventoryItemRange* range, InventoryItemRow* row, s32 quantity);
void inventoryConsumeFirstStack(const InventoryItemRange* range, s32 itemId, s32 quantity);
void inventoryClearItems(const InventoryItemRange* range);
void inventorySortItems(const InventoryItemRange* range);

/// Takes it out of the armour's slot.
void inventoryDetachItem(InventoryItemRow* row);
s32 inventoryHasAttachedItem(s32 itemId);
/// The n-th weapon at hand that takes the consumable; one that takes it in both loads counts twice. Ask only
/// for one that there is.
s32 inventoryGetNthWeaponForConsumable(const InventoryItemRange* range, s32 n, s32 consumableId);
/// From now on the training's kit is what is carried.
void inventoryResetCarriedRange();
s32 itemMenuCanMoveAllItems();

// --- Key items

void inventorySetCollectedBit(s32 itemId);
void inventoryClearCollectedBit(s32 itemId);
s32 inventoryHasCollectedBit(s32 itemId);
void inventoryClearCollectedBits();
s32 inventoryCountCollectedBits();
/// The n-th key item in the order of the menu, or 0.
s32 inventoryGetCollectedItemId(s32 n);

/// The ice bag becomes a bag of water two minutes after it was taken. It melts when one of these looks at it.
void inventoryUpdateIceBag();
s32 inventoryMeltIceBagIfExpired();
s32 inventoryResetIceBagTimer();
