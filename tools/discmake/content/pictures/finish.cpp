/*
 * Works out what colour a surface or a sky has in a given place, from noise and arithmetic alone,
 * with no stored images. finishColor() turns a finish's two colours into linear light and hands
 * them to the pattern's function, which mixes them by tiles, lines and clouds of noise. Skies are
 * functions of the direction looked in, and a surface with the city pattern shows the same city as
 * the sky. Everything rests on a hash of whole coordinates, so the same place gives the same
 * result in whatever order it is asked for. The only state is a table of levels, filled at its
 * first use.
 */
#include "discmake/content/pictures/finish.h"

#include "discmake/content/pictures/avx2.h"
#include "discmake/content/pictures/far_ground.h"
#include "discmake/content/pictures/lake.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

/// From 0 to 1, the same for the same place.
float _random(s32 x, s32 y, u32 seed = 0) {
    // Negative coordinates are fine: they wrap around as u32. Both 0 and 1 can come out, which
    // _noise() has to allow for.
    u32 hash = static_cast<u32>(x) * 0x9E3779B1u ^ static_cast<u32>(y) * 0x85EBCA77u ^ seed * 0xC2B2AE3Du;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    hash = (hash ^ hash >> 13) * 0x297A2D39u;
    return static_cast<float>((hash ^ hash >> 16) & 0xFFFF) / 65535;
}

// A plain cast would round towards 0 and make the cell there twice as wide. With floor, -0.3 lies
// in cell -1.
s32 _cell(float value) {
    return static_cast<s32>(std::floor(value));
}

using Four = float __attribute__((vector_size(16)));
using FourWords = u32 __attribute__((vector_size(16)));

/// _random() of a place, its right neighbour, and of both below them.
inline Four _randoms(s32 x, s32 y, u32 seed) {
    // Multiplying wraps around, so adding the factor once more gives the product for x + 1 or y +
    // 1. The steps and factors must stay the same as in _random(), or the two give different
    // numbers for one place.
    const u32 left = static_cast<u32>(x) * 0x9E3779B1u, right = left + 0x9E3779B1u;
    const u32 top = static_cast<u32>(y) * 0x85EBCA77u, bottom = top + 0x85EBCA77u;
    FourWords hash =
        FourWords{left, right, left, right} ^ FourWords { top, top, bottom, bottom } ^ seed * 0xC2B2AE3Du;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    hash = (hash ^ hash >> 13) * 0x297A2D39u;
    using FourNumbers = s32 __attribute__((vector_size(16)));
    // The mask leaves at most 65535, so reading the words as signed changes nothing, and signed
    // numbers are quick to convert.
    return __builtin_convertvector(reinterpret_cast<FourNumbers>((hash ^ hash >> 16) & 0xFFFF), Four) / 65535;
}

/// Smooth from place to place.
WITH_AVX2 float _noise(float x, float y, u32 seed = 0) {
    // The four corners of the cell are mixed by eased shares. Their slope is 0 at each corner, so
    // no crease shows where two cells meet.
    const s32 left = _cell(x), top = _cell(y);
    const auto ease = [](float share) { return share * share * (3 - 2 * share); };
    const float right = ease(x - static_cast<float>(left)), down = ease(y - static_cast<float>(top));
    const Four corners = _randoms(left, top, seed);
    const auto mixed = [&](auto lerp) {
        return lerp(lerp(corners[0], corners[1], right), lerp(corners[2], corners[3], right), down);
    };
    // Where nothing is 0 or 1, this is std::lerp() without its branches.
    if (corners[0] * corners[1] * corners[2] * corners[3] * (1 - right) * (1 - down) != 0) [[likely]] {
        // The product above is 0 as soon as one corner is 0 or an eased share has reached 1, so
        // one test covers all these cases. The clamp keeps rounding from leaving the range between
        // the two ends.
        return mixed([](float from, float to, float share) {
            return std::min(std::max(from + share * (to - from), std::min(from, to)), std::max(from, to));
        });
    }
    return mixed([](float from, float to, float share) { return std::lerp(from, to, share); });
}

