/*
 * Checks the fire escape in two ways. FireEscape runs the room's task alone: it sends doors,
 * commands and views to it and compares answers, flags and started sounds. FireEscapePlayed starts
 * the whole program in this room and works through her walking, shooting and button presses. Both
 * lean on global state such as game flags, save and session, so the order of the steps within a
 * test matters.
 */
#include "gameplay/collision/collision.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_rooms.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

// The numbers are written out again here, as the room keeps its own inside its functions. The two
// have to agree.
constexpr s32 COMMAND_GATE = 1, COMMAND_BOMB = 3;
constexpr s32 NIGHT = 0x510F0005;

class FireEscape : public RoomRulesTest {
protected:
    FireEscape() : RoomRulesTest(meridaneFireEscapeRoomTask) {}
    // The save's event and the session's place are global and would otherwise reach into the next
    // test.
    ~FireEscape() override {
        gMcSaveData[0].state.sceneEvent = 0;
        gGameSession->location = {};
    }
};

TEST_F(FireEscape, LeadsToTheBridgeAsItStands) {
    constexpr u16 BRIDGE = 14, LANDING_PAD = 16;
    // 2 stands for a bridge not yet raised, which gives state 1; 3 below gives state 2. The
    // landing pad is tried while the bridge is still at 3, to show that the bridge's rule does not
    // touch other doors.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2);
    EXPECT_EQ(tryDoor(BRIDGE), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 1}));
    gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 3);
    EXPECT_EQ(tryDoor(BRIDGE), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 2}));
    EXPECT_EQ(tryDoor(LANDING_PAD), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 1}));
}

TEST_F(FireEscape, TellsOfTheBombOnce) {
    // A counter other than 0 makes the reset visible. The first message moves the index from 5 to
    // 6 and clears the counter; the second finds 6 and has to leave the new 2 alone.
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 2);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 5);
    tell(ROOM_MESSAGE_COMMAND, COMMAND_BOMB);
    EXPECT_EQ(read(), "Caption 3");
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 6);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER), 0);
    // The room starts a caption only if none is running, so the first has to be ended and given
    // some frames before the next message.
    capAbortPlayback();
    step(20);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 2);
    tell(ROOM_MESSAGE_COMMAND, COMMAND_BOMB);
    EXPECT_EQ(read(), "Caption 3");
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER), 2);
    capAbortPlayback();
    step(20);
    tell(ROOM_MESSAGE_COMMAND, COMMAND_GATE);
    EXPECT_EQ(read(), "Caption 1") << "nobody bars the way";
}

/// The night is started, mixed and stopped by the views that she comes through.
TEST_F(FireEscape, IsTheLouderTheFurtherOut) {
    // Goes to a view, runs one step and counts how often the night was started in it. A sound that
    // merely changes its loudness counts as 0.
    const auto look = [this](u8 view) {
        gGameSession->location.view = view;
        step();
        return std::ranges::count(soundsStarted, NIGHT);
    };
    // 5 is the quiet state. The views then ask for 0, 15, 30, 100, 0 and 30 percent: the night
    // starts at 15, goes on through 30 and 100, stops at 0 and has to start again for the last 30.
    gMcSaveData[0].state.sceneEvent = 5;
    EXPECT_EQ(look(6), 0);
    EXPECT_EQ(look(5), 1);
    EXPECT_EQ(look(3), 0) << "it goes on, only louder";
    EXPECT_EQ(gMcSaveData[0].state.sceneEvent, 5);
    look(8);
    EXPECT_EQ(gMcSaveData[0].state.sceneEvent, 7) << "the music begins";
    EXPECT_EQ(look(6), 0);
    EXPECT_EQ(look(2), 1) << "it had stopped";
}

// --- On our own disc

class FireEscapePlayed : public PlayerTest {
protected:
    FireEscapePlayed() {
        startProgram();
        // View 6 is where the telephone test expects her to be before a call and after it.
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneFireEscape, {.view = 6}));
    }
};

TEST_F(FireEscapePlayed, TheTelephoneAnswersAtTheSecondTry) {
    // An ASSERT_TRUE returns from the function it stands in, here the lambda, which therefore must
    // return nothing. The test itself goes on to its next line after such a failure.
    const auto call = [this] {
        ASSERT_TRUE(goTo(-3103, 1900) && turnTo(0));
        press(PAD_CROSS);
        ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
    };
    call();
    // The first try just marks the telephone as inspected and keeps view 6. The second, with the
    // flag set, changes to the call's view 9, and ending it brings view 6 back.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_FIRE_ESCAPE_TELEPHONE_INSPECTED), 1);
    EXPECT_EQ(gGameSession->location.view, 6);
    ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    call();
    EXPECT_EQ(gGameSession->location.view, 9);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 80)) << "she saves";
    EXPECT_TRUE(holdUntil(0, [] { return gGameSession->location.view == 6; }));
}

TEST_F(FireEscapePlayed, AStrangerBarsTheWay) {
    constexpr s32 PLACE = 5, GATE = 1;
    // Reads the trigger itself, so the test sees what roomSetPlaceOn has done and not merely what
    // the room meant to do. Index 5 is the room's own PLACE.
    const auto isPlaceOn = [] {
        return gMeridaneFireEscapeCollisionRoomResources[0].actionTriggers[PLACE].flags &
               WORLD_COLLISION_TRIGGER_ENABLED;
    };
    ASSERT_TRUE(goTo(0, 1350) && goTo(1900, 1350));
    // The same path is tried before and after the fight: it has to fail while the stranger lives
    // and succeed once it is gone.
    EXPECT_FALSE(goTo(3900, 1350));
    EXPECT_TRUE(isPlaceOn());
    crossing[0] = 1400;
    crossing[1] = 1350;
    EXPECT_TRUE(shootAll());
    // The place is switched by the room's update, after the stranger has stopped answering that it
    // is present, so frames have to pass first.
    hold(0, 300);
    EXPECT_FALSE(isPlaceOn());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
    EXPECT_TRUE(goTo(3800, 1350));
    // Sent straight to the room's task. This checks that a caption comes, not which one; the
    // number is checked in TellsOfTheBombOnce.
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_COMMAND, GATE, 0);
    EXPECT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
}

} // namespace
