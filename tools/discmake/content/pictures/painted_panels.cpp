/*
 * Paints two full-screen panels, a keypad and a circuit box, and for each a texture page with
 * palettes of what is laid over it. keypadScreen and circuitScreen give the pictures behind, while
 * _addKeypad and _addCircuit draw the overlays. Keys and lever are drawn by the same templates in
 * both, through a callback that decides where a dot or rectangle goes, so the overlay keeps the
 * shape of what it covers. The menus' pointer and its two palettes are made here as well.
 */
#include "discmake/content/pictures/painted_panels.h"

#include "discmake/content/content.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/views/painted_views.h"

#include <algorithm>
#include <array>
#include <string_view>

using namespace panel_art;

namespace {

// --- The keypad

constexpr s32 KEY = 16;
// Rows must have 13 characters, since _drawKeyboard takes one from each of 13 columns; the blank
// that ends the first row is the space key.
constexpr std::string_view _gKeys[] = {"0123456789-# ", "ABCDEFGHIJKLM", "NOPQRSTUVWXYZ"};

// Indexes _gKeyTones and _gLitKeyTones, and serves as the palette number in the keypad's page. It
// begins at 1 because number 0 is left for what stays clear.
enum KeyTone : u8 { KEY_GAP = 1, KEY_LIGHT, KEY_FACE, KEY_SHADE, KEY_LETTER };

/// `dot` gets each dot of a key and its tone.
template <typename Dot> void _drawKey(s32 width, std::string_view label, const Dot& dot) {
    for (s32 y = 0; y != KEY; y++) {
        for (s32 x = 0; x != width; x++) {
            const bool isGap = x == 0 || y == 0 || x == width - 1 || y == KEY - 1;
            const bool isLight = x == 1 || y == 1, isShade = x == width - 2 || y == KEY - 2;
            dot(x, y, isGap ? KEY_GAP : isLight ? KEY_LIGHT : isShade ? KEY_SHADE : KEY_FACE);
        }
    }
    const FontArt& font = FONT_ART_MEDIUM;
    const s32 left = (width - widthOf(font, label)) / 2;
    // The space key shows a bar in row 11 instead of a letter; on a key 16 wide it runs from
    // column 4 to 11.
    if (label == " ") {
        for (s32 x = 4; x != width - 4; x++) {
            dot(x, KEY - 5, KEY_LETTER);
        }
    }
    drawLetters(font, label, [&](s32 x, s32 y) { dot(left + x, 4 + y, KEY_LETTER); });
}

/// All of them, 13 to a row.
template <typename Dot> void _drawKeyboard(const Dot& dot) {
    for (s32 row = 0; row != 3; row++) {
        for (s32 column = 0; column != 13; column++) {
            _drawKey(KEY, _gKeys[row].substr(static_cast<size_t>(column), 1),
                     [&](s32 x, s32 y, u8 tone) { dot(column * KEY + x, row * KEY + y, tone); });
        }
    }
}

constexpr Rgb _gKeyTones[] = {{}, {10, 12, 14}, {122, 128, 132}, {84, 90, 96}, {46, 50, 56}, {222, 226, 216}};
// Has the same order as _gKeyTones, so the keyboard drawn once in the page appears lit through
// this palette alone.
constexpr Rgb _gLitKeyTones[] = {{},          {10, 30, 22}, {190, 255, 216}, {60, 190, 130}, {30, 110, 80},
                                 {12, 24, 20}};

constexpr Rgb GLASS = {6, 22, 18}, STEEL = {86, 92, 98};

} // namespace

