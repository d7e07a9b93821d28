// What flies through the pod tunnel: it unfolds, waits, and goes along its path on a beam, in smoke.
#include "actors/shelter_scenes.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// One key for each frame of flight. Both arrays are read with the same index, which must stay
// between 0 and 89.
constexpr s32 KEYS = 90;
SVECTOR _gActor141000FlightRotations[KEYS], _gActor141000FlightPositions[KEYS];
CY_ARRAY("actor_141000/_gActor141000FlightRotations", _gActor141000FlightRotations);
CY_ARRAY("actor_141000/_gActor141000FlightPositions", _gActor141000FlightPositions);
CY_MODEL("actor_141000", _gShelterB1PodAccessTunnelFlame, 1);

constexpr u32 THICK_SMOKE = 0x24200, THIN_SMOKE = 0x14200;

// The phases are gone through in this order, and none comes back. _begin sets neither phase nor
// scale nor frames, so the work has to come zeroed, and 0 has to stay UNFOLDS.
enum FlightPhase : u8 { UNFOLDS, WAITS, FLIES, HAS_ARRIVED };
struct FlightWork {
    s32 scale; // of its length
    // Counts the waiting first, and after a reset the keys of the path.
    s32 frames;
    FlightPhase phase;
};

// Writes the whole matrix anew from the key, which wipes any scaling of the frame before. The
// stamp is cleared so that the beam and the smoke see the new place.
void _place(Task* task, s32 key) {
    constexpr s32 ASIDE = 40;
    GfxCoord& root = rootOf(task);
    const SVECTOR& place = _gActor141000FlightPositions[key];
    gfxRotMatrixYXZ(&root.coord, &_gActor141000FlightRotations[key], 1);
    placeAt(root.coord, place.vx - ASIDE, place.vy, place.vz);
    root.composeStamp = 0;
}

// --- Smoke that stays where it has been

void _smokeTrailTask(Task* task) {
    constexpr s16 FRAMES_A_PUFF = 5;
    // Nothing else ends a trail, so each goes on puffing where it was left until the view is ready
    // or the event is skipped.
    if (gGameSession->viewReady || gGameSession->evtSkipped) {
        taskKill(task);
        return;
    }
    // The count is raised only while the actors run, so a halted scene does not bring the next
    // puff nearer.
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING &&
        ++task->killCountdown == FRAMES_A_PUFF) {
        task->killCountdown = 0;
        effectSpawn(EFFECT_SMOKE_PUFF, effectCoordOf(task), THIN_SMOKE, nullptr);
    }
}

// --- The beam: two layers, round at both ends

/// `size` is a radius, to be divided by the depth.
void _drawLayer(const EffectPoint& near, const EffectPoint& far, s32 size, const u8* middle, const u8* rim) {
    // Each end gets four points over half a circle, in steps of 2048 / 3 = 682: 0, 682, 1364 and
    // 2046.
    constexpr s32 CAP_POINTS = 4, POINTS = 2 * CAP_POINTS;
    constexpr s32 QUARTER = 1024, STEP = 2 * QUARTER / (CAP_POINTS - 1);
    const s32 axis = ratan2(far.x - near.x, far.y - near.y);
    GlowCorner ends[POINTS], around[POINTS];
    for (s32 i = 0; i != POINTS; i++) {
        const bool isNear = i < CAP_POINTS;
        const EffectPoint& end = isNear ? near : far;
        // The near half begins a quarter turn to one side of the axis and the far half a quarter
        // to the other. The last near point, at axis + 3070, is all but the same direction as the
        // first far one, at axis - 1024, so the outline runs on without crossing itself.
        const s32 angle = axis + (isNear ? QUARTER : -QUARTER) + i % CAP_POINTS * STEP;
        ends[i] = {end, middle};
        // A depth of 0 is taken as 1, so that the division holds.
        around[i] = {effectAround(end, size / std::max(end.depth, 1), angle), rim};
    }
    // Within a cap both inner corners are the same point and the quad is a wedge. From 3 to 4 and
    // from 7 back to 0 it spans the length of the beam, and so closes the sides.
    for (s32 i = 0; i != POINTS; i++) {
        const s32 next = (i + 1) % POINTS;
        effectAddGlowQuad(ends[i], ends[next], around[i], around[next], near.depth);
    }
}

