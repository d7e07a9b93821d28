// The console's events: sixteen slots that a program opens, enables, tests and waits on.
#include "kernel_state.h"
#include "vantic/log.h"

#include <iterator>

using namespace kernel;

namespace {

// A handle is this value plus the slot's index: 0xF1000003 is slot 3.
constexpr u32 EVENT_HANDLE = 0xF1000000;
// Its lower half is 0xFFFF, beyond the last slot, so the other calls refuse it if a program passes
// it on unchecked.
constexpr u32 NO_EVENT = 0xFFFFFFFF;

// A slot has exactly one of these at a time; they are compared as whole values, not as flags. Free
// is zero, so the static table starts out with all slots free.
enum KernelEventStatus : u32 {
    EVENT_FREE = 0,
    EVENT_DISABLED = 0x1000,
    EVENT_ENABLED = 0x2000,
    EVENT_READY = 0x4000,
};

/// The status changes without the lock, so that a test costs little; the rest is written under it.
struct KernelEvent {
    std::atomic<u32> status;
    u32 eventClass;
    u32 eventSpec;
    u32 mode;
    VanticCallback handler;
};
KernelEvent events[16];
// Threads inside WaitEvent(). Deliveries ring the bell only if there are some.
std::atomic<s32> event_waiters;

// Only the lower half of the handle is looked at.
KernelEvent* _slot(u32 event) {
    u32 index = event & 0xFFFF;
    return index < std::size(events) ? &events[index] : nullptr;
}

// Succeeds for one caller only, so a delivery is used up once even when two threads test the same
// event.
bool _change(KernelEvent& event, u32 from, u32 to) {
    return event.status.compare_exchange_strong(from, to);
}

s32 _setOpen(u32 handle, u32 status) {
    KernelEvent* event = _slot(handle);
    if (!event) {
        return 0;
    }
    u32 current = event->status;
    // A failed exchange reloads the current status, and the loop checks again for a free slot. A
    // plain store could bring back a slot that another thread closes at this moment.
    while (current != EVENT_FREE && !event->status.compare_exchange_weak(current, status)) {
    }
    return 1;
}

s32 _waitEnabled(KernelEvent& event) {
    for (;;) {
        if (_change(event, EVENT_READY, EVENT_ENABLED)) {
            return 1;
        }
        if (event.status != EVENT_ENABLED) {
            return 0;
        }
        // With a negative state this thread does the kernel's polling itself, hence the much
        // shorter wait. The time limits matter in both cases: DisableEvent() and CloseEvent() ring
        // no bell, so their effect may be noticed only when the wait runs out.
        if (irq_thread_state < 0) {
            Vantic_KernelPoll();
            Vantic_OsBellWait(bell_events, 1000);
        } else {
            Vantic_OsBellWait(bell_events, 100000);
        }
    }
}

} // namespace

// The caller holds the kernel lock. Every matching slot is served; one that is already ready is
// passed over, so deliveries do not add up.
void kernel::deliver(u32 eventClass, u32 eventSpec) {
    bool ready = false;
    for (KernelEvent& event : events) {
        if (event.status != EVENT_ENABLED || event.eventClass != eventClass || event.eventSpec != eventSpec) {
            continue;
        }
        if (event.mode == EVENT_MODE_HANDLER) {
            if (event.handler) {
                event.handler();
            }
        } else if (event.mode == EVENT_MODE_READY) {
            // Not a plain store: another thread may disable or close the event without the lock,
            // and that must win.
            ready |= _change(event, EVENT_ENABLED, EVENT_READY);
        }
    }
    if (ready && event_waiters != 0) {
        Vantic_OsBellRing(bell_events);
    }
}

void DeliverEvent(u32 eventClass, u32 eventSpec) {
    Guard guard;
    // A handler may deliver events itself. Putting back the outer value instead of 0 keeps
    // ServicePending() from running inside the callback that is still active.
    u8 outer = in_interrupt;
    in_interrupt = 1;
    deliver(eventClass, eventSpec);
    in_interrupt = outer;
    // What the handlers raised had to wait for them.
    ServicePending();
}

void UnDeliverEvent(u32 eventClass, u32 eventSpec) {
    Guard guard;
    for (KernelEvent& event : events) {
        if (event.eventClass == eventClass && event.eventSpec == eventSpec &&
            event.mode == EVENT_MODE_READY) {
            _change(event, EVENT_READY, EVENT_ENABLED);
        }
    }
}

// Takes the lowest free slot. Several events may share a class and spec, and each gets its own
// delivery.
u32 OpenEvent(u32 eventClass, u32 eventSpec, u32 mode, VanticCallback handler) {
    Guard guard;
    for (u32 index = 0; index < std::size(events); index++) {
        KernelEvent& event = events[index];
        if (event.status == EVENT_FREE) {
            event.eventClass = eventClass;
            event.eventSpec = eventSpec;
            event.mode = mode;
            event.handler = handler;
            // Written last, since other threads read the status without the lock: a slot looks
            // open only once its other fields are filled. It still needs EnableEvent() before
            // anything arrives.
            event.status = EVENT_DISABLED;
            return EVENT_HANDLE + index;
        }
    }
    return NO_EVENT;
}

s32 CloseEvent(u32 handle) {
    return _setOpen(handle, EVENT_FREE);
}

// On a ready event this also takes back the delivery that nobody has tested yet.
s32 EnableEvent(u32 handle) {
    return _setOpen(handle, EVENT_ENABLED);
}

s32 DisableEvent(u32 handle) {
    return _setOpen(handle, EVENT_DISABLED);
}

s32 TestEvent(u32 handle) {
    KernelEvent* event = _slot(handle);
    if (!event) {
        return 0;
    }
    if (_change(*event, EVENT_READY, EVENT_ENABLED)) {
        return 1;
    }
    // Lets a program that loops over TestEvent() drive the kernel. What the poll delivers shows at
    // the next call.
    if (irq_thread_state < 0) {
        Vantic_KernelPoll();
    }
    return 0;
}

s32 WaitEvent(u32 handle) {
    KernelEvent* event = _slot(handle);
    if (!event) {
        return 0;
    }
    // Comes before the checks on the lock, so an event that is already ready is answered even
    // inside a callback.
    if (_change(*event, EVENT_READY, EVENT_ENABLED)) {
        return 1;
    }
    if (event->status != EVENT_ENABLED) {
        return 0;
    }
    KernelInit();
    // A critical section accounts for one level of the lock; a greater depth means that a callback
    // or another kernel call is below this one.
    bool locked = lockHeld();
    // A callback keeps the lock that every delivery needs, so it would wait for ever.
    if (locked && lock_depth > in_critical_section) {
        LOG(VANTIC_WARN, "event %08X cannot arrive inside a callback", handle);
        return 0;
    }
    // Leaving the section also runs the work held back by it, which may deliver this very event
    // before the wait begins.
    if (locked) {
        Vantic_ExitCriticalSection();
    }
    // Counted before the status is looked at again, so that a delivery from now on either is seen
    // there or sees the waiter and rings.
    event_waiters++;
    s32 delivered = _waitEnabled(*event);
    event_waiters--;
    if (locked) {
        Vantic_EnterCriticalSection();
    }
    return delivered;
}
