// Rows, stacks and ranges of what the heroine carries and stores.
#include "gameplay/items/item_inventory.h"

#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"

#include <algorithm>
#include <iterator>
#include <span>
#include <utility>

// Ranges with the indirect table id resolve to this pointer. While it is null, _rowsOf gives no
// rows for them, but inventoryGetRow still does arithmetic on it, so it has to be set before a row
// is asked for by index.
InventoryItemRow* gInventoryIndirectRows;
InventoryItemRow gInventoryBattleRewardRows[5];

constexpr InventoryItemRange gInventoryTrainingCarriedRange = {.firstRow = 20, .rowCount = 10};
// Entry 0 counts its rows in the five reward rows, the others in the saved table. There each range
// starts where the one before ends, as with 50 + 30 = 80, and the last ends with row 179. Widening
// one makes it share rows with its neighbour.
constexpr InventoryItemRange gInventoryContainerRanges[] = {
    {.firstRow = 0, .rowCount = 5, .tableId = INVENTORY_ITEM_TABLE_AREA_GRANTS},
    {.firstRow = 30, .rowCount = 10},
    {.firstRow = 40, .rowCount = 10},
    {.firstRow = 50, .rowCount = 30},
    {.firstRow = 80, .rowCount = 10},
    {.firstRow = 90, .rowCount = 20},
    {.firstRow = 110, .rowCount = 10},
    {.firstRow = 120, .rowCount = 10},
    {.firstRow = 130, .rowCount = 20},
    {.firstRow = 150, .rowCount = 10},
    {.firstRow = 160, .rowCount = 10},
    {.firstRow = 170, .rowCount = 10},
};
// Both panes lie in one table, rows 0 to 59 and 60 to 119, so whoever sets gInventoryIndirectRows
// must provide for both halves.
InventoryItemRange gItemMenuTransferRanges[2] = {
    {.firstRow = 0, .rowCount = 60, .tableId = INVENTORY_ITEM_TABLE_INDIRECT},
    {.firstRow = 60, .rowCount = 60, .tableId = INVENTORY_ITEM_TABLE_INDIRECT},
};

// By id, from the 9 mm rounds on.
constexpr InventoryConsumableStack gInventoryConsumableStacks[] = {
    {.packQty = 50, .maxHeld = 500}, {.packQty = 50, .maxHeld = 500},  {.packQty = 50, .maxHeld = 500},
    {.packQty = 1, .maxHeld = 1},    {.packQty = 1, .maxHeld = 1},     {.packQty = 1, .maxHeld = 1},
    {.packQty = 50, .maxHeld = 500}, {.packQty = 25, .maxHeld = 500},  {.packQty = 231, .maxHeld = 999},
    {.packQty = 4, .maxHeld = 100},  {.packQty = 4, .maxHeld = 100},   {.packQty = 4, .maxHeld = 100},
    {.packQty = 10, .maxHeld = 200}, {.packQty = 10, .maxHeld = 200},  {.packQty = 10, .maxHeld = 200},
    {.packQty = 80, .maxHeld = 800}, {.packQty = 231, .maxHeld = 999}, {.packQty = 231, .maxHeld = 999},
    {.packQty = 1, .maxHeld = 1},    {.packQty = 1, .maxHeld = 1},     {.packQty = 1, .maxHeld = 1},
    {.packQty = 1, .maxHeld = 1},    {.packQty = 1, .maxHeld = 1},     {.packQty = 1, .maxHeld = 1},
    {.packQty = 1, .maxHeld = 1},    {.packQty = 1, .maxHeld = 1},     {.packQty = 1, .maxHeld = 1},
    {.packQty = 1, .maxHeld = 1},    {.packQty = 1, .maxHeld = 1},     {.packQty = 1, .maxHeld = 1},
    {.packQty = 1, .maxHeld = 1},    {.packQty = 1, .maxHeld = 1},
};

