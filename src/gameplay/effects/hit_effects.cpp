// Emitters that follow what was hit, and let puffs of blood or smoke out of it.
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr s32 EFFECT_HIT_PUFF_TICKS_PER_DURATION_UNIT = 3;
// Each full 768 of width adds one more puff per tick.
constexpr s32 EFFECT_HIT_PUFF_WIDTH_PER_PARTICLE = 768;
constexpr s32 EFFECT_HIT_PUFF_CHILD_ARGUMENT = 0x11200;
constexpr s32 EFFECT_HIT_PUFF_CHILD_PERIOD_BIT = 0x1000;

constexpr s32 EFFECT_SPLATTER_DURATION_SHIFT = 2;
constexpr s32 EFFECT_SPLATTER_SPEED_NUMERATOR = 3;
constexpr s32 EFFECT_SPLATTER_SPEED_SHIFT = 4;
constexpr s32 EFFECT_SPLATTER_DECAY_BIAS = 5;
constexpr s32 EFFECT_SPLATTER_PUFF_ARGUMENT = 0x12200;

constexpr s32 EFFECT_HIT_SMOKE_DURATION_SHIFT = 2;
constexpr u32 EFFECT_HIT_SMOKE_ARGUMENT_BASE = 0x80021400;

/// True in the frames in which it spawns.
bool _followParent(Task* task, bool keepsRotation) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return false;
    }
    if (task->state == 0) {
        effectStayWithParent(task, keepsRotation);
    } else {
        effectRecompose(effectCoordOf(task));
    }
    return turn == EFFECT_TURN_MOVES;
}

// On true the task has been killed, so the caller must return at once and leave the work record
// alone.
bool _isOver(Task* task, s32 lifetime) {
    EffectWork& work = *effectWorkOf(task);
    if (work.age < lifetime) {
        return false;
    }
    effectKillTask(&work, task);
    return true;
}

SVECTOR _splatterDirection(const SVECTOR& towards) {
    SVECTOR direction = towards;
    // A zero vector has no direction to normalise, so each component is drawn at random from -2048
    // to 2047 instead.
    if (!(direction.vx | direction.vy | direction.vz)) {
        for (s16* component : {&direction.vx, &direction.vy, &direction.vz}) {
            *component = static_cast<s16>((randomNext() & 0xFFF) - 2048);
        }
    }
    VectorNormalSS(&direction, &direction);
    return direction;
}

} // namespace

void effectHitPuffEmitterTask(Task* task) {
    if (!_followParent(task, false)) {
        return;
    }
    // Set only after a moving turn, so the emitter stays with its parent through turns in which
    // nothing spawns.
    task->state = 1;
    const TaskArgHalves argument = task->spawnArg1.halves;
    if (_isOver(task, EFFECT_HIT_PUFF_TICKS_PER_DURATION_UNIT * argument.high)) {
        return;
    }
    // At least 1, because a width of 0 would divide by zero in the remainder below.
    const s32 width = std::max<s32>(argument.low, 1);
    // The bound is inclusive: a low half of 0 gives one puff a tick, 768 gives two and 1536 three.
    for (s32 i = 0; i <= argument.low / EFFECT_HIT_PUFF_WIDTH_PER_PARTICLE; i++) {
        SVECTOR offset = {};
        for (s16* component : {&offset.vx, &offset.vy, &offset.vz}) {
            *component = static_cast<s16>(randomNext() % width - width / 2);
        }
        // This has to be added, not or-ed: bit 12 is already set in 0x11200, and the carry is what
        // makes the second value 0x12200.
        const s32 period = randomNext() & EFFECT_HIT_PUFF_CHILD_PERIOD_BIT;
        effectSpawn(EFFECT_HIT_PUFF, effectCoordOf(task), EFFECT_HIT_PUFF_CHILD_ARGUMENT + period, &offset);
    }
    effectWorkOf(task)->age++;
}

void effectHitSplatterSprayTask(Task* task) {
    if (!_followParent(task, true)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    const TaskArgHalves argument = task->spawnArg1.halves;
    // The record's position arrives holding the direction to spray in, or zero for a random one.
    // Direction and speed are fixed here once; a low half of 1600 gives 1600 * 3 >> 4 = 300.
    if (task->state == 0) {
        task->state = 1;
        work.scale =
            static_cast<s16>(argument.low * EFFECT_SPLATTER_SPEED_NUMERATOR >> EFFECT_SPLATTER_SPEED_SHIFT);
        work.move = _splatterDirection(work.pos);
    }
    if (_isOver(task, argument.high << EFFECT_SPLATTER_DURATION_SHIFT)) {
        return;
    }
    // Each later one is thrown more slowly.
    if (EffectWork* const puff =
            effectSpawn(EFFECT_HIT_PUFF, effectCoordOf(task), EFFECT_SPLATTER_PUFF_ARGUMENT, nullptr)) {
        // With a low half of 1600 and a high half of 5, the puffs start at 300 and lose 10 a tick,
        // so the last, at age 19, gets 110. If no puff could be spawned, the age still advances
        // and the later ones keep their speeds.
        puff->move =
            effectScaled(work.move, work.scale - work.age * (argument.high + EFFECT_SPLATTER_DECAY_BIAS));
    }
    work.age++;
}

void effectHitSmokeEmitterTask(Task* task) {
    if (!_followParent(task, true)) {
        return;
    }
    task->state = 1;
    EffectWork& work = *effectWorkOf(task);
    const TaskArgHalves argument = task->spawnArg1.halves;
    // Counted before the check, unlike in the two emitters above, so a high half of 1 ends on the
    // fourth tick after three puffs.
    work.age++;
    if (_isOver(task, argument.high << EFFECT_HIT_SMOKE_DURATION_SHIFT)) {
        return;
    }
    // A quarter of the low half goes into the low bits of the child's argument: 400 adds 100.
    effectSpawn(EFFECT_SMOKE_PUFF | EFFECT_WITHOUT_LIMIT, effectCoordOf(task),
                EFFECT_HIT_SMOKE_ARGUMENT_BASE + (argument.low >> 2), &work.move);
}
