/*
 * Paints simple shapes as a small lit picture by way of a height field with two samples to a pixel
 * in both directions. spots() lays the grainy ground and stamps the parts on it in their order,
 * leaving height, color and gloss in the samples. paint() reads slopes and shadows from those
 * heights, lights the samples and averages four of them into a pixel.
 */
#include "discmake/content/pictures/relief.h"

#include "discmake/content/tables/array_content.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>

namespace {

constexpr s32 SAMPLES = 2; // a pixel's, in each direction

float _length(float x, float y) {
    return std::sqrt(x * x + y * y);
}

/// Below 0 inside.
float _distanceToEdge(const ReliefPart& part, float x, float y) {
    // Distances are in pixels, in the part's own frame. An oval's is an approximation: at its
    // middle it is minus the smaller half extent, so -4 for 10 by 4.
    switch (part.form) {
    case ReliefForm::OVAL:
        return (_length(x / part.wide, y / part.high) - 1) * std::min(part.wide, part.high);
    case ReliefForm::RING:
        return std::abs(_length(x, y) - part.wide) - part.high;
    default: {
        // 0 at the upper end, 1 at the lower one: a box 10 wide with a taper of 0.5 is 7.5 wide
        // halfway down and 5 at the bottom.
        const float down = std::clamp((y + part.high) / (2 * part.high), 0.0f, 1.0f);
        const float wide = part.wide * (1 + (part.taper - 1) * down);
        const float corner = std::min({part.corner, wide, part.high});
        const float outX = std::abs(x) - wide + corner, outY = std::abs(y) - part.high + corner;
        return _length(std::max(outX, 0.0f), std::max(outY, 0.0f)) + std::min(std::max(outX, outY), 0.0f) -
               corner;
    }
    }
}

/// Round towards the edge, flat in the middle.
float _heightAt(const ReliefPart& part, float inside) {
    // The edge rises in a quarter circle over this many pixels. A box 10 by 10 and 6 thick has 6
    // of them: 3 pixels inside, t is 0.5 and the height 5.2.
    const float round =
        part.form == ReliefForm::RING ? part.high : std::min(part.thick, std::min(part.wide, part.high));
    const float t = 1 - std::clamp(inside / round, 0.0f, 1.0f);
    return part.thick * std::sqrt(1 - t * t);
}

/// From 0 to 1, the same for the same place.
float _grain(s32 x, s32 y) {
    u32 hash = static_cast<u32>(x) * 0x9E3779B1u ^ static_cast<u32>(y) * 0x85EBCA77u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    return static_cast<float>((hash ^ hash >> 13) & 0xFF) / 255;
}

float _red(u32 color) {
    return static_cast<float>(color & 0xFF);
}
float _green(u32 color) {
    return static_cast<float>(color >> 8 & 0xFF);
}
float _blue(u32 color) {
    return static_cast<float>(color >> 16 & 0xFF);
}

} // namespace

std::vector<Relief::Spot> Relief::spots() const {
    const s32 columns = mWidth * SAMPLES, rows = mHeight * SAMPLES;
    std::vector<Spot> spots(static_cast<size_t>(columns * rows));
    for (s32 row = 0; row != rows; row++) {
        for (s32 column = 0; column != columns; column++) {
            Spot& spot = spots[static_cast<size_t>(row * columns + column)];
            const float grain = 0.9f + 0.2f * _grain(column, row);
            spot.red = _red(mGround) * grain, spot.green = _green(mGround) * grain;
            spot.blue = _blue(mGround) * grain;
        }
    }
    for (const ReliefPart& part : mParts) {
        const float angle = part.turn * std::numbers::pi_v<float> / 180;
        const float cosine = std::cos(angle), sine = std::sin(angle);
        // A circle that holds the part however it is turned. The added height covers a ring, whose
        // outer radius is wide plus high.
        const float reach = _length(part.wide * std::max(part.taper, 1.0f), part.high) + part.high + 1;
        // From a place around the middle to a sample: 0 in a width of 32 gives 32. Both ends are
        // clamped alike, so a part beyond the border gives an empty loop and the start can't pass
        // the end.
        const auto sample = [](float place, s32 size, s32 end) {
            return std::clamp(static_cast<s32>((place + static_cast<float>(size) / 2) * SAMPLES), 0, end);
        };
        const s32 lastRow = sample(part.y + reach, mHeight, rows),
                  lastColumn = sample(part.x + reach, mWidth, columns);
        for (s32 row = sample(part.y - reach, mHeight, rows); row != lastRow; row++) {
            for (s32 column = sample(part.x - reach, mWidth, columns); column != lastColumn; column++) {
                const float x =
                    (static_cast<float>(column) + 0.5f) / SAMPLES - static_cast<float>(mWidth) / 2 - part.x;
                const float y =
                    (static_cast<float>(row) + 0.5f) / SAMPLES - static_cast<float>(mHeight) / 2 - part.y;
                const float inside = -_distanceToEdge(part, x * cosine + y * sine, y * cosine - x * sine);
                if (inside <= 0) {
                    continue;
                }
                Spot& spot = spots[static_cast<size_t>(row * columns + column)];
                // What lies below shows through at 0.6 of its height: a part 6 thick on one of 5
                // rises to 9 where both are flat.
                spot.height = std::max(spot.height * 0.6f, 0.0f) + _heightAt(part, inside);
                spot.gloss = part.gloss;
                spot.shines = part.shines;
                spot.red = _red(part.color), spot.green = _green(part.color), spot.blue = _blue(part.color);
            }
        }
    }
    return spots;
}

