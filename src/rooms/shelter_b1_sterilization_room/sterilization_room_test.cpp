// The sterilization room's rules: which of its inner doors open, and what is read there.
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

// Sends actions and commands to the sterilization room's task and compares the caption that is
// read, and the view saved afterwards, with what the story flags call for. A test puts the flags
// into the phase it wants, lets the room run for a few frames, reads the text and closes it. Only
// then does it look at the view, because a door that has something to say opens after its text.
constexpr s32 COMMAND_SCREEN = 4, COMMAND_NOTICE = 19;

class SterilizationRules : public RoomRulesTest {
protected:
    SterilizationRules() : RoomRulesTest(shelterB1SterilizationRoomTask) {}

    static void set(s32 flag, s32 value = 1) { gameFlagSetNibble(flag, value); }
    /// What is read there. `view` becomes where the door leads, 0 when she stays.
    std::string use(u8 action, u8& view) {
        // Both the live and the saved view are cleared, so that the view of the case before can't
        // pass for a door that has just opened.
        gMcSaveData[0].state.location.view = gGameSession->location.view = 0;
        act(action);
        step(3);
        const std::string said = capIsBusy() ? read() : "";
        leave();
        view = gMcSaveData[0].state.location.view;
        return said;
    }
};

TEST_F(SterilizationRules, OuterDoorsAreOpen) {
    EXPECT_EQ(tryDoor(area::ShelterB1MainCorridor), Passage{});
    EXPECT_EQ(tryDoor(area::ShelterB1PodAccessTunnel, 2), Passage{});
}

TEST_F(SterilizationRules, InnerDoorsOpenOneWay) {
    // The order counts: the flags are set by comparing with it, so that IN_TRAP also has the
    // notice read, and ESCAPED has all three flags.
    enum When { AT_FIRST, NOTICE_IS_READ, IN_TRAP, ESCAPED };
    // The rows build on each other. Action 9 first says Caption 2 and leads to view 6, and the
    // same row again is silent. Action 8 is silent after the escape because its text was read two
    // phases earlier.
    const struct {
        When when;
        u8 action;
        const char* said;
        u8 view;
    } cases[] = {
        {AT_FIRST, 3, "Caption 9", 0}, {AT_FIRST, 6, "Caption 9", 0},
        {AT_FIRST, 7, "Caption 9", 0}, {AT_FIRST, 10, "Caption 9", 0},
        {AT_FIRST, 9, "Caption 1", 0}, {NOTICE_IS_READ, 9, "Caption 2", 6},
        {NOTICE_IS_READ, 9, "", 6},    {NOTICE_IS_READ, 5, "Caption 5", 8},
        {NOTICE_IS_READ, 5, "", 8},    {NOTICE_IS_READ, 4, "Caption 3", 5},
        {NOTICE_IS_READ, 4, "", 5},    {NOTICE_IS_READ, 8, "Caption 3", 3},
        {NOTICE_IS_READ, 8, "", 3},    {IN_TRAP, 3, "Caption 10", 0},
        {IN_TRAP, 5, "Caption 10", 0}, {IN_TRAP, 8, "Caption 10", 0},
        {IN_TRAP, 9, "", 0},           {ESCAPED, 8, "", 3},
        {ESCAPED, 4, "Caption 4", 5},  {ESCAPED, 4, "", 5},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE("action " + std::to_string(c.action) + " in phase " + std::to_string(c.when));
        set(GAME_FLAG_STERILIZATION_COMMAND_19_SEEN, c.when >= NOTICE_IS_READ);
        set(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED, c.when >= IN_TRAP);
        set(GAME_FLAG_STERILIZATION_TRAP_ESCAPED, c.when == ESCAPED);
        u8 view = 0;
        EXPECT_EQ(use(c.action, view), c.said);
        EXPECT_EQ(view, c.view);
    }
}

/// A text and the way through the door don't begin together.
TEST_F(SterilizationRules, ATextIsReadBeforeTheDoorOpens) {
    act(5);
    // Sixty frames with the text left open show that the door waits for her, not for a time.
    step(60);
    EXPECT_TRUE(capIsBusy());
    EXPECT_NE(gMcSaveData[0].state.location.view, 8);
    EXPECT_EQ(read(), "Caption 5");
    leave();
    EXPECT_EQ(gMcSaveData[0].state.location.view, 8);
}

TEST_F(SterilizationRules, TheHatchIsForWhoeverIsSprayed) {
    u8 view = 0;
    EXPECT_EQ(use(2, view), "Caption 22");
    set(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED);
    set(GAME_FLAG_STERILIZATION_TRAP_ESCAPED);
    EXPECT_EQ(use(2, view), "Caption 23");
}

TEST_F(SterilizationRules, NoticeAndScreenTellOfTheEscape) {
    // False has to come first: the screen's flag is expected to be still 0 in that pass, and to
    // become 1 only when the screen is read after the escape.
    for (const bool hasEscaped : {false, true}) {
        set(GAME_FLAG_STERILIZATION_TRAP_ESCAPED, hasEscaped);
        tell(ROOM_MESSAGE_COMMAND, COMMAND_NOTICE);
        step(3);
        EXPECT_EQ(read(), hasEscaped ? "Caption 8" : "Caption 7");
        leave();
        tell(ROOM_MESSAGE_COMMAND, COMMAND_SCREEN);
        step(3);
        EXPECT_EQ(read(), hasEscaped ? "Caption 9" : "Caption 6");
        leave();
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STERILIZATION_COMMAND_4_SEEN), hasEscaped);
    }
    // This is the flag that lets action 9 through in the test of the inner doors.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STERILIZATION_COMMAND_19_SEEN), 1);
}

} // namespace
