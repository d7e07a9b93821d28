// Tones that glide, for scenes and films.
#pragma once

#include <algorithm>
#include <numbers>

/// What a sine takes to glide evenly from one pitch to another within `length`, and to stay there. A changing
/// pitch times the time climbs ever faster, out of hearing.
inline double glidingPhase(double since, double from, double to, double length) {
    const double gliding = std::clamp(since, 0.0, length);
    return 2 * std::numbers::pi * (to * since + (from - to) * gliding * (1 - gliding / (2 * length)));
}
