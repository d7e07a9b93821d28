// A shard of the loft's skylight. It spins, falls, leaps once off the floor and fades.
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

namespace {

enum ShardState : s32 { SHARD_IS_NEW, SHARD_FALLS, SHARD_SETTLES };

// In its record `move` is the way, `pos` the turn of a frame, `step` the speed, `index` the shade.

// Replays count the random numbers: braces take them from left to right.
void _begin(Task* task, EffectWork& shard) {
    const auto aside = [] { return static_cast<s16>(128 - (randomNext() & 255)); };
    const auto spin = [] { return static_cast<s16>(256 - (randomNext() & 511)); };
    const auto down = [] { return static_cast<s16>(randomNext() & 127); };
    shard.move = {aside(), down(), aside(), 0};
    VectorNormalSS(&shard.move, &shard.move);
    shard.step = static_cast<s16>(64 + (randomNext() & 63));
    shard.scale = static_cast<s16>(task->spawnArg1.value & 0xFFF);
    shard.index = static_cast<s16>(64 + (randomNext() & 127));
    shard.pos = {spin(), spin(), spin(), 0};
    task->state = SHARD_FALLS;
}

/// A triangle that glitters.
void _draw(const GfxCoord& frame, s32 radius, u8 shade) {
    constexpr s32 NEAREST = 16, HALF = 2048, ASIDE = 3547; // the corners lie thirds of a turn apart
    const auto part = [radius](s32 length) { return static_cast<s16>(radius * length / 4096); };
    const SVECTOR corners[] = {
        {part(4096), 0, 0, 0}, {part(-HALF), part(ASIDE), 0, 0}, {part(-HALF), part(-ASIDE), 0, 0}};
    EffectPoint at[3];
    for (s32 i = 0; i != 3; i++) {
        if (!effectProject(frame.workm, &corners[i], &at[i]) || at[i].depth < NEAREST) {
            return;
        }
    }
    POLY_F3* const triangle = allocPrim<POLY_F3>();
    SetPolyF3(triangle);
    triangle->r0 = triangle->g0 = triangle->b0 = shade;
    triangle->x0 = at[0].x, triangle->y0 = at[0].y;
    triangle->x1 = at[1].x, triangle->y1 = at[1].y;
    triangle->x2 = at[2].x, triangle->y2 = at[2].y;
    addPrim(otEntryAtDepth(at[0].depth), triangle);
    gpuSetPrimitiveBlendMode(triangle, randomNext() & 1, at[0].depth);
}

/// True when it has met the floor.
bool _fly(GfxCoord* frame, EffectWork& shard) {
    constexpr s16 PULL = 384;
    const SVECTOR step = effectScaled(shard.move, shard.step), back = effectScaled(step, -4096);
    gfxRotMatrixYXZ(&frame->coord, &shard.pos, 0);
    effectMoveBy(frame, step);
    _draw(*frame, shard.scale, static_cast<u8>(shard.index));
    if (frame->coord.t[1] <= 0) {
        shard.move.vy += PULL;
        return false;
    }
    effectMoveBy(frame, back);
    shard.move = {static_cast<s16>(shard.move.vx / 2), static_cast<s16>(-shard.move.vy / 2),
                  static_cast<s16>(shard.move.vz / 2), 0};
    return true;
}

} // namespace

void saltreachNightMotelLoftFallingShardTask(Task* task) {
    constexpr s16 FADES = 4;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& shard = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    switch (task->state) {
    case SHARD_IS_NEW:
        _begin(task, shard);
        break;
    case SHARD_FALLS:
        if (_fly(frame, shard)) {
            task->state = SHARD_SETTLES;
        }
        break;
    default:
        shard.index -= FADES;
        if (shard.index > FADES) {
            _fly(frame, shard);
        } else {
            effectKillTask(&shard, task);
        }
    }
}
