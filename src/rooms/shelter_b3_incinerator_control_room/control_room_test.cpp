/*
 * Sends messages to the control room's task and reads back the passage, the caption or the saved
 * location, to pin down its rules for the door and the telephone. Session and save are emptied
 * after each test, so a warp or view set in one can't reach the next.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

class IncineratorControlRoom : public RoomRulesTest {
protected:
    IncineratorControlRoom() : RoomRulesTest(shelterB3IncineratorControlRoomTask) {}
    ~IncineratorControlRoom() override {
        *gGameSession = {};
        gMcSaveData[0] = {};
    }
};

TEST_F(IncineratorControlRoom, TheLiftsHallIsBarredFromTheOtherSide) {
    EXPECT_EQ(tryDoor(area::ShelterB4LowerSewer), Passage{});
    EXPECT_EQ(tryDoor(area::ShelterB3ElevatorHall), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 3");
    // Only this flag changes between the two tries at the hall's door.
    gameFlagSetNibble(GAME_FLAG_B3_INCINERATOR_CONTROL_DOOR_UNLOCKED, 1);
    EXPECT_EQ(tryDoor(area::ShelterB3ElevatorHall), Passage{});
}

TEST_F(IncineratorControlRoom, SheLooksAtTheTelephoneThenCalls) {
    constexpr s32 TELEPHONE = 1;
    gMcSaveData[0].state.location.warp = 4;
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    EXPECT_EQ(read(), "Caption 6");
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 4);
    leave();
    // The same command again: the first use was only a look, so the call comes now.
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    step();
    EXPECT_EQ(gMcSaveData[0].state.location.view, 8);
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 1) << "a game saved here doesn't begin with her arrival";
}

} // namespace
