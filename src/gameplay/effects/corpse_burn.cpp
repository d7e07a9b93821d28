// A dead creature burns away: bursts of flames that creep over the ground, and smoke that rises from them.
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// --- The burn. All burns of a room share one sound: rumbleCount tells how many there are.

enum CorpseBurnState : s32 {
    EFFECT_CORPSE_BURN_NEW = 0,
    EFFECT_CORPSE_BURN_EMITTING = 1,
    EFFECT_CORPSE_BURN_LINGERING = 2,
};
constexpr s32 EFFECT_CORPSE_BURN_SOUND = 13, BURN_SOUND_IN_ROOM = 0xFF0D;
constexpr s32 EFFECT_CORPSE_BURN_SINGLE_FLAME_ARGUMENT = 0, EFFECT_CORPSE_BURN_SINGLE_FLAME_TUNING = 1;
constexpr s32 EFFECT_CORPSE_BURN_FLAMES_PER_BURST = 3;
constexpr s16 EFFECT_CORPSE_BURN_BURST_WAIT_TICKS = 9;
constexpr s16 EFFECT_CORPSE_BURN_LINGER_TICKS = 101;

// Runs when the task is released. A cancelled room has already set the count to 0, and without the
// test for it the count would go negative: the next burn would then not find 0 and stay silent.
void _releaseBurn(Task* task) {
    s16& burns = gRoomEffectState->rumbleCount;
    if (burns > 0 && --burns == 0) {
        sndEvtRequestScriptStop(BURN_SOUND_IN_ROOM, 1);
    }
    effectRelease(task);
}

// The release is set in the same step as the count goes up, so each counted burn is uncounted.
// Only a burn that finds the count at 0 starts the sound, at its own place.
void _startBurn(Task* task, const GfxCoord* frame) {
    if (gRoomEffectState->rumbleCount++ == 0) {
        worldCoordPlaySound(frame, EFFECT_CORPSE_BURN_SOUND);
    }
    task->release = _releaseBurn;
    task->state = EFFECT_CORPSE_BURN_EMITTING;
}

// In the burn's record scale tells whether the burst of this round is out, angle counts the wait,
// index the rounds. With an argument of 2, three flames come on ticks 1 and 11, each time followed
// by nine ticks of waiting, and lingering begins at tick 20. The argument is also the tuning of
// each flame, so more bursts mean bigger flames.
void _emitFlames(Task* task, EffectWork& work, GfxCoord* frame) {
    const s32 bursts = task->spawnArg1.value;
    if (bursts == EFFECT_CORPSE_BURN_SINGLE_FLAME_ARGUMENT) {
        effectSpawn(EffectRow::effectDeathFlameTask, frame, EFFECT_CORPSE_BURN_SINGLE_FLAME_TUNING, nullptr);
        task->state = EFFECT_CORPSE_BURN_LINGERING;
    } else if (work.scale == 0) {
        for (s32 i = 0; i < EFFECT_CORPSE_BURN_FLAMES_PER_BURST; i++) {
            effectSpawn(EffectRow::effectDeathFlameTask, frame, bursts, nullptr);
        }
        work.scale = 1;
    } else if (++work.angle >= EFFECT_CORPSE_BURN_BURST_WAIT_TICKS) {
        work.scale = work.angle = 0;
        if (++work.index >= bursts) {
            task->state = EFFECT_CORPSE_BURN_LINGERING;
        }
    }
}

// --- A flame. In its record: scale the phase of its flicker, angle the brightness, period the height
// (upwards negative), step the radius, move.vz how fast it still creeps.

