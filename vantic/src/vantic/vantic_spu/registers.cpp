// The sound unit's registers, and block copies into and out of sound memory.

#include "spu_state.h"

#include "vantic/audio.h"
#include "vantic/log.h"

#include <algorithm>
#include <cstddef>
#include <cstring>

namespace vantic_spu {

// The helpers below change this without taking VanticAudioGuard themselves; their callers must
// hold it.
SpuState spu;
// One halfword for each even offset from 0 to 0x1FE. The registers lie outside SpuState, so the
// memset in Vantic_SpuReset does not reach them.
u16 spu_RXX[256];

} // namespace vantic_spu

using namespace vantic_spu;

// A write through this pointer only stores the value: unlike Vantic_SpuWrite, it keys no voice and
// moves no address.
u16* _spu_RXX = spu_RXX;

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\vantic\\vantic_spu";

constexpr bool _isRegister(u32 offset) {
    // The mask leaves bit 0 and the bits from 9 up, so odd offsets and those from 0x200 on fail.
    return (offset & ~0x1FEU) == 0;
}

/// Calls copy(address, bytes done, bytes) for each piece: one, or two where the copy goes on at address 0.
template <typename Copy> void _eachPiece(u32 address, u32 bytes, Copy copy) {
    for (u32 done = 0; done < bytes;) {
        // Masking first keeps each piece at least one byte long, so the loop ends. For 32 bytes at
        // 0x7FFF0 the pieces are 16 bytes there and 16 at address 0; for 0 bytes copy is not
        // called.
        address &= ADDRESS_MASK;
        const u32 piece = std::min(bytes - done, SPU_RAM_BYTES - address);
        copy(address, done, piece);
        address += piece;
        done += piece;
    }
}

void _writeMemory(u32 address, const void* source, u32 bytes) {
    _eachPiece(address, bytes, [source](u32 to, u32 done, u32 piece) {
        std::memcpy(spu.ram + to, static_cast<const u8*>(source) + done, piece);
    });
}

void _transferWord(u16 word) {
    // Low byte first, whatever the host's byte order: 0xBEEF is stored as EF, BE.
    const u8 bytes[] = {static_cast<u8>(word), static_cast<u8>(word >> 8)};
    _writeMemory(spu.transfer_addr, bytes, sizeof(bytes));
    spu.transfer_addr = (spu.transfer_addr + 2) & ADDRESS_MASK;
}

/// Keys every voice whose bit is set in the low or high register of a key pair.
void _key(bool on, bool high, u16 bits) {
    const s32 first = high ? 16 : 0;
    // The high register has more bits than there are voices left, and the surplus ones are
    // ignored.
    for (s32 index = first; index < std::min(first + 16, SPU_VOICES); ++index) {
        if (bits >> (index - first) & 1) {
            SpuVoiceState& voice = spu.voices[index];
            // A key-off leaves a pending key-on alone. Off and then on gives only key_on, while on
            // and then off gives both.
            voice.key_on |= on;
            // A key-on overrules what came before it; a key-off behind it ends the sound that it starts.
            voice.key_off = !on;
        }
    }
}

} // namespace

void Vantic_SpuInit() {
    const VanticAudioGuard guard;
    // A second call must not wipe sound memory and voices that are in use.
    if (spu.initialised) {
        return;
    }
    std::memset(&spu, 0, sizeof(spu));
    spu.initialised = 1;
    LOG(VANTIC_INFO, "SPU emulation initialized");
}

// Clears voices, positions and, unless keepRam is set, sound memory. Of the registers only the
// status and the voices' envelopes go to 0; the others keep their values.
void Vantic_SpuReset(s32 keepRam) {
    const VanticAudioGuard guard;
    spuRegister(STATUS) = 0;
    for (u32 voice = 0; voice < SPU_VOICES; ++voice) {
        spuRegister(VOICE_ENVELOPE + voice * VOICE_STRIDE) = 0;
    }
    // What stands before transfer_addr in SpuState survives, so the memory must stay in front of
    // it and whatever a reset has to clear behind it.
    const std::size_t kept = keepRam ? offsetof(SpuState, transfer_addr) : 0;
    std::memset(reinterpret_cast<u8*>(&spu) + kept, 0, sizeof(spu) - kept);
    // The memset may have cleared this, and the next Vantic_SpuInit would then wipe the memory
    // that was kept.
    spu.initialised = 1;
}

