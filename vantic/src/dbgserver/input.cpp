// Scripted input: each port's queue of button states, played into the controllers' frames.
#include "dbgserver.h"

#include "vantic/pads.h"

#include <algorithm>
#include <array>

namespace dbgserver {
namespace {

constexpr s32 SEGMENTS_MAX = 64;

struct InputSegment {
    u16 buttons;
    s32 frames; // left to play
};
// A ring for each port: head is the oldest segment, and the next free slot is head + count,
// wrapped. With head 60 and count 10 that is slot 6.
struct InputFifo {
    InputSegment segments[SEGMENTS_MAX];
    s32 head;
    s32 count;
};
InputFifo g_input_fifo[INPUT_PORTS];

using PadFrame = std::array<u8, PAD_FRAME_BYTES>;

PadFrame _padFrame(s32 kind, u16 buttons) {
    PadFrame frame = {};
    // Without a controller every byte is 0xFF, including the first, which is 0 in the other
    // frames.
    if (kind == 0 || kind == PAD_KIND_NONE) {
        frame.fill(0xFF);
        return frame;
    }
    frame[1] = static_cast<u8>(kind);
    // Buttons are low when pressed and the high byte goes first: 0x0001 becomes 0xFF, 0xFE.
    frame[2] = static_cast<u8>(~buttons >> 8);
    frame[3] = static_cast<u8>(~buttons);
    if (kind != PAD_KIND_DIGITAL) {
        std::fill_n(&frame[4], 4, 0x80); // sticks at rest
    }
    return frame;
}

void _hold(u32 port, u16 buttons) {
    const PadFrame frame = _padFrame(Vantic_PadsSetKind(port, 0, 0), buttons);
    Vantic_PadsSet(port, frame.data(), PAD_FRAME_BYTES);
}

} // namespace

bool g_waits_for_input;

s32 QueueInput(s32 port, u16 buttons, s32 frames) {
    // A refused segment gives 0, as does a full queue below; otherwise the result is the port's
    // new queue length, at least 1.
    if (port < 0 || port >= static_cast<s32>(INPUT_PORTS) || frames < 1) {
        return 0;
    }
    InputFifo& fifo = g_input_fifo[port];
    if (fifo.count == SEGMENTS_MAX) {
        return 0;
    }
    fifo.segments[(fifo.head + fifo.count) % SEGMENTS_MAX] = {buttons, frames};
    return ++fifo.count;
}

bool HasInput() {
    return std::ranges::any_of(g_input_fifo, [](const InputFifo& fifo) { return fifo.count > 0; });
}

void ClearInput() {
    Vantic_PadsPoll();
    for (u32 port = 0; port < INPUT_PORTS; port++) {
        // The head may stay where it is, since an empty ring can start at any slot. Setting no
        // buttons then lets go of whatever the dropped segment held.
        g_input_fifo[port].count = 0;
        _hold(port, 0);
    }
}

void PlayInput() {
    if (!HasInput()) {
        return;
    }
    Vantic_PadsPoll(); // for the port without any
    for (u32 port = 0; port < INPUT_PORTS; port++) {
        InputFifo& fifo = g_input_fifo[port];
        if (fifo.count == 0) {
            continue;
        }
        InputSegment& segment = fifo.segments[fifo.head];
        _hold(port, segment.buttons);
        // Counting down after the buttons are set makes a segment of 1 frame last exactly one
        // call. Each port moves on by itself, so their segments need not be equally long.
        if (--segment.frames <= 0) {
            fifo.head = (fifo.head + 1) % SEGMENTS_MAX;
            fifo.count--;
        }
    }
}

} // namespace dbgserver
