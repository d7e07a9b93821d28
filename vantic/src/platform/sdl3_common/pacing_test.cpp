/*
 * Checks frame pacing against a simulated clock, so that half a minute of pictures needs no real
 * waiting. The fixture swaps the functions of gHostClock for ones that move time_now, starts
 * gPacing afresh and picks the limiter. Tests then let time pass by hand or through frames(), and
 * look at the time taken, the drift or the count of blanks. Vantic_VideoVSync(0) waits for a
 * frame, -1 reads the count and 1 reads the screen line. Clock and pacing state are global, so the
 * fixture puts the clock back at the end.
 */
#include "pacing.h"

#include "hooks.h"
#include "platform/backend.h"
#include "platform/sdl3_gpu/gpu_state.h"
#include "vantic/kernel.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/os.h"
#include "vantic/video.h"

#include <gtest/gtest.h>

namespace {

constexpr u64 US = 1000, MS = 1000 * US;
constexpr s32 DRIVER = 1, LIMITER = 2, LIMITLESS = 3;

u64 time_now;
// Nanoseconds by which each simulated sleep outlasts what was asked for.
u64 oversleep;

/// The clock of a machine whose driver holds each picture back until the monitor, of 60 Hz, shows it.
u64 _monitorClock() {
    constexpr u64 REFRESH = 16'666'667;
    if (!gGpu.frame_presented) { // a picture was just handed over
        gGpu.frame_presented = true;
        // The next whole refresh, even when the time lies exactly on one: 20'000'000 / 16'666'667
        // gives 1, so the clock moves to 2 * 16'666'667 = 33'333'334.
        time_now = (time_now / REFRESH + 1) * REFRESH;
    }
    return time_now += US;
}

/// Frames without a window, on a clock that moves by sleeping and by being read.
class PacingTest : public testing::Test {
protected:
    PacingTest() {
        EXPECT_TRUE(InitPlatform());
        time_now = 10'000 * MS;
        oversleep = 0;
        // Reading costs 100 ns, so a loop that only watches the clock still comes to an end.
        gHostClock = {[] { return time_now += 100; }, [](u64 length) { time_now += length + oversleep; }};
        gPacing = Pacing();
        Sdl3Common_TimingInit();
        Vantic_VideoSetVsyncMode(LIMITER);
    }
    ~PacingTest() override {
        gHostClock = _clock;
        gPacing = Pacing();
        // Pacing() alone would leave the mode at 0.
        gPacing.vsync_mode = LIMITLESS;
    }

