/*
 * Works out the colour that one ray sees at one moment of the sunrise. look() finds where the ray
 * meets two level planes, the deck's and the sea's, then asks deck(), sea() or sky(), or mixes the
 * sand itself; sea() asks sky() again for what the water mirrors. Time drives it all through
 * height() and day(). Nothing changes between calls, so rays may come in any order, but the
 * shadows are only borrowed and must outlast the object.
 */
#include "discmake/content/pictures/sunrise.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

float _mix(float a, float b, float share) {
    return a + (b - a) * share;
}

// Angles are in radians. SEA is a place along y, which grows downward, so the water lies 420 below
// the deck.
constexpr float SUN_AZIMUTH = 0.07f, SUN_RADIUS = 0.05f, DECK_END = 1000, SEA_BEGINS = 5600, SEA = 420;

/// Smooth noise from 0 to 1.
float _noise(float x, float y) {
    const auto lot = [](float column, float row) {
        // Through s32 first, since turning a negative float straight into u32 is undefined.
        // Squares that share a corner get the same lot for it, so the noise has no seams.
        u32 hash = static_cast<u32>(static_cast<s32>(column)) * 0x9E3779B1u +
                   static_cast<u32>(static_cast<s32>(row)) * 0x85EBCA77u;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
        return static_cast<float>((hash ^ hash >> 13) & 0xFFFF) / 65535;
    };
    const float column = std::floor(x), row = std::floor(y);
    const float across = eased(x - column, 0, 1), down = eased(y - row, 0, 1);
    return _mix(_mix(lot(column, row), lot(column + 1, row), across),
                _mix(lot(column, row + 1), lot(column + 1, row + 1), across), down);
}

} // namespace

