// The panel of the factory's lift, with power and without.
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "stages/saltreach/saltreach_areas.h"

using namespace panel_art;

namespace {

// Paints the lift's panel and offers it in two versions, with the lamp lit or dark. _paint lays
// metal, plates, buttons, signs and lamp over one another on a single Screen, so later calls cover
// earlier ones, and then gives the pixels away. The table at the end ties number 5 to the lit
// picture and 12 to the dark one, by day and by night alike.
constexpr Rgb INK = {28, 24, 18}, YELLOW = {196, 154, 44};

/// The lift from the side, and the way it goes.
void _drawArrow(Screen& screen, s32 x, s32 y, bool isUp) {
    constexpr s32 HIGH = 7;
    for (s32 row = 0; row != HIGH; row++) {
        // The tip is one pixel wide and the base 13: going up, half runs from 0 to 6 down the
        // rows, and going down from 6 to 0.
        const s32 half = isUp ? row : HIGH - 1 - row;
        screen.fill(x - half, y + row, 2 * half + 1, 1, INK);
    }
}
void _drawTurn(Screen& screen, s32 x, s32 y) {
    constexpr s32 RADIUS = 5;
    for (s32 row = -RADIUS; row <= RADIUS; row++) {
        for (s32 column = -RADIUS; column <= RADIUS; column++) {
            const s32 square = row * row + column * column;
            // Squares from 12 to 25 make a ring, and the last condition leaves out its upper right
            // quarter, where the arrowhead goes.
            if (square <= RADIUS * RADIUS && square >= 12 && (row > 0 || column < 0)) {
                screen.set(x + column, y + row, INK);
            }
        }
    }
    screen.fill(x + 2, y - 3, 5, 1, INK);
    screen.fill(x + 3, y - 2, 3, 1, INK);
    screen.fill(x + 4, y - 1, 1, 1, INK);
}

void _drawButton(Screen& screen, s32 x, s32 y) {
    constexpr s32 SIZE = 17;
    screen.hole(x - 3, y - 3, SIZE + 6, SIZE + 6, {20, 20, 20});
    screen.plate(x, y, SIZE, SIZE, {206, 200, 184});
}

void _drawLamp(Screen& screen, bool isLit) {
    constexpr s32 X = 63, Y = -64, RADIUS = 14;
    for (s32 row = -RADIUS; row <= RADIUS; row++) {
        for (s32 column = -RADIUS; column <= RADIUS; column++) {
            // The glass darkens from 100 in the middle to 63 where the rim begins, past square
            // 121. In the corners share would fall below zero, but those are skipped before it is
            // used.
            const s32 square = row * row + column * column, share = 100 - square * 60 / (RADIUS * RADIUS);
            if (square > RADIUS * RADIUS) {
                continue;
            }
            const bool isRim = square > (RADIUS - 3) * (RADIUS - 3);
            const Rgb glass = isLit ? Rgb{250, 226, 110} : Rgb{70, 62, 34};
            screen.set(X + column, Y + row, isRim ? Rgb{90, 92, 94} : glass.scaled(share));
        }
    }
}

std::vector<u16> _paint(bool hasPower) {
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {104, 76, 58});
    screen.plate(-146, -112, 292, 224, {92, 102, 92});
    screen.screws(-146, -112, 292, 224);
    screen.plate(-84, -92, 126, 62, {70, 76, 74});
    constexpr s32 BUTTONS[] = {-68, -27, 13}, TOP = -63;
    for (const s32 x : BUTTONS) {
        _drawButton(screen, x, TOP);
    }
    // A button is 17 wide, so + 8 is its middle column, and five rows above and below centre an
    // arrow of seven.
    _drawArrow(screen, BUTTONS[0] + 8, TOP + 5, true);
    _drawArrow(screen, BUTTONS[1] + 8, TOP + 5, false);
    _drawTurn(screen, BUTTONS[2] + 8, TOP + 8);
    screen.write(-68, -82, FONT_ART_SMALL, "LIFT", {206, 200, 184});
    screen.write(13, -82, FONT_ART_SMALL, "TURN", {206, 200, 184});
    _drawLamp(screen, hasPower);
    screen.plate(-38, 0, 73, 49, YELLOW);
    screen.write(-28, 7, FONT_ART_MEDIUM, "1. RAISE", INK);
    screen.write(-28, 20, FONT_ART_MEDIUM, "2. TURN", INK);
    screen.write(-28, 33, FONT_ART_MEDIUM, "3. LOWER", INK);
    // A stripe of warning paint
    for (s32 y = 78; y != 92; y++) {
        for (s32 x = -130; x != 130; x++) {
            // Adding 400 keeps the sum positive, as x + y goes down to -52. Division rounds
            // towards zero, so without it the stripe around zero would be 23 pixels wide instead
            // of 12.
            screen.set(x, y, (x + y + 400) / 12 % 2 ? YELLOW : INK);
        }
    }
    return std::move(screen).pixels();
}

const PaintedView _gViews[] = {
    {STAGE_SALTREACH, area::SaltreachFactory, 5, [] { return _paint(true); }},
    {STAGE_SALTREACH, area::SaltreachFactory, 12, [] { return _paint(false); }},
    {STAGE_SALTREACH_NIGHT, area::SaltreachFactory, 5, [] { return _paint(true); }},
    {STAGE_SALTREACH_NIGHT, area::SaltreachFactory, 12, [] { return _paint(false); }},
};

} // namespace
