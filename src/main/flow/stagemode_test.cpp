/*
 * Runs the mode controller in the frame loop of LoopTest, with one counting task standing for the
 * room and one for the mode. The counters show who gets turns, while the display state and the
 * stage's shared storage show what is on the screen. The cases cover opening and leaving a mode, a
 * failed spawn, view changes and the limits of the fade. A test ends the mode by setting its
 * task's status, upon which the task asks for the exit and kills itself.
 */
#include "main/flow/stagemode.h"

#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/loop_fixture.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"

namespace {

s32 _gRoomTurns;
s32 _gModeTurns;

void _modeTask(Task* task) {
    _gModeTurns++;
    gGameSession->viewReady = 1; // as the loader of views would
    if (task->status) {
        stageRequestModeTaskExit();
        taskKill(task);
    }
}
TaskDesc _gMode[] = {taskRow(TASK_PRIORITY_PROP, _modeTask)};
// A row without a callback, used to make the spawn fail.
TaskDesc _gMissingMode[] = {taskRow(TASK_PRIORITY_PROP, nullptr)};

class StageMode : public LoopTest {
protected:
    StageMode() {
        _gRoomTurns = _gModeTurns = 0;
        *gGameSession = {};
        spawn([](Task*) { _gRoomTurns++; });
    }

    void open(s32 entryMode) {
        displayQueueModeTask(_gMode, 0, nullptr, entryMode);
        run(3);
        ASSERT_GT(_gModeTurns, 0);
    }
    // Null if the mode's task is not in the display list.
    static Task* modeTask() {
        Task* task = gDisplayTaskList.next;
        while (task && task->callback != _modeTask) {
            task = task->node.next;
        }
        return task;
    }
};

TEST_F(StageMode, AModeTakesTheScreenAndGivesItBack) {
    struct Case {
        StageEntryMode entry;
        DisplayFlipMode flipMode;
        DisplayImageSource picture;
    };
    for (const Case& test :
         {Case{STAGE_ENTRY_RELOAD, DISPLAY_FLIP_TASK_ONLY, DISPLAY_IMAGE_AREA_FRAME},
          Case{STAGE_ENTRY_GRAY_CAPTURE, DISPLAY_FLIP_TASK_ONLY, DISPLAY_IMAGE_AREA_FRAME},
          Case{STAGE_ENTRY_KEEP_GRAPHICS, DISPLAY_FLIP_ROOM_AND_TASK, DISPLAY_IMAGE_BACKGROUND},
          Case{STAGE_ENTRY_KEEP_DRAWING, DISPLAY_FLIP_ROOM_AND_TASK, DISPLAY_IMAGE_BACKGROUND},
          Case{STAGE_ENTRY_KEEP_PICTURE, DISPLAY_FLIP_HOLD, DISPLAY_IMAGE_NONE}}) {
        SCOPED_TRACE(test.entry);
        open(test.entry);
        EXPECT_EQ(gDisplayState.control.flags.flipMode, test.flipMode);
        EXPECT_EQ(gDisplayState.control.flags.imageSource, test.picture);
        // The room's task must stand still under every entry mode. That includes
        // STAGE_ENTRY_KEEP_DRAWING, which redraws the models without running the default task
        // list.
        const s32 roomTurns = _gRoomTurns;
        run(3);
        EXPECT_EQ(_gRoomTurns, roomTurns);

        modeTask()->status = 1;
        run(4);
        EXPECT_EQ(gDisplayState.displayOwner, 0);
        EXPECT_EQ(gDisplayState.control.flags.imageSource, DISPLAY_IMAGE_BACKGROUND);
        EXPECT_GT(_gRoomTurns, roomTurns);
        EXPECT_FALSE(gDisplayTaskList.next) << "nothing stays behind";
    }
}

TEST_F(StageMode, AModeThatCannotBeSpawnedReturnsTheScreen) {
    displayQueueModeTask(_gMissingMode, 0, nullptr, STAGE_ENTRY_RELOAD);
    run(6);
    EXPECT_EQ(gDisplayState.displayOwner, 0);
    EXPECT_GT(_gRoomTurns, 0);
}

TEST_F(StageMode, AViewChangesUnderAnOpenMode) {
    open(STAGE_ENTRY_RELOAD);
    gGameSession->location.view = 2;
    // The old view 2 comes back, since the change itself begins only in the controller's next
    // turn.
    EXPECT_EQ(stageRequestViewTransition(7, STAGE_REDRAW_ALL), 2);
    EXPECT_EQ(stageRequestViewTransitionAndModeExit(9), -1) << "one at a time";
    EXPECT_TRUE(stageIsTransitionPending());
    const s32 roomTurns = _gRoomTurns;
    // The limit of 20 frames turns a change that never ends into a failed check instead of an
    // endless loop.
    for (s32 frame = 0; stageIsTransitionPending() && frame < 20; frame++) {
        run();
    }
    EXPECT_FALSE(stageIsTransitionPending());
    EXPECT_EQ(gGameSession->location.view, 7);
    // STAGE_REDRAW_ALL runs the default task list once, which gives the room's task exactly one
    // turn.
    EXPECT_EQ(_gRoomTurns, roomTurns + 1) << "the room is drawn once from its new view";
    EXPECT_EQ(gDisplayState.control.flags.imageSource, DISPLAY_IMAGE_AREA_FRAME);
    EXPECT_EQ(gDisplayState.displayOwner, 1);

    EXPECT_EQ(stageRequestViewTransitionAndModeExit(9), 7);
    run(20);
    EXPECT_EQ(gGameSession->location.view, 9);
    EXPECT_EQ(gDisplayState.displayOwner, 0);
}

TEST_F(StageMode, FadesStopAtTheirEnds) {
    open(STAGE_ENTRY_KEEP_GRAPHICS);
    struct Case {
        bool isDecreasing;
        s32 step;
        u32 max;
        u8 from, next;
        s32 status, framesToEnd;
    };
    // Step 0 means 32: seven frames reach 224 and the eighth would reach 256, which is cut to 255.
    // Step 100 is cut to 90 at once. Going down by 40, 60 becomes 20 and then 0. With a maximum of
    // 0 the level never leaves zero, so the status stays 0.
    for (const Case& test : {Case{false, 0, 255, 0, 32, -1, 8}, Case{false, 100, 90, 0, 90, 1, 1},
                             Case{true, 40, 255, 60, 20, -1, 2}, Case{false, 8, 0, 0, 0, 0, 1}}) {
        SCOPED_TRACE(test.step);
        _gStageTransitionStorage.fadeLevel = test.from;
        stageSetFadeMax(test.max);
        stageConfigureFade(test.isDecreasing, 0, test.step, 0);
        run();
        EXPECT_EQ(_gStageTransitionStorage.fadeLevel, test.next);
        EXPECT_EQ(stageGetFadeStatus(), test.status);
        // The first frame has already run, so cases that end in one frame run none here.
        run(test.framesToEnd - 1);
        EXPECT_EQ(stageGetFadeStatus(), test.isDecreasing || !test.max ? 0 : 1);
    }
}

} // namespace