enum DeathFlameState : s32 {
    EFFECT_DEATH_FLAME_NEW = 0,
    EFFECT_DEATH_FLAME_CREEPING = 1,
    EFFECT_DEATH_FLAME_DYING = 2,
};
constexpr s32 EFFECT_DEATH_FLAME_BRIGHTNESS_MASK = 15, EFFECT_DEATH_FLAME_BRIGHTNESS_BASE = 8;
constexpr s32 EFFECT_DEATH_FLAME_HEIGHT_TUNING_SHIFT = 4, EFFECT_DEATH_FLAME_HEIGHT_JITTER_MASK = 127;
constexpr s32 EFFECT_DEATH_FLAME_RADIUS_BASE = 192, EFFECT_DEATH_FLAME_RADIUS_PER_TUNING = 24;
constexpr s32 EFFECT_DEATH_FLAME_HEADING_MASK = 0xFF0;
constexpr s32 EFFECT_DEATH_FLAME_CREEP_SEED_MASK = 31, EFFECT_DEATH_FLAME_CREEP_RANGE_PER_TUNING = 3;
constexpr s32 EFFECT_DEATH_FLAME_CREEP_BASE = 7, EFFECT_DEATH_FLAME_CREEP_INTERVAL_MASK = 3;
constexpr s16 EFFECT_DEATH_FLAME_DIE_START_TICK = 129;
constexpr s16 EFFECT_DEATH_FLAME_HEIGHT_STEP = 2, EFFECT_DEATH_FLAME_RADIUS_STEP = 2;
// Added to the wisp's size: the two bits are its ticks per frame less one, here 4 ticks.
constexpr s32 EFFECT_DEATH_FLAME_WISP_PERIOD_BITS = 0x3000;

constexpr s32 EFFECT_DEATH_FLAME_HEIGHT_ANGLE_SHIFT = 6, EFFECT_DEATH_FLAME_HEIGHT_WAVE_SHIFT = 8;
constexpr s32 EFFECT_DEATH_FLAME_FLICKER_HALF_PERIOD = 16, EFFECT_DEATH_FLAME_FLICKER_MASK = 15;
constexpr s32 EFFECT_DEATH_FLAME_VERTEX_COUNT = 12, EFFECT_DEATH_FLAME_ANGLE_STEP = 341;
constexpr s32 EFFECT_DEATH_FLAME_TOP_INSET = 64;

void _addFace(const SVECTOR& a, const SVECTOR& b, const SVECTOR& c, const SVECTOR& d, u8 brightness) {
    DVECTOR places[4];
    s32 depthCue, flag;
    const s32 depth =
        RotAverage4(&a, &b, &c, &d, &places[0], &places[1], &places[2], &places[3], &depthCue, &flag);
    // A negative flag reports a failed projection. It is looked at before allocPrim(), so a
    // dropped face takes no primitive.
    if (flag < 0) {
        return;
    }
    POLY_F4* const face = allocPrim<POLY_F4>();
    SetPolyF4(face);
    // Red, half as much green and a quarter of blue: 20 gives 20, 10 and 5.
    face->r0 = brightness;
    face->g0 = brightness >> 1;
    face->b0 = brightness >> 2;
    face->x0 = places[0].vx, face->y0 = places[0].vy;
    face->x1 = places[1].vx, face->y1 = places[1].vy;
    face->x2 = places[2].vx, face->y2 = places[2].vy;
    face->x3 = places[3].vx, face->y3 = places[3].vy;
    addPrim(otEntryAtDepth(depth), face);
    gpuSetPrimitiveBlendMode(face, BLEND_ADD, depth);
}

// A triangle wave over 32 frames: from an angle of 20 it climbs to 35 in 16 frames and falls back
// to 20 in the next 16. The random phase in scale keeps the flames from flickering together.
s32 _flicker(const EffectWork& work) {
    const s32 phase = static_cast<s32>(static_cast<u32>(work.scale) + gDisplayState.animFrame);
    const s32 wave = phase & EFFECT_DEATH_FLAME_FLICKER_MASK;
    return phase & EFFECT_DEATH_FLAME_FLICKER_HALF_PERIOD
               ? work.angle - wave + EFFECT_DEATH_FLAME_FLICKER_MASK
               : work.angle + wave;
}

