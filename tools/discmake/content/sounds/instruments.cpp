// Instruments that play notes have a beginning of their own, then a few waveforms that are repeated for as
// long as a note sounds; drums are whole sounds.
#include "discmake/content/sounds/instruments.h"

#include "discmake/content/sounds/sound_shapes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

using namespace sounds;

/// Two blocks of samples.
constexpr s32 PERIOD = 56;
// 44,100 / 56 Hz lie 0.08 semitones above key 79.
constexpr u8 ROOT_KEY = 80, FINE_TUNE = 118;
constexpr u8 DRUM_ROOT_KEY = 60;
constexpr double TAU = 2 * std::numbers::pi;

// Rates count from 0, at once, to 31; each one more takes twice as long, 11 about a tenth of a second.
constexpr u16 _attack(u32 rate) {
    return static_cast<u16>(rate << 10 | 0xFF);
}
constexpr u16 _fadeAndRelease(u32 fade, u32 release) {
    return static_cast<u16>(0xC020 | fade << 8 | release);
}
constexpr u32 HELD = 31;

/// Heard only as a note begins; its pitch counts from the note's own.
struct Partial {
    double pitch, level;
};

struct Voice {
    std::vector<double> harmonics; // as they go on
    s32 periods;                   // of what goes on, before it is repeated
    std::vector<s32> beside = {0}; // further players: periods more or fewer in that time
    u8 octavesDown = 0;            // low notes of a high sample are out of tune
    s32 begin = 0;                 // periods, until nothing but the harmonics is left
    double bright = 0;             // how much louder the high harmonics begin; below 0, softer
    std::vector<Partial> strike = {};
    double breath = 0;
    double vibrato = 0; // of a turn, once in what is repeated
    u16 adsr1, adsr2;
    u8 volume;
};

/// Each a little weaker than the last.
std::vector<double> _falling(s32 count, double power) {
    std::vector<double> levels;
    for (s32 i = 1; i <= count; ++i) {
        levels.push_back(std::pow(i, -power));
    }
    return levels;
}

const Voice _gVoices[] = {
    // BELL
    {.harmonics = {1, 0.08, 0.03, 0.1},
     .periods = 1,
     .begin = 90,
     .strike = {{2.76, 0.5}, {5.4, 0.35}, {8.9, 0.2}},
     .adsr1 = _attack(1),
     .adsr2 = _fadeAndRelease(13, 13),
     .volume = 120},
    // HARP
    {.harmonics = {1, 0.4, 0.18, 0.1, 0.05, 0.02},
     .periods = 1,
     .begin = 110,
     .bright = 1.6,
     .strike = {{0.5, 0.1}},
     .breath = 0.06,
     .adsr1 = _attack(1),
     .adsr2 = _fadeAndRelease(13, 12),
     .volume = 96},
    // STRINGS
    {.harmonics = _falling(22, 1.05),
     .periods = 256,
     .beside = {-3, -1, 0, 2},
     .adsr1 = _attack(13),
     .adsr2 = _fadeAndRelease(HELD, 13),
     .volume = 86},
    // BASS
    {.harmonics = {1, 0.7, 0.4, 0.22, 0.12, 0.07, 0.04},
     .periods = 1,
     .octavesDown = 2,
     .begin = 24,
     .bright = 1.2,
     .breath = 0.03,
     .adsr1 = _attack(3),
     .adsr2 = _fadeAndRelease(14, 10),
     .volume = 127},
    // LEAD
    {.harmonics = {1, 0.3, 0.6, 0.2, 0.45, 0.1, 0.3, 0, 0.2},
     .periods = 128,
     .beside = {-1, 0, 1},
     .vibrato = 0.08,
     .adsr1 = _attack(8),
     .adsr2 = _fadeAndRelease(15, 11),
     .volume = 94},
    // KEYS
    {.harmonics = {1, 0.28, 0.08, 0.03},
     .periods = 128,
     .beside = {0, 1},
     .begin = 128,
     .bright = 1.2,
     .strike = {{7.1, 0.22}, {14.2, 0.1}},
     .adsr1 = _attack(1),
     .adsr2 = _fadeAndRelease(14, 11),
     .volume = 92},
    // GUITAR
    {.harmonics = {1, 0.8, 0.6, 0.5, 0.35, 0.28, 0.2, 0.15, 0.1, 0.08, 0.05, 0.04},
     .periods = 128,
     .beside = {0, 1},
     .begin = 90,
     .bright = 0.7,
     .breath = 0.15,
     .adsr1 = _attack(1),
     .adsr2 = _fadeAndRelease(14, 11),
     .volume = 112},
    // FLUTE
    {.harmonics = {1, 0.32, 0.12, 0.05, 0.02},
     .periods = 128,
     .begin = 40,
     .bright = -0.3,
     .breath = 0.22,
     .vibrato = 0.11,
     .adsr1 = _attack(9),
     .adsr2 = _fadeAndRelease(HELD, 11),
     .volume = 48},
    // CHOIR: an open mouth, somewhere in the dark
    {.harmonics = {1, 0.75, 0.42, 0.16, 0.07, 0.1, 0.12, 0.06, 0.02},
     .periods = 256,
     .beside = {-3, -2, 0, 1, 3},
     .adsr1 = _attack(14),
     .adsr2 = _fadeAndRelease(HELD, 14),
     .volume = 84},
    // BRASS
    {.harmonics = _falling(18, 0.85),
     .periods = 128,
     .beside = {-1, 0, 1},
     .octavesDown = 1,
     .begin = 40,
     .bright = -0.25,
     .adsr1 = _attack(7),
     .adsr2 = _fadeAndRelease(16, 11),
     .volume = 125},
    // MALLET
    {.harmonics = {1},
     .periods = 1,
     .begin = 60,
     .strike = {{3.98, 0.7}, {9.2, 0.3}},
     .breath = 0.15,
     .adsr1 = _attack(0),
     .adsr2 = _fadeAndRelease(10, 11),
     .volume = 120},
    // GROWL
    {.harmonics = _falling(24, 1),
     .periods = 128,
     .beside = {0, 1},
     .octavesDown = 1,
     .begin = 50,
     .bright = 0.35,
     .adsr1 = _attack(2),
     .adsr2 = _fadeAndRelease(15, 10),
     .volume = 118},
};
static_assert(std::size(_gVoices) == KICK);

