/*
 * Checks when callbacks run and what holds them back: critical sections, masks, stopped callbacks
 * and full queues. Most tests install one counting function in several places, cause interrupts
 * while something blocks them, and compare the count before and after the block is lifted. The
 * last test records the order of DMA callbacks instead.
 */
#include "kernel_fixture.h"

#include <vector>

namespace {

s32 calls;
void count() {
    calls++;
}

class InterruptsTest : public KernelTest {
protected:
    // The counter is shared by all tests, so each one starts it afresh.
    InterruptsTest() { calls = 0; }

    // Handler mode calls the function at each delivery and leaves the event enabled, so it can
    // count repeated raises.
    static void openHandler(VanticCallback handler) {
        EnableEvent(OpenEvent(EVENT_SPU, EVENT_SPEC_GENERAL, EVENT_MODE_HANDLER, handler));
    }
    static void raise() { Vantic_KernelRaise(EVENT_SPU, EVENT_SPEC_GENERAL); }
};

TEST_F(InterruptsTest, WorkWaitsForTheEndOfACriticalSection) {
    openHandler(count);
    VSyncCallback(count);
    Vantic_EnterCriticalSection();
    raise();
    Vantic_KernelPost(count);
    Vantic_KernelVBlank();
    EXPECT_EQ(calls, 0);
    Vantic_ExitCriticalSection();
    // One call each from the raised event, the posted function and the vertical blank.
    EXPECT_EQ(calls, 3);
}

TEST_F(InterruptsTest, ACallbackCannotEndTheSectionOfTheGame) {
    openHandler([] {
        EXPECT_EQ(CheckCallback(), 1);
        // Neither call has an effect here: the lock is already held, and leaving is refused while
        // a callback runs.
        Vantic_EnterCriticalSection();
        Vantic_ExitCriticalSection();
        EXPECT_TRUE(kernel::lockHeld());
    });
    Vantic_EnterCriticalSection();
    DeliverEvent(EVENT_SPU, EVENT_SPEC_GENERAL);
    EXPECT_TRUE(kernel::lockHeld());
    // The delivery is over, so the thread still holds the lock but is no longer in a callback.
    EXPECT_EQ(CheckCallback(), 0);
    Vantic_ExitCriticalSection();
    EXPECT_FALSE(kernel::lockHeld());
}

TEST_F(InterruptsTest, FullQueuesDropTheNewest) {
    openHandler(count);
    Vantic_EnterCriticalSection();
    // Inside the section nothing is delivered, so the queue fills up; the 33rd event finds all 32
    // places taken.
    for (s32 i = 0; i < 33; i++) {
        raise();
    }
    Vantic_ExitCriticalSection();
    EXPECT_EQ(calls, 32);

    calls = 0;
    Vantic_EnterCriticalSection();
    for (s32 i = 0; i < 17; i++) {
        Vantic_KernelPost(count);
    }
    Vantic_ExitCriticalSection();
    EXPECT_EQ(calls, 16);
}

TEST_F(InterruptsTest, AMaskedBlankArrivesWhenTheLineIsOpened) {
    VSyncCallback(count);
    // The former mask: only the vertical blank, bit 0, is open at the start.
    EXPECT_EQ(SetIntrMask(0), 1);
    Vantic_KernelVBlank();
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(SetIntrMask(-1), 0);
    // The blank was latched while masked and is served inside SetIntrMask() itself.
    EXPECT_EQ(calls, 1);
    // All eleven lines, though the mask asked for was -1.
    EXPECT_EQ(GetIntrMask(), 0x7FF);
}

TEST_F(InterruptsTest, StoppedCallbacksComeBackAsTheyWereOrCleared) {
    // Nothing is stopped yet, so the reset is refused.
    EXPECT_EQ(ResetCallback(), 0);
    EXPECT_EQ(VSyncCallback(count), nullptr);
    EXPECT_EQ(VSyncCallback(count), count);
    EXPECT_EQ(InterruptCallback(2, count), nullptr);
    EXPECT_EQ(StopCallback(), 1);
    EXPECT_EQ(StopCallback(), 0);
    Vantic_KernelVBlank();
    EXPECT_EQ(calls, 0);

    EXPECT_EQ(RestartCallback(), 1);
    EXPECT_EQ(RestartCallback(), 0);
    EXPECT_EQ(GetIntrMask(), 1 << 2 | 1);
    Vantic_KernelVBlank();
    EXPECT_GT(calls, 0);

    StopCallback();
    EXPECT_EQ(ResetCallback(), 1);
    EXPECT_EQ(GetIntrMask(), 1);
    // Null shows that the reset emptied the slot; a mere restart would have kept the callback.
    EXPECT_EQ(VSyncCallback(nullptr), nullptr);
    // Lines run from 0 to 10, so 11 is refused.
    EXPECT_EQ(InterruptCallback(11, count), nullptr);
}

TEST_F(InterruptsTest, TransfersThatACallbackEndsFollowInOrder) {
    static std::vector<s32> order;
    order.clear();
    DMACallback(0, [] {
        order.push_back(0);
        if (order.size() == 1) {
            // Both completions only set their bits, since channel 0 is still being served; hence
            // -1 comes next. The loop then takes the lowest bit first: channel 0 again, then
            // channel 1.
            Vantic_DmaComplete(1);
            Vantic_DmaComplete(0);
            order.push_back(-1);
        }
    });
    DMACallback(1, [] { order.push_back(1); });
    Vantic_DmaComplete(0);
    EXPECT_EQ(order, (std::vector<s32>{0, -1, 0, 1}));
    // ResetCallback() does not touch the DMA callbacks, so the test removes its own.
    DMACallback(0, nullptr);
    DMACallback(1, nullptr);
}

} // namespace
