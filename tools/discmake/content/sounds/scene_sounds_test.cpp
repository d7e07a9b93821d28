/*
 * Checks by samples alone that noiseAt() stays in range, is loud, doesn't repeat itself audibly
 * and gets higher with its pitch. Three seconds are taken at each of three pitches, then compared
 * with themselves at later times and counted for changes of sign.
 */
#include "discmake/content/sounds/scene_sounds.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr s32 RATE = 8000;

std::vector<double> _listen(double pitch) {
    std::vector<double> samples(3 * RATE);
    for (size_t i = 0; i != samples.size(); i++) {
        samples[i] = noiseAt(static_cast<double>(i) / RATE, pitch);
    }
    return samples;
}

/// How much it is like itself so many samples later, up to 1.
double _likeness(const std::vector<double>& samples, size_t lag) {
    // Both sums run over the same samples, those that have a partner lag later, so a lag of 0
    // gives exactly 1. The lag must be shorter than the samples, or this divides 0 by 0.
    double product = 0, power = 0;
    for (size_t i = 0; i + lag < samples.size(); i++) {
        product += samples[i] * samples[i + lag];
        power += samples[i] * samples[i];
    }
    return product / power;
}

s32 _crossings(const std::vector<double>& samples) {
    s32 count = 0;
    for (size_t i = 1; i != samples.size(); i++) {
        count += (samples[i] < 0) != (samples[i - 1] < 0);
    }
    return count;
}

} // namespace

TEST(SceneNoise, IsNoiseOfItsPitch) {
    s32 lastCrossings = 0;
    for (const double pitch : {60.0, 240.0, 900.0}) {
        const std::vector<double> samples = _listen(pitch);
        const auto [low, high] = std::ranges::minmax(samples);
        EXPECT_GT(low, -1);
        EXPECT_LT(high, 1);
        EXPECT_GT(high - low, 1.5) << "it is as loud as a tone";
        const size_t swing = static_cast<size_t>(RATE / pitch);
        // Close neighbours are alike in any smooth sound, so the first three swings are left out:
        // at 240 a swing is 33 samples and the lags begin at 99. They end below one second, which
        // leaves at least two seconds to compare.
        for (size_t lag = 3 * swing; lag < RATE; lag++) {
            ASSERT_LT(_likeness(samples, lag), 0.3) << pitch << " beats after " << lag;
        }
        const s32 crossings = _crossings(samples);
        // The pitches rise about fourfold, so the crossings must more than double. In the first
        // round this asks only that there are some.
        EXPECT_GT(crossings, 2 * lastCrossings);
        lastCrossings = crossings;
    }
}