std::vector<u16> Relief::paint() const {
    const std::vector<Spot> spots = this->spots();
    const s32 columns = mWidth * SAMPLES, rows = mHeight * SAMPLES;
    const auto at = [&](s32 column, s32 row) -> const Spot& {
        return spots[static_cast<size_t>(std::clamp(row, 0, rows - 1) * columns +
                                         std::clamp(column, 0, columns - 1))];
    };
    /// How much lies between a spot and the light.
    const auto shade = [&](s32 column, s32 row) {
        // Counted in samples towards the top left, against a line that rises by 0.55 a step. An
        // edge 6 higher is 2.15 above it at step 7, which leaves 0.57 of the light; from step 11
        // on it casts no shadow.
        constexpr s32 REACH = 18;
        constexpr float RISE = 0.55f;
        float most = 0;
        for (s32 step = 1; step <= REACH; step += 2) {
            const float above = at(column - step, row - step).height - at(column, row).height -
                                RISE * static_cast<float>(step);
            most = std::max(most, above);
        }
        return 1 - 0.6f * std::min(most / 3, 1.0f);
    };
    std::vector<float> sums(static_cast<size_t>(mWidth * mHeight * 3));
    for (s32 row = 0; row != rows; row++) {
        for (s32 column = 0; column != columns; column++) {
            const Spot& spot = at(column, row);
            float light = 1.25f, glint = 0;
            if (!spot.shines) {
                const float right = (at(column + 1, row).height - at(column - 1, row).height) * SAMPLES / 2;
                const float down = (at(column, row + 1).height - at(column, row - 1).height) * SAMPLES / 2;
                // The light comes from (-1, -1, 1.6).
                const float facing =
                    (right + down + 1.6f) / (2.13f * std::sqrt(right * right + down * down + 1));
                // A flat place faces the light by 1.6 / 2.13 = 0.75 and gets about 1.01, so
                // outside of shadows it keeps its color.
                light = 0.3f + 0.95f * std::max(facing, 0.0f) * shade(column, row);
                glint = spot.gloss * 200 * std::pow(std::max(facing, 0.0f), 24.0f);
            }
            float* const sum = &sums[static_cast<size_t>((row / SAMPLES * mWidth + column / SAMPLES) * 3)];
            // Capped before averaging, so that one bright glint can't outweigh the other samples
            // and the mean fits 5 bits.
            sum[0] += std::min(spot.red * light + glint, 255.0f);
            sum[1] += std::min(spot.green * light + glint, 255.0f);
            sum[2] += std::min(spot.blue * light + glint, 255.0f);
        }
    }
    std::vector<u16> picture;
    for (size_t i = 0; i != sums.size(); i += 3) {
        const auto bits = [&](size_t channel) {
            return static_cast<s32>(sums[i + channel] / (SAMPLES * SAMPLES)) >> 3;
        };
        // Blue lies highest. Black becomes 1, the darkest red, which keeps 0 out of the picture.
        picture.push_back(static_cast<u16>(std::max(1, bits(2) << 10 | bits(1) << 5 | bits(0))));
    }
    return picture;
}

u64 Relief::fingerprint() const {
    const std::vector<u8> parts = bytesOf(mParts);
    const u64 hash =
        std::hash<std::string_view>()({reinterpret_cast<const char*>(parts.data()), parts.size()});
    return (hash * 31 + mGround) * 31 + static_cast<u64>(mWidth * 1000 + mHeight);
}
