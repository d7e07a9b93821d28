// The kernel lock, critical sections, interrupt lines with their callbacks, and the work that waits for them.
#include "../lock_order.h"
#include "kernel_state.h"
#include "vantic/log.h"

#include <algorithm>
#include <bit>
#include <cassert>
#include <mutex>
#include <utility>

namespace kernel {

VanticLock* kernel_lock;
// The thread that holds kernel_lock, or 0. Relaxed access is enough to recognise oneself: a thread
// finds its own number here only if it stored it.
std::atomic<u64> lock_owner;
VanticBell* bell_events;
VanticBell* bell_irq;
VanticBell* bell_stopped;
// How often the owner has taken the lock; like the two flags below, it belongs to whoever holds
// the lock.
s32 lock_depth;
u8 in_interrupt;
u8 in_critical_section;
// Atomic so that GetIntrMask() can read it without the lock.
std::atomic<u32> irq_mask{1 << LINE_VBLANK};
// Lines that have fired and are not served yet. A masked line keeps its bit until the mask opens.
u32 irq_latched;

} // namespace kernel

using namespace kernel;

namespace {

constexpr s32 VSYNC_SLOTS = 8;
constexpr s32 GAME_VSYNC_SLOT = 4;
constexpr s32 DMA_CHANNELS = 7;
constexpr u32 LINE_BITS = (1 << LINE_COUNT) - 1;

// Declared ahead because the callback table starts out with it.
void VSyncDispatch();

// Only the vertical blank and the root counters are ever latched: other lines keep their callback, uncalled.
VanticCallback irq_callbacks[LINE_COUNT] = {VSyncDispatch};
VanticCallback vsync_callbacks[VSYNC_SLOTS];
u32 irq_saved_mask;
/// 1 while StopCallback() holds the callbacks back: the name, which says the opposite, is the console's.
u8 callbacks_running;

struct RaisedEvent {
    u32 eventClass, eventSpec;
};
// Events raised while no delivery was possible, oldest first, guarded by the kernel lock.
RaisedEvent pending[32];
s32 pending_len;

// Guarded by a lock of its own, so that any thread posts without waiting for the game. Nothing else is taken
// or called under it.
VanticLock* post_lock;
VanticCallback posted[16];
s32 posted_len;

VanticCallback dma_callbacks[DMA_CHANNELS];
// One bit per channel, so a channel that completes twice before its callback runs is called once.
u32 dma_pending;
u8 dma_dispatching;

void VSyncDispatch() {
    // Slots run in ascending order, each read when its turn comes: a callback can still change the
    // later ones for this same blank.
    for (VanticCallback callback : vsync_callbacks) {
        if (callback) {
            callback();
        }
    }
}

// Returns null when the queue is empty, which is unambiguous since Vantic_KernelPost() refuses
// null. The caller runs the function after post_lock is released.
VanticCallback _takePosted() {
    Vantic_OsLock(post_lock);
    VanticCallback first = nullptr;
    if (posted_len > 0) {
        first = posted[0];
        // The end is the old length, which then drops by one: of three entries, the last two move
        // down and two remain.
        std::copy(posted + 1, posted + posted_len--, posted);
    }
    Vantic_OsUnlock(post_lock);
    return first;
}

} // namespace

// Whoever uses the lock or the bells comes through here first; later calls cost little and change
// nothing.
void kernel::KernelInit() {
    static std::once_flag created;
    std::call_once(created, [] {
        post_lock = Vantic_OsLockCreate();
        bell_events = Vantic_OsBellCreate();
        bell_irq = Vantic_OsBellCreate();
        bell_stopped = Vantic_OsBellCreate();
        kernel_lock = Vantic_OsLockCreate();
        if (!post_lock || !bell_events || !bell_irq || !bell_stopped || !kernel_lock) {
            LOG(VANTIC_ERROR, "cannot create the kernel synchronisation objects");
        }
    });
}

// Makes the plain lock recursive: a thread that holds it already only raises the depth. Returns
// the new depth.
s32 KernelLock() {
    KernelInit();
    if (!lockHeld()) {
        // In audio-clock mode there is no second thread, and the mixer polls the counters under its lock.
        assert(audio::locks_held == 0 || audioClock());
        Vantic_OsLock(kernel_lock);
        lock_owner.store(Vantic_OsThreadSelf(), std::memory_order_relaxed);
    }
    return ++lock_depth;
}

