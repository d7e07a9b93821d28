// Pictures of the menus and of the title, painted by rules.
#include "discmake/content/content.h"
#include "discmake/content/pictures/menu_art.h"
#include "discmake/content/pictures/painted_icons.h"
#include "discmake/content/pictures/painted_panels.h"
#include "discmake/content/pictures/power_icons.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/texts/caption_file.h"
#include "main/text/text_font_art.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string_view>

namespace {

// Five bits each, with red lowest and blue highest. Levels out of range are clamped, so callers
// may overshoot. 16, 28 and 24 become 2, 3 and 3, which makes 3 << 10 | 3 << 5 | 2 = 3170.
u16 _color(s32 red, s32 green, s32 blue) {
    const auto bits = [](s32 level) { return std::clamp(level, 0, 255) >> 3; };
    // Texels that are 0 would not be drawn.
    return static_cast<u16>(std::max(1, bits(blue) << 10 | bits(green) << 5 | bits(red)));
}

/// A number from 0 to 255 that looks random, but belongs to the place.
s32 _noise(s32 x, s32 y) {
    // Unsigned numbers wrap, so places left of 0 work too. The two factors differ, which lets
    // callers swap x and y to get a second, unrelated number for a place.
    u32 hash = static_cast<u32>(x) * 0x9E3779B1u ^ static_cast<u32>(y) * 0x85EBCA77u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    return static_cast<s32>((hash ^ hash >> 13) & 0xFF);
}

// --- Panels

enum FrameColor : u8 { FRAME_CLEAR, FRAME_DARK, FRAME_LIGHT, FRAME_SHADE, FRAME_GLINT };

// Single bits, so that a corner tile can name two sides at once.
enum Side : s32 { LEFT = 1, TOP = 2, RIGHT = 4, BOTTOM = 8 };

/// Frames are two texels thick: dark outside, and lit from the top left.
void _paintFrameTile(TexelPage& page, s32 u, s32 sides) {
    constexpr s32 V = 80;
    constexpr s32 FAR = 8;
    for (s32 y = 0; y != 8; y++) {
        for (s32 x = 0; x != 8; x++) {
            // FAR is more than any distance within the tile, so a side without an edge can't win
            // the minimum.
            const s32 lit = std::min(sides & LEFT ? x : FAR, sides & TOP ? y : FAR);
            const s32 shaded = std::min(sides & RIGHT ? 7 - x : FAR, sides & BOTTOM ? 7 - y : FAR);
            const s32 distance = std::min(lit, shaded);
            const s32 across = (sides & LEFT ? x : 7 - x) + (sides & TOP ? y : 7 - y);
            const bool isCorner = sides & (LEFT | RIGHT) && sides & (TOP | BOTTOM);
            // The outermost texel of a corner stays clear, which rounds the frame. Past the two
            // texels of thickness a corner gets one glint: at the top left that is texel 2, 2, the
            // one place four steps from the corner and at least two from both edges.
            if ((isCorner && across == 0) || distance > 1) {
                page.set(u + x, V + y, isCorner && x + y != 0 && across == 4 ? FRAME_GLINT : FRAME_CLEAR);
            } else {
                // Where a lit and a shaded side meet, the lit one wins, as it is asked first.
                page.set(u + x, V + y, distance == 0 ? FRAME_DARK : lit == 1 ? FRAME_LIGHT : FRAME_SHADE);
            }
        }
    }
}

void _paintSeparators(TexelPage& page) {
    for (s32 i = 0; i != 8; i++) {
        page.set(104 + i, 80 + 3, FRAME_LIGHT);
        page.set(104 + i, 80 + 4, FRAME_DARK);
        page.set(112 + 3, 80 + i, FRAME_LIGHT);
        page.set(112 + 4, 80 + i, FRAME_DARK);
    }
}

/// Brushed metal that repeats every 32 texels.
void _paintBackground(TexelPage& page) {
    for (s32 y = 0; y != 32; y++) {
        for (s32 x = 0; x != 32; x++) {
            // Long streaks of 16 texels and short ones of 4 are added; y + 32 keeps the second
            // from repeating the first. The sum is 510 at most, so the colours run from 8 to 11.
            const s32 grain = _noise(x / 16, y) + _noise(x / 4, y + 32);
            page.set(x, y, static_cast<u8>(8 + grain / 128));
        }
    }
}

/// The pointing cursor: a gleam runs along it in six pictures.
void _paintCursor(TexelPage& page) {
    constexpr std::string_view SHAPE[8] = {
        "##......", "####....", "######..", "########", "######..", "####....", "##......", "........",
    };
    for (s32 picture = 0; picture != 6; picture++) {
        for (s32 y = 0; y != 8; y++) {
            for (s32 x = 0; x != 8; x++) {
                if (SHAPE[y][x] == '#') {
                    // The gleam's middle stands at x 0, 1, 2, 4, 5 and 6 in the six pictures.
                    // Colours fall from 6 there to 1, and not to 0, which would make a hole in the
                    // arrow.
                    const s32 distance = std::abs(x - picture * 8 / 6);
                    page.set(232 + picture % 3 * 8 + x, 48 + picture / 3 * 8 + y,
                             static_cast<u8>(std::max(1, 6 - distance)));
                }
            }
        }
    }
}

using Palette = std::array<u16, 16>;

/// Colour 0 is clear, 15 has the given levels.
Palette _ramp(s32 red, s32 green, s32 blue) {
    // Entry 0 keeps its zero and so stays clear, while _color() saves the darkest of the others
    // from becoming 0 as well.
    Palette palette = {};
    for (s32 i = 1; i != 16; i++) {
        palette[static_cast<size_t>(i)] = _color(red * i / 15, green * i / 15, blue * i / 15);
    }
    return palette;
}

void _addPanels(DiscBuilder& discs) {
    // The tiles around the middle of a frame, row by row from the top left. A tile's place here is
    // also its place in the page, 8 texels for each.
    constexpr s32 TILE_SIDES[8] = {LEFT | TOP, TOP,           RIGHT | TOP, LEFT,
                                   RIGHT,      LEFT | BOTTOM, BOTTOM,      RIGHT | BOTTOM};
    TexelPage page;
    for (s32 tile = 0; tile != 8; tile++) {
        _paintFrameTile(page, tile * 8, TILE_SIDES[tile]);
    }
    _paintSeparators(page);
    _paintBackground(page);
    _paintCursor(page);
    captionPaintIcons(page);
    itemPaintIcons(page);
    powerPaintIcons(page);
    menuPaintArt(page);
    panelPaintPointer(page);
    discs.addChunk(TITLE_FILE, page.chunk(896, 256));

    // In the order of FrameColor, which the tiles and separators were painted with; the two must
    // change together.
    const Palette frame = {0, _color(16, 28, 24), _color(152, 184, 168), _color(72, 96, 88),
                           _color(200, 224, 120)};
    discs.addChunk(TITLE_FILE, paletteChunk(48, 240, 16, 1, frame));
    discs.addChunk(TITLE_FILE, paletteChunk(240, 240, 16, 1, _ramp(160, 208, 192)));
    discs.addChunk(TITLE_FILE, paletteChunk(64, 242, 16, 1, _ramp(255, 96, 64)));
    Palette cursor = _ramp(255, 255, 255);
    // Replaces the colours that _paintCursor() uses, from a dim green at 1 to a bright yellow at
    // 6. There green would be 264, which _color() holds at 255.
    for (s32 i = 1; i <= 6; i++) {
        cursor[static_cast<size_t>(i)] = _color(40 * i - 10, 44 * i, 20 * i);
    }
    discs.addChunk(TITLE_FILE, paletteChunk(160, 240, 16, 1, cursor));
    itemAddIconPalettes(discs);
    powerAddIconPalettes(discs);
    menuAddArtPalettes(discs);
    panelAddPointerPalettes(discs);
}
const DiscContent _gPanels(_addPanels);

// --- The title: a tower by night

constexpr s32 WIDTH = 320;
constexpr s32 HEIGHT = 256; // 240 are shown

// The constructor paints from back to front, and each step covers what lies below it: sky, then
// houses, then letters. Changing the order would hide the later ones.
class TitlePicture {
public:
    TitlePicture() {
        paintSky();
        paintTowers();
        paintLine("CINDRAL", 28, 4);
        paintLine("YREL II", 78, 4);
    }
    const std::vector<u16>& pixels() const { return mPixels; }

private:
    void set(s32 x, s32 y, u16 color) {
        // Houses begin left of the picture and may run past its right side, so what lies outside
        // is dropped here instead of by each painter.
        if (x >= 0 && x < WIDTH && y >= 0 && y < HEIGHT) {
            mPixels[static_cast<size_t>(y * WIDTH + x)] = color;
        }
    }

