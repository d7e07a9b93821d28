// Lamps high up in the dumping hole, and what the glutton's slime leaves in the air.
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/water/water.h"
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"

namespace {

// --- Lamps: tubes in both walls, from one point to the next; those under the roof; the way out; the holes
// out of which creatures leap

constexpr u8 UNDER_ROOF = 24, WAY_OUT = 28, SIGNALS = 30, HOLES = 32;
// Lamps name these points by index, so their order matters. Points 0 to 23 are the ends of twelve
// tubes, two by two, the first six tubes at z 150 and the others at -12150. Then come four under
// the roof, two at the way out, two signals, and twelve holes from 32 on, six to a wall and 3000
// apart.
constexpr SVECTOR _gGlowPoints[] = {
    {1170, -7750, 150, 0},     {1830, -7750, 150, 0},     {4170, -7750, 150, 0},
    {4830, -7750, 150, 0},     {7170, -7750, 150, 0},     {7830, -7750, 150, 0},
    {10170, -7750, 150, 0},    {10830, -7750, 150, 0},    {13170, -7750, 150, 0},
    {13830, -7750, 150, 0},    {16170, -7750, 150, 0},    {16830, -7750, 150, 0},
    {1170, -7750, -12150, 0},  {1830, -7750, -12150, 0},  {4170, -7750, -12150, 0},
    {4830, -7750, -12150, 0},  {7170, -7750, -12150, 0},  {7830, -7750, -12150, 0},
    {10170, -7750, -12150, 0}, {10830, -7750, -12150, 0}, {13170, -7750, -12150, 0},
    {13830, -7750, -12150, 0}, {16170, -7750, -12150, 0}, {16830, -7750, -12150, 0},
    {1500, -10440, -3500, 0},  {4500, -10440, -3500, 0},  {1500, -10440, -8500, 0},
    {4500, -10440, -8500, 0},  {19090, -5050, -4610, 0},  {19090, -5050, -7300, 0},
    {19090, -1044, -3620, 0},  {20150, -2050, -4400, 0},  {1500, -4380, 550, 0},
    {4500, -4380, 550, 0},     {7500, -4380, 550, 0},     {10500, -4380, 550, 0},
    {13500, -4380, 550, 0},    {16500, -4380, 550, 0},    {1500, -4380, -12550, 0},
    {4500, -4380, -12550, 0},  {7500, -4380, -12550, 0},  {10500, -4380, -12550, 0},
    {13500, -4380, -12550, 0}, {16500, -4380, -12550, 0}};

/// The farther away, the dimmer.
constexpr GlowRow _hole(ViewSet views, u8 number, u8 level) {
    // The level goes into the upper byte: 1 gives 0x100 and 4 gives 0x400. It is chosen for each
    // view, since the same hole is near in one and far in another.
    return discLamp(views, HOLES + number, 768, static_cast<u16>(level << 8));
}
constexpr ViewSet WHOLE_HALL = viewSet(13, 37);

// A tube is named by its first point and runs to the next, so its index must be even: 2 joins
// points 2 and 3, from x 4170 to 4830. One lamp may have several rows, each for other views. No
// view occurs twice for the same lamp, or its light would be drawn twice there.
constexpr GlowRow _gLamps[] = {
    capsuleTube(WHOLE_HALL, 0),
    capsuleTube(WHOLE_HALL, 2),
    capsuleTube(WHOLE_HALL, 4),
    capsuleTube(WHOLE_HALL, 6),
    capsuleTube(WHOLE_HALL, 12),
    capsuleTube(WHOLE_HALL, 14),
    capsuleTube(WHOLE_HALL, 16),
    capsuleTube(viewSet(15), 0),
    capsuleTube(viewSet(15), 2),
    capsuleTube(viewSet(18), 10),
    capsuleTube(viewSet(23), 0),
    capsuleTube(viewSet(31), 0),
    capsuleTube(viewSet(31), 2),
    capsuleTube(viewSet(31), 4),
    capsuleTube(viewSet(31), 12),
    capsuleTube(viewSet(31), 14),

    discLamp(viewSet(13, 21, 31, 37), UNDER_ROOF, 1024, 0x444),
    discLamp(viewSet(13, 21, 37), UNDER_ROOF + 1, 1024, 0x444),
    discLamp(viewSet(13, 31, 37), UNDER_ROOF + 2, 1024, 0x444),
    discLamp(WHOLE_HALL, UNDER_ROOF + 3, 1024, 0x444),
    discLamp(viewSet(26), UNDER_ROOF + 2, 768, 0x400),
    discLamp(viewSet(26), UNDER_ROOF + 3, 768, 0x400),

    discLamp(viewSet(4, 18, 29, 30), WAY_OUT, 640, 0x444),
    discLamp(viewSet(4, 18, 29, 30), WAY_OUT + 1, 640, 0x444),
    discLamp(viewSet(22, 29, 30), SIGNALS, 640, 0x044),
    discLamp(viewSet(22, 29, 30), SIGNALS + 1, 640, 0x040),

    _hole(viewSet(2, 13, 37), 0, 1),
    _hole(viewSet(3, 31, 34, 35), 0, 2),
    _hole(viewSet(15), 0, 1),
    _hole(viewSet(19, 23), 0, 4),
    _hole(viewSet(2, 13, 15, 34, 37), 1, 2),
    _hole(viewSet(3, 31), 1, 3),
    _hole(viewSet(7, 35), 1, 4),
    _hole(viewSet(2, 13, 15, 34, 37), 2, 3),
    _hole(viewSet(3, 7, 31), 2, 4),
    _hole(viewSet(2, 3, 7, 13, 15, 18, 37), 3, 4),
    _hole(viewSet(34), 3, 3),
    _hole(viewSet(2, 7, 17, 34), 4, 4),
    _hole(viewSet(18), 4, 3),
    _hole(viewSet(4, 7, 34), 5, 4),
    _hole(viewSet(18), 5, 2),
    _hole(WHOLE_HALL, 6, 1),
    _hole(viewSet(31, 35), 6, 2),
    _hole(WHOLE_HALL, 7, 2),
    _hole(viewSet(31), 7, 3),
    _hole(viewSet(35), 7, 4),
    _hole(WHOLE_HALL, 8, 3),
    _hole(viewSet(31), 8, 4),
};
constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS, .glows = _gLamps, .points = _gGlowPoints};

