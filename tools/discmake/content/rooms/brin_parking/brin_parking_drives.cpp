// Tobrin drives: to the tower through the city's canyons, and through the night into the desert. What one
// sees is a road that comes nearer, and what passes beside it.
#include "discmake/content/pictures/film.h"
#include "discmake/content/pictures/letters.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/turn.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Six seconds of film, whatever the rate of the frames.
constexpr s32 FRAMES = 6 * MOVIE_FRAMES_PER_SECOND;
// The eye is at height 1, and the other lengths in the drives are counted in the same measure.
constexpr float LANES = 1.3f, KERB = 2.2f; // from the road's middle, as wide as the van's height

// With `floor` the result lies from 0 up to 1 for negative values too: -0.25 gives 0.75.
float _part(float value) {
    return value - std::floor(value);
}
/// From 0 to 1, the same for the same place.
float _chance(float a, float b) {
    // Both numbers are rounded down first, so a whole cell shares one value and callers choose its
    // size by scaling. As nothing is stored, a thing keeps its looks from frame to frame.
    return _part(std::sin(std::floor(a) * 12.99f + std::floor(b) * 78.23f) * 43758.5f);
}

float _headlights(float aside, float depth) {
    return std::min(1.0f, 3.4f / (depth + 1)) * std::exp(-aside * aside * 0.12f);
}

/// `along` is measured from where the drive begins, `depth` from the van.
Light _road(float aside, float along, float depth) {
    // The marks depend on `along`, so they come nearer as the van drives; the light depends on
    // `depth` and stays with the van. The dashes in the middle are 2.5 long, one in every 5.
    const float lit = _headlights(aside, depth);
    const bool isMark =
        std::abs(std::abs(aside) - LANES) < 0.05f || (std::abs(aside) < 0.05f && _part(along / 5) < 0.5f);
    return (isMark ? Light{0.5f, 0.46f, 0.3f} : Light{0.07f, 0.07f, 0.08f}) * (0.06f + 1.3f * lit);
}

/// Walls of houses on both sides, with a window lit here and there.
Light _city(float x, float y, float way) {
    // A look down at slope y meets the ground at depth 1 / y; the walls stand 3.52 from the
    // middle. Whichever is nearer is seen. With x 0.5 the wall is at 7.04: y 0.2 meets the ground
    // first, at 5, but y 0.1 only at 10, so there it is wall. The smallest x keeps the division
    // from zero.
    const float depth = y > 0 ? 1 / y : 1e6f, wallDepth = KERB * 1.6f / std::max(std::abs(x), 1e-3f);
    if (depth < wallDepth) {
        const float aside = x * depth;
        return std::abs(aside) < KERB ? _road(aside, way + depth, depth)
                                      : Light{0.014f, 0.014f, 0.018f} * (1 + 4 / (depth + 1));
    }
    // The 1000 gives the right side other houses and windows than the left.
    const float along = way + wallDepth, above = 1 - y * wallDepth, side = x < 0 ? 0 : 1000.0f;
    // A house is 7 long and between 8 and 30 high; above its roof is sky.
    if (above > 8 + 22 * _chance(along / 7, side)) {
        return Light{0.01f, 0.014f, 0.035f};
    }
    const bool isPane = _part(along * 0.9f) > 0.4f && _part(above * 0.7f) > 0.45f;
    // Takes whole cells, as `isPane` does, so that a window is lit or dark as one.
    const bool isLit = _chance(along * 0.9f, std::floor(above * 0.7f) + side) > 0.72f;
    // Halves the light at a depth of 20.
    const float fog = 1 / (1 + wallDepth * 0.05f);
    return (isPane && isLit ? Light{1.0f, 0.72f, 0.36f}
            : isPane        ? Light{0.006f, 0.009f, 0.016f}
                            : Light{0.014f, 0.014f, 0.02f}) *
           fog;
}

// --- Beside the road: posts, bushes, and a sign that tells where it leads. Heights are parts of the van's.