/// Coarse and fine, around 0.5.
float _cloud(float x, float y, u32 seed = 0) {
    // The shares add up to 1, so the result stays from 0 to 1. Three seeds in a row are used up:
    // calls with seeds 5 and 6 share two of them, though at other scales.
    return _noise(x, y, seed) * 0.55f + _noise(x * 2.3f, y * 2.3f, seed + 1) * 0.3f +
           _noise(x * 5.1f, y * 5.1f, seed + 2) * 0.15f;
}

/// How much of a pixel at `distance` from a line's middle the line covers.
float _line(float distance, float width, float pixel) {
    const float from = std::max(distance - pixel / 2, -width / 2),
                to = std::min(distance + pixel / 2, width / 2);
    return std::clamp((to - from) / std::max(pixel, 1.0f), 0.0f, 1.0f);
}

/// The cell of a pattern, and how far its nearest edge is.
struct Tile {
    s32 column, row;
    float across, down; // from the tile's middle, in units
    float edge;
};
// For u = -10 and a width of 100 the column is -1, across is 40, and the nearest upright edge is
// 10 away. The edge is 0 on the border and grows inwards, up to half the shorter side.
Tile _tile(float u, float v, float width, float height) {
    const s32 column = _cell(u / width), row = _cell(v / height);
    const float across = u - (static_cast<float>(column) + 0.5f) * width;
    const float down = v - (static_cast<float>(row) + 0.5f) * height;
    return {column, row, across, down, std::min(width / 2 - std::abs(across), height / 2 - std::abs(down))};
}

constexpr float JOINT = 14;

// The line's middle is the border itself, so each of two neighbours shows half the joint: 7 units
// of the usual 14.
float _joint(const Tile& tile, const SurfacePoint& point, float width = JOINT) {
    return _line(tile.edge, width, point.pixel);
}

/// Veins: where a warped noise crosses its middle.
float _veins(float u, float v, u32 seed) {
    const float warp = _cloud(u / 260, v / 260, seed) * 4;
    // A vein is full where the noise is 0.5 and gone once it is 1/14 away from that. The soft
    // cloud adds up to 0.3, so the sum stays within 1.
    const float at = std::abs(_noise(u / 420 + warp, v / 300 - warp, seed + 7) - 0.5f);
    return std::clamp(1 - at * 14, 0.0f, 1.0f) * 0.7f + _cloud(u / 500, v / 500, seed + 3) * 0.3f;
}

Light _mixed(Light a, Light b, float share) {
    return between(a, b, share);
}

Light _marble(Light base, Light vein, const SurfacePoint& point, u32 seed) {
    return _mixed(base, vein, _veins(point.u, point.v, seed) * 0.55f);
}

Light _planks(const Finish& finish, const SurfacePoint& point, Light base, Light dark) {
    const float width = finish.size;
    const s32 plank = _cell(point.v / width);
    // Each row of planks is moved along by its own random length, so that the ends don't line up.
    // The grain below uses the same shift and the row as its seed, which keeps it with its plank.
    const float shift = _random(plank, 0) * width * 12;
    const Tile tile = _tile(point.u + shift, point.v, width * 9, width);
    const float grain = _cloud((point.u + shift) / 600, point.v / 28, static_cast<u32>(tile.row + 99));
    const float shade = 0.7f + 0.3f * _random(tile.column, tile.row) + (grain - 0.5f) * 0.5f;
    return _mixed(base * shade, dark, _joint(tile, point, 9) * 0.8f);
}

Light _bricks(const Finish& finish, const SurfacePoint& point, Light base, Light mortar) {
    const float height = finish.size / 2.6f;
    // The row is needed before the tile, as odd rows are moved by half a brick. Both must use the
    // same height. The test for odd works for negative rows too.
    const s32 row = _cell(point.v / height);
    const Tile tile = _tile(point.u + (row & 1 ? finish.size / 2 : 0), point.v, finish.size, height);
    const float shade =
        0.68f + 0.4f * _random(tile.column, tile.row) + (_cloud(point.u / 60, point.v / 60) - 0.5f) * 0.35f;
    return _mixed(base * shade, mortar, _joint(tile, point, finish.size / 22));
}

