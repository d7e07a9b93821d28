#include "title/title.h"

#include "main/flow/boot.h"
#include "main/frame/frame_fixture.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/task_banks.h"
#include "options/options.h"

namespace {

class Title : public FrameTest {
protected:
    Title() {
        gMcSaveData[0] = {};
        gPadConfirmButtonMask = PAD_CROSS;
        gPadCancelButtonMask = PAD_CIRCLE | PAD_SQUARE;
        release();
    }
    ~Title() override { release(); }

    static void release() { gPadStates[0] = {.inputFormat = 0x41}; }
    void press(u16 buttons) {
        gPadStates[0].buttons = gPadStates[0].pressedButtons = buttons;
        step();
        release();
        step();
    }
    static bool isRunning(TaskFunc callback) {
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            if (task->callback == callback) {
                return true;
            }
        }
        return false;
    }
};

constexpr s32 OPENING_FRAMES = 14;

TEST_F(Title, OptionsChangeAtOnceAndLeadBackToTheMenu) {
    spawn(titleTask);
    step(OPENING_FRAMES);
    press(PAD_UP); // from the first choice to the last
    press(PAD_CROSS);
    EXPECT_FALSE(isRunning(titleTask));
    step(OPENING_FRAMES);

    press(PAD_DOWN);
    press(PAD_RIGHT);
    EXPECT_EQ(gMcSaveData[0].state.moveMode, 1);
    press(PAD_LEFT);
    EXPECT_EQ(gMcSaveData[0].state.moveMode, 0);
    press(PAD_DOWN);
    press(PAD_LEFT);
    EXPECT_EQ(gMcSaveData[0].state.buttonLayout, 2);

    press(PAD_CIRCLE);
    step(OPENING_FRAMES);
    EXPECT_FALSE(isRunning(_uiVibrationOptionsTask));
    EXPECT_TRUE(isRunning(titleTask));
}

TEST_F(Title, StartSkipsTheIntro) {
    taskSpawnFromTable(gTitleStartupTaskDescriptors, TITLE_STARTUP_INTRO, 0, 0);
    step(10);
    EXPECT_FALSE(isRunning(titleTask));
    press(PAD_START);
    EXPECT_TRUE(isRunning(titleTask));
}

TEST_F(Title, AnIdleMenuStartsTheDemonstrationThatTheDiscHas) {
    constexpr s32 HALF_A_MINUTE = 30 * 60;
    spawn(titleTask);
    step(HALF_A_MINUTE - 10);
    press(PAD_LEFT);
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
    EXPECT_TRUE(isRunning(titleTask));
    gFsReadFailed = false;
    step();
    EXPECT_TRUE(isRunning(gameFlowLaunchSessionTask));
}

} // namespace
