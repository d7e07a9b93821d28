// The shrine's board: the frame that fills the screen, and the tiles that the game slides over it.
#include "discmake/content/content.h"
#include "discmake/content/pictures/paletted_picture.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "stages/verdance/verdance_areas.h"

#include <string>

namespace {

using namespace panel_art;

// Paints the two pictures of a sliding puzzle and puts them on the disc. _paintFrame draws a whole
// screen with a hole in its middle, which is registered as a painted camera view. TilePicture
// draws fifteen numbered tiles into one square sheet, which _addTiles reduces to a palette and
// stores as an image and its colours. SIDE and SIZE tie the two together: the hole is cut to fit
// the sheet.
constexpr Rgb SANDSTONE = {178, 150, 108}, TILE = {206, 176, 124}, CUT = {92, 70, 46}, BED = {44, 34, 26};
constexpr s32 SIDE = 4, SIZE = 32, BOARD = SIDE * SIZE;

// --- Behind them

std::vector<u16> _paintFrame() {
    constexpr s32 HALF = BOARD / 2, RIM = 22, BLOCK = 40;
    Screen screen;
    for (s32 y = -HEIGHT / 2; y != HEIGHT / 2; y++) {
        for (s32 x = -WIDTH / 2; x != WIDTH / 2; x++) {
            // Coordinates run from the screen's middle, and C++ rounds division towards zero, so
            // without the 400 the bricks at the middle would come out double. Odd rows shift by
            // 40, half a brick: at x 0, row 10 shows a joint and row 11 the middle of a brick.
            const s32 row = (y + 400) / BLOCK, column = (x + 400 + row % 2 * BLOCK) / (2 * BLOCK);
            const bool isJoint = (y + 400) % BLOCK < 2 || (x + 400 + row % 2 * BLOCK) % (2 * BLOCK) < 2;
            // The first grain is the same for a whole brick, the second changes every two pixels.
            const s32 light = 52 + grainAt(column * 7, row * 5) + grainAt(x / 2, y / 2) / 2;
            screen.set(x, y, isJoint ? CUT.scaled(60) : SANDSTONE.scaled(light));
        }
    }
    // 64 + 22 = 86. The order of painting matters from here on: the slab covers the wall, the hole
    // cuts the slab, and the signs go on the rim that is left.
    const s32 outer = HALF + RIM;
    for (s32 y = -outer; y != outer; y++) {
        for (s32 x = -outer; x != outer; x++) {
            screen.set(x, y, SANDSTONE.scaled(96 + grainAt(x / 2, y / 2)));
        }
    }
    screen.frame(-outer, -outer, 2 * outer, 2 * outer, SANDSTONE);
    // Two pixels wider than the board on each side.
    screen.hole(-HALF - 2, -HALF - 2, BOARD + 4, BOARD + 4, BED);
    // Signs all round the rim, worn like the rest
    for (s32 i = 0; i != 12; i++) {
        const s32 at = -HALF + 6 + 11 * i;
        // One to four strokes, over and over, as i % 4 goes from 0 to 3.
        for (s32 stroke = 0; stroke <= i % 4; stroke++) {
            screen.fill(at + 2 * stroke, -outer + 7, 1, 8, CUT);
            screen.fill(at + 2 * stroke, outer - 15, 1, 8, CUT);
            screen.fill(-outer + 7, at + 2 * stroke, 8, 1, CUT);
            screen.fill(outer - 15, at + 2 * stroke, 8, 1, CUT);
        }
    }
    return std::move(screen).pixels();
}
// View 11 is VIEW_BOARD in verdance_shrine.cpp; the numbers have to agree.
const PaintedView _gFrame(STAGE_VERDANCE, area::VerdanceShrine, 11, _paintFrame);

// --- The tiles

class TilePicture {
public:
    TilePicture() {
        // Tile 15 goes to x 64, y 96. The sixteenth field gets no tile and keeps the value the
        // sheet was filled with.
        for (s32 tile = 1; tile != SIDE * SIDE; tile++) {
            paint((tile - 1) % SIDE * SIZE, (tile - 1) / SIDE * SIZE, std::to_string(tile));
        }
    }
    std::span<const u16> pixels() const { return mPixels; }

private:
    void set(s32 x, s32 y, const Rgb& color) { mPixels[static_cast<size_t>(y * BOARD + x)] = texelOf(color); }

    void paint(s32 left, s32 top, const std::string& number) {
        constexpr s32 SCALE = 2, LAST = SIZE - 1;
        for (s32 y = 0; y != SIZE; y++) {
            for (s32 x = 0; x != SIZE; x++) {
                // Two pixels on each edge. Light is tested first, so it wins in the corners where
                // both meet.
                const bool isLit = x < 2 || y < 2, isShaded = x >= LAST - 1 || y >= LAST - 1;
                const s32 light = (isLit ? 118 : isShaded ? 58 : 88) + grainAt(left + x, top + y);
                set(left + x, top + y, TILE.scaled(light));
            }
        }
        const s32 wide = SCALE * widthOf(FONT_ART_MEDIUM, number), high = SCALE * FONT_ART_MEDIUM.rows;
        const s32 x = left + (SIZE - wide) / 2, y = top + (SIZE - high) / 2;
        drawLetters(FONT_ART_MEDIUM, number, [&](s32 column, s32 row) {
            // Turns one dot of the letter into a square of two by two pixels.
            for (s32 i = 0; i != SCALE * SCALE; i++) {
                set(x + SCALE * column + i % SCALE, y + SCALE * row + i / SCALE, CUT);
            }
        });
    }

    std::vector<u16> mPixels = std::vector<u16>(BOARD * BOARD, 1);
};

void _addTiles(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = STAGE_VERDANCE, .folder = area::VerdanceShrine * 100 + 1};
    constexpr u16 PALETTE_ROW = 255;
    const TilePicture tiles;
    const PalettedPicture picture = inFewColors(tiles.pixels());
    // Width counts in 16-bit words, and two pixels share one, hence half of BOARD.
    discs.addChunk(FILE, imageChunk(832, 0, BOARD / 2, BOARD, picture.words));
    discs.addChunk(FILE, paletteChunk(0, PALETTE_ROW, PalettedPicture::COLORS, 1, picture.colors));
}
const DiscContent _gTiles(_addTiles);

} // namespace