/// Light falls from above: a frame's upper inner edge is dark, the lower one bright.
Light _panels(const Finish& finish, const SurfacePoint& point, Light base, Light inlay) {
    // Whole panels have to fit: a face 1000 wide with a size of 300 gets 3 panels of 333. Places
    // on a face count from its middle, so half its size is added before the tiles are cut. There
    // is one row of panels, as high as the face.
    const float columns = std::max(std::round(2 * point.halfU / finish.size), 1.0f);
    const float width = 2 * point.halfU / columns, height = 2 * point.halfV;
    const Tile tile = _tile(point.u + point.halfU, point.v + point.halfV, width, height);
    const float rim = std::min(width, height) * 0.14f;
    const float grain = _cloud(point.u / 40, point.v / 420, static_cast<u32>(tile.column));
    Light wood = base * (0.82f + (grain - 0.5f) * 0.5f);
    if (tile.edge > rim) {
        wood = wood * 1.12f;
    }
    const float groove = _line(tile.edge - rim, 16, point.pixel);
    const bool isUpper = tile.down < 0;
    wood = _mixed(wood, isUpper ? wood * 0.35f : wood * 1.7f, groove);
    return _mixed(wood, inlay, _line(tile.edge - rim * 1.6f, 9, point.pixel) * 0.6f);
}

/// Lozenges in a row along the middle, within a double border.
Light _carpet(const Finish& finish, const SurfacePoint& point, Light base, Light trim) {
    const float edge = std::min(point.halfU - std::abs(point.u), point.halfV - std::abs(point.v));
    const float border = finish.size / 8;
    float inTrim = _line(edge - border, border / 2.2f, point.pixel);
    inTrim = std::max(inTrim, _line(edge - border * 1.7f, border / 7, point.pixel));
    const bool isAlongU = point.halfU > point.halfV;
    // The lozenges fill what the border leaves of the shorter side. That side's half must be
    // longer than 0.3 of the finish's size, or the radius isn't positive.
    const float radius = std::min(point.halfU, point.halfV) - border * 2.4f;
    // Adding half a tile, 1.15 of 2.3 radii, puts the middle of a lozenge on the middle of the
    // carpet. Only the column direction matters here, so the other coordinate is 0.
    const Tile tile = _tile((isAlongU ? point.u : point.v) + radius * 1.15f, 0, radius * 2.3f, radius * 2);
    // The sum of both distances is the same all along a lozenge's outline, so plain lines at
    // shares of the radius draw lozenges within each other.
    const float lozenge = std::abs(tile.across) + std::abs(isAlongU ? point.v : point.u);
    if (edge > border * 2) {
        for (const float share : {0.95f, 0.6f, 0.5f}) {
            inTrim = std::max(inTrim, _line(lozenge - radius * share, radius / 18, point.pixel) * 0.85f);
        }
        inTrim = std::max(inTrim, lozenge < radius * 0.22f ? 0.75f : 0.0f);
    }
    const float pile = 0.85f + 0.3f * _noise(point.u / 9, point.v / 9);
    return _mixed(base, trim, inTrim) * pile;
}

Light _damask(const Finish& finish, const SurfacePoint& point, Light base, Light figure) {
    const s32 row = _cell(point.v / finish.size);
    const Tile tile = _tile(point.u + (row & 1 ? finish.size / 4 : 0), point.v, finish.size / 2, finish.size);
    // Brings the tile to x from 0 to 1 and y from -1 to 1, whatever its size. The leaf is 1 in the
    // middle, and at the sides the cosine is negative, so the figure ends before the tile does.
    const float x = std::abs(tile.across) / finish.size * 4, y = tile.down / finish.size * 2;
    const float leaf = std::cos(x * 2.4f) * (1 - y * y) - std::abs(std::sin(y * 4)) * 0.55f;
    const float share = std::clamp((leaf - 0.22f) * 5, 0.0f, 1.0f);
    // The figure fades as pixels get coarser: half of it is left at 30 units a pixel, and a fifth
    // from 48 on.
    return _mixed(base, figure, share * std::clamp(1 - point.pixel / 60, 0.2f, 1.0f));
}

