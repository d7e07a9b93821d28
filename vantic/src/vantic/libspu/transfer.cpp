// The sound library's way to the unit: register changes, the interrupt switch and transfers into sound
// memory.
#include "vantic/libspu/spu_library.h"

#include "vantic/audio.h"
#include "vantic/kernel.h"

#include <algorithm>
#include <cstdio>

using namespace libspu;

// SpuWrite leaves this where it is, so a second SpuWrite goes to the same place; SpuWritePartly
// moves it on.
u32 _spu_tsa;
s32 _spu_transMode;
s32 _spu_inTransfer;

namespace {

constexpr s32 POLL_LIMIT = 3841;

constexpr u32 LOWEST_TRANSFER_ADDRESS = 0x1010; // behind the capture areas and the silent block
constexpr u32 HIGHEST_ADDRESS = 0x7FFF8;
constexpr u32 LONGEST_TRANSFER = SPU_RAM_BYTES - LOWEST_TRANSFER_ADDRESS;

constexpr u32 FIFO_BYTES = 64;
constexpr u16 STATUS_BUSY = 0x400;

// Adding 7 and clearing the low three bits turns 0x1011 into 0x1018 and leaves multiples of 8
// alone.
u32 _roundUp(u32 address) {
    return (address + _spu_mem_mode_unitM) & ~_spu_mem_mode_unitM;
}

} // namespace

namespace libspu {

void writePair(SpuRegister first, u16 low, u16 high) {
    Vantic_SpuWrite(first, low);
    Vantic_SpuWrite(first + 2, high);
}

// The lock keeps a callback on the interrupt thread from changing the same register in between.
void change(u32 offset, u16 mask, u16 value) {
    VanticAudioGuard lock;
    // Bits of the value outside the mask are dropped. Switching the interrupt on with 0xC000 in
    // the control register writes 0xC040.
    Vantic_SpuWrite(offset, (Vantic_SpuRead(offset) & ~mask) | (value & mask));
}

// The value may only have bits that are also in the mask; otherwise the comparison can never hold
// and the poll runs to its limit.
bool await(SpuRegister source, u16 mask, u16 value, const char* name) {
    for (s32 poll = 0; poll < POLL_LIMIT; poll++) {
        if ((Vantic_SpuRead(source) & mask) == value) {
            return true;
        }
    }
    std::printf("SPU:T/O [%s]\n", name);
    return false;
}

} // namespace libspu

// SPU_RESET takes both branches, first off and then on. Other unknown values take neither and come
// back unchanged.
s32 SpuSetIRQ(s32 onOff) {
    if (onOff == SPU_OFF || onOff == SPU_RESET) {
        change(CONTROL, CONTROL_IRQ, 0);
        if (!await(CONTROL, CONTROL_IRQ, 0, "wait (IRQ/ON)")) {
            return -1;
        }
    }
    if (onOff == SPU_ON || onOff == SPU_RESET) {
        change(CONTROL, CONTROL_IRQ, CONTROL_IRQ);
        if (!await(CONTROL, CONTROL_IRQ, CONTROL_IRQ, "wait (IRQ/OFF)")) {
            return -1;
        }
    }
    return onOff;
}

u32 SpuSetIRQAddr(u32 address) {
    // The limit is tested before rounding, since 0x7FFF9 would round up to 0x80000, just past
    // memory. The register offset is halved because _spu_FsetRXX doubles its index again.
    return address > HIGHEST_ADDRESS ? 0 : _spu_FsetRXXa(IRQ_ADDRESS / 2, address);
}

u32 SpuSetTransferStartAddr(u32 address) {
    if (address < LOWEST_TRANSFER_ADDRESS || address > HIGHEST_ADDRESS) {
        return 0;
    }
    // 0x1011 is stored as unit 0x203 and returned as byte 0x1018. A refused address returns 0 and
    // leaves the earlier start in place.
    _spu_tsa = _spu_FsetRXXa(-1, address);
    return _spu_tsa * _spu_mem_mode_unit;
}

