// What sprays out of the woman in the toilet: for some frames a puff in each, every one slower than the one
// before.
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "rooms/saltreach_toilet/toilet.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

using toilet::PUFF_CELLS, toilet::PUFF_PALETTE;

// Replays count the random numbers: braces take them from left to right.
SVECTOR _anyWay(s32 start, s32 mask) {
    const auto next = [=] { return static_cast<s16>((randomNext() & mask) - start); };
    return {next(), next(), next(), 0};
}

/// A puff's argument, bit by bit
struct Puff {
    s16 size, period; // frames for each picture
    bool goesAnyWay;
    bool speedIsOfSize; // the way that it is given counts so much the more, the larger it is
};
Puff _puffOf(const Task* task) {
    const u32 word = task->spawnArg1.unsignedValue;
    const s32 period = static_cast<s32>(word << 16) >> 28; // four bits with a sign
    return {static_cast<s16>(word & 0xFFF), static_cast<s16>(period ? period : 1), (word >> 20 & 1) != 0,
            (word >> 24 & 1) != 0};
}

enum PuffState : s32 { PUFF_IS_UNSEEN, PUFF_STAYS, PUFF_FLIES };

void _start(Task* task, const Puff& puff) {
    EffectWork& work = *effectWorkOf(task);
    work.angle = static_cast<s16>(randomNext() & 0xFFF);
    if (puff.goesAnyWay) {
        work.move = _anyWay(16, 31);
    }
    if (puff.speedIsOfSize) {
        work.move = effectScaled(work.move, puff.size * 4);
    }
    task->state = work.move.vx || work.move.vy || work.move.vz ? PUFF_FLIES : PUFF_STAYS;
}

} // namespace

void saltreachToiletSprayEmitterTask(Task* task) {
    constexpr s16 SPEED = 48;
    constexpr s32 PUFF = 0x11180;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        const SVECTOR& way = work.pos;
        const bool hasWay = way.vx || way.vy || way.vz;
        work.move = hasWay ? way : _anyWay(2048, 0xFFF);
        VectorNormalSS(&work.move, &work.move);
        effectStayWithParent(task, false);
        task->state = 1;
    }
    effectRecompose(frame);
    if (EffectWork* const puff = effectSpawn(EffectRow::saltreachToiletJetPuffTask, frame, PUFF, nullptr)) {
        puff->move = effectScaled(work.move, SPEED - work.age);
    }
    if (++work.age >= task->spawnArg1.halves.low) {
        effectKillTask(&work, task);
    }
}

void saltreachToiletJetPuffTask(Task* task) {
    constexpr s32 NEAREST = 16;
    constexpr s16 FALLS = 3;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const Puff puff = _puffOf(task);
    effectRecompose(frame);
    EffectPoint at;
    if (effectProject(frame, &at) && at.depth > NEAREST) {
        if (task->state == PUFF_IS_UNSEEN) {
            _start(task, puff);
        }
        const s32 picture = std::clamp(work.age / puff.period, 0, PUFF_CELLS.count - 1);
        const EffectCell cell = effectCell(PUFF_CELLS, picture, PUFF_PALETTE, BLEND_ADD);
        effectAddSprite(at, puff.size * cell.span / at.depth, work.angle, cell, nullptr);
    }
    if (turn == EFFECT_TURN_HELD) {
        return;
    }
    if (task->state == PUFF_FLIES) {
        effectMoveBy(frame, work.move);
        work.move.vy += FALLS;
    }
    if (++work.age >= PUFF_CELLS.count * puff.period) {
        effectKillTask(&work, task);
    }
}