Light _leaves(const Finish& finish, const SurfacePoint& point, Light base, Light dark) {
    const float x = point.u / finish.size, y = point.v / finish.size;
    const float leaf = _noise(x * 4, y * 4) * 0.5f + _noise(x * 11, y * 11, 4) * 0.5f;
    // Noise below 0.28 is a dark gap between leaves, and from about 0.73 on the leaf has its full
    // colour.
    return _mixed(dark, base, std::clamp((leaf - 0.28f) * 2.2f, 0.0f, 1.0f));
}

/// Rows of hills, the nearer the darker, with a river of light between them.
Light _painting(const SurfacePoint& point, Light land, Light sky) {
    // Both are divided by the half height, so the sun stays round on a wide picture. Height is 1
    // at the top edge.
    const float x = point.u / point.halfV, height = -point.v / point.halfV;
    const float sun = std::hypot(x - 0.35f, height - 0.45f);
    Light seen = sky * (0.75f + 0.35f * height + 0.3f * _cloud(x * 2, height * 6)) +
                 Light{0.5f, 0.32f, 0.12f} * std::exp(-sun * sun * 9);
    // Drawn from far to near without stopping, so the nearest row of hills that reaches this
    // height wins. The sky's share in them falls from 0.55 over 0.28 to 0.01.
    for (u32 row = 0; row != 3; row++) {
        const float depth = static_cast<float>(row);
        const float top = 0.2f - depth * 0.34f + (_cloud(x * (1.3f + depth), depth * 9, row) - 0.5f) * 1.1f;
        if (height < top) {
            seen =
                between(land, sky, 0.55f - depth * 0.27f) * (0.6f + 0.5f * _noise(x * 14, height * 9, row));
        }
    }
    return seen;
}

// Ground and rocks are made of many solids: their patterns go by the place in the world.

/// What is left of a pattern so coarse, from 1 to 0: what a pixel shows far away is many times longer than
/// wide, and a few places of it would look like waves.
float _clearness(const SurfacePoint& point, float coarse) {
    // The lower limit keeps the division below finite for a surface seen edge-on or from behind.
    const float facing = std::max(-dot(point.way, point.normal), 1e-4f);
    const float length = point.pixel * std::sqrt(std::max(facing, 0.02f)) / facing;
    // Full while the pixel's length is up to half the pattern's, and gone from one and a half
    // times on.
    return std::clamp(1.5f - length / coarse, 0.0f, 1.0f);
}

Light _sand(const SurfacePoint& point, Light base, Light stone) {
    const float x = point.at.x, z = point.at.z;
    // Where the drifts can't be shown, drift settles at its mean of 0.5 and not at 0, so that far
    // sand keeps its average brightness.
    const float drift = 0.5f + (_cloud(x / 1900, z / 1100, 31) - 0.5f) * _clearness(point, 1300),
                grain = _cloud(x / 90, z / 90, 37);
    const float pebble = _noise(x / 45, z / 45, 41) > 0.86f ? 0.5f : 0.0f;
    const float near = std::clamp(1 - point.pixel / 60, 0.0f, 1.0f);
    return _mixed(base * (0.72f + 0.5f * drift + (grain - 0.5f) * 0.45f * near), stone,
                  std::clamp((drift - 0.62f) * 3, 0.0f, 0.6f) + pebble * near);
}

