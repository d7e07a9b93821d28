// Ostrane's shots, and the ball of fire that his grenade becomes.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

#include <algorithm>

// --- A shot: one frame

void helicopterLandingPadOstraneMuzzleFlashTask(Task* task) {
    // The task lives for a single call. The kill stands outside the condition, so a shot whose
    // turn comes while effects are not running ends unseen instead of flashing late.
    constexpr s32 LIGHT = 3, LIGHT_FRAMES = 4, SPARK = 384, STREAKS = 6;
    constexpr SVECTOR MUZZLE = {-512, 64, 0, 0};
    EffectWork& work = *effectWorkOf(task);
    if (gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING) {
        GfxCoord* const frame = effectCoordOf(task);
        effectStayWithParent(task, false);
        effectSpawn(EFFECT_IMPACT_SPARK, frame, SPARK, &MUZZLE);
        for (s32 i = 0; i != STREAKS; i++) {
            effectSpawn(EFFECT_OSTRANE_GOLEM_DEBRIS_STREAK, frame, 0, &MUZZLE);
            effectSpawn(EFFECT_PIXEL_SPARK, frame, 1, nullptr);
        }
        effectLightRoom(LIGHT, frame, LIGHT_FRAMES, {3072, 2048, 1024, 4000, 4800});
    }
    effectKillTask(&work, task);
}

// --- A splinter that glows: a line as long as its way in a frame. `scale` tells how long it lives, `angle`
// how red it is.

namespace {

constexpr s16 FRAMES_A_SCALE = 16;

void _beginStreak(EffectWork& streak) {
    // Replays count the random numbers: braces take them from left to right.
    const auto upTo = [](s32 start) { return static_cast<s16>(start - (randomNext() & 63)); };
    streak.move = SVECTOR{upTo(32), upTo(-16), upTo(32), 0};
    // Three of four live 16 frames, the fourth 32.
    streak.scale = randomNext() & 3 ? 1 : 2;
    // A shift for green: half of them get a quarter of the red, the others half of it.
    streak.angle = randomNext() & 1 ? 2 : 1;
}

void _drawStreak(const EffectWork& streak, const EffectPoint& from, const EffectPoint& to) {
    constexpr s32 FULL = 255;
    // Fades over just its own life: with scale 1 the light falls by 16 a frame, from 255 to 15 at
    // age 15, and with scale 2 by 8, from 255 to 7 at age 31. A longer life without a new shift
    // would take it below 0, and the cast to u8 would make it bright again.
    const s32 light = FULL - (streak.age << (5 - streak.scale)), depth = (from.depth + to.depth) / 2;
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    line->r0 = static_cast<u8>(light);
    line->g0 = static_cast<u8>(light >> streak.angle);
    line->b0 = static_cast<u8>(light >> 3);
    line->x0 = from.x, line->y0 = from.y;
    line->x1 = to.x, line->y1 = to.y;
    addPrim(otEntryAtDepth(depth), line);
    gpuSetPrimitiveBlendMode(line, BLEND_ADD, depth);
}

} // namespace

void helicopterLandingPadOstraneDebrisStreakTask(Task* task) {
    constexpr s16 GRAVITY = 6;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& streak = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        _beginStreak(streak);
        task->state = 1;
    }
    effectRecompose(frame);
    EffectPoint from, to;
    // The line runs from the place before the move to the place after it, so both must project;
    // otherwise the streak moves on undrawn.
    const bool isFromShown = effectProject(frame, &from);
    effectMoveBy(frame, streak.move);
    if (effectProject(frame, &to) && isFromShown) {
        _drawStreak(streak, from, to);
    }
    // The slowest start, -16, turns downwards after three frames: -10, -4, 2.
    streak.move.vy += GRAVITY;
    if (++streak.age >= FRAMES_A_SCALE * streak.scale) {
        effectKillTask(&streak, task);
    }
}

// --- The grenade's fire, and the smoke after it

void helicopterLandingPadOstraneImpactBurstTask(Task* task) {
    constexpr s32 FIRE = 1152;
    constexpr u32 THICK_SMOKE = 0x82004400, THIN_SMOKE = 0xD2004400;
    constexpr s16 SMOKES = 9, THINS = 51, ENDS = 61;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& burst = *effectWorkOf(task);
    // Counts from 1: the ball of fire comes in frame 1, frames 2 to 9 add nothing, 10 to 51 give a
    // thick puff each, 52 to 61 a thin one, and frame 62 ends it. The end must be tested before
    // the smoke, whose condition is also true then.
    const s16 frame = ++burst.age;
    if (frame == 1) {
        landingPadSpawnEffect(task, EFFECT_OSTRANE_EXPLOSION_FIREBALL, effectCoordOf(task), FIRE);
    } else if (frame > ENDS) {
        effectKillTask(&burst, task);
    } else if (frame > SMOKES) {
        effectSpawn(EFFECT_SMOKE_PUFF, effectCoordOf(task), frame > THINS ? THIN_SMOKE : THICK_SMOKE,
                    nullptr);
    }
}

