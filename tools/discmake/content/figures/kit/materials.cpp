// Paints the grain of all materials on one page, and finds each face's place on it.
#include "discmake/content/figures/kit/materials.h"

#include "discmake/content/content.h"
#include "discmake/content/figures/kit/face_pictures.h"
#include "discmake/content/pictures/texel_page.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Where no room, menu, movie or reflection puts anything. The page behind it has the same: of two creatures
// that come with one file, the second looks there.
constexpr u16 PAGE_X = 768, PAGE_Y = 256, PAGE_WIDTH = 64;
constexpr u16 PALETTE_X = 224, PALETTE_Y = 245;
constexpr u32 FLASHING_PALETTE = 264 << 6; // at the left edge

// A material's pattern repeats after a period and lies there twice each way: a face may begin anywhere.
constexpr s32 PERIOD_U = 64, PERIOD_V = 32, COLUMNS = 2;

// --- Patterns: how light a texel is, around 0. They have no seams.

float _random(s32 x, s32 y, u32 seed) {
    // The same place and seed give the same number in each run, from -1 to just below 1.
    u32 hash = static_cast<u32>(x) * 0x8DA6B343u ^ static_cast<u32>(y) * 0xD8163841u ^ seed * 0xCB1AB31Fu;
    hash = (hash ^ hash >> 13) * 0x5BD1E995u;
    return static_cast<float>((hash ^ hash >> 15) & 0xFFFF) / 32768 - 1;
}

/// Waves of `size` texels each way, which must divide the periods.
float _noise(float u, float v, s32 sizeU, s32 sizeV, u32 seed) {
    // Blends random values at the corners of a grid. Corner numbers wrap at the period, so the
    // right edge meets the left one without a seam. With a size of 1, each texel gets a value of
    // its own.
    const float x = u / static_cast<float>(sizeU), y = v / static_cast<float>(sizeV);
    const s32 left = static_cast<s32>(std::floor(x)), top = static_cast<s32>(std::floor(y));
    const auto smooth = [](float share) { return share * share * (3 - 2 * share); };
    const float right = smooth(x - std::floor(x)), down = smooth(y - std::floor(y));
    const s32 wide = PERIOD_U / sizeU, high = PERIOD_V / sizeV;
    const auto at = [&](s32 i, s32 k) {
        return _random((left + i + wide) % wide, (top + k + high) % high, seed);
    };
    return std::lerp(std::lerp(at(0, 0), at(1, 0), right), std::lerp(at(0, 1), at(1, 1), right), down);
}
// The weights add up to 1, which keeps the sum between -1 and 1.
float _spots(float u, float v, u32 seed) {
    return _noise(u, v, 8, 8, seed) * 0.5f + _noise(u, v, 4, 4, seed + 1) * 0.3f +
           _noise(u, v, 2, 2, seed + 2) * 0.2f;
}

/// Distances to the nearest and the second nearest of one point in each cell.
std::pair<float, float> _cells(float u, float v, s32 size, u32 seed) {
    // Distances are in cells, not texels. A point strays from its cell's middle by half a cell at
    // most, so it stays inside, and the cell's own point is never farther than its diagonal.
    const float x = u / static_cast<float>(size), y = v / static_cast<float>(size);
    const s32 wide = PERIOD_U / size, high = PERIOD_V / size;
    float first = 9, second = 9;
    for (s32 k = static_cast<s32>(std::floor(y)) - 1; k <= static_cast<s32>(std::floor(y)) + 1; k++) {
        for (s32 i = static_cast<s32>(std::floor(x)) - 1; i <= static_cast<s32>(std::floor(x)) + 1; i++) {
            const s32 column = (i + wide) % wide, row = (k + high) % high;
            const float toX = static_cast<float>(i) + 0.5f + _random(column, row, seed) * 0.5f - x;
            const float toY = static_cast<float>(k) + 0.5f + _random(column, row, seed + 1) * 0.5f - y;
            const float distance = std::sqrt(toX * toX + toY * toY);
            // This must come before `first` changes, since a new nearest point pushes the old one
            // to second place. With 0.5 and 0.9 so far, a distance of 0.3 leaves 0.3 and 0.5.
            second = std::min(second, std::max(first, distance));
            first = std::min(first, distance);
        }
    }
    return {first, second};
}
// 0 on the border between two cells, where both points are equally near, and 1 as soon as the
// distances differ by a quarter of a cell.
float _seams(float u, float v, s32 size, u32 seed) {
    const auto [first, second] = _cells(u, v, size, seed);
    return std::clamp((second - first) * 4, 0.0f, 1.0f);
}

