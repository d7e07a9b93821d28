/*
 * Draws the light that falls into the warehouse: a prism through the window and beams through
 * holes in the roof. Day and night differ only in the prism's kind and the beams' colour, which
 * the two public functions pass to a common routine. That one picks by the current view what to
 * draw.
 */
#include "rooms/saltreach_warehouse/warehouse.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/glows.h"
#include "vantic/libgte.h"

namespace {

/// Its corners, then those of what shines through it onto the floor.
constexpr SVECTOR _gWindow[] = {
    {5140, -2100, -3920, 0}, {3860, -2100, -3920, 0}, {3860, -660, -3920, 0}, {5140, -660, -3920, 0},
    {4340, 0, -1930, 0},     {3060, 0, -1930, 0},     {3500, 0, -3030, 0},    {4780, 0, -3030, 0},
};
constexpr ViewSet _gWindowViews = viewSet(2, 3, 6, 9);

struct Ring {
    SVECTOR middle;
    s16 radius;
};
/// From a hole in the roof to whatever it lights.
struct Beam {
    ViewSet views;
    Ring from, to;
};
// View 2 shows all four beams, view 6 the last three, and view 5 none.
constexpr Beam _gBeams[] = {
    {viewSet(2), {{1190, -2950, -1540, 0}, 100}, {{310, -510, -180, 0}, 150}},
    {_gWindowViews, {{2130, -2950, -3235, 0}, 125}, {{1200, -400, -1770, 0}, 175}},
    {viewSet(2, 3, 4, 6, 7, 8, 9), {{4340, -2950, -2940, 0}, 135}, {{3270, 0, -1290, 0}, 185}},
    {viewSet(2, 3, 4, 6, 7, 8, 9), {{3990, -2950, -1990, 0}, 100}, {{3030, -290, -510, 0}, 150}},
};

/// False when it has no place on the screen.
bool _pointOf(const GfxCoord* room, const Ring& ring, s32 angle, EffectPoint& out) {
    SVECTOR at = ring.middle;
    // Sine and cosine are scaled so that 4096 is 1, hence the shift by 12. The ring lies flat:
    // only x and z move.
    at.vx += static_cast<s16>(ring.radius * rsin(angle) >> 12);
    at.vz += static_cast<s16>(ring.radius * rcos(angle) >> 12);
    effectProject(room->workm, &at, &out);
    return --out.depth != 0;
}

/// It turns slowly, and fades on its way down.
void _drawBeam(const GfxCoord* room, const Beam& beam, const u8* rgb) {
    constexpr s32 STEP = FULL_TURN / 8;
    // The rings start one unit of angle further in each frame, and the mask brings that back to 0
    // after a full turn.
    const s32 begins = gDisplayState.animFrame & (FULL_TURN - 1);
    for (s32 angle = begins; angle < begins + FULL_TURN; angle += STEP) {
        EffectPoint a, b, c, d;
        // A side of the beam needs all four corners; if one has no place, that side alone is left
        // out.
        if (_pointOf(room, beam.from, angle, a) && _pointOf(room, beam.from, angle + STEP, b) &&
            _pointOf(room, beam.to, angle, c) && _pointOf(room, beam.to, angle + STEP, d)) {
            effectAddGlowQuad({a, rgb}, {b, rgb}, {c}, {d}, d.depth);
        }
    }
}

void _draw(Task* effects, GlowPrism light, const u8* beamRgb) {
    const u8 view = gGameSession->location.view;
    GfxCoord* const room = effectCoordOf(effects);
    // The points are projected with the room's matrix, so it has to be composed before anything is
    // drawn.
    actorRenderComposeCoord(room);
    if (hasView(_gWindowViews, view)) {
        glowDrawPrism(room, _gWindow, light);
    }
    for (const Beam& beam : _gBeams) {
        if (hasView(beam.views, view)) {
            _drawBeam(room, beam, beamRgb);
        }
    }
}

// A quarter turn a frame, so it runs 0, 4096, 0, -4096 and repeats every four frames.
s32 _swing() {
    return rsin(gDisplayState.animFrame << 10);
}

} // namespace

void warehouse::drawDaylight(Task* effects) {
    // The levels go 20, 22, 20, 18, a quick flicker.
    const u8 level = static_cast<u8>(20 + (_swing() >> 11));
    const u8 rgb[] = {level, level, level};
    _draw(effects, PRISM_DAYLIGHT, rgb);
}

void warehouse::drawMoonlight(Task* effects) {
    // Weaker than by day: 16, 17, 16, 15. Red gets three quarters of it, 12 of 16, which turns the
    // light bluish.
    const u8 level = static_cast<u8>(16 + (_swing() >> 12));
    const u8 rgb[] = {static_cast<u8>(level * 3 / 4), level, level};
    _draw(effects, PRISM_MOONLIGHT, rgb);
}