namespace {

/// Things of which there is one, whatever it is mounted on: who asks for one of the first finds it in any of
/// the second.
struct UniqueItem {
    // Unused places are 0, which is also the id of an empty row. A search for item 0 would
    // therefore hit the padding.
    u8 asked[8];
    u8 forms[8];
};
// The two lists needn't be the same. A loose hammer doesn't stand in the way of an M4A1 with a
// hammer, but that rifle stands in the way of both another hammer and another M4A1. The first
// entry that lists the asked id decides, so an id belongs in one asked list.
constexpr UniqueItem _gUniqueItems[] = {
    {{INVENTORY_ITEM_SMG_CLIP_HOLDER},
     {INVENTORY_ITEM_SMG_CLIP_HOLDER, INVENTORY_ITEM_MP5A5_PLUS_1, INVENTORY_ITEM_MP5A5_PLUS_2}},
    {{INVENTORY_ITEM_RIFLE_CLIP_HOLDER},
     {INVENTORY_ITEM_RIFLE_CLIP_HOLDER, INVENTORY_ITEM_M4A1_PLUS_1, INVENTORY_ITEM_M4A1_PLUS_2}},
    {{INVENTORY_ITEM_SNAIL_MAGAZINE}, {INVENTORY_ITEM_SNAIL_MAGAZINE, INVENTORY_ITEM_P08_SNAIL_MAGAZINE}},
    {{INVENTORY_ITEM_HAMMER}, {INVENTORY_ITEM_HAMMER, INVENTORY_ITEM_M4A1_HAMMER}},
    {{INVENTORY_ITEM_PYKE}, {INVENTORY_ITEM_PYKE, INVENTORY_ITEM_M4A1_PYKE}},
    {{INVENTORY_ITEM_JAVELIN}, {INVENTORY_ITEM_JAVELIN, INVENTORY_ITEM_M4A1_JAVELIN}},
    {{INVENTORY_ITEM_M203}, {INVENTORY_ITEM_M203, INVENTORY_ITEM_M4A1_GRENADE}},
    {{INVENTORY_ITEM_M9}, {INVENTORY_ITEM_M9, INVENTORY_ITEM_M4A1_BAYONET}},
    {{INVENTORY_ITEM_P08, INVENTORY_ITEM_P08_SNAIL_MAGAZINE},
     {INVENTORY_ITEM_P08, INVENTORY_ITEM_P08_SNAIL_MAGAZINE}},
    {{INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_M4A1_PLUS_1, INVENTORY_ITEM_M4A1_PLUS_2,
      INVENTORY_ITEM_M4A1_HAMMER, INVENTORY_ITEM_M4A1_BAYONET, INVENTORY_ITEM_M4A1_GRENADE,
      INVENTORY_ITEM_M4A1_PYKE, INVENTORY_ITEM_M4A1_JAVELIN},
     {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_M4A1_PLUS_1, INVENTORY_ITEM_M4A1_PLUS_2,
      INVENTORY_ITEM_M4A1_HAMMER, INVENTORY_ITEM_M4A1_BAYONET, INVENTORY_ITEM_M4A1_GRENADE,
      INVENTORY_ITEM_M4A1_PYKE, INVENTORY_ITEM_M4A1_JAVELIN}},
    {{INVENTORY_ITEM_MP5A5, INVENTORY_ITEM_MP5A5_PLUS_1, INVENTORY_ITEM_MP5A5_PLUS_2},
     {INVENTORY_ITEM_MP5A5, INVENTORY_ITEM_MP5A5_PLUS_1, INVENTORY_ITEM_MP5A5_PLUS_2}},
};

// A missing table gives an empty span, so the loops and searches built on this do nothing instead
// of reading through null.
std::span<InventoryItemRow> _rowsOf(const InventoryItemRange* range) {
    InventoryItemRow* const table = inventoryGetRangeTable(range);
    return table ? std::span(table + range->firstRow, range->rowCount) : std::span<InventoryItemRow>();
}

/// The first row with this item, or null; item 0 finds an empty row.
InventoryItemRow* _find(const InventoryItemRange* range, s32 itemId) {
    const std::span<InventoryItemRow> rows = _rowsOf(range);
    const auto row = std::ranges::find(rows, itemId, &InventoryItemRow::itemId);
    return row != rows.end() ? &*row : nullptr;
}

// The whole row is assigned, so no slot of an earlier occupant stays behind. Null means that the
// range has no empty row, and then nothing is written.
InventoryItemRow* _fillEmptyRow(const InventoryItemRange* range, s32 itemId, s32 quantity) {
    InventoryItemRow* const row = _find(range, INVENTORY_ITEM_NONE);
    if (row) {
        *row = {.itemId = static_cast<u8>(itemId), .qty = static_cast<u16>(quantity)};
    }
    return row;
}

// The first consumable has index 0. There is no bounds check: callers must have asked
// itemIsConsumable first.
const InventoryConsumableStack& _stackOf(s32 consumableId) {
    return gInventoryConsumableStacks[consumableId - ITEM_FIRST_CONSUMABLE];
}

// All eight places are compared, padding included, so callers rule out item 0 themselves.
bool _contains(const u8 (&itemIds)[8], s32 itemId) {
    return std::ranges::find(itemIds, itemId) != std::end(itemIds);
}

// The stack is given to the range first, so that it joins one that is already there, and the
// result is then moved into the target if that is empty. With 8 shells in row 4 and 3 more placed
// at empty row 5, row 4 grows to 11, then row 5 has the 11 and row 4 is empty. If something else
// lies in the target, the stack stays where the give put it.
InventoryItemRow* _placeStack(const InventoryItemRange* range, InventoryItemRow& target, s32 itemId,
                              s32 quantity) {
    InventoryItemRow* const given = inventoryGiveItem(range, itemId, quantity);
    // Tested after the give, because the give may itself have filled the target as the first empty
    // row; moving then would clear the very row that was filled.
    if (target.itemId == INVENTORY_ITEM_NONE && given) {
        target.itemId = given->itemId;
        target.qty = given->qty;
        *given = {};
        return &target;
    }
    return given;
}

} // namespace

