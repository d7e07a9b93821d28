// The laboratory's terminal: its menu, its questions, and what follows when she knows all.
#include "actors/shelter_scenes.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/panels/panel_fixture.h"
#include "vantic/libgpu.h"

namespace {

// Both ways out of the terminal, logging out and the skipped completion scene, must leave this
// number in the saved location.
constexpr u8 VIEW_AFTERWARDS = 15;

/// The quiz's answers: each question has a wrong one first.
constexpr s32 WRONG = 0, RIGHT = 1;
// The values are positions in the menu of texts(), counted from 0, so the order here must follow
// the lines "Log out", "Quiz" and "Read" there.
enum MenuAnswer : s32 { LOG_OUT, QUIZ, READ_ON };

class LaboratoryTerminal : public PanelTest {
protected:
    // Every command starts as one plain text, so that whichever the terminal asks for, something
    // can be read on. The menus, the questions and the keyed text then replace theirs.
    static std::vector<CaptionCommand> texts() {
        std::vector<CaptionCommand> commands(35, {.texts = {{.text = "Text"}}});
        commands[1] = commands[2] = {.texts = {{.text = "[99:Log out]\n[10:Quiz]\n[5:Read]"}}};
        // Commands 5 to 15 become questions. Their first line is the wrong answer, which is what
        // makes WRONG 0 and RIGHT 1.
        for (size_t question = 5; question != 16; question++) {
            commands[question] = {.texts = {{.text = "[12:Wrong]\n[11:Right]"}}};
        }
        // Three texts under one command, told apart by their keys 0, 1 and 2.
        commands[33] = {
            .texts = {{.text = "None", .key = 0}, {.text = "One", .key = 1}, {.text = "Two", .key = 2}}};
        return commands;
    }

    // Can run more than once in a test, so the fade is cleared first. The task gets the address of
    // that member, which therefore has to outlive it. The 60 frames without a button let the
    // terminal get going before anything is checked.
    void begin() {
        fade = {};
        gGameSession->eventState = gGameSession->hideHud = 1; // the keypad's
        playerActorSetScriptedControl(0);
        playerActorSetDrawMode(0);
        taskSpawnFromTableOnDefaultList(gActor143000TerminalTasks, 1, 0, &fade);
        hold(0, 60);
    }
    // Waits for captions before it answers. If none come, the && stops there, nothing is chosen
    // and the result is false. Texts without a choice are read on with 0.
    bool answer(s32 number) {
        return holdUntil(0, [] { return capIsBusy() != 0; }) && readOn(number);
    }
    // The wrong answers come first: takeQuiz(1) answers wrong, right, right. A failed ASSERT
    // leaves only this helper, and the test that called it goes on.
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
    // Being allowed to walk and the release of the display are waited for separately, so the test
    // does not demand that both happen in the same frame.
    EXPECT_TRUE(holdUntil(0, [] { return !isHeldBack(); }));
    EXPECT_TRUE(actor().equipmentTasks[1]);
    EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW_AFTERWARDS);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS), 0);
}

TEST_F(LaboratoryTerminal, GivesTheRoomBackAsItWas) {
    read({texts(), texts()});
    repeat([this] {
        begin();
        EXPECT_TRUE(answer(LOG_OUT) && answer(0));
    });
}

// With the second set of texts left out there is no menu to answer, so the terminal has to give
// control back without any button.
TEST_F(LaboratoryTerminal, LogsOutByItselfWithoutTexts) {
    read({texts()}); // those of the room alone
    begin();
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_FALSE(capIsBusy());
}

TEST_F(LaboratoryTerminal, TellsAllToWhoKnowsAll) {
    read({texts(), texts(), texts(), texts()});
    begin();
    // One wrong answer of three leaves the progress at 0, and the menu comes back, so the quiz can
    // be taken again in the same visit.
    takeQuiz(1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS), 0);
    takeQuiz(0);
    EXPECT_TRUE(holdUntil(0, [] { return evsIsScriptRunning(); }));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS), 2);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_B2_LABORATORY_QUESTIONS_ANSWERED);
    // Start cuts the scene short. The view must then be the same as after a plain logout.
    EXPECT_TRUE(pressUntil(PAD_START, mayWalk));
    EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW_AFTERWARDS);
}

/// The picture of its screen changes from above to below, as long as one looks at it.
TEST_F(LaboratoryTerminal, ShowsItsResultsOnItsScreenAlone) {
    RECT beside = {448, 256, 320, 240};
    constexpr u16 GREEN = 31 << 5;
    constexpr u8 VIEW_SCREEN = 14;
    std::vector<CaptionCommand> cues(4);
    // Twelve empty texts of at least 4 frames each, 48 frames if they run one after another, give
    // the scene its cues without anything to read.
    cues[3].texts.assign(12, {.text = "", .cue = 1, .minFrames = 4});
    read({texts(), texts(), texts(), cues});
    // A strip is 16 pixels wide with one u16 for each, so row 50 begins at index 50 * 16 = 800.
    const auto isGreen = [](s32 row) {
        return reinterpret_cast<const u16*>(gFsImageWorkspacePtr)[row * 16] == GREEN; // of the first strip
    };
    // View 14 looks at the screen; view 10 is the counter-check, in which no row may turn green.
    for (const u8 view : {VIEW_SCREEN, u8{10}}) {
        SCOPED_TRACE(s32{view});
        evsStartScriptWithSkip(gActor143000CompletionScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor143000CompletionSkipScript);
        gMcSaveData[0].state.location.view = view;
        hold(0, 60);
        // Paints the source area in a colour that is easy to find again: green 255 of 8 bits is 31
        // of 5 bits, the value of GREEN.
        ClearImage(&beside, 0, 255, 0);
        ASSERT_TRUE(
            holdUntil(0, [] { return gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN; }));
        hold(0, 40);
        // The change runs downwards: after 40 frames row 50 has it and row 120 has not, and 30
        // frames later row 120 has it too.
        EXPECT_EQ(isGreen(50), view == VIEW_SCREEN);
        EXPECT_FALSE(isGreen(120));
        hold(0, 30);
        EXPECT_EQ(isGreen(120), view == VIEW_SCREEN);
        EXPECT_FALSE(isGreen(30) || isGreen(133)) << "beside the bands";
        EXPECT_TRUE(holdUntil(0, mayWalk));
    }
}

} // namespace
