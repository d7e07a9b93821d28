// The briefing as it is played. She is never free there, but may read: other papers first, then the map.
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/menus/item_preview.h"
#include "main/memory/place_in.h"
#include "stages/meridane/meridane_areas.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Runs once with the scenes skipped and once with them watched; both ways have to end in the same
// place and with the same things.
class OfficePlayed : public Reader, public testing::WithParamInterface<bool> {
protected:
    OfficePlayed() {
        startProgram();
        skips = GetParam();
    }
    static bool isReading() { return gGameSession->uiOpen; }
    // Goes by the saved location, which names the car park once the departure's script has left
    // the office.
    static bool hasLeft() { return gMcSaveData[0].state.location.area == area::BrinParking; }

    /// One of her papers, and back to the two men.
    void read(s32 paper) {
        ASSERT_TRUE(goOnUntil(isReading)) << "the menu comes again";
        hold(0, 20);
        // Moves down until the preview shows the paper, so its place in the list need not be
        // known.
        ASSERT_TRUE(pressUntil(PAD_DOWN, [paper] { return itemMenuGetPrimaryPreviewItem() == paper; }));
        press(PAD_CROSS);
        hold(0, 40);
        EXPECT_TRUE(isReading());
        ASSERT_TRUE(pressUntil(gPadCancelButtonMask, [] { return !isReading(); }));
    }
};

} // namespace

TEST_P(OfficePlayed, SheLeavesOnceSheHasSeenTheMap) {
    newGame();
    enter(placeIn(STAGE_MERIDANE, area::BrinR18));
    gPlayerStatus.hp = 5;
    // The map has to come last: after each of the other two papers she must still be in the office
    // and get the menu again, which read waits for.
    for (const s32 paper : {INVENTORY_COLLECTION_ID_QUOR_PHOTO, INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT,
                            INVENTORY_COLLECTION_ID_SALTREACH_MAP}) {
        EXPECT_FALSE(hasLeft());
        read(paper);
    }
    ASSERT_TRUE(goOnUntil(hasLeft));
    const GameLocationKey& to = gMcSaveData[0].state.location;
    // Warp and room state are those that _reloadParkingWithStarterLoadout passes. The car park's
    // long talk depends on warp 3.
    EXPECT_EQ(to.warp, 3);
    EXPECT_EQ(to.roomState, 3);
    EXPECT_EQ(gPlayerStatus.resourceVariant, INVENTORY_STARTER_CHARACTER_VARIANT) << "the agency's suit";
    EXPECT_EQ(inventoryGetItemQuantity(&gMcSaveData[0].state.carriedItems, INVENTORY_ITEM_M93R), 1);
}
INSTANTIATE_TEST_SUITE_P(All, OfficePlayed, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});