/// What stands before `behind`. All of it is lower than the horizon.
Light _roadside(float x, float y, float way, Light behind) {
    // Needs y above 0, which `_desert` sees to.
    constexpr float HIGHEST = 0.6f, NEAREST = 0.7f, FARTHEST = 40, POSTS_APART = 6, POSTS_ASIDE = 1.8f;
    const float ground = 1 / y;
    // Things stand at whole numbers along the road and are tried from near to far, so the first
    // hit hides the rest. The start skips depths where the look still passes above HIGHEST: with y
    // 0.1 it goes from 4 to 10, where it meets the ground.
    for (float along = std::ceil(way + std::max(NEAREST, (1 - HIGHEST) * ground));
         along < way + std::min(ground, FARTHEST); along++) {
        const float depth = along - way, aside = x * depth, above = 1 - y * depth;
        const float lit = 0.1f + 1.3f * _headlights(aside, depth);
        // `along` is a whole number here, so the comparison is exact. Where posts stand no bush
        // grows.
        if (std::fmod(along, POSTS_APART) == 0) {
            if (std::abs(std::abs(aside) - POSTS_ASIDE) < 0.035f && above < 0.55f) {
                const bool isReflector = above > 0.4f && above < 0.5f;
                return (isReflector ? Light{2.4f, 1.5f, 0.6f} : Light{0.34f, 0.34f, 0.32f}) * lit;
            }
            continue;
        }
        const float size = 0.5f + 0.5f * _chance(along, 5);
        // The last numbers given to `_chance` only draw separate values for the same bush. It
        // stands 2.6 to 8.6 from the middle, clear of road and posts.
        const float middle = (_chance(along, 9) < 0.5f ? -1 : 1) * (2.6f + 6 * _chance(along, 2));
        const float across = (aside - middle) / (0.7f * size), up = above / (HIGHEST * size);
        const float twigs = _chance(across * 7 + along, up * 7);
        // The ragged limit is at most 1, so no bush grows above HIGHEST. The loop's start relies
        // on that.
        if (across * across + up * up < 0.5f + 0.5f * twigs) {
            return Light{0.11f, 0.1f, 0.05f} * (lit * (0.5f + twigs));
        }
    }
    return behind;
}

constexpr float SIGN_ALONG = 33, SIGN_ASIDE = 4.4f, SIGN_HALF = 2.1f, SIGN_FOOT = 0.95f, SIGN_TOP = 1.95f;
constexpr s32 SIGN_DOTS = 52, SIGN_ROWS = 12;
using SignDots = std::array<bool, static_cast<size_t>(SIGN_DOTS* SIGN_ROWS)>;

// The first drawing has no effect but to tell the text's width, by which the second is centred.
// Rows below the sign are dropped; columns are not checked, so a text has to fit into SIGN_DOTS.
SignDots _paintSign() {
    SignDots dots = {};
    const auto write = [&dots](std::string_view text, s32 top) {
        const s32 left = (SIGN_DOTS - drawLetters(FONT_ART_SMALL, text, [](s32, s32) {}) + 1) / 2;
        drawLetters(FONT_ART_SMALL, text, [&](s32 x, s32 y) {
            if (top + y < SIGN_ROWS) {
                dots[static_cast<size_t>((top + y) * SIGN_DOTS + left + x)] = true;
            }
        });
    };
    write("SALTREACH", 1);
    write("NO WATER", 7);
    return dots;
}

// The sign is a flat board at one depth. The dots are painted once, at the first call.
Light _sign(float x, float y, float way, Light behind) {
    static const SignDots dots = _paintSign();
    const float depth = SIGN_ALONG - way, aside = x * depth - SIGN_ASIDE, above = 1 - y * depth;
    // Also ends it once the van has passed: from frame 53 on the depth is below 0.7.
    if (depth < 0.7f || std::abs(aside) > SIGN_HALF || above < 0 || above > SIGN_TOP) {
        return behind;
    }
    const float lit = 0.05f + 0.9f * std::min(1.0f, 6 / (depth + 1));
    if (above < SIGN_FOOT) {
        const bool isPost = std::abs(std::abs(aside) - SIGN_HALF * 0.7f) < 0.06f;
        return isPost ? Light{0.2f, 0.2f, 0.2f} * lit : behind;
    }
    // From -2.1 to 2.1 the columns go from 0 to 52, with the middle at 26; rows count from the
    // top. The far edge would give 52 or 12, hence the limits below.
    const s32 column = static_cast<s32>((aside + SIGN_HALF) / (2 * SIGN_HALF) * SIGN_DOTS),
              row = static_cast<s32>((SIGN_TOP - above) / (SIGN_TOP - SIGN_FOOT) * SIGN_ROWS);
    const size_t dot =
        static_cast<size_t>(std::min(row, SIGN_ROWS - 1) * SIGN_DOTS + std::min(column, SIGN_DOTS - 1));
    return (dots[dot] ? Light{0.8f, 0.8f, 0.72f} : Light{0.03f, 0.14f, 0.09f}) * lit;
}

