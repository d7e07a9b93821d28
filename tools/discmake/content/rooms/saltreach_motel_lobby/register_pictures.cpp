// The lobby's cash register from near by: its keys, its open drawer, and the digits of its display.
#include "discmake/content/content.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "discmake/content/texts/caption_file.h"
#include "stages/saltreach/saltreach_areas.h"

#include <array>

using namespace panel_art;

namespace {

constexpr s32 STAGE = STAGE_SALTREACH_NIGHT, AREA = area::SaltreachMotelLobby;
// VIEW_CALL is CALL of motel_lobby.cpp, which can't be seen from here; the two have to stay equal.
// The other two follow after it.
constexpr u8 VIEW_CALL = 5, VIEW_KEYS = 6, VIEW_OPEN = 7;
constexpr Rgb WOOD = {88, 56, 34}, ENAMEL = {70, 92, 84}, CHROME = {150, 150, 144}, INK = {20, 22, 22},
              IVORY = {206, 198, 172}, RED = {148, 44, 36}, BRASS = {206, 166, 82};

// The dark ground is drawn first and shows by 1 at the top and the sides and by 2 below, which
// makes the key stand out.
void _addKey(Screen& screen, s32 x, s32 y, s32 width, std::string_view label, const Rgb& color,
             const Rgb& ink = INK) {
    constexpr s32 HEIGHT = 23;
    screen.fill(x - 1, y - 1, width + 2, HEIGHT + 3, {12, 14, 14});
    screen.plate(x, y, width, HEIGHT, color);
    screen.write(x + (width - widthOf(FONT_ART_MEDIUM, label)) / 2, y + 8, FONT_ART_MEDIUM, label, ink);
}

std::vector<u16> _keys() {
    // Keys are 21 wide and 23 high, so a STEP of 28 leaves 7 between columns and 5 between rows.
    constexpr s32 KEY = 21, WIDE = 51, STEP = 28, LEFT = -48, TOP = -62;
    constexpr std::string_view LABELS[] = {"7", "8", "9", "4", "5", "6", "1", "2", "3", "0", "00"};
    Screen screen;
    // Places count from the middle of the picture, so this is its upper left corner.
    screen.metal(-160, -120, WIDTH, HEIGHT, WOOD);
    screen.plate(-118, -114, 236, 224, ENAMEL);
    screen.screws(-118, -114, 236, 224);
    screen.plate(-96, -106, 192, 42, CHROME);
    // The display stays empty in the picture; its digits are texels of their own, made by
    // _addDigits().
    screen.hole(-88, -100, 176, 32, {8, 16, 12});
    screen.write(-110, -54, FONT_ART_SMALL, "BRONCO", IVORY);
    screen.write(-110, -44, FONT_ART_SMALL, "MOTEL", IVORY);
    for (s32 i = 0; const std::string_view label : LABELS) {
        _addKey(screen, LEFT + i % 3 * STEP, TOP + i / 3 * STEP, KEY, label, IVORY);
        i++;
    }
    // Eleven labels leave the twelfth place of the grid free, and C takes it: -48 + 2 * 28 = 8 and
    // -62 + 3 * 28 = 22. The wide keys lie in the row after it, at 50.
    _addKey(screen, 8, 22, KEY, "C", RED, IVORY);
    screen.write(34, 30, FONT_ART_SMALL, "C = ON", IVORY);
    _addKey(screen, -20, 50, WIDE, "CLEAR", IVORY);
    _addKey(screen, 42, 50, WIDE, "ENTER", {96, 150, 110});
    screen.hole(-100, 88, 200, 4, INK); // above the drawer
    return std::move(screen).pixels();
}

/// Coins and notes are gone.
std::vector<u16> _drawer() {
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, WOOD);
    screen.plate(-128, -120, 256, 62, ENAMEL);
    screen.hole(-100, -74, 200, 4, INK);
    screen.plate(-124, -56, 248, 150, CHROME);
    // Four columns of 52 with 6 between them, a long compartment above and a short one below.
    for (s32 column = 0; column != 4; column++) {
        screen.hole(-114 + column * 58, -48, 52, 74, {40, 28, 20});
        screen.hole(-114 + column * 58, 34, 52, 44, {32, 24, 18});
    }
    screen.plate(-124, 84, 248, 22, ENAMEL);
    screen.fill(-20, 92, 40, 5, CHROME.scaled(130));
    // The key lies where the large notes were, with its tag.
    constexpr s32 X = 10, Y = -18;
    // Draws the key's bow as a ring: a point is set if its squared distance from the middle lies
    // between 22 and 76. 6 to the right gives 36 and is brass, 2 and 2 give 8 and stay open. With
    // the shaft and the tag it fits into the third upper compartment, x 2 to 54.
    for (s32 i = 0; i != 18 * 18; i++) {
        const s32 right = i % 18 - 9, down = i / 18 - 9, from = right * right + down * down;
        if (from < 76 && from > 22) {
            // Lighter towards the top: 138 at 8 above the middle, 74 at 8 below.
            screen.set(X + 9 + right, Y + 9 + down, BRASS.scaled(70 + 4 * (9 - down)));
        }
    }
    // Begins where the ring ends, and the two teeth hang from its lower edge.
    screen.fill(X + 17, Y + 7, 24, 4, BRASS);
    screen.fill(X + 34, Y + 11, 3, 7, BRASS.scaled(80));
    screen.fill(X + 39, Y + 11, 3, 5, BRASS.scaled(80));
    screen.plate(X + 2, Y + 22, 38, 14, RED);
    screen.write(X + 21 - widthOf(FONT_ART_SMALL, "ALL") / 2, Y + 27, FONT_ART_SMALL, "ALL", IVORY);
    return std::move(screen).pixels();
}

