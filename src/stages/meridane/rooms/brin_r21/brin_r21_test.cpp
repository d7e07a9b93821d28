/*
 * Runs the room's task in the rules fixture and checks how it answers to buttons, doors and key
 * items. The outcome of the buttons is read from the first save slot, whose location the task
 * overwrites.
 */
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

class BareRoom : public RoomRulesTest {
protected:
    // The location is a global that the button test leaves pointing at the plaza, so it is set
    // anew for each test.
    BareRoom() : RoomRulesTest(brinR21RoomTask) { gMcSaveData[0].state.location = HERE; }

    static constexpr GameLocationKey HERE = {
        .view = 1, .roomState = 1, .area = area::BrinR21, .stage = STAGE_MERIDANE, .warp = 3};
};

} // namespace

TEST_F(BareRoom, TwoButtonsLeadToThePlaza) {
    constexpr u16 HELD = 0x0200;
    const GameLocationKey& next = gMcSaveData[0].state.location;
    press(PAD_CROSS);
    press(HELD);
    EXPECT_EQ(next.area, HERE.area) << "one alone";
    press(HELD | PAD_CROSS);
    EXPECT_EQ(next.area, area::MeridanePlaza);
    EXPECT_EQ(next.stage, HERE.stage);
    EXPECT_EQ(next.view, 2);
    EXPECT_EQ(next.warp, 1);
}

TEST_F(BareRoom, ItsDoorsAreOpenAndNoKeyItemFits) {
    EXPECT_EQ(tryDoor(area::BrinShootingGallery), (Passage{ROOM_VARIANT_TRANSITION_DIRECT}));
    EXPECT_EQ(tell(ROOM_MESSAGE_USE_KEY_ITEM, 260), ROOM_KEY_ITEM_USE_REFUSED);
}
