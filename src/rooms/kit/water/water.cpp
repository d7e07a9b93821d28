/*
 * Draws rolling water as blended strips, and spawns and runs what wading throws up. `waterBegin`
 * comes before the first `waterDraw`, which turns the shared primitive cursor to an actor's buffer
 * while it builds its strips and then puts it back. `waterWatchFeet` and `waterWade` share the
 * last places of the feet, and the way between two places decides how likely a ripple or spray is.
 * The tasks of these effects ask `effectTakeTurn` first whether they have ended, are just drawn,
 * or also move.
 */
#include "rooms/kit/water/water.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_motion.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/moves/steering.h"
#include "vantic/libgte.h"
#include "vantic/video.h"

#include <cstdlib>
#include <type_traits>

// --- The surface

namespace {

/// A surface has too many strips for the primitives of the frame. Two frames are in work at a time.
constexpr s32 WATER_PRIMITIVE_BYTES = 0xC000;
constexpr u16 WATER_BLEND_PAGE = 0x4A; // takes away what it covers

/// The one that no companion needs.
s32 _actorBuffer() {
    // `waterBegin` and `waterDraw` each ask anew, and agree as long as `companionType` stays zero
    // or stays set.
    return gMcSaveData[0].state.companionType ? 1 : 2;
}

/// A point of a surface, by the way along its strips and across them.
SVECTOR _pointOf(const WaterSurface& surface, s32 along, s32 across, s32 y) {
    const bool isAlongX = surface.axis == WATER_ALONG_X;
    return shortVector(surface.x + (isAlongX ? along : across), y, surface.z + (isAlongX ? across : along));
}

/// A corner on the screen, and what it takes away.
struct WaterCorner {
    DVECTOR& place;
    u8 &red, &green, &blue;
};

/// Draws an outer corner that lies beyond the edge in, towards the one within.
void _cut(const WaterCorner& outer, const WaterCorner& inner, const WaterEdge& edge) {
    // Above zero on the far side of the edge, zero on it.
    const auto beyond = [&edge](const DVECTOR& place) {
        return edge.right * place.vx + edge.down * place.vy - edge.limit;
    };
    // With an edge at x = 100, an outer corner at 130 and an inner one at 80, `out` is 30 and
    // `all` is 50: x becomes 130 - 50 * 30 / 50 = 100, and a red of 128 against 32 becomes 71.
    const s32 out = beyond(outer.place), all = out - beyond(inner.place);
    // Nothing to cut if the outer corner is within. If the inner one isn't within either, there is
    // no crossing between them, and the strip stays as it is. Past this check `all` is above zero.
    if (out <= 0 || all <= out) {
        return;
    }
    // The share is settled before anything moves, so both coordinates and all three colours go the
    // same part of the way.
    const auto drawIn = [=](auto& from, auto to) {
        from = static_cast<std::remove_reference_t<decltype(from)>>(from + (to - from) * out / all);
    };
    drawIn(outer.place.vx, inner.place.vx);
    drawIn(outer.place.vy, inner.place.vy);
    drawIn(outer.red, inner.red);
    drawIn(outer.green, inner.green);
    drawIn(outer.blue, inner.blue);
}

bool _isSeen(const WaterEdge* edge) {
    return edge && edge->view == gGameSession->location.view && Vantic_VideoGetWidescreen();
}

void _addStrip(const SVECTOR (&corners)[4], const WaterBand& band, s32 setBack, const WaterEdge* edge) {
    DVECTOR places[4];
    s32 depthCue, flag;
    const s32 depth = RotTransPers4(&corners[0], &corners[1], &corners[2], &corners[3], &places[0],
                                    &places[1], &places[2], &places[3], &depthCue, &flag) +
                      setBack;
    // The sign bit of the flag tells that the projection overflowed or came too near the eye. The
    // strip is dropped before it takes any memory.
    if (flag < 0) {
        return;
    }
    POLY_G4* const quad = allocPrim<POLY_G4>();
    SetPolyG4(quad);
    // Corners 0 and 1 are the near side and 2 and 3 the far one, in the order in which
    // `_drawSurface` lists them.
    quad->r0 = quad->r1 = band.near[0];
    quad->g0 = quad->g1 = band.near[1];
    quad->b0 = quad->b1 = band.near[2];
    quad->r2 = quad->r3 = band.far[0];
    quad->g2 = quad->g3 = band.far[1];
    quad->b2 = quad->b3 = band.far[2];
    if (edge) {
        // Each near corner is drawn in towards the far one on the same side. This has to come
        // before the places are copied into the quad.
        _cut({places[0], quad->r0, quad->g0, quad->b0}, {places[2], quad->r2, quad->g2, quad->b2}, *edge);
        _cut({places[1], quad->r1, quad->g1, quad->b1}, {places[3], quad->r3, quad->g3, quad->b3}, *edge);
    }
    quad->x0 = places[0].vx, quad->y0 = places[0].vy;
    quad->x1 = places[1].vx, quad->y1 = places[1].vy;
    quad->x2 = places[2].vx, quad->y2 = places[2].vy;
    quad->x3 = places[3].vx, quad->y3 = places[3].vy;
    SetSemiTrans(quad, 1);
    addPrim(otEntryAtDepth(depth), quad);
    DR_TPAGE* const mode = allocPrim<DR_TPAGE>(); // without the grain that other glows have
    SetDrawTPage(mode, 0, 0, WATER_BLEND_PAGE);
    // `addPrim` puts a primitive at the head of its entry, so the mode linked last is carried out
    // first and holds for the quad.
    addPrim(otEntryAtDepth(depth), mode);
}

void _drawSurface(const WaterSurface& surface, const WaterLook& look, s16 height, s32 frame) {
    // A full turn is 4096: the wave is 8 strips long and comes back to its beginning after 256
    // frames, moving on by one strip in 32.
    constexpr s32 PHASE_OF_FRAME = -16, PHASE_OF_STRIP = 512;
    const bool isAlongX = surface.axis == WATER_ALONG_X;
    // Whole numbers: 8000 in 64 strips makes 125 each. A remainder would leave a gap at the far
    // end, so the sides should divide evenly.
    const s32 step = (isAlongX ? surface.width : surface.depth) / surface.strips;
    const s32 side = (isAlongX ? surface.depth : surface.width) / surface.bands;
    const auto crestAt = [&](s32 strip) {
        // A swing of 64 moves the crest between 64 above and 64 below the height.
        return height + rsin(PHASE_OF_FRAME * frame + PHASE_OF_STRIP * strip) * look.swing / 4096;
    };
    for (s32 band = 0; band < surface.bands; band++) {
        const WaterEdge* const edge = band == 0 && _isSeen(surface.edge) ? surface.edge : nullptr;
        const auto corner = [&](s32 strip, s32 line) { // 1 is the crest's
            return _pointOf(surface, strip * step, line * side, line == 1 ? crestAt(strip) : height);
        };
        for (s32 strip = 0; strip < surface.strips; strip++) {
            _addStrip({corner(strip, band), corner(strip + 1, band), corner(strip, band + 1),
                       corner(strip + 1, band + 1)},
                      look.bands[band], look.setBack, edge);
        }
    }
}

} // namespace

