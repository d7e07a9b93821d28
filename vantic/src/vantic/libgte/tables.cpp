// Sine, cosine and arc tangent from tables.
#include "tables.h"

#include "vantic/libgte.h"

#include <numbers>

namespace {

// Exact to the last digits up to a quarter turn.
constexpr double _sine(double angle) {
    const double x = angle * std::numbers::pi / 2048;
    double term = x;
    double sum = x;
    for (int n = 2; n < 24; n += 2) {
        term *= -x * x / (n * (n + 1));
        sum += term;
    }
    return sum;
}

constexpr std::array<SineCosine, 4096> _buildSines() {
    std::array<s16, 4096> sines{};
    for (s32 i = 0; i <= 1024; ++i) {
        const s16 sine = s16(4096 * _sine(i) + 0.5);
        sines[i] = sine;
        sines[2048 - i] = sine;
        sines[(2048 + i) & 0xFFF] = s16(-sine);
        sines[(4096 - i) & 0xFFF] = s16(-sine);
    }
    std::array<SineCosine, 4096> table{};
    for (s32 i = 0; i < 4096; ++i) {
        table[i] = {sines[i], sines[(i + 1024) & 0xFFF]};
    }
    return table;
}

// Entry i is atan(i / 1024) + 0.728, rounded down.
constexpr std::array<s16, 1025> _buildArcTangents() {
    std::array<s16, 1025> table{};
    s16 angle = 0;
    for (s32 i = 0; i <= 1024; ++i) {
        // The next angle is reached when its tangent is.
        while (1024 * _sine(angle + 1 - 0.728) <= i * _sine(1024 - (angle + 1 - 0.728))) {
            ++angle;
        }
        table[i] = angle;
    }
    return table;
}

constexpr std::array<s16, 1025> ratan_tbl = _buildArcTangents();

// The angle whose tangent is small / large, 0 to 512.
s32 _arcTangent(u32 small, u32 large) {
    return ratan_tbl[small > 0x1FFFFF ? small / (large >> 10) : small * 1024 / large];
}

} // namespace

constexpr std::array<SineCosine, 4096> rcossin_tbl = _buildSines();

s32 rsin(s32 angle) {
    return sineCosine(angle).sine;
}

s32 rcos(s32 angle) {
    return sineCosine(angle).cosine;
}

s32 ratan2(s32 y, s32 x) {
    if (x == 0 && y == 0) {
        return 0;
    }
    const u32 height = y < 0 ? 0 - u32(y) : y;
    const u32 width = x < 0 ? 0 - u32(x) : x;
    s32 angle = height < width ? _arcTangent(height, width) : 1024 - _arcTangent(width, height);
    if (x < 0) {
        angle = 2048 - angle;
    }
    return y < 0 ? -angle : angle;
}
