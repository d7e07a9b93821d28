// Turns recipes into samples.
#include "discmake/content/sounds/sound_recipe.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>
#include <numeric>

namespace {

constexpr float PI = std::numbers::pi_v<float>;
constexpr size_t BLOCK_SAMPLES = 28; // a loop fills its last block
// Leaves some room below 32767, the highest value of an s16.
constexpr float PEAK = 30000;

// The same seed gives the same row of values, so a recipe can be rendered again without change.
// The u32 state wraps around by design, and its top bit serves as the sign.
class Noise {
public:
    explicit Noise(u32 seed) : mState(seed * 2654435761u + 1) {}
    /// From -1 to 1.
    float next() {
        mState = mState * 1664525 + 1013904223;
        return static_cast<float>(static_cast<s32>(mState)) / 2147483648.0f;
    }

private:
    u32 mState;
};

/// A band of `octaves` around a pitch; two poles.
class BandPass {
public:
    void tune(float hertz, float octaves, float rate) {
        // The tangent shoots up near half the rate, so the pitch is held at 0.45 of it. The
        // filter's state is left alone, so a pitch can be retuned while it sounds. One octave
        // gives mK = 0.707.
        mG = std::tan(PI * std::min(hertz, rate * 0.45f) / rate);
        mK = 2 * std::sinh(std::numbers::ln2_v<float> / 2 * octaves);
    }
    float operator()(float in) {
        // Solves the filter's feedback for this very sample instead of using the last output,
        // which keeps it stable at high pitches. The factor mK at the end gives the middle of the
        // band a gain of 1.
        const float high = (in - (mK + mG) * mBand - mLow) / (1 + mG * (mG + mK));
        const float band = mG * high + mBand;
        const float low = mG * band + mLow;
        mBand = mG * high + band;
        mLow = mG * band + low;
        return band * mK;
    }

private:
    float mG = 0, mK = 1, mBand = 0, mLow = 0;
};

/// Trembles at about so many times a second, from -1 to 1.
class Tremble {
public:
    Tremble(u32 seed, float perSecond, float rate) : mNoise(seed), mStep(perSecond * 2 / rate) {}
    float next() {
        // mAt starts at 1, so the first call already draws a target and leaves from 0. Two targets
        // make one tremble, there and back, hence the 2 in mStep.
        mAt += mStep;
        if (mAt >= 1) {
            mAt -= 1;
            mFrom = mTo;
            mTo = mNoise.next();
        }
        return mFrom + (mTo - mFrom) * (0.5f - 0.5f * std::cos(PI * mAt));
    }

private:
    Noise mNoise;
    float mStep, mAt = 1, mFrom = 0, mTo = 0;
};

/// `length` samples of trembling whose end leads to their beginning.
std::vector<float> _trembleRound(u32 seed, float perSecond, float rate, size_t length) {
    // A whole number of stops, the last leading back to the first: 12 a second over one second
    // gives 24. A single stop leads to itself, so the trembling is then constant.
    const float count = std::max(1.0f, std::round(perSecond * 2 / rate * static_cast<float>(length)));
    std::vector<float> stops(static_cast<size_t>(count));
    Noise noise(seed);
    std::ranges::generate(stops, [&noise] { return noise.next(); });
    std::vector<float> round(length);
    for (size_t i = 0; i != length; ++i) {
        const float at = static_cast<float>(i) * count / static_cast<float>(length);
        const size_t last = std::min(static_cast<size_t>(at), stops.size() - 1);
        const float from = stops[last], to = stops[(last + 1) % stops.size()];
        round[i] = from + (to - from) * (0.5f - 0.5f * std::cos(PI * (at - static_cast<float>(last))));
    }
    return round;
}

/// A saw whose corners are rounded off, so that no false pitches arise.
class Saw {
public:
    // The jump is spread over one step on either side of the wrap, and both sides meet at 0: at t
    // = 0 the correction takes -1 up to 0 after it and 1 down to 0 before it.
    float next(float step) {
        mPhase += step;
        mPhase -= std::floor(mPhase);
        float level = 2 * mPhase - 1;
        if (mPhase < step) {
            const float t = mPhase / step;
            level -= t + t - t * t - 1;
        } else if (mPhase > 1 - step) {
            const float t = (mPhase - 1) / step;
            level -= t * t + t + t + 1;
        }
        return level;
    }

private:
    float mPhase = 0;
};

/// One layer's source, without its envelope.
class Source {
public:
    Source(const SoundLayer& layer, u32 seed, float rate) : mLayer(layer), mRate(rate), mNoise(seed) {}

