// What grows out of her back when the golem won't let her go: wings that unfold, two beams from her shoulders
// and two flickering cones behind them. All of it gets brighter as the wings take their shape.
#include "gameplay/effects/effect_shapes.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"
#include "main/models/angles.h"
#include "main/models/coord.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/saltreach_dilapidated_house/dilapidated_house.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

// --- Data from the disc

constexpr s32 VERTICES = 40, FOLDED_VERTICES = 32;
CY_MODEL_FLAT("saltreach_dilapidated_house_model_08794", _gWingsModel, 1);
/// From the unfolded wings to the folded ones; the last vertices stay.
SVECTOR _gFoldingDeltas[FOLDED_VERTICES];
CY_ARRAY("saltreach_dilapidated_house_morph_08FDC", _gFoldingDeltas);

// The number of points around the rim of one cone, each with a phase of its own.
constexpr s32 RIMS = 16;
constexpr s32 SIDES = 2; // of her: to her right, and mirrored
constexpr s32 CONES = 2;

// The task's work memory. The first step of _wingsTask fills the vertices and the cone phases but
// not level or beamPhases, so it counts on those starting at zero.
struct Wings {
    s32 level; // how far they have unfolded
    // The model's own vertices as they were before the first morph. _unfold starts from them each
    // time, and _release puts them back.
    SVECTOR unfolded[VERTICES];
    s32 beamPhases[SIDES];
    // Counted in quarters of an angle unit, so that slow rates can be told apart. A full turn is
    // 16384.
    s32 conePhases[CONES][RIMS];
};

// --- The model. It belongs to whoever plays the scene next, too.

s32 _vertexCount(const TmdSource& source) {
    // Counts the vertices of the first part and caps them at the size of Wings::unfolded, so no
    // copy runs past it. Without a table of counts it is 0, and copying and morphing do nothing.
    return source.partVertexCounts ? std::min<s32>(static_cast<s32>(source.partVertexCounts[0]), VERTICES)
                                   : 0;
}

void _unfold(const Task* task, Wings& wings) {
    constexpr s32 STEP = 68, NEARLY = 4028;
    const TmdSource& source = *task->extra.tmd->source;
    // Runs from 0 to exactly ONE. After 60 calls the level is 4080, which is past NEARLY, so the
    // next call sets 4096 instead of overshooting to 4148. The morph below would get a negative
    // weight from a level above ONE.
    wings.level = wings.level < NEARLY ? wings.level + STEP : ONE;
    const s32 folded = std::min(_vertexCount(source), FOLDED_VERTICES);
    // gteMIMefunc adds the weighted deltas to the vertices it finds. Without this fresh copy the
    // folding of one frame would pile up on that of the last.
    std::copy_n(wings.unfolded, folded, source.verts);
    gteMIMefunc(source.verts, _gFoldingDeltas, folded, ONE - wings.level);
}

void _release(Task* task) {
    const TmdSource& source = *task->extra.tmd->source;
    // Needed when the wings are taken away half unfolded: the next task would otherwise keep the
    // folded shape as its unfolded one. It comes before creatureRelease because the copy lies in
    // the work memory.
    std::copy_n(workOf<Wings>(task).unfolded, _vertexCount(source), source.verts);
    creatureRelease<Wings>(task);
}

// --- Quads of light

struct Corner {
    EffectPoint place;
    CVECTOR color;
};
// The corners go in the order of a POLY_G4, across and not around: a and b are one edge, c and d
// the opposite one in the same direction. The whole quad is sorted by a single depth.
void _addQuad(const Corner& a, const Corner& b, const Corner& c, const Corner& d, BlendMode blend,
              s32 depth) {
    POLY_G4* const quad = allocPrim<POLY_G4>();
    SetPolyG4(quad);
    quad->x0 = a.place.x, quad->y0 = a.place.y;
    quad->x1 = b.place.x, quad->y1 = b.place.y;
    quad->x2 = c.place.x, quad->y2 = c.place.y;
    quad->x3 = d.place.x, quad->y3 = d.place.y;
    quad->r0 = a.color.r, quad->g0 = a.color.g, quad->b0 = a.color.b;
    quad->r1 = b.color.r, quad->g1 = b.color.g, quad->b1 = b.color.b;
    quad->r2 = c.color.r, quad->g2 = c.color.g, quad->b2 = c.color.b;
    quad->r3 = d.color.r, quad->g3 = d.color.g, quad->b3 = d.color.b;
    addPrim(otEntryAtDepth(depth), quad);
    gpuSetPrimitiveBlendMode(quad, blend, depth);
}

// --- A beam: half a disc at its root, half a disc at its end, and a rim around both that swells

constexpr CVECTOR WHITE = {255, 255, 255, 0}, PALE = {255, 255, 120, 0}, YELLOW = {255, 255, 0, 0},
                  BLACK = {};