const PaintedView _gPictures[] = {{STAGE, AREA, VIEW_KEYS, _keys}, {STAGE, AREA, VIEW_OPEN, _drawer}};

// --- Its digits: seven strokes each. A blank has all of them unlit.

enum Tone : u8 { GLASS = 1, UNLIT, LIT };

// Writes indices into the palette, not colours. Bit 0 of strokes is the first of PLACES and bit 6
// the one in the middle.
void _paintDigit(TexelPage& page, s32 u, s32 v, u8 strokes) {
    constexpr s32 SIDE = 24;
    // From the top on clockwise, then the one in the middle
    constexpr struct {
        s32 x, y, width, height;
    } PLACES[] = {{7, 2, 10, 3}, {17, 4, 3, 8}, {17, 13, 3, 8}, {7, 20, 10, 3},
                  {4, 13, 3, 8}, {4, 4, 3, 8},  {7, 11, 10, 3}};
    // The glass has to come first, since the strokes are painted over it.
    for (s32 i = 0; i != SIDE * SIDE; i++) {
        page.set(u + i % SIDE, v + i / SIDE, GLASS);
    }
    for (size_t stroke = 0; stroke != std::size(PLACES); stroke++) {
        const auto& [x, y, width, height] = PLACES[stroke];
        for (s32 i = 0; i != width * height; i++) {
            // The shift binds before the &, so this tests the stroke's own bit. Unlit strokes are
            // painted as well and stay faintly visible; with strokes 0 all seven are.
            page.set(u + x + i % width, v + y + i / width, strokes >> stroke & 1 ? LIT : UNLIT);
        }
    }
}

/// Where the register's digits lie, the letters of calls do otherwise: the picture of the telephone brings
/// them back.
constexpr u16 PAGE_X = 896;
// Claims 64 columns of video memory, which is 256 texels across at 16 colours.
const SharedPlace _gPage({STAGE, AREA, {PAGE_X, 0, 64, 256}});

void _addDigits(DiscBuilder& discs) {
    constexpr s32 SIDE = 24;
    // The index is the digit, the bits are the strokes in the order of PLACES.
    constexpr u8 DIGITS[] = {0x3F, 0x06, 0x5B, 0x4F, 0x66, 0x6D, 0x7D, 0x07, 0x7F, 0x6F};
    constexpr u16 PALETTE = 0x4000;
    const auto fileOf = [](s32 view) {
        return DiscPlace{.archive = STAGE, .folder = AREA * 100 + 1, .file = view};
    };
    TexelPage page;
    for (s32 digit = 0; digit != 10; digit++) {
        _paintDigit(page, digit * SIDE, 0, DIGITS[digit]);
    }
    // Ten digits take 240 of the 256 texels in a row. An eleventh would not fit, so the blank
    // starts the second row.
    _paintDigit(page, 0, SIDE, 0);
    std::array<u16, 16> colors = {};
    // The same colour as the display's hole in _keys(), so the digits' squares don't show against
    // it.
    colors[GLASS] = texelOf({8, 16, 12});
    colors[UNLIT] = texelOf({16, 34, 26});
    colors[LIT] = texelOf({120, 255, 170});
    // Two rows of digits, 48 lines, are all that is written; the rest of the page is left alone.
    discs.addChunk(fileOf(VIEW_KEYS), page.rowsChunk(PAGE_X, 0, 2 * SIDE));
    discs.addChunk(fileOf(VIEW_KEYS), clutChunk(PALETTE, colors));
    // Only the first chunk, the letters' texels, is needed to undo what the view of the keys has
    // written over them. Without it a call after a look at the register would show digits for
    // letters.
    discs.addChunk(fileOf(VIEW_CALL), captionGraphics(PAGE_X, 0).front()); // their colours have stayed
}
const DiscContent _gDigits(_addDigits);

} // namespace
