/*
 * Puts the patio's room task through door tries and scene requests and checks what it answers. The
 * tests set the story in nibbles of the game flags, ask through the inherited tryDoor or act, and
 * then compare the passage, the caption, the running script and the nibbles that the task has
 * changed. Those nibbles carry state from one request to the next, so the order of the calls
 * within a test is part of what it checks.
 */
#include "gameplay/scripts/evs_interpreter.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

constexpr Passage OPEN = {ROOM_VARIANT_TRANSITION_DIRECT}, SHUT = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class Patio : public RoomRulesTest {
protected:
    Patio() : RoomRulesTest(meridanePatioRoomTask) {}
    ~Patio() override {
        // Both are globals and outlast the fixture. The 0xC1 that the opening scene leaves in
        // flowFlags could otherwise reach the next test.
        gMcSaveData[0].state.sceneEvent = 0;
        gGameSession->flowFlags = 0;
    }
    /// It isn't shown.
    bool begins(u8 scene) {
        act(scene);
        // Has to be asked before endScene kills the script.
        const bool hasBegun = evsIsScriptRunning();
        endScene();
        return hasBegun;
    }
    // Kills the first script interpreter in the default list and leaves the loop at once, so the
    // link of a killed task is never followed. With no script running it only clears eventState.
    static void endScene() {
        for (Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            if (task->callback == evsInterpreterTask) {
                taskKill(task);
                break;
            }
        }
        gGameSession->eventState = 0;
    }
};

TEST_F(Patio, ItsDoorsFollowTheStory) {
    struct Case {
        s32 story, cafeteria, fountain;
        u16 area;
        Passage passage;
        std::string caption;
        s32 cafeteriaAfter;
    };
    // The cafeteria's door refuses at 0 and 1 and is at 1 afterwards, handles the try itself at 2,
    // and lets her through at 3. The fountain is refused at story 4 and open at 5, with the same
    // nibble of 2 in both rows.
    for (const Case& door : {
             Case{0, 0, 0, area::MeridaneSquare, OPEN, "", 0},
             Case{0, 0, 0, area::MeridaneCafeteria, SHUT, "Caption 3", 1},
             Case{2, 1, 0, area::MeridaneCafeteria, SHUT, "Caption 3", 1},
             Case{1, 2, 0, area::MeridaneCafeteria, HANDLED, "Caption 3", 2},
             Case{1, 3, 0, area::MeridaneCafeteria, OPEN, "", 3},
             Case{3, 3, 0, area::MeridaneCafeteria, {ROOM_VARIANT_TRANSITION_DIRECT, 4}, "", 3},
             Case{4, 3, 2, area::MeridaneFountain, {ROOM_VARIANT_TRANSITION_REFUSED, 2}, "Caption 4", 3},
             Case{5, 3, 0, area::MeridaneFountain, OPEN, "", 3},
             Case{5, 3, 2, area::MeridaneFountain, {ROOM_VARIANT_TRANSITION_DIRECT, 2}, "", 3},
         }) {
        SCOPED_TRACE("to area " + std::to_string(door.area) + ", story " + std::to_string(door.story) +
                     ", cafeteria " + std::to_string(door.cafeteria));
        // All three are written for each row, so that none inherits what the row before has left,
        // such as the 1 after the second one.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, door.story);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, door.cafeteria);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, door.fountain);
        EXPECT_EQ(tryDoor(door.area), door.passage);
        EXPECT_EQ(read(), door.caption);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE), door.cafeteriaAfter);
    }
}

TEST_F(Patio, TheKeyOpensTheCafeteriaWhenSheUsesIt) {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 2);
    // No comes first because it leaves the door at 2 for the second pass. Yes moves it to 3, and
    // the question would not come again.
    for (const bool isYes : {false, true}) {
        load({{}, {}, {}, {.texts = {{.text = isYes ? "Use it?\n[2:Yes]" : "Use it?\n[3:No]"}}}});
        EXPECT_EQ(tryDoor(area::MeridaneCafeteria, 3), HANDLED);
        std::vector<s32> heard;
        const GameLocationKey behind = leave(&heard);
        EXPECT_EQ(behind.area, isYes ? area::MeridaneCafeteria : 0);
        EXPECT_EQ(behind.warp, isYes ? 3 : 0);
        // The bool counts as 0 or 1 here: the sound must come exactly once after Yes, and not at
        // all after No.
        EXPECT_EQ(std::ranges::count(heard, 0x51030004), isYes);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE), isYes ? 3 : 2);
    }
}

TEST_F(Patio, SheLooksIntoTheCafeteriaOnceMore) {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 2);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 3);
    // Even with the door at 3, story 2 holds the first try back for a scene, while stories 1 and 3
    // let her pass.
    EXPECT_EQ(tryDoor(area::MeridaneCafeteria), HANDLED);
    EXPECT_TRUE(evsIsScriptRunning());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_SCENE_SEEN), 1);
    endScene();
    EXPECT_EQ(tryDoor(area::MeridaneCafeteria), HANDLED);
    EXPECT_EQ(read(), "Caption 8");
}

// The message handlers are lambdas without captures, so that they can stand in a table as plain
// functions. What they answer must therefore come from globals.
s32 _gIsPresent;
Task* _gStranger;

TEST_F(Patio, ItsScenesComeInTheirOrder) {
    constexpr u8 OPENING = 0, FOLLOW_UP = 1, AMBUSH = 2;
    static constexpr TaskMessageEntry STRANGER[] = {
        {ACTOR_MESSAGE_IS_PRESENT, [](Task*, s32, TaskMessageWord, TaskMessageWord) { return _gIsPresent; }},
        {TASK_MESSAGE_TABLE_END, nullptr}};
    static constexpr TaskMessageEntry SCENE[] = {{SCENE_MESSAGE_FIND_PLACED_ACTOR,
                                                  [](Task*, s32, TaskMessageWord, TaskMessageWord reply) {
                                                      *reinterpret_cast<Task**>(reply) = _gStranger;
                                                      return 1;
                                                  }},
                                                 {TASK_MESSAGE_TABLE_END, nullptr}};
    answerIn(GAME_TASK_SLOT_SCENE, SCENE);
    _gStranger = answerIn(GAME_TASK_SLOT_COMPANION, STRANGER);
    _gIsPresent = 1;

    // Nothing has been seen yet, and the follow-up waits for the 3 that the opening leaves. Even
    // then it waits until the stranger stops answering that he is present.
    EXPECT_FALSE(begins(FOLLOW_UP));
    EXPECT_TRUE(begins(OPENING));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS), 3);
    EXPECT_EQ(gGameSession->flowFlags, 0xC1);
    EXPECT_FALSE(begins(OPENING));
    EXPECT_FALSE(begins(FOLLOW_UP)) << "the stranger lives";
    _gIsPresent = 0;
    EXPECT_TRUE(begins(FOLLOW_UP));
    EXPECT_FALSE(begins(FOLLOW_UP));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS), 4);

    EXPECT_FALSE(begins(AMBUSH));
    // The ambush depends on the route's progress: it stays away at 0 and begins once at 2.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 2);
    EXPECT_TRUE(begins(AMBUSH));
    EXPECT_FALSE(begins(AMBUSH));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN), 1);
}

/// Who leaves while he still waits doesn't hear him any more.
TEST_F(Patio, LeavingEndsTheFirstScene) {
    // The opening leaves 3 and the follow-up leaves 4, so going out ends in the same state as
    // having seen both.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 3);
    EXPECT_EQ(tryDoor(area::MeridaneSquare), OPEN);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS), 4);
}

} // namespace