/// Sand, far hills, and the first light behind them.
Light _openDesert(float x, float y, float way) {
    constexpr float STEP = 0.25f;
    if (y > 0) {
        const float depth = 1 / y, aside = x * depth, along = way + depth;
        if (std::abs(aside) < LANES + 0.2f) {
            return _road(aside, along, depth);
        }
        const float grain = 0.7f + 0.3f * _chance(along / STEP, aside / STEP);
        return Light{0.075f, 0.052f, 0.036f} * (grain * (0.35f + 2 / (depth + 1)));
    }
    // Depends on x alone: the hills are too far away to move with the van.
    const float hills = 0.05f + 0.03f * std::sin(x * 5 + 1) + 0.02f * std::sin(x * 13);
    if (-y < hills) {
        return {0.012f, 0.01f, 0.018f};
    }
    const float dawn = std::exp(y * 5);
    // A cell is about as large as a dot of the picture, so a star is about one dot.
    const bool isStar = y < -0.25f && _chance(x * 160, y * 160) > 0.996f;
    return Light{0.01f, 0.014f, 0.04f} + Light{0.5f, 0.2f, 0.09f} * dawn +
           (isStar ? Light{0.6f, 0.6f, 0.6f} : Light{});
}

Light _desert(float x, float y, float way) {
    const Light open = _openDesert(x, y, way);
    // The sign rises above the horizon and is tried on both sides of it; the roadside divides by y
    // and is left to the part below.
    return _sign(x, y, way, y > 0 ? _roadside(x, y, way, open) : open);
}

// What is seen is a parameter of the template, so each drive has a plain function that needs only
// the frame's number. Rows below HORIZON get a positive y, and `sway` rocks the picture by up to
// 1.2 rows.
template <Light (*SEE)(float x, float y, float way)> std::vector<u16> _paint(s32 frame) {
    constexpr s32 HORIZON = 104;
    constexpr float ZOOM = 150, SPEED = 0.62f;
    std::vector<Light> image;
    image.reserve(size_t{SCENERY_WIDTH} * SCENERY_HEIGHT);
    const float sway = 1.2f * std::sin(static_cast<float>(frame) * 0.5f);
    for (s32 row = 0; row != SCENERY_HEIGHT; row++) {
        for (s32 column = 0; column != SCENERY_WIDTH; column++) {
            image.push_back(SEE((static_cast<float>(column) - SCENERY_WIDTH / 2 + 0.5f) / ZOOM,
                                (static_cast<float>(row) - HORIZON + sway + 0.5f) / ZOOM,
                                static_cast<float>(frame) * SPEED));
        }
    }
    return developPicture(std::move(image));
}

/// The engine, and the joints of the road.
double _listen(double seconds, bool isRight) {
    // `since` is the time from the last joint. Its thump halves every 0.03 seconds and is gone
    // before the next, 0.42 later. The right ear hears everything 3 milliseconds after the left.
    constexpr double JOINTS = 2.4;
    const double time = seconds + (isRight ? 0.003 : 0), since = std::fmod(time * JOINTS, 1.0) / JOINTS;
    const double engine = std::sin(TURN * 62 * time + 1.6 * std::sin(TURN * 31 * time));
    return 0.2 * engine + 0.25 * std::sin(TURN * 84 * time) * std::exp2(-since / 0.03);
}

template <Light (*SEE)(float, float, float)> MovieSource _drive() {
    return {SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint<SEE>, _listen};
}
// The same order as in `Drive` of the scenes: the tower, then the desert.
const RoomMovieContent _gDrives[] = {
    RoomMovieContent({.archive = 1, .folder = 1901, .view = 100, .make = _drive<_city>}),
    RoomMovieContent({.archive = 1, .folder = 1901, .view = 101, .make = _drive<_desert>})};

} // namespace
