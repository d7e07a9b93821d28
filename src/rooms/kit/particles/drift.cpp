/*
 * Unpacks one argument into a drifting effect's size, pace, speed and direction, then runs the
 * effect as an additive sprite. The first moving turn sets it up through driftBegin(); later ones
 * draw it, move it, change its speed downwards and step through its pictures until the strip ends
 * and the task is killed. The state lives in the effect's record, where `step` tells whether it
 * moves at all and `move` which way and how fast.
 */
#include "rooms/kit/particles/drift.h"

#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Replays count the random numbers: braces take them from left to right.

/// Ahead of the parent, a little to any side.
SVECTOR _aheadOf(const EffectWork& work) {
    // The z part is 0 to 255, so it can't point backwards, but it may be so small that the effect
    // hardly leaves ahead. The parent's matrix then turns the whole direction; without a parent it
    // stays as drawn.
    SVECTOR direction = {effectUpTo(16, 31), effectUpTo(16, 31), static_cast<s16>(randomNext() & 255), 0};
    if (work.parent) {
        ApplyMatrixSV(&work.parent->coord, &direction, &direction);
    }
    return direction;
}

/// Of any length.
SVECTOR _directionOf(u32 way, const EffectWork& work) {
    switch (way) {
    case DRIFT_UP_AND_ASIDE:
        return SVECTOR{effectUpTo(128, 255), effectUpTo(-64, 127), effectUpTo(128, 255), 0};
    case DRIFT_ANY_WAY:
        return driftAnyWay();
    case DRIFT_UPRIGHT:
        return SVECTOR{effectUpTo(16, 31), effectUpTo(0, 255), effectUpTo(16, 31), 0};
    case DRIFT_AS_SPAWNED:
        return work.pos;
    case DRIFT_LEVEL:
        return SVECTOR{effectUpTo(128, 255), 0, effectUpTo(128, 255), 0};
    default: // from rest
        return {};
    }
}

constexpr u32 WAY_SHIFT = 24, WAY_MASK = 15;

} // namespace

SVECTOR driftAnyWay() {
    return {effectUpTo(128, 255), effectUpTo(128, 255), effectUpTo(128, 255), 0};
}

// With `paceBits` 3 the argument 0x0764212C gives size 300, 2 frames for each picture, speed 100
// and way 7, which is DRIFT_SINKS.
void driftBegin(const Task* task, u32 paceBits, bool isAimed) {
    constexpr s16 SPEED = 64;
    EffectWork& work = *effectWorkOf(task);
    const u32 argument = task->spawnArg1.unsignedValue;
    const auto bits = [argument](u32 from, u32 count) {
        return static_cast<s16>(argument >> from & ((1u << count) - 1));
    };
    work.scale = bits(0, 12);
    // Drawn before the early return below, so an effect with a speed of its own uses up this
    // random number too.
    work.angle = static_cast<s16>(randomNext() & 0xFFF);
    // At least 1, because _run() divides the age by it.
    work.period = std::max<s16>(bits(12, paceBits), 1);
    work.age = 0;
    if (work.move.vx || work.move.vy || work.move.vz) {
        // `move` stays as it was given. `step` just has to differ from 0, or _run() wouldn't move
        // the effect.
        work.step = SPEED;
        return;
    }
    const u32 way = argument >> WAY_SHIFT & WAY_MASK;
    // DRIFT_STAYS overrides a speed in the argument. An effect that starts from rest still gets a
    // step, since _run() lets it gain speed only while `step` isn't 0.
    work.step = way == DRIFT_STAYS ? s16{0} : bits(16, 8) ? bits(16, 8) : SPEED;
    if (work.step) {
        SVECTOR direction = isAimed && way == DRIFT_SINKS ? _aheadOf(work) : _directionOf(way, work);
        VectorNormalSS(&direction, &direction);
        work.move = effectScaled(direction, work.step);
    }
}

// --- Sparks and clouds