    void paintSky() {
        for (s32 y = 0; y != HEIGHT; y++) {
            for (s32 x = 0; x != WIDTH; x++) {
                const s32 glow = y * y / 400;
                const double fromMoon = std::hypot(x - 250, y - 60);
                const s32 halo = static_cast<s32>(std::max(0.0, 90 - fromMoon));
                // The first number is 255 at about one place in 256; the second, with x and y
                // swapped, keeps roughly three in five of those.
                const bool isStar = y < 170 && _noise(x, y) > 254 && _noise(y, x) > 100;
                // Up to 7, just less than one step of the five bits that _color() keeps, so the
                // slow change of the sky doesn't show as bands.
                const s32 dither = _noise(x, y) % 8;
                if (fromMoon < 26) {
                    const s32 light = 196 + _noise(x / 5, y / 4) / 8;
                    set(x, y, _color(light, light, light - 24));
                } else if (isStar) {
                    set(x, y, _color(190, 200, 220));
                } else {
                    set(x, y,
                        _color(6 + glow + halo / 4 + dither, 10 + glow / 3 + halo / 3 + dither,
                               34 + glow / 5 + halo / 2 + dither));
                }
            }
        }
    }

    void paintTowers() {
        // The nearer the row of houses, the darker and lower it is.
        for (s32 row = 0; row != 3; row++) {
            // Each row begins 9 texels farther left, so the walls of the rows don't line up.
            // Houses are 18 to 39 wide and stand without gaps.
            for (s32 left = -row * 9; left < WIDTH;) {
                const s32 width = 18 + _noise(left, row) % 22;
                const s32 top = 120 + row * 30 + _noise(row, left) % 44;
                paintHouse(left, top, width, row);
                left += width;
            }
        }
        // Three houses on one axis, x 160, each narrower and higher than the one before, make the
        // tower. They come last so that no row covers it.
        paintHouse(140, 40, 40, 0);
        paintHouse(152, 14, 16, 0);
        paintHouse(159, 2, 2, 0);
    }