// Places count from the middle of the screen, so the left edge is -160 and the top -120. Later
// calls paint over earlier ones: metal, then holes, then lines and text.
std::vector<u16> keypadScreen() {
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, STEEL);
    screen.hole(-160, -104, WIDTH, 94, GLASS);
    for (s32 y = -104; y != -10; y += 2) {
        screen.fill(-160, y, WIDTH, 1, GLASS.scaled(60)); // the tube's lines
    }
    screen.hole(-133, 11, 266, 17, GLASS);
    screen.write(-128, 15, FONT_ART_MEDIUM, "CODE", {60, 190, 130});
    screen.write(-128, -4, FONT_ART_MEDIUM, "LABORATORY  B2", {20, 24, 28});
    // The inner function takes `left` and `top` by value because it outlives this call; `screen`
    // can go by reference, as it lives until the end of keypadScreen.
    const auto drawAt = [&](s32 left, s32 top) {
        return
            [&screen, left, top](s32 x, s32 y, u8 tone) { screen.set(left + x, top + y, _gKeyTones[tone]); };
    };
    _drawKeyboard(drawAt(-128, 32));
    // The keyboard ends at -128 + 13 * 16 = 80, so this key stands 8 dots to its right, level with
    // the third row at 32 + 2 * 16 = 64.
    _drawKey(40, "ENTER", drawAt(88, 64));
    screen.write(-128, 88, FONT_ART_SMALL, "-  ONE BACK      #  ALL BACK", {20, 24, 28});
    return std::move(screen).pixels();
}

// --- The circuit panel

namespace {

constexpr s32 LEVER_WIDTH = 43, LEVER_HEIGHT = 88;

/// The switch's box with its lever up or down.
template <typename Fill> void _drawLever(bool isOn, const Fill& fill) {
    constexpr Rgb BOX = {52, 56, 60}, SLOT = {14, 14, 16}, ROD = {150, 154, 158}, GRIP = {188, 44, 30};
    fill(0, 0, LEVER_WIDTH, LEVER_HEIGHT, BOX);
    fill(1, 1, LEVER_WIDTH - 2, 1, BOX.scaled(160));
    fill(1, LEVER_HEIGHT - 2, LEVER_WIDTH - 2, 1, BOX.scaled(50));
    fill(16, 12, 11, 64, SLOT);
    fill(19, isOn ? 20 : 40, 5, 28, ROD);
    fill(8, isOn ? 12 : 62, 27, 12, GRIP);
    fill(8, isOn ? 12 : 62, 27, 2, GRIP.scaled(135));
    fill(8, isOn ? 22 : 72, 27, 2, GRIP.scaled(60));
    fill(4, 4, 4, 4, isOn ? Rgb{90, 255, 150} : Rgb{70, 20, 16});
}

} // namespace

std::vector<u16> circuitScreen() {
    constexpr Rgb CABINET = {74, 78, 70}, BOARD = {16, 34, 30}, INK = {196, 200, 180};
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {58, 54, 48});
    screen.plate(-146, -112, 292, 226, CABINET);
    screen.screws(-146, -112, 292, 226);
    screen.hole(-88, -100, 222, 186, BOARD);
    screen.plate(-134, -98, 44, 200, {62, 66, 60});
    screen.write(-128, -90, FONT_ART_SMALL, "POWER", INK);
    // The picture holds the lever switched off; _addCircuit draws the same box with the lever on,
    // as a texture.
    _drawLever(false, [&](s32 x, s32 y, s32 width, s32 height, const Rgb& color) {
        screen.fill(x - 134, y, width, height, color);
    });
    // The sockets measure 14 by 14, as the battery's picture in _addCircuit does, so a change of
    // size has to be made in both.
    constexpr s32 SOCKETS[4][2] = {{-84, -87}, {-71, -75}, {-84, -63}, {-71, -51}};
    for (const auto& [x, y] : SOCKETS) {
        screen.fill(x, y, 14, 14, {70, 74, 78});
        screen.frame(x, y, 14, 14, {110, 114, 118});
        screen.fill(x + 4, y + 4, 6, 6, {8, 8, 10});
    }
    constexpr std::string_view OUTPUTS[] = {"DOOR", "PASSAGE"};
    for (s32 i = 0; i != 2; i++) {
        const s32 top = 46 + 20 * i;
        screen.hole(67, top, 37, 11, {18, 24, 20});
        screen.write(67 + (37 - widthOf(FONT_ART_SMALL, OUTPUTS[i])) / 2, top + 3, FONT_ART_SMALL, OUTPUTS[i],
                     INK);
    }
    screen.plate(-37, 92, 96, 18, {128, 112, 60});
    screen.write(-37 + (96 - widthOf(FONT_ART_MEDIUM, "MINE  CIRCUIT")) / 2, 97, FONT_ART_MEDIUM,
                 "MINE  CIRCUIT", {24, 20, 10});
    return std::move(screen).pixels();
}