/// Its `killCountdown` is the angle of its pulse.
void _cappedBeamTask(Task* task) {
    // The angle runs through half a turn, where the sine is not negative: 0, 64 and so on to 1984,
    // then 0 again, which makes 32 frames a pulse.
    constexpr s16 LENGTH = 960, PULSE_STEP = 64, PULSE_END = 2047;
    constexpr s32 SIZE = 2000;
    static constexpr u8 CORE[] = {160, 176, 200}, RIM[] = {64, 88, 112};
    GfxCoord& root = *effectCoordOf(task);
    if (task->state == 0) {
        // Hung on the flight's root, the beam moves with it, and its length along z grows as
        // _unfold stretches that axis.
        root.parent = &rootOf(task->parent);
        task->state = 1;
    }
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    task->killCountdown = static_cast<s16>(task->killCountdown + PULSE_STEP);
    if (task->killCountdown > PULSE_END) {
        task->killCountdown = 0;
    }
    const SVECTOR end = {0, 0, LENGTH, 0};
    EffectPoint near, far;
    if (!effectProject(root.workm, nullptr, &near) || !effectProject(root.workm, &end, &far)) {
        return;
    }
    const s32 pulse = rsin(task->killCountdown);
    // The wide layer fades outward from RIM. The core swells from 6000 to 12000 with the pulse,
    // and its edge has the colour of the wide layer's middle.
    _drawLayer(near, far, 10 * SIZE, RIM, nullptr);
    _drawLayer(near, far, 3 * SIZE + (3 * SIZE * pulse >> 12), CORE, RIM);
}

// --- The flight

void _begin(Task* task) {
    // Without work the state stays 0, so the phases below are never run on it.
    if (!enemyAllocWork<FlightWork>(nullptr, task)) {
        return;
    }
    rootOf(task).parent = &gGfxViewCoord;
    task->extra.tmd->flags = static_cast<u16>(task->extra.tmd->flags & ~TMD_HIDDEN);
    if (Task* const beam = taskSpawnFromTable(gActor141000FlightTasks, 1, 0, task)) {
        // Makes the beam a child of the flight, whose root it looks up through `parent`.
        taskReparent(task, beam);
    }
    task->state = 1;
}

void _unfold(Task* task, FlightWork& flight) {
    constexpr s32 STEP = 256;
    // 256 a frame reaches ONE, which is 4096, on the 16th call.
    flight.scale = std::min(flight.scale + STEP, ONE);
    if (flight.scale == ONE) {
        flight.phase = WAITS;
    }
    _place(task, 0);
    // The third column is where the z axis points, so only the length is scaled. This must follow
    // _place, which restores the full matrix; without it the shrinking would pile up from frame to
    // frame.
    for (s16(&row)[3] : rootOf(task).coord.m) {
        row[2] = static_cast<s16>(row[2] * flight.scale >> 12);
    }
}

void _fly(Task* task, FlightWork& flight) {
    constexpr s32 FRAMES_A_TRAIL = 8;
    flight.frames++;
    // The count goes from 1 to 90 but the last key is 89, so the final call holds the last place
    // while the phase changes. Trails are left at 8, 16 and so on to 88, eleven in all.
    _place(task, std::min(flight.frames, KEYS - 1));
    if (flight.frames == KEYS) {
        flight.phase = HAS_ARRIVED;
    } else if (flight.frames % FRAMES_A_TRAIL == 0) {
        // Spawned with no parent and hung on the view, so it stays behind. Only the position is
        // copied; the rotation is a plain one.
        if (const Task* const trail = taskSpawnFromTable(gActor141000FlightTasks, 2, 0, 0)) {
            GfxCoord& place = *effectCoordOf(trail);
            place.parent = &gGfxViewCoord;
            gfxRotMatrixY(&place.coord, 0, 1);
            std::ranges::copy(rootOf(task).coord.t, place.coord.t);
            place.composeStamp = 0;
        }
    }
}

void _flightControllerTask(Task* task) {
    constexpr s32 FRAMES_WAITED = 31;
    if (task->state == 0) {
        _begin(task);
        return;
    }
    if (gGameSession->viewReady) {
        taskKill(task);
        return;
    }
    FlightWork& flight = workOf<FlightWork>(task);
    if (flight.phase == UNFOLDS) {
        _unfold(task, flight);
    } else if (flight.phase == WAITS && ++flight.frames == FRAMES_WAITED) {
        // _fly uses this as its key, so the waiting must not be left in it.
        flight.frames = 0;
        flight.phase = FLIES;
    } else if (flight.phase == FLIES) {
        _fly(task, flight);
    }
    // A puff every other frame in all phases, the waiting and the arrival included.
    if (gDisplayState.animFrame & 1) {
        effectSpawn(EFFECT_SMOKE_PUFF, &rootOf(task), THICK_SMOKE, nullptr);
    }
}

} // namespace

// The spawns above use 1 for the beam and 2 for a trail, so the order is fixed.
TaskDesc gActor141000FlightTasks[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, _flightControllerTask, &_gShelterB1PodAccessTunnelFlame),
    taskRowWithCoord(TASK_PRIORITY_PROP, _cappedBeamTask),
    taskRowWithCoord(TASK_PRIORITY_PROP, _smokeTrailTask),
    TASK_ROW_END,
};