const Sound _gDrums[] = {
    // KICK
    {.layers = {{.of = {Timbre::TONE, 150, 42, 220}, .attack = 0},
                {.of = {Timbre::HISS, 1500, 500, 20}, .level = 0.4f, .attack = 0}},
     .volume = 127,
     .drive = 2},
    // SNARE
    {.layers = {{.of = {Timbre::HISS, 2600, 1700, 190}, .attack = 0, .breadth = 2.5f},
                {.of = {Timbre::TONE, 230, 160, 110}, .level = 0.6f, .attack = 0}},
     .volume = 100,
     .drive = 1.5f},
    // HAT
    {.layers = {{.of = {Timbre::HISS, 7500, 7500, 55}, .attack = 0, .breadth = 1}}, .volume = 105},
    // TOM
    {.layers = {{.of = {Timbre::TONE, 170, 95, 320}, .attack = 0},
                {.of = {Timbre::HISS, 700, 300, 60}, .level = 0.4f, .attack = 0}},
     .volume = 115,
     .drive = 1.5f},
    // GONG
    {.layers = {{.of = {Timbre::METAL, 92, 90, 1500}, .attack = 3},
                {.of = {Timbre::METAL, 137, 135, 1200}, .level = 0.6f, .attack = 8}},
     .volume = 100},
    // SHAKER
    {.layers = {{.of = {Timbre::HISS, 5600, 6400, 90}, .attack = 25, .breadth = 1}}, .volume = 100},
    // BLOCK
    {.layers = {{.of = {Timbre::TONE, 880, 820, 70}, .attack = 0},
                {.of = {Timbre::TONE, 1990, 1900, 40}, .level = 0.5f, .attack = 0}},
     .volume = 92},
    // CYMBAL
    {.layers = {{.of = {Timbre::HISS, 6200, 5200, 650}, .attack = 2, .breadth = 1.6f},
                {.of = {Timbre::METAL, 1130, 1120, 500}, .level = 0.12f, .attack = 0}},
     .volume = 82},
    // ANVIL
    {.layers = {{.of = {Timbre::METAL, 640, 636, 700}, .attack = 0},
                {.of = {Timbre::METAL, 987, 983, 450}, .level = 0.5f, .attack = 0},
                {.of = {Timbre::HISS, 2400, 1800, 25}, .level = 0.4f, .attack = 0}},
     .volume = 92},
    // DRUM
    {.layers = {{.of = {Timbre::TONE, 96, 52, 620}, .attack = 0},
                {.of = {Timbre::HISS, 420, 160, 110}, .level = 0.7f, .attack = 0, .breadth = 2}},
     .volume = 127,
     .drive = 1.8f},
};
static_assert(std::size(_gDrums) == INSTRUMENTS - KICK);

/// What goes on begins at sample 0; from -begin on it is preceded by the note's beginning.
class Player {
public:
    explicit Player(const Voice& voice)
        : mVoice(voice), mPeriod(PERIOD << voice.octavesDown), mLoop(mPeriod * voice.periods),
          mBegin(mPeriod * voice.begin) {}