// The result is the start of the table, not of the range: callers add firstRow. Any id but the two
// named ones means the saved table of the first save.
InventoryItemRow* inventoryGetRangeTable(const InventoryItemRange* range) {
    switch (range->tableId) {
    case INVENTORY_ITEM_TABLE_INDIRECT:
        return gInventoryIndirectRows;
    case INVENTORY_ITEM_TABLE_AREA_GRANTS:
        return gInventoryBattleRewardRows;
    default:
        return gMcSaveData[0].state.itemRows;
    }
}

// Neither the index nor the table is checked, so an index past rowCount reaches into the next
// range.
InventoryItemRow* inventoryGetRow(const InventoryItemRange* range, s32 index) {
    return inventoryGetRangeTable(range) + range->firstRow + index;
}

// Rows are compared by address, so two rows with the same item are told apart, and a row of
// another range gives -1.
s32 inventoryIndexOfRow(const InventoryItemRange* range, const InventoryItemRow* row) {
    const std::span<InventoryItemRow> rows = _rowsOf(range);
    for (s32 i = 0; i != std::ssize(rows); i++) {
        if (&rows[static_cast<size_t>(i)] == row) {
            return i;
        }
    }
    return -1;
}

s32 inventoryGetRangeCapacity(const InventoryItemRange* range) {
    return range->rowCount;
}

s32 inventoryCountOccupiedRows(const InventoryItemRange* range) {
    // The id itself serves as the condition: any but 0 counts, whatever the quantity.
    return static_cast<s32>(std::ranges::count_if(_rowsOf(range), &InventoryItemRow::itemId));
}

InventoryItemRow* inventoryFindLastItemRowInRange(s32 itemId, const InventoryItemRange* range) {
    InventoryItemRow* last = nullptr;
    for (InventoryItemRow& row : _rowsOf(range)) {
        // A later match replaces an earlier one, so the loop runs to the end. _find, in contrast,
        // stops at the first.
        last = row.itemId == itemId ? &row : last;
    }
    return last;
}