// --- A ball of fire that throws off smaller ones. Its argument: bits 0-11 the size, 12-15 the frames for
// each picture, 24-27 how fast it drifts; with any of 28-31 it stays alone.

namespace {

constexpr u32 PACE_SHIFT = 12, DRIFT_SHIFT = 24, ALONE = 0xF0000000;
constexpr u16 PALETTES = 0x4385; // one for each picture

/// Fewer or more of them, as the frames count.
void _throwOff(Task* ball, s16 size) {
    // Both looks carry a drift, and a ball with a drift throws off none. That stops the chain
    // after one generation.
    constexpr u32 QUICK = 1 << PACE_SHIFT | 2 << DRIFT_SHIFT, SLOW = 2 << PACE_SHIFT | 1 << DRIFT_SHIFT;
    const s32 frame = gDisplayState.animFrame;
    const auto spawn = [ball, size](u32 look) {
        // Half of a size that fits in 12 bits fits too, so it can't spill into the bits of the
        // pace: 1152 gives 576.
        landingPadSpawnEffect(ball, EFFECT_OSTRANE_EXPLOSION_FIREBALL, effectCoordOf(ball),
                              static_cast<u32>(size / 2) | look);
    };
    // The low two bits of the frame decide: 0 gives none, 1 one quick and one slow, 2 two quick, 3
    // three quick and one slow.
    for (s32 i = 0; i != (frame & 3); i++) {
        spawn(QUICK);
    }
    if (frame & 1) {
        spawn(SLOW);
    }
}

void _beginBall(Task* task) {
    constexpr s16 USUAL_SIZE = 768, USUAL_PACE = 2;
    EffectWork& ball = *effectWorkOf(task);
    const u32 argument = task->spawnArg1.unsignedValue;
    const s16 size = static_cast<s16>(argument & 0xFFF), pace = static_cast<s16>(argument >> PACE_SHIFT & 15),
              drift = static_cast<s16>(argument >> DRIFT_SHIFT & 15);
    ball.scale = size ? size : USUAL_SIZE;
    ball.angle = static_cast<s16>(randomNext() & 0xFFF);
    // Never 0 after this, because the picture is found by dividing by it.
    ball.period = pace ? pace : USUAL_PACE;
    // Growth in a frame is a 128th of the size: 9 for 1152.
    ball.step = static_cast<s16>(ball.scale >> 7);
    if (drift) {
        const auto anyWay = [&ball, drift] {
            // The random factor runs from 16 to -15. For size 576 and drift 2 that is 18 * 2 = 36
            // at one end and -17 * 2 = -34 at the other, so larger balls drift faster.
            return static_cast<s16>(((16 - (randomNext() & 31)) * 8 * ball.scale >> 12) * drift);
        };
        const SVECTOR way = {anyWay(), anyWay(), anyWay(), 0};
        // With a parent the way is turned by it; without one it is taken as it is.
        ball.move = ball.parent ? effectTurned(ball.parent, way) : way;
    } else if (!(argument & ALONE)) {
        _throwOff(task, ball.scale);
    }
}

} // namespace

void helicopterLandingPadOstraneExplosionFireballTask(Task* task) {
    constexpr s16 LAST = EFFECT_CELLS_FLAME_BALL.count - 1;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& ball = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        _beginBall(task);
        task->state = 1;
    } else {
        // The first turn leaves the age at 0, so a ball lives LAST * period + 1 turns.
        ball.age++;
    }
    effectRecompose(frame);
    EffectPoint at;
    if (effectProject(frame, &at)) {
        // The last picture is shown once, since the ball ends in the turn that reaches it.
        const s32 picture = std::min<s32>(ball.age / ball.period, LAST);
        const EffectCell cell =
            effectCell(EFFECT_CELLS_FLAME_BALL, picture, static_cast<u16>(PALETTES + picture), BLEND_ADD);
        // Divided by the depth, so that it shrinks with distance.
        effectAddSprite(at, cell.span * ball.scale / at.depth, ball.angle, cell, nullptr);
    }
    effectMoveBy(frame, ball.move);
    ball.scale += ball.step;
    if (ball.age >= LAST * ball.period) {
        effectKillTask(&ball, task);
    }
}