// --- What their code lays over them, in a page of each panel's own file

namespace {

constexpr u16 PAGE_X = 384, PAGE_Y = 256;
// Palette places as the PlayStation's GPU reads them: the row times 64, plus the column in
// sixteens of pixels. Row 247 gives 247 * 64 = 0x3DC0, and adding 1 moves 16 pixels to the right,
// to the next palette.
constexpr u16 ROW_247 = 0x3DC0, ROW_245 = 0x3D40;
using Palette = std::array<u16, 16>;

// Leaves entry 0 at 0, which the console doesn't draw, so the first colour of a list is a filler
// that is skipped. A list may have 16 entries at most.
template <size_t COLORS> Palette _palette(const Rgb (&colors)[COLORS]) {
    Palette palette = {};
    for (size_t i = 1; i != COLORS; i++) {
        palette[i] = texelOf(colors[i]);
    }
    return palette;
}

void _write(TexelPage& page, s32 u, s32 v, const FontArt& font, std::string_view text, u8 color) {
    drawLetters(font, text, [&](s32 x, s32 y) { page.set(u + x, v + y, color); });
}

/// The three dots come one by one, when a text is shown a little wider each time.
constexpr s32 FIRST_DOT = 126, DOTS_APART = 7;
constexpr struct {
    std::string_view text;
    bool hasDots;
} _gMessages[] = {{"ENTER YOUR CODE", false},
                  {"CHECKING", false},
                  {"SEARCHING FILES B2", true},
                  {"CODE FOUND", false},
                  {"WELCOME", false},
                  {"ASKING ONCE AGAIN", true},
                  {"NO SUCH CODE. TRY AGAIN", false}};

// Three poses of 24 by 12 characters; _addKeypad makes each character two texels wide and high, so
// a pose fills 48 by 24.
constexpr std::string_view _gDog[3][12] = {
    {"........................", "..##....................", ".####.................##",
     "######..............##..", ".#################.##...", "...################.....",
     "...################.....", "..####..........####....", ".###..............###...",
     "##..................##..", "#....................##.", "........................"},
    {"........................", "..##................##..", ".####..............##...",
     "######............##....", ".##################.....", "...###############......",
     "...###############......", "....###.......####......", "....##.........###......",
     "...##...........##......", "...##..........##.......", "..##...........##......."},
    {"...................##...", "..##..............##....", ".####............##.....",
     "######..........##......", ".#################......", "...##############.......",
     "...##############.......", "....####....####........", ".....###...###..........",
     "......###.###...........", ".......#####............", "........................"}};

// The page is packed without spare rows: seven messages of 16 rows end at 112, where the keys
// begin, and three rows of keys end at 160, where dog and banners begin. Another message or row of
// keys would run into what follows. The dog's poses take columns 0 to 47, so the banners start at
// 48.
void _addKeypad(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 0, .file = 143000};
    constexpr s32 BANNERS_U = 48, BANNERS_V = 160, BANNER_WIDTH = 64, BANNER_HEIGHT = 24, KEYS_V = 112,
                  REST_V = 184;
    TexelPage page;
    for (s32 line = 0; const auto& [text, hasDots] : _gMessages) {
        _write(page, 1, line * 16 + 2, FONT_ART_LARGE, text, 1);
        for (s32 dot = 0; hasDots && dot != 9; dot++) {
            // Nine steps make three dots of three columns: step 4 gives 126 + 1 * 7 + 1 = 134, the
            // middle of the second dot.
            page.set(FIRST_DOT + dot / 3 * DOTS_APART + dot % 3, line * 16 + 9, 1);
            page.set(FIRST_DOT + dot / 3 * DOTS_APART + dot % 3, line * 16 + 10, 1);
        }
        line++;
    }
    _drawKeyboard([&](s32 x, s32 y, u8 tone) { page.set(x, KEYS_V + y, tone); });
    _drawKey(40, "ENTER", [&](s32 x, s32 y, u8 tone) { page.set(BANNERS_U + x, REST_V + y, tone); });
    for (s32 picture = 0; const auto& rows : _gDog) {
        for (s32 i = 0; i != 48 * 24; i++) {
            const s32 x = i % 48, y = i / 48;
            if (rows[y / 2][static_cast<size_t>(x / 2)] == '#') {
                // The upper half of a pose gets number 1 and the lower 2, so that the palette can
                // shade the belly and legs.
                page.set(x, BANNERS_V + picture * 24 + y, static_cast<u8>(y < 12 ? 1 : 2));
            }
        }
        picture++;
    }
    constexpr std::string_view BANNERS[] = {"REFUSED", "GRANTED"};
    for (s32 banner = 0; banner != 2; banner++) {
        const s32 left = BANNERS_U + banner * BANNER_WIDTH;
        for (s32 i = 0; i != BANNER_WIDTH * BANNER_HEIGHT; i++) {
            const s32 x = i % BANNER_WIDTH, y = i / BANNER_WIDTH;
            const bool isRim = x < 2 || y < 2 || x >= BANNER_WIDTH - 2 || y >= BANNER_HEIGHT - 2;
            page.set(left + x, BANNERS_V + y, isRim ? 2 : 1);
        }
        _write(page, left + (BANNER_WIDTH - widthOf(FONT_ART_MEDIUM, BANNERS[banner])) / 2, BANNERS_V + 8,
               FONT_ART_MEDIUM, BANNERS[banner], 2);
    }
    // Rows 0 to 5 form a star of two diagonals and a bar in rows 2 and 3; rows 6 and 7 form an
    // underline in the cell to its right. The ENTER key beside them ends at 48 + 40 = 88, where
    // the star's cell begins.
    for (s32 i = 0; i != 8; i++) {
        for (s32 x = 0; x != 6; x++) {
            const bool isStar = x == i || x + i == 5 || (i == 2 || i == 3);
            if (i < 6 && isStar) {
                page.set(88 + 1 + x, REST_V + 1 + i, 1);
            }
            if (i >= 6) {
                page.set(96 + 1 + x, REST_V + i, 1);
            }
        }
    }
    discs.addChunk(FILE, page.chunk(PAGE_X, PAGE_Y));

