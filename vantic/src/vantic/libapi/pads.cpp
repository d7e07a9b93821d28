// The console's controller libraries, old and new, over the two ports' frames.
#include "vantic/pads.h"

#include "vantic/log.h"

#include <cstring>

// Shared with the vertical blank, which writes into each buffer that is not null; a buffer must
// therefore live as long as it is registered.
u8* pad_buffers[2];
s32 pad_buffer_lens[2];

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\vantic\\libapi";

constexpr u32 BUTTON_UP = 1 << 12;
constexpr u32 BUTTON_RIGHT = 1 << 13;
constexpr u32 BUTTON_DOWN = 1 << 14;
constexpr u32 BUTTON_LEFT = 1 << 15;

// The kernel fills the buffer at every vertical blank from now on.
void _registerBuffer(s32 port, void* buffer, s32 length) {
    // A null buffer is still registered below: it takes the port out of the vertical blank's work.
    if (!buffer) {
        LOG_AS("InitPAD", VANTIC_WARN, "buf%c is NULL", 'A' + port);
    } else if (length > 0) {
        std::memset(buffer, 0, length);
    }
    pad_buffers[port] = static_cast<u8*>(buffer);
    pad_buffer_lens[port] = length;
}

// Gives 0 for a port whose first byte reports no pad, or whose kind has no buttons. Held buttons
// are 0 bits, high byte first: FF BF turns into 0x0040.
u32 _pressedButtons(u32 port) {
    u8 frame[PAD_FRAME_BYTES];
    Vantic_PadsGet(port, frame, sizeof frame);
    const u8 kind = frame[1];
    const bool hasButtons = kind == PAD_KIND_DIGITAL || kind == PAD_KIND_STICK || kind == PAD_KIND_ANALOG;
    if (frame[0] != 0 || !hasButtons) {
        return 0;
    }
    return (frame[2] << 8 | frame[3]) ^ 0xFFFF;
}

// Left and Right together, 0xA000, both go; one of them alone stays.
u32 _withoutBoth(u32 buttons, u32 opposites) {
    return (buttons & opposites) == opposites ? buttons & ~opposites : buttons;
}

} // namespace

void PadInit(s32) {
    MyPadInit();
}

u32 PadRead(s32) {
    const u32 first =
        _withoutBoth(_withoutBoth(_pressedButtons(0), BUTTON_LEFT | BUTTON_RIGHT), BUTTON_UP | BUTTON_DOWN);
    // The second port takes the upper half and keeps its opposite directions.
    return first | _pressedButtons(1) << 16;
}

void PadStop() {}

s32 InitPAD(void* bufferA, s32 lengthA, void* bufferB, s32 lengthB) {
    PadInit(0);
    _registerBuffer(0, bufferA, lengthA);
    _registerBuffer(1, bufferB, lengthB);
    return 1;
}

// Filling already begins with the registration in InitPAD(), so nothing is left to start.
s32 StartPAD() {
    return 1;
}

void StopPAD() {}

s32 PAD_init() {
    PadInit(0);
    return 1;
}

// Writes a whole frame, so `destination` needs room for PAD_FRAME_BYTES; a wrong port or null
// gives 0 and writes nothing.
s32 PAD_dr(u32 port, void* destination) {
    if (port > 1 || !destination) {
        return 0;
    }
    Vantic_PadsGet(port, destination, PAD_FRAME_BYTES);
    return PAD_FRAME_BYTES;
}

void _96_remove() {}

void ChangeClearPAD(s32) {}

s32 ReadInitPadFlag() {
    return 0;
}

s32 InitTAP(void* bufferA, s32 lengthA, void* bufferB, s32 lengthB) {
    return InitPAD(bufferA, lengthA, bufferB, lengthB);
}

s32 StartTAP() {
    return StartPAD();
}

// The call carries no lengths, so both buffers must hold a whole frame.
s32 PadInitDirect(void* buffer1, void* buffer2) {
    InitPAD(buffer1, PAD_FRAME_BYTES, buffer2, PAD_FRAME_BYTES);
    return StartPAD();
}

void PadInitMtap(void*, void*) {}

void PadStartCom() {}

s32 PadGetState(s32) {
    constexpr s32 STABLE = 6;
    return STABLE;
}

void PadSetAct(s32, u8*, s32) {}

s32 PadSetActAlign(s32, const u8*) {
    return 0;
}
