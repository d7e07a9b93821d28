// Root counters over the host's time, the thread that serves them, and time that follows the mixed sound
// instead.
#include "kernel_state.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace kernel {

std::atomic<s32> irq_thread_state;
std::atomic<s32> audio_clock{-1};

} // namespace kernel

using namespace kernel;

namespace {

constexpr u32 COUNTERS = 3;
constexpr u32 RCNT_SYSTEM_CLOCK = 0x0001;
constexpr u32 RCNT_INTERRUPT = 0x1000;

// Counts per second.
constexpr u32 SYSTEM_CLOCK_RATE = 33868800;
constexpr u32 PIXEL_CLOCK_RATE = 6711647;
constexpr u32 LINE_RATE_NTSC = 15734;
constexpr u32 LINE_RATE_PAL = 15625;
constexpr u32 SYSTEM_CLOCK_EIGHTH_RATE = SYSTEM_CLOCK_RATE / 8;

constexpr u32 SAMPLE_RATE = 44100;
constexpr u32 MIN_PERIOD_US = 32;
/// A counter that is later than this has slept through a stall, which must not end in a burst of interrupts.
constexpr u64 MAX_LATE_US = 200000;
constexpr u32 MAX_SLEEP_US = 0x7FFFFFFF;

struct RootCounter {
    u64 base_us;
    u64 deadline_us;
    /// 0 until the counter is set.
    u32 period_us;
    /// What the whole microseconds of a period leave over, in 1/rate of one.
    u32 fraction_step;
    u32 fraction_sum;
    u32 rate;
    /// Counts per microsecond with 15 fractional bits.
    u32 rate_q15;
    u32 target;
    s32 interrupt;

    bool armed() const { return period_us != 0 && interrupt; }

    void restart(u64 now) {
        base_us = now;
        deadline_us = now + period_us;
        fraction_sum = 0;
    }

    void nextPeriod() {
        base_us = deadline_us;
        deadline_us += period_us;
        fraction_sum += fraction_step;
        if (fraction_sum >= rate) {
            fraction_sum -= rate;
            deadline_us++;
        }
    }
};
RootCounter counters[COUNTERS];
s32 rcnt_auto_ack[COUNTERS + 1] = {1, 1, 1, 1};

// The host's time, changed with the kernel lock held and read without it by whoever polls.
std::atomic<s32> host_clock_speed{1};
std::atomic<s32> host_clock_paused;
std::atomic<u64> host_clock_frozen_us;
std::atomic<u64> host_clock_offset_us;
std::atomic<u64> audio_time_us;
u32 audio_time_fraction;
/// When the nearest counter expires; 0 asks for a look at once.
std::atomic<u64> poll_deadline_us;

u64 _scaledUs() {
    return Vantic_OsNowUs() * static_cast<u64>(host_clock_speed.load());
}

u64 host_now() {
    if (audioClock()) {
        return audio_time_us;
    }
    return host_clock_paused ? host_clock_frozen_us.load() : _scaledUs() - host_clock_offset_us;
}

u32 _counterRate(u32 counter, u32 mode) {
    if (mode & RCNT_SYSTEM_CLOCK) {
        return SYSTEM_CLOCK_RATE;
    }
    switch (counter) {
    case 0:
        return PIXEL_CLOCK_RATE;
    case 1:
        return GetVideoMode() == 1 ? LINE_RATE_PAL : LINE_RATE_NTSC;
    default:
        return SYSTEM_CLOCK_EIGHTH_RATE;
    }
}

void _expire(u32 counter, u64 now) {
    RootCounter& timer = counters[counter];
    if (timer.armed() && now > timer.deadline_us + MAX_LATE_US) {
        timer.deadline_us = now;
        timer.fraction_sum = 0;
    }
    // The callback may set the counter anew.
    while (timer.armed() && now >= timer.deadline_us) {
        timer.nextPeriod();
        s32 line = LINE_RCNT0 + static_cast<s32>(counter);
        if (irq_mask & 1u << line) {
            ServiceLine(line);
        } else {
            irq_latched |= 1u << line;
        }
    }
}

/// The counter's interrupt line in a mask. Counter 3 is the vertical blank and has no timer.
u32 _lineBit(u32 counter) {
    return 1u << (counter == COUNTERS ? LINE_VBLANK : LINE_RCNT0 + counter);
}

/// Runs what is due; false when no counter is armed, else `nearest` is the next expiry.
bool ServiceTimers(u64& nearest) {
    Guard guard;
    u64 now = host_now();
    in_interrupt = 1;
    for (u32 counter = 0; counter < COUNTERS; counter++) {
        _expire(counter, now);
    }
    in_interrupt = 0;

    bool armed = false;
    nearest = now + MAX_SLEEP_US;
    for (const RootCounter& timer : counters) {
        if (timer.armed()) {
            armed = true;
            nearest = std::min(nearest, timer.deadline_us);
        }
    }
    poll_deadline_us = nearest;
    ServicePending();
    return armed;
}

/// Host microseconds until the counters want a look, 0 when that is now.
u32 _sleepUs(u64 nearest) {
    if (host_clock_paused) {
        return VANTIC_WAIT_FOREVER;
    }
    s64 ahead = static_cast<s64>(nearest - host_now()) / host_clock_speed;
    return static_cast<u32>(std::clamp<s64>(ahead, 0, MAX_SLEEP_US));
}

// Every change to counters, mask, posted work or time rings the bell, which ends the sleep.
void IrqThread() {
    while (irq_thread_state == 1) {
        u64 nearest;
        u32 sleep = ServiceTimers(nearest) ? _sleepUs(nearest) : VANTIC_WAIT_FOREVER;
        if (sleep > 0) {
            Vantic_OsBellWait(bell_irq, sleep);
        }
    }
    Vantic_OsBellRing(bell_stopped);
}

} // namespace