Light _rock(const Finish& finish, const SurfacePoint& point, Light base, Light dark) {
    const Point& at = point.at;
    // Runs at a slant to both x and z, so that faces towards either of them show a changing
    // pattern.
    const float along = at.x * 0.7f + at.z * 0.7f;
    const float bent = at.y + (_cloud(along / 1500, at.x / 2100, 51) - 0.5f) * finish.size;
    const float layer =
        _noise(bent / finish.size * 3, 0, 53) * 0.6f + _noise(bent / finish.size * 9, 0, 54) * 0.4f;
    const float cracks = _cloud(at.x / 210 + at.z / 330, at.y / 420 + at.z / 170, 57);
    const float near = std::clamp(1 - point.pixel / 50, 0.0f, 1.0f);
    const float grain = _cloud(along / 75 + at.x / 240, at.y / 45, 58) - 0.5f;
    const float column = along / 700 + _noise(at.y / 420, along / 900, 59) * 0.5f;
    const s32 number = _cell(column);
    // Each stretch of 700 units has one upright crack, between 0.2 and 0.8 of its length. That
    // keeps it off the stretch's ends, so looking at one stretch is enough. The noise in the
    // column makes the crack wander with height, and flat tops get none.
    const float split = std::abs(column - static_cast<float>(number) - 0.2f - 0.6f * _random(number, 60));
    const float share = layer * 1.1f + (cracks - 0.5f) * 1.2f + grain * near;
    const bool isSplit = split < 0.014f && std::abs(point.normal.y) < 0.5f;
    return _mixed(dark, base, std::clamp(share, 0.0f, 1.0f)) * (isSplit ? 0.6f : 1.0f);
}

Light _patternColor(const Finish& finish, const SurfacePoint& point, Light base, Light other) {
    if (finish.pattern == PATTERN_LAKE) {
        return _mixed(base, other, _cloud(point.at.x / 2600, point.at.z / 1900));
    }
    if (finish.pattern == PATTERN_PLAIN) {
        // Wide hollows change the brightness by up to a quarter. They are so coarse that they stay
        // visible long after the drifts in the sand have faded.
        const float hollow = _cloud(point.at.x / 30000, point.at.z / 30000, 33) - 0.5f;
        return _sand(point, base, other) * (1 + 0.5f * hollow * _clearness(point, 26000));
    }
    switch (finish.pattern) {
    case Pattern::TILES: {
        const Tile tile = _tile(point.u, point.v, finish.size, finish.size);
        const float shade = 0.86f + 0.16f * _random(tile.column, tile.row) +
                            (_cloud(point.u / 170, point.v / 170) - 0.5f) * 0.25f;
        return _mixed(base * shade, other, _joint(tile, point));
    }
    case Pattern::CHEQUER: {
        const Tile tile = _tile(point.u, point.v, finish.size, finish.size);
        const bool isOther = (tile.column + tile.row) & 1;
        // A seed for each tile breaks the veins off at the joints, as if every stone were cut from
        // another block.
        const u32 seed = static_cast<u32>(tile.column * 31 + tile.row * 17);
        const Light stone =
            isOther ? _marble(other, base, point, seed) : _marble(base, other * 1.5f, point, seed);
        return _mixed(stone, other * 0.5f, _joint(tile, point, 8) * 0.7f);
    }
    case Pattern::MARBLE: {
        const Tile tile = _tile(point.u, point.v, finish.size, finish.size * 1.6f);
        const u32 seed = static_cast<u32>(tile.column * 7 + tile.row * 3);
        return _mixed(_marble(base, other, point, seed), base * 0.3f, _joint(tile, point, 6) * 0.6f);
    }
    case Pattern::PLANKS:
        return _planks(finish, point, base, other);
    case Pattern::BRICKS:
        return _bricks(finish, point, base, other);
    case Pattern::PANELS:
        return _panels(finish, point, base, other);
    case Pattern::CARPET:
        return _carpet(finish, point, base, other);
    case Pattern::DAMASK:
        return _damask(finish, point, base, other);
    case Pattern::GRATING: {
        const Tile tile = _tile(point.u, point.v, finish.size, finish.size / 3);
        // The first colour is the bars and the second shows through the holes, so the order is the
        // reverse of the tiles' above.
        return _mixed(other, base, _line(tile.edge, finish.size / 9, point.pixel));
    }
    case Pattern::LEAVES:
        return _leaves(finish, point, base, other);
    case Pattern::PAINTING:
        return _painting(point, base, other);
    case Pattern::WATER:
        return _mixed(base, other, _cloud(point.u / 300, point.v / 300));
    case Pattern::SAND:
        return _sand(point, base, other);
    case Pattern::ROCK:
        return _rock(finish, point, base, other);
    default:
        return base * (0.92f + (_cloud(point.u / 350, point.v / 350) - 0.5f) * 0.3f);
    }
}

