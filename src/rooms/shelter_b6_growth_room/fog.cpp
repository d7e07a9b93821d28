// The growth room's fog: it rises from the floor, drifts in through two gratings, and is thickest after forty
// seconds. And the lamps at the feet of the glasses, and at the way out.
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/shelter_b6_nursery/dust.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// --- Puffs. In their record `step` is the speed, `scale` the brightness, `angle` the size, `extraState` of
// the task the turn of the picture.

enum FogState : s32 { FOG_IS_NEW, FOG_DRIFTS };

// Unpacks the spawn argument: the low twelve bits are the size, the next three the frames for one
// picture, and bits 16 to 23 the speed, where 0 means 64. So 0x106400 gives size 1024, 6 frames
// and speed 16. Only the direction of `way` matters, since it is normalised before the speed is
// applied.
void _beginPuff(Task* task, const SVECTOR& way) {
    constexpr s16 SPEED = 64;
    EffectWork& puff = *effectWorkOf(task);
    const u32 argument = task->spawnArg1.unsignedValue;
    const s16 speed = static_cast<s16>(argument >> 16 & 0xFF);
    puff.angle = static_cast<s16>(argument & 0xFFF);
    // At least 1, because _runPuff takes the age modulo this period.
    puff.period = std::max<s16>(static_cast<s16>(argument >> 12 & 7), 1);
    puff.step = speed ? speed : SPEED;
    SVECTOR direction = way;
    VectorNormalSS(&direction, &direction);
    puff.move = effectScaled(direction, puff.step);
    puff.scale = 0;
    task->state = FOG_DRIFTS;
}

void _runPuff(Task* task) {
    constexpr s16 FADES = 4, BRIGHTEST = 64;
    constexpr s32 NEAREST = 64;
    EffectWork& puff = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectMoveBy(frame, puff.move);
    // Frames that remain of all pictures together. Brightness climbs by 4 a frame up to 64, and
    // once fewer than 16 frames are left the third term wins: with 10 left it is at most 40, so a
    // puff fades out and doesn't vanish at once.
    const s32 left = b6_dust::PUFFS.count * puff.period - puff.age;
    puff.scale = static_cast<s16>(std::min({puff.scale + FADES, s32{BRIGHTEST}, FADES * left}));
    EffectPoint centre;
    // The size on the screen is divided by the depth, so a puff too near the eye is left out; it
    // still ages and moves.
    if (effectProject(frame, &centre) && centre.depth > NEAREST) {
        const EffectCell cell = effectCell(b6_dust::PUFFS, puff.index, b6_dust::PALETTE_PUFF, BLEND_ADD);
        const u8 light = static_cast<u8>(puff.scale), rgb[] = {light, light, light};
        effectAddSprite(centre, puff.angle * cell.span / centre.depth, task->extraState.value, cell, rgb);
    }
    // The index moves on only when a period is full, since the second half isn't reached
    // otherwise. After the last picture the task ends.
    if (++puff.age % puff.period == 0 && ++puff.index == b6_dust::PUFFS.count) {
        effectKillTask(&puff, task);
    }
}

// --- Where it comes from

constexpr s32 THICKEST = 304;
// Shared by the functions below: _show raises the thickness and derives the number of sources from
// it, then the floor and the haze read them.
s32 _gThickness;
s32 _gSources;

s32 _upTo(s32 count) {
    return randomNext() % count;
}

// More sources take turns less often, yet give more fog in all: one source makes 1 puff every 6
// frames, six make 6 puffs every 16.
void _riseFromFloor() {
    constexpr s32 PUFF = 0x106400, ASIDE = 1000;
    constexpr struct {
        s16 x, z;
    } SOURCES[] = {{1250, 5500}, {1250, 9000}, {1250, 2000}, {3750, 5500}, {3750, 9000}, {3750, 2000}};
    if (gDisplayState.animFrame % static_cast<u32>(2 * _gSources + 4)) {
        return;
    }
    for (s32 i = 0; i != _gSources; i++) {
        SVECTOR way = {static_cast<s16>(_upTo(2048) - 1024), 0, static_cast<s16>(_upTo(2048) - 1024), 0};
        // Normalised to a length of 4096, so that the puff starts about 1000 units from its
        // source, whichever way was drawn.
        VectorNormalSS(&way, &way);
        // Up is negative. The 8 that is added keeps _upTo from dividing by 0 while the thickness
        // is 0; at 304 puffs start up to 2439 above the floor.
        const SVECTOR at = shortVector(SOURCES[i].x + way.vx * ASIDE / 4096, -_upTo(8 * _gThickness + 8),
                                       SOURCES[i].z + way.vz * ASIDE / 4096);
        effectSpawn(EffectRow::shelterB6GrowthRoomMistTask, nullptr, PUFF, &at);
    }
}

void _driftThroughGratings() {
    constexpr s32 PUFF = 0x183280;
    if (gDisplayState.animFrame % 2) {
        return;
    }
    // One of the two gratings at random, every second frame, with the start scattered by up to 399
    // in height and along the wall.
    const s32 grating = randomNext() & 1 ? 4500 : 3500, above = _upTo(400), aside = _upTo(400);
    const SVECTOR at = {-1000, static_cast<s16>(-1200 - above), static_cast<s16>(grating + aside), 0};
    effectSpawn(EffectRow::shelterB6GrowthRoomDriftPuffTask, nullptr, PUFF, &at);
}

