/*
 * Checks the rows, stacks and key items of the inventory, and the item texts, against a small
 * saved game. Most tests lay out the six carried rows with setIds, call one operation and compare
 * the ids of all rows, so a row that moved by mistake shows up too. Others write straight into the
 * saved table to reach rows outside the carried range. Item descriptors are global and not part of
 * the fixture's reset, so the test that changes them puts them back itself.
 */
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/items_fixture.h"

#include <cstring>
#include <vector>

namespace {

using Ids = std::vector<s32>;

class Inventory : public ItemsTest {};

TEST_F(Inventory, StacksWhatWeaponsLoadAndNothingElse) {
    struct {
        s32 itemId, held, given, expected;
    } const cases[] = {
        {INVENTORY_ITEM_9MM_PB, 480, 30, 500},
        {INVENTORY_ITEM_9MM_PB, 0, INVENTORY_GIVE_ONE_PACK, 50},
        {INVENTORY_ITEM_9MM_PB, 0, INVENTORY_GIVE_FULL_STACK, 500},
        {INVENTORY_ITEM_44_VARDO_SP, 7, INVENTORY_GIVE_ONE_PACK, 32},
        {INVENTORY_ITEM_EOD_SUIT, 0, 5, 1},
    };
    for (const auto& test : cases) {
        // Each case needs a fresh game, since the fixture resets it just once per test.
        SetUp();
        inventoryClearItems(carried);
        // The stim takes row 0, which leaves row 1 as the first empty one. A held stack lies in
        // row 2, so the expected row tells whether the give joined the stack or took the nearer
        // gap.
        setIds({INVENTORY_ITEM_STIM});
        if (test.held) {
            row(2) = {.itemId = static_cast<u8>(test.itemId), .qty = static_cast<u16>(test.held)};
        }
        const InventoryItemRow* const given = inventoryGiveItem(carried, test.itemId, test.given);
        EXPECT_EQ(given, &row(test.held ? 2 : 1)) << test.itemId;
        EXPECT_EQ(given->qty, test.expected) << test.itemId;
    }
}

TEST_F(Inventory, KnowsWhatStillFits) {
    row(1) = {.itemId = INVENTORY_ITEM_9MM_PB, .qty = 500};
    EXPECT_FALSE(inventoryCanAddItem(carried, INVENTORY_ITEM_9MM_PB)) << "a second stack isn't begun";
    EXPECT_TRUE(inventoryCanAddItem(carried, INVENTORY_ITEM_9MM_HYDRA));
    // All six rows are taken now, but the stack has a quantity of 1 and can grow.
    setIds({1, 1, 1, 1, 1, INVENTORY_ITEM_9MM_PB});
    EXPECT_TRUE(inventoryCanAddItem(carried, INVENTORY_ITEM_9MM_PB));
    EXPECT_TRUE(inventoryCanAddItem(carried, INVENTORY_COLLECTION_ID_BLUE_KEY));
    EXPECT_FALSE(inventoryCanAddItem(carried, INVENTORY_ITEM_STIM));
    EXPECT_EQ(inventoryGiveItem(carried, INVENTORY_ITEM_STIM, 1), nullptr);
    EXPECT_EQ(inventoryPlaceItemAtRow(carried, 2, INVENTORY_ITEM_STIM, 1), nullptr);
    EXPECT_EQ(ids(), (Ids{1, 1, 1, 1, 1, INVENTORY_ITEM_9MM_PB})) << "nothing is lost";
}

TEST_F(Inventory, FindsTheOnlyOneInAllItsForms) {
    // The last of the 255 rows that are searched, far from the carried ones. Its quantity is 0,
    // which doesn't matter, because forms are looked up by id.
    game.itemRows[254].itemId = INVENTORY_ITEM_M4A1_HAMMER;
    EXPECT_TRUE(inventoryIsItemLimitReached(INVENTORY_ITEM_HAMMER));
    EXPECT_TRUE(inventoryIsItemLimitReached(INVENTORY_ITEM_M4A1_RIFLE));
    EXPECT_FALSE(inventoryIsItemLimitReached(INVENTORY_ITEM_PYKE));
    // Item 0 equals the padding of the lists and must not count as found.
    EXPECT_FALSE(inventoryIsItemLimitReached(INVENTORY_ITEM_NONE));
    game.itemRows[60].itemId = INVENTORY_ITEM_STIM;
    EXPECT_FALSE(inventoryIsItemLimitReached(INVENTORY_ITEM_STIM));
    // The suit is in no list of forms, so its quantities are added up; without the 1 it would
    // count as absent.
    game.itemRows[61] = {.itemId = INVENTORY_ITEM_EOD_SUIT, .qty = 1};
    EXPECT_TRUE(inventoryIsItemLimitReached(INVENTORY_ITEM_EOD_SUIT));
}

TEST_F(Inventory, MovesRowsOnlyAsFarAsTheNextGap) {
    // The gap at 4 lies between source and destination, so 14 stays where it is.
    setIds({11, 12, 13, 14, 0, 16});
    inventoryMoveItemRow(carried, 2, 5);
    EXPECT_EQ(ids(), (Ids{11, 12, 0, 14, 16, 13}));
    // The other direction: the gap at 1 takes the 11, and the row that was left becomes the new
    // gap.
    setIds({11, 0, 13, 14, 15, 16});
    inventoryMoveItemRow(carried, 5, 0);
    EXPECT_EQ(ids(), (Ids{16, 11, 13, 14, 15, 0}));
    // Without a gap the emptied source serves as one, and everything up to the destination moves
    // by one.
    setIds({11, 12, 13, 14, 15, 16});
    inventoryMoveItemRow(carried, 1, 4);
    EXPECT_EQ(ids(), (Ids{11, 13, 14, 15, 12, 16}));
}

TEST_F(Inventory, PlacesAStackOrMakesRoom) {
    setIds({11, 12, 0, 14, INVENTORY_ITEM_BUCKSHOT});
    row(4).qty = 8;
    // Row 1 is occupied, so its 12 goes to the first empty row, 2.
    EXPECT_EQ(inventoryPlaceItemAtRow(carried, 1, 13, 1), &row(1));
    EXPECT_EQ(ids(), (Ids{11, 13, 12, 14, INVENTORY_ITEM_BUCKSHOT, 0}));
    // The 3 shells join the 8 in row 4, and the stack of 11 then moves to the row that was asked
    // for.
    EXPECT_EQ(inventoryPlaceItemAtRow(carried, 5, INVENTORY_ITEM_BUCKSHOT, 3), &row(5));
    EXPECT_EQ(ids(), (Ids{11, 13, 12, 14, 0, INVENTORY_ITEM_BUCKSHOT}));
    EXPECT_EQ(row(5).qty, 11);
}

TEST_F(Inventory, TakesFromTheFirstStack) {
    setIds({11, INVENTORY_ITEM_RIOT, 12});
    row(1).qty = 9;
    inventoryRemoveItemRow(carried, &row(1), 4);
    EXPECT_EQ(row(1).qty, 5);
    inventoryRemoveItemRow(carried, &row(1), INVENTORY_REMOVE_WHOLE_STACK);
    // No range is needed, because item 11 isn't a consumable and the row is cleared directly.
    inventoryRemoveItemRow(nullptr, &row(0), 0);
    EXPECT_EQ(ids(), (Ids{0, 0, 12, 0, 0, 0}));
}

TEST_F(Inventory, SortsWeaponsBeforeTheirAmmunition) {
    setIds({0, INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_M93R, INVENTORY_ITEM_TONFA_BATON});
    inventorySortItems(carried);
    EXPECT_EQ(ids(), (Ids{INVENTORY_ITEM_TONFA_BATON, INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB, 0, 0, 0}));
    // An empty row's key is far above the two below, 389 and 336, which is why the gap at the
    // front ends up last.
    EXPECT_EQ(inventoryGetItemSortKey(0), 4096);
    EXPECT_EQ(inventoryGetItemSortKey(133), 133 + 256);
    EXPECT_EQ(inventoryGetItemSortKey(80), 80 + 256);
}

TEST_F(Inventory, ListsKeyItemsInTheMenusOrder) {
    inventorySetCollectedBit(257);
    inventorySetCollectedBit(262);
    EXPECT_EQ(inventoryGetCollectedItemId(0), 257);
    EXPECT_EQ(inventoryGetCollectedItemId(1), 262);
    EXPECT_EQ(inventoryGetCollectedItemId(2), 0);
    // The higher id comes first in the menu, so the number of an entry can change when another key
    // item is collected.
    inventorySetCollectedBit(296);
    EXPECT_EQ(inventoryGetCollectedItemId(0), 296);
    EXPECT_EQ(inventoryCountCollectedBits(), 3);
    EXPECT_EQ(inventoryGetItemQuantity(carried, 296), 1);
}

TEST_F(Inventory, IceMeltsAfterTwoMinutes) {
    game.playTime = 100;
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_ICE_BAG);
    // One minute isn't enough; at a difference of exactly two the bag melts.
    game.playTime = 101;
    EXPECT_EQ(inventoryMeltIceBagIfExpired(), 0);
    game.playTime = 102;
    EXPECT_EQ(inventoryMeltIceBagIfExpired(), 1);
    EXPECT_FALSE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_ICE_BAG));
    EXPECT_TRUE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_BAG_OF_WATER));
}

