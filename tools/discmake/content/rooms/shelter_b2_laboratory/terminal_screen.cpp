// The terminal's screen, which fills the picture. The results come to it strip by strip, from a second
// picture that waits in video memory.
#include "discmake/content/content.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "discmake/content/rooms/shelter_b2_laboratory/laboratory.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>

namespace {

using namespace panel_art;

constexpr Rgb GLASS = {4, 18, 14}, GREEN = {84, 232, 150}, DIM = {36, 112, 74}, RED = {236, 84, 58};

/// What the code copies, in rows of the picture.
constexpr s32 TABLE_TOP = 39, TABLE_ROWS = 90, CHART_TOP = 138, CHART_ROWS = 75;
constexpr s32 _row(s32 ofPicture) {
    return ofPicture - HEIGHT / 2;
}

void _writeTable(Screen& screen) {
    constexpr struct {
        std::string_view kind, bred, alive, place;
    } LINES[] = {{"KIND", "BRED", "ALIVE", "PLACE"},
                 {"STRANGERS", "214", "31", "TOWER, DESERT"},
                 {"STALKERS", "61", "22", "B1 TO B4"},
                 {"GOLEMS", "39", "20", "ON DUTY"},
                 {"CHILDREN", "2", "1", "ISLAND"}};
    for (s32 line = 0; const auto& [kind, bred, alive, place] : LINES) {
        const s32 y = _row(TABLE_TOP + 6 + 17 * line);
        const Rgb& color = line == 0 ? DIM : line == 4 ? RED : GREEN;
        screen.write(-128, y, FONT_ART_MEDIUM, kind, color);
        screen.write(-44, y, FONT_ART_MEDIUM, bred, color);
        screen.write(0, y, FONT_ART_MEDIUM, alive, color);
        screen.write(50, y, FONT_ART_MEDIUM, place, color);
        line++;
    }
}

/// Two curves that are one: hers, and the donor's.
void _drawChart(Screen& screen) {
    const s32 top = _row(CHART_TOP), bottom = top + CHART_ROWS - 8;
    screen.write(-128, top + 4, FONT_ART_MEDIUM, "DONOR 27  -  ALL OF THEM", RED);
    screen.fill(-128, bottom, 256, 1, DIM);
    for (s32 x = 0; x != 252; x++) {
        const double wave = std::sin(x * 0.11) * 13 + std::sin(x * 0.043 + 1) * 9;
        const s32 y = bottom - 26 - static_cast<s32>(std::lround(wave));
        screen.fill(x - 126, y, 1, 2, GREEN);
        screen.fill(x - 126, y + 3, 1, 1, RED);
        if (x % 21 == 0) {
            screen.fill(x - 126, bottom - 3, 1, 3, DIM);
        }
    }
}

std::vector<u16> _paint(bool hasResults) {
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {58, 64, 66});
    screen.hole(-146, -110, 292, 214, GLASS);
    for (s32 y = -110; y < 104; y += 2) {
        screen.fill(-146, y, 292, 1, GLASS.scaled(55)); // the tube's lines
    }
    screen.write(-128, -102, FONT_ART_MEDIUM, "LABORATORY  B2  -  RESULTS", DIM);
    screen.fill(-128, -88, 256, 1, DIM);
    if (hasResults) {
        _writeTable(screen);
        _drawChart(screen);
    }
    return std::move(screen).pixels();
}

const PaintedView _gScreen(STAGE_SHELTER, area::ShelterB2Laboratory, laboratory::VIEW_SCREEN,
                           [] { return _paint(false); });

void _addResults(DiscBuilder& discs) {
    constexpr DiscPlace ROOM_FILE = {.archive = STAGE_SHELTER, .folder = area::ShelterB2Laboratory * 100 + 1};
    constexpr u16 ROWS = 256; // of whole pages
    std::vector<u16> picture = _paint(true);
    picture.resize(size_t{WIDTH} * ROWS);
    discs.addChunk(ROOM_FILE, imageChunk(448, 256, WIDTH, ROWS, picture));
}
const DiscContent _gResults(_addResults);

/// The keypad's signs and the letters of the scenes. The room brings each of them when it is needed.
const SharedPlace _gLettersOrSigns({STAGE_SHELTER, area::ShelterB2Laboratory, {384, 256, 64, 256}});

} // namespace
