// The pyramid's disc from near by: its socket fills the screen, and the game turns the disc over it.
#include "discmake/content/content.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "stages/verdance/verdance_areas.h"

#include <array>
#include <cmath>
#include <numbers>

namespace {

using namespace panel_art;

// Paints the two layers of the close view: a still background with the socket and its strokes, and
// the disc as a picture of palette numbers with its own colors. Both measure from the same DISC
// and SIGNS and count angles from the top on to the right, so the twelve fields of the upright
// disc face the twelve groups of strokes. _gSocket holds the painter of the background, and _gDisc
// the function that writes the disc's chunks.
constexpr Rgb SANDSTONE = {168, 142, 102}, CARVED = {200, 168, 116}, CUT = {78, 60, 42};
// Strokes in each group, from the top on to the right. The captions of the room read this order
// out in words, so both have to change together.
constexpr s32 SIGNS = 12, ORDER[SIGNS] = {3, 4, 1, 2, 1, 2, 3, 4, 2, 1, 4, 3};
constexpr float DISC = 86, RIM = 112;

/// A share of the whole turn, from the top on to the right.
float _turnOf(float x, float y) {
    // With y counted downwards, (0, -1) gives 0, (1, 0) a quarter and (0, 1) a half; (-1, 0) gives
    // -0.25, which becomes 0.75 below.
    const float turn = std::atan2(x, -y) / (2 * std::numbers::pi_v<float>);
    return turn < 0 ? turn + 1 : turn;
}

/// The order stands on the rim; a mark above says how the disc has to stand.
std::vector<u16> _paintSocket() {
    constexpr s32 BLOCK = 46;
    Screen screen;
    for (s32 y = -HEIGHT / 2; y != HEIGHT / 2; y++) {
        for (s32 x = -WIDTH / 2; x != WIDTH / 2; x++) {
            const float across = static_cast<float>(x) + 0.5f, down = static_cast<float>(y) + 0.5f;
            const float radius = std::hypot(across, down);
            // 460 is ten rows of BLOCK, so the joints keep their places while the sums stay
            // positive; division and remainder would otherwise turn round at zero. Odd rows are
            // shifted by half a stone.
            const s32 row = (y + 460) / BLOCK;
            const bool isJoint = (y + 460) % BLOCK < 2 || (x + 460 + row % 2 * BLOCK) % (2 * BLOCK) < 2;
            const s32 grain = grainAt(x / 2, y / 2);
            if (radius < DISC + 2) {
                screen.set(x, y, CUT.scaled(28 + grain / 2));
            } else if (radius < RIM) {
                const s32 light = radius > RIM - 3 ? 122 : radius < DISC + 5 ? 54 : 88;
                screen.set(x, y, CARVED.scaled(light + grain - (x - y) / 16));
            } else {
                screen.set(x, y, isJoint ? CUT.scaled(60) : SANDSTONE.scaled(46 + grain));
            }
        }
    }
    for (s32 sign = 0; sign != SIGNS; sign++) {
        for (s32 stroke = 0; stroke != ORDER[sign]; stroke++) {
            const float aside =
                (static_cast<float>(stroke) - static_cast<float>(ORDER[sign] - 1) / 2) * 0.045f;
            // The half puts a group in the middle of its twelfth: the first stands at 15 degrees.
            // Four strokes lie at -0.0675 to 0.0675 around that, far within the 0.52 of a twelfth.
            const float angle =
                (static_cast<float>(sign) + 0.5f) / SIGNS * 2 * std::numbers::pi_v<float> + aside;
            for (float radius = 94; radius < 106; radius += 0.5f) {
                screen.set(static_cast<s32>(std::floor(radius * std::sin(angle))),
                           static_cast<s32>(std::floor(-radius * std::cos(angle))), CUT);
            }
        }
    }
    // The tip, one texel wide, is the lowest row; the odd widths keep the mark centered up to nine
    // texels at the top.
    for (s32 row = 0; row != 9; row++) {
        screen.fill(-row / 2, -HEIGHT / 2 + 8 - row + 1, row | 1, 1, {232, 196, 120});
    }
    return std::move(screen).pixels();
}
const PaintedView _gSocket(STAGE_VERDANCE, area::VerdancePyramid, 8, _paintSocket);

// --- The disc: jade, 176 texels wide, of which the outermost are empty

constexpr s32 SIDE = 176, LEVELS = 64, GOLD = LEVELS;

/// 0 where nothing is.
s32 _levelAt(s32 column, s32 row) {
    const float x = static_cast<float>(column) - 87.5f, y = static_cast<float>(row) - 87.5f;
    const float radius = std::hypot(x, y), turn = _turnOf(x, y);
    if (radius > DISC) {
        return 0;
    }
    const float twelfth = turn * SIGNS - std::floor(turn * SIGNS);
    // Multiplying by the radius turns the angle into a length, so the grooves stay equally wide
    // from the inner ring to the edge instead of spreading like rays.
    const bool isGroove = (radius > 30 && std::min(twelfth, 1 - twelfth) * radius < 1.6f) ||
                          std::abs(radius - 30) < 1 || std::abs(radius - 70) < 1;
    // An arrow that has to point up
    const bool isArrow = y < 0 && ((y > -66 && y < -34 && std::abs(x) < 3.5f) ||
                                   (y <= -54 && y > -82 && std::abs(x) < (y + 82) * 0.42f));
    if (isArrow) {
        // _addDisc colors only five golden shades, so the grain divided by four must stay within 0
        // to 4.
        return GOLD + 1 + grainAt(column, row) / 4;
    }
    const s32 light =
        34 + static_cast<s32>(6 * std::sin(x / 17 + 3 * std::sin(y / 23))) + grainAt(column, row) / 3;
    // Jade keeps to 1 up to 63: 0 means empty, and the golden shades follow LEVELS.
    return std::clamp(isGroove ? light / 3 : radius > DISC - 4 ? light + 14 : light, 1, LEVELS - 1);
}

void _addDisc(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = STAGE_VERDANCE, .folder = area::VerdancePyramid * 100 + 1};
    constexpr u16 LEFT = 896, PALETTE_ROW = 255;
    constexpr s32 COLUMNS = SIDE / 2, PIECE = 11; // a small rectangle holds so many columns
    // One word holds two texels, the left one in its low byte. The loop ends on equality, so PIECE
    // has to divide COLUMNS: 88 columns make eight pieces.
    for (s32 from = 0; from != COLUMNS; from += PIECE) {
        std::vector<u16> words;
        for (s32 row = 0; row != SIDE; row++) {
            for (s32 column = from; column != from + PIECE; column++) {
                words.push_back(
                    static_cast<u16>(_levelAt(2 * column, row) | _levelAt(2 * column + 1, row) << 8));
            }
        }
        discs.addChunk(FILE, paletteChunk(static_cast<u16>(LEFT + from), 0, PIECE, SIDE, words));
    }
    std::array<u16, 256> colors = {};
    // Entry 0 keeps its zero, for the texels where _levelAt finds nothing.
    for (s32 level = 1; level != LEVELS; level++) {
        colors[static_cast<size_t>(level)] = texelOf(Rgb{100, 172, 142}.scaled(level * 2));
    }
    for (s32 shade = 0; shade != 5; shade++) {
        colors[static_cast<size_t>(GOLD + 1 + shade)] = texelOf(Rgb{222, 184, 104}.scaled(84 + 8 * shade));
    }
    discs.addChunk(FILE, paletteChunk(0, PALETTE_ROW, 256, 1, colors));
}
const DiscContent _gDisc(_addDisc);

} // namespace