struct BeamPoint {
    // Chooses the projected point that x and y are measured from, the end of the beam or its root.
    bool isEnd;
    s8 x, y; // across the beam and against it, as it points upwards
    CVECTOR color;
};
constexpr BeamPoint _gBeamPoints[] = {
    {false, 0, 0, WHITE},   {false, 12, 0, WHITE},  {false, 6, 5, PALE},   {false, 0, 5, PALE},
    {false, -6, 5, PALE},   {false, -12, 0, WHITE}, {true, 0, 0, WHITE},   {true, -5, 0, YELLOW},
    {true, -3, -2, YELLOW}, {true, 0, -4, YELLOW},  {true, 3, -2, YELLOW}, {true, 5, 0, YELLOW},
};
constexpr s32 BEAM_POINTS = std::size(_gBeamPoints);
/// From BEAM_POINTS on they are those of the rim.
constexpr u8 _gBeamQuads[][4] = {
    {0, 6, 1, 11},  {0, 6, 5, 7},    {0, 3, 1, 2},     {0, 3, 5, 4},    {6, 9, 7, 8},   {6, 9, 11, 10},
    {2, 1, 14, 13}, {3, 2, 15, 14},  {3, 4, 15, 16},   {4, 5, 16, 17},  {5, 7, 17, 19}, {8, 7, 20, 19},
    {9, 8, 21, 20}, {9, 10, 21, 22}, {10, 11, 22, 23}, {1, 11, 13, 23},
};
// The quads up to here form the bright core, and the rest lead from its edge out to the rim. New
// core quads have to go in front, since the index alone decides the blend mode.
constexpr s32 QUADS_WITHIN = 6;

CVECTOR _dimmed(const CVECTOR& color, s32 level) {
    const auto dim = [level](s32 channel) { return static_cast<u8>(channel * level / ONE); };
    return {dim(color.r), dim(color.g), dim(color.b), 0};
}

// Projects the root and the end of the beam and lays the flat outline of _gBeamPoints between
// them, turned to the beam's direction on the screen.
void _drawBeam(const MATRIX& back, s32 side, s32 level, s32& phase) {
    constexpr s16 FROM_X = -81, TO_X = -150;
    constexpr s32 SHORTEST = ONE / 4, PHASE_STEP = 64, TWICE = 2;
    const s16 mirror = side ? -1 : 1;
    const SVECTOR from = {static_cast<s16>(mirror * FROM_X), -162, -82, 0};
    // The beam begins at a quarter of its length and is complete at level ONE. At level 2048 the
    // reach is 2560, which puts the end at z = -252 on the way from -82 to -355.
    const s32 reach = SHORTEST + level * 3 / 4;
    const auto along = [reach](s32 start, s32 end) {
        return static_cast<s16>(start + (end - start) * reach / ONE);
    };
    const SVECTOR to = {along(from.vx, mirror * TO_X), along(from.vy, -232), along(from.vz, -355), 0};
    EffectPoint root, end;
    // The end's depth is a divisor below, so 0 has to be turned away here. The phase stands still
    // while the beam isn't drawn.
    if (!effectProject(back, &from, &root) || !effectProject(back, &to, &end) || end.depth == 0) {
        return;
    }
    // Measured from straight up, the way the points are laid out. Screen y grows downwards, hence
    // root minus end in the second argument.
    const s32 turn = ratan2(end.x - root.x, root.y - end.y), sine = rsin(turn), cosine = rcos(turn);
    const s32 scale = gDisplayState.screenDistance;
    // The rim lies between twice and one and a half times as far out as its point. It is narrowest
    // at a quarter turn, and the phase starts over before it reaches half a turn.
    const s32 swell = 2 * ONE - rsin(phase) / 2;
    const auto corner = [&](s32 number) -> Corner {
        // Number 14, for example, is point 2 moved outwards and painted black.
        const BeamPoint& point = _gBeamPoints[number % BEAM_POINTS];
        const bool isRim = number >= BEAM_POINTS;
        const s32 factor = isRim ? swell : ONE;
        const s32 x = scale * (factor * point.x / ONE) / end.depth,
                  y = scale * (factor * point.y / ONE) / end.depth;
        const EffectPoint& middle = point.isEnd ? end : root;
        return {{static_cast<s16>(middle.x + ((x * cosine - y * sine) >> 12)),
                 static_cast<s16>(middle.y + ((x * sine + y * cosine) >> 12)), end.depth},
                isRim ? BLACK : _dimmed(point.color, level)};
    };
    // Both passes draw the same shape, so its light is added twice. The swell was taken before the
    // loop, so the phase steps made here show in the next frame.
    for (s32 time = 0; time != TWICE; time++) {
        phase = phase + PHASE_STEP < HALF_TURN ? phase + PHASE_STEP : 0;
        for (const auto& quad : _gBeamQuads) {
            const bool isWithin = &quad - _gBeamQuads < QUADS_WITHIN;
            _addQuad(corner(quad[0]), corner(quad[1]), corner(quad[2]), corner(quad[3]),
                     isWithin ? BLEND_ADD : BLEND_ADD_QUARTER, end.depth);
        }
    }
}