u8* Vantic_SpuGetRam() {
    return spu.ram;
}

void Vantic_SpuSetTransferAddr(u32 address) {
    const VanticAudioGuard guard;
    spu.transfer_addr = address & ADDRESS_MASK;
}

u32 Vantic_SpuGetTransferAddr() {
    const VanticAudioGuard guard;
    return spu.transfer_addr;
}

void Vantic_SpuFifoWrite(u16 word) {
    const VanticAudioGuard guard;
    _transferWord(word);
}

void Vantic_SpuFifoWriteBulk(const void* source, u32 bytes) {
    const VanticAudioGuard guard;
    _writeMemory(spu.transfer_addr, source, bytes);
    spu.transfer_addr = (spu.transfer_addr + bytes) & ADDRESS_MASK;
}

// Unlike the FIFO writes, this leaves the transfer address where it is.
void Vantic_SpuMemWrite(u32 address, const void* source, u32 bytes) {
    const VanticAudioGuard guard;
    _writeMemory(address, source, bytes);
}

void Vantic_SpuMemRead(u32 address, void* destination, u32 bytes) {
    const VanticAudioGuard guard;
    _eachPiece(address, bytes, [destination](u32 from, u32 done, u32 piece) {
        std::memcpy(static_cast<u8*>(destination) + done, spu.ram + from, piece);
    });
}

void Vantic_SpuWrite(u32 offset, u16 value) {
    if (!_isRegister(offset)) {
        LOG(VANTIC_WARN, "Vantic_SpuWrite: bad offset 0x%X", offset);
        return;
    }
    // The status is made up in Vantic_SpuRead, so writes to it are dropped.
    if (offset == STATUS) {
        return;
    }
    const VanticAudioGuard guard;
    spuRegister(offset) = value;
    switch (offset) {
    case KEY_ON:
    case KEY_ON + 2:
        _key(true, offset != KEY_ON, value);
        break;
    case KEY_OFF:
    case KEY_OFF + 2:
        _key(false, offset != KEY_OFF, value);
        break;
    case REVERB_START:
        spu.reverb_addr = value * ADDRESS_UNIT;
        break;
    case TRANSFER_ADDRESS:
        // No mask is needed: the largest value, 0xFFFF, gives 0x7FFF8, which is still inside sound
        // memory.
        spu.transfer_addr = value * ADDRESS_UNIT;
        break;
    case TRANSFER_DATA:
        _transferWord(value);
        break;
    default:
        break;
    }
}

u16 Vantic_SpuRead(u32 offset) {
    if (!_isRegister(offset)) {
        LOG(VANTIC_WARN, "Vantic_SpuRead: bad offset 0x%X", offset);
        return 0;
    }
    const VanticAudioGuard guard;
    switch (offset) {
    case STATUS:
        // Never busy: whoever waits for the unit goes on at the first look.
        return (spuRegister(CONTROL) & 0x3F) | (spuRegister(STATUS) & STATUS_CAPTURE_HALF);
    case TRANSFER_ADDRESS:
        // Taken from the running address, not from the register last written, so it moves on with
        // transfers. Bytes within a unit are cut off: 0x7FFFE reads as 0xFFFF.
        return static_cast<u16>(spu.transfer_addr / ADDRESS_UNIT);
    default:
        return spuRegister(offset);
    }
}

void Vantic_SpuFlushCdSamples() {
    const VanticAudioGuard guard;
    spu.cd_read = 0;
    spu.cd_count = 0;
}