void waterBegin() {
    gGameSession->sceneImageSlotFlags[_actorBuffer()] = 0;
}

void waterDraw(const WaterSurface* surfaces, s32 count, const WaterLook& look, s16 height, s32 frame) {
    u8* const ofTheFrame = gGpuPrimCursor;
    gGpuPrimCursor = fsGetActorBuffer(_actorBuffer()) + gDisplayState.otBuffer * WATER_PRIMITIVE_BYTES;
    // The corners are places in the room, so the view's matrix has to be composed and loaded
    // before any of them is projected.
    gGfxViewCoord.composeStamp = 0;
    actorRenderComposeCoord(&gGfxViewCoord);
    SetRotMatrix(&gGfxViewCoord.workm);
    SetTransMatrix(&gGfxViewCoord.workm);
    for (s32 i = 0; i < count; i++) {
        _drawSurface(surfaces[i], look, height, frame);
    }
    // What is drawn after the water takes its primitives from the frame's memory again.
    gGpuPrimCursor = ofTheFrame;
}

// --- Who wades

namespace {

constexpr s32 FEET[] = {14, 17}; // joints of hers
SVECTOR _gFeetBefore[2];

SVECTOR _placeOf(const GfxCoord* frame) {
    MATRIX turn;
    SVECTOR place;
    gfxComposeNodeWorldTransform(frame, &turn, &place);
    return place;
}

} // namespace