/// A low crown: a ring on the ground, and a narrower one above, between whose points the faces stand. One
/// sees through it, so each face is drawn from both sides.
void _effectDrawDeathFlame(const EffectWork& work, const GfxCoord* coord) {
    // The sine adds up to 16 either way, over 64 ticks of age.
    const s32 height = work.period + (rsin(work.age << EFFECT_DEATH_FLAME_HEIGHT_ANGLE_SHIFT) >>
                                      EFFECT_DEATH_FLAME_HEIGHT_WAVE_SHIFT);
    const u8 brightness = static_cast<u8>(_flicker(work));
    SVECTOR base[6], top[6];
    // Even points go to the ground ring, odd ones to the upper, so the upper ring stands a twelfth
    // of a turn further on.
    for (s32 i = 0; i < EFFECT_DEATH_FLAME_VERTEX_COUNT; i++) {
        const bool isTop = i & 1;
        const s32 radius = isTop ? work.step - EFFECT_DEATH_FLAME_TOP_INSET : work.step;
        const s32 angle = i * EFFECT_DEATH_FLAME_ANGLE_STEP;
        SVECTOR* const ring = isTop ? top : base;
        ring[i / 2] = shortVector(radius * rcos(angle) >> 12, isTop ? height : 0, radius * rsin(angle) >> 12);
    }
    SetRotMatrix(&coord->workm);
    SetTransMatrix(&coord->workm);
    for (s32 i = 0; i < 6; i++) {
        const s32 next = (i + 1) % 6;
        _addFace(base[i], base[next], top[i], top[next], brightness);
    }
    // The four corners of a POLY_F4 go in a Z, not round: these two close the upper hexagon as
    // 0-1-2-3 and 3-4-5-0.
    _addFace(top[0], top[1], top[3], top[2], brightness);
    _addFace(top[3], top[4], top[0], top[5], brightness);
}

void _beginFlame(Task* task, EffectWork& work, GfxCoord* frame) {
    // At least 1, as the creeping speed below is taken modulo three times the tuning, and 0 would
    // divide by zero.
    const s32 tuning = std::max(task->spawnArg1.value, 1);
    work.age = 1;
    // One random number serves four values through different masks; only the height draws its own.
    const s32 seed = randomNext();
    work.scale = static_cast<s16>(seed);
    work.angle =
        static_cast<s16>((seed & EFFECT_DEATH_FLAME_BRIGHTNESS_MASK) + EFFECT_DEATH_FLAME_BRIGHTNESS_BASE);
    work.period = static_cast<s16>(-(tuning << EFFECT_DEATH_FLAME_HEIGHT_TUNING_SHIFT) -
                                   (randomNext() & EFFECT_DEATH_FLAME_HEIGHT_JITTER_MASK));
    work.step =
        static_cast<s16>(EFFECT_DEATH_FLAME_RADIUS_BASE + EFFECT_DEATH_FLAME_RADIUS_PER_TUNING * tuning);
    constexpr s32 REPLACE = 1; // it stands upright, however the body lies
    gfxRotMatrixY(&frame->coord, seed & EFFECT_DEATH_FLAME_HEADING_MASK, REPLACE);
    effectRecompose(frame);
    task->state = EFFECT_DEATH_FLAME_CREEPING;
    // For a tuning of 1 the speed lies between 7 and 9, for 2 between 7 and 12.
    work.move = {0, 0,
                 static_cast<s16>((seed & EFFECT_DEATH_FLAME_CREEP_SEED_MASK) %
                                      (EFFECT_DEATH_FLAME_CREEP_RANGE_PER_TUNING * tuning) +
                                  EFFECT_DEATH_FLAME_CREEP_BASE),
                 0};
    _effectDrawDeathFlame(work, frame);
    // Size and ticks share one argument: tuning 1 gives 3 * 216 = 648 in the low twelve bits. Up
    // to a tuning of 48 the size stays below 4096; beyond that it would run into the bits for the
    // ticks.
    effectSpawn(EffectRow::effectSpriteTaskA7, frame, 3 * work.step + EFFECT_DEATH_FLAME_WISP_PERIOD_BITS,
                nullptr);
}

