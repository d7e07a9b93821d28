// What the incinerator shows by itself: embers behind grates, red lamps under the ceiling, and those at the
// pit, which tell of its lift.
#include "gameplay/effects/effect_shapes.h"
#include "main/frame/display.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/water/water.h"
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "vantic/libgte.h"

using namespace garbage_incinerator;

namespace {

// --- Where they are

enum Point : u8 {
    // Numbers into the list below. The order here and there must agree, and the table of lamps
    // uses the bare numbers.
    LAMP_NORTH,
    LAMP_SOUTH,
    LAMP_SWITCH,
    LAMP_EXIT,
    FAR_DOOR = 6, // three
    NICHE = 9,    // two
    // Sixteen of them, 11 to 26.
    EMBERS = 11,
    // Up to the end, 27 to 78: two rows of eight, four at the corner, two rows of sixteen.
    CEILING = 27,
    POINTS = 79,
};

// The first eleven points are written out, and the constructor counts on from there. Since the
// list is built while compiling, one point too many would not compile, but one too few would leave
// a point at the origin.
struct LightPoints {
    SVECTOR list[POINTS];

    constexpr LightPoints()
        : list{{16710, -2200, -13430, 0}, {16710, -2200, -22500, 0}, {16720, -2180, -14300, 0},
               {16630, -2200, -21580, 0}, {-1590, -1060, -140, 0},   {0, -2050, -900, 0},
               {14000, -2150, -26000, 0}, {13500, -1980, -26200, 0}, {14500, -1980, -26200, 0},
               {17100, -2030, -13900, 0}, {17100, -2030, -14400, 0}} {
        constexpr s16 GRATE = -1995, CEILING_Y = -5050;
        constexpr s16 EMBERS_EAST[] = {-2500, -5500, -8500, -11500, -24500},
                      EMBERS_WEST[] = {-8500, -11500, -24500};
        constexpr s16 ALONG_X[] = {1000, 3000, 4000, 6000, 7000, 9000, 10000, 11750};
        constexpr s16 ALONG_Z[] = {-4750,  -6250,  -7500,  -9500,  -10500, -12500, -13450, -14470,
                                   -15500, -17500, -18500, -20500, -21530, -22550, -23500, -25500};
        s32 number = EMBERS;
        // Points get their numbers in the order of these calls, so moving a loop would shift the
        // numbers that the table of lamps relies on.
        const auto add = [this, &number](s32 x, s32 y, s32 z) { list[number++] = shortVector(x, y, z); };
        // 11 to 15 along the north wall, at x 2000, 5000, 8000, 11000 and 14000.
        for (s32 x = 2000; x <= 14000; x += 3000) {
            add(x, GRATE, 300);
        }
        // 16 to 18.
        for (s32 x = 2000; x <= 8000; x += 3000) {
            add(x, GRATE, -5300);
        }
        // 19 to 23, from north to south.
        for (const s16 z : EMBERS_EAST) {
            add(16800, GRATE, z);
        }
        // 24 to 26.
        for (const s16 z : EMBERS_WEST) {
            add(11200, GRATE, z);
        }
        // ACROSS_X has the z of the rows that run along x, and ACROSS_Z has the x of those that
        // run along z.
        constexpr s16 ACROSS_X[] = {-850, -4140}, CORNER_Z[] = {-1760, -3250}, CORNER_X[] = {13250, 14750},
                      ACROSS_Z[] = {12350, 15640};
        // 27 to 34 at z -850, then 35 to 42 at z -4140.
        for (const s16 z : ACROSS_X) {
            for (const s16 x : ALONG_X) {
                add(x, CEILING_Y, z);
            }
        }
        // 43 and 44 at z -1760, 45 and 46 at z -3250.
        for (const s16 z : CORNER_Z) {
            for (const s16 x : CORNER_X) {
                add(x, CEILING_Y, z);
            }
        }
        // 47 to 62 at x 12350, then 63 to 78 at x 15640, both southwards.
        for (const s16 x : ACROSS_Z) {
            for (const s16 z : ALONG_Z) {
                add(x, CEILING_Y, z);
            }
        }
    }
};
constexpr LightPoints _gLightPoints;
constexpr const SVECTOR* POINT_LIST = _gLightPoints.list;

// --- Which are seen from where, and how bright. Pictures of the fire have the numbers from 22 on.

enum LampKind : u8 { GRATE, DOOR_LAMP, FAINT_LAMP, CEILING_LAMP };
// One row lights the points from `first` to `last`, both included, in the same color. The scale
// counts for the lamps below the ceiling only, as _draw() sets its own for those at it.
struct Lamps {
    ViewSet views;
    LampKind kind;
    u8 first, last;
    u16 color; // 0xRGB
    s16 scale = 512;
};
// Views 2 to 10 have their burning picture 20 higher, so 2 goes with 22 and 10 with 30. From 11 on
// that distance no longer holds: 15 goes with 31 and 16 with 32.
constexpr ViewSet WEST = viewSet(2, 22), WEST_MIDDLE = viewSet(3, 23), EAST = viewSet(4, 24),
                  CORNER = viewSet(5, 25), NORTH = viewSet(6, 26, 35), BEFORE_PIT = viewSet(7, 27, 36),
                  PIT = viewSet(8, 28, 34, 37), FAR_END = viewSet(9, 29), AT_SWITCH = viewSet(10, 14, 30, 38),
                  AT_EXIT = viewSet(15, 31, 39), NORTH_AGAIN = viewSet(16, 32), GATE = viewSet(17),
                  PIT_ALONE = viewSet(18, 33);

// A view takes the rows that have it in their set, so a point named in two of them would be drawn
// twice, and a point in none stays dark. Brightness is set by hand for each view: from WEST_MIDDLE
// the grates 11, 12 and 13 get 0x200, 0x300 and 0x400.
constexpr Lamps _gLamps[] = {
    {WEST, GRATE, 11, 12, 0x400},
    {WEST, GRATE, 16, 16, 0x400},
    {WEST, CEILING_LAMP, 27, 28, 0x400},
    {WEST, CEILING_LAMP, 35, 36, 0x400},

    {WEST_MIDDLE, GRATE, 11, 11, 0x200},
    {WEST_MIDDLE, GRATE, 12, 12, 0x300},
    {WEST_MIDDLE, GRATE, 13, 13, 0x400},
    {WEST_MIDDLE, GRATE, 16, 16, 0x200},
    {WEST_MIDDLE, GRATE, 17, 17, 0x300},
    {WEST_MIDDLE, GRATE, 18, 18, 0x400},
    {WEST_MIDDLE, CEILING_LAMP, 27, 27, 0x200},
    {WEST_MIDDLE, CEILING_LAMP, 28, 29, 0x300},
    {WEST_MIDDLE, CEILING_LAMP, 30, 31, 0x400},
    {WEST_MIDDLE, CEILING_LAMP, 35, 35, 0x200},
    {WEST_MIDDLE, CEILING_LAMP, 36, 37, 0x300},
    {WEST_MIDDLE, CEILING_LAMP, 38, 39, 0x400},

    {EAST, GRATE, 13, 15, 0x200},
    {EAST, GRATE, 19, 19, 0x300},
    {EAST, GRATE, 20, 20, 0x400},
    {EAST, CEILING_LAMP, 31, 34, 0x200},
    {EAST, CEILING_LAMP, 41, 42, 0x400},
    {EAST, CEILING_LAMP, 43, 44, 0x300},
    {EAST, CEILING_LAMP, 45, 46, 0x400},

    {CORNER, GRATE, 14, 15, 0x100},
    {CORNER, GRATE, 19, 19, 0x200},
    {CORNER, GRATE, 20, 20, 0x300},
    {CORNER, GRATE, 21, 21, 0x400},
    {CORNER, GRATE, 24, 24, 0x400},
    {CORNER, CEILING_LAMP, 33, 34, 0x100},
    {CORNER, CEILING_LAMP, 42, 43, 0x100},
    {CORNER, CEILING_LAMP, 44, 46, 0x200},
    {CORNER, CEILING_LAMP, 47, 47, 0x300},
    {CORNER, CEILING_LAMP, 48, 48, 0x400},
    {CORNER, CEILING_LAMP, 63, 63, 0x200},
    {CORNER, CEILING_LAMP, 64, 64, 0x300},
    {CORNER, CEILING_LAMP, 65, 65, 0x400},

    {NORTH, DOOR_LAMP, 9, 10, 0x444},
    {NORTH, GRATE, 19, 19, 0x100},
    {NORTH, GRATE, 20, 20, 0x200},
    {NORTH, GRATE, 21, 21, 0x300},
    {NORTH, GRATE, 22, 22, 0x400},
    {NORTH, GRATE, 24, 24, 0x300},
    {NORTH, GRATE, 25, 25, 0x400},
    {NORTH, CEILING_LAMP, 42, 42, 0x100},
    {NORTH, CEILING_LAMP, 45, 47, 0x100},
    {NORTH, CEILING_LAMP, 48, 49, 0x200},
    {NORTH, CEILING_LAMP, 50, 51, 0x300},
    {NORTH, CEILING_LAMP, 63, 63, 0x100},
    {NORTH, CEILING_LAMP, 64, 65, 0x200},
    {NORTH, CEILING_LAMP, 66, 67, 0x300},
    {NORTH, CEILING_LAMP, 68, 68, 0x400},

    {BEFORE_PIT, DOOR_LAMP, 9, 10, 0x444},
    {BEFORE_PIT, GRATE, 20, 20, 0x100},
    {BEFORE_PIT, GRATE, 21, 21, 0x200},
    {BEFORE_PIT, GRATE, 22, 22, 0x300},
    {BEFORE_PIT, GRATE, 24, 24, 0x200},
    {BEFORE_PIT, GRATE, 25, 25, 0x300},
    {BEFORE_PIT, CEILING_LAMP, 47, 48, 0x100},
    {BEFORE_PIT, CEILING_LAMP, 49, 50, 0x200},
    {BEFORE_PIT, CEILING_LAMP, 51, 52, 0x300},
    {BEFORE_PIT, CEILING_LAMP, 53, 55, 0x400},
    {BEFORE_PIT, CEILING_LAMP, 64, 65, 0x100},
    {BEFORE_PIT, CEILING_LAMP, 66, 67, 0x200},
    {BEFORE_PIT, CEILING_LAMP, 68, 69, 0x300},
    {BEFORE_PIT, CEILING_LAMP, 70, 71, 0x400},

    {PIT, GRATE, 20, 22, 0x400},
    {PIT, GRATE, 24, 25, 0x400},
    {PIT, CEILING_LAMP, 49, 49, 0x100},
    {PIT, CEILING_LAMP, 51, 52, 0x200},
    {PIT, CEILING_LAMP, 53, 54, 0x300},
    {PIT, CEILING_LAMP, 55, 57, 0x400},
    {PIT, CEILING_LAMP, 67, 68, 0x100},
    {PIT, CEILING_LAMP, 69, 70, 0x200},
    {PIT, CEILING_LAMP, 71, 72, 0x300},
    {PIT, CEILING_LAMP, 73, 74, 0x400},

    {FAR_END, DOOR_LAMP, 6, 6, 0x040, 640},
    {FAR_END, DOOR_LAMP, 7, 8, 0x444},
    {FAR_END, GRATE, 23, 23, 0x400},
    {FAR_END, GRATE, 26, 26, 0x400},

    {viewSet(11), FAINT_LAMP, 4, 4, 0x044, 640},

    {viewSet(12), GRATE, 13, 13, 0x400},
    {viewSet(12), GRATE, 14, 14, 0x300},
    {viewSet(12), GRATE, 15, 15, 0x200},
    {viewSet(12), GRATE, 18, 18, 0x400},
    {viewSet(12), GRATE, 19, 20, 0x100},
    {viewSet(12), CEILING_LAMP, 33, 33, 0x400},
    {viewSet(12), CEILING_LAMP, 34, 34, 0x300},
    {viewSet(12), CEILING_LAMP, 41, 41, 0x400},
    {viewSet(12), CEILING_LAMP, 42, 43, 0x300},
    {viewSet(12), CEILING_LAMP, 44, 44, 0x200},
    {viewSet(12), CEILING_LAMP, 45, 45, 0x300},
    {viewSet(12), CEILING_LAMP, 46, 46, 0x200},
    {viewSet(12), CEILING_LAMP, 47, 47, 0x300},
    {viewSet(12), CEILING_LAMP, 63, 64, 0x100},

    {AT_SWITCH, DOOR_LAMP, 9, 10, 0x444},
    {AT_SWITCH, GRATE, 22, 22, 0x400},

    {NORTH_AGAIN, DOOR_LAMP, 9, 10, 0x333},
    {NORTH_AGAIN, GRATE, 20, 20, 0x400, 256},
    {NORTH_AGAIN, GRATE, 21, 21, 0x400},
    {NORTH_AGAIN, GRATE, 22, 22, 0x400, 768},
    {NORTH_AGAIN, GRATE, 24, 24, 0x400},
    {NORTH_AGAIN, GRATE, 25, 25, 0x400, 768},

    {GATE, GRATE, 11, 11, 0x300},
    {GATE, GRATE, 12, 12, 0x400},
    {GATE, GRATE, 16, 16, 0x300},
    {GATE, CEILING_LAMP, 27, 27, 0x400},
    {GATE, CEILING_LAMP, 28, 28, 0x300},
    {GATE, CEILING_LAMP, 35, 35, 0x400},
    {GATE, CEILING_LAMP, 36, 36, 0x300},

    {viewSet(19), DOOR_LAMP, 26, 26, 0x400},
    {viewSet(19), CEILING_LAMP, 61, 62, 0x400},

    {viewSet(21), DOOR_LAMP, 6, 6, 0x400, 640},
    {viewSet(21), DOOR_LAMP, 7, 8, 0x444},
    {viewSet(21), GRATE, 26, 26, 0x400},
    {viewSet(21), CEILING_LAMP, 62, 62, 0x400},
    {viewSet(21), CEILING_LAMP, 78, 78, 0x400},
};

void _draw(const Lamps& lamps) {
    constexpr s16 CEILING_SCALE = 768, CEILING_PULSE = 64;
    // There is no entry for the lamps at the ceiling, which is the last kind. They pulse instead
    // and must not get to this table.
    constexpr u8 FLICKERS[] = {32, 8, 1}; // by LampKind
    GlowRow glow = {.shape = GLOW_DISC, .scale = lamps.scale, .color = lamps.color};
    if (lamps.kind == CEILING_LAMP) {
        glow.scale = CEILING_SCALE;
        glow.pulse = CEILING_PULSE;
    } else {
        glow.flicker = FLICKERS[lamps.kind];
    }
    // One glow is set up for the row and moved from point to point: 20 to 22 gives three discs
    // that differ only in place.
    for (glow.point = lamps.first; glow.point <= lamps.last; glow.point++) {
        glowDraw(glow, POINT_LIST);
    }
}

// --- Those with rays

void _drawRays(Point point, s32 scale, const u8 (&rgb)[3], s32 turn = 0) {
    EffectPoint at;
    // The projection reads the view's matrix, so that is composed first. A point that can't be
    // projected gets no rays.
    actorRenderComposeCoord(&gGfxViewCoord);
    if (effectProject(gGfxViewCoord.workm, &POINT_LIST[point], &at)) {
        glowAddRays(at, scale, rgb, turn);
    }
}

/// Orange while the lift waits, blue once it is there, and both in turn until then.
void _drawLiftLamp(Point point) {
    const u8 phase = gGameSession->incineratorDescentPhase;
    // Bit 1 of the frame counter changes every two frames, so a rising lift shows two frames of
    // orange and two of blue. A lift that has sunk is blue like one that is up.
    const bool isOrange = phase == LIFT_WAITS || (phase == LIFT_RISES && !(gDisplayState.animFrame & 2));
    // Odd frames add 8 to all three channels: the strong one goes between 192 and 200, green
    // between 64 and 72, the weak one between 0 and 8.
    const s32 flicker = gDisplayState.animFrame & 1 ? 8 : 0;
    const u8 green = static_cast<u8>(64 + flicker), strong = static_cast<u8>(192 + flicker),
             weak = static_cast<u8>(flicker);
    _drawRays(point, 512, {isOrange ? strong : weak, green, isOrange ? weak : strong});
}

/// Swells and fades. `color` is 0xRGB.
void _drawSignal(Point point, s32 scale, s32 color, s32 pulse, s32 turn) {
    // The sine reaches 4096, and divided by 68 that is 60, so the level stays between 120 and 240.
    // A full turn is 4096 too: with a pulse of 192 it swells about once in 21 frames.
    const s32 level = 180 + rsin(pulse * static_cast<s32>(gDisplayState.animFrame)) / 68;
    // A digit of 15 gives the level itself, so the result fits a byte. At level 180 the color
    // 0x3F6 becomes 36, 180, 72.
    const auto channel = [=](s32 shift) { return static_cast<u8>((color >> shift & 15) * level / 15); };
    _drawRays(point, scale, {channel(8), channel(4), channel(0)}, turn);
}

void _drawLamps(Task*) {
    // The sets overlap: the views of the pit show both lift lamps, and the one at the exit as well
    // while its doors shut.
    constexpr ViewSet SHOWS_NORTH_LAMP = NORTH | BEFORE_PIT | PIT | AT_SWITCH | NORTH_AGAIN | PIT_ALONE,
                      SHOWS_SOUTH_LAMP = PIT | FAR_END | AT_EXIT, SHOWS_EXIT = PIT | AT_EXIT;
    constexpr u8 VIEW_OF_SWITCH = 10;
    const u8 view = viewGetMappedIndex();
    for (const Lamps& lamps : _gLamps) {
        if (hasView(lamps.views, view)) {
            _draw(lamps);
        }
    }
    // This view is also among those that show the northern lamp, so both are drawn there.
    if (view == VIEW_OF_SWITCH) {
        _drawSignal(LAMP_SWITCH, 384, 0x3F6, 192, 0);
    }
    if (hasView(SHOWS_NORTH_LAMP, view)) {
        _drawLiftLamp(LAMP_NORTH);
    }
    if (hasView(SHOWS_SOUTH_LAMP, view)) {
        _drawLiftLamp(LAMP_SOUTH);
    }
    // The rays turn by 128 a frame. After 32 frames that makes 4096, a whole turn, so starting
    // again at 0 shows no jump.
    if (hasView(SHOWS_EXIT, view) && gGameSession->incineratorExitPhase == EXIT_SHUTS) {
        _drawSignal(LAMP_EXIT, 512, 0xF63, 192, static_cast<s32>(gDisplayState.animFrame & 31) * 128);
    }
}

constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS, .update = _drawLamps};

} // namespace

// The room's task for its lights, with _drawLamps as its update.
ROOM_EFFECTS(shelterB3GarbageIncineratorDrawLightsTask, _gEffects);

// Keeps nothing of its own: the shared drift does the work on the task it is given.
void shelterB3GarbageIncineratorEffectSpriteDriftTaskAimed(Task* task) {
    spriteDriftRunAimed(task);
}

// Here too the shared code does the work; the room only chooses the pictures.
void shelterB3GarbageIncineratorEffectSpriteDebrisTask(Task* task) {
    waterDriftRun(task, WATER_PICTURES_ASIDE);
}
