// Smoke over the main street: many puffs when one first sees it, then one after the other.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "rooms/saltreach_main_street/main_street.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr EffectStrip PUFF_CELLS = {704, 0, 128, 48, 48, 10, 5};
constexpr u16 PALETTE = 0x4383;

// 0 is none of the views with smoke, so after forgetSmoke() the first frame in such a view counts
// as a new sight of it.
u8 _gSmokeSeenIn; // the view of the frame before

/// An argument: bits 0 to 11 its size, 12 to 14 how many frames each picture stays, 16 to 23 its speed.
void _spawnPuff(Task* effects, s32 puff, s32 argument) {
    // The low eight bits add up to 255 to the size, and bit 12 may add one frame. FIRST, 0x103100,
    // gives size 256 to 511, 3 or 4 frames a picture and speed 16, with no carry from one field
    // into the next.
    constexpr s32 RANDOM = 0x10FF; // its size, and a frame more or less
    const s32 x = randomNext() % 300 - 1185, y = randomNext() % 600 - 1255, z = 10535 - randomNext() % 700;
    const SVECTOR at = shortVector(x, y, z);
    effectSpawn(puff, effectCoordOf(effects), argument + (randomNext() & RANDOM), &at);
}

void _begin(const Task* task) {
    constexpr s16 SPEED = 64;
    EffectWork& work = *effectWorkOf(task);
    const u32 argument = task->spawnArg1.unsignedValue;
    const s16 speed = static_cast<s16>(argument >> 16 & 255);
    work.scale = static_cast<s16>(argument & 0xFFF);
    // At least 1, because runPuff() divides the age by it.
    work.period = std::max<s16>(static_cast<s16>(argument >> 12 & 7), 1);
    work.angle = static_cast<s16>(randomNext() & 0xFFF);
    const s16 aside = static_cast<s16>(-(randomNext() & 127)),
              along = static_cast<s16>(128 - (randomNext() & 255));
    SVECTOR way = {aside, 0, along, 0};
    VectorNormalSS(&way, &way);
    work.move = effectScaled(way, speed ? speed : SPEED);
    work.index = work.age = 0;
}

void _draw(const Task* task) {
    constexpr s32 NEAREST = 64;
    const EffectWork& work = *effectWorkOf(task);
    EffectPoint at;
    // The size is divided by the depth, so a puff at or behind the near limit is left out: it
    // would divide by zero or fill the screen.
    if (effectProject(effectCoordOf(task), &at) && at.depth > NEAREST) {
        const EffectCell cell = effectCell(PUFF_CELLS, work.index, PALETTE, BLEND_ADD);
        effectAddSprite(at, work.scale * cell.span / at.depth, work.angle, cell, nullptr);
    }
}

} // namespace

void main_street::forgetSmoke(Task*) {
    _gSmokeSeenIn = 0;
}

void main_street::raiseSmoke(Task* effects, s32 puff, ViewSet views) {
    constexpr s32 PUFFS_AT_FIRST = 48, FIRST = 0x103100, LATER = 0x82100;
    const u8 view = viewGetMappedIndex();
    if (hasView(views, view)) {
        // A cut to the smoke shows a full cloud of 48 at once. While the view stays, one puff
        // follows on each odd frame.
        if (view != _gSmokeSeenIn) {
            for (s32 i = 0; i != PUFFS_AT_FIRST; i++) {
                _spawnPuff(effects, puff, FIRST);
            }
        } else if (gDisplayState.animFrame & 1) {
            _spawnPuff(effects, puff, LATER);
        }
    }
    _gSmokeSeenIn = view;
}

void main_street::runPuff(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    // The set-up has to come before drawing, which reads the scale and angle chosen there.
    if (task->state == 0) {
        _begin(task);
        task->state = 1;
    }
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    _draw(task);
    // A puff that may not move in this frame is still drawn, but it neither drifts nor ages.
    if (turn != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    effectMoveBy(frame, work.move);
    // The picture changes once in each period, and the puff ends after the last one: with a period
    // of 3 it lives three moving frames for each picture in the strip.
    if (++work.age % work.period == 0 && ++work.index == PUFF_CELLS.count) {
        effectKillTask(&work, task);
    }
}