    double at(s32 sample) {
        // From 1 to 0, and nothing is left when the loop begins.
        const double way = sample < 0 ? -static_cast<double>(sample) / mBegin : 0;
        const double first = way * std::exp(-5 * (1 - way));
        const double turn = static_cast<double>(sample) / mLoop;
        const double vibrato = mVoice.vibrato * (1 - way) * std::sin(TAU * turn);
        double sum = 0;
        for (const s32 beside : mVoice.beside) {
            const double loudness = beside == 0 ? 1 : 0.6; // or all of them would swell and sink
            double multiple = 1;
            for (const double level : mVoice.harmonics) {
                // Whole cycles only, so that the end leads back into the start.
                const double cycles = multiple * (mVoice.periods + beside) * turn;
                // Scattered, or all harmonics would meet in one sharp peak, again and again.
                const double phase = 0.618 * multiple * multiple * (beside + 5);
                const double brightness = std::max(1 + mVoice.bright * (multiple - 1) * first, 0.0);
                sum += loudness * level * brightness * std::sin(TAU * (cycles + multiple * vibrato + phase));
                ++multiple;
            }
        }
        for (const Partial& partial : mVoice.strike) {
            sum += partial.level * first * std::sin(TAU * partial.pitch * sample / mPeriod);
        }
        mNoise = mNoise * 1664525 + 1013904223;
        return sum + mVoice.breath * first * static_cast<s32>(mNoise) / 2147483648.0;
    }

    std::vector<double> play(s32 from, s32 to) {
        std::vector<double> levels;
        for (s32 sample = from; sample != to; ++sample) {
            levels.push_back(at(sample));
        }
        return levels;
    }
    s32 begin() const { return mBegin; }
    s32 loop() const { return mLoop; }

private:
    const Voice& mVoice;
    s32 mPeriod, mLoop, mBegin;
    u32 mNoise = 1;
};

std::vector<u8> _wave(const Voice& voice) {
    Player player(voice);
    const std::vector<double> levels = player.play(-player.begin(), player.loop());
    const double peak = std::max(*std::ranges::max_element(levels), -*std::ranges::min_element(levels));
    std::vector<s16> samples(levels.size());
    std::ranges::transform(levels, samples.begin(), [peak](double level) {
        return static_cast<s16>(std::lround(level / peak * 28000));
    });
    const auto begin = static_cast<size_t>(player.begin());
    std::vector<u8> wave = encodeSamples(std::span(samples).first(begin), false);
    if (!wave.empty()) {
        constexpr size_t BLOCK_BYTES = 16;
        wave[wave.size() - BLOCK_BYTES + 1] = 0; // it isn't the end
    }
    const std::vector<u8> loop = encodeSamples(std::span(samples).subspan(begin), true);
    wave.insert(wave.end(), loop.begin(), loop.end());
    return wave;
}

struct Sampled {
    SndBankLayer layer;
    std::vector<u8> wave;
};

Sampled _sample(s32 instrument) {
    SndBankLayer layer = {.reverb = 1, .pan = 64, .priority = 0x40, .keyMax = 127};
    if (isDrum(static_cast<Instrument>(instrument))) {
        const Sound& drum = _gDrums[instrument - KICK];
        layer.volume = drum.volume;
        layer.rootKey = DRUM_ROOT_KEY;
        layer.adsr1 = _attack(0);
        layer.adsr2 = _fadeAndRelease(HELD, 14);
        return {layer, encodeSamples(renderSound(drum).samples, false)};
    }
    const Voice& voice = _gVoices[instrument];
    layer.volume = voice.volume;
    layer.rootKey = static_cast<u8>(ROOT_KEY - 12 * voice.octavesDown);
    layer.fineTune = FINE_TUNE;
    layer.adsr1 = voice.adsr1;
    layer.adsr2 = voice.adsr2;
    return {layer, _wave(voice)};
}

} // namespace

s32 instrumentDrumKey(Instrument instrument) {
    static const std::array<s32, INSTRUMENTS - KICK> keys = [] {
        std::array<s32, INSTRUMENTS - KICK> all;
        std::ranges::transform(_gDrums, all.begin(), [](const Sound& drum) {
            return DRUM_ROOT_KEY - 12 * renderSound(drum).octavesDown;
        });
        return all;
    }();
    return keys[instrument - KICK];
}

void addInstruments(SoundBank& bank, u32 used) {
    static const std::vector<Sampled> all = [] {
        std::vector<Sampled> samples;
        for (s32 instrument = 0; instrument != INSTRUMENTS; ++instrument) {
            samples.push_back(_sample(instrument));
        }
        return samples;
    }();
    for (size_t i = 0; i != all.size(); ++i) {
        const bool isUsed = used >> i & 1;
        bank.groups.push_back({.layerCount = isUsed, .volume = 127, .pan = 64});
        if (isUsed) {
            bank.layers.push_back(all[i].layer);
            bank.layers.back().waveAddr = static_cast<u32>(bank.waves.size());
            bank.waves.insert(bank.waves.end(), all[i].wave.begin(), all[i].wave.end());
        }
    }
}
