// Instruments that play notes are one waveform or a few, repeated for as long as a note sounds; drums are
// whole sounds.
#include "discmake/content/sounds/instruments.h"

#include "discmake/content/sounds/sound_shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using namespace sounds;

constexpr s32 PERIOD = 56;
// 44,100 / 56 Hz lie 0.08 semitones above key 79.
constexpr u8 ROOT_KEY = 80, FINE_TUNE = 118;
constexpr u8 DRUM_ROOT_KEY = 60;

// Rates count from 0, at once, to 31; each one more takes twice as long, 11 about a tenth of a second.
constexpr u16 _attack(u32 rate) {
    return static_cast<u16>(rate << 10 | 0xFF);
}
constexpr u16 _fadeAndRelease(u32 fade, u32 release) {
    return static_cast<u16>(0xC020 | fade << 8 | release);
}
constexpr u32 HELD = 31;

struct Voice {
    std::initializer_list<double> harmonics;
    s32 periods; // with more than one, two further voices beside it are a little out of tune
    u16 adsr1, adsr2;
    u8 volume;
};
const Voice _gVoices[] = {
    {{1, 0.1, 0.35, 0, 0.12, 0, 0.06}, 1, _attack(2), _fadeAndRelease(13, 12), 120},                // BELL
    {{1, 0.7, 0.5, 0.32, 0.2, 0.14, 0.08}, 1, _attack(1), _fadeAndRelease(11, 11), 115},            // HARP
    {{1, 0.55, 0.4, 0.25, 0.2, 0.12, 0.1, 0.06}, 128, _attack(13), _fadeAndRelease(HELD, 13), 105}, // STRINGS
    {{1, 0.6, 0.25, 0.1}, 1, _attack(5), _fadeAndRelease(14, 10), 127},                             // BASS
    {{1, 0.3, 0.6, 0.2, 0.45, 0.1, 0.3, 0, 0.2}, 64, _attack(8), _fadeAndRelease(15, 11), 90},      // LEAD
};
static_assert(std::size(_gVoices) == KICK);

const Sound _gDrums[] = {
    {.layers = {{.of = {Timbre::TONE, 150, 42, 220}, .attack = 0},
                {.of = {Timbre::HISS, 1500, 500, 20}, .level = 0.4f, .attack = 0}},
     .volume = 127,
     .drive = 2},
    {.layers = {{.of = {Timbre::HISS, 2600, 1700, 190}, .attack = 0, .breadth = 2.5f},
                {.of = {Timbre::TONE, 230, 160, 110}, .level = 0.6f, .attack = 0}},
     .volume = 100,
     .drive = 1.5f},
    {.layers = {{.of = {Timbre::HISS, 7500, 7500, 55}, .attack = 0, .breadth = 1}}, .volume = 60},
    {.layers = {{.of = {Timbre::TONE, 170, 95, 320}, .attack = 0},
                {.of = {Timbre::HISS, 700, 300, 60}, .level = 0.4f, .attack = 0}},
     .volume = 115,
     .drive = 1.5f},
    {.layers = {{.of = {Timbre::METAL, 92, 90, 1500}, .attack = 3},
                {.of = {Timbre::METAL, 137, 135, 1200}, .level = 0.6f, .attack = 8}},
     .volume = 100},
};
static_assert(std::size(_gDrums) == INSTRUMENTS - KICK);

std::vector<s16> _wave(const Voice& voice) {
    const s32 count = PERIOD * voice.periods;
    std::vector<double> sum(static_cast<size_t>(count));
    for (s32 beside = voice.periods > 1 ? -1 : 0; beside <= (voice.periods > 1 ? 1 : 0); ++beside) {
        s32 multiple = 1;
        for (const double strength : voice.harmonics) {
            // Whole cycles only, so that the end leads back into the start.
            const s32 cycles = multiple * (voice.periods + beside);
            for (s32 i = 0; i != count; ++i) {
                const double phase =
                    static_cast<double>(s64{cycles} * i % count) / count + 0.37 * beside * multiple;
                sum[static_cast<size_t>(i)] += strength * std::sin(2 * std::numbers::pi * phase);
            }
            ++multiple;
        }
    }
    const double peak = std::max(*std::ranges::max_element(sum), -*std::ranges::min_element(sum));
    std::vector<s16> samples(sum.size());
    std::ranges::transform(sum, samples.begin(), [peak](double level) {
        return static_cast<s16>(std::lround(level / peak * 28000));
    });
    return samples;
}

void _add(SoundBank& bank, SndBankLayer layer, const std::vector<u8>& wave) {
    layer.reverb = 1;
    layer.pan = 64;
    layer.priority = 0x40;
    layer.keyMax = 127;
    layer.waveAddr = static_cast<u32>(bank.waves.size());
    bank.groups.push_back({.layerCount = 1, .volume = 127, .pan = 64});
    bank.layers.push_back(layer);
    bank.waves.insert(bank.waves.end(), wave.begin(), wave.end());
}

} // namespace

s32 instrumentDrumKey(Instrument instrument) {
    const SoundSamples drum = renderSound(_gDrums[instrument - KICK]);
    return DRUM_ROOT_KEY - 12 * drum.octavesDown;
}

void addInstruments(SoundBank& bank) {
    for (const Voice& voice : _gVoices) {
        _add(bank,
             {.volume = voice.volume,
              .rootKey = ROOT_KEY,
              .fineTune = FINE_TUNE,
              .adsr1 = voice.adsr1,
              .adsr2 = voice.adsr2},
             encodeSamples(_wave(voice), true));
    }
    for (const Sound& drum : _gDrums) {
        _add(bank,
             {.volume = drum.volume,
              .rootKey = DRUM_ROOT_KEY,
              .adsr1 = _attack(0),
              .adsr2 = _fadeAndRelease(HELD, 14)},
             encodeSamples(renderSound(drum).samples, false));
    }
}