TEST_F(Inventory, ReadsTheFieldsOfATextByWhatThePlayerKnows) {
    // Kept for the restore below. The expectations between don't abort the test, so the restore is
    // reached even when one fails.
    const u8* const before = gItemDescriptors[INVENTORY_ITEM_COLA].textFields;
    // Counted from 0 the fields are Cola, Sweet, Flat, Can, Red and Old. The escaped backslash
    // with its n parts two fields just as a real line break does.
    gItemDescriptors[INVENTORY_ITEM_COLA].textFields =
        reinterpret_cast<const u8*>("Cola\\nSweet\nFlat\nCan\nRed\nOld\n");
    const auto text = [](s32 id, s32 field, s32 force) {
        const char* const from = reinterpret_cast<const char*>(itemGetText(id, field, force));
        // The text runs on past the field, so it is cut at either kind of separator.
        return std::string(from, std::strcspn(from, "\n\\"));
    };
    // While the item is unknown, field 1 is answered with field 4; force or identification gives
    // the field itself.
    EXPECT_EQ(text(INVENTORY_ITEM_COLA, 1, 0), "Red");
    EXPECT_EQ(text(INVENTORY_ITEM_COLA, 1, 1), "Sweet");
    itemSetIdentified(INVENTORY_ITEM_COLA, 1);
    EXPECT_EQ(text(INVENTORY_ITEM_COLA, 2, 0), "Flat");
    EXPECT_EQ(text(INVENTORY_ITEM_COLA, 5, 0), "Cola");
    itemResetIdentified();
    EXPECT_FALSE(itemIsIdentified(INVENTORY_ITEM_COLA));
    EXPECT_TRUE(itemIsIdentified(52)) << "without a text there is nothing to find out";
    gItemDescriptors[INVENTORY_ITEM_COLA].textFields = before;

    // Setting 0 doesn't make this id unknown.
    itemSetIdentified(400, 0);
    EXPECT_TRUE(itemIsIdentified(400));
    EXPECT_EQ(text(1280, 0, 0), "Rat");
    EXPECT_EQ(text(1280 + 63, 0, 0), "");

    const u8* const plasma = gItemDescriptors[INVENTORY_ITEM_PLASMA_3].textFields;
    gItemDescriptors[INVENTORY_ITEM_PLASMA_3].textFields = reinterpret_cast<const u8*>("Plasma 3\n");
    // The sum is 791, an id that leads to the text of another item.
    EXPECT_EQ(text(768 + 16 * 1 + 4 * 1 + 3, 0, 0), "Plasma 3");
    gItemDescriptors[INVENTORY_ITEM_PLASMA_3].textFields = plasma;
}

} // namespace
