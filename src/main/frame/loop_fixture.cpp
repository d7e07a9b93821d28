/*
 * Runs the frame loop for tests on a clock of its own: sleeping moves a counter on and takes no
 * real time. The constructor swaps the clock before gameMainStart(), so waits during the start use
 * it too, and the destructor puts the old one back last. Tests then spawn tasks and call run().
 */
#include "main/frame/loop_fixture.h"

#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/task_rows.h"
#include "platform/backend.h"
#include "platform/sdl3_common/pacing.h"
#include "vantic/kernel.h"
#include "vantic/libgpu.h"
#include "vantic/libgpu/draw_table.h"
#include "vantic/pads.h"
#include "vantic/video.h"

namespace {

u64 _gNow;
HostClock _gClockBefore;

} // namespace

LoopTest::LoopTest() {
    EXPECT_TRUE(InitPlatform());
    _gClockBefore = gHostClock;
    gHostClock = {[] { return _gNow; }, [](u64 nanoseconds) { _gNow += nanoseconds; }};
    Vantic_VideoSetVsyncMode(3);
    gameMainStart();
    gPadStates[0] = {.inputFormat = PAD_KIND_DIGITAL};
    gMcSaveData[0] = {};
    // The cold start would go on into the title.
    taskResetDefaultList();
}

LoopTest::~LoopTest() {
    taskResetDefaultList();
    // The loop's callback would otherwise still run on blanks after the test.
    VSyncCallback(nullptr);
    Vantic_VideoSetVsyncMode(0);
    gHostClock = _gClockBefore;
}

void LoopTest::run(s32 frames) {
    while (frames-- > 0) {
        gameMainRunFrame();
    }
}

void passLines(s32 lines) {
    // A line is 64 microseconds, so 100 lines are 6.4 ms; the counter holds nanoseconds.
    _gNow += static_cast<u64>(lines) * 64'000;
}

Task* LoopTest::spawn(TaskFunc task, TaskSpawnArg arg1) {
    TaskDesc desc = taskRow(TASK_PRIORITY_CREATURE, task);
    return _taskSpawnFromDesc(&desc, arg1, 0, &gTaskDefaultList);
}

std::vector<u16> LoopTest::shown() {
    EXPECT_EQ(gDraw.setAreaEnd, &Draw_SetAreaEnd) << "nothing is drawn before watch()";
    DISPENV display;
    GetDispEnv(&display);
    std::vector<u16> pixels(static_cast<size_t>(display.disp.w) * static_cast<size_t>(display.disp.h));
    StoreImage(&display.disp, pixels.data());
    // The pixels are complete once the transfer is done.
    DrawSync(0);
    return pixels;
}
