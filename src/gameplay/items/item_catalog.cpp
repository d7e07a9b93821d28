// The items' descriptors and texts as the disc has them, what the player knows of them, and their order in a
// sorted list.
#include "gameplay/items/item_catalog.h"

#include "main/saves/savedata.h"
#include "port/assets/asset_rows.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <span>

ItemDesc gItemDescriptors[ITEM_ROW_ID_LIMIT];
ItemDesc gItemKeyDescriptors[ITEM_KEY_ITEMS];

namespace {

// Three fields for a player who knows the item, then three for one who doesn't. The highest index,
// 5, still lands on the last line break of the empty text.
constexpr s32 TEXT_FIELDS = 2 * ITEM_TEXT_FIELDS_PER_FORM;

/// Of an item without a text: each field ends at once.
constexpr u8 _gItemEmptyTextFields[TEXT_FIELDS] = {'\n', '\n', '\n', '\n', '\n', '\n'};

#define ITEM(id, constant, name)                                                                             \
    CY_TEXT("inventory/text/_gItem" #name "TextFields", _gItem##name##TextFields, TEXT_FIELDS);
#include "gameplay/items/items.def"
#undef ITEM

// Holds the address of the text pointer, not its value, so that the table can be constant while
// the pointer is read later, in `_decode`.
struct ItemText {
    s32 itemId;
    const u8* const* text;
};
constexpr ItemText _gItemTexts[] = {
#define ITEM(id, constant, name) {id, &_gItem##name##TextFields},
#include "gameplay/items/items.def"
#undef ITEM
};

// --- From the disc

struct DiscItemDesc {
    u16 price;
    u8 classification;
    u8 flags;
    u32 text; // an address on the console
};
// The records are copied byte for byte, so the layout has to stay at 2 + 1 + 1 + 4 bytes.
static_assert(sizeof(DiscItemDesc) == 8);

// Fills one descriptor table whose first entry has the id `firstId`. Both tables go through here
// with the same list of texts, and each keeps those in its own range: id 256 is index 0 for the
// key items and is skipped for the others.
void _decode(std::span<ItemDesc> items, s32 firstId, const u8* source, u32 records, u32 bytes) {
    // The smallest of the three limits wins, so neither source nor table is overrun. A partial
    // record at the end is dropped: 20 bytes make 2 records.
    const size_t count = std::min({size_t{records}, bytes / sizeof(DiscItemDesc), items.size()});
    for (size_t i = 0; i != count; i++) {
        DiscItemDesc record;
        std::memcpy(&record, source + i * sizeof record, sizeof record);
        // Clears `textFields` too, since the console address is of no use here. The texts must
        // therefore be attached after this loop, not before.
        items[i] = {.price = record.price, .classification = record.classification, .flags = record.flags};
    }
    for (const ItemText& row : _gItemTexts) {
        const s32 index = row.itemId - firstId;
        if (index >= 0 && index < std::ssize(items)) {
            items[static_cast<size_t>(index)].textFields = *row.text;
        }
    }
}

void cyDecode_gItemDescriptors(void*, const u8* source, u32 records, u32 bytes) {
    _decode(gItemDescriptors, 0, source, records, bytes);
}
void cyDecode_gItemKeyDescriptors(void*, const u8* source, u32 records, u32 bytes) {
    _decode(gItemKeyDescriptors, ITEM_FIRST_KEY_ITEM, source, records, bytes);
}

u8 _gItemCatalogJunk; // the disc counts it to the catalogue, but nothing reads it
CY_CONVERTED("inventory/gItemDescriptors", gItemDescriptors, sizeof(DiscItemDesc), cyDecode_gItemDescriptors);
CY_CONVERTED("inventory/gItemKeyDescriptors", gItemKeyDescriptors, sizeof(DiscItemDesc),
             cyDecode_gItemKeyDescriptors);
CY_ARRAY("inventory/junk", _gItemCatalogJunk);

// --- Texts

/// A field ends with a zero, a line break or a written "\n".
const u8* _field(const u8* text, s32 index) {
    // Index 0 gives the start at once. In "A\nB\n" index 1 passes the first break and points at B.
    // A zero counts as an end but doesn't stop the search, so the text must have more than `index`
    // fields.
    for (; index > 0; text++) {
        if (text[0] == '\\' && (text[1] == 'n' || text[1] == 'N')) {
            // Steps over the backslash, and the loop's own step then passes the letter, so a
            // written break counts once.
            text++;
            index--;
        } else if (text[0] == 0 || text[0] == '\n') {
            index--;
        }
    }
    return text;
}

const u8* _textOf(const ItemDesc& item) {
    return item.textFields ? item.textFields : _gItemEmptyTextFields;
}

const u8* _enemyName(s32 index) {
    // The caller has already ruled out negative indexes; from 63 on the name is empty.
    return index < ITEM_TEXT_ENEMIES ? reinterpret_cast<const u8*>(gQuorNamesEnemyNameTable[index])
                                     : _gItemEmptyTextFields;
}

/// The catalogue has the powers by level, three rows each.
s32 _itemOfPower(s32 packedId) {
    // The shifts bind before the masks, and the masks drop the 768. Id 795 is 768 + 16 + 8 + 3:
    // element 1, ability 2, level 3, hence 9 + 6 + 3 - 1 = 17 places after the first power. Level
    // 0 gives the row of level 1.
    const s32 element = packedId >> 4 & 15, ability = packedId >> 2 & 3, level = packedId & 3;
    return INVENTORY_ITEM_PYROKINESIS_1 - 1 + 9 * element + 3 * ability + std::max(level, 1);
}

// --- The order of a sorted list: each weapon's family stands before its ammunition

constexpr s32 SORT_KEY_EMPTY = 4096;
constexpr s32 SORT_KEY_OWN = 256; // added to the id of an item without a key

// clang-format off
constexpr u8 gInventoryOrdinarySortKeys[] = {
    0, 1, 2, 3, 10, 6, 4, 5, 9, 22, 45, 81, 16, 75, 82,
    87, 88, 89, 90, 91, 92, 93, 94, 95, 96, 97, 98,
    99, 100, 101, 102, 103, 104, 105, 106, 107, 108, 109, 110,
    111, 112, 113, 114, 115, 116, 117, 118, 119, 120, 121, 122,
    0, 0, 0, 83, 84, 85, 86, 79, 78, 8, 7, 11, 80, 76, 77, 48, 49, 50, 47, 46, 255,
};
constexpr u8 gInventoryArmorSortKeys[] = {61, 72, 67, 62, 65, 71, 70, 64, 66, 68, 69, 73, 63, 74, 255};
constexpr u8 gInventoryWeaponSortKeys[] = {
    15, 13, 18, 14, 17, 0, 0, 0, 26, 0, 55, 56, 30, 31, 32, 37, 51, 0, 12, 38, 39, 60, 33, 0,
    42, 40, 41, 43, 44, 19, 20, 21, 255,
};
// The numbers interlock with the weapons' table: weapon 136 has key 26, and consumables 166 to 168
// follow with 27 to 29. A new key has to fit into the order of all four tables.
constexpr u8 gInventoryConsumableSortKeys[] = {
    23, 24, 25, 0, 0, 0, 27, 28, 29, 57, 58, 59, 34, 35, 36, 52, 53, 54, 0, 0, 0, 0, 0, 0,
    0, 0, 0, 0, 0, 0, 0, 0, 255,
};
// clang-format on
static_assert(std::size(gInventoryOrdinarySortKeys) == 72 && std::size(gInventoryArmorSortKeys) == 15 &&
              std::size(gInventoryWeaponSortKeys) == 33 && std::size(gInventoryConsumableSortKeys) == 33);

struct SortKeys {
    s32 firstId, endId;
    std::span<const u8> keys;
};
// The ranges join without gaps and `endId` is exclusive. A table may be shorter than its class.
constexpr SortKeys _gSortKeys[] = {
    {0, ITEM_FIRST_ARMOR, gInventoryOrdinarySortKeys},
    {ITEM_FIRST_ARMOR, ITEM_FIRST_WEAPON, gInventoryArmorSortKeys},
    {ITEM_FIRST_WEAPON, ITEM_FIRST_CONSUMABLE, gInventoryWeaponSortKeys},
    {ITEM_FIRST_CONSUMABLE, ITEM_ROW_ID_LIMIT, gInventoryConsumableSortKeys},
};

// One bit per id, 32 to a word, kept in the save data itself. There is no range check, so callers
// must pass ids from 0 to 383.
u32& _identifiedWord(s32 itemId) {
    return reinterpret_cast<u32&>(gMcSaveData[0].state.itemSeenBits[itemId / 32]);
}

} // namespace

const ItemDesc& itemDescriptor(s32 itemId) {
    // Static, so that the returned reference outlives the call.
    constexpr static ItemDesc NOTHING = {.textFields = _gItemEmptyTextFields};
    if (itemId < 0 || itemId >= ITEM_FIRST_KEY_ITEM + ITEM_KEY_ITEMS) {
        return NOTHING;
    }
    if (itemId < ITEM_ROW_ID_LIMIT) {
        return gItemDescriptors[itemId];
    }
    // Ids 192 and 256 both lead to index 0 and share a descriptor, though each has an
    // identification bit of its own.
    return gItemKeyDescriptors[itemId -
                               (itemId < ITEM_FIRST_KEY_ITEM ? ITEM_ROW_ID_LIMIT : ITEM_FIRST_KEY_ITEM)];
}

// The id ranges are tested from the top down, because an enemy's id would also pass the test for
// powers. Names of enemies and powers don't depend on what the player knows.
const u8* itemGetText(s32 itemId, s32 fieldIndex, s32 forceIdentified) {
    if (itemId >= ITEM_TEXT_ENEMY_ID_FIRST) {
        return _enemyName(itemId - ITEM_TEXT_ENEMY_ID_FIRST);
    }
    // An index past the form falls back to the name. This must come before the shift by three
    // below, or a field of the unknown form could be asked for directly.
    s32 field = fieldIndex < ITEM_TEXT_FIELDS_PER_FORM ? fieldIndex : 0;
    if (itemId >= ITEM_TEXT_PACKED_ID_FIRST) {
        return _field(_textOf(itemDescriptor(_itemOfPower(itemId))), field);
    }
    if (!forceIdentified && !itemIsIdentified(itemId)) {
        field += ITEM_TEXT_FIELDS_PER_FORM;
    }
    return _field(_textOf(itemDescriptor(itemId)), field);
}

s32 itemIsIdentified(s32 itemId) {
    // The remainder is taken first, then the shift, then the mask: id 130 is bit 2 of word 4. Ids
    // from 384 on have no bit and count as known.
    return itemId >= ITEM_IDENTIFICATION_ID_LIMIT || (_identifiedWord(itemId) >> itemId % 32 & 1);
}

void itemSetIdentified(s32 itemId, s32 identified) {
    if (itemId >= ITEM_IDENTIFICATION_ID_LIMIT) {
        return;
    }
    const u32 bit = 1u << itemId % 32;
    u32& word = _identifiedWord(itemId);
    word = identified ? word | bit : word & ~bit;
}

void itemResetIdentified() {
    // Writes each bit either way, so nothing stays known from an earlier game. The descriptors
    // must be decoded by now: an item without a text reads as having no unknown name and becomes
    // known.
    for (s32 id = 0; id != ITEM_IDENTIFICATION_ID_LIMIT; id++) {
        const u8* const unknownName = _field(_textOf(itemDescriptor(id)), ITEM_TEXT_FIELDS_PER_FORM);
        itemSetIdentified(id, *unknownName == '\n');
    }
}

s32 inventoryGetItemSortKey(s32 itemId) {
    if (itemId == 0) {
        return SORT_KEY_EMPTY;
    }
    for (const SortKeys& row : _gSortKeys) {
        if (itemId >= row.firstId && itemId < row.endId) {
            const size_t index = static_cast<size_t>(itemId - row.firstId);
            // Ids past the end of their table are treated like those with a 0 in it: id 80 sorts
            // as 80 + 256 = 336, after the items with a key.
            const s32 key = index < row.keys.size() ? row.keys[index] : 0;
            return key ? key : itemId + SORT_KEY_OWN;
        }
    }
    return itemId + SORT_KEY_OWN;
}
