/*
 * Drives the real frame loop turn by turn on the fixture's made-up clock. The cases spawn small
 * tasks or set display, pad and disc state by hand, run some frames, and then compare counters,
 * recorded drawing or the head of the default task list. Time passes when the loop sleeps or a
 * task calls passLines(), which lets a late frame be made at will.
 */
#include "main/disc/cdqueue.h"
#include "main/flow/boot.h"
#include "main/flow/debug_warp.h"
#include "main/flow/gameflow.h"
#include "main/flow/playclock.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/frame/loop_fixture.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/present.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/task_banks.h"
#include "platform/sdl3_common/pacing.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/kernel.h"
#include "vantic/libgpu/recorded_drawing_fixture.h"
#include "vantic/os.h"
#include "vantic/pads.h"

#include <algorithm>

namespace {

s32 _gTurns;
void _countTask(Task*) {
    _gTurns++;
}
// Stands for a frame's work: the clock moves on by spawnArg1 lines while the task runs.
void _busyTask(Task* task) {
    passLines(task->spawnArg1.value);
}

class GameMain : public LoopTest {
protected:
    GameMain() { _gTurns = 0; }
};

TEST_F(GameMain, WhatATaskLinksIsDrawnOnceAFrame) {
    const RecordedDrawing drawing;
    spawn([](Task*) {
        TILE* tile = allocPrim<TILE>();
        SetTile(tile);
        addPrim(otEntry(5), tile);
    });
    run(4);
    DrawSync(0);
    // 0x60 is the code of a plain TILE. Taking the record also empties it, or the second count
    // would be 8.
    EXPECT_EQ(std::ranges::count(drawing.take(), "draw 60"), 4);

    displayConfigureFramebuffers(0x1141); // 640 x 480 has one buffer: its frame is whole before the blank
    run(4);
    EXPECT_EQ(std::ranges::count(drawing.take(), "draw 60"), 4);
}

TEST_F(GameMain, EveryFrameRunsTheTasksAndCounts) {
    spawn(_countTask);
    const s32 buffer = gDisplayState.otBuffer;
    run(3);
    EXPECT_EQ(_gTurns, 3);
    EXPECT_EQ(gDisplayState.animFrame, 3u);
    EXPECT_EQ(gDisplayState.loopCount, 3);
    EXPECT_EQ(gDisplayState.otBuffer, buffer ^ 1);
    EXPECT_GE(gDisplayState.frameCount, 3) << "the blank's callback runs";
}

// A late frame takes one blank, in which the window is served.
TEST_F(GameMain, FramesWaitForTheirBlankUnlessTheyAreLate) {
    struct Case {
        s32 timing, lines, blanks;
    };
    // The budgets are 262, 525 and 787 lines. At timing 1, 300 lines are within 525 and the frame
    // waits for its 2 blanks, while 600 are over and it is shown after one.
    for (const Case& test : {Case{0, 100, 1}, Case{0, 300, 1}, Case{1, 300, 2}, Case{1, 600, 1},
                             Case{2, 700, 3}, Case{2, 800, 1}}) {
        taskResetDefaultList();
        displaySetFrameTiming(test.timing);
        // Out of range, so the timing just set must stay.
        displaySetFrameTiming(3);
        spawn(_busyTask, test.lines);
        run(2); // finds its beat
        const s32 before = VSync(-1);
        const s32 callbacks = gDisplayState.vsyncCount;
        run(4);
        EXPECT_EQ(VSync(-1) - before, 4 * test.blanks)
            << "timing " << test.timing << ", " << test.lines << " lines";
        EXPECT_EQ(gDisplayState.vsyncCount - callbacks, 4 * test.blanks);
    }
}

TEST_F(GameMain, AMissingPadHaltsTheTasksUntilItIsBack) {
    spawn(_countTask);
    // _canHalt() wants the display on and the disc complete, and _padIsMissing() a running game.
    SetDispMask(1);
    gFsCdOperationStatus = FS_CD_COMPLETE;
    gDisplayState.gameRunning = 1;
    const auto plug = [](PadKind kind) {
        Vantic_PadsSetKind(0, 0, kind);
        gPadStates[0].inputFormat = kind;
    };
    run();
    plug(PAD_KIND_NONE);
    {
        const RecordedDrawing drawing;
        run(5);
        DrawSync(0);
        const auto drawn = drawing.take();
        EXPECT_EQ(std::ranges::count(drawn, "draw 62"), 1) << "it gets dark";
        EXPECT_EQ(std::ranges::count(drawn, "draw 64"), 6) << "PAUSE!";
    }
    EXPECT_EQ(gGameMainHaltFlags, GAME_MAIN_HALT_PAD_MISSING);
    // The one turn is from before the pad was pulled; five halted frames add none, and the two
    // after its return make 3.
    EXPECT_EQ(_gTurns, 1);

    plug(PAD_KIND_DIGITAL);
    run(2);
    EXPECT_EQ(gGameMainHaltFlags, 0);
    EXPECT_EQ(_gTurns, 3);

    gDisplayState.suppressDisconnectPause = 1;
    plug(PAD_KIND_NONE);
    run();
    EXPECT_EQ(_gTurns, 4);
    plug(PAD_KIND_DIGITAL);
}

TEST_F(GameMain, MenusOpenUnlessTheyAreHeldShut) {
    constexpr u8 ITEM_MENU = 64;
    // 64 lacks the 0x80 bit, so the sign of holdState decides: 0 and 5 open the menu, -1 and -128
    // don't.
    for (const s8 hold : {-1, 0, 5, -128}) {
        gDisplayState.holdState = hold;
        gDisplayState.pendingMode = ITEM_MENU;
        run();
        EXPECT_EQ(gDisplayState.displayOwner != 0, hold >= 0) << int{hold};
        taskResetDefaultList();
    }
}

// A frame of a room lasts longer than one of the title or a loading screen.
TEST_F(GameMain, AMinuteOfPlayIsAMinuteAtEveryPace) {
    for (const s32 timing : {0, 1, 2}) {
        SCOPED_TRACE(timing);
        taskResetDefaultList();
        displaySetFrameTiming(timing);
        gPlayerStatus.hp = 10;
        spawn(_gTaskSystemDescs.rows[SYSTEM_TASK_PLAY_CLOCK].callback);
        run(3);
        const s32 blanks = gDisplayState.vsyncCount, ticks = gPlayClockPendingTicks;
        run(60);
        EXPECT_EQ(gPlayClockPendingTicks - ticks, gDisplayState.vsyncCount - blanks);
    }
}

TEST_F(GameMain, AWarpWaitsUntilNoTaskRunsAndNoModeIsOpen) {
    static const GameLocationKey PLACE = {.view = 3,
                                          .roomState = 1,
                                          .area = area::MeridaneEastElevatorHall,
                                          .stage = STAGE_MERIDANE,
                                          .warp = 4};
    static s32 turnsAfterWarp;
    turnsAfterWarp = 0;
    gDisplayState.gameMode = DISPLAY_GAME_MODAL; // the title's load dialog
    // The second task shows whether the list is still walked after the request: it counts 1 in
    // that frame and no more, since debugWarpCarryOut() comes before the tasks of the next.
    spawn([](Task*) { cyDebugWarp(&PLACE); });
    spawn([](Task*) { turnsAfterWarp++; });
    run();
    EXPECT_EQ(turnsAfterWarp, 1) << "the walk goes on";
    EXPECT_NE(gMcSaveData[0].state.location.area, PLACE.area);

    run();
    EXPECT_EQ(turnsAfterWarp, 1);
    EXPECT_EQ(gMcSaveData[0].state.location.area, PLACE.area);
    ASSERT_TRUE(gTaskDefaultList.next);
    EXPECT_EQ(gTaskDefaultList.next->callback, gameFlowStartSessionTask);
    EXPECT_EQ(gDisplayState.spriteVariant, 1);
    EXPECT_TRUE(gDisplayState.gameRunning) << "it can be paused and reset";
    EXPECT_EQ(gDisplayState.gameMode, 0);
}

TEST_F(GameMain, AStreamedSceneHoldsItsFramesBack) {
    u32 targets[] = {100, 0xFFFFFFFF, 220, 0};
    gCdCmdQueue.timingCursor = reinterpret_cast<u8*>(targets);
    gCdCmdQueue.paceToSceneTiming = 1;
    // Each look at this clock is a line.
    envSet("VANTIC_RASTER_CLOCK", "virtual");
    gPacing.raster_is_virtual = true;
    // Reads the setting, so it comes after envSet(). With one line a look the wait ends on the
    // target exactly.
    framePacingInit();
    run();
    EXPECT_EQ(gCdCmdQueue.timingElapsedLines, 100);
    EXPECT_EQ(gCdCmdQueue.timingCursor, reinterpret_cast<u8*>(&targets[2])) << "over the mark";
    run();
    EXPECT_EQ(gCdCmdQueue.timingElapsedLines, 220);
    run();
    EXPECT_EQ(gCdCmdQueue.timingCursor, reinterpret_cast<u8*>(&targets[3])) << "0 ends the table";

    // 0x10010 - 0xFFF0 leaves 0x20 lines to wait, and 0xFFF0 + 0x20 cut to 16 bits is 0x10.
    targets[2] = 0x10010;
    gCdCmdQueue.timingCursor = reinterpret_cast<u8*>(&targets[2]);
    gCdCmdQueue.timingElapsedLines = 0xFFF0;
    run();
    EXPECT_EQ(gCdCmdQueue.timingElapsedLines, 0x10) << "the count wraps";
    envSet("VANTIC_RASTER_CLOCK", "");
    gPacing.raster_is_virtual = false;
    framePacingInit();
}

TEST_F(GameMain, ARestartBeginsWithTheTitle) {
    spawn(_countTask);
    // Lies outside gDisplayState, so clearing that struct would not reset it.
    gDisplayHidesRoom = true;
    gDisplayState.gameMode = DISPLAY_GAME_RESTART;
    run();
    EXPECT_FALSE(gDisplayHidesRoom) << "the window would keep its picture over the title";
    // The restart empties the task list before the turn reaches its tasks.
    EXPECT_EQ(_gTurns, 0);
    EXPECT_EQ(gameMainGetInitializationCount(), 2u);
    EXPECT_EQ(gDisplayState.gameMode, 0);
    ASSERT_TRUE(gTaskDefaultList.next);
    EXPECT_EQ(gTaskDefaultList.next->callback, bootReloadTitleTask);
}

} // namespace