u32 SpuWrite(const void* source, u32 bytes) {
    const u32 count = std::min(bytes, LONGEST_TRANSFER);
    _spu_Fw(source, count);
    if (!_spu_transferCallback) {
        _spu_inTransfer = 0;
    }
    return count;
}

u32 SpuWritePartly(const void* source, u32 bytes) {
    const u32 count = SpuWrite(source, bytes);
    // Transfers start on whole units, so a part of 12 bytes moves the start by 16 bytes, or 2
    // units, and the next part leaves a gap of 4 bytes.
    _spu_tsa += _roundUp(count) / _spu_mem_mode_unit;
    return count;
}

s32 SpuIsTransferCompleted(s32 flag) {
    return flag == 0;
}

void _spu_FsetRXX(s32 index, u32 value, s32 isAddress) {
    Vantic_SpuWrite(index * 2, isAddress ? value >> _spu_mem_mode_plus : value);
}

u32 _spu_FsetRXXa(s32 index, u32 address) {
    const u32 rounded = _roundUp(address);
    if (index == -1) {
        return u16(rounded >> _spu_mem_mode_plus);
    }
    if (index != -2) {
        _spu_FsetRXX(index, rounded, true);
    }
    return rounded;
}

// The block copy is complete before _spu_DmaDone reports it, so a transfer callback runs inside
// the caller's SpuWrite. The way through the data register returns without that report.
u32 _spu_Fw(const void* source, u32 bytes) {
    if (_spu_transMode == 1) {
        _spu_FwriteByIO(source, bytes);
        return bytes;
    }
    Vantic_SpuWrite(TRANSFER_ADDRESS, _spu_tsa);
    Vantic_SpuMemWrite(_spu_tsa * _spu_mem_mode_unit, source, bytes);
    _spu_DmaDone();
    return bytes;
}

u32 _spu_Fr(void* destination, u32 bytes) {
    Vantic_SpuWrite(TRANSFER_ADDRESS, _spu_tsa);
    Vantic_SpuMemRead(_spu_tsa * _spu_mem_mode_unit, destination, bytes);
    _spu_DmaDone();
    return bytes;
}

void _spu_FwriteByIO(const void* source, u32 bytes) {
    const u8* next = static_cast<const u8*>(source);
    // Taken before the transfer touches the unit, as the last wait compares the status with it.
    const u16 statusBefore = Vantic_SpuRead(STATUS) & STATUS_TRANSFER;
    Vantic_SpuWrite(TRANSFER_ADDRESS, _spu_tsa);
    while (bytes > 0) {
        // At most one FIFO filling per round: 100 bytes go as 64 and 36.
        const u32 chunk = std::min(bytes, FIFO_BYTES);
        for (u32 at = 0; at < chunk; at += 2) {
            // An odd last byte is paired with 0 instead of reading past the source.
            const u8 high = at + 1 < chunk ? next[at + 1] : 0;
            Vantic_SpuWrite(TRANSFER_DATA, next[at] | high << 8);
        }
        change(CONTROL, CONTROL_TRANSFER, CONTROL_TRANSFER_BY_REGISTER);
        // The unit must have emptied the FIFO before the next round fills it again.
        await(STATUS, STATUS_BUSY, 0, "wait (wrdy H -> L)");
        next += chunk;
        bytes -= chunk;
    }
    change(CONTROL, CONTROL_TRANSFER, 0);
    await(STATUS, STATUS_TRANSFER, statusBefore, "wait (dmaf clear/W)");
}

// A finished transfer as the console reports it, through the interrupt of its DMA channel.
void _spu_FiDMA() {
    change(CONTROL, CONTROL_TRANSFER, 0);
    if (_spu_transferCallback) {
        _spu_transferCallback();
    } else {
        DeliverEvent(EVENT_SPU, EVENT_SPEC_TRANSFER_END);
    }
}

// Called straight after a copy, on the caller's own thread. As in _spu_FiDMA, the callback
// replaces the event; a caller gets one or the other.
void _spu_DmaDone() {
    if (_spu_transferCallback) {
        _spu_transferCallback();
    } else {
        Vantic_KernelRaise(EVENT_SPU, EVENT_SPEC_TRANSFER_END);
    }
}

void _spu_Fw1ts() {}