void kernel::KernelUnlock() {
    if (--lock_depth <= 0) {
        lock_depth = 0;
        // Cleared before the unlock; afterwards the next holder may have stored its own number,
        // which this would wipe out.
        lock_owner.store(0, std::memory_order_relaxed);
        Vantic_OsUnlock(kernel_lock);
    }
}

// Sections do not nest. Inside a section or a callback this does nothing, so a single exit ends
// the section however often it was entered.
void Vantic_EnterCriticalSection() {
    if (!lockHeld()) {
        KernelLock();
        in_critical_section = 1;
    }
}

void Vantic_ExitCriticalSection() {
    // A callback holds the lock as well; leaving there must not end the section of the game that it
    // interrupts.
    if (lockHeld() && in_critical_section && !in_interrupt) {
        // Cleared first, because ServicePending() returns at once while it is set. The work then
        // runs before the lock is released.
        in_critical_section = 0;
        ServicePending();
        KernelUnlock();
    }
}

void kernel::ServiceLine(s32 line) {
    // Cleared before anything is called, so that the same line can fire again during its callback
    // and be served anew.
    irq_latched &= ~(1u << line);
    if (line == LINE_VBLANK) {
        deliver(EVENT_RCNT3, EVENT_SPEC_INTERRUPT);
        deliver(EVENT_VBLANK, EVENT_SPEC_GENERAL);
    } else if (line >= LINE_RCNT0 && line < LINE_RCNT0 + 3) {
        // The three counters map to consecutive classes, so line LINE_RCNT0 + 2 delivers
        // EVENT_RCNT0 + 2.
        deliver(EVENT_RCNT0 + static_cast<u32>(line - LINE_RCNT0), EVENT_SPEC_INTERRUPT);
    }
    if (irq_callbacks[line]) {
        irq_callbacks[line]();
    }
}

// Needs the kernel lock. Latched lines come first, the lowest number ahead, then raised events,
// then posted functions; whatever a callback adds is picked up by the loop, not by a nested call.
void kernel::ServicePending() {
    if (in_interrupt || in_critical_section) {
        return;
    }
    in_interrupt = 1;
    for (;;) {
        if (u32 lines = irq_mask & irq_latched) {
            ServiceLine(std::countr_zero(lines));
        } else if (pending_len > 0) {
            // Copied and removed before the delivery, since a handler may raise further events and
            // so write to the queue.
            RaisedEvent event = pending[0];
            std::copy(pending + 1, pending + pending_len--, pending);
            deliver(event.eventClass, event.eventSpec);
        } else if (VanticCallback function = _takePosted()) {
            do {
                function();
            } while ((function = _takePosted()));
        } else {
            break;
        }
    }
    in_interrupt = 0;
}

void Vantic_KernelRaise(u32 eventClass, u32 eventSpec) {
    Guard guard;
    // A full queue keeps its 32 older events and drops the new one.
    if (pending_len == std::ssize(pending)) {
        LOG(VANTIC_WARN, "dropped event %08X/%04X", eventClass, eventSpec);
    } else {
        pending[pending_len++] = {eventClass, eventSpec};
    }
    ServicePending();
}

// May be called from any thread: it takes only post_lock and does not wait for a holder of the
// kernel lock. At most 16 functions wait; a further one is dropped.
void Vantic_KernelPost(VanticCallback function) {
    if (!function) {
        return;
    }
    KernelInit();
    Vantic_OsLock(post_lock);
    bool full = posted_len == std::ssize(posted);
    if (!full) {
        posted[posted_len++] = function;
    }
    Vantic_OsUnlock(post_lock);
    // Logged only now, because nothing may be called under post_lock.
    if (full) {
        LOG(VANTIC_WARN, "dropped a posted interrupt");
    }
    StartIrqThread();
    Vantic_OsBellRing(bell_irq);
}

