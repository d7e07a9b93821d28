// Questions and captions of rooms, as the player answers and reads them.
#include "rooms/kit/question.h"

#include "gameplay/combat/combat.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/stages.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_rules_fixture.h"

namespace {

// The caption asked about is the last entry of the lists that the tests load, so they hold CAPTION
// + 1 entries and those before it stay empty.
constexpr s32 CAPTION = 3, FLAG = 61;
constexpr u16 KEY = 290;
constexpr s32 THING = 17;

// The order of rows matters: the first whose conditions hold is said. With FLAG at 4 both flag
// rows for command 5 would do, and caption 9 wins because it stands first. The row without a
// caption says the one numbered like its command. Command 6 has no row without a condition, so it
// can come to nothing.
constexpr RoomCaption _gCaptions[] = {
    {.command = 5, .caption = 9, .flag = FLAG, .flagFrom = 4},
    {.command = 5, .caption = 8, .flag = FLAG},
    {.command = 5},
    {.command = 6, .caption = 10, .way = CAPTION_HOLDS_ACTORS, .item = KEY},
    {.command = 6,
     .caption = 11,
     .way = CAPTION_STOPS_NOBODY,
     .thing = THING,
     .thingState = AREA_OBJECT_TAKEN},
};
constexpr TaskMessageEntry _gMessages[] = {{ROOM_MESSAGE_COMMAND, onMessage<sayCaption<_gCaptions>>},
                                           {TASK_MESSAGE_TABLE_END, nullptr}};
constexpr RoomLogic _gRoom = {.messages = _gMessages};

const RoomQuestion* _gQuestion;
// How often the running question got a yes, and how often its `refused` was called. ask() sets
// both back.
s32 _gYes, _gNo;

/// Is satisfied with the third yes.
void _askTask(Task* task) {
    // False while the question is open and after a no alike. With a no, roomAsk() itself ends the
    // task, so nothing is left to do here.
    if (!roomAsk(task, *_gQuestion)) {
        return;
    }
    // The first and second yes ask anew, and the third ends the task. A question answered with yes
    // throughout therefore counts to 3.
    if (++_gYes < 3) {
        roomAskAgain(task);
    } else {
        // A yes leaves her held, so she has to be let go before the task is gone. Without this the
        // last check in ask() would find the actors still paused.
        roomReleaseHeroine();
        taskKill(task);
    }
}
TaskDesc _gAskTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _askTask);

class RoomQuestions : public RoomRulesTest {
protected:
    RoomQuestions() : RoomRulesTest([](Task* task) { roomRun(task, _gRoom); }) {
        // The session and the save each keep a location, and both have to name the same stage.
        gGameSession->location.stage = gMcSaveData[0].state.location.stage = STAGE_SHELTER;
    }

    /// Gives how often she says yes when she presses this before each answer.
    s32 ask(const RoomQuestion& question, std::string_view text, u16 buttons, CapCommandHead head = {}) {
        // Without a text the entry at CAPTION exists but is empty, which is the case that counts
        // as refused.
        std::vector<CaptionCommand> captions(CAPTION + 1);
        if (!text.empty()) {
            captions[CAPTION] = {.head = head, .texts = {{.text = text}}};
        }
        load(captions);
        // The task reads the question through this pointer in each frame, so it has to outlive the
        // asking.
        _gQuestion = &question;
        _gYes = _gNo = 0;
        taskSpawnFromTable(&_gAskTaskDesc, 0, 0, 0);
        step(2);
        // Three rounds are enough for the third yes and one for a no. The limit of 5 keeps a
        // question that never closes from hanging the test.
        for (s32 answers = 0; capIsBusy() && answers != 5; answers++) {
            EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
            read();
            // With 0 the choice stays on the first answer. The cross then confirms whatever is
            // chosen.
            press(buttons);
            press(PAD_CROSS);
            step(3);
        }
        // Holds for either end: after the third yes the task lets her go, after a no roomAsk()
        // does.
        EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
        return _gYes;
    }
};

