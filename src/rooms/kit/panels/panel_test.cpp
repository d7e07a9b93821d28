// What all panels do alike, on the pad and in the room that they give back.
#include "rooms/kit/panels/panel.h"

#include "actors/shelter_scenes.h"
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/panel_fixture.h"

namespace {

// --- The pointer

class ActionPrompts : public FrameTest {
protected:
    // The step is the task's first run, which does nothing but reset the slots, so each test
    // begins with the pointer's fixed place at the centre and speed 256.
    ActionPrompts() {
        gDisplayState.frameTicks = 1;
        gPadStates[0] = gPadStates[1] = {.inputFormat = 0x41};
        taskSpawnFromTableOnDefaultList(&gActionPromptTaskDesc, 0, ACTION_PROMPT_FIRST_PAD, 0);
        step();
    }
    // gPadStates outlives the test; this also takes back the buttons and stick axes that it set.
    ~ActionPrompts() override { gPadStates[0] = {.inputFormat = 0x41}; }

    void hold(u16 buttons, s32 frames) {
        gPadStates[0].buttons = buttons;
        step(frames);
        gPadStates[0].buttons = 0;
    }
    ActionPromptButtonState press(u16 button) {
        gPadStates[0].buttons = gPadStates[0].pressedButtons = button;
        step();
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
        return static_cast<ActionPromptButtonState>(pointer.buttons[ACTION_PROMPT_CONFIRM].state);
    }

    ActionPrompt& pointer = gActionPromptSlots[0];
};

TEST_F(ActionPrompts, GoWhereThePadPointsAndStayOnTheScreen) {
    const struct {
        u16 buttons;
        s32 frames;
        ActionPromptCursorPos place;
    } rows[] = {
        {PAD_RIGHT, 5, {20, 0}},
        {PAD_UP | PAD_DOWN, 5, {20, 0}},
        {PAD_LEFT | PAD_RIGHT, 5, {20, 0}},
        {PAD_UP | PAD_LEFT, 10, {-9, -29}},
        {PAD_DOWN | PAD_RIGHT, 99, {159, 110}},
        {PAD_LEFT | PAD_UP, 200, {-160, -110}},
    };
    // Each row goes on from where the last one ended. At 4 pixels a frame, 5 frames to the right
    // make 20; up and left is 2.83 on each axis, so 10 frames lead from 20 to -8.28, which rounds
    // down to -9. The last two rows push on far beyond the edges.
    for (const auto& [buttons, frames, place] : rows) {
        hold(buttons, frames);
        EXPECT_EQ(pointer.screen.x, place.x);
        EXPECT_EQ(pointer.screen.y, place.y);
    }
    EXPECT_EQ(gActionPromptSlots[1].screen.x, 0) << "the other pad's";
    gPadStates[0].inputFormat = 0x73;
    gPadStates[0].stickAxes[2] = 4096;
    gPadStates[0].stickAxes[3] = -2048;
    step(10);
    EXPECT_EQ(pointer.screen.x, -160 + 40);
    // Until now -2048 has pushed y against the upper edge. As nothing piled up there, 10 frames at
    // 1 pixel count in full from -110.
    gPadStates[0].stickAxes[3] = 2048;
    step(10);
    EXPECT_EQ(pointer.screen.y, -110 + 10) << "half as far is a quarter as fast";
}

TEST_F(ActionPrompts, TellASecondPressAtTheSamePlace) {
    hold(PAD_RIGHT, 20);
    EXPECT_EQ(press(PAD_CROSS), ACTION_PROMPT_BUTTON_PRESSED);
    step(5);
    EXPECT_EQ(press(PAD_CROSS), ACTION_PROMPT_BUTTON_PRESSED_AGAIN);
    step(5);
    EXPECT_EQ(press(PAD_CROSS), ACTION_PROMPT_BUTTON_PRESSED) << "the third begins anew";
    // One frame to the right is 4 pixels. The press comes 3 frames after the last one, well within
    // the 15, so it is the place alone that makes it a new one.
    hold(PAD_RIGHT, 1);
    step();
    EXPECT_EQ(press(PAD_CROSS), ACTION_PROMPT_BUTTON_PRESSED) << "it has moved";
    step(15);
    EXPECT_EQ(press(PAD_CROSS), ACTION_PROMPT_BUTTON_PRESSED) << "too late";
    pointer.mode = ACTION_PROMPT_MODE_HIDDEN;
    step();
    EXPECT_TRUE(drawn.empty());
    step(20);
    EXPECT_EQ(press(PAD_CROSS), ACTION_PROMPT_BUTTON_PRESSED) << "though nobody sees it";
}

// --- The room

/// One that shows something first, and keeps her as long as it likes.
constexpr s32 INTRO_FRAMES = 40;
// mayLeave is a plain function pointer, so its lambda can't capture; the test steers it through
// this.
bool _gMayLeave;
void _intro(Task* panel) {
    // Repeated in each run, since the pointer's own first run sets its mode back to normal.
    panelHidePointer();
    // Counted from 0, the 41st run is the first that finds 40.
    if (panel->extraState.value++ == INTRO_FRAMES) {
        panel->state = PANEL_SHOWS_POINTER;
    }
}
constexpr TaskFunc _gGuideStates[] = {_intro};
// It has no places, so confirm finds nothing to press and answer() isn't reached.
constexpr RoomPanel _gGuide = {.view = 2,
                               .firstState = PANEL_OWN_STATES,
                               .mayLeave = [](Task*) { return _gMayLeave; },
                               .answer = [](Task*, const ActionPromptHotspot&, bool) {},
                               .states = _gGuideStates};
TaskDesc _gGuideTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, panelTask<PanelWork, _gGuide>);

class Panels : public PanelTest {};

TEST_F(Panels, MayBeginWithSomethingElseAndRefuseToBeLeft) {
    const auto hasPointer = [] { return gActionPromptSlots[0].mode != ACTION_PROMPT_MODE_HIDDEN; };
    _gMayLeave = false;
    open(_gGuideTaskDesc);
    EXPECT_FALSE(hasPointer());
    // open() has already let 20 frames of the intro pass, so twice its length is ample.
    EXPECT_TRUE(holdUntil(0, hasPointer, 2 * INTRO_FRAMES));
    EXPECT_FALSE(pressUntil(
        PAD_CIRCLE, [] { return !isOpen(); }, 4));
    _gMayLeave = true;
    EXPECT_TRUE(leave());
}

TEST_F(Panels, GiveTheRoomBackAsItWas) {
    for (TaskDesc* const panel : {&gActor143000KeypadTaskDesc, &gActor548100PanelTaskDesc[0]}) {
        repeat([&] {
            open(*panel);
            EXPECT_TRUE(isOpen() && gGameSession->hideHud && !mayWalk());
            EXPECT_LT(gDisplayState.holdState, 0) << "a menu could open over it";
            EXPECT_TRUE(leave());
            // This 0 comes from _close(). open() had set -1, so it also shows that the room's task
            // has polled the end.
            EXPECT_EQ(result(), 0);
        });
    }
}

} // namespace
