/*
 * Sets up the sound services for tests with a silent loop and one square wave in sound memory, and
 * measures what comes out. The constructor registers a callback that appends the output to heard;
 * run() empties that buffer, alternates audio updates with fields of sound and returns the peak.
 * install() builds a one-layer bank around the square wave and installs a song for it, which
 * play() then also requests to start.
 */
#include "main/sound/sound_fixture.h"

#include "discmake/sound_file.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/sound/spu_voice.h"

#include <algorithm>

namespace {

constexpr u32 TONE_AT = 0x4000;
constexpr s32 TONE_PERIOD = 100;

void _keep(const s16* frames, s32 count, void* heard) {
    std::vector<s16>& samples = *static_cast<std::vector<s16>*>(heard);
    // A frame is a left and a right sample, hence twice the count.
    samples.insert(samples.end(), frames, frames + count * 2);
}

/// A square wave; blocks hold 28 samples, so seven periods fill 25 of them.
void _writeTone() {
    std::vector<s16> samples(7 * TONE_PERIOD);
    for (size_t i = 0; i != samples.size(); i++) {
        samples[i] = i % TONE_PERIOD < TONE_PERIOD / 2 ? 16000 : -16000;
    }
    const std::vector<u8> blocks = encodeSamples(samples, true);
    Vantic_SpuMemWrite(TONE_AT, blocks.data(), static_cast<u32>(blocks.size()));
}

} // namespace

SoundTest::SoundTest() {
    gDisplayState = {};
    // 84 samples are three blocks of 28, the 48 bytes of the silent loop. They must be in place
    // before the voices are set up, as spuInitVoices uploads them.
    const std::vector<u8> silence = encodeSamples(std::vector<s16>(84), true);
    std::ranges::copy(silence, _gSpuSilentLoopAdpcm);
    spuInitSystem();
    sndOutputSetStereo(1);
    _writeTone();
    Vantic_AudioSetCaptureCallback(_keep, &heard);
    run(2);
}

SoundTest::~SoundTest() {
    spuResetSystem();
    _gSpuAudioWorkAvailable = 0;
    std::ranges::fill(_gSpuSilentLoopAdpcm, 0);
}

s32 SoundTest::run(s32 updates) {
    heard.clear();
    for (s32 i = 0; i < updates; i++) {
        spuRunVBlankAudioUpdate();
        Sdl3Audio_VBlank(0);
    }
    s32 peak = 0;
    for (const s16 sample : heard) {
        peak = std::max(peak, std::abs(s32{sample}));
    }
    return peak;
}

s32 SoundTest::risesOf(s32 updates) {
    run(updates);
    s32 rises = 0;
    // Steps of 2 compare left samples only, each with the one a frame earlier.
    for (size_t i = 2; i < heard.size(); i += 2) {
        rises += heard[i - 2] < 0 && heard[i] >= 0;
    }
    return rises;
}

void SoundTest::install(const std::vector<u8>& song, u8 sequenceId) {
    // The top four bits are the song kind, 15, so sequence 7 gets bank id 0xF007.
    const SndBankPayload tables = {
        .bankId = static_cast<u16>(0xF000 | sequenceId), .groupCount = 1, .layerCount = 1};
    SndBank* const bank = sndBankAllocTables(&tables);
    ASSERT_TRUE(bank);
    bank->bankId = tables.bankId;
    bank->groupCount = bank->layerCount = 1;
    bank->groups[0] = {.layerCount = 1, .volume = 127, .pan = 64};
    bank->layers[0] = {.pan = 64,
                       .volume = 127,
                       .rootKey = 69,
                       .priority = 1,
                       .keyMax = 127,
                       .bendDown = 12,
                       .bendUp = 12,
                       .adsr1 = 0x00FF,
                       .adsr2 = 0x1FC0,
                       .waveAddr = TONE_AT};
    sndBankBuildLayerIndex(bank);
    ASSERT_TRUE(midiInstallSequence(sequenceId, song.data(), static_cast<s32>(song.size())));
}

void SoundTest::play(const std::vector<u8>& song) {
    install(song);
    ASSERT_EQ(sndEvtRequestMidiStart(7, 0), 0);
}
