#include "discmake/content/pictures/power_icons.h"

#include "discmake/content/content.h"
#include "discmake/content/pictures/icon_palettes.h"
#include "discmake/content/pictures/texel_page.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace {

constexpr s32 SIZE = 14, CELL = 16, SYMBOL = 10;
constexpr s32 LEFT = 177, TOP = 129;

/// Ground, shade, body and light of a symbol.
constexpr std::string_view TONES = ".-+o";
constexpr u8 TONE_COLORS[] = {0, 5, 10, 15};

using Symbol = std::array<std::string_view, SYMBOL>;
constexpr Symbol _gSymbols[4][3] = {
    {
        // A ball of fire that flies, a flame, a wall of flames
        {"..........", "......ooo.", "....+ooooo", "...++ooooo", "..-+++oooo", ".--++++oo.", "--.-+++...",
         "-..--+....", "..--......", ".-........"},
        {".....o....", "....oo....", "...+oo..o.", "..++oo+oo.", ".++oo++oo.", ".+oo++-+oo", ".+oo+--+oo",
         ".++o+--+o+", "..++----+.", "...+---+.."},
        {".o...o...o", ".oo..oo.oo", "+oo.+oo+oo", "+oo++oo+oo", "+o++oo++o+", "++-+oo+-++", "+--++++--+",
         "++------++", ".++----++.", "..++++++.."},
    },
    {
        // A skull, a ring around a core, a bolt
        {"..oooooo..", ".oooooooo.", "oooooooooo", "oo..oo..oo", "oo..oo..oo", "oooo..ooo+", ".ooo..oo+.",
         "..ooooo+..", "..o+o+o+..", "..o+o+o+.."},
        {"...++++...", ".++....++.", "+...oo...+", "+..oooo..+", "-+oooooo+-", ".-+oooo+-.", "-..+oo+..-",
         "+-......-+", ".++-..-++.", "...++++..."},
        {"......ooo.", ".....ooo..", "....ooo...", "...ooo....", "..ooooooo.", ".....ooo..", "....ooo...",
         "...oo+....", "..o+......", ".+........"},
    },
    {
        // A drop, a cross, a heart
        {"....oo....", "....oo....", "...oooo...", "..o+oooo..", "..+ooooo..", ".+ooooooo.", ".+oo+oooo.",
         ".++oo+ooo.", "..++oooo..", "...++++..."},
        {"...oooo...", "...oooo...", "...oooo...", "oooooooooo", "oooooooooo", "oooooooooo", "++++oo++++",
         "...oooo...", "...oooo...", "...++++..."},
        {"..........", ".ooo..ooo.", "ooooooooo+", "o++ooooooo", "o+ooooooo+", ".ooooooo+.", "..ooooo+..",
         "...ooo+...", "....o+....", ".........."},
    },
    {
        // A shield, a sight, a ball
        {"oooooooooo", "o++++----o", "o++++----o", "o++++----o", "o++++----o", ".o+++---o.", ".o+++---o.",
         "..o++--o..", "...o+-o...", "....oo...."},
        {"....oo....", "..++oo++..", ".+..oo..+.", "+........+", "ooo.oo.ooo", "ooo.oo.ooo", "+........+",
         ".+..oo..+.", "..++oo++..", "....oo...."},
        {"...++++...", ".++oooo+..", ".+oooooo+.", "+ooo+oooo+", "+oo++oooo+", "+ooooooo++", "+oooooo++-",
         ".+oooo++-.", ".-++++--..", "...----..."},
    },
};

constexpr s32 RIM_COLOR = 7, GROUND_COLOR = 2;

/// A dark tile with a rim and without corners, so that neighbours on the wheel don't run into each other.
void _paintTile(TexelPage& page, s32 left, s32 top) {
    for (s32 y = 0; y != SIZE; y++) {
        for (s32 x = 0; x != SIZE; x++) {
            const bool isSide = x == 0 || x == SIZE - 1, isEdge = y == 0 || y == SIZE - 1;
            page.set(left + x, top + y, isSide && isEdge ? 0 : isSide || isEdge ? RIM_COLOR : GROUND_COLOR);
        }
    }
}

/// "LV", before the number of the level.
void _paintLevelMark(TexelPage& page) {
    constexpr std::string_view ROWS[8] = {"........", "#...#.#.", "#...#.#.", "#...#.#.",
                                          "#...#.#.", "###..#..", "........", "........"};
    constexpr u8 COLORS[] = {0, 15};
    page.draw(168, 136, ROWS, ".#", COLORS);
}

/// Left end, middle and right end of a flat trough. Whatever fills it is drawn over it.
void _paintGauge(TexelPage& page) {
    constexpr s32 U = 152, V = 104, WIDTH = 24, UPPER = 1, LOWER = 6;
    for (s32 y = UPPER; y <= LOWER; y++) {
        for (s32 x = 0; x != WIDTH; x++) {
            const bool isEnd = x == 0 || x == WIDTH - 1;
            const bool isRim = isEnd || y == UPPER || y == LOWER;
            const bool isCorner = isEnd && (y == UPPER || y == LOWER);
            page.set(U + x, V + y, isCorner ? 0 : isRim ? 12 : 1);
        }
    }
}

constexpr IconPalette _gPalettes[] = {
    {15362, 255, 255, 255}, // the level's mark
    {15364, 255, 136, 72},  // fire
    {15365, 200, 152, 255}, // wind
    {15366, 104, 192, 255}, // water
    {15367, 160, 232, 96},  // earth
    {15371, 176, 208, 200}, // gauges
};

/// From nearly black over the full colour to nearly white.
u16 _glow(const IconPalette& palette, s32 level) {
    const auto bits = [level](s32 full) {
        const s32 body = full * std::min(level, 11) / 11;
        return (body + (255 - body) * std::max(level - 11, 0) / 6) >> 3;
    };
    return static_cast<u16>(
        std::max(1, bits(palette.blue) << 10 | bits(palette.green) << 5 | bits(palette.red)));
}

} // namespace

void powerPaintIcons(TexelPage& page) {
    for (s32 element = 0; element != 4; element++) {
        for (s32 ability = 0; ability != 3; ability++) {
            const s32 left = LEFT + CELL * ability, top = TOP + CELL * element;
            _paintTile(page, left, top);
            constexpr s32 MARGIN = (SIZE - SYMBOL) / 2;
            page.draw(left + MARGIN, top + MARGIN, _gSymbols[element][ability], TONES, TONE_COLORS);
        }
    }
    _paintLevelMark(page);
    _paintGauge(page);
}

void powerAddIconPalettes(DiscBuilder& discs) {
    addIconPalettes(discs, _gPalettes, _glow);
}