    constexpr Rgb GREEN[] = {{}, {110, 255, 170}, {60, 170, 110}},
                  AMBER[] = {{}, {255, 196, 90}, {190, 120, 40}};
    constexpr Rgb GRANTED[] = {{}, {20, 110, 60}, {170, 255, 200}},
                  REFUSED[] = {{}, {130, 22, 16}, {255, 190, 170}};
    // The order counts, as a palette is found by its place: the lit keys come second, the granted
    // banner fourth and the refused one fifth.
    const Palette palettes[] = {_palette(GREEN),   _palette(_gLitKeyTones), _palette(GREEN),
                                _palette(GRANTED), _palette(REFUSED),       _palette(GREEN),
                                _palette(GREEN),   _palette(AMBER)};
    // The laboratory's placement moves them two rows down, where the keypad looks for them.
    for (u16 clut = ROW_245; const Palette& palette : palettes) {
        discs.addChunk(FILE, clutChunk(clut++, palette));
    }
}
const DiscContent _gKeypad(_addKeypad);

void _addCircuit(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 0, .file = 548100};
    constexpr std::string_view BATTERY[14] = {
        "..............", ".....aaaa.....", ".....abba.....", "...cccccccc...", "...cdddddec...",
        "...cdddddec...", "...cdddddec...", "...cffffffc...", "...cffffffc...", "...cdddddec...",
        "...cdddddec...", "...cdddddec...", "...cccccccc...", ".............."};
    constexpr u8 TONES[] = {0, 1, 2, 3, 4, 5, 6};
    TexelPage page;
    page.draw(0, 0, BATTERY, ".abcdef", TONES);
    // Each colour of the lever gets a number when it first comes.
    Palette lever = {};
    size_t colors = 1;
    _drawLever(true, [&](s32 x, s32 y, s32 width, s32 height, const Rgb& rgb) {
        const u16 color = texelOf(rgb);
        const auto known =
            std::find(lever.begin() + 1, lever.begin() + static_cast<std::ptrdiff_t>(colors), color);
        // The search covers the numbers given so far, 1 to colors - 1. If it finds nothing it ends
        // at `colors`, which is then the new colour's number. Nine fills need at most nine
        // numbers, which fits into the 15 that a palette has besides 0.
        const u8 number = static_cast<u8>(known - lever.begin());
        if (number == colors) {
            lever[colors++] = color;
        }
        for (s32 i = 0; i != width * height; i++) {
            // The lever begins at column 16, clear of the battery, which is 14 wide.
            page.set(16 + x + i % width, y + i / width, number);
        }
    });
    discs.addChunk(FILE, page.chunk(PAGE_X, PAGE_Y));
    constexpr Rgb COLORS[] = {
        {}, {190, 190, 180}, {240, 240, 230}, {30, 26, 20}, {214, 150, 40}, {140, 92, 20}, {40, 44, 50}};
    discs.addChunk(FILE, clutChunk(ROW_247, _palette(COLORS)));
    discs.addChunk(FILE, clutChunk(ROW_247 + 1, lever));
}
const DiscContent _gCircuit(_addCircuit);

} // namespace