bool kernel::audioClock() {
    s32 decided = audio_clock.load(std::memory_order_relaxed);
    if (decided < 0) {
        const char* clock = envGet("VANTIC_AUDIO_CLOCK");
        s32 follows = clock && std::strcmp(clock, "video") == 0;
        // Another thread may have decided meanwhile: `decided` is then its answer.
        if (audio_clock.compare_exchange_strong(decided, follows)) {
            decided = follows;
        }
    }
    return decided == 1;
}

void kernel::StartIrqThread() {
    KernelInit();
    s32 notNeededYet = 0;
    s32 state = audioClock() ? -1 : 1;
    if (irq_thread_state.compare_exchange_strong(notNeededYet, state) && state == 1 &&
        Vantic_OsThreadStart(IrqThread, "vantic_irq") != 0) {
        irq_thread_state = -1;
    }
}

void Vantic_KernelStop() {
    // The thread sees this state and ends; nothing starts another one.
    bool running = irq_thread_state.exchange(-1) == 1;
    if (lockHeld()) {
        // It needs the lock to get that far, and the caller, who ends the program, no longer does.
        in_critical_section = 0;
        lock_depth = 1;
        KernelUnlock();
    }
    if (running) {
        Vantic_OsBellRing(bell_irq);
        Vantic_OsBellWait(bell_stopped, 1000000);
    }
}

void Vantic_KernelPoll() {
    // Busy loops end up here: mostly this is one look at the clock.
    if (irq_thread_state == 0 || (!audioClock() && host_now() < poll_deadline_us) || lockHeld()) {
        return;
    }
    u64 nearest;
    ServiceTimers(nearest);
}

