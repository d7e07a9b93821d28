/*
 * Drives the display setup, display tasks, menu hold, shake and primitive arenas through LoopTest,
 * with run() moving the frame loop on. Task functions carry no state, so counts and findings pass
 * through static variables, which a test sets to zero first where it counts. A display task gives
 * the screen back itself, and the tests look at who got the frames before and after that.
 */
#include "main/frame/displaymode.h"
#include "main/frame/ordering_tables.h"

#include "main/frame/display.h"
#include "main/frame/loop_fixture.h"
#include "main/tasks/task_rows.h"

namespace {

class DisplayMode : public LoopTest {};

s32 _gTurns;
void _displayTask(Task* task) {
    // Three turns own the screen; on the third the game loop is let go before the task ends
    // itself.
    if (++_gTurns == 3) {
        displayResumeGameLoop();
        taskKill(task);
    }
}
TaskDesc _gTasks[] = {taskRow(0, _displayTask)};

TEST_F(DisplayMode, ASetupWordLaysOutBothBuffers) {
    struct Case {
        s32 setup;
        s16 width, height, secondLine, secondCentre;
        bool isInterlaced;
    };
    // 0 stands for the default. 0x1141 has width selector 4 for 640, a low digit that means 480
    // lines, and an interlace bit; the centre is then 0 + 240, against 272 + 120 = 392.
    for (const Case& test : {Case{0, 320, 240, 272, 392, false}, Case{0x1130, 512, 240, 272, 392, true},
                             Case{0x1141, 640, 480, 0, 240, true}}) {
        SCOPED_TRACE(test.setup);
        displayConfigureFramebuffers(test.setup);
        EXPECT_EQ(gDisplayState.width, test.width);
        EXPECT_EQ(gDisplayState.height, test.height);
        const DRAWENV& second = gDisplayState.drawEnv[1];
        EXPECT_EQ(second.clip.y, test.secondLine);
        EXPECT_EQ(second.clip.w, test.width);
        EXPECT_EQ(second.ofs[1], test.secondCentre);
        EXPECT_EQ(gDisplayState.dispEnv[0].disp.y, test.secondLine) << "shows what the other buffer draws";
        EXPECT_EQ(gDisplayState.dispEnv[1].disp.y, 0);
        EXPECT_EQ(gDisplayState.dispEnv[0].isinter, test.isInterlaced);
        EXPECT_EQ(second.isbg, 1);
    }
    displayConfigureFramebuffers(0x5010);
    EXPECT_EQ(gDisplayState.drawEnv[0].isbg, 0);
}

TEST_F(DisplayMode, ADisplayTaskOwnsTheScreenUntilItGivesItBack) {
    static s32 gameTurns;
    gameTurns = _gTurns = 0;
    spawn([](Task*) { gameTurns++; });
    ASSERT_TRUE(displaySpawnTaskFromTable(_gTasks, 0, 0, nullptr));
    EXPECT_FALSE(displaySpawnTaskFromTable(_gTasks, 0, 0, nullptr)) << "one at a time";
    run(3);
    EXPECT_EQ(_gTurns, 3);
    // The third frame still belongs to the display task, even though it gave the screen back in
    // it.
    EXPECT_EQ(gameTurns, 0);
    run(2);
    EXPECT_EQ(gameTurns, 2);
    EXPECT_FALSE(gDisplayTaskList.next);
}

/// A movie's end may darken the room while the screen is still its own, and effects go on under it.
TEST_F(DisplayMode, ADisplayTasksTableTakesWhatIsMeantForTheRooms) {
    // The task's table has 64 entries from 0 to 63, so -16 comes to 0 and 700 to 63. The room's
    // table takes both as they are.
    constexpr s32 OVER_ALL = -16, FAR_OFF = 700, LAST = 63;
    static s64 inTask[2], inRoom[2];
    static const auto find = [](s64(&entries)[2]) {
        entries[0] = otEntry(OVER_ALL) - gGpuCurrentOt;
        entries[1] = otEntry(FAR_OFF) - gGpuCurrentOt;
    };
    static TaskDesc task[] = {taskRow(0, [](Task* own) {
        find(inTask);
        displayResumeGameLoop();
        taskKill(own);
    })};
    spawn([](Task*) { find(inRoom); });
    ASSERT_TRUE(displaySpawnTaskFromTable(task, 0, 0, nullptr));
    run(2);
    EXPECT_EQ(inTask[0], 0);
    EXPECT_EQ(inTask[1], LAST);
    EXPECT_EQ(inRoom[0], OVER_ALL);
    EXPECT_EQ(inRoom[1], FAR_OFF);
}

TEST_F(DisplayMode, MenuHoldsNest) {
    gDisplayState.holdState = 0;
    displayReleaseMenuHold();
    EXPECT_EQ(gDisplayState.holdState, 0);
    displayAcquireMenuHold();
    displayAcquireMenuHold();
    displayReleaseMenuHold();
    EXPECT_LT(gDisplayState.holdState, 0);
    displayReleaseMenuHold();
    EXPECT_EQ(gDisplayState.holdState, 0);
    EXPECT_EQ(gDisplayState.holdCount, 0);
}

TEST_F(DisplayMode, TheScreenShakesByEightLinesAtMost) {
    EXPECT_EQ(displaySetShakeY(-20), -8);
    EXPECT_EQ(displaySetShakeY(12), 8);
    run();
    EXPECT_EQ(gDisplayState.vramYOffset, 8);
    // 272 + 120 is the resting centre of buffer 1, and the 8 lines of shake come on top.
    EXPECT_EQ(gDisplayState.drawEnv[1].ofs[1], 400);
}

// A frame whose primitives run over its half is told of once; one that ran over everything isn't drawn.
TEST_F(DisplayMode, TooManyPrimitivesAreReported) {
    const auto runWith = [this](s32 tiles) {
        // Tasks of an earlier call would add their tiles to the count.
        taskResetDefaultList();
        spawn(
            [](Task* task) {
                for (s32 i = 0; i < task->spawnArg1.value; i++) {
                    TILE* tile = allocPrim<TILE>();
                    SetTile(tile);
                    addPrim(otEntry(0), tile);
                }
            },
            tiles);
        testing::internal::CaptureStderr();
        run(2);
        const std::string output = testing::internal::GetCapturedStderr();
        const size_t message = output.find("[display]");
        return message == output.npos ? "" : output.substr(message, output.find('\n', message) - message);
    };
    // At 32 bytes a tile, 2500 take 80000 bytes and fit a half; 2600 take 83200 and don't.
    EXPECT_EQ(runWith(2500), "");
    EXPECT_EQ(runWith(2600), "[display] frame used 83200 primitive bytes of a 81920-byte half");
    EXPECT_EQ(runWith(2600), "");
    runWith(7300);
    // An emptied entry leads to the one before it in the table, so the tiles added at entry 0 are
    // gone.
    EXPECT_EQ(gGpuFrameOtTags[gDisplayState.otBuffer][GPU_OT_FRONT_ENTRIES].tag,
              reinterpret_cast<u_long>(&gGpuFrameOtTags[gDisplayState.otBuffer][GPU_OT_FRONT_ENTRIES - 1]));
}

} // namespace
