// Decodes the sound memory's compressed blocks. Each sample waits for the one before it, which takes long,
// and loops and notes meet the same blocks again and again: what was decoded is kept.

#include "spu_state.h"

#include <algorithm>
#include <cstring>

namespace vantic_spu {
namespace {

constexpr u32 KEPT_BLOCKS = 2048;

/// A block's samples depend on its bytes and on the last two samples before it. At rest, this is a block of
/// silence, decoded.
struct KeptBlock {
    u8 bytes[BLOCK_BYTES];
    s16 before[2];
    s16 samples[BLOCK_SAMPLES];
};
KeptBlock _gKept[KEPT_BLOCKS];

KeptBlock& _placeOf(const u8* block, const s16* before) {
    u64 halves[2];
    u32 history;
    std::memcpy(halves, block, sizeof halves);
    std::memcpy(&history, before, sizeof history);
    const u64 mixed = (halves[0] ^ history) * 0x9E3779B97F4A7C15 + halves[1];
    return _gKept[mixed * 0xC2B2AE3D27D4EB4F >> 32 & (KEPT_BLOCKS - 1)];
}

void _decode(const u8* block, const s16* before, s16* samples) {
    static constexpr s32 pos[] = {0, 60, 115, 98, 122};
    static constexpr s32 neg[] = {0, 0, -52, -55, -60};

    const u32 filter = std::min(block[0] >> 4 & 7, 4);
    const u32 range = (block[0] & 15) > 12 ? 3 : block[0] & 15;
    s32 last = before[1];
    s32 older = before[0];
    for (s32 i = 0; i < BLOCK_SAMPLES / 2; ++i) {
        const u32 pair = block[2 + i];
        samples[2 * i] = static_cast<s16>(static_cast<s16>(pair << 12) >> range);
        samples[2 * i + 1] = static_cast<s16>(static_cast<s16>(pair >> 4 << 12) >> range);
    }
    // The first filter, that of silence, predicts nothing.
    for (s32 i = 0; i < BLOCK_SAMPLES && filter != 0; ++i) {
        s32 sample = samples[i] + ((older * neg[filter]) >> 6) + ((last * pos[filter]) >> 6);
        // Each sample waits for the one before: a branch that is hardly taken beats a limit each time.
        if (sample != static_cast<s16>(sample)) [[unlikely]] {
            sample = spuSaturate(sample);
        }
        samples[i] = static_cast<s16>(sample);
        older = last;
        last = sample;
    }
}

} // namespace

void spuDecodeBlock(const u8* block, s16* samples) {
    const s16* before = samples - 2;
    KeptBlock& kept = _placeOf(block, before);
    if (std::memcmp(kept.bytes, block, sizeof kept.bytes) != 0 ||
        std::memcmp(kept.before, before, sizeof kept.before) != 0) {
        std::memcpy(kept.bytes, block, sizeof kept.bytes);
        std::memcpy(kept.before, before, sizeof kept.before);
        _decode(block, before, kept.samples);
    }
    std::memcpy(samples, kept.samples, sizeof kept.samples);
}

} // namespace vantic_spu
