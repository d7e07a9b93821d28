/*
 * Checks the life of an event through the public calls: slots are opened, enabled, delivered to,
 * tested and closed. Deliveries come directly, from a second thread or from within a callback, so
 * the waits are also tried against the kernel lock. The tests with a second thread join it before
 * they end.
 */
#include "kernel_fixture.h"

#include <chrono>
#include <thread>

namespace {

constexpr u32 CLASS = EVENT_SPU;
constexpr u32 SPEC = EVENT_SPEC_TRANSFER_END;

class EventsTest : public KernelTest {
protected:
    static u32 open() {
        u32 event = OpenEvent(CLASS, SPEC, EVENT_MODE_READY, nullptr);
        EnableEvent(event);
        return event;
    }
};

TEST_F(EventsTest, SlotsRunOutAndAreUsedAgain) {
    for (u32 slot = 0; slot < 16; slot++) {
        EXPECT_EQ(OpenEvent(CLASS, SPEC, EVENT_MODE_READY, nullptr), 0xF1000000 + slot);
    }
    // All sixteen slots are taken, so no handle is left.
    EXPECT_EQ(OpenEvent(CLASS, SPEC, EVENT_MODE_READY, nullptr), 0xFFFFFFFF);
    EXPECT_EQ(CloseEvent(0xF1000003), 1);
    EXPECT_EQ(OpenEvent(CLASS, SPEC, EVENT_MODE_READY, nullptr), 0xF1000003);
    // Index 16, the first one past the table.
    EXPECT_EQ(CloseEvent(0xF1000010), 0);
}

TEST_F(EventsTest, OnlyAnEnabledEventArrivesAndOnlyOnce) {
    u32 event = OpenEvent(CLASS, SPEC, EVENT_MODE_READY, nullptr);
    DeliverEvent(CLASS, SPEC);
    EXPECT_EQ(TestEvent(event), 0) << "not enabled yet";

    EnableEvent(event);
    DeliverEvent(CLASS, EVENT_SPEC_GENERAL);
    DeliverEvent(EVENT_CDROM, SPEC);
    EXPECT_EQ(TestEvent(event), 0) << "another cause or class";
    DeliverEvent(CLASS, SPEC);
    // The second delivery finds the event ready already and is lost, so only one of the two tests
    // below succeeds.
    DeliverEvent(CLASS, SPEC);
    EXPECT_EQ(TestEvent(event), 1);
    EXPECT_EQ(TestEvent(event), 0);

    // The plus turns each lambda into a plain function pointer; without it the two would have
    // different types and could not share a list.
    for (auto* takeBack :
         {+[](u32) { UnDeliverEvent(CLASS, SPEC); }, +[](u32 handle) { EnableEvent(handle); }}) {
        DeliverEvent(CLASS, SPEC);
        takeBack(event);
        EXPECT_EQ(TestEvent(event), 0);
    }

    CloseEvent(event);
    // The answer is 1 because the handle names a slot, not because anything was enabled.
    EXPECT_EQ(EnableEvent(event), 1);
    DeliverEvent(CLASS, SPEC);
    EXPECT_EQ(TestEvent(event), 0) << "a free slot stays free";
}

TEST_F(EventsTest, AWaitLeavesTheCriticalSectionToOtherThreads) {
    useHostClock();
    u32 event = open();
    Vantic_EnterCriticalSection();
    // Raising needs the kernel lock, which this thread holds until WaitEvent() leaves the critical
    // section. Without that the event could never arrive.
    std::thread other([] { Vantic_KernelRaise(CLASS, SPEC); });
    EXPECT_EQ(WaitEvent(event), 1);
    // The wait has to enter the section again before it returns.
    EXPECT_TRUE(kernel::lockHeld());
    Vantic_ExitCriticalSection();
    EXPECT_FALSE(kernel::lockHeld());
    other.join();
}

TEST_F(EventsTest, AWaitEndsWhenTheEventIsDisabled) {
    useHostClock();
    u32 event = open();
    std::thread other([event] {
        // Gives the wait time to begin. Should the event be disabled earlier, WaitEvent() returns
        // 0 as well, so the result does not hang on the timing.
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        DisableEvent(event);
    });
    EXPECT_EQ(WaitEvent(event), 0);
    other.join();
}

TEST_F(EventsTest, ACallbackNeverWaits) {
    // Static, because a callback is a plain function pointer and its lambda can capture nothing.
    static u32 awaited;
    static s32 result;
    awaited = open();
    // WaitEvent() returns 0 or 1, so -1 would show that the callback never ran.
    result = -1;
    // Raised events arrive after the callback only, so this wait would never end.
    VSyncCallback([] {
        Vantic_KernelRaise(CLASS, SPEC);
        result = WaitEvent(awaited);
    });
    Vantic_KernelVBlank();
    EXPECT_EQ(result, 0);
    // The raised event was queued during the callback and delivered once it had returned.
    EXPECT_EQ(TestEvent(awaited), 1);
}

} // namespace