TEST_F(RoomQuestions, CountTheirAnswersAsTheyAreTold) {
    // Captures nothing, as `refused` is a plain function pointer. That is why the count is a
    // global.
    constexpr auto NO = [] { _gNo++; };
    constexpr RoomQuestion BY_KEY = {.caption = CAPTION, .yes = 11, .refused = NO},
                           BY_NO = {.caption = CAPTION, .no = 12, .refused = NO},
                           BY_KEYS = {.caption = CAPTION, .yes = {21, 11}, .refused = NO},
                           BY_PLACE = {.caption = CAPTION, .no = 1, .isByPlace = true, .refused = NO},
                           IN_A_ROW = {.caption = CAPTION, .no = 12, .isSideBySide = true, .refused = NO};
    constexpr CapCommandHead ROOMS_OWN = {.kind = CAP_COMMAND_ROOM};
    // Each row gives the yes count to expect: 3 if the chosen answer is a yes, 0 if it is a no. In
    // the rows by place both answers have the key 0, so only their position can tell them apart.
    // In the rows with the answers side by side, down leaves the choice on key 11, and right moves
    // it to 12.
    const struct {
        const char* what;
        const RoomQuestion& question;
        const char* text;
        u16 buttons;
        CapCommandHead head;
        s32 yes;
    } cases[] = {
        {"its key", BY_KEY, "[11:Yes][12:No]", 0, {}, 3},
        {"another key", BY_KEY, "[11:Yes][12:No]", PAD_DOWN, {}, 0},
        {"any key but that of no", BY_NO, "[14:Left][15:Right]", PAD_DOWN, {}, 3},
        {"the key of no", BY_NO, "[14:Left][12:No]", PAD_DOWN, {}, 0},
        {"the first of several", BY_KEYS, "[21:On][11:Off]", 0, {}, 3},
        {"the second", BY_KEYS, "[21:On][11:Off]", PAD_DOWN, {}, 3},
        {"none of them", BY_KEYS, "[21:On][12:No]", PAD_DOWN, {}, 0},
        {"the first place", BY_PLACE, "[0:Yes][0:No]", 0, {}, 3},
        {"the second place", BY_PLACE, "[0:Yes][0:No]", PAD_DOWN, {}, 0},
        {"down leads nowhere", IN_A_ROW, "[11:Yes][12:No]", PAD_DOWN, {}, 3},
        {"to the side", IN_A_ROW, "[11:Yes][12:No]", PAD_RIGHT, {}, 0},
        {"the room's own text", BY_KEY, "[11:Yes][12:No]", 0, ROOMS_OWN, 3},
        {"no text", BY_NO, "", 0, {}, 0},
    };
    for (const auto& [what, question, text, buttons, head, yes] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(ask(question, text, buttons, head), yes);
        // Refused exactly once or not at all: the comparison gives 1 for the rows without a yes
        // and 0 for the others.
        EXPECT_EQ(_gNo, yes == 0);
    }
}

TEST_F(RoomQuestions, MayAskWithOneTextOfTheirCaption) {
    // Static because the question is still open when the test body ends, and _gQuestion goes on
    // pointing to it.
    static constexpr RoomQuestion SECOND = {.caption = CAPTION, .text = 2, .no = 12};
    std::vector<CaptionCommand> captions(CAPTION + 1);
    // The second text is found by its key 2, not by its position in the list.
    captions[CAPTION].texts = {{.text = "First"}, {.text = "Second[12:No]", .key = 2}};
    load(captions);
    _gQuestion = &SECOND;
    taskSpawnFromTable(&_gAskTaskDesc, 0, 0, 0);
    step(2);
    EXPECT_TRUE(read().starts_with("Second")) << read();
}

TEST_F(RoomQuestions, WhatIsSaidDependsOnTheStory) {
    // Gives the text that is shown, with "!" after it if the actors were held meanwhile. The hold
    // is read before leave(), which closes the caption.
    const auto say = [this](s32 command) {
        tell(ROOM_MESSAGE_COMMAND, command);
        step(3);
        const bool areHeld = gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING;
        const std::string text = read();
        leave();
        return text + (areHeld ? "!" : "");
    };
    EXPECT_EQ(say(5), "Caption 5!");
    gameFlagSetNibble(FLAG, 1);
    EXPECT_EQ(say(5), "Caption 8!");
    // 4 is the lowest value that satisfies `flagFrom`. The 1 before it was enough only for the
    // second row.
    gameFlagSetNibble(FLAG, 4);
    EXPECT_EQ(say(5), "Caption 9!");

    EXPECT_EQ(say(6), "") << "no row holds";
    areaSetCurrentObjectState(THING, AREA_OBJECT_TAKEN);
    // No "!" here, as this row stops nobody.
    EXPECT_EQ(say(6), "Caption 11");
    inventorySetCollectedBit(KEY);
    // The thing is still taken, so both rows for command 6 hold now, and the earlier one is said.
    EXPECT_EQ(say(6), "Caption 10!");
    // The collected items and object states are global, so they are put back for the tests that
    // follow.
    inventoryClearCollectedBits();
    areaSetCurrentObjectState(THING, 0);
}

TEST_F(RoomQuestions, ACloseUpEndsInTheViewFromBefore) {
    // Any view other than that of the close-up would do: closeUpEnd() has to bring back this one,
    // not a fixed one.
    gMcSaveData[0].state.location.view = 6;
    closeUpBegin(13);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 13);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_HIDDEN);
    EXPECT_TRUE(gGameSession->eventState && gGameSession->hideHud);
    closeUpEnd();
    EXPECT_EQ(gMcSaveData[0].state.location.view, 6);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
    EXPECT_FALSE(gGameSession->eventState || gGameSession->hideHud);
}

} // namespace