InventoryItemRow* inventoryFindLastCarriedItemRow(s32 itemId) {
    return inventoryFindLastItemRowInRange(itemId, inventoryCarriedRange());
}

// For a key item the range plays no part. For the rest the quantities of all matching rows are
// added, so two rows of one weapon with 1 each give 2.
s32 inventoryGetItemQuantity(const InventoryItemRange* range, s32 itemId) {
    if (itemId >= ITEM_FIRST_KEY_ITEM) {
        return inventoryHasCollectedBit(itemId);
    }
    s32 quantity = 0;
    for (const InventoryItemRow& row : _rowsOf(range)) {
        quantity += row.itemId == itemId ? row.qty : 0;
    }
    return quantity;
}

// The index counts from the start of the table, not of the range: for rows 20 to 29 begin with 20.
// To go on after a find, the caller must step the index first, or the same row is found again.
// When nothing is found, the index is at the range's end or beyond.
s32 inventoryFindStackQuantity(const InventoryItemRow* rows, const InventoryItemRange* range, s32* rowIndex,
                               s32 itemId) {
    for (; *rowIndex < range->firstRow + range->rowCount; ++*rowIndex) {
        if (rows[*rowIndex].itemId == itemId) {
            return rows[*rowIndex].qty;
        }
    }
    return 0;
}

s32 inventoryGetConsumableStackQuantity(const InventoryItemRange* range, s32 itemId) {
    const InventoryItemRow* const stack = itemIsConsumable(itemId) ? _find(range, itemId) : nullptr;
    return stack ? stack->qty : 0;
}

// What isn't a consumable takes a fresh row with quantity 1, whatever was asked for: five suits
// given are one suit. A consumable tops up the first stack or begins one, up to maxHeld.
InventoryItemRow* inventoryAddItem(const InventoryItemRange* range, s32 itemId, s32 quantity) {
    if (!itemIsConsumable(itemId)) {
        return itemId < ITEM_ROW_ID_LIMIT ? _fillEmptyRow(range, itemId, 1) : nullptr;
    }
    const InventoryConsumableStack& stack = _stackOf(itemId);
    // Negative quantities are requests, to be resolved before they are added. Any but
    // INVENTORY_GIVE_FULL_STACK means one pack: 7 rounds and a pack of 25 make 32.
    if (quantity < 0) {
        quantity = quantity == INVENTORY_GIVE_FULL_STACK ? stack.maxHeld : stack.packQty;
    }
    if (InventoryItemRow* const row = _find(range, itemId)) {
        // The surplus is dropped: 480 + 30 is stored as 500. A stack that was full already is
        // returned as well, so the result doesn't tell whether anything was added.
        row->qty = static_cast<u16>(std::min<s32>(row->qty + quantity, stack.maxHeld));
        return row;
    }
    return _fillEmptyRow(range, itemId, std::min<s32>(quantity, stack.maxHeld));
}

InventoryItemRow* inventoryGiveItem(const InventoryItemRange* range, s32 itemId, s32 quantity) {
    return inventoryAddItem(range, itemId, quantity);
}

// Follows the way inventoryAddItem works. A full stack means no even when rows are empty, because
// a second stack isn't begun; a stack with space means yes even when all rows are taken.
s32 inventoryCanAddItem(const InventoryItemRange* range, s32 itemId) {
    if (itemId >= ITEM_FIRST_KEY_ITEM) {
        return 1;
    }
    if (itemIsConsumable(itemId)) {
        if (const InventoryItemRow* const row = _find(range, itemId)) {
            return row->qty < _stackOf(itemId).maxHeld;
        }
    }
    return _find(range, INVENTORY_ITEM_NONE) != nullptr;
}

