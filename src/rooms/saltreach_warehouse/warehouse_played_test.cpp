// The warehouse as it is played: she looks at the machine, comes back with a wrench, and walks on.
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/key_item_player_fixture.h"

namespace {

class WarehousePlayed : public KeyItemUser<PlayerTest> {
protected:
    void lookAtMachine() {
        EXPECT_TRUE(goTo(4600, 500));
        EXPECT_TRUE(turnTo(FACING_EAST));
        press(PAD_CROSS);
        // The press above opens what there is to say about the machine. It has to be pressed away
        // until she may walk again, as the rest of the test needs her free.
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    }
    /// With or without the scene.
    void repair(u16 button) {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachWarehouse, {.view = 2}));
        EXPECT_TRUE(goTo(3900, 750));
        lookAtMachine();
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_WAREHOUSE_MACHINE_SEEN), 1);
        // The wrench is put straight into the inventory's bits, so the test needs no walk to where
        // it lies. She still stands before the machine and faces it.
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_MONKEY_WRENCH);
        useKeyItem();
        // Checked before a button ends the scene: the flag is set at its start, so skipping can't
        // lose it.
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_WAREHOUSE_EVENT_SEEN), 1);
        // The button is the one difference between the two tests. Either way she must end in room
        // state 2 and view 4.
        EXPECT_TRUE(pressUntil(button, mayWalk, 80));
        EXPECT_EQ(gGameSession->location.roomState, 2);
        EXPECT_EQ(gGameSession->location.view, 4);
        EXPECT_NE(gPlayerStatus.weapon, 0) << "she has her weapon again";
        EXPECT_TRUE(goTo(5000, -900));
        EXPECT_TRUE(turnTo(FACING_EAST));
        press(PAD_CROSS);
        EXPECT_TRUE(holdUntil(0, [] { return isAt(area::SaltreachDilapidatedHouse); }));
    }
};

TEST_F(WarehousePlayed, AWrenchOpensTheWayToTheHouse) {
    repair(PAD_CROSS);
}
TEST_F(WarehousePlayed, AlsoForWhoSkipsTheScene) {
    repair(PAD_START);
}

} // namespace
