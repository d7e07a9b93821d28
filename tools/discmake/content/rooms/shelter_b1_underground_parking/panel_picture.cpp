// The panel that calls a car: a chart of sixteen bays, and below it four keys and "enter". Its code lays the
// lamps over it.
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "gameplay/areas/area.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace panel_art;

constexpr Rgb INK = {22, 24, 26}, GLASS = {8, 16, 20}, LINE = {46, 92, 96}, IVORY = {204, 198, 180};

/// Where the code draws the bays' lamps.
constexpr s32 COLUMNS[] = {-66, -26, 14, 62}, ROWS[] = {-62, -27, 9, 41};

void _drawChart(Screen& screen) {
    constexpr s32 LEFT = -90, TOP = -84, RIGHT = 88, BOTTOM = 62;
    screen.hole(LEFT, TOP, RIGHT - LEFT, BOTTOM - TOP, GLASS);
    for (const s32 y : ROWS) {
        for (const s32 x : COLUMNS) {
            screen.frame(x - 14, y - 11, 28, 22, LINE);
            screen.fill(x - 1, y - 1, 2, 2, LINE);
        }
    }
    // The shaft between the bays, with the cage
    screen.fill(37, TOP + 8, 2, BOTTOM - TOP - 16, LINE);
    screen.fill(33, 46, 10, 8, LINE);
    for (const s32 y : ROWS) {
        screen.fill(28, y, 20, 1, LINE);
    }
}

void _drawKey(Screen& screen, s32 x, s32 width, const Rgb& color) {
    constexpr s32 TOP = 77, SIZE = 17;
    screen.hole(x - 2, TOP - 2, width + 5, SIZE + 4, {16, 16, 18});
    screen.plate(x, TOP, width + 1, SIZE, IVORY);
    screen.fill(x + 3, TOP + SIZE - 5, width - 5, 2, color);
}

std::vector<u16> _paint() {
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {74, 80, 84});
    screen.plate(-146, -112, 292, 224, {96, 102, 100});
    screen.screws(-146, -112, 292, 224);
    screen.write(-90, -102, FONT_ART_MEDIUM, "CAR LIFT  -  BAYS 1 TO 16", INK);
    _drawChart(screen);
    constexpr struct {
        s32 x;
        Rgb color;
    } KEYS[] = {{-78, {196, 30, 24}}, {-48, {30, 160, 50}}, {-21, {36, 60, 190}}, {3, {206, 180, 30}}};
    for (const auto& [x, color] : KEYS) {
        _drawKey(screen, x, 16, color);
    }
    _drawKey(screen, 34, 40, INK);
    screen.write(34 + (41 - widthOf(FONT_ART_SMALL, "ENTER")) / 2, 82, FONT_ART_SMALL, "ENTER", INK);
    for (s32 y = 100; y != 108; y++) { // a stripe of warning paint
        for (s32 x = -130; x != 130; x++) {
            screen.set(x, y, (x + y + 400) / 12 % 2 ? Rgb{196, 154, 44} : INK);
        }
    }
    return std::move(screen).pixels();
}

const PaintedView _gPanel(STAGE_SHELTER, area::ShelterB1UndergroundParking, 21, _paint);

} // namespace