    /// `elapsed` is the part of its length that has passed, which matters to metal alone.
    float next(float hertz, float elapsed) {
        const float step = hertz / mRate;
        // Tuning is costly, so it is done at the first sample and then at one in 16, as the
        // counter runs from 15 down to 0.
        const bool isDue = mUntilTuned-- == 0;
        mUntilTuned = isDue ? 15 : mUntilTuned;
        switch (mLayer.of.timbre) {
        case Timbre::TONE:
            mPhase += step;
            return static_cast<float>(std::sin(2 * std::numbers::pi * mPhase));
        case Timbre::REED:
            if (isDue) {
                mFirst.tune(hertz * 3, 4, mRate);
            }
            return mFirst(mSaw.next(step));
        case Timbre::THROAT: {
            if (isDue) { // the smaller the animal, the higher its mouth sounds
                mFirst.tune(320 + hertz * 1.4f, 0.6f, mRate);
                mSecond.tune(950 + hertz * 3, 0.5f, mRate);
            }
            const float air = mSaw.next(step) + mNoise.next() * (0.15f + mLayer.rough * 0.5f);
            return mFirst(air) + mSecond(air) * 0.7f;
        }
        case Timbre::HISS:
            if (isDue) {
                mFirst.tune(hertz, mLayer.breadth, mRate);
                mSecond.tune(hertz, mLayer.breadth * 1.6f, mRate);
            }
            return mSecond(mFirst(mNoise.next()));
        case Timbre::METAL: {
            mPhase += step;
            float sum = 0;
            float loud = 1;
            for (const float partial : {1.0f, 2.756f, 5.404f, 8.933f}) {
                // Partials near half the rate are left out, as they would fold back as false
                // pitches. Higher ones die away faster: when elapsed is 1, the first is down to
                // 0.37 and the second to 0.064. The phase isn't wrapped, since that would make the
                // uneven partials jump.
                if (step * partial < 0.45f) {
                    sum += loud * std::exp(-elapsed * partial) *
                           static_cast<float>(std::sin(2 * std::numbers::pi * mPhase * partial));
                }
                loud *= 0.7f;
            }
            return sum;
        }
        }
        return 0;
    }

private:
    const SoundLayer& mLayer;
    float mRate;
    Noise mNoise;
    BandPass mFirst, mSecond;
    Saw mSaw;
    double mPhase = 0;
    s32 mUntilTuned = 0;
};

size_t _count(float ms, float rate) {
    return static_cast<size_t>(std::lround(ms * rate / 1000));
}

// Subtracting SILENCE * fallen makes the fall end at 0 and not just near it: halfway down it is
// 0.032 - 0.0005 = 0.031. The least attack of 0.2 ms avoids a division by zero and a click at the
// start.
float _envelope(const SoundLayer& layer, float ms) {
    constexpr float SILENCE = 0.001f;
    const float rise = std::min(ms / std::max(layer.attack, 0.2f), 1.0f);
    const float held = layer.of.ms * layer.held;
    if (ms <= held) {
        return rise;
    }
    const float fallen = (ms - held) / (layer.of.ms - held);
    return rise * (std::pow(SILENCE, fallen) - SILENCE * fallen);
}

// Needs at least one sample. The floor of 1e-6 keeps silence from dividing by zero. Samples from
// -0.5 to 0.25 and a level of 1 give a factor of 2.
void _setPeak(std::vector<float>& samples, float level) {
    const auto [low, high] = std::ranges::minmax_element(samples);
    const float factor = level / std::max({-*low, *high, 1e-6f});
    std::ranges::transform(samples, samples.begin(), [factor](float sample) { return sample * factor; });
}

/// The last quarter of what dies away is too soft to be heard, and would take as much sound memory.
void _cutTail(std::vector<float>& samples) {
    constexpr float SOFT = PEAK * 0.007f;
    const auto isHeard = [](float sample) { return std::abs(sample) > SOFT; };
    const auto end = std::find_if(samples.rbegin(), samples.rend(), isHeard).base();
    // Whole blocks are kept, so 100 heard samples become 112. The last block then fades to 0, or
    // the cut would click. If nothing is heard, nothing is left.
    const size_t blocks = (static_cast<size_t>(end - samples.begin()) + BLOCK_SAMPLES - 1) / BLOCK_SAMPLES;
    samples.resize(blocks * BLOCK_SAMPLES);
    for (size_t i = 0; i != std::min(samples.size(), BLOCK_SAMPLES); ++i) {
        samples[samples.size() - 1 - i] *= static_cast<float>(i) / BLOCK_SAMPLES;
    }
}

/// What sounds once, at its full level.
std::vector<float> _renderOnce(const SoundLayer& layer, u32 seed, float rate, size_t count) {
    std::vector<float> samples(count);
    Source source(layer, seed, rate);
    Tremble tremble(seed + 99, layer.tremble, rate);
    // The pitch glides evenly in octaves, so both ends must be above 0: from 400 to 100 Hz is -2,
    // and half way it stands at 200.
    const float glide = std::log2(layer.of.to / layer.of.from);
    for (size_t i = 0; i != count; ++i) {
        const float ms = static_cast<float>(i) * 1000 / rate;
        const float elapsed = ms / layer.of.ms;
        const float trembling = layer.rough > 0 ? layer.rough * tremble.next() : 0;
        const float hertz = layer.of.from * std::exp2(glide * elapsed + trembling * 0.5f);
        // With rough = 0.4 this moves between 0.6 and 1: trembling takes loudness away and adds
        // none.
        const float loudness = 1 - 0.5f * (layer.rough - trembling);
        samples[i] = source.next(hertz, elapsed) * loudness * _envelope(layer, ms);
    }
    _setPeak(samples, layer.level);
    return samples;
}

/// What goes on all the time. Its pitch swings there and back, a tone makes whole turns in a round, and noise
/// is laid over its own beginning.
std::vector<float> _renderRound(const SoundLayer& layer, u32 seed, float rate, size_t length) {
    const std::vector<float> tremble = _trembleRound(seed + 99, layer.tremble, rate, length);
    const float count = static_cast<float>(length);
    const float swings = std::max(1.0f, std::round(count * 1000 / rate / layer.of.ms));
    const float glide = std::log2(layer.of.to / layer.of.from);
    std::vector<float> pitch(length);
    for (size_t i = 0; i != length; ++i) {
        const float way = 0.5f - 0.5f * std::cos(2 * PI * swings * static_cast<float>(i) / count);
        pitch[i] = layer.of.from * std::exp2(glide * way + layer.rough * tremble[i] * 0.5f);
    }
    const double turns = std::accumulate(pitch.begin(), pitch.end(), 0.0) / static_cast<double>(rate);
    // Shifts the pitch a little so that the round holds a whole number of turns, at least one:
    // 100.4 turns become 100, by a factor of 0.996. Otherwise a tone would jump where the round
    // closes.
    const float inTune = static_cast<float>(std::max(1.0, std::round(turns)) / turns);

    // A quarter more than the round is rendered. The surplus fades out over the beginning while
    // the beginning fades in, so the first sample is the one that follows the last, and the loop
    // has no seam.
    std::vector<float> samples(length * 5 / 4);
    Source source(layer, seed, rate);
    for (size_t i = 0; i != samples.size(); ++i) {
        const float loudness = 1 - 0.5f * layer.rough * (1 - tremble[i % length]);
        samples[i] = source.next(pitch[i % length] * inTune, static_cast<float>(i) / count) * loudness;
    }
    // Two noises add up by their power, a tone and itself by their levels.
    const bool isTone = layer.of.timbre == Timbre::TONE || layer.of.timbre == Timbre::REED;
    const size_t over = samples.size() - length;
    for (size_t i = 0; i != over; ++i) {
        const float way = static_cast<float>(i) / static_cast<float>(over), turn = way * PI / 2;
        samples[i] = samples[i] * (isTone ? way : std::sin(turn)) +
                     samples[length + i] * (isTone ? 1 - way : std::cos(turn));
    }
    samples.resize(length);
    _setPeak(samples, layer.level);
    return samples;
}

float _endOf(const SoundLayer& layer) {
    return layer.delay + layer.every * static_cast<float>(layer.times - 1) + layer.of.ms;
}

/// The highest pitch that counts. Deep sounds get by with fewer samples.
float _highest(const SoundLayer& layer) {
    const float pitch = std::max(layer.of.from, layer.of.to);
    switch (layer.of.timbre) {
    case Timbre::TONE:
        return pitch;
    case Timbre::REED:
        // The filter sits at three times the pitch and reaches two octaves further up: 3 * 4 = 12.
        return pitch * 12;
    case Timbre::THROAT:
        return 1500 + pitch * 4;
    case Timbre::HISS:
        return pitch * std::exp2(layer.breadth / 2);
    case Timbre::METAL:
        return pitch * 5;
    }
    return pitch;
}

/// In a loop: whether a layer is heard all the time, and not now and then.
bool _goesOn(const SoundLayer& layer, float loopMs) {
    return layer.delay == 0 && layer.times == 1 && layer.of.ms * 2 > loopMs;
}

} // namespace

