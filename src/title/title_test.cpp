/*
 * Plays the title menu by simulated pad input, frame by frame, and checks which tasks run and what
 * the save state holds afterwards. The tests spawn a task or a UI object, give it frames to open,
 * then send buttons through pad 0. What comes of it is read from tasksRunning, gMcSaveData[0] or
 * the menu's result. Save data, pad and intro flag are globals, so the fixture sets them before a
 * test and releases the pad after it.
 */
#include "title/title.h"

#include "main/flow/gameflow.h"
#include "main/frame/frame_fixture.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/task_banks.h"
#include "main/tasks/task_fixture.h"
#include "main/text/ui.h"
#include "options/options.h"

#include <cstring>

namespace {

class Title : public FrameTest {
protected:
    Title() {
        gMcSaveData[0] = {};
        gPadConfirmButtonMask = PAD_CROSS;
        gPadCancelButtonMask = PAD_CIRCLE | PAD_SQUARE;
        release();
    }
    ~Title() override {
        release();
        gGameMainPersistentState.skipTitleIntro = 0; // a started game skips the next intro
    }

    static void release() { gPadStates[0] = {.inputFormat = 0x41}; }
    // Takes two frames: one with the button down and newly pressed, one with it released, so that
    // the next press starts from a pad at rest.
    void press(u16 buttons) {
        gPadStates[0].buttons = gPadStates[0].pressedButtons = buttons;
        step();
        release();
        step();
    }
};

constexpr s32 OPENING_FRAMES = 14;

TEST_F(Title, ANewGameKeepsWhatWasChosenInTheTitlesOptions) {
    mcResetSaveData();
    spawn(titleTask);
    step(OPENING_FRAMES);
    press(PAD_UP); // from the first choice to the last
    press(PAD_CROSS);
    EXPECT_FALSE(tasksRunning(titleTask));
    step(OPENING_FRAMES);
    for (s32 row = 0; row < 7; row++) {
        press(PAD_RIGHT);
        press(PAD_DOWN);
    }
    // Copied while the options are still open, so the comparison at the end covers both leaving
    // them and starting the game: neither may put a default back.
    const McSaveState chosen = gMcSaveData[0].state;
    EXPECT_EQ(chosen.vibration, 1);
    press(PAD_CIRCLE);
    step(2 * OPENING_FRAMES);
    EXPECT_FALSE(tasksRunning(_uiVibrationOptionsTask));
    EXPECT_TRUE(tasksRunning(titleTask));

    press(PAD_DOWN); // from the last choice to the first
    press(PAD_CROSS);
    for (s32 frames = 0; frames < 40 && !tasksRunning(gameFlowStartSessionTask); frames++) {
        step();
    }
    EXPECT_TRUE(tasksRunning(gameFlowStartSessionTask));
    EXPECT_EQ(std::memcmp(&gMcSaveData[0].state, &chosen, sizeof chosen), 0);
}

TEST_F(Title, WhoHasSavedGoesOnFromThere) {
    for (const s8 cursorReturns : {0, 1}) {
        gMcSaveData[0].state.saveNumber = 1;
        gMcSaveData[0].state.cursorMode = cursorReturns;
        spawn(titleTask);
        step(OPENING_FRAMES);
        press(PAD_CROSS);
        EXPECT_TRUE(tasksRunning(gameFlowLoadDialogTask)) << +cursorReturns;
        // Otherwise the dialog of the first pass could still be running and satisfy the check of
        // the second.
        taskResetDefaultList();
    }
}

TEST_F(Title, TheGamesOwnMenuHasAllOptions) {
    const UiObjectDesc descriptor = {.style = UI_STYLE_TITLED,
                                     .bounds = {-144, -104, 288, 144},
                                     .taskPriority = TASK_PRIORITY_PROP,
                                     .contentCallback = uiUpdateOptionsAfterLoadTask};
    const UiObject* const menu = uiSpawnObject(&descriptor, 0, 1, 0, nullptr);
    step(OPENING_FRAMES);
    press(PAD_DOWN);
    press(PAD_RIGHT);
    press(PAD_DOWN);
    press(PAD_LEFT);
    EXPECT_EQ(gMcSaveData[0].state.moveMode, 1);
    EXPECT_EQ(gMcSaveData[0].state.buttonLayout, 2);

    // Plays one frame, not two as press() does, and reads the result before another step can
    // replace it. The last check shows why: without a button the answer is 0 again a frame later.
    const auto answerTo = [&](u16 buttons) {
        gPadStates[0].buttons = gPadStates[0].pressedButtons = buttons;
        step();
        release();
        return menu->result;
    };
    EXPECT_EQ(answerTo(PAD_CIRCLE), 6) << "back to the main menu";
    EXPECT_EQ(menu->resultValue, 1);
    EXPECT_EQ(answerTo(PAD_START), -1) << "out of all menus";
    EXPECT_EQ(answerTo(0), 0);
}

TEST_F(Title, StartSkipsTheIntro) {
    taskSpawnFromTable(gTitleStartupTaskDescriptors, TITLE_STARTUP_INTRO, 0, 0);
    step(10);
    EXPECT_FALSE(tasksRunning(titleTask));
    press(PAD_START);
    EXPECT_TRUE(tasksRunning(titleTask));
}

TEST_F(Title, AnIdleMenuStartsTheDemonstrationThatTheDiscHas) {
    constexpr s32 HALF_A_MINUTE = 30 * 60;
    spawn(titleTask);
    // 1790 idle frames and the two of press() make 1792. If the button didn't restart the wait,
    // the request would come some 8 frames later instead of about 1800.
    step(HALF_A_MINUTE - 10);
    press(PAD_LEFT);
    // Steps before it looks, so that the request which ended one count doesn't end the next at
    // once. The limit of 3600 frames ends the loop if nothing is asked for.
    const auto framesUntilAsked = [this] {
        s32 frames = 0;
        do {
            step();
        } while (discWork.empty() && ++frames < 2 * HALF_A_MINUTE);
        return frames;
    };
    EXPECT_NEAR(framesUntilAsked(), HALF_A_MINUTE, 2) << "the player was there";
    gFsReadFailed = true;
    EXPECT_NEAR(framesUntilAsked(), HALF_A_MINUTE, 2) << "without one the menu stays";
    EXPECT_TRUE(tasksRunning(titleTask));
    gFsReadFailed = false;
    step();
    EXPECT_TRUE(tasksRunning(gameFlowLaunchSessionTask));
}

} // namespace