    static void frames(s32 count) {
        while (count-- > 0) {
            Vantic_VideoVSync(0);
        }
    }

private:
    // Initialised before the constructor's body runs, so it still gets the clock that the body
    // replaces.
    HostClock _clock = gHostClock;
};

// 600 frames should last about 10.01 s. Were each to run 1.8 ms over, they would take 11.09 s, a
// rate near 54, far outside the tolerance.
TEST_F(PacingTest, TheLimiterKeepsTheRateOverLateSleeps) {
    oversleep = 1800 * US;
    const u64 start = time_now;
    frames(600);
    const double seconds = static_cast<double>(time_now - start) / 1e9;
    EXPECT_NEAR(600 / seconds, 59.94, 0.1);

    SetTelevisionRate(true);
    const u64 startPal = time_now;
    frames(50);
    EXPECT_NEAR(static_cast<double>(time_now - startPal) / 1e9, 1, 0.01);
}

// The 50 Hz mode comes first, so the second pass also proves that the rate can return to 59.94 and
// outlast a restart.
TEST_F(PacingTest, ARestartKeepsTheTelevisionStandard) {
    for (const u32 mode : {0x08, 0x00}) {
        Draw_SetDisplayMode(mode);
        const double rate = gPacing.target_frame_rate;
        EXPECT_NEAR(rate, mode ? 50 : 59.94, 0.001);
        ResetPlatform();
        EXPECT_TRUE(InitPlatform());
        EXPECT_EQ(gPacing.target_frame_rate, rate);
    }
}

TEST_F(PacingTest, ALateFrameIsMadeUpForAtTenPercentAFrame) {
    frames(1);
    const double drift = gPacing.drift_compensation;
    // One frame's length and 3 ms more: the wait begins 3000 us late, and a tenth of that, 300 us,
    // comes off the drift.
    time_now += static_cast<u64>(gPacing.target_frame_time_us * 1000) + 3 * MS;
    frames(1);
    EXPECT_NEAR(gPacing.drift_compensation, drift - 300, 2);
    // A tenth of ten seconds would be 1'000'000 us; the drift stops at -5000 instead, so a long
    // hitch does not cause a long rush.
    time_now += 10'000 * MS;
    frames(1);
    EXPECT_EQ(gPacing.drift_compensation, -5000);
}

TEST_F(PacingTest, NobodyWaitsBeforeTheWindowIsShown) {
    // It is never drawn to: any address will do.
    gGpu.device = reinterpret_cast<SDL_GPUDevice*>(&gGpu);
    gGpu.swapchain_ok = true;
    const s32 count = Vantic_VideoVSync(-1);
    const u64 start = time_now;
    frames(40);
    EXPECT_LT(time_now - start, 1 * MS);
    EXPECT_EQ(Vantic_VideoVSync(-1), count + 40) << "the game counts them";
    // The made-up device has to go before anything could use it. Without it the limiter waits
    // again, for about 16.7 ms.
    gGpu.device = nullptr;
    gGpu.swapchain_ok = false;
    frames(1);
    EXPECT_GT(time_now - start, 15 * MS);
}

TEST_F(PacingTest, TheCountOfBlanksNeverJumps) {
    s32 count = Vantic_VideoVSync(-1);
    // Allows one blank of difference, since reading the count moves the clock too, then takes the
    // new count as the base for the next change.
    const auto expectSteady = [&count](const char* change) {
        EXPECT_NEAR(Vantic_VideoVSync(-1), count, 1) << change;
        count = Vantic_VideoVSync(-1);
    };
    EXPECT_EQ(Vantic_VideoSetSpeed(3), 0);
    expectSteady("speed");
    time_now += 1000 * MS;
    EXPECT_NEAR(Vantic_VideoVSync(-1), count + 180, 1) << "three times as many blanks a second";
    count = Vantic_VideoVSync(-1);
    EXPECT_EQ(Vantic_VideoSetSpeed(1), 0);
    expectSteady("speed back");
    SetTelevisionRate(true);
    expectSteady("television standard");

    EXPECT_EQ(Vantic_VideoSetVsyncMode(LIMITLESS), 0);
    expectSteady("no limit");
    // Without a limit the count follows the frames and not the clock, so it must match exactly.
    frames(5);
    EXPECT_EQ(Vantic_VideoVSync(-1), count + 5);
    count = Vantic_VideoVSync(-1);
    EXPECT_EQ(Vantic_VideoSetVsyncMode(LIMITER), 0);
    expectSteady("limit");

    for (const s32 speed : {0, 5}) {
        EXPECT_EQ(Vantic_VideoSetSpeed(speed), -1);
    }
    for (const s32 mode : {-1, 4}) {
        EXPECT_EQ(Vantic_VideoSetVsyncMode(mode), -1);
    }
}

TEST_F(PacingTest, EachWaitTakesOnePictureWhereverItBegins) {
    constexpr s32 PICTURES = 2000; // in which a monitor of 60 Hz overtakes the television by two
    const auto hostClock = gHostClock;
    for (const bool driver : {false, true}) {
        for (s32 tenth = 0; tenth < 10; tenth++) {
            gPacing = Pacing();
            Vantic_VideoSetVsyncMode(driver ? DRIVER : LIMITER);
            gHostClock.now = driver ? _monitorClock : [] { return time_now += US; };
            gPacing.use_driver_vsync = driver;
            // Begins each run a tenth of a television picture later, from 0 to 15.012 ms, to meet
            // every part of the period.
            time_now += static_cast<u64>(tenth) * 1668 * US;
            VSync(0);
            VanticVideoStats before, after;
            Vantic_VideoStats(&before);
            for (s32 picture = 0; picture < PICTURES; picture++) {
                time_now += 4 * MS;
                VSync(0);
            }
            Vantic_VideoStats(&after);
            EXPECT_EQ(after.frames - before.frames, PICTURES) << driver << " from " << tenth << " tenths";
            // The next run's call to Vantic_VideoSetVsyncMode() must not meet the monitor's clock.
            gHostClock = hostClock;
        }
    }
}

TEST_F(PacingTest, PausesNest) {
    for (const s32 mode : {LIMITER, LIMITLESS}) {
        Vantic_VideoSetVsyncMode(mode);
        const s32 count = Vantic_VideoVSync(-1);
        Vantic_PauseHostClock_SDL3(true);
        Vantic_PauseHostClock_SDL3(true);
        frames(20);
        Vantic_PauseHostClock_SDL3(false);
        EXPECT_EQ(Vantic_VideoVSync(-1), count);
        Vantic_PauseHostClock_SDL3(false);
        // One release more than there were pauses: blanks must still count normally afterwards.
        Vantic_PauseHostClock_SDL3(false);
        EXPECT_NEAR(Vantic_VideoVSync(-1), count, 1);
        frames(20);
        EXPECT_NEAR(Vantic_VideoVSync(-1), count + 20, 1);
    }
}

TEST_F(PacingTest, LinesAreCountedByTheClockOrByTheReader) {
    frames(1);
    time_now += 6400 * US;
    EXPECT_EQ(Vantic_VideoVSync(1), 100);

    envSet("VANTIC_RASTER_CLOCK", "virtual");
    // Makes the next reading look at the environment again.
    gPacing.raster_is_virtual.reset();
    for (s32 picture = 0; picture < 2; picture++) {
        frames(1);
        for (s32 line = 0; line < 3; line++) {
            EXPECT_EQ(Vantic_VideoVSync(1), line);
        }
    }
    const s32 count = Vantic_VideoVSync(-1);
    // By the clock this second would be some 60 blanks; only the two frames may count.
    time_now += 1000 * MS;
    frames(2);
    EXPECT_EQ(Vantic_VideoVSync(-1), count + 2) << "a hitch must not change what a replay meets";
    // The fixture renews gPacing but not the environment, which later tests would read.
    envSet("VANTIC_RASTER_CLOCK", "host");
}

TEST_F(PacingTest, StatisticsTellTheFrame) {
    frames(2);
    VanticVideoStats stats;
    ASSERT_EQ(Vantic_VideoStats(&stats), 0);
    EXPECT_NEAR(stats.frameTimeUs, 16683, 5);
    EXPECT_LT(stats.drawTimeUs, 100);
    EXPECT_EQ(stats.usesDriverVsync, 0);
    EXPECT_EQ(Vantic_VideoStats(nullptr), -1);
}

} // namespace
