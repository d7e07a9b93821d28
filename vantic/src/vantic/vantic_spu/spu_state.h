// What the sound unit's registers, mixer and reverb share. Everything here is used with the audio lock held.
#pragma once

#include "vantic/spu.h"
#include "vantic/spu_registers.h"

namespace vantic_spu {

constexpr u16 STATUS_CAPTURE_HALF = 0x0800;

/// Registers hold sound-memory addresses in units of 8 bytes.
constexpr u32 ADDRESS_UNIT = 8;
constexpr u32 ADDRESS_MASK = SPU_RAM_BYTES - 1;

constexpr u32 BLOCK_BYTES = 16;
constexpr s32 BLOCK_SAMPLES = 28;
constexpr s32 WINDOW_SAMPLES = 4;
/// The mixer works on this many frames at a time.
constexpr s32 CHUNK_FRAMES = 64;
constexpr s32 REVERB_TAPS = 40;
constexpr u32 CD_RING_FRAMES = 4096;

enum EnvelopePhase : u32 {
    ENVELOPE_ATTACK,
    ENVELOPE_DECAY,
    ENVELOPE_SUSTAIN,
    ENVELOPE_RELEASE,
    ENVELOPE_OFF,
};

struct SpuVoiceState {
    u32 addr;      // of the next block to decode
    u32 loop_addr; // where a block with the end flag leads
    /// The end of the block before, then the current block: interpolation slides over both.
    s16 decoded[WINDOW_SAMPLES + BLOCK_SAMPLES];
    u8 block_flags;
    u8 sample_index; // how many samples of the block were consumed
    u32 counter;     // 0x10000 a sample still to consume
    u8 active;
    u8 key_on;  // pending
    u8 key_off; // pending
    u8 on_delay;
    s16 vol_cur[2];
    s32 env_level; // 0 to 0x7FFF
    u32 env_counter;
    EnvelopePhase env_phase;
};

struct SpuState {
    u8 ram[SPU_RAM_BYTES];
    u32 transfer_addr;
    u16 capture_pos;
    u32 reverb_addr;
    u32 reverb_pos; // counts frames
    s32 noise_timer;
    u16 noise_level;
    /// Left and right: what the filters still need of the chunks before, then the current chunk.
    s16 reverb_in[2][REVERB_TAPS + CHUNK_FRAMES];
    s16 reverb_out[2][REVERB_TAPS + CHUNK_FRAMES];
    SpuVoiceState voices[SPU_VOICES];
    s16 main_vol_cur[2];
    s16 cd_ring[CD_RING_FRAMES][2];
    u32 cd_read;
    u32 cd_count;
    u8 initialised;
};

extern SpuState spu;
extern u16 spu_RXX[256];

inline u16& spuRegister(u32 offset) {
    return spu_RXX[offset / 2];
}
inline s16 spuSigned(u32 offset) {
    return static_cast<s16>(spu_RXX[offset / 2]);
}
/// A register pair with one bit a voice.
inline u32 spuVoiceBits(u32 offset) {
    return spu_RXX[offset / 2] | static_cast<u32>(spu_RXX[offset / 2 + 1]) << 16;
}

/// Sound memory holds 16-bit words, low byte first, at even addresses below SPU_RAM_BYTES.
inline s16 spuLoad(u32 address) {
    const u8* bytes = spu.ram + address;
    return static_cast<s16>(bytes[0] | bytes[1] << 8);
}
inline void spuStore(u32 address, s32 word) {
    u8* bytes = spu.ram + address;
    bytes[0] = static_cast<u8>(word);
    bytes[1] = static_cast<u8>(word >> 8);
}

inline s32 spuSaturate(s32 value) {
    return value < -32768 ? -32768 : value > 32767 ? 32767 : value;
}

/// Decodes a block behind the samples that lie before `samples`.
void spuDecodeBlock(const u8* block, s16* samples);

/// Writes the level of each frame and gives the number of frames until the envelope ended.
s32 spuFollowEnvelope(SpuVoiceState& voice, u32 adsr1, u32 adsr2, s16* levels, s32 count);

/// Runs the reverb unit over a chunk: the voices' reverb sums, left and right, become the reverb signal.
void spuReverb(s16 signal[2][CHUNK_FRAMES], s32 count);

} // namespace vantic_spu