// --- A lump of slime that rains: it drips as it flies, and bursts where it falls

void _spray(GfxCoord* from, u32 look) {
    // All the slime particles leave through here; the callers differ only in the look they pass.
    effectSpawn(EffectRow::shelterB3DumpingHoleGluttonRainParticleTask, from, look, nullptr);
}

} // namespace

ROOM_EFFECTS(shelterB3DumpingHoleDrawViewGlowsTask, _gEffects);

void shelterB3DumpingHoleEffectSpriteDriftTaskAimed(Task* task) {
    spriteDriftRunAimed(task);
}

void shelterB3DumpingHoleGluttonRainParticleTask(Task* task) {
    // The same set of pictures as the blob draws from, so drops and lump match.
    waterDriftRun(task, WATER_PICTURES_ASIDE);
}

// The lump's life runs through spawnArg1: it goes from appearing to flying by itself, and from
// bursting to its end. The change from flying to bursting has to come from outside, by way of the
// creature that set the argument.
void shelterB3DumpingHoleGluttonRainBlobTask(Task* task) {
    constexpr s32 SIZE = 896;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // Done once, on the first turn, before the frame is composed.
    if (task->state == 0) {
        effectStayWithParent(task, false);
        task->state = 1;
    }
    effectRecompose(frame);
    // A reference, not a copy: the assignments below are written back to the task, and a phase set
    // by the creature is seen on the next turn.
    s32& phase = task->spawnArg1.value;
    // On a turn without movement a flying lump is still drawn, so it doesn't vanish, but its index
    // stays and it sheds nothing.
    if (turn != EFFECT_TURN_MOVES) {
        if (phase == EFFECT_GLUTTON_RAIN_BLOB_FLIES) {
            waterDrawSpray(frame, WATER_PICTURES_ASIDE.spray, work.index / 2, SIZE);
        }
        return;
    }
    // In flight the index grows twice a turn, here and at the end of that case, so index / 2 moves
    // on by one picture. Counted from 0, appearing leaves 1; flight then draws at 2 and leaves 3,
    // draws at 4 and leaves 5. A turn without movement at 3 shows picture 1 again, the one last
    // drawn.
    work.index++;
    switch (phase) {
    case EFFECT_GLUTTON_RAIN_BLOB_APPEARS:
        _spray(frame, 0x14002400);
        phase = EFFECT_GLUTTON_RAIN_BLOB_FLIES;
        break;
    case EFFECT_GLUTTON_RAIN_BLOB_FLIES:
        waterDrawSpray(frame, WATER_PICTURES_ASIDE.spray, work.index / 2, SIZE);
        // The index is even here on each flying turn if it started from 0, so the lump drips every
        // time.
        if (work.index % 2 == 0) {
            _spray(frame, 0x1001400);
        }
        work.index++;
        break;
    case EFFECT_GLUTTON_RAIN_BLOB_BURST:
        _spray(frame, 0x10002380);
        // Together with the large one above, a burst spawns nine effects: four more drops and four
        // drifting sprites.
        for (s32 i = 0; i != 4; i++) {
            _spray(frame, 0x2002400);
            effectSpawn(EFFECT_SHELTER_B3_DUMPING_HOLE_DRIFT_SPRITE, frame, 0x2202300, nullptr);
        }
        phase = EFFECT_GLUTTON_RAIN_BLOB_ENDS;
        break;
    default:
        // The turn after the burst ends the task. Any value outside the three phases above ends it
        // as well.
        effectKillTask(&work, task);
    }
}
