// What she sees through the grating: a shaft, with a gap in its grate to the right through which a hand fits.
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

using namespace panel_art;

namespace {

constexpr Rgb BRICK = {86, 58, 44}, MORTAR = {46, 38, 34}, IRON = {78, 70, 64};

/// Darker towards the bottom and the middle.
void _drawShaft(Screen& screen) {
    constexpr s32 LONG = 34, HIGH = 14;
    for (s32 y = -120; y != 120; y++) {
        for (s32 x = -160; x != 160; x++) {
            const s32 row = (y + 120) / HIGH, column = x + 160 + row % 2 * LONG / 2;
            const bool isJoint = (y + 120) % HIGH == 0 || column % LONG == 0;
            const s32 depth = 118 - (y + 120) / 5 - (160 - std::abs(x)) / 5;
            screen.set(x, y, (isJoint ? MORTAR : BRICK).scaled(std::max(depth, 8) + grainAt(x, y) / 2));
        }
    }
}

void _drawBar(Screen& screen, s32 x, s32 top, s32 bottom) {
    constexpr s32 SHADES[] = {60, 110, 150, 120, 90, 70, 45};
    for (s32 i = 0; i != static_cast<s32>(std::size(SHADES)); i++) {
        screen.fill(x + i, top, 1, bottom - top, IRON.scaled(SHADES[i]));
    }
}

std::vector<u16> _paint() {
    constexpr s32 GAP_LEFT = 102, GAP_RIGHT = 137, GAP_TOP = -80, GAP_BOTTOM = -20;
    Screen screen;
    _drawShaft(screen);
    for (const s32 x : {-142, -100, 146}) {
        _drawBar(screen, x, -120, 120);
    }
    // The one that has broken off
    _drawBar(screen, 116, -120, GAP_TOP - 6);
    _drawBar(screen, 116, GAP_BOTTOM + 8, 120);
    // Daylight falls through the gap
    for (s32 y = GAP_TOP; y != GAP_BOTTOM; y++) {
        for (s32 x = GAP_LEFT + (y > -50 ? 13 : 0); x != GAP_RIGHT; x++) {
            const s32 edge = std::min({x - GAP_LEFT, GAP_RIGHT - 1 - x, y - GAP_TOP, GAP_BOTTOM - 1 - y});
            screen.set(x, y, Rgb{214, 178, 126}.scaled(42 + std::min(edge, 12) * 4));
        }
    }
    screen.plate(-160, -120, WIDTH, 14, IRON);
    screen.plate(-160, 106, WIDTH, 14, IRON);
    // The hook
    screen.fill(-2, -106, 4, 26, IRON.scaled(140));
    screen.fill(-6, -84, 12, 4, IRON.scaled(110));
    return std::move(screen).pixels();
}
const PaintedView _gView(STAGE_SALTREACH, area::SaltreachBreezeway, 6, _paint);

} // namespace
