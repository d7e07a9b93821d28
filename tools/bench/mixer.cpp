// How long the mixer takes for a second of sound, reverb included.
#include "bench/stopwatch.h"
#include "vantic/spu.h"
#include "vantic/spu_registers.h"

#include <algorithm>
#include <cstdio>

using namespace vantic_spu;

namespace {

constexpr s32 FRAMES_PER_SECOND = 44100;
constexpr s32 BATCH_FRAMES = 512; // as the sound device asks for them
constexpr s32 RUNS = 20;

constexpr u32 SILENT_LOOP = 0x1000;
constexpr u32 NOISY_LOOP = 0x2000;
constexpr u32 NOISY_BLOCKS = 64;
constexpr u32 BLOCK_BYTES = 16;

/// One block of silence, and a long loop for which the decoder needs its most expensive filter.
void _fillMemory() {
    const u8 silence[BLOCK_BYTES] = {0, 7};
    Vantic_SpuMemWrite(SILENT_LOOP, silence, sizeof(silence));
    u32 random = 1;
    for (u32 index = 0; index < NOISY_BLOCKS; ++index) {
        u8 block[BLOCK_BYTES];
        for (u8& byte : block) {
            random = random * 1103515245 + 12345;
            byte = static_cast<u8>(random >> 16);
        }
        block[0] = 0x47;
        block[1] = index == 0 ? 4 : index == NOISY_BLOCKS - 1 ? 3 : 0;
        Vantic_SpuMemWrite(NOISY_LOOP + index * BLOCK_BYTES, block, sizeof(block));
    }
}

/// Keys all voices on: the first `heard` of them sound, with reverb, the others run on the silent loop.
void _keyVoices(u32 heard) {
    for (u32 voice = 0; voice < SPU_VOICES; ++voice) {
        const u32 registers = voice * VOICE_STRIDE;
        const bool sounds = voice < heard;
        Vantic_SpuWrite(registers + VOICE_VOLUME, sounds ? 0x0800 : 0);
        Vantic_SpuWrite(registers + VOICE_VOLUME + 2, sounds ? 0x0600 : 0);
        Vantic_SpuWrite(registers + VOICE_PITCH, static_cast<u16>(0x0800 + voice * 0x55)); // 22 to 40 kHz
        Vantic_SpuWrite(registers + VOICE_START, (sounds ? NOISY_LOOP : SILENT_LOOP) / 8);
        Vantic_SpuWrite(registers + VOICE_ADSR1, 0x6F6F); // a slow attack: the envelope keeps moving
        Vantic_SpuWrite(registers + VOICE_ADSR2, 0x5FC0);
    }
    const u32 reverb = (1U << heard) - 1;
    Vantic_SpuWrite(REVERB_ON, static_cast<u16>(reverb));
    Vantic_SpuWrite(REVERB_ON + 2, static_cast<u16>(reverb >> 16));
    Vantic_SpuWrite(KEY_ON, 0xFFFF);
    Vantic_SpuWrite(KEY_ON + 2, 0x00FF);
}

void _measure(u32 heard) {
    static s16 frames[BATCH_FRAMES * 2];
    _keyVoices(heard);
    const double best = bestMilliseconds(RUNS, [] {
        for (s32 done = 0; done < FRAMES_PER_SECOND; done += BATCH_FRAMES) {
            Vantic_SpuPullSamples(frames, std::min(BATCH_FRAMES, FRAMES_PER_SECOND - done));
        }
    });
    std::printf("%2u of %d voices heard: %.2f ms for a second of sound\n", heard, SPU_VOICES, best);
}

} // namespace

int main() {
    Vantic_SpuInit();
    _fillMemory();
    Vantic_SpuWrite(MAIN_VOLUME, 0x3FFF);
    Vantic_SpuWrite(MAIN_VOLUME + 2, 0x3FFF);
    Vantic_SpuWrite(REVERB_VOLUME, 0x3000);
    Vantic_SpuWrite(REVERB_VOLUME + 2, 0x3000);
    Vantic_SpuWrite(REVERB_START, 0xF000);
    for (u32 parameter = 0; parameter < 64; parameter += 2) {
        Vantic_SpuWrite(REVERB_PARAMS + parameter, static_cast<u16>(0x09C0 + parameter));
    }
    Vantic_SpuWrite(CONTROL, CONTROL_ENABLED | CONTROL_UNMUTED | CONTROL_REVERB_WRITES);
    for (const u32 heard : {0U, 8U, 16U, 24U}) {
        _measure(heard);
    }
}