namespace {

const PaintedView _gLaboratory(4, 31, 11, keypadScreen), _gMineRefuge(4, 6, 4, circuitScreen);

} // namespace

// --- The pointer: a hand's finger would hide what it points at

void panelPaintPointer(TexelPage& page) {
    constexpr s32 TOP = 232, ROWS = 19;
    constexpr std::string_view ARROW[ROWS] = {
        "--..............", "-+-.............", "-++-............", "-+++-...........", "-++++-..........",
        "-+++++-.........", "-++++++-........", "-+++++++-.......", "-++++++++-......", "-+++++++++-.....",
        "-++++++++++-....", "-++++++-----....", "-+++-++-........", "-++-.-++-.......", "-+-..-++-.......",
        "--....-++-......", "......-++-......", ".......--.......", "................"};
    constexpr u8 COLORS[] = {0, 1, 2};
    // A '-' becomes 1, the dark outline, and a '+' becomes 2, the fill, as both palettes below
    // have them. The 19 rows begin at 234 and so end at 252, within the page.
    page.draw(2, TOP + 2, ARROW, ".-+", COLORS);
}

void panelAddPointerPalettes(DiscBuilder& discs) {
    // Both lie in row 242, as 242 * 64 is 0x3C80: at columns 112 and 128, 7 and 8 times 16. The
    // pointer is drawn once and changes its look by the palette.
    constexpr u16 HIGHLIGHTED = 0x3C87, NORMAL = 0x3C88;
    constexpr Rgb WHITE[] = {{}, {16, 20, 24}, {214, 224, 220}}, GREEN[] = {{}, {4, 40, 24}, {96, 255, 160}};
    discs.addChunk(TITLE_FILE, clutChunk(NORMAL, _palette(WHITE)));
    discs.addChunk(TITLE_FILE, clutChunk(HIGHLIGHTED, _palette(GREEN)));
}