// Searches the first 255 rows of the saved table, so what lies in a box counts like what is
// carried. Battle rewards have a table of their own and don't count.
s32 inventoryIsItemLimitReached(s32 itemId) {
    constexpr static InventoryItemRange EVERYTHING = {.rowCount = INVENTORY_ITEM_RANGE_MAX_ROWS};
    for (const UniqueItem& unique : _gUniqueItems) {
        if (itemId != INVENTORY_ITEM_NONE && _contains(unique.asked, itemId)) {
            return std::ranges::any_of(_rowsOf(&EVERYTHING), [&unique](const InventoryItemRow& row) {
                // An empty row has to be excluded, or its id 0 would match the padding of the
                // forms and every unique item would seem to be owned.
                return row.itemId != INVENTORY_ITEM_NONE && _contains(unique.forms, row.itemId);
            });
        }
    }
    // Armour and weapons outside the table are limited by their own id alone. The result is a
    // quantity, so test it for nonzero, not for 1.
    return itemIsArmor(itemId) || itemIsWeapon(itemId) ? inventoryGetItemQuantity(&EVERYTHING, itemId) : 0;
}

InventoryItemRow* inventoryPlaceItemAtRow(const InventoryItemRange* range, s32 index, s32 itemId,
                                          s32 quantity) {
    InventoryItemRow& target = *inventoryGetRow(range, index);
    if (itemIsConsumable(itemId)) {
        return _placeStack(range, target, itemId, quantity);
    }
    // A copy, because the row is overwritten before its former content finds a new place.
    const InventoryItemRow displaced = target;
    // Checked before anything is written, so a refusal leaves the range as it was.
    if (displaced.itemId != INVENTORY_ITEM_NONE && !_find(range, INVENTORY_ITEM_NONE)) {
        return nullptr; // there is no room for what lies here
    }
    // Overwriting comes before the give. A displaced stack that still lay here would be found by
    // the give and topped up in place instead of moving to an empty row.
    target.itemId = static_cast<u8>(itemId);
    target.qty = 1;
    if (displaced.itemId != INVENTORY_ITEM_NONE) {
        inventoryGiveItem(range, displaced.itemId, displaced.qty);
    }
    return &target;
}

// With 11, 12, 13, 14, 0, 16 and a move from 2 to 5, the 13 is taken out, the gap at 4 is found,
// 16 moves to 4 and 13 goes to 5. The hole at 2 remains, and 14 hasn't moved.
void inventoryMoveItemRow(const InventoryItemRange* range, s32 sourceIndex, s32 destinationIndex) {
    if (sourceIndex == destinationIndex) {
        return;
    }
    InventoryItemRow* const rows = inventoryGetRow(range, 0);
    const InventoryItemRow taken = std::exchange(rows[sourceIndex], {});
    const s32 towardSource = sourceIndex < destinationIndex ? -1 : 1;
    s32 gap = destinationIndex;
    // The search goes from the destination toward the source. It ends there at the latest, because
    // the source has just been emptied.
    while (rows[gap].itemId != INVENTORY_ITEM_NONE) {
        gap += towardSource;
    }
    // Copying begins at the gap and works back to the destination, so each row is copied before it
    // is overwritten.
    for (; gap != destinationIndex; gap -= towardSource) {
        rows[gap] = rows[gap - towardSource];
    }
    rows[destinationIndex] = taken;
}

void inventoryRemoveItemRow(const InventoryItemRange* range, InventoryItemRow* row, s32 quantity) {
    if (row->itemId < ITEM_FIRST_CONSUMABLE) {
        *row = {};
    } else {
        // The row just names the item here; with two stacks of it, the earlier one shrinks even if
        // the row is the later one.
        inventoryConsumeFirstStack(range, row->itemId, quantity);
    }
}

void inventoryConsumeFirstStack(const InventoryItemRange* range, s32 itemId, s32 quantity) {
    InventoryItemRow* const row = _find(range, itemId);
    if (!row) {
        return;
    }
    // Taking as much as there is, or more, clears the row, since a stack of 0 would still occupy
    // it. What is lacking isn't taken from a second stack.
    if (quantity < 0 || row->qty <= quantity) {
        *row = {};
    } else {
        row->qty = static_cast<u16>(row->qty - quantity);
    }
}