/// Over the lower part of the picture, before all that stands in the room.
void _drawHaze() {
    constexpr s16 LEFT = -160, RIGHT = 160, BOTTOM = 120;
    constexpr s32 DEPTH = 64, ADDS_QUARTER = 3; // in full it would whiten all that it lies over
    // At thickness 0 the haze has no height; at 304 its upper edge lies at -184.
    const s16 top = static_cast<s16>(BOTTOM - _gThickness);
    POLY_G4* const haze = allocPrim<POLY_G4>();
    SetPolyG4(haze);
    haze->x0 = haze->x2 = LEFT;
    haze->x1 = haze->x3 = RIGHT;
    haze->y0 = haze->y1 = top;
    haze->y2 = haze->y3 = BOTTOM;
    haze->r0 = haze->g0 = haze->b0 = haze->r1 = haze->g1 = haze->b1 = 0;
    // Runs from 80 to 232 as the thickness goes from 0 to 304, so it fits a byte. The upper
    // corners stay black, which adds nothing, so the haze has no visible edge there.
    haze->r2 = haze->g2 = haze->b2 = haze->r3 = haze->g3 = haze->b3 = static_cast<u8>(_gThickness / 2 + 80);
    addPrim(otEntryAtDepth(DEPTH), haze);
    gpuSetPrimitiveBlendMode(haze, ADDS_QUARTER, DEPTH);
}

void _show(Task*) {
    constexpr s32 SLOW = 8, LEVELS = 16, MOST_SOURCES = 6;
    if (gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING) {
        // One step in eight frames, so 304 steps take 2432 frames. While the effects aren't
        // running the fog keeps its thickness, but puffs and haze go on.
        _gThickness += gDisplayState.animFrame % SLOW == 0 && _gThickness < THICKEST;
    }
    // Thickness 0 to 15 gives one source, and from 80 on there are six. The limit must not exceed
    // the rows of SOURCES, which _riseFromFloor indexes with it.
    _gSources = std::min(_gThickness / LEVELS + 1, MOST_SOURCES);
    _riseFromFloor();
    _driftThroughGratings();
    _drawHaze();
}

// --- A lamp at the foot of each glass, from the way in to the far end: the last one is red. Then the lamp
// over the way out, and its button.

constexpr s16 WEST = 930, EAST = 4070;
constexpr SVECTOR _gEffectAnchors[] = {
    {WEST, -190, 8000, 0},   {EAST, -190, 8000, 0},   {WEST, -190, 6100, 0},  {EAST, -190, 6100, 0},
    {WEST, -190, 4200, 0},   {EAST, -190, 4200, 0},   {WEST, -190, 2300, 0},  {EAST, -190, 2300, 0},
    {WEST, -190, 400, 0},    {EAST, -190, 400, 0},    {WEST, -190, -1500, 0}, {EAST, -190, -1500, 0},
    {2500, -2395, -4250, 0}, {3260, -1190, -4250, 0},
};
constexpr GlowRow _lamp(u8 point, ViewSet views, s16 scale = 384, u16 color = 0x044) {
    return discLamp(views, point, scale, color);
}
// The first number is an index into _gEffectAnchors, so a place added or moved there shifts the
// lamps here.
constexpr GlowRow _gLamps[] = {
    _lamp(0, viewSet(2)),
    _lamp(1, viewSet(2)),
    _lamp(2, viewSet(2, 3)),
    _lamp(3, viewSet(2, 3)),
    _lamp(4, viewSet(2, 3)),
    _lamp(5, viewSet(2, 3)),
    _lamp(6, viewSet(3, 4)),
    _lamp(7, viewSet(3, 4)),
    _lamp(8, viewSet(3, 4, 5), 512),
    _lamp(9, viewSet(3, 4, 5, 6), 512),
    _lamp(10, viewSet(4, 5), 512),
    _lamp(11, viewSet(4, 5, 6), 256, 0x400),
    _lamp(12, viewSet(2, 3, 4, 5, 7), 512, 0x444),
    _lamp(13, viewSet(5, 7), 256, 0x440),
};

constexpr RoomEffects _gEffects = {.glows = _gLamps,
                                   .points = _gEffectAnchors,
                                   .start =
                                       [](Task*) {
                                           // Both are globals that outlast a visit, so the fog has
                                           // to be set back to thin on each start.
                                           _gThickness = 0;
                                           _gSources = 1;
                                       },
                                   .update = _show};

} // namespace

ROOM_EFFECTS(shelterB6GrowthRoomAmbientEffectsTask, _gEffects);

void shelterB6GrowthRoomMistTask(Task* task) {
    constexpr s32 UPRIGHT = 512;
    if (task->state == FOG_IS_NEW) {
        // From -127 to 128 on both axes: floor mist creeps off level, in any direction.
        const s16 x = static_cast<s16>(128 - _upTo(256)), z = static_cast<s16>(128 - _upTo(256));
        _beginPuff(task, {x, 0, z, 0});
        task->extraState.value = UPRIGHT;
    }
    _runPuff(task);
}

void shelterB6GrowthRoomDriftPuffTask(Task* task) {
    if (task->state == FOG_IS_NEW) {
        // Here x is 64 to 191 and so always positive, while z goes to either side: the puffs drift
        // away from the gratings, which lie at x -1000, into the room.
        const s16 x = static_cast<s16>(64 + _upTo(128)), z = static_cast<s16>(_upTo(128) - 63);
        _beginPuff(task, {x, 0, z, 0});
        task->extraState.value = randomNext() & 0xFFF;
    }
    _runPuff(task);
}