s32 SetRCnt(u32 counter, u32 target, u32 mode) {
    counter &= 0xFFFF;
    if (counter >= COUNTERS) {
        return 0;
    }
    StartIrqThread();
    Guard guard;
    RootCounter& timer = counters[counter];
    timer.rate = _counterRate(counter, mode);
    timer.rate_q15 = static_cast<u32>(u64{timer.rate} * 32768 / 1000000);
    timer.target = target & 0xFFFF ? target & 0xFFFF : 0x10000;
    u64 period = u64{timer.target} * 1000000;
    timer.period_us = static_cast<u32>(period / timer.rate);
    timer.fraction_step = static_cast<u32>(period % timer.rate);
    if (timer.period_us < MIN_PERIOD_US) {
        timer.period_us = MIN_PERIOD_US;
        timer.fraction_step = 0;
    }
    timer.interrupt = (mode & RCNT_INTERRUPT) != 0;
    return ResetRCnt(counter);
}

s32 GetRCnt(u32 counter) {
    counter &= 0xFFFF;
    if (counter >= COUNTERS) {
        return 0;
    }
    Guard guard;
    const RootCounter& timer = counters[counter];
    if (timer.period_us == 0) {
        return 0;
    }
    u32 elapsed = static_cast<u32>((host_now() - timer.base_us) % timer.period_us);
    return static_cast<s32>(std::min(elapsed * timer.rate_q15 >> 15, timer.target - 1));
}

s32 ResetRCnt(u32 counter) {
    counter &= 0xFFFF;
    if (counter >= COUNTERS) {
        return 0;
    }
    Guard guard;
    counters[counter].restart(host_now());
    poll_deadline_us = 0;
    Vantic_OsBellRing(bell_irq);
    return 1;
}

s32 StartRCnt(u32 counter) {
    counter &= 0xFFFF;
    if (counter > COUNTERS) {
        return 0;
    }
    Guard guard;
    setMask(irq_mask | _lineBit(counter));
    return counter < COUNTERS;
}

s32 StopRCnt(u32 counter) {
    counter &= 0xFFFF;
    if (counter > COUNTERS) {
        return 0;
    }
    Guard guard;
    setMask(irq_mask & ~_lineBit(counter));
    return 1;
}

s32 ChangeClearRCnt(u32 counter, s32 value) {
    counter &= 0xFFFF;
    if (counter > COUNTERS) {
        return 0;
    }
    Guard guard;
    return std::exchange(rcnt_auto_ack[counter], value);
}

void Vantic_KernelPauseHostClock(s32 paused) {
    if (audioClock()) {
        return;
    }
    Guard guard;
    if (paused && !host_clock_paused) {
        host_clock_frozen_us = host_now();
        host_clock_paused = 1;
    } else if (!paused && host_clock_paused) {
        host_clock_offset_us = _scaledUs() - host_clock_frozen_us;
        host_clock_paused = 0;
    }
    Vantic_OsBellRing(bell_irq);
}

void Vantic_KernelSetHostClockSpeed(s32 factor) {
    if (audioClock() || factor < 1) {
        return;
    }
    Guard guard;
    u64 now = host_now();
    host_clock_speed = factor;
    if (!host_clock_paused) {
        host_clock_offset_us = _scaledUs() - now;
    }
    Vantic_OsBellRing(bell_irq);
}

u32 Vantic_KernelAudioBatch(u32 maxSamples) {
    if (!audioClock()) {
        return maxSamples;
    }
    Vantic_KernelPoll();
    if (irq_thread_state == 0) {
        return maxSamples;
    }
    if (poll_deadline_us <= audio_time_us) {
        return 1;
    }
    // The samples that reach the deadline, rounded up.
    u64 untilDeadline = (poll_deadline_us - audio_time_us) * SAMPLE_RATE - audio_time_fraction + 999999;
    return static_cast<u32>(std::min<u64>(std::max<u64>(untilDeadline / 1000000, 1), maxSamples));
}

void Vantic_KernelAdvanceAudio(u32 samples) {
    if (!audioClock()) {
        return;
    }
    u64 time = u64{samples} * 1000000 + audio_time_fraction;
    audio_time_us += time / SAMPLE_RATE;
    audio_time_fraction = static_cast<u32>(time % SAMPLE_RATE);
    Vantic_KernelPoll();
}
