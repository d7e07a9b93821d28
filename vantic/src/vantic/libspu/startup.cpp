// The sound library's start-up: the unit's first state, the event of finished transfers and the two
// callbacks.
#include "vantic/libspu/spu_library.h"

#include "vantic/audio.h"
#include "vantic/kernel.h"

#include <algorithm>
#include <utility>

using namespace libspu;

// While this is null, a finished transfer is reported by event instead.
SpuTransferCallbackProc _spu_transferCallback;
SpuIRQCallbackProc _spu_IRQCallback;
u32 _spu_EVdma = 0xFFFFFFFF;
// Makes SpuStart open the event once; whoever closes the event has to set this back to 0, as the
// test fixture does.
s32 _spu_isCalled;

namespace {

constexpr s32 DMA_CHANNEL_SPU = 4;
constexpr s32 IRQ_LINE_SPU = 9;

// One silent block that repeats itself, and where it lies in sound memory, behind the capture areas.
constexpr u8 _spu_dummy[16] = {7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7};
// In units of 8 bytes: 0x200 is byte 0x1000, and the 16 bytes end at 0x1010, the lowest address
// open to callers' transfers.
constexpr u16 DUMMY_START = 0x200;

// Every voice plays the silent block once, so that none keeps what an earlier run left in it.
void _silenceVoices() {
    // The silent block must already be in sound memory, since key-on sends the voices to it.
    // Key-off follows at once, and the 16 and 8 bits of the pair cover all 24 voices.
    for (u32 voice = 0; voice < SPU_VOICES; voice++) {
        const u32 base = voice * VOICE_STRIDE;
        Vantic_SpuWrite(base + VOICE_VOLUME, 0);
        Vantic_SpuWrite(base + VOICE_VOLUME + 2, 0);
        Vantic_SpuWrite(base + VOICE_PITCH, HIGHEST_PITCH);
        Vantic_SpuWrite(base + VOICE_START, DUMMY_START);
        Vantic_SpuWrite(base + VOICE_ADSR1, 0);
        Vantic_SpuWrite(base + VOICE_ADSR2, 0);
    }
    writePair(KEY_ON, 0xFFFF, 0xFF);
    writePair(KEY_OFF, 0xFFFF, 0xFF);
}

} // namespace

void SpuInit() {
    _SpuInit(0);
}

// A mode other than 0 keeps the centre notes, the voices and the CD and external volumes as they
// are; the reverb state, the allocator's list and the key record are reset in either case.
void _SpuInit(s32 mode) {
    ResetCallback();
    _spu_init(mode);
    if (mode == 0) {
        // Note 0xC0 in the high byte, fine part 0 in the low byte.
        std::ranges::fill(_spu_voice_centerNote, 0xC000);
    }
    SpuStart();

    _spu_rev_flag = 0;
    _spu_rev_reserve_wa = 0;
    _spu_rev_attr = {};
    _spu_rev_offsetaddr = _spu_rev_startaddr[0];
    Vantic_SpuWrite(REVERB_START, _spu_rev_startaddr[0]);
    _spu_memList = nullptr;
    _spu_AllocBlockNum = 0;
    _spu_AllocLastNum = 0;
    _spu_keystat = 0;
}

void SpuStart() {
    if (_spu_isCalled) {
        return;
    }
    _spu_isCalled = 1;
    // No interrupt may come between setting the DMA handler and enabling the event that this
    // handler delivers.
    Vantic_EnterCriticalSection();
    _SpuDataCallback(_spu_FiDMA);
    _spu_EVdma = OpenEvent(EVENT_SPU, EVENT_SPEC_TRANSFER_END, EVENT_MODE_READY, nullptr);
    EnableEvent(_spu_EVdma);
    Vantic_ExitCriticalSection();
}

s32 _spu_init(s32 mode) {
    Vantic_AudioInit();
    writePair(MAIN_VOLUME, 0, 0);
    Vantic_SpuWrite(CONTROL, 0);
    _spu_transMode = 0;
    _spu_tsa = 0;
    // A timeout is only printed, and start-up goes on.
    await(STATUS, STATUS_TRANSFER, 0, "wait (reset)");
    Vantic_SpuWrite(TRANSFER_CONTROL, 4);
    writePair(REVERB_VOLUME, 0, 0);
    writePair(KEY_OFF, 0xFFFF, 0xFFFF);
    writePair(REVERB_ON, 0, 0);

    if (mode == 0) {
        writePair(PITCH_MODULATION, 0, 0);
        writePair(NOISE_ON, 0, 0);
        writePair(CD_VOLUME, 0, 0);
        writePair(EXT_VOLUME, 0, 0);
        // Set directly, because SpuSetTransferStartAddr refuses addresses below 0x1010. The
        // transfer by register reports neither to a callback nor by event, so it can run before
        // SpuStart has opened the event.
        _spu_tsa = DUMMY_START;
        _spu_FwriteByIO(_spu_dummy, sizeof _spu_dummy);
        _silenceVoices();
    }

    Vantic_SpuWrite(CONTROL, CONTROL_ENABLED | CONTROL_UNMUTED);
    _spu_inTransfer = 1;
    _spu_transferCallback = nullptr;
    _spu_IRQCallback = nullptr;
    return 0;
}

SpuIRQCallbackProc SpuSetIRQCallback(SpuIRQCallbackProc callback) {
    const SpuIRQCallbackProc previous = std::exchange(_spu_IRQCallback, callback);
    // The kernel's handler is replaced only when the callback really changes.
    if (callback != previous) {
        _SpuCallback(callback);
    }
    return previous;
}

SpuTransferCallbackProc SpuSetTransferCallback(SpuTransferCallbackProc callback) {
    return std::exchange(_spu_transferCallback, callback);
}

void _SpuDataCallback(void (*callback)()) {
    DMACallback(DMA_CHANNEL_SPU, callback);
}

void _SpuCallback(SpuIRQCallbackProc callback) {
    InterruptCallback(IRQ_LINE_SPU, callback);
}