/// A row of towers all around, `columns` of them, up to `height` above the horizon. `fog` hides what is far.
struct Towers {
    float columns, height, windows;
    u32 seed;
    float fog;
};

// Returns false and leaves seen alone when the way passes over the tower, so that the caller can
// try the row behind.
bool _tower(const Towers& towers, float turn, float slope, Light& seen) {
    const float at = turn * towers.columns;
    const s32 tower = _cell(at);
    const float across = at - static_cast<float>(tower);
    const float shoulder = across < 0.2f || across > 0.85f ? 0.8f : 1.0f;
    const float top = towers.height * (0.15f + 0.85f * _random(tower, 0, towers.seed)) * shoulder;
    if (slope > top) {
        return false;
    }
    const float column = across * 9, row = slope * towers.windows;
    const bool isPane = std::abs(column - std::floor(column) - 0.5f) < 0.3f &&
                        std::abs(row - std::floor(row) - 0.5f) < 0.24f && slope < top - 0.01f;
    // A tower has window columns 0 to 8, so steps of 16 give each window a number of its own.
    const s32 number = tower * 16 + _cell(column);
    const float warm = _random(tower, _cell(row), towers.seed + 2);
    seen = {0.006f, 0.009f, 0.02f};
    // At the horizon and above, about a quarter of the windows are lit. The share falls to some 6
    // in 100 for steep views down.
    if (isPane &&
        _random(number, _cell(row), towers.seed + 1) > 0.74f + std::clamp(-slope, 0.0f, 0.8f) * 0.25f) {
        seen = Light{0.75f, 0.5f + 0.2f * warm, 0.2f + 0.45f * warm} * (0.25f + 0.5f * warm);
    }
    // The streets' light rises between the houses.
    const float depth = std::clamp(-slope * 1.6f + 0.25f, 0.0f, 1.0f);
    seen = between(seen, {0.05f, 0.04f, 0.06f}, towers.fog) + Light{0.10f, 0.055f, 0.025f} * depth * depth;
    return true;
}

Light _cityLight(Point way) {
    // A full turn runs from 0 to 1. The numbers of columns are whole, so the place where the turn
    // closes falls between two towers.
    const float turn = std::atan2(way.x, way.z) / 6.2831853f + 0.5f;
    const float slope = -way.y / std::max(std::hypot(way.x, way.z), 0.05f);
    constexpr Towers ROWS[] = {
        {26, 0.16f, 70, 5, 0}, {41, 0.34f, 110, 11, 0.35f}, {67, 0.46f, 160, 17, 0.7f}};
    // From the nearest row to the farthest: the first one that is hit hides the rest.
    for (const Towers& towers : ROWS) {
        if (Light seen; _tower(towers, turn, slope, seen)) {
            return seen;
        }
    }
    const float haze = std::exp(-std::max(slope, 0.0f) * 2.6f);
    return Light{0.016f, 0.024f, 0.07f} + Light{0.13f, 0.075f, 0.10f} * haze;
}

// --- The desert

struct DesertSky {
    Light zenith, horizon, land;
    Light sun = {}; // what its side of the sky has besides
    float stars = 0;
};
constexpr DesertSky DESERT_BY_DAY = {
    {0.14f, 0.29f, 0.62f}, {0.62f, 0.68f, 0.72f}, {0.52f, 0.33f, 0.18f}, {0.3f, 0.27f, 0.2f}};
constexpr DesertSky DESERT_AT_DUSK = {
    {0.07f, 0.10f, 0.24f}, {0.46f, 0.25f, 0.19f}, {0.36f, 0.16f, 0.07f}, {0.8f, 0.38f, 0.08f}};
