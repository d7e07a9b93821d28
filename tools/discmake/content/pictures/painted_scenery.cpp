// Follows a ray for each pixel to the wall that it meets.
#include "discmake/content/pictures/painted_scenery.h"

#include <algorithm>
#include <cmath>

namespace {

struct Color {
    double red, green, blue;

    Color operator*(double factor) const { return {red * factor, green * factor, blue * factor}; }
};

// Red sits in the lowest five bits. Light may pass 1, so levels are clamped before they could
// spill into the next channel; 0.5 becomes 16.
u16 _pixel(const Color& color) {
    const auto bits = [](double level) { return static_cast<u32>(std::clamp(level, 0.0, 1.0) * 31 + 0.5); };
    return static_cast<u16>(bits(color.red) | bits(color.green) << 5 | bits(color.blue) << 10);
}

double _distanceToLine(double value) {
    return std::abs(value - std::round(value));
}

/// What a ray from the eye meets, lit by lamps in the vault every 4 steps.
Color _look(const SceneryView& view, double x, double y) {
    constexpr double HALF_WIDTH = 1;
    constexpr double HALF_HEIGHT = 0.75;
    constexpr double LAMPS = 4;
    // Turns a ray that goes x to the right for each step ahead. It isn't normalized, so distances
    // count in such steps.
    const double right = x * std::cos(view.turn) + std::sin(view.turn);
    const double ahead = std::cos(view.turn) - x * std::sin(view.turn);
    const double toWall = ((right > 0 ? HALF_WIDTH : -HALF_WIDTH) - view.side) / (right == 0 ? 1e-9 : right);
    const double toFloor = HALF_HEIGHT / std::max(std::abs(y), 1e-9);
    const double distance = std::min(toWall, toFloor);
    const double along = view.forward + ahead * distance;
    // Lamps hang at multiples of 4: at 5 along, 5 / 4 is 0.25 from a whole number, which gives 1.
    const double fromLamp = _distanceToLine(along / LAMPS) * LAMPS;
    const double light = (0.25 + 0.9 / (1 + 2 * fromLamp * fromLamp)) / (1 + 0.06 * distance * distance);
    if (toWall < toFloor) {
        const double height = y * distance;
        // Rows are 0.25 high, and every other one is shifted by half a stone, as whole numbers in
        // the sum don't count.
        const bool isJoint =
            _distanceToLine(height * 4) < 0.06 || _distanceToLine(along + std::floor(height * 4) / 2) < 0.02;
        return Color{0.62, 0.68, 0.6} * (isJoint ? light * 0.4 : light);
    }
    const double across = view.side + right * distance;
    if (y < 0) {
        const bool isLamp = std::abs(across) < 0.25 && fromLamp < 0.3;
        return isLamp ? Color{1, 0.95, 0.75} : Color{0.4, 0.46, 0.5} * light;
    }
    // The sum can be negative, and its remainder then -1, so the test is against 0 and not for 1.
    const bool isDark = static_cast<s64>(std::floor(across * 2) + std::floor(along * 2)) % 2 != 0;
    return (isDark ? Color{0.3, 0.34, 0.42} : Color{0.75, 0.62, 0.5}) * light;
}

template <typename Look> std::vector<u16> _paint(Look look) {
    std::vector<u16> pixels;
    pixels.reserve(SCENERY_WIDTH * SCENERY_HEIGHT);
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 x = 0; x != SCENERY_WIDTH; x++) {
            // Looks through the centres of pixels. Both axes are divided by 160, which keeps the
            // pixels square: y ends just short of 0.75.
            pixels.push_back(
                _pixel(look((x + 0.5) / (SCENERY_WIDTH / 2) - 1, (y + 0.5 - SCENERY_HEIGHT / 2) / 160)));
        }
    }
    return pixels;
}

} // namespace

std::vector<u16> sceneryCorridor(const SceneryView& view) {
    return _paint([&view](double x, double y) { return _look(view, x, y); });
}

// The light has to lie from 0 to 1, or a channel would run into its neighbour. Rounds to the
// nearest: 31 at 0.5 becomes 16.
u16 sceneryDimmed(u16 pixel, float light) {
    const auto dimmed = [&](s32 shift) {
        return static_cast<u32>(static_cast<float>(pixel >> shift & 31) * light + 0.5f) << shift;
    };
    return static_cast<u16>(dimmed(0) | dimmed(5) | dimmed(10));
}

std::vector<u16> sceneryEmblem() {
    return _paint([](double x, double y) {
        const double radius = std::hypot(x, y);
        const double ring = std::exp(-std::pow((radius - 0.42) * 18, 2));
        // Narrows towards the top, where y is negative: at -0.5 the factor is 14 instead of 7, so
        // the flame is half as wide.
        const double flame = std::exp(-std::pow(x * (7 + 14 * std::max(0.0, -y)), 2) - std::pow(y * 4, 2));
        return Color{ring * 0.5 + flame, ring * 0.75 + flame * 0.55, ring * 0.6 + flame * 0.2};
    });
}