float eased(float time, float from, float to) {
    // The two times must differ, as their distance divides. A quarter of the way gives 0.0625 *
    // 2.5, about 0.16.
    const float share = std::clamp((time - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

float Sunrise::height() const {
    // This would end two seconds after SECONDS, so the sun still moves in the last picture. Its
    // middle passes the horizon a little after 7 seconds.
    return _mix(-0.03f, 0.085f, eased(mTime, 3, SECONDS + 2));
}
Point Sunrise::sun() const {
    return unit({std::sin(SUN_AZIMUTH), -std::sin(height()), std::cos(SUN_AZIMUTH)});
}
float Sunrise::day() const {
    return _mix(0.62f, 1, eased(mTime, 1, SECONDS - 2));
}

FilmColor Sunrise::sky(Point way) const {
    constexpr struct {
        float height;
        FilmColor color;
    } BANDS[] = {{0, {1.0f, 0.74f, 0.42f}},
                 {0.1f, {0.98f, 0.64f, 0.47f}},
                 {0.26f, {0.70f, 0.56f, 0.60f}},
                 {0.5f, {0.38f, 0.46f, 0.64f}},
                 {1.6f, {0.20f, 0.32f, 0.54f}}};
    const float height = std::max(std::asin(std::clamp(-way.y, -1.0f, 1.0f)), 0.0f),
                azimuth = std::atan2(way.x, way.z);
    size_t band = 0;
    // Stops at the last pair at the latest, so band + 1 stays within the table. A height of 0.3
    // ends at band 2, with a share of 0.04 / 0.24.
    while (band + 2 != std::size(BANDS) && height > BANDS[band + 1].height) {
        band++;
    }
    const float share =
        std::min((height - BANDS[band].height) / (BANDS[band + 1].height - BANDS[band].height), 1.0f);
    FilmColor color = between(BANDS[band].color, BANDS[band + 1].color, share) * day();
    // Clouds, lit from below
    const float cloud = eased(_noise(azimuth * 5 + mTime * 0.02f, height * 46) * 0.7f +
                                  _noise(azimuth * 17, height * 120) * 0.3f,
                              0.56f, 0.8f) *
                        eased(height, 0.05f, 0.12f) * (1 - eased(height, 0.3f, 0.5f));
    color = between(color, FilmColor{1.0f, 0.78f, 0.62f} * day(), 0.55f * cloud);
    const float away = std::acos(std::clamp(dot(way, sun()), -1.0f, 1.0f));
    color = color + FilmColor{0.55f, 0.32f, 0.1f} * (std::exp(-away * 7) * day());
    return between(color, {1, 0.97f, 0.82f}, 1 - eased(away, SUN_RADIUS * 0.9f, SUN_RADIUS * 1.08f));
}

FilmColor Sunrise::sea(Point from, Point way, float distance) const {
    const Point at = from + way * distance;
    const float far = eased(distance, 6000, 60000);
    const float wave = _noise(at.x / 900 + mTime * 0.25f, at.z / 260 - mTime * 0.8f) * 0.6f +
                       _noise(at.x / 260, at.z / 90 - mTime * 1.7f) * 0.4f;
    // The ray is mirrored upward, and lifted a little more so that even a level one meets the sky
    // above the horizon.
    const FilmColor above = sky(unit({way.x, -std::abs(way.y) - 0.03f, way.z}));
    FilmColor color = between({0.07f, 0.2f, 0.26f}, above, 0.25f + 0.5f * far + 0.22f * (wave - 0.5f));
    // The sun's road
    const float aside = std::abs(std::atan2(way.x, way.z) - SUN_AZIMUTH);
    const float road =
        std::exp(-std::pow(aside / _mix(0.11f, 0.045f, far), 2.0f)) * eased(height(), -0.04f, 0.03f);
    color = color + FilmColor{0.95f, 0.62f, 0.3f} * (road * eased(wave, 0.42f, 0.72f));
    // Foam where it meets the sand
    const float edge =
        SEA_BEGINS + 260 + 220 * std::sin(mTime * 0.9f) + 300 * _noise(at.x / 1500, mTime * 0.2f);
    const float foam = 1 - eased(std::abs(at.z - edge), 30, 170);
    return between(color, FilmColor{0.96f, 0.86f, 0.78f} * day(), 0.75f * foam);
}

FilmColor Sunrise::deck(Point at) const {
    constexpr float BOARD = 230;
    const float board = std::floor(at.x / BOARD), across = at.x / BOARD - board;
    const float grain = 0.86f + 0.16f * _noise(board * 7, at.z / 900) + 0.1f * _noise(at.x / 9, at.z / 240);
    const float gap = 1 - 0.7f * (1 - eased(std::min(across, 1 - across), 0.01f, 0.045f));
    const float sun = eased(height(), -0.01f, 0.05f);
    float shadow = 0;
    for (const auto& [x, z, half] : mShadows) {
        // The shadow's middle shifts sideways with the distance from what casts it, along the
        // sun's azimuth. Places behind the caster get 0 from the second factor, and the maximum
        // keeps overlapping shadows from adding up.
        const float aside = std::abs(at.x + (z - at.z) * std::tan(SUN_AZIMUTH) - x);
        shadow = std::max(shadow, (1 - eased(aside, half * 0.7f, half * 1.3f)) * eased(z - at.z, 0, 260));
    }
    const FilmColor light =
        FilmColor{0.42f, 0.4f, 0.48f} * day() + FilmColor{0.62f, 0.4f, 0.2f} * (sun * (1 - 0.85f * shadow));
    return FilmColor{0.72f * light.x, 0.56f * light.y, 0.44f * light.z} * (grain * gap);
}

FilmColor Sunrise::look(Point from, Point way) const {
    const auto meets = [&](float height) { return way.y > 1e-4f ? (height - from.y) / way.y : 1e9f; };
    const float toDeck = meets(0);
    // The deck lies higher than the sea, so it must be asked first; a ray that passes its end goes
    // on down to the lower plane.
    if (from.z + way.z * toDeck < DECK_END) {
        return deck(from + way * toDeck);
    }
    const float toSea = meets(SEA);
    if (toSea > 4e5f) {
        return sky(way);
    }
    const Point at = from + way * toSea;
    if (at.z > SEA_BEGINS) {
        return sea(from, way, toSea);
    }
    const float wet = eased(at.z, SEA_BEGINS - 900, SEA_BEGINS),
                sand = 0.9f + 0.14f * _noise(at.x / 60, at.z / 60);
    return between(FilmColor{0.66f, 0.52f, 0.42f}, FilmColor{0.44f, 0.37f, 0.36f}, wet) * (sand * day());
}