// Needs at least one layer, so what like() makes must not come here. Layers are added up, pressed,
// brought to PEAK and rounded; the sound's volume has no part in it.
SoundSamples renderSound(const Sound& sound) {
    const float highest = std::transform_reduce(
        sound.layers.begin(), sound.layers.end(), 0.0f, [](float a, float b) { return std::max(a, b); },
        _highest);
    // Deep wind has no edge that would need more.
    const u8 octavesDown = highest < 1300 && sound.loops ? 3 : highest < 4300 ? 2 : 1;
    const float rate = 44100.0f / static_cast<float>(1 << octavesDown);
    const float ms = std::transform_reduce(
        sound.layers.begin(), sound.layers.end(), 0.0f, [](float a, float b) { return std::max(a, b); },
        _endOf);
    // 500 ms at 11025 Hz are 5513 samples, rounded up to 197 blocks or 5516.
    const size_t length = (_count(ms, rate) + BLOCK_SAMPLES - 1) / BLOCK_SAMPLES * BLOCK_SAMPLES;

    std::vector<float> sum(length);
    u32 seed = 0;
    const auto add = [&sum](const std::vector<float>& heard, size_t start) {
        std::transform(heard.begin(), heard.end(), sum.begin() + static_cast<std::ptrdiff_t>(start),
                       sum.begin() + static_cast<std::ptrdiff_t>(start), std::plus());
    };
    for (const SoundLayer& layer : sound.layers) {
        if (sound.loops && _goesOn(layer, ms)) {
            add(_renderRound(layer, ++seed, rate, length), 0);
        }
    }
    for (const SoundLayer& layer : sound.layers) {
        for (u8 time = 0; time != layer.times && !(sound.loops && _goesOn(layer, ms)); ++time) {
            const size_t start = _count(layer.delay + layer.every * static_cast<float>(time), rate);
            // Each repetition gets a seed of its own, so its noise differs from the last. Start
            // and length are rounded separately, so the length is cut to the room left in the sum,
            // which `add` doesn't check.
            add(_renderOnce(layer, ++seed, rate, std::min(_count(layer.of.ms, rate), length - start)), start);
        }
    }
    // More drive brings soft parts closer to loud ones: at 3, a sample of 0.5 ends at tanh(1.5) /
    // tanh(3) = 0.91 of a sample of 1, and at drive 1 at 0.61.
    const auto press = [&](float sample) { return std::tanh(sample * sound.drive); };
    std::ranges::transform(sum, sum.begin(), press);
    _setPeak(sum, PEAK);
    // A loop keeps its full length, as a cut or a fade would break its seam.
    if (!sound.loops) {
        _cutTail(sum);
    }
    SoundSamples result = {.samples = std::vector<s16>(sum.size()), .octavesDown = octavesDown};
    std::ranges::transform(sum, result.samples.begin(),
                           [](float sample) { return static_cast<s16>(std::lround(sample)); });
    return result;
}
