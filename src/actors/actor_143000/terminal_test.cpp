// The laboratory's terminal: its menu, its questions, and what follows when she knows all.
#include "actors/actors.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/panel_fixture.h"
#include "vantic/libgpu.h"

namespace {

constexpr s32 FLAG_PROGRESS = 208;
constexpr u8 VIEW_AFTERWARDS = 15;

/// The quiz's answers: each question has a wrong one first.
constexpr s32 WRONG = 0, RIGHT = 1;
enum MenuAnswer : s32 { LOG_OUT, QUIZ, READ_ON };

class LaboratoryTerminal : public PanelTest {
protected:
    static std::vector<CaptionCommand> texts() {
        std::vector<CaptionCommand> commands(35, {.texts = {{.text = "Text"}}});
        commands[1] = commands[2] = {.texts = {{.text = "[99:Log out]\n[10:Quiz]\n[5:Read]"}}};
        for (size_t question = 5; question != 16; question++) {
            commands[question] = {.texts = {{.text = "[12:Wrong]\n[11:Right]"}}};
        }
        commands[33] = {
            .texts = {{.text = "None", .key = 0}, {.text = "One", .key = 1}, {.text = "Two", .key = 2}}};
        return commands;
    }

    void begin() {
        fade = {};
        gGameSession->eventState = gGameSession->hideHud = 1; // the keypad's
        playerActorSetScriptedControl(0);
        playerActorSetDrawMode(0);
        taskSpawnFromTableOnDefaultList(gActor143000TerminalTasks, 1, 0, &fade);
        hold(0, 60);
    }
    bool answer(s32 number) {
        return holdUntil(0, [] { return capIsBusy() != 0; }) && readOn(number);
    }
    void takeQuiz(s32 wrongAnswers) {
        ASSERT_TRUE(answer(QUIZ));
        ASSERT_TRUE(answer(0)) << "what it is about";
        for (s32 question = 0; question != 3; question++) {
            ASSERT_TRUE(answer(question < wrongAnswers ? WRONG : RIGHT));
        }
        ASSERT_TRUE(answer(0)) << "its result";
    }
    static bool isHeldBack() { return gDisplayState.holdState < 0; }

    ScreenFade fade = {};
};

TEST_F(LaboratoryTerminal, LetsHerGoAgain) {
    read({texts(), texts()});
    begin();
    EXPECT_EQ(fade.phase, SCREEN_FADE_RETURNING);
    EXPECT_EQ(actor().equipmentTasks[1], nullptr) << "she needs her hands";
    EXPECT_TRUE(isHeldBack());
    ASSERT_TRUE(answer(READ_ON));
    ASSERT_TRUE(answer(0));
    ASSERT_TRUE(answer(LOG_OUT));
    ASSERT_TRUE(answer(0));
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_FALSE(isHeldBack());
    EXPECT_TRUE(actor().equipmentTasks[1]);
    EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW_AFTERWARDS);
    EXPECT_EQ(gameFlagGetNibble(FLAG_PROGRESS), 0);
}

TEST_F(LaboratoryTerminal, LogsOutByItselfWithoutTexts) {
    read({texts()}); // those of the room alone
    begin();
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_FALSE(capIsBusy());
}

TEST_F(LaboratoryTerminal, TellsAllToWhoKnowsAll) {
    read({texts(), texts(), texts(), texts()});
    begin();
    takeQuiz(1);
    EXPECT_EQ(gameFlagGetNibble(FLAG_PROGRESS), 0);
    takeQuiz(0);
    EXPECT_TRUE(holdUntil(0, [] { return evsIsScriptRunning(); }));
    EXPECT_EQ(gameFlagGetNibble(FLAG_PROGRESS), 2);
    EXPECT_EQ(gameFlagGetPackedByte(162), 39);
    EXPECT_TRUE(pressUntil(PAD_START, mayWalk));
    EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW_AFTERWARDS);
}

} // namespace
