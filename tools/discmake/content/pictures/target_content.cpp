// The ring that turns around the target that the heroine aims at.
#include "discmake/content/content.h"
#include "discmake/content/pictures/texel_page.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr s32 CELL = 32; // texels
constexpr s32 COLUMNS = 4, ROWS = 2;
constexpr s32 MARKS = 4;
/// Beside the panels' tiles, in their texture page of 4-bit texels.
constexpr u16 CELLS_X = 896 + 64 / 4, CELLS_Y = 256;
constexpr u16 WORDS_PER_ROW = CELL * COLUMNS / 4;

double _within(double distance, double reach) {
    return std::clamp(1.0 - distance / reach, 0.0, 1.0);
}

/// From 0 to 1: a thin ring, and marks that point inward.
double _light(double x, double y, double turn) {
    constexpr double QUARTER = std::numbers::pi * 2 / MARKS;
    const double radius = std::hypot(x, y);
    const double angle = std::remainder(std::atan2(y, x) - turn, QUARTER);
    const double markWidth = (radius - 6) * 0.45;
    const bool isMark = radius > 6 && radius < 14.5 && std::abs(angle) * radius < markWidth;
    return std::max(0.6 * _within(std::abs(radius - 11), 1.3), isMark ? 1.0 : 0.0);
}

void _addCursor(DiscBuilder& discs) {
    std::array<u16, static_cast<size_t>(WORDS_PER_ROW * CELL * ROWS)> words = {};
    for (s32 v = 0; v != CELL * ROWS; v++) {
        for (s32 u = 0; u != CELL * COLUMNS; u++) {
            // The eight pictures lead from one mark to the next.
            const s32 picture = v / CELL * COLUMNS + u / CELL;
            const double turn = std::numbers::pi * 2 / MARKS * picture / (COLUMNS * ROWS);
            const double light = _light(u % CELL - 15.5, v % CELL - 15.5, turn);
            const s32 level = static_cast<s32>(std::lround(light * 15));
            words[static_cast<size_t>(v * WORDS_PER_ROW + u / 4)] |= static_cast<u16>(level << u % 4 * 4);
        }
    }
    discs.addChunk(GAME_FILE, paletteChunk(CELLS_X, CELLS_Y, WORDS_PER_ROW, CELL * ROWS, words));

    std::array<u16, 16> palette = {};
    for (s32 level = 1; level != 16; level++) {
        const s32 red = level * 4 / 15, green = level * 27 / 15, blue = level * 18 / 15;
        palette[static_cast<size_t>(level)] = static_cast<u16>(TRANSLUCENT | blue << 10 | green << 5 | red);
    }
    discs.addChunk(GAME_FILE, paletteChunk(16, 242, 16, 1, palette));
}
const DiscContent _gCursor(_addCursor);

} // namespace