namespace {

constexpr u32 SPARKS = 1u << 31;
constexpr EffectStrip CLOUD_CELLS = {704, 0, 112, 48, 48, 12, 5}, SPARK_CELLS = {768, 0, 128, 48, 48, 10, 5};
constexpr u16 PALETTE_DARK = 0x428F, PALETTE_SPARK = 0x43D0;
constexpr u16 PALETTES_CLOUD = 0x4380, ROW = 64; // one for each picture, in two rows

bool _isSpark(const Task* task) {
    return (task->spawnArg1.unsignedValue & SPARKS) != 0;
}

u16 _paletteOf(const Task* task, s32 cell) {
    const u32 choice = task->spawnArg1.unsignedValue >> 28 & 7;
    if (_isSpark(task)) {
        return choice ? PALETTE_DARK : PALETTE_SPARK;
    }
    // Cell 3 with choice 1 gives 0x4380 + 3 + 64 = 0x43C3, that picture's palette in the second
    // row. From choice 2 on, all pictures share the dark one.
    return static_cast<u16>(choice > 1 ? PALETTE_DARK : PALETTES_CLOUD + cell + (choice ? ROW : 0));
}

void _draw(const Task* task) {
    const EffectWork& work = *effectWorkOf(task);
    EffectPoint centre;
    if (effectProject(effectCoordOf(task), &centre)) {
        const EffectCell cell = effectCell(_isSpark(task) ? SPARK_CELLS : CLOUD_CELLS, work.index,
                                           _paletteOf(task, work.index), BLEND_ADD);
        effectAddSprite(centre, work.scale * cell.span / centre.depth, work.angle, cell, nullptr);
    }
}

/// What a frame adds to its speed downwards.
s32 _fall(const Task* task) {
    constexpr s32 FRAMES = 10;
    const bool sinks = (task->spawnArg1.unsignedValue >> WAY_SHIFT & WAY_MASK) == DRIFT_SINKS;
    // A sinking effect gains nothing at ages 1 to 9, 1 a frame at 10 to 19, then 2, and so on. The
    // others get a negative amount and so rise faster and faster, clouds twice as much as sparks.
    return sinks ? effectWorkOf(task)->age / FRAMES : _isSpark(task) ? -1 : -2;
}

void _run(Task* task, bool isAimed) {
    constexpr u32 PACE_BITS = 3;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    // In a turn that doesn't move, the picture stays on the screen, but age, place and speed stand
    // still.
    if (turn != EFFECT_TURN_MOVES) {
        _draw(task);
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    work.age++;
    if (task->state == 0) {
        driftBegin(task, PACE_BITS, isAimed);
        task->state = 1;
        return;
    }
    // Drawn before the move, so the sprite is first seen where it spawned.
    _draw(task);
    if (work.step) {
        effectMoveBy(frame, work.move);
        work.move.vy = static_cast<s16>(work.move.vy + _fall(task));
    }
    // With a period of 2 the picture changes at ages 2, 4, 6. The task ends as soon as the index
    // reaches the count, so no picture past the strip is drawn.
    if (work.age % work.period == 0 && ++work.index == (_isSpark(task) ? SPARK_CELLS : CLOUD_CELLS).count) {
        effectKillTask(&work, task);
    }
}

} // namespace

// `picture` picks both the cell and the palette. There is no record behind this cloud, so the
// caller keeps its place and size from frame to frame.
void driftDrawCloud(const GfxCoord* frame, s32 picture, s32 size, bool isDark) {
    EffectPoint centre;
    if (effectProject(frame, &centre)) {
        const u16 palette = static_cast<u16>(isDark ? PALETTE_DARK : PALETTES_CLOUD + picture);
        const EffectCell cell = effectCell(CLOUD_CELLS, picture, palette, BLEND_ADD);
        effectAddSprite(centre, size * cell.span / centre.depth, 0, cell, nullptr);
    }
}

void spriteDriftRun(Task* task) {
    _run(task, false);
}

void spriteDriftRunAimed(Task* task) {
    _run(task, true);
}
