/*
 * These tests drive the two walkways' room tasks through the rules fixture, with no walking or
 * drawing: they try a door or an action, then look at the answer, the flags, the sounds and where
 * she ends up. Repeating a try in the same test is what shows that a scene or an unlocking happens
 * once, so the order of the steps matters.
 */
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

constexpr Passage OPEN = {}, HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class NorthWalkway : public RoomRulesTest {
protected:
    // Collected items outlive a test, so they are cleared before and after; a card left over would
    // open the door at the first try.
    NorthWalkway() : RoomRulesTest(shelterB2NorthMaintenanceWalkwayRoomTask) {
        inventoryClearCollectedBits();
    }
    ~NorthWalkway() override { inventoryClearCollectedBits(); }
};

TEST_F(NorthWalkway, TheOperatingRoomNeedsItsKey) {
    EXPECT_EQ(tryDoor(area::ShelterB2OperatingRoom, 2), HANDLED);
    EXPECT_EQ(read(), "Caption 1");
    // Area 0 means that she has not left.
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED), 0);

    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_HASKELS_CARD);
    EXPECT_EQ(tryDoor(area::ShelterB2OperatingRoom, 2), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::ShelterB2OperatingRoom);
    EXPECT_EQ(heard, (std::vector<s32>{0x541E0003, 0x541E0001}));
    EXPECT_EQ(tryDoor(area::ShelterB2OperatingRoom, 2), OPEN);
}

TEST_F(NorthWalkway, ItsSceneChangesTheBasementOnce) {
    const auto step = [] {
        // Set back to 0 each time, the objective shows whether this very action started the scene.
        objectiveSet(0);
        act(1);
        return objectiveNow();
    };
    gGameSession->location = {
        .area = area::ShelterB2NorthMaintenanceWalkway, .stage = STAGE_SHELTER, .variant = 2};
    EXPECT_EQ(step(), 0) << "in another variant";
    gGameSession->location.variant = 1;
    EXPECT_EQ(step(), OBJECTIVE_B2_WALKWAY_SCENE_SEEN);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN), 1);
    EXPECT_EQ(step(), 0);
}

class SouthWalkway : public RoomRulesTest {
protected:
    SouthWalkway() : RoomRulesTest(shelterB2SouthMaintenanceWalkwayRoomTask) {}
};

// Neither door is given a key or a flag first, so the first try must already lead through.
TEST_F(SouthWalkway, BothDoorsPlayAScene) {
    for (const area::Area area : {area::ShelterB2ElevatorHall, area::ShelterB2OperatingRoom}) {
        EXPECT_EQ(tryDoor(area), HANDLED);
        EXPECT_EQ(leave().area, area);
        EXPECT_EQ(tryDoor(area), OPEN);
    }
}

} // namespace
