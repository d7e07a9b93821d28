/*
 * Checks that the saloon's door is plain and that the tower's door makes its announcement once.
 */
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

class Kitchen : public RoomRulesTest {
protected:
    Kitchen() : RoomRulesTest(saltreachGRKitchenRoomTask) {
        standAt({.view = 2, .area = area::SaltreachGRKitchen, .stage = STAGE_SALTREACH});
    }
};

TEST_F(Kitchen, TheTowersDoorOpensFromWithin) {
    EXPECT_EQ(tryDoor(area::SaltreachSaloonGR), Passage{});
    EXPECT_EQ(tryDoor(area::SaltreachWaterTower), (Passage{ROOM_VARIANT_TRANSITION_HANDLED}));
    EXPECT_EQ(read(), "Caption 3");
    std::vector<s32> heard;
    // Leaving completes the handled passage, with the second of the door's two sounds heard last.
    // After that the same door answers as a plain one.
    EXPECT_EQ(leave(&heard).area, area::SaltreachWaterTower);
    EXPECT_EQ(heard.back(), 0x52130004);
    EXPECT_EQ(tryDoor(area::SaltreachWaterTower), Passage{});
}

} // namespace