    void paintHouse(s32 left, s32 top, s32 width, s32 row) {
        const s32 shade = 34 - row * 13;
        for (s32 y = top; y < HEIGHT; y++) {
            for (s32 x = left; x < left + width; x++) {
                // Windows lie in every fourth column and in the lower two of each five rows. The
                // noise takes the storey and not y, so both rows of a window are lit or dark
                // together; about one in five is lit.
                const bool isWindow =
                    (x - left) % 4 == 2 && (y - top) % 5 > 2 && _noise(x, (y - top) / 5) > 200;
                set(x, y,
                    isWindow ? _color(210 - row * 20, 170 - row * 20, 70)
                             : _color(shade / 2, shade * 2 / 3, shade + 8));
            }
        }
    }

    /// Letters with a dark rim, from white at the top to red.
    void paintLine(std::string_view text, s32 top, s32 scale) {
        s32 width = 0;
        for (const char letter : text) {
            width += advance(letter, scale);
        }
        // The width also counts the gap behind the last letter, one scale wide. Adding it back
        // centres what can be seen.
        s32 x = (WIDTH - width + scale) / 2;
        for (const char letter : text) {
            paintLetter(fontArtFind(FONT_ART_LARGE, letter), x, top, scale);
            x += advance(letter, scale);
        }
    }

    static s32 advance(char letter, s32 scale) {
        const s32 width = fontArtFind(FONT_ART_LARGE, letter).width;
        // A character without a picture of its own, such as a space, moves on by the font's space
        // width.
        return ((width ? width : FONT_ART_LARGE.spaceWidth) + 1) * scale;
    }

    void paintLetter(const FontArtGlyph& glyph, s32 left, s32 top, s32 scale) {
        constexpr s32 CAPITAL_ROWS = 9;
        // The whole rim comes before the filling, or the rim of one square would cover its filled
        // neighbour. It is 2 wide, less than the gap of 4 between letters at the title's scale, so
        // it doesn't reach the letter before.
        for (const bool isRim : {true, false}) {
            const s32 rim = isRim ? 2 : 0;
            for (s32 row = 0; row != CAPITAL_ROWS && glyph.width; row++) {
                for (s32 column = 0; column != glyph.width; column++) {
                    if (glyph.rows[row][column] != '#') {
                        continue;
                    }
                    for (s32 y = row * scale - rim; y != (row + 1) * scale + rim; y++) {
                        // From 0 at the top to 247 in the last of 36 rows at scale 4. Green and
                        // blue lose four fifths of it and red a quarter, so white turns to red.
                        // The rim doesn't use it.
                        const s32 fade = y * 255 / (CAPITAL_ROWS * scale);
                        const u16 color =
                            isRim ? _color(12, 4, 8)
                                  : _color(250 - fade / 4, 236 - fade * 4 / 5, 210 - fade * 4 / 5);
                        for (s32 x = column * scale - rim; x != (column + 1) * scale + rim; x++) {
                            set(left + x, top + y, color);
                        }
                    }
                }
            }
        }
    }

    std::vector<u16> mPixels = std::vector<u16>(WIDTH * HEIGHT);
};

void _addTitle(DiscBuilder& discs) {
    discs.addChunk(TITLE_FILE, imageChunk(640, 0, WIDTH, HEIGHT, TitlePicture().pixels()));
}
const DiscContent _gTitle(_addTitle);

} // namespace
