// Brings the kernel to its first state for a test, with time that moves only by Vantic_KernelAdvanceAudio().
#pragma once

#include "kernel_state.h"

#include <gtest/gtest.h>

class KernelTest : public testing::Test {
protected:
    KernelTest() { reset(1); }
    ~KernelTest() override { reset(clockBefore_); }

    /// Goes over to the host's time, with an interrupt thread.
    void useHostClock() { reset(0); }

    /// Mixes that much time, in the steps that the sound output takes.
    static void advance(u32 microseconds) {
        for (u32 samples = static_cast<u32>(u64{microseconds} * 44100 / 1000000); samples > 0;) {
            u32 batch = Vantic_KernelAudioBatch(samples);
            Vantic_KernelAdvanceAudio(batch);
            samples -= batch;
        }
    }

private:
    static void reset(s32 audioClock) {
        Vantic_KernelStop();
        for (u32 event = 0; event < 16; event++) {
            CloseEvent(event);
        }
        for (u32 counter = EVENT_RCNT0; counter <= EVENT_RCNT2; counter++) {
            SetRCnt(counter, 0, 0);
        }
        StopCallback();
        ResetCallback();
        kernel::audio_clock = audioClock;
        kernel::irq_thread_state = 0;
    }

    s32 clockBefore_ = kernel::audio_clock;
};
