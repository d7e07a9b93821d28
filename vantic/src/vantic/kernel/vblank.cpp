// The vertical blank as the game meets it: the frame's wait, the controllers, and the blanks that it slept
// through.
#include "kernel_state.h"
#include "vantic/libcd.h"
#include "vantic/pads.h"
#include "vantic/video.h"

#include <algorithm>
#include <utility>

// A program without the hook leaves it null.
[[gnu::weak]] void Vantic_PadsOverride(s32 port, u8* buffer, s32 length);

using namespace kernel;

namespace {

/// After a longer pause the game gets these and goes on: it must not run through the rest in one go.
constexpr u32 MAX_BLANKS_AT_ONCE = 3;

VanticCallback g_VanticVsyncCb;
/// The blank at which the last wait was due, from which the next one counts.
s32 last_vsync_count;
/// The last blank that the game was told of.
s32 seen;
u8 in_irq;

void _receivePads() {
    for (s32 port = 0; port < 2; port++) {
        u8* buffer = pad_buffers[port];
        s32 length = pad_buffer_lens[port];
        if (!buffer) {
            continue;
        }
        Vantic_PadsGet(static_cast<u32>(port), buffer, length);
        if (Vantic_PadsOverride) {
            Vantic_PadsOverride(port, buffer, length);
        }
    }
}

} // namespace

VanticCallback Vantic_SetVSyncCb(VanticCallback callback) {
    return std::exchange(g_VanticVsyncCb, callback);
}

void Vantic_KernelVBlank() {
    Vantic_KernelPoll();
    Guard guard;
    irq_latched |= 1u << LINE_VBLANK;
    ServicePending();
}

void Vantic_PollInterrupts() {
    if (in_irq) {
        return;
    }
    in_irq = 1;
    s32 count = Vantic_VideoVSync(-1);
    u32 blanks = static_cast<u32>(count) - static_cast<u32>(seen);
    seen = count;
    for (blanks = std::min(blanks, MAX_BLANKS_AT_ONCE); blanks > 0; blanks--) {
        pads_sampled = 0; // every caller reads the same frames during one blank
        if (g_VanticVsyncCb) {
            g_VanticVsyncCb(); // may press buttons: they count, and are recorded, as a player's
        }
        _receivePads();
        Vantic_KernelVBlank();
    }
    Vantic_CdPump();
    in_irq = 0;
}

s32 VSync(s32 mode) {
    Vantic_KernelPoll();
    if (mode < 0) {
        return Vantic_VideoVSync(-1);
    }
    s32 lines = Vantic_VideoVSync(1);
    if (mode == 1) {
        return lines;
    }

    s32 count = Vantic_VideoVSync(-1);
    s32 target = mode == 0 ? count + 1 : last_vsync_count + mode;
    target = std::max(target, count + 1);
    do {
        Vantic_VideoVSync(0);
        count = Vantic_VideoVSync(-1);
        Vantic_PollInterrupts();
    } while (count < target);
    // A wait that ended in time keeps the even beat; a late one starts a new beat.
    last_vsync_count = count - target < mode ? target : count;
    return lines;
}
