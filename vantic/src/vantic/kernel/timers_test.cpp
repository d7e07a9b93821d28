/*
 * Drives the root counters through rates, deadlines, stalls, masking and clock changes. start()
 * ties expire() to a counter's interrupt line and arms the counter; expire() counts in `expiries`,
 * which is atomic because the interrupt thread may run it. Most tests move time by mixed samples,
 * so their counts are exact; the last two follow the host's clock and can only wait for a count or
 * bound it.
 */
#include "kernel_fixture.h"

#include <atomic>
#include <chrono>
#include <thread>

namespace {

constexpr u32 SYSTEM_CLOCK = 0x0001;
constexpr u32 INTERRUPT = 0x1000;

std::atomic<s32> expiries;
void expire() {
    expiries++;
}

void sleepMs(s32 milliseconds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

class TimersTest : public KernelTest {
protected:
    TimersTest() { expiries = 0; }

    static void start(u32 counter, u32 target, u32 mode) {
        InterruptCallback(static_cast<s32>(4 + counter), expire);
        ASSERT_EQ(SetRCnt(EVENT_RCNT0 + counter, target, mode | INTERRUPT), 1);
    }
};

TEST_F(TimersTest, CountersKeepTheirRates) {
    struct Case {
        u32 counter, target, mode;
        s32 inTenSeconds;
    };
    for (const Case& row : {
             Case{0, 33558, 0, 2000},                                // pixel clock
             Case{1, 15734, 0, 10},                                  // lines
             Case{2, 42336, 0, 1000},                                // an eighth of the system clock
             Case{2, 33869, SYSTEM_CLOCK, 9999}, Case{2, 0, 0, 645}, // 0 counts as 65536: 15,479.97 us
             Case{2, 100, 0, 312500},                                // never faster than every 32 us
         }) {
        expiries = 0;
        start(row.counter, row.target, row.mode);
        // Comes to 441,000 whole samples, exactly ten seconds. The tenth second and the 312,500th
        // period of 32 us end on the last microsecond and still count, as a counter is due at its
        // deadline.
        advance(10000010);
        EXPECT_EQ(expiries, row.inTenSeconds) << row.counter << ", " << row.target;
        // Mode 0 disarms the counter, or its expiries would count in the next row.
        SetRCnt(EVENT_RCNT0 + row.counter, 0, 0);
    }
    EXPECT_EQ(SetRCnt(EVENT_RCNT3, 1, INTERRUPT), 0);
}

TEST_F(TimersTest, TheMixerStopsAtTheDeadline) {
    start(2, 4234, 0); // 1000 us
    // 1000 us are 44.1 samples, rounded up to 45; 44 samples reach only 997 us.
    EXPECT_EQ(Vantic_KernelAudioBatch(883), 45u);
    Vantic_KernelAdvanceAudio(44);
    EXPECT_EQ(expiries, 0);
    Vantic_KernelAdvanceAudio(1);
    EXPECT_EQ(expiries, 1);
}

TEST_F(TimersTest, AShortStallIsMadeUpForAndALongOneIsNot) {
    start(2, 42336, 0); // 10 ms
    // One step, as advance() would stop at each deadline. These 15 expiries are less than 200 ms
    // late and all run; after the second step the next is 250 ms late, so it runs once and the
    // beat starts anew.
    Vantic_KernelAdvanceAudio(44100 * 155 / 1000);
    EXPECT_EQ(expiries, 15);
    Vantic_KernelAdvanceAudio(44100 * 255 / 1000);
    EXPECT_EQ(expiries, 16);
}

TEST_F(TimersTest, ACountStaysBelowItsTarget) {
    SetRCnt(EVENT_RCNT1, 100, 0);
    s32 highest = 0;
    for (s32 i = 0; i < 1000; i++) {
        Vantic_KernelAdvanceAudio(1);
        highest = std::max(highest, GetRCnt(EVENT_RCNT1));
    }
    EXPECT_EQ(highest, 99);
    ResetRCnt(EVENT_RCNT1);
    EXPECT_EQ(GetRCnt(EVENT_RCNT1), 0);
}

TEST_F(TimersTest, AMaskedCounterArrivesWhenItIsStarted) {
    start(2, 42336, 0);
    // Two periods pass while masked, but the line has one latch bit, so one call arrives.
    StopRCnt(EVENT_RCNT2);
    advance(25000);
    EXPECT_EQ(expiries, 0);
    EXPECT_EQ(StartRCnt(EVENT_RCNT2), 1);
    EXPECT_EQ(expiries, 1);
    EXPECT_EQ(StartRCnt(EVENT_RCNT3), 0);
}

TEST_F(TimersTest, TheInterruptThreadKeepsOutOfCriticalSectionsAndEnds) {
    useHostClock();
    start(2, 4234, 0); // 1 ms
    while (expiries < 3) {
        sleepMs(1);
    }
    Vantic_EnterCriticalSection();
    s32 before = expiries;
    sleepMs(10);
    EXPECT_EQ(expiries, before);
    Vantic_ExitCriticalSection();
    while (expiries < before + 8) {
        sleepMs(1);
    }

    Vantic_EnterCriticalSection();
    Vantic_KernelStop();
    EXPECT_FALSE(kernel::lockHeld());
    before = expiries;
    sleepMs(10);
    EXPECT_EQ(expiries, before);
}

TEST_F(TimersTest, TheHostClockPausesAndRunsFaster) {
    useHostClock();
    // A period of 65,536 lines lasts 4.2 s, so the count does not wrap during the test.
    SetRCnt(EVENT_RCNT1, 0, 0); // 15.734 counts a millisecond
    Vantic_KernelPauseHostClock(1);
    s32 paused = GetRCnt(EVENT_RCNT1);
    sleepMs(20);
    EXPECT_EQ(GetRCnt(EVENT_RCNT1), paused);

    Vantic_KernelSetHostClockSpeed(4);
    u64 start = Vantic_OsNowUs();
    Vantic_KernelPauseHostClock(0);
    sleepMs(20);
    s32 counted = GetRCnt(EVENT_RCNT1) - paused;
    u64 elapsed = Vantic_OsNowUs() - start;
    // The fixture's reset() leaves the speed alone, so it is put back here.
    Vantic_KernelSetHostClockSpeed(1);
    EXPECT_GE(counted, 4 * 20 * 15);
    EXPECT_LE(counted, static_cast<s32>(4 * elapsed * 15734 / 1000000) + 1);
}

} // namespace