// `waterWade` renews these places just while she wades. Without this call before she steps in, her
// first step would be measured from an old place and count as a long way.
void waterWatchFeet() {
    if (const GfxCoord* const heroine = heroineFrame()) {
        for (s32 i = 0; i < 2; i++) {
            _gFeetBefore[i] = _placeOf(&heroine[FEET[i]]);
        }
    }
}

void waterWade() {
    constexpr s32 ALWAYS = 32; // of 512
    const GfxCoord* const heroine = heroineFrame();
    // Down is positive, so she is out of the water while her y is at or above `waterY`, that is,
    // not greater.
    if (gRoomEffectState->effectControl != ROOM_EFFECT_CONTROL_RUNNING || !heroine ||
        heroine->coord.t[1] <= gGameSession->waterY) {
        return;
    }
    for (s32 i = 0; i < 2; i++) {
        const SVECTOR foot = _placeOf(&heroine[FEET[i]]);
        const SVECTOR before = _gFeetBefore[i];
        const s32 way =
            std::abs(foot.vx - before.vx) + std::abs(foot.vy - before.vy) + std::abs(foot.vz - before.vz);
        // Straight above the foot, at the height of the water.
        const SVECTOR surface = {foot.vx, gGameSession->waterY, foot.vz, 0};
        // A foot at rest still has a chance of 32 in 512, one in 16 per call. From a way of 480
        // on, a ripple is certain.
        if ((randomNext() & 511) < way + ALWAYS) {
            effectSpawn(gRoomEffectWaterRippleId, &gGfxViewCoord, WATER_RIPPLE_OF_FOOT, &surface);
        }
        // A foot at rest raises no spray; a way of 128 gives one in four.
        if ((randomNext() & 511) < way) {
            effectSpawn(gRoomEffectWaterSprayId, &gGfxViewCoord, WATER_SPRAY_OF_FOOT, &surface);
        }
        _gFeetBefore[i] = foot;
    }
}

// --- Ripples

namespace {

/// Lies on the water, where `scale` is half its side and `angle` its brightness.
void _drawRipple(const GfxCoord* frame, const EffectWork& work) {
    constexpr EffectCell RING =
        effectCell(WATER_RIPPLE_PICTURE.cells, 0, WATER_RIPPLE_PICTURE.palette, BLEND_ADD);
    const u8 light = static_cast<u8>(work.angle);
    const u8 rgb[3] = {light, light, light};
    effectAddGroundSprite(frame->workm, work.scale, RING, rgb);
}

} // namespace