void inventoryClearItems(const InventoryItemRange* range) {
    std::ranges::fill(_rowsOf(range), InventoryItemRow{});
}

// Whole rows are swapped, so quantity and slot travel with the item, but a pointer to a row may
// show another item afterwards. Empty rows have a high sort key and gather at the end.
void inventorySortItems(const InventoryItemRange* range) {
    const std::span<InventoryItemRow> rows = _rowsOf(range);
    for (auto place = rows.begin(); place != rows.end(); ++place) {
        for (auto later = place + 1; later != rows.end(); ++later) {
            if (inventoryGetItemSortKey(later->itemId) < inventoryGetItemSortKey(place->itemId)) {
                std::swap(*place, *later);
            }
        }
    }
}

void inventoryDetachItem(InventoryItemRow* row) {
    // Worn armour and the held weapon have -1 and are left alone, like things in no slot.
    if (row->attachSlot <= INVENTORY_ATTACHMENT_NONE) {
        return;
    }
    row->attachSlot = INVENTORY_ATTACHMENT_NONE;
    // A weapon in her hand keeps its loads, though its row leaves the slot.
    if (itemIsWeapon(row->itemId) && row->itemId != heldWeapon()) {
        equipmentClearRemovableLoads(row->itemId);
    }
}

InventoryItemRow* inventoryFindAttachedRow(s32 slot) {
    for (InventoryItemRow& row : _rowsOf(inventoryCarriedRange())) {
        if (row.attachSlot == slot && row.itemId != INVENTORY_ITEM_NONE) {
            return &row;
        }
    }
    return nullptr;
}

s32 inventoryHasAttachedItem(s32 itemId) {
    return std::ranges::any_of(_rowsOf(inventoryCarriedRange()), [itemId](const InventoryItemRow& row) {
        return row.itemId == itemId && row.attachSlot > INVENTORY_ATTACHMENT_NONE;
    });
}

// n counts from 0. The count rises by one for each load that fits, and the weapon at which it
// passes n is the answer: if the first takes the consumable in both loads and the second in one, n
// of 0 and 1 give the first and 2 gives the second. Without a consumable, each weapon of the range
// counts once, in a slot or not.
s32 inventoryGetNthWeaponForConsumable(const InventoryItemRange* range, s32 n, s32 consumableId) {
    s32 count = 0;
    for (const InventoryItemRow& row : _rowsOf(range)) {
        if (!itemIsWeapon(row.itemId)) {
            continue;
        }
        if (consumableId == INVENTORY_ITEM_NONE) {
            count++;
        } else if (row.itemId == heldWeapon() || row.attachSlot > INVENTORY_ATTACHMENT_NONE) {
            count += equipmentWeaponAccepts(row.itemId, 0, consumableId);
            count += equipmentWeaponAccepts(row.itemId, 1, consumableId);
        }
        if (count > n) {
            return row.itemId;
        }
    }
    return INVENTORY_ITEM_NONE;
}

// Just the bounds change. The rows carried until now stay in the table, and those of the kit
// aren't filled here.
void inventoryResetCarriedRange() {
    *inventoryCarriedRange() = gInventoryTrainingCarriedRange;
}

// Adds the destination's occupied rows and the source rows that need one of their own. With 8 rows
// taken and 3 items to move, one of which joins a stack, 10 rows are needed. An empty source gives
// 0, as there is nothing to move.
s32 itemMenuCanMoveAllItems() {
    const InventoryItemRange* const source = &gItemMenuTransferRanges[0];
    const InventoryItemRange* const destination = &gItemMenuTransferRanges[1];
    if (inventoryCountOccupiedRows(source) == 0) {
        return 0;
    }
    s32 needed = inventoryCountOccupiedRows(destination);
    for (const InventoryItemRow& row : _rowsOf(source)) {
        const bool joinsItsStack = itemIsConsumable(row.itemId) && _find(destination, row.itemId);
        needed += row.itemId != INVENTORY_ITEM_NONE && !joinsItsStack;
    }
    return destination->rowCount >= needed;
}