float _shade(Material material, float u, float v) {
    switch (material) {
    case Material::SMOOTH:
        return _spots(u, v, 1) * 0.16f;
    case Material::FLESH:
        return _spots(u, v, 11) * 0.26f + _noise(u, v, 1, 1, 14) * 0.05f;
    case Material::CLOTH: {
        // Folds lean one way.
        const float slant = u + 2 * v;
        // When v wraps after 32 texels, the slant has grown by 64, a whole period of u. Another
        // slope could leave a seam here.
        const float fold = _noise(slant, v, 16, 16, 21) * 0.6f + _noise(slant, v, 4, 16, 22) * 0.5f;
        return fold * 0.3f + _noise(u, v, 1, 1, 23) * 0.05f;
    }
    case Material::HAIR:
        // Narrow and tall waves make strands that run down the texture.
        return _noise(u, v, 2, 16, 31) * 0.2f + _noise(u, v, 1, 8, 32) * 0.16f +
               _noise(u, v, 8, 16, 33) * 0.1f;
    case Material::HIDE:
        return _spots(u, v, 41) * 0.45f + _seams(u, v, 8, 44) * 0.15f - 0.12f;
    case Material::CHITIN:
        return _seams(u, v, 16, 51) * 0.4f - 0.3f + _spots(u, v, 53) * 0.2f;
    case Material::METAL:
        return _noise(u, v, 1, 32, 61) * 0.07f + _spots(u, v, 62) * 0.16f;
    case Material::SCALES: {
        // Each scale is dark at its border and also darkens away from its point.
        const auto [first, second] = _cells(u, v, 4, 71);
        return std::clamp((second - first) * 3, 0.0f, 1.0f) * 0.5f - first * 0.3f - 0.1f;
    }
    }
    return 0;
}

// --- On the page

constexpr s32 LEVELS = 16;
constexpr u16 DARK = 12, WHITE = 31;        // the palette's ends
constexpr float NEUTRAL = 16 * GRAIN_LIGHT; // there the face keeps its colour: the console doubles what is
                                            // half as bright as white

TexelPage _paint() {
    TexelPage page;
    for (s32 v = 0; v != 256; v++) {
        for (s32 u = 0; u != 256; u++) {
            // Eight fields of 128 by 64 texels, two in a row, in the order of the enum: the texel
            // at 130, 70 is in field 3, HAIR.
            const s32 material = v / (2 * PERIOD_V) * COLUMNS + u / (2 * PERIOD_U);
            const float shade = 1 + _shade(static_cast<Material>(material), static_cast<float>(u % PERIOD_U),
                                           static_cast<float>(v % PERIOD_V));
            // Turns lightness into a palette index, the reverse of _palette(). A shade of 1 gives
            // 25, then 10.26, so index 10, whose colour is 25 again. What is too dark or too light
            // stays at the ends.
            const float level = (shade * NEUTRAL - DARK) / (WHITE - DARK) * (LEVELS - 1);
            page.set(u, v, static_cast<u8>(std::clamp(std::lround(level), 0L, LEVELS - 1L)));
        }
    }
    return page;
}

std::array<u16, LEVELS> _palette() {
    std::array<u16, LEVELS> colors;
    for (u32 i = 0; i != LEVELS; i++) {
        // Rounded to the nearest step, so that index 0 is exactly DARK and index 15 exactly WHITE.
        // The same level goes into red, green and blue, five bits each.
        const u32 level = DARK + (i * (WHITE - DARK) + LEVELS / 2) / (LEVELS - 1);
        colors[i] = static_cast<u16>(level | level << 5 | level << 10);
    }
    return colors;
}

/// A face as it lies on the page: seen along the axis that it looks along most.
struct Flat {
    float u[4], v[4];
    float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
};
// The normal of the first three corners picks the axis to drop: x leaves z and y, y leaves x and
// z, z leaves x and y. On a tie the two conditions can't both choose z, so a face isn't squeezed
// into a line.
Flat _flatten(const Face& face) {
    const Point normal = cross(face.at[1] - face.at[0], face.at[2] - face.at[0]);
    const float x = std::abs(normal.x), y = std::abs(normal.y), z = std::abs(normal.z);
    Flat flat;
    for (u32 i = 0; i < face.corners; i++) {
        const Point& at = face.at[i];
        flat.u[i] = x > z && x >= y ? at.z : at.x;
        flat.v[i] = y > x && y > z ? at.z : at.y;
        flat.left = std::min(flat.left, flat.u[i]);
        flat.right = std::max(flat.right, flat.u[i]);
        flat.top = std::min(flat.top, flat.v[i]);
        flat.bottom = std::max(flat.bottom, flat.v[i]);
    }
    return flat;
}

// Made on first use, so that a picture can register itself before main(). The index is the
// picture's number, which must be below 8; 0 in a face's colour means that it has none.
std::array<FacePicture, 8>& _ownPictures() {
    static std::array<FacePicture, 8> pictures;
    return pictures;
}