/// The argument is half its side at first.
void waterRippleTask(Task* task) {
    // The light goes from 64 down to 2 in 32 moving turns. A ripple that starts with 64 is first
    // drawn with 96, as it grows before it is drawn, and last with 1088.
    constexpr s16 LIGHT = 64, FADE = 2, GROWTH = 32;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // A turn without movement shows the ripple as it was, without growth or fading.
    if (turn != EFFECT_TURN_MOVES) {
        _drawRipple(frame, work);
        return;
    }
    if (task->state == 0) {
        task->state = 1;
        work.angle = LIGHT;
        work.scale = static_cast<s16>(task->spawnArg1.value & 0xFFF);
        // A turn at random, so that ripples beside each other don't look alike. It is set before
        // the frame is composed and so shows in the first picture.
        gfxRotMatrixY(&frame->coord, randomNext() & 0xFFF, 1);
    }
    effectRecompose(frame);
    work.scale += GROWTH;
    _drawRipple(frame, work);
    work.angle -= FADE;
    if (work.angle < FADE) {
        effectKillTask(&work, task);
    }
}

// --- Drops and sprays

void waterDrawSpray(const GfxCoord* frame, const WaterPicture& spray, s32 picture, s32 size) {
    EffectPoint centre;
    if (effectProject(frame, &centre)) {
        // A picture number past the last cell begins again at the first.
        const EffectCell cell =
            effectCell(spray.cells, picture % spray.cells.count, spray.palette, BLEND_ADD);
        // The size on the screen shrinks with the depth.
        const s32 halfSide = size * cell.span / centre.depth;
        // With half a side of 40 the centre goes up by 20, and the spray reaches 60 above the
        // place and 20 below it.
        centre.y = static_cast<s16>(centre.y - halfSide / 2); // most of it is above the water
        effectAddUprightSprite(centre, halfSide, cell, nullptr);
    }
}

namespace {

enum WaterDriftState : s32 { WATER_DRIFT_START, WATER_DRIFT_SPINS, WATER_DRIFT_IS_UPRIGHT };

void _drawDrift(const Task* task, const WaterPictures& pictures) {
    const EffectWork& work = *effectWorkOf(task);
    const GfxCoord* const frame = effectCoordOf(task);
    if (task->state == WATER_DRIFT_IS_UPRIGHT) {
        waterDrawSpray(frame, pictures.spray, work.index, work.scale);
        return;
    }
    EffectPoint centre;
    if (effectProject(frame, &centre)) {
        const WaterPicture& drop = pictures.drop;
        const EffectCell cell = effectCell(drop.cells, work.index, drop.palette, BLEND_ADD);
        effectAddSprite(centre, work.scale * cell.span / centre.depth, work.angle, cell, nullptr);
    }
}

void _startDrift(Task* task) {
    constexpr u32 PACE_BITS = 4;
    driftBegin(task, PACE_BITS);
    // The flag lies above the launch bits, so comparing the whole argument finds it whatever size,
    // pace or speed stand below.
    task->state =
        task->spawnArg1.unsignedValue >= WATER_IS_UPRIGHT ? WATER_DRIFT_IS_UPRIGHT : WATER_DRIFT_SPINS;
}

} // namespace

void waterDriftRun(Task* task, const WaterPictures& pictures) {
    constexpr s16 GRAVITY = 6, CELLS = 8;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    if (turn != EFFECT_TURN_MOVES) {
        _drawDrift(task, pictures);
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    work.age++;
    // The first moving turn just sets the drift up, and nothing is drawn until the next one.
    if (task->state == WATER_DRIFT_START) {
        _startDrift(task);
        return;
    }
    _drawDrift(task, pictures);
    // Without a step it stays in its place and just plays its pictures.
    if (work.step) {
        effectMoveBy(frame, work.move);
        // Comes after the move, so the first one has the full launch speed. A drop thrown up with
        // -30 has lost all of it after five turns and then falls.
        work.move.vy += GRAVITY;
    }
    // The picture changes when the age is a multiple of `period`, which must not be 0. Counted
    // from zero, a period of 2 reaches the eighth change at an age of 16, and the effect ends
    // there instead of showing a ninth cell.
    if (work.age % work.period == 0 && ++work.index == CELLS) {
        effectKillTask(&work, task);
    }
}

void waterDriftTask(Task* task) {
    waterDriftRun(task, WATER_PICTURES);
}