// The caller holds the lock. Work for a line that was latched while masked runs before this
// returns, unless a callback or a critical section is active.
void kernel::setMask(u32 mask) {
    irq_mask = mask;
    ServicePending();
    Vantic_OsBellRing(bell_irq);
}

s32 SetIntrMask(s32 mask) {
    Guard guard;
    u32 previous = irq_mask;
    // Bits beyond the last line are cut off, so a mask of -1 opens exactly the existing lines.
    setMask(static_cast<u32>(mask) & LINE_BITS);
    return static_cast<s32>(previous);
}

s32 GetIntrMask() {
    return static_cast<s32>(irq_mask.load());
}

VanticCallback InterruptCallback(s32 line, VanticCallback callback) {
    if (line < 0 || line >= LINE_COUNT) {
        return nullptr;
    }
    if (callback && line >= LINE_RCNT0 && line < LINE_RCNT0 + 3) {
        StartIrqThread();
    }
    Guard guard;
    // Stored before the mask changes: opening the line may serve a latched interrupt at once, and
    // that must reach the new callback. A null callback closes the line.
    VanticCallback previous = std::exchange(irq_callbacks[line], callback);
    u32 bit = 1u << line;
    setMask(callback ? irq_mask | bit : irq_mask & ~bit);
    return previous;
}

VanticCallback VSyncCallback(VanticCallback callback) {
    return VSyncCallbacks(GAME_VSYNC_SLOT, callback);
}

// Returns the callback replaced, or null, which stands for an empty slot as well as for a number
// out of range.
VanticCallback VSyncCallbacks(s32 slot, VanticCallback callback) {
    if (slot < 0 || slot >= VSYNC_SLOTS) {
        return nullptr;
    }
    Guard guard;
    return std::exchange(vsync_callbacks[slot], callback);
}

s32 StopCallback() {
    Guard guard;
    // A second stop would save the mask 0 over the real one, and RestartCallback() could not bring
    // the lines back.
    if (callbacks_running) {
        return 0;
    }
    irq_saved_mask = irq_mask;
    irq_mask = 0;
    // What was latched is forgotten. Raised events and posted functions stay queued and are not
    // held back by this.
    irq_latched = 0;
    callbacks_running = 1;
    return 1;
}

s32 RestartCallback() {
    Guard guard;
    if (!callbacks_running) {
        return 0;
    }
    callbacks_running = 0;
    setMask(irq_saved_mask);
    return 1;
}

// Works only after StopCallback(). It brings back the starting state of the lines instead of the
// saved mask, and leaves the DMA callbacks alone.
s32 ResetCallback() {
    Guard guard;
    if (!callbacks_running) {
        return 0;
    }
    std::ranges::fill(irq_callbacks, nullptr);
    std::ranges::fill(vsync_callbacks, nullptr);
    // Without this entry the line would stay open but none of the vertical blank slots would be
    // called.
    irq_callbacks[LINE_VBLANK] = VSyncDispatch;
    irq_mask = 1 << LINE_VBLANK;
    irq_latched = 0;
    callbacks_running = 0;
    return 1;
}

s32 CheckCallback() {
    // in_interrupt belongs to the holder of the lock, so another thread gets 0 even while a
    // callback runs.
    return lockHeld() && in_interrupt;
}

VanticCallback DMACallback(s32 channel, VanticCallback callback) {
    if (channel < 0 || channel >= DMA_CHANNELS) {
        return nullptr;
    }
    return std::exchange(dma_callbacks[channel], callback);
}

void Vantic_DmaComplete(u32 channel) {
    if (channel >= DMA_CHANNELS) {
        return;
    }
    dma_pending |= 1u << channel;
    // A callback may complete further transfers: the loop that called it goes on with them.
    if (dma_dispatching) {
        return;
    }
    dma_dispatching = 1;
    while (dma_pending) {
        s32 lowest = std::countr_zero(dma_pending);
        // Clears the lowest set bit, 0b1010 becoming 0b1000, before the callback runs, so that the
        // callback can complete its own channel again. Channels are served by number, not in the
        // order in which they completed.
        dma_pending &= dma_pending - 1;
        if (dma_callbacks[lowest]) {
            dma_callbacks[lowest]();
        }
    }
    dma_dispatching = 0;
}
