// What is heard in the scenes on the motel's balcony: how the burner comes, how it flees, and how it dies.
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

/// All of them hear the fire in the street.
double _fire(double seconds, bool isRight) {
    // The right side runs 0.003 s ahead of the left, so the fire differs between the ears; the
    // other sounds here take plain seconds and are the same on both.
    const double time = seconds + (isRight ? 0.003 : 0.0);
    // Cutting the wave off at 0 makes pauses: while the sine is negative the crackle is silent and
    // the low noise burns alone.
    const double crackle = std::max(std::sin(TURN * 2.3 * time + 3 * std::sin(TURN * 0.71 * time)), 0.0);
    return 0.07 * noiseAt(time, 130) + 0.06 * crackle * noiseAt(time, 1400);
}
double _step(double seconds, double at) {
    return 0.35 * std::sin(TURN * 46 * seconds) * loudnessSince(seconds, at, 0.12) +
           0.2 * noiseAt(seconds, 110) * loudnessSince(seconds, at, 0.08);
}
/// From deep down up and down again.
double _roar(double seconds, double at, double length) {
    // A roar at 1.6 with length 2.6 has share 0.5 at 2.9 s, where the swell reaches 1. Beyond 0 to
    // 1 the sine would swell again, so the roar has to be cut there.
    const double share = (seconds - at) / length;
    if (share < 0 || share > 1) {
        return 0;
    }
    const double swell = std::sin(std::numbers::pi * share);
    return swell * (0.3 * std::sin(TURN * 74 * seconds + 4 * std::sin(TURN * 31 * seconds)) +
                    0.2 * noiseAt(seconds, 190));
}
double _bark(double seconds, double at) {
    return 0.35 * std::sin(TURN * 330 * seconds + 3 * std::sin(TURN * 165 * seconds)) *
           loudnessSince(seconds, at, 0.05);
}
double _shot(double seconds, double at) {
    return 0.45 * noiseAt(seconds, 700) * loudnessSince(seconds, at, 0.06);
}

double _listenToArrival(double seconds, bool isRight) {
    double level = _fire(seconds, isRight) + _roar(seconds, 1.6, 2.6) + _roar(seconds, 12.4, 2.2);
    for (const double step : {0.2, 15.4, 16.8, 18.2}) {
        level += _step(seconds, step);
    }
    for (const double bark : {6.4, 7.1, 7.7, 9.0, 10.4}) {
        level += _bark(seconds, bark);
    }
    return level + _shot(seconds, 13.6) + _shot(seconds, 14.2) + _shot(seconds, 14.9);
}
double _listenToRetreat(double seconds, bool isRight) {
    double level = _fire(seconds, isRight) + _roar(seconds, 0.4, 2.2) + _roar(seconds, 12.8, 3);
    // Eleven steps, from 16 to 30 s. The first has the full factor 16 / 16, the last 2 / 16;
    // ending before 31 keeps the factor above 0.
    for (double step = 16; step < 31; step += 1.4) {
        level += _step(seconds, step) * (32 - step) / 16; // it goes away
    }
    return level;
}
double _listenToDefeat(double seconds, bool isRight) {
    // 0 until 12.8 s and 1 from 18.8 s on: at 15.8 s the fire is twice as loud, and at the end
    // three times.
    const double blaze = std::clamp((seconds - 12.8) / 6, 0.0, 1.0);
    return _fire(seconds, isRight) * (1 + 2 * blaze) + _roar(seconds, 0.4, 2.2) + _roar(seconds, 12.8, 3.4) +
           _roar(seconds, 17.2, 3) + _step(seconds, 21.4) + _roar(seconds, 22, 5);
}

constexpr SceneSound _scene(u16 id, double seconds, double (*listen)(double seconds, bool isRight)) {
    return {STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony, 3, id, seconds, listen};
}
// Each length outlasts its last step or roar, so the fire is heard alone at the end: the last step
// of the arrival starts at 18.2 of 20 s, that of the retreat at 30 of 33, and the last roar of the
// defeat ends at 27 of 31.
const SceneSoundContent _gScenes[] = {SceneSoundContent(_scene(58, 20, _listenToArrival)),
                                      SceneSoundContent(_scene(59, 33, _listenToRetreat)),
                                      SceneSoundContent(_scene(60, 31, _listenToDefeat))};

} // namespace
