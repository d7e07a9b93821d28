// The patio's lamps, and the motes that hover round three of them.
#include "gameplay/effects/effect_ids.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/room_effects.h"
#include "stages/meridane/meridane_rooms.h"
#include "vantic/libgte.h"

namespace {

// The first three lamps have motes, which makes 3 * 3 = 9 mote tasks.
constexpr s32 LAMPS = 14, LAMPS_WITH_MOTES = 3, MOTES = 3; // at each
// A lamp's number is the index into this array and the next: where it is, and from which views it
// is seen.
SVECTOR _gMeridanePatioLightAnchors[LAMPS];
u16 _gMeridanePatioLightViewMasks[LAMPS];
ROOM_TABLE("meridane_patio", _gMeridanePatioLightAnchors);
ROOM_TABLE("meridane_patio", _gMeridanePatioLightViewMasks);

// Builds a lamp's row at compile time; the number doubles as the index of its anchor.
constexpr GlowRow _lamp(u8 number) {
    // The kind picks texture, scale and level together. Lamps 0 to 2 are kind 2 (768, 64), 3 to 6
    // kind 0 (512, 80), and 7 to 13 kind 1 (640, 48).
    const u8 kind = number < 3 ? 2 : number < 7 ? 0 : 1;
    constexpr s16 SCALES[] = {512, 640, 768};
    constexpr u8 LEVELS[] = {80, 48, 64};
    return {.shape = GLOW_CLIPPED_FLARE,
            .point = number,
            .texture = kind,
            .scale = SCALES[kind],
            .level = LEVELS[kind]};
}
constexpr GlowRow _gLamps[LAMPS] = {_lamp(0), _lamp(1), _lamp(2), _lamp(3),  _lamp(4),  _lamp(5),  _lamp(6),
                                    _lamp(7), _lamp(8), _lamp(9), _lamp(10), _lamp(11), _lamp(12), _lamp(13)};

/// A random step from 1 - `reach` to `reach` on each axis, which must be a power of two. Takes three random
/// numbers.
SVECTOR _randomStep(s32 reach) {
    // The mask works as a remainder only for powers of two. With a reach of 16 it is 31, the
    // number lies in 0 to 31, and the step in 16 down to -15.
    const auto step = [reach] { return static_cast<s16>(reach - (randomNext() & (2 * reach - 1))); };
    // Braces are evaluated from left to right, so x, y and z take their random numbers in this
    // order.
    return {step(), step(), step(), 0};
}
void _add(SVECTOR& to, const SVECTOR& step) {
    to.vx = static_cast<s16>(to.vx + step.vx);
    to.vy = static_cast<s16>(to.vy + step.vy);
    to.vz = static_cast<s16>(to.vz + step.vz);
}

void _start(Task* task) {
    GfxCoord* const frame = effectCoordOf(task);
    for (s32 mote = 0; mote != LAMPS_WITH_MOTES * MOTES; mote++) {
        constexpr s32 REACH = 1024;
        // Motes 0 to 2 go to lamp 0, 3 to 5 to lamp 1, and 6 to 8 to lamp 2.
        const s32 lamp = mote / MOTES;
        SVECTOR& place = effectWorkOf(task)->move; // the mote keeps its address
        place = _randomStep(REACH);
        // The random offset becomes a place in a box round the lamp, from 1023 below its anchor to
        // 1024 above it on each axis.
        _add(place, _gMeridanePatioLightAnchors[lamp]);
        effectSpawn(EffectRow::meridanePatioLightMoteTask, frame, lamp, &place);
    }
}
constexpr RoomEffects _gPatio = {.glows = _gLamps,
                                 .points = _gMeridanePatioLightAnchors,
                                 .pointViews = _gMeridanePatioLightViewMasks,
                                 .glowViews = GLOWS_BY_VIEW_NUMBER,
                                 .start = _start};

// --- Motes

enum MoteMode : s16 { MOTE_HOVERS, MOTE_DRIFTS };

/// Each random number is drawn only where it stands.
void _move(EffectWork& mote, GfxCoord& frame, const SVECTOR& lamp) {
    constexpr s32 HOVER_REACH = 16, DRIFT_REACH = 8, SPEED = 32;
    constexpr s32 HOVERS_ABOUT = 60, DRIFTS_ABOUT = 120; // frames
    s32* const place = frame.coord.t;
    // The mode is kept in the work's index. A hovering mote gets a wholly new step in each frame,
    // so it trembles without getting up speed.
    if (mote.index == MOTE_HOVERS) {
        mote.move = _randomStep(HOVER_REACH);
        if (randomNext() % HOVERS_ABOUT == 0) {
            mote.index = MOTE_DRIFTS;
        }
    }
    // Not an else: a mote that has just changed its mode drifts in the same frame, with its last
    // hovering step as its first speed.
    if (mote.index == MOTE_DRIFTS) {
        // In about one frame of four it turns towards its lamp, which keeps the drift from leading
        // it away for good.
        if ((randomNext() & 3) == 0) {
            SVECTOR way = shortVector(lamp.vx - place[0], lamp.vy - place[1], lamp.vz - place[2]);
            VectorNormalSS(&way, &way);
            // A normal vector has 4096 for one, so the shift by 12 leaves at most 32 on an axis:
            // 4096 gives 32, 2048 gives 16.
            const auto step = [](s16 part) { return static_cast<s16>(part * SPEED >> 12); };
            mote.move = {step(way.vx), step(way.vy), step(way.vz), 0};
        }
        // This adds to the speed and doesn't replace it, so small pushes of -7 to 8 gather until
        // the next turn to the lamp.
        _add(mote.move, _randomStep(DRIFT_REACH));
        if (randomNext() % DRIFTS_ABOUT == 0) {
            mote.index = MOTE_HOVERS;
        }
    }
    place[0] += mote.move.vx;
    place[1] += mote.move.vy;
    place[2] += mote.move.vz;
    frame.composeStamp = 0;
}

} // namespace

void meridanePatioSpawnLightEffectsTask(Task* task) {
    roomEffectsRun(task, _gPatio);
}

void meridanePatioLightMoteTask(Task* task) {
    constexpr s32 NEAREST = 17, BRIGHTEST = 192;
    const s32 lamp = task->spawnArg1.value;
    // Where its lamp can't be seen a mote neither moves nor draws random numbers; it goes on from
    // the same place later.
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN ||
        !hasView(_gMeridanePatioLightViewMasks[lamp], gGameSession->location.view)) {
        return;
    }
    EffectWork& mote = *effectWorkOf(task);
    GfxCoord& frame = *effectCoordOf(task);
    actorRenderComposeCoord(&frame);
    if (task->state == 0) {
        mote.move = _randomStep(16);
        task->state = 1;
    }
    EffectPoint point;
    // The depth is read only if the projection succeeded. The point is taken before the move, so
    // the speck shows where the mote was composed for this frame.
    const bool isAhead = effectProject(&frame, &point) && point.depth >= NEAREST;
    // It moves even when it is behind the view or too near to be drawn, or it would hang there.
    _move(mote, frame, _gMeridanePatioLightAnchors[lamp]);
    if (isAhead) {
        TILE_1* const speck = allocPrim<TILE_1>();
        SetTile1(speck);
        // A new grey from 0 to 191 in each frame makes the speck flicker.
        speck->r0 = speck->g0 = speck->b0 = static_cast<u8>(randomNext() % BRIGHTEST);
        speck->x0 = point.x;
        speck->y0 = point.y;
        addPrim(otEntryAtDepth(point.depth), speck);
        gpuSetPrimitiveBlendMode(speck, 0, point.depth);
    }
}
