// What falls from the ceiling when the stinger moves there, and the patches that it leaves.
#include "actors/actor_341300/actor_341300.h"

#include "gameplay/effects/effect_shapes.h"
#include "gameplay/models/model_object.h"
#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "main/tasks/task_rows.h"
#include "vantic/libgte.h"

namespace actor_341300 {

namespace {

// --- A shard: one triangle that spins and falls

constexpr s16 CEILING = -2500;
constexpr s32 FALL = 8;
constexpr struct { s16 x, z; } _gShardPoints[] = {{2090, 1440}, {2390, 1140}, {1900, 1100}, {1900, 1000}};

struct Actor341300ShardWork {
    SVECTOR rot, spin, vel;
    SVECTOR verts[3];
};

/// Draws the side first.
s16 _toEitherSide(s32 most) {
    const bool isPositive = randomNext() & 1;
    const s32 amount = randomNext() & most;
    return static_cast<s16>(isPositive ? amount : -amount);
}
s16 _spin() {
    const s16 spin = _toEitherSide(127);
    return static_cast<s16>(spin > 0 ? spin + 100 : spin - 100);
}
/// Shards differ a little.
s32 _more() {
    return randomNext() & 1 ? 2 : 0;
}
s32 _less() {
    return randomNext() & 1 ? 0 : 2;
}

/// Replays count the draws: the order of these lines matters.
void _shapeShard(Actor341300ShardWork& shard) {
    shard.vel = {_toEitherSide(31), _toEitherSide(31), _toEitherSide(31), 0};
    shard.spin = {_spin(), _spin(), _spin(), 0};
    const s32 wide = rsin(682) * 20 / 4096, high = rsin(341) * 20 / 4096;
    shard.verts[0].vy = static_cast<s16>(20 + _more());
    shard.verts[1].vx = static_cast<s16>(wide + _more());
    shard.verts[1].vy = static_cast<s16>(_less() - high - 2);
    shard.verts[2].vx = static_cast<s16>(_less() - wide - 2);
    shard.verts[2].vy = static_cast<s16>(_less() - high - 2);
}

void _drawShard(const GfxCoord& frame, const Actor341300ShardWork& shard) {
    EffectPoint points[3];
    for (s32 i = 0; i < 3; i++) {
        if (!effectProject(frame.workm, &shard.verts[i], &points[i])) {
            return;
        }
    }
    POLY_G3* const triangle = allocPrim<POLY_G3>();
    SetPolyG3(triangle);
    triangle->r0 = triangle->g0 = triangle->b0 = 16;
    triangle->r1 = triangle->g1 = triangle->b1 = 64;
    triangle->r2 = triangle->g2 = triangle->b2 = 128;
    triangle->x0 = points[0].x;
    triangle->y0 = points[0].y;
    triangle->x1 = points[1].x;
    triangle->y1 = points[1].y;
    triangle->x2 = points[2].x;
    triangle->y2 = points[2].y;
    addPrim(otEntryAtDepth(points[2].depth), triangle);
}

void _actor341300Emitter0ShardTask(Task* task) {
    GfxCoord& frame = *modelObjectFrameOf(task);
    if (task->state == 0) {
        auto* const shard =
            static_cast<Actor341300ShardWork*>(memCalloc(sizeof(Actor341300ShardWork), false));
        if (!shard) {
            taskKill(task);
            return;
        }
        const auto& [x, z] = _gShardPoints[task->spawnArg1.value];
        task->work = shard;
        task->state = 1;
        frame.parent = &gGfxViewCoord;
        frame.coord.t[0] = x;
        frame.coord.t[1] = CEILING;
        frame.coord.t[2] = z;
        _shapeShard(*shard);
        return;
    }
    auto& shard = *static_cast<Actor341300ShardWork*>(task->work);
    if (frame.coord.t[1] > 0) {
        taskKill(task);
        return;
    }
    shard.vel.vy += FALL;
    frame.coord.t[0] += shard.vel.vx;
    frame.coord.t[1] += shard.vel.vy;
    frame.coord.t[2] += shard.vel.vz;
    frame.composeStamp = 0;
    actorRenderComposeCoord(&frame);
    _drawShard(frame, shard);
    shard.rot.vx += shard.spin.vx;
    shard.rot.vy += shard.spin.vy;
    shard.rot.vz += shard.spin.vz;
    gfxRotMatrixYXZ(&frame.coord, &shard.rot, 1);
}

// --- The emitter

constexpr s32 SHARDS = 10; // from each point

struct Burst {
    s16 after; // frames since the one before
    s8 points[2];
    u8 pointCount;
};
constexpr s32 BURSTS = 5;
constexpr Burst _gBursts[BURSTS] = {
    {0, {0}, 1}, {31, {0}, 1}, {16, {1}, 1}, {16, {3, 1}, 2}, {16, {3, 1}, 2}};

void _actor341300Emitter0Task(Task* task);

enum DebrisRow : s32 { DEBRIS_EMITTER, DEBRIS_SHARD };
TaskDesc _gActor341300DebrisTaskDescriptors[] = {
    taskRow(TASK_PRIORITY_PROP, _actor341300Emitter0Task),
    taskRowWithCoord(TASK_PRIORITY_PROP, _actor341300Emitter0ShardTask),
};

/// Its state is the next burst.
void _actor341300Emitter0Task(Task* task) {
    if (task->state == BURSTS || task->extraState.value++ < _gBursts[task->state].after) {
        return;
    }
    const Burst& burst = _gBursts[task->state++];
    task->extraState.value = 0;
    for (s32 i = 0; i < SHARDS * burst.pointCount; i++) {
        const s32 point = burst.points[i % burst.pointCount];
        if (Task* const shard =
                taskSpawnFromTable(_gActor341300DebrisTaskDescriptors, DEBRIS_SHARD, point, task)) {
            taskReparent(task, shard);
        }
    }
}

Task* _emitter() {
    return taskChild(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), _actor341300Emitter0Task);
}

// --- The patches

void _drawPatch(s16 left) {
    constexpr s16 HEIGHT = -3014, NEAR = 336, FAR = 384, WIDTH = 48;
    constexpr EffectCell PATCH = {.page = 0x97, .clut = 0x3E00, .u = 35, .v = 209, .span = 12};
    const s16 right = static_cast<s16>(left + WIDTH);
    const SVECTOR corners[] = {
        {left, HEIGHT, FAR, 0}, {right, HEIGHT, FAR, 0}, {left, HEIGHT, NEAR, 0}, {right, HEIGHT, NEAR, 0}};
    if (POLY_FT4* const patch = effectAddQuad(gGfxViewCoord.workm, corners, PATCH, nullptr)) {
        SetSemiTrans(patch, 0);
    }
}

constexpr s32 PATCHES_END = -1;
constexpr s32 PATCHES_FLICKER = 60; // not drawn in this frame

} // namespace

void _actor341300StartDebrisEmitterCallback(s32 emitter) {
    Task* const room = gameGetTaskSlot(GAME_TASK_SLOT_ROOM);
    if (emitter != 0 || !room) {
        return;
    }
    if (Task* const task = taskSpawnFromTable(_gActor341300DebrisTaskDescriptors, DEBRIS_EMITTER, 0, 0)) {
        taskReparent(room, task);
    }
}

void _actor341300StopDebrisEmitterCallback(s32 emitter) {
    if (Task* const task = emitter == 0 ? _emitter() : nullptr) {
        taskKill(task);
    }
}

void _actor341300TexturedQuadsTask(Task* task) {
    if (task->state == PATCHES_END) {
        taskKill(task);
    } else if (++task->extraState.value != PATCHES_FLICKER) {
        _drawPatch(2060);
        _drawPatch(1863);
    }
}

void _actor341300RequestTexturedQuadsExit(s32) {
    if (Task* const task = taskChild(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), _actor341300TexturedQuadsTask)) {
        task->state = PATCHES_END;
    }
}

} // namespace actor_341300
