// What falls from the ceiling when the stinger moves there, and the patches that it leaves.
#include "actors/actor_341300/actor_341300.h"

#include "gameplay/effects/effect_shapes.h"
#include "main/memory/mem.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/particles/splinter.h"
#include "shared/scene/room_child.h"

namespace actor_341300 {

namespace {

// --- Shards

constexpr s16 CEILING = -2500;
// Handed to splinterFall() with every frame of a shard's fall.
constexpr s16 FALL = 8;
// Where shards break off, all at the height of CEILING. A burst names these by index, and the
// first is right under the place where the scene hangs the stinger.
constexpr struct { s16 x, z; } _gShardPoints[] = {{2090, 1440}, {2390, 1140}, {1900, 1100}, {1900, 1000}};

// The first run sets the shard up at its point and breaks it off; each later run lets it fall a
// step.
void _shardTask(Task* task) {
    GfxCoord& frame = *modelObjectFrameOf(task);
    if (task->state == 0) {
        auto* const shard = static_cast<Splinter*>(memCalloc(sizeof(Splinter), false));
        if (!shard) {
            taskKill(task);
            return;
        }
        // The emitter passes the number of the point as the spawn argument.
        const auto& [x, z] = _gShardPoints[task->spawnArg1.value];
        task->work = shard;
        task->state = 1;
        frame.parent = &gGfxViewCoord;
        placeAt(frame.coord, x, CEILING, z);
        splinterBreakOff(*shard);
        return;
    }
    // Y grows downwards, from -2500 at the ceiling to 0, so a value above 0 means the shard has
    // fallen through the level of the floor.
    if (frame.coord.t[1] > 0) {
        taskKill(task);
        return;
    }
    splinterFall(frame, *static_cast<Splinter*>(task->work), FALL);
}

// --- The emitter

constexpr s32 SHARDS = 10; // from each point

// Only the first pointCount entries of `points` count.
struct Burst {
    s16 after; // frames since the one before
    s8 points[2];
    u8 pointCount;
};
constexpr s32 BURSTS = 5;
// The count is tested before it is raised, so a 16 lets 16 frames pass and the burst comes on the
// 17th. The five bursts ask for 10, 10, 10, 20 and 20 shards.
constexpr Burst _gBursts[BURSTS] = {
    {0, {0}, 1}, {31, {0}, 1}, {16, {1}, 1}, {16, {3, 1}, 2}, {16, {3, 1}, 2}};

TaskDesc _gShard = taskRowWithCoord(TASK_PRIORITY_PROP, _shardTask);

/// Its state is the next burst.
void _emitterTask(Task* task) {
    // After the last burst the state equals BURSTS. That test must stand first, as it keeps the
    // index inside the table; the emitter then idles until it is ended.
    if (task->state == BURSTS || task->extraState.value++ < _gBursts[task->state].after) {
        return;
    }
    const Burst& burst = _gBursts[task->state++];
    task->extraState.value = 0;
    // With two points the shards take turns: 20 of them go to 3, 1, 3, 1 and so on, ten to each.
    for (s32 i = 0; i < SHARDS * burst.pointCount; i++) {
        const s32 point = burst.points[i % burst.pointCount];
        if (Task* const shard = taskSpawnFromTable(&_gShard, 0, point, task)) {
            // Shards hang from the emitter, not directly from the room.
            taskReparent(task, shard);
        }
    }
}
TaskDesc _gEmitter = taskRow(TASK_PRIORITY_PROP, _emitterTask);

// --- The patches

void _drawPatch(s16 left) {
    constexpr s16 HEIGHT = -3014, NEAR = 336, FAR = 384, WIDTH = 48;
    constexpr EffectCell PATCH = {.page = 0x97, .clut = 0x3E00, .u = 35, .v = 209, .span = 12};
    const s16 right = static_cast<s16>(left + WIDTH);
    // Far edge first, then the near one, each from left to right: a POLY_FT4 takes its corners in
    // this Z order, and going round the square would fold it.
    const SVECTOR corners[] = {
        {left, HEIGHT, FAR, 0}, {right, HEIGHT, FAR, 0}, {left, HEIGHT, NEAR, 0}, {right, HEIGHT, NEAR, 0}};
    if (POLY_FT4* const patch = effectAddQuad(gGfxViewCoord.workm, corners, PATCH, nullptr)) {
        SetSemiTrans(patch, 0);
    }
}

constexpr s32 PATCHES_END = -1;
constexpr s32 PATCHES_FLICKER = 60; // not drawn in this frame

} // namespace

void startDebris(s32 emitter) {
    if (emitter == 0) {
        roomChildSpawn(_gEmitter, 0, 0);
    }
}

void stopDebris(s32 emitter) {
    // The running emitter is found by its function among the room's children, so stopping one that
    // never started does nothing.
    if (Task* const task = emitter == 0 ? roomChild(_emitterTask) : nullptr) {
        taskKill(task);
    }
}

// The count goes up with every run and is never reset, so from 0 the patches are missing once, in
// the 60th run, and drawn in all others.
void patchesTask(Task* task) {
    if (task->state == PATCHES_END) {
        taskKill(task);
    } else if (++task->extraState.value != PATCHES_FLICKER) {
        _drawPatch(2060);
        _drawPatch(1863);
    }
}

void endPatches() {
    if (Task* const task = roomChild(patchesTask)) {
        // This only marks the task, which kills itself in its next run.
        task->state = PATCHES_END;
    }
}

} // namespace actor_341300