// --- A cone whose rim flickers, each part at a rate of its own

constexpr s32 _gConeRimPhaseRates[RIMS] = {128, 256, 324, 238, 455, 224, 348, 380,
                                           155, 370, 445, 317, 288, 200, 426, 222};
constexpr s32 PHASE_MASK = 0x3FFF;
// The cones start as if they had already run for 9 and 17 frames, which keeps them from flickering
// alike.
constexpr s32 _gConeStarts[CONES] = {9, 17};

void _drawCone(const MATRIX& back, s32 level, s32 (&phases)[RIMS]) {
    constexpr s32 FULL_LEVEL = 1024;
    // Full brightness is reached at a quarter of the unfolding, in the sixteenth frame at 68 a
    // frame.
    const u8 brightness = static_cast<u8>(std::min(level, FULL_LEVEL) * 255 / FULL_LEVEL);
    const CVECTOR yellow = {brightness, brightness, 0, 0};
    EffectPoint inner[RIMS], outer[RIMS];
    bool isSeen = true;
    for (s32 i = 0; i != RIMS; i++) {
        const s32 sine = rsin(i * ONE / RIMS), cosine = rcos(i * ONE / RIMS);
        const auto place = [&](s32 wide, s32 deep) {
            return shortVector(wide * cosine >> 12, (wide / 2 * sine >> 12) - 164, deep);
        };
        const SVECTOR near = place(150, -83), far = place(250, (100 * rsin(phases[i] / 4) >> 12) - 280);
        // One point that can't be projected hides the whole cone. The loop still goes on, so the
        // phases advance for the unseen cone too.
        isSeen &= effectProject(back, &near, &inner[i]) && effectProject(back, &far, &outer[i]);
        phases[i] = (phases[i] + _gConeRimPhaseRates[i]) & PHASE_MASK;
    }
    for (s32 i = 0; isSeen && i != RIMS; i++) {
        // The last point joins up with the first to close the ring. Black adds no light, so the
        // yellow fades out towards the outer edge.
        const s32 next = (i + 1) % RIMS;
        _addQuad({inner[i], yellow}, {inner[next], yellow}, {outer[i], BLACK}, {outer[next], BLACK},
                 BLEND_ADD_QUARTER, outer[i].depth);
    }
}

// --- The task

void _wingsTask(Task* task) {
    if (task->state == 0) {
        Wings* const wings = enemyAllocWork<Wings>(nullptr, task);
        // The state stays 0 when there is no memory, so the next call tries again.
        if (!wings) {
            return;
        }
        task->state = 1;
        task->release = _release;
        const TmdSource& source = *task->extra.tmd->source;
        // Has to happen before _unfold writes to the model for the first time.
        std::copy_n(source.verts, _vertexCount(source), wings->unfolded);
        for (s32 cone = 0; cone != CONES; cone++) {
            for (s32 i = 0; i != RIMS; i++) {
                wings->conePhases[cone][i] = _gConeStarts[cone] * _gConeRimPhaseRates[i] & PHASE_MASK;
            }
        }
    }
    Wings& wings = workOf<Wings>(task);
    _unfold(task, wings);
    // The part follows its joint before its matrix is composed, and the beams and cones are
    // projected with that matrix.
    attachedPartFollow(task);
    task->extra.tmd->flags |= TMD_SEMI_TRANSPARENT;
    GfxCoord& back = rootOf(task);
    actorRenderComposeCoord(&back);
    for (s32 side = 0; side != SIDES; side++) {
        _drawBeam(back.workm, side, wings.level, wings.beamPhases[side]);
    }
    for (auto& phases : wings.conePhases) {
        _drawCone(back.workm, wings.level, phases);
    }
}
TaskDesc _gWingsTaskDesc[] = {taskRowWithModel(TASK_PRIORITY_PROP, _wingsTask, &_gWingsModel), TASK_ROW_END};

constexpr AttachedPart _gWings = {.row = 0, .joint = 3, .depth = 4, .hasOwnTextures = true};

} // namespace

void dilapidated_house::setWings(s32 areThere) {
    Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!heroine) {
        return;
    }
    // Old wings are removed in either case, so asking for wings twice starts the unfolding again
    // and doesn't add a second pair.
    if (Task* const wings = attachedPartOn(heroine, _gWings.joint)) {
        taskKill(wings);
    }
    if (areThere) {
        attachPart(heroine, _gWingsTaskDesc, _gWings);
    }
}