constexpr DesertSky DESERT_BY_NIGHT = {
    {0.006f, 0.011f, 0.034f}, {0.03f, 0.042f, 0.085f}, {0.030f, 0.022f, 0.015f}, {}, 1};

Light _desertHaze(const DesertSky& sky, Point way) {
    constexpr Point SUN = {-0.77f, 0, -0.64f};
    const float flat = std::max(std::hypot(way.x, way.z), 0.05f), slope = -way.y / flat;
    // The sun's side is a squared cosine, 0 for the half of the sky behind, and it fades with the
    // distance from the horizon.
    const float towardsSun = std::max((way.x * SUN.x + way.z * SUN.z) / flat, 0.0f);
    return sky.horizon + sky.sun * (towardsSun * towardsSun * std::exp(-std::abs(slope) * 3.5f));
}

/// Tables of rock in two rows around a plain.
Light _desertLight(const DesertSky& sky, Point way) {
    const float flat = std::max(std::hypot(way.x, way.z), 0.05f), slope = -way.y / flat;
    const float turn = std::atan2(way.x, way.z);
    const Light haze = _desertHaze(sky, way);
    for (const u32 row : {0u, 1u}) {
        const float count = row ? 7.0f : 4.0f;
        // The steep factor makes tables instead of hills: noise of 0.5 is still plain, and from
        // 0.61 on the rock has its full height.
        const float rise = std::clamp((_noise((turn + 4) * count, 0, 61 + row) - 0.5f) * 9, 0.0f, 1.0f);
        const float ragged = _cloud((turn + 4) * 40, 0, 65 + row) * 0.014f;
        if (slope > 0 && slope < rise * (row ? 0.10f : 0.065f) + ragged) {
            const float layer = _noise(slope * 160, 0, 67);
            return between(sky.land * (0.7f + 0.5f * layer), haze, row ? 0.62f : 0.42f);
        }
    }
    if (slope <= 0) {
        const float near = 1 - std::exp(slope * 30);
        // The ground's pattern is spread out more the closer the way is to the horizon. The limit
        // of 0.03 stops this at 100, where the slope would otherwise divide by 0.
        const float far = 3 / std::max(-slope, 0.03f);
        const float dunes = _cloud(way.x * far, way.z * far, 71);
        return between(haze, sky.land * (0.8f + 0.4f * dunes), 0.35f + 0.65f * near);
    }
    // The sky is cut into small cells, and about one in 290 holds a star. By day and at dusk stars
    // is 0, which blots them out, while the factor at the cloud's end removes clouds at night.
    const float star = _random(_cell(turn * 190), _cell(slope * 190), 73) > 0.9965f ? sky.stars * 0.5f : 0.0f;
    const float cloud =
        std::clamp(_cloud(way.x / (slope + 0.12f) * 0.9f, way.z / (slope + 0.12f) * 2.2f, 77) - 0.52f, 0.0f,
                   0.3f) *
        (1 - sky.stars);
    return between(haze, sky.zenith, 1 - std::exp(-slope * 2.4f)) + haze * cloud + Light{star, star, star};
}

/// Null for other skies.
const DesertSky* _desertOf(Sky sky) {
    return sky == Sky::DESERT_DAY     ? &DESERT_BY_DAY
           : sky == Sky::DESERT_DUSK  ? &DESERT_AT_DUSK
           : sky == Sky::DESERT_NIGHT ? &DESERT_BY_NIGHT
                                      : nullptr;
}

// --- The island's park

