// The walkways as they are played: a door's scene, and the lamp that tells of it.
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

namespace {

class WalkwaysPlayed : public PlayerTest {
protected:
    // The first walk lines her up with the door and the second goes straight at it. The ten idle
    // frames after the press give the room time to answer before the test looks.
    void pushDoor() {
        EXPECT_TRUE(goTo(2050, -3900));
        EXPECT_TRUE(goTo(2050, -4500));
        EXPECT_TRUE(turnTo(FACING_SOUTH));
        press(PAD_CROSS);
        hold(0, 10);
    }
};

TEST_F(WalkwaysPlayed, TheKeyOpensTheOperatingRoom) {
    startProgramWithBothDiscs();
    // Variant 2 keeps the ceiling scene out of the way, since that one needs variant 1.
    newGame(placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway,
                    {.view = 5, .warp = 2, .variant = 2})); // by the door in the arm
    EXPECT_TRUE(goTo(2050, 4000));
    EXPECT_EQ(gGameSession->location.area, area::ShelterB2NorthMaintenanceWalkway);

    pushDoor();
    EXPECT_TRUE(capIsBusy()) << "it's locked";
    // The locked caption has to be closed before she can walk up to the door again.
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_FALSE(gameFlagGetNibble(GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED));

    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_HASKELS_CARD);
    pushDoor();
    // The flag is set while the caption is still up, before she has left the room.
    EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return !capIsBusy(); }));
    EXPECT_TRUE(holdUntil(0, [] { return isAt(area::ShelterB2OperatingRoom); }));
}

TEST_F(WalkwaysPlayed, TheSceneLeavesHerInSight) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway, {.view = 5, .warp = 2}));
    EXPECT_TRUE(goTo(0, 4000));
    // Its result is left unchecked, because the scene takes hold of her on the way.
    goTo(2050, 3000);
    EXPECT_TRUE(gGameSession->eventState) << "something hangs from the ceiling";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(goTo(2050, 0));
    EXPECT_EQ(gGameSession->location.view, 3) << "the views follow her again";
}

} // namespace