/// The whole face lies on its picture.
GrainPlace _placeOnOwn(const Flat& flat, u32 corners, const FacePicture& picture, u32 palette) {
    // Stretches the face's extent over the whole picture, from texel 0 to the last. The divisor is
    // at least 1, as a face may have no width along an axis.
    const auto along = [](float at, float from, float to, s32 texels) {
        return static_cast<u32>((at - from) / std::max(to - from, 1.0f) * static_cast<float>(texels - 1));
    };
    // One column of video memory holds four texels of 4 bits, hence the 4 here and at the
    // picture's width.
    const u32 left = static_cast<u32>(picture.x % PAGE_WIDTH * 4), top = static_cast<u32>(picture.y % 256);
    u32 places[4] = {};
    for (u32 i = 0; i < corners; i++) {
        places[i] = (left + along(flat.u[i], flat.left, flat.right, 4 * picture.columns)) |
                    (top + along(flat.v[i], flat.top, flat.bottom, picture.rows)) << 8;
    }
    const u32 page = static_cast<u32>(picture.x / PAGE_WIDTH | picture.y / 256 << 4);
    return {{places[0] | palette << 16, places[1] | page << 16, places[2] | places[3] << 16}};
}

void _addGrain(DiscBuilder& discs) {
    const TexelPage page = _paint();
    // Both pages get the same grain, and each has its palette one row further down, 245 and 246.
    for (const u16 second : {0, 1}) {
        discs.addChunk(GAME_FILE, page.chunk(PAGE_X + second * PAGE_WIDTH, PAGE_Y));
        discs.addChunk(GAME_FILE, paletteChunk(PALETTE_X, PALETTE_Y + second, LEVELS, 1, _palette()));
    }
}
const DiscContent _gGrain(_addGrain);

} // namespace

Chunk figurePalette() {
    return paletteChunk(PALETTE_X, PALETTE_Y, LEVELS, 1, _palette());
}

Chunk figureGrain(u16 pageX) {
    return _paint().chunk(pageX, PAGE_Y);
}

FacePictureContent::FacePictureContent(const FacePicture& picture) {
    _ownPictures()[picture.number] = picture;
}

// Lays the face flat, then either stretches it over its own picture or puts it into its material's
// field. The shift counts only for the grain: a face with its own picture ignores it.
GrainPlace grainPlace(const Face& face, float texel, TextureShift shift) {
    const Flat flat = _flatten(face);
    if (const u32 own = face.color >> 28 & 7) {
        const FacePicture& picture = _ownPictures()[own];
        return _placeOnOwn(flat, face.corners, picture,
                           picture.palette ? picture.palette : PALETTE_Y << 6 | PALETTE_X / 16);
    }
    // What is larger than a period has larger texels.
    const auto scale = [texel](float size, s32 period) {
        // Texels per unit. With 4 units to a texel, a face of 100 units takes 25 texels; one of
        // 630 would take more than a period, so it gets 10 units to a texel and takes 63.
        return 1 / std::max(texel, size / static_cast<float>(period - 1));
    };
    const float scaleU = scale(flat.right - flat.left, PERIOD_U);
    const float scaleV = scale(flat.bottom - flat.top, PERIOD_V);
    // The remainder by floor is right for negative places too: -10 becomes 54. Faces of equal
    // scale thus continue each other's pattern. A start within one period plus less than another
    // period stays inside the field, which holds two.
    const auto start = [](float at, s32 period) {
        return at - std::floor(at / static_cast<float>(period)) * static_cast<float>(period);
    };
    const s32 material = static_cast<s32>(materialOf(face.color));
    const float left =
        start(flat.left * scaleU, PERIOD_U) + static_cast<float>(material % COLUMNS * 2 * PERIOD_U);
    const float top =
        start(flat.top * scaleV, PERIOD_V) + static_cast<float>(material / COLUMNS * 2 * PERIOD_V);
    u32 places[4] = {};
    for (u32 i = 0; i < face.corners; i++) {
        const u32 u = static_cast<u32>(left + (flat.u[i] - flat.left) * scaleU);
        const u32 v = static_cast<u32>(top + (flat.v[i] - flat.top) * scaleV);
        // Each coordinate has one byte; a larger u would spill into v.
        places[i] = std::min(u, 255u) | std::min(v, 255u) << 8;
    }
    // The game adds the shift later, so it is taken off here. For OF_COMPANION the face names row
    // 239 and page 8 across, which end up at 245 and 12. The flashing palette isn't shifted.
    const u32 palette =
        face.color & FLASHES ? FLASHING_PALETTE : (PALETTE_Y - shift.rows) << 6 | PALETTE_X / 16;
    const u32 page = (PAGE_X / PAGE_WIDTH - shift.pages) | PAGE_Y / 256 << 4;
    // The first two corners share their words with palette and page, the last two share one. A
    // triangle leaves the fourth at 0.
    return {{places[0] | palette << 16, places[1] | page << 16, places[2] | places[3] << 16}};
}
