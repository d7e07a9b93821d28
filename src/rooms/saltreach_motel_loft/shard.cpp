// A shard of the loft's skylight. It spins, falls, leaps once off the floor and fades.
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "rooms/kit/particles/splinter.h"
#include "vantic/libgte.h"

namespace {

enum ShardState : s32 { SHARD_IS_NEW, SHARD_FALLS, SHARD_SETTLES };

// Replays count the random numbers: braces take them from left to right.
void _begin(Task* task, EffectWork& shard) {
    // Gives -127 to 128, while down gives 0 to 127, which never throws a shard upwards because y
    // grows downwards. The throw below takes three random numbers in the order x, y, z.
    const auto aside = [] { return static_cast<s16>(128 - (randomNext() & 255)); };
    const auto down = [] { return static_cast<s16>(randomNext() & 127); };
    glassThrow(task, shard, {aside(), down(), aside(), 0});
    task->state = SHARD_FALLS;
}

void _draw(const GfxCoord& frame, s32 radius, u8 shade) {
    // 4096 stands for one, so HALF is the cosine and ASIDE the sine of a sixth of a turn. A radius
    // of 64 gives the corners (64, 0), (-32, 55) and (-32, -55).
    constexpr s32 NEAREST = 16, HALF = 2048, ASIDE = 3547; // the corners lie thirds of a turn apart
    const auto part = [radius](s32 length) { return static_cast<s16>(radius * length / 4096); };
    glassDraw(frame,
              {{part(4096), 0, 0, 0}, {part(-HALF), part(ASIDE), 0, 0}, {part(-HALF), part(-ASIDE), 0, 0}},
              shade, NEAREST);
}

/// True when it has met the floor.
bool _fly(GfxCoord* frame, EffectWork& shard) {
    constexpr s16 PULL = 384;
    // Scaling by -4096 turns the step round, which lets a shard that went through the floor be put
    // back exactly where it was.
    const SVECTOR step = effectScaled(shard.move, shard.step), back = effectScaled(step, -4096);
    gfxRotMatrixYXZ(&frame->coord, &shard.pos, 0);
    effectMoveBy(frame, step);
    _draw(*frame, shard.scale, static_cast<u8>(shard.index));
    if (frame->coord.t[1] <= 0) {
        shard.move.vy += PULL;
        return false;
    }
    // Taken back after drawing, so the next flight starts above the floor. The speed is halved and
    // its fall reversed: a vy of 1000 becomes -500.
    effectMoveBy(frame, back);
    shard.move = shortVector(shard.move.vx / 2, -shard.move.vy / 2, shard.move.vz / 2);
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
        // The index serves as the shade. From 64 it would be drawn at 60 down to 8, and at 4 the
        // shard is removed. What _fly answers no longer matters here, since there is no further
        // state to go to.
        shard.index -= FADES;
        if (shard.index > FADES) {
            _fly(frame, shard);
        } else {
            effectKillTask(&shard, task);
        }
    }
}
