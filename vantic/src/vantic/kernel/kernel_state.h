// What the kernel's files share: the lock, the interrupt lines, servicing and the interrupt thread.
#pragma once

#include "vantic/kernel.h"
#include "vantic/os.h"
#include <atomic>

namespace kernel {

constexpr const char* LOG_SOURCE = "vantic\\src\\vantic\\kernel";

// Interrupt lines, numbered as on the console.
constexpr s32 LINE_VBLANK = 0;
constexpr s32 LINE_RCNT0 = 4;
constexpr s32 LINE_COUNT = 11;

/// Stands for the console's disabled interrupts. Whoever runs interrupt work holds it.
extern VanticLock* kernel_lock;
extern std::atomic<u64> lock_owner;
extern VanticBell* bell_events;
extern VanticBell* bell_irq;
/// Rung by the interrupt thread as the last thing it does.
extern VanticBell* bell_stopped;

// Changed with the kernel lock held.
extern s32 lock_depth;
extern u8 in_interrupt;
extern u8 in_critical_section;
extern std::atomic<u32> irq_mask;
extern u32 irq_latched;

/// 0 before the interrupt thread was needed, 1 while it runs, -1 when there is none: the counters are then
/// polled.
extern std::atomic<s32> irq_thread_state;
/// 1 when time follows the mixed samples, 0 when it follows the host, -1 before the first use decides.
extern std::atomic<s32> audio_clock;

/// Creates the locks and bells at the first use, whichever thread that comes from.
void KernelInit();
void KernelUnlock();

inline bool lockHeld() {
    return lock_owner.load(std::memory_order_relaxed) == Vantic_OsThreadSelf();
}

/// Holds the kernel lock for a scope.
class Guard {
public:
    Guard() { KernelLock(); }
    ~Guard() { KernelUnlock(); }
    Guard(const Guard&) = delete;
    Guard& operator=(const Guard&) = delete;
};

// These four want the kernel lock held.
/// Marks every enabled slot of this class and cause, or calls its handler.
void deliver(u32 eventClass, u32 eventSpec);
void ServiceLine(s32 line);
/// Runs latched lines, raised events and posted functions; inside a critical section they go on waiting.
void ServicePending();
void setMask(u32 mask);

/// Does nothing after the first time.
void StartIrqThread();
/// Whether time follows the mixed samples; the first call decides.
bool audioClock();

} // namespace kernel