Light _parkLight(Point way) {
    constexpr Light ZENITH = {0.10f, 0.26f, 0.58f}, HORIZON = {0.44f, 0.60f, 0.74f};
    constexpr Light WOODS = {0.05f, 0.11f, 0.045f}, CLOUD = {0.95f, 0.93f, 0.88f};
    constexpr u32 ROWS = 3;
    const float flat = std::max(std::hypot(way.x, way.z), 0.05f), slope = -way.y / flat;
    const float turn = std::atan2(way.x, way.z) + 4;
    // The nearest row comes first, as its trees hide the others. Hills and crowns are never below
    // 0, so each way that points down ends in the first row, and the divisor slope + 0.16 for the
    // clouds stays positive.
    for (u32 row = 0; row != ROWS; row++) {
        const float far = static_cast<float>(row) / ROWS;
        const float hills = _noise(turn * (3 - far), 0, 81 + row) * (0.05f + 0.07f * far);
        const float crowns = _cloud(turn * (60 + 50 * far), 0, 85 + row) * 0.022f * (1.2f - far);
        if (slope < hills + crowns) {
            const float light = 0.55f + 0.9f * _cloud(turn * 45, slope * 60, 91 + row);
            return between(WOODS * light, HORIZON, 0.08f + 0.5f * far);
        }
    }
    const float x = way.x / (slope + 0.16f), z = way.z / (slope + 0.16f);
    const float heap = std::clamp((_cloud(x * 0.8f, z * 1.3f, 95) - 0.47f) * 4.5f, 0.0f, 1.0f);
    const float shade = 0.72f + 0.5f * _cloud(x * 1.9f + 0.3f, z * 3.1f + 0.2f, 98);
    return between(between(HORIZON, ZENITH, 1 - std::exp(-slope * 2.2f)), CLOUD * shade,
                   heap * std::clamp(slope * 9, 0.0f, 0.9f));
}

} // namespace

// Red is in the lowest byte, and bits above the third byte are ignored. The curve makes a level of
// 128 about 0.22 of full light, so colours can be added and scaled as light.
Light lightOf(u32 color) {
    static const std::array<float, 256> linear = [] {
        std::array<float, 256> levels;
        for (size_t i = 0; i != levels.size(); i++) {
            levels[i] = std::pow(static_cast<float>(i) / 255, 2.2f);
        }
        return levels;
    }();
    return {linear[color & 0xFF], linear[color >> 8 & 0xFF], linear[color >> 16 & 0xFF]};
}

Light skyLight(Sky sky, Point way) {
    if (sky == SKY_OVER_PARK) {
        return _parkLight(way);
    }
    if (sky == Sky::CITY) {
        return _cityLight(way);
    }
    const DesertSky* const desert = _desertOf(sky);
    return desert ? _desertLight(*desert, way) : Light{};
}

Light hazeLight(Sky sky, Point way) {
    constexpr float DUST = 0.4f;
    const DesertSky* const desert = _desertOf(sky);
    return desert ? between(_desertHaze(*desert, way), desert->land, DUST) : Light{};
}

Light finishColor(const Finish& finish, const SurfacePoint& point) {
    // The way alone decides, not the place on the surface, so the city seems endlessly far away,
    // as behind a window.
    if (finish.pattern == Pattern::CITY) {
        return _cityLight(point.way);
    }
    if (finish.pattern == Pattern::GLOW) {
        const float facing = std::max(-dot(point.way, point.normal), 0.0f);
        // From 0.9 at the rim to 2.2 when seen straight on. Bright colours thus pass the level at
        // which a developed picture starts to glow.
        return lightOf(finish.color) * (0.9f + 1.3f * facing);
    }
    return _patternColor(finish, point, lightOf(finish.color), lightOf(finish.other));
}

Point finishNormal(const Finish& finish, const SurfacePoint& point) {
    if (finish.pattern != Pattern::WATER && finish.pattern != PATTERN_LAKE) {
        return point.normal;
    }
    // Waves go by the place in the world and have no part in y. Each of the two directions has its
    // own seeds and stays within 0.75, so after scaling the normal is moved by at most 0.12 along
    // each.
    const float x = point.at.x / 130, z = point.at.z / 130;
    const Point waves = {_noise(x, z, 1) - 0.5f + (_noise(x * 3, z * 3, 2) - 0.5f) / 2, 0,
                         _noise(x, z, 3) - 0.5f + (_noise(x * 3, z * 3, 4) - 0.5f) / 2};
    return unit(point.normal + waves * 0.16f);
}