void _creep(Task* task, EffectWork& work, GfxCoord* frame) {
    const s16 before = work.age++;
    if (work.move.vz) {
        // One less at ages 2, 6, 10 and so on, so a speed of 9 is used up at age 34. The test for
        // zero above keeps the flame from creeping backwards.
        work.move.vz -= (before & EFFECT_DEATH_FLAME_CREEP_INTERVAL_MASK) == 2;
        work.pos = effectTurned(frame, work.move);
        effectMoveBy(frame, work.pos);
    }
    if (work.age >= EFFECT_DEATH_FLAME_DIE_START_TICK) {
        task->state = EFFECT_DEATH_FLAME_DYING;
    }
}

/// It sinks while it widens. False once it is out.
bool _sink(EffectWork& work) {
    work.angle -= !(work.age++ & 1);
    work.period += EFFECT_DEATH_FLAME_HEIGHT_STEP;
    work.step += EFFECT_DEATH_FLAME_RADIUS_STEP;
    return work.period < 0 && work.angle >= 1;
}

// --- The smoke

constexpr s32 EFFECT_RISING_WISP_FRAME_COUNT = 8;
constexpr u8 EFFECT_RISING_WISP_BRIGHTNESS = 96;

} // namespace

void effectCorpseBurnTask(Task* task) {
    // Looked at before the turn, so the sound also falls silent when effectTakeTurn() lets the
    // burn do nothing more.
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        sndEvtRequestScriptStop(BURN_SOUND_IN_ROOM, 1);
        gRoomEffectState->rumbleCount = 0;
    }
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    if (task->state == EFFECT_CORPSE_BURN_NEW) {
        _startBurn(task, frame);
    }
    if (task->state == EFFECT_CORPSE_BURN_EMITTING) {
        _emitFlames(task, work, frame);
    } else if (++work.age >= EFFECT_CORPSE_BURN_LINGER_TICKS) {
        // Lingering keeps the task, and with it the shared sound, for 101 ticks after the last
        // round.
        effectKillTask(&work, task);
    }
}

void effectDeathFlameTask(Task* task) {
    if (effectTakeTurn(task) == EFFECT_TURN_ENDED) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == EFFECT_DEATH_FLAME_NEW) {
        _beginFlame(task, work, frame);
        // _beginFlame() has already drawn it; going on would draw it a second time.
        return;
    }
    effectRecompose(frame);
    // While the actors are paused the flame neither ages nor moves, yet it is still drawn.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_PAUSED) {
        if (task->state == EFFECT_DEATH_FLAME_CREEPING) {
            _creep(task, work, frame);
        } else if (!_sink(work)) {
            effectKillTask(&work, task);
            return;
        }
    }
    _effectDrawDeathFlame(work, frame);
}

void effectSpriteTaskA7(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const s32 argument = task->spawnArg1.value;
    if (task->state == 0) {
        task->state = 1;
        const s32 seed = randomNext();
        work.scale = static_cast<s16>(seed & 0xFFF);
        work.angle = static_cast<s16>(argument & 0xFFF);
        work.move.vy = static_cast<s16>(-(seed & 7));
    }
    effectRecompose(frame);
    // Bits 12 and 13 hold the ticks per frame less one: a flame's 0x3000 gives 4, and 8 frames
    // make 32 ticks of life.
    const s32 ticks = (argument >> 12 & 3) + 1;
    EffectPoint at;
    if (effectProject(frame, &at)) {
        constexpr u8 RGB[3] = {EFFECT_RISING_WISP_BRIGHTNESS, EFFECT_RISING_WISP_BRIGHTNESS,
                               EFFECT_RISING_WISP_BRIGHTNESS};
        const EffectCell cell =
            effectCell(EFFECT_CELLS_WISP, work.age / ticks, EFFECT_PALETTE_SMOKE, BLEND_ADD);
        effectAddSprite(at, work.angle * cell.span / at.depth, work.scale, cell, RGB);
    }
    if (turn == EFFECT_TURN_MOVES) {
        // Up is negative, and one more is taken off on each odd age, so the smoke rises faster and
        // faster.
        work.move.vy -= work.age & 1;
        effectMoveBy(frame, {0, work.move.vy, 0, 0});
        if (++work.age >= EFFECT_RISING_WISP_FRAME_COUNT * ticks) {
            effectKillTask(&work, task);
        }
    }
}
