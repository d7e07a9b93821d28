// The shooting gallery's own pictures: the digits of its clock, and what shots leave on its boards.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_patch.h"

#include <array>
#include <cmath>

namespace {

constexpr DiscPlace GALLERY = {.archive = 1, .folder = 2001};

// Red has the lowest bits and each channel has to stay within 0 to 31, or it spills into the next.
constexpr u16 _color(s32 red, s32 green, s32 blue) { // of 31
    return static_cast<u16>(red | green << 5 | blue << 10);
}

// --- The clock: ten digits of seven strokes and a colon, half a byte a texel

constexpr s32 CELL = 16;
// These are separate bits, and the palette gives their union, 3, the same colour as 2, so that a
// texel with both still shines.
enum Level : u8 { LEVEL_RIM = 1, LEVEL_LIGHT = 2 }; // a stroke may have another one's rim

struct Stroke {
    s32 left, top, right, bottom;
};
constexpr Stroke _gStrokes[] = {{3, 1, 11, 3}, {10, 2, 12, 9}, {10, 9, 12, 16}, {3, 15, 11, 17},
                                {2, 9, 4, 16}, {2, 2, 4, 9},   {3, 8, 11, 10}};
// Bit n lights _gStrokes[n], so the order of that table matters here. 0x06 has bits 1 and 2, the
// two strokes on the right, which make the 1.
constexpr u8 _gDigits[] = {0x3F, 0x06, 0x5B, 0x4F, 0x66, 0x6D, 0x7D, 0x07, 0x7F, 0x6F};
constexpr Stroke _gDots[] = {{6, 5, 8, 7}, {6, 12, 8, 14}};

// The rim goes one texel beyond the stroke on every side, and the strokes have to leave room for
// it: with their rims the digits reach from column 1 to 13 of a cell's 16, and from row 0 to 18,
// the whole height of the patch.
void _draw(EffectPatch& clock, s32 cell, const Stroke& stroke) {
    for (s32 v = stroke.top - 1; v <= stroke.bottom + 1; v++) {
        for (s32 u = stroke.left - 1; u <= stroke.right + 1; u++) {
            const bool isInside =
                u >= stroke.left && u <= stroke.right && v >= stroke.top && v <= stroke.bottom;
            clock.set(cell * CELL + u, v, isInside ? LEVEL_LIGHT : LEVEL_RIM);
        }
    }
}

void _addClock(DiscBuilder& discs) {
    EffectPatch clock(11 * CELL, 19);
    for (s32 digit = 0; digit != 10; digit++) {
        for (s32 stroke = 0; stroke != 7; stroke++) {
            if (_gDigits[digit] >> stroke & 1) {
                _draw(clock, digit, _gStrokes[stroke]);
            }
        }
    }
    for (const Stroke& dot : _gDots) {
        _draw(clock, 10, dot);
    }
    std::array<u16, 16> colors = {};
    colors[LEVEL_RIM] = _color(6, 1, 1);
    colors[LEVEL_LIGHT] = colors[LEVEL_LIGHT | LEVEL_RIM] = _color(31, 9, 6);
    discs.addChunk(GALLERY, clock.chunk(320, 256));
    discs.addChunk(GALLERY, paletteChunk(0, 261, 16, 1, colors));
}

// --- Holes and the burst of a board that falls, a byte a texel

constexpr s32 BURST = 40, HOLE = 16, MARKS_WIDTH = BURST + HOLE;
enum Paint : u8 { PAINT_NONE, PAINT_BLACK, PAINT_SPLINTERS, PAINT_RED, PAINT_YELLOW, PAINT_WHITE, PAINTS };

/// `x` and `y` are -1 to 1.
Paint _burst(float x, float y) {
    const float distance = std::hypot(x, y), angle = std::atan2(y, x);
    // Nine points: the edge swings between 0.46 and 0.98, so no tip leaves the cell. At a tip the
    // white ends at 0.39 and the yellow at 0.71.
    const float reach = 0.72f + 0.26f * std::cos(angle * 9);
    return distance < reach * 0.4f    ? PAINT_WHITE
           : distance < reach * 0.72f ? PAINT_YELLOW
           : distance < reach         ? PAINT_RED
                                      : PAINT_NONE;
}
// The edge of the splinters swings between 0.50 and 0.94 in seven points, so it stays outside the
// black, which ends at 0.42.
Paint _hole(float x, float y) {
    const float distance = std::hypot(x, y), angle = std::atan2(y, x);
    return distance < 0.42f                                 ? PAINT_BLACK
           : distance < 0.72f + 0.22f * std::cos(angle * 7) ? PAINT_SPLINTERS
                                                            : PAINT_NONE;
}

void _addMarks(DiscBuilder& discs) {
    std::array<u16, MARKS_WIDTH / 2 * BURST> words = {};
    const auto paint = [&words](s32 left, s32 side, Paint (*picture)(float, float)) {
        for (s32 v = 0; v != side; v++) {
            for (s32 u = 0; u != side; u++) {
                // Takes the middle of a texel, which keeps the picture symmetrical: with a side of
                // 16, texel 0 lies at -0.9375 and texel 15 at 0.9375.
                const auto at = [side](s32 texel) {
                    return (static_cast<float>(texel) + 0.5f) * 2 / static_cast<float>(side) - 1;
                };
                const s32 texel = v * MARKS_WIDTH + left + u;
                // Even texels go to the low byte, odd ones to the high byte. OR is enough since
                // the words begin at 0 and no texel is painted twice.
                words[static_cast<size_t>(texel / 2)] |=
                    static_cast<u16>(picture(at(u), at(v)) << texel % 2 * 8);
            }
        }
    };
    paint(0, BURST, _burst);
    paint(BURST, HOLE, _hole);
    constexpr u16 FIRST_TEXEL = 64;
    discs.addChunk(GALLERY, paletteChunk(576 + FIRST_TEXEL / 2, 256, MARKS_WIDTH / 2, BURST, words));
    // In the order of Paint, whose values are the texels.
    constexpr std::array<u16, PAINTS> COLORS = {
        0, _color(1, 1, 1), _color(24, 20, 14), _color(30, 8, 3), _color(31, 24, 6), _color(31, 31, 26)};
    discs.addChunk(GALLERY, paletteChunk(0, 250, PAINTS, 1, COLORS));
}

const DiscContent _gClock(_addClock), _gMarks(_addMarks);

} // namespace
