// The observatory's lamps, and beams of light that fall from its dome once it is open.
#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "rooms/kit/lights/room_effects.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgte.h"

namespace {

// --- Lamps: under the ceiling, at the foot of the wall and along the windows

constexpr SVECTOR _gLampPoints[] = {
    {12000, -3000, 12000, 0}, {1000, -3000, 12000, 0}, {8000, -3000, 12000, 0}, {8000, -3000, 10000, 0},
    {8000, -3000, 8000, 0},   {8000, -3000, 6000, 0},  {8000, -3000, 4000, 0},  {5640, -210, 3030, 0},
    {5640, -210, 2580, 0},    {5640, -210, 30, 0},     {5640, -210, 12890, 0},  {5640, -210, 13340, 0},
    {5640, -210, 15890, 0},   {4110, -70, 360, 0},     {2380, -70, 1400, 0},    {980, -70, 3160, 0},
    {60, -70, 5640, 0},       {-240, -70, 8000, 0},    {70, -70, 10540, 0},     {970, -70, 12830, 0},
    {2380, -70, 14590, 0},    {4120, -70, 15630, 0},
};
// The values are indexes into _gLampPoints, so both lists must keep the same order. Index 1 has no
// name here, which is why PASSAGE_1 is set to 2; from there the names run on without a gap, up to
// WINDOW_9 at 21, the last of the 22 points.
enum LampPoint : u8 {
    LOBBY,
    PASSAGE_1 = 2, // from the north to the south
    PASSAGE_2,
    PASSAGE_3,
    PASSAGE_4,
    PASSAGE_5,
    WALL_SOUTH_1,
    WALL_SOUTH_2,
    WALL_SOUTH_3,
    WALL_NORTH_1,
    WALL_NORTH_2,
    WALL_NORTH_3,
    WINDOW_1, // from the south to the north
    WINDOW_2,
    WINDOW_3,
    WINDOW_4,
    WINDOW_5,
    WINDOW_6,
    WINDOW_7,
    WINDOW_8,
    WINDOW_9,
};
enum LampLight : u16 { FULL = 0x444, WEAKER = 0x333, WEAK = 0x222 };

// The size follows from the place in the enum: points before WALL_SOUTH_1 get 640, the rest 512.
// PASSAGE_5 is 6 and therefore large, WALL_SOUTH_1 is 7 and small. A lamp inserted on the wrong
// side of that border changes its size.
constexpr GlowRow _lamp(LampPoint point, ViewSet views, LampLight light = FULL) {
    return {.views = views,
            .shape = GLOW_DISC,
            .point = point,
            .scale = static_cast<s16>(point < WALL_SOUTH_1 ? 640 : 512),
            .color = light};
}
// A lamp that is not equally bright in every view has two rows with different view sets: WINDOW_3
// is FULL in views 7 and 19 but WEAK in 10. The sets of one lamp must not overlap, or it would be
// drawn twice in the shared view.
constexpr GlowRow _gLamps[] = {
    _lamp(LOBBY, viewSet(2, 12, 14)),
    _lamp(PASSAGE_1, viewSet(3, 12, 14)),
    _lamp(PASSAGE_2, viewSet(3, 4, 16)),
    _lamp(PASSAGE_3, viewSet(4, 16)),
    _lamp(PASSAGE_4, viewSet(5, 17)),
    _lamp(PASSAGE_4, viewSet(4, 16), WEAKER),
    _lamp(PASSAGE_5, viewSet(5, 17)),
    _lamp(PASSAGE_5, viewSet(4, 16), WEAK),
    _lamp(WALL_SOUTH_1, viewSet(6, 7, 18, 19)),
    _lamp(WALL_SOUTH_2, viewSet(10)),
    _lamp(WALL_SOUTH_3, viewSet(10)),
    _lamp(WALL_SOUTH_3, viewSet(7, 19), WEAK),
    _lamp(WALL_NORTH_1, viewSet(9), WEAKER),
    _lamp(WALL_NORTH_2, viewSet(11)),
    _lamp(WALL_NORTH_3, viewSet(11)),
    _lamp(WALL_NORTH_3, viewSet(9), WEAK),
    _lamp(WINDOW_1, viewSet(10)),
    _lamp(WINDOW_1, viewSet(7, 19), WEAK),
    _lamp(WINDOW_2, viewSet(7, 10, 19), WEAKER),
    _lamp(WINDOW_3, viewSet(7, 19)),
    _lamp(WINDOW_3, viewSet(10), WEAK),
    _lamp(WINDOW_4, viewSet(7, 8, 19, 20, 21)),
    _lamp(WINDOW_5, viewSet(8, 20, 21)),
    _lamp(WINDOW_6, viewSet(8, 9, 20)),
    _lamp(WINDOW_7, viewSet(9)),
    _lamp(WINDOW_7, viewSet(11), WEAK),
    _lamp(WINDOW_8, viewSet(9, 11), WEAKER),
    _lamp(WINDOW_9, viewSet(11)),
    _lamp(WINDOW_9, viewSet(9), WEAK),
};

// --- Beams: cones, half as wide at their upper ends

struct Beam {
    ViewSet views;
    s16 x, z;
    // Heights as y values, which become smaller upwards: -5120 lies above -1024.
    s16 top, bottom;
    s16 radius; // of the lower end
    s16 segments;
};
// Gives the dome's beams their common shape, from -5120 down to -1024 with a radius of 1024 below.
// View 20 shows the same beams as view 8, so it is added here instead of in each row. The last two
// beams of the table differ in height and width and are written out in full.
constexpr Beam _fromDome(u8 view, s16 x, s16 z, s16 segments = 8) {
    return {view == 8 ? viewSet(8, 20) : viewSet(view), x, z, -5120, -1024, 1024, segments};
}
constexpr Beam _gBeams[] = {
    _fromDome(7, 512, 8192),
    _fromDome(7, 1536, 8448, 12),
    _fromDome(7, 2560, 8192),
    _fromDome(8, 3840, 9216),
    _fromDome(8, 4096, 8448),
    _fromDome(8, 3840, 7424),
    _fromDome(9, 768, 7936),
    _fromDome(9, 1536, 7680, 12),
    _fromDome(9, 2816, 7936),
    {viewSet(10), 4096, 1536, -3584, 0, 1536, 16},
    {viewSet(11), 4096, 13824, -3584, 0, 1536, 16},
};
s16 _gLightBeamIntensity;

// Finds one point on a circle round the beam's axis and projects it. Sine and cosine are scaled by
// 4096, which the shift by 12 takes out again: at angle 1024, a quarter turn, radius 1024 gives
// 1024 * 4096 >> 12 = 1024 in x and 0 in z. The result is false when the point can't be projected,
// and out must not be used then.
bool _project(const Beam& beam, s32 height, s32 radius, s32 angle, EffectPoint& out) {
    const SVECTOR point =
        shortVector(beam.x + (radius * rsin(angle) >> 12), height, beam.z + (radius * rcos(angle) >> 12));
    return effectProject(gGfxViewCoord.workm, &point, &out);
}

// Builds the cone's side from quads, one per segment. The upper edge of each quad runs from full
// to half light and the next starts at full again, which makes streaks; without them the turning
// of the cone couldn't be seen.
void _drawBeam(const Beam& beam, s32 intensity) {
    // A full turn has 4096 units, so 8 segments are 512 units apart and 16 are 256 apart.
    const s32 step = 4096 / beam.segments;
    const u8 light = static_cast<u8>(intensity), half = static_cast<u8>(intensity / 2);
    const u8 bright[] = {light, light, light}, dim[] = {half, half, half};
    // The start angle moves on by one unit with each animation frame, so the cone turns once in
    // 4096 frames. The mask keeps the angle within one turn.
    s32 angle = static_cast<s32>(gDisplayState.animFrame & 4095);
    for (s32 segment = 0; segment != beam.segments; segment++, angle += step) {
        EffectPoint high, nextHigh, low, nextLow;
        // All four corners are needed. If one can't be projected, only this quad is left out and
        // the loop goes on with the next.
        if (_project(beam, beam.top, beam.radius / 2, angle, high) &&
            _project(beam, beam.top, beam.radius / 2, angle + step, nextHigh) &&
            _project(beam, beam.bottom, beam.radius, angle, low) &&
            _project(beam, beam.bottom, beam.radius, angle + step, nextLow)) {
            // Sorted by the mean depth of its corners, plus one.
            effectAddGlowQuad({high, bright}, {nextHigh, dim}, {low}, {nextLow},
                              (high.depth + nextHigh.depth + low.depth + nextLow.depth) / 4 + 1);
        }
    }
}

void _drawBeams(Task*) {
    // The low two bits of the frame choose the angles 0, 1024, 2048 and 3072, whose sines shifted
    // by 10 give 0, 4, 0 and -4. A set intensity of 160 therefore runs through 160, 164, 160 and
    // 156.
    const s32 flicker = rsin(static_cast<s32>(gDisplayState.animFrame & 3) * 1024) >> 10;
    const s32 intensity = _gLightBeamIntensity + flicker;
    for (const Beam& beam : _gBeams) {
        // A negative sum must not reach _drawBeam, which narrows it to eight bits: -4 would become
        // 252, almost the brightest light.
        if (intensity >= 0 && isViewIn(beam.views)) {
            _drawBeam(beam, intensity);
        }
    }
}

constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gLampPoints, .update = _drawBeams};

} // namespace

// The value stays until the next call and is read by _drawBeams in each update. The flicker adds
// up to 4 and the sum has to fit into eight bits, so 251 is the highest usable value.
void verdanceObservatorySetLightBeamIntensity(s32 intensity) {
    _gLightBeamIntensity = static_cast<s16>(intensity);
}

ROOM_EFFECTS(verdanceObservatoryGlowTask, _gEffects);
