// What lies in the rooms of our own disc, found by the heroine on foot.
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

#include <utility>

namespace {

// Plays through the pad alone: the helpers press buttons until the inventory or the game's state
// shows the result, so a test doesn't depend on how many messages appear.
class FoundThings : public PlayerTest {
protected:
    static s32 count(s32 itemId) { return inventoryGetItemQuantity(inventoryCarriedRange(), itemId); }

    /// From where she stands; a yes to all questions until she has it.
    bool take(s32 itemId) {
        // Compares with the count before, as she may already carry some. The second wait runs only
        // after the item has arrived, and leaves her free for the next walk.
        const s32 before = count(itemId);
        return pressUntil(PAD_CROSS, [itemId, before] { return count(itemId) > before; }) &&
               pressUntil(PAD_CROSS, mayWalk);
    }
    // The pause with no button held keeps equal presses apart, such as the two crosses that move
    // an item.
    void pressAll(std::initializer_list<u16> buttons) {
        for (const u16 button : buttons) {
            press(button);
            hold(0, 30);
        }
    }
    void openBox() {
        EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->uiOpen != 0; }));
        // Gives the box time to take input, since `uiOpen` is set before the menu is used.
        hold(0, 60);
    }
    void closeBox() { EXPECT_TRUE(pressUntil(PAD_CIRCLE, mayWalk)); }
};

TEST_F(FoundThings, OnTheSquareSheTakesStoresAndFindsThem) {
    const InventoryItemRange& BOX = gInventoryContainerRanges[1];
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.variant = 2}));
    EXPECT_TRUE(goTo(1700, -3600));
    EXPECT_TRUE(goTo(5400, -3600));
    EXPECT_TRUE(goTo(6000, -3600, 0));
    EXPECT_TRUE(take(INVENTORY_ITEM_MP5A5));
    EXPECT_TRUE(goTo(1700, -3000));
    EXPECT_TRUE(goTo(-1100, 3800));
    EXPECT_TRUE(goTo(-1100, 4420, 0));
    EXPECT_TRUE(take(INVENTORY_ITEM_BELT_POUCH));
    EXPECT_TRUE(goTo(-1700, -900));
    EXPECT_TRUE(goTo(-2670, -900, 0));
    EXPECT_TRUE(take(INVENTORY_ITEM_9MM_PB));
    // This is all she carries of them, not just what this find added.
    EXPECT_EQ(count(INVENTORY_ITEM_9MM_PB), 500);
    // Finds don't all end in the same state: one object still reads as a supply, the other as
    // taken.
    EXPECT_EQ(areaGetCurrentObjectState(11), AREA_OBJECT_SUPPLY);
    EXPECT_EQ(areaGetCurrentObjectState(5), AREA_OBJECT_TAKEN);

    EXPECT_TRUE(goTo(-1700, 600));
    EXPECT_TRUE(goTo(-2670, 600, 0));
    // Both numbers are taken before the box opens, because the move changes them. The stored count
    // is compared as a difference, so the box needn't start empty.
    const s32 stored = inventoryCountOccupiedRows(&BOX);
    const s32 row =
        inventoryIndexOfRow(inventoryCarriedRange(), inventoryFindLastCarriedItemRow(INVENTORY_ITEM_MP5A5));
    openBox();
    pressAll({PAD_RIGHT});
    // Right goes to the carried side, and one press down per row then reaches the weapon: row 2
    // takes two presses.
    for (s32 i = 0; i != row; i++) {
        pressAll({PAD_DOWN});
    }
    pressAll({PAD_CROSS, PAD_CROSS}); // "Move"
    EXPECT_EQ(count(INVENTORY_ITEM_MP5A5), 0);
    closeBox();
    EXPECT_EQ(inventoryCountOccupiedRows(&BOX), stored + 1);
    // Opening and closing once more, with nothing moved, must leave the weapon in the box.
    openBox();
    closeBox();
    EXPECT_EQ(inventoryGetItemQuantity(&BOX, INVENTORY_ITEM_MP5A5), 1);
}

TEST_F(FoundThings, AtTheFountainTheyLieOnTheBenches) {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain));
    // For each thing she first walks along the line at -2000 and then steps in to -1500, so the
    // benches are approached from the front one by one.
    for (const auto& [x, itemId] : {std::pair<s32, s32>{5300, INVENTORY_ITEM_SKULL_CRYSTAL},
                                    {3800, INVENTORY_ITEM_RIFLE_CLIP_HOLDER},
                                    {2300, INVENTORY_ITEM_FLARE}}) {
        EXPECT_TRUE(goTo(x, -2000));
        EXPECT_TRUE(goTo(x, -1500, 0));
        EXPECT_TRUE(take(itemId)) << itemId;
    }
}

} // namespace
