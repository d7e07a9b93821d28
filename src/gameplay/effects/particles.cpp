// Gravity particles: chips and drops that fly off what bursts, bounce, lie still and leave a stain.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/ground_effects.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

#include <initializer_list>

namespace {

enum GravityParticleVariant : s32 {
    EFFECT_GRAVITY_PARTICLE_PLAIN_VARIANT = 0,
    EFFECT_GRAVITY_PARTICLE_SUBTRACT_VARIANT = 1,
    EFFECT_GRAVITY_PARTICLE_TINTED_VARIANT = 2,
};
// Applied to the argument after a shift by 16, so the variant sits in bits 16 and 17, above the
// size in bits 0 to 11.
constexpr s32 EFFECT_GRAVITY_PARTICLE_VARIANT_MASK = 3;

/// Settled, it is the variant + 2.
enum GravityParticleState : s32 {
    EFFECT_GRAVITY_PARTICLE_NEW = 0,
    EFFECT_GRAVITY_PARTICLE_FLIGHT = 1,
    EFFECT_GRAVITY_PARTICLE_SETTLED_RAW = 2,
    EFFECT_GRAVITY_PARTICLE_SETTLED_SUBTRACT = 3,
    EFFECT_GRAVITY_PARTICLE_SETTLED_TINTED = 4,
};

constexpr s16 EFFECT_GRAVITY_PARTICLE_INITIAL_SPEED = 256;
constexpr s32 EFFECT_GRAVITY_PARTICLE_SPIN_BIAS = 512, EFFECT_GRAVITY_PARTICLE_SPIN_MASK = 0x3FF;
constexpr s32 EFFECT_GRAVITY_PARTICLE_RANDOM_COMPONENT_BIAS = 128;
constexpr s32 EFFECT_GRAVITY_PARTICLE_RANDOM_COMPONENT_MASK = 255;
constexpr s32 EFFECT_GRAVITY_PARTICLE_FLIGHT_TICKS = 80;
// Divided by the speed before it is added to the direction. Direction times speed then gains 65536
// a tick at whatever speed, so a chip slowed by bounces falls no more weakly than a fast one.
constexpr s32 EFFECT_GRAVITY_PARTICLE_GRAVITY_NUMERATOR = 65536;
constexpr s32 EFFECT_GRAVITY_PARTICLE_SETTLE_INTERVAL = 8;
// Halving from 256 gives 128, 64, 32 and 16, so the fourth bounce is the first that can settle.
constexpr s32 EFFECT_GRAVITY_PARTICLE_SETTLE_SPEED = 32;
constexpr s32 EFFECT_GRAVITY_PARTICLE_SMOKE_ARGUMENT = static_cast<s32>(0xC0001100);
constexpr s32 EFFECT_GRAVITY_PARTICLE_PUFF_ARGUMENT = 0x12100;
constexpr s16 EFFECT_GRAVITY_PARTICLE_BRIGHTNESS = 128, EFFECT_GRAVITY_PARTICLE_FADE_STEP = 16;
constexpr s32 EFFECT_GRAVITY_PARTICLE_FADE_START_TICK = 51;
constexpr u8 EFFECT_GRAVITY_PARTICLE_DARK_BRIGHTNESS = 32;
constexpr s16 LAST_STAIN_FRAME = 7;

// In the work record: pos.vx the size, pos.vy the frames for each cell, pos.vz the angle, index the cell. In
// flight: scale the speed, period the spin, step the age at the last bounce. Then: scale the stain's cell,
// angle the brightness, period the stain's half size.

void _effectDrawGravityParticle(const EffectWork& work, const GfxCoord* coord, s32 variant, const u8* tint) {
    EffectPoint at;
    if (!effectProject(coord, &at)) {
        return;
    }
    const bool isDark = variant == EFFECT_GRAVITY_PARTICLE_SUBTRACT_VARIANT;
    const EffectCell cell = effectCell(EFFECT_CELLS_CHIP, work.index & 7, EFFECT_PALETTE_CHIP,
                                       isDark && tint ? BLEND_SUBTRACT : BLEND_ADD);
    constexpr u8 DARK[3] = {EFFECT_GRAVITY_PARTICLE_DARK_BRIGHTNESS, EFFECT_GRAVITY_PARTICLE_DARK_BRIGHTNESS,
                            EFFECT_GRAVITY_PARTICLE_DARK_BRIGHTNESS};
    // The size is divided by the depth, so a chip shrinks with distance. This relies on the point
    // having been projected, hence the early return above.
    POLY_FT4* const sprite = effectAddSprite(at, work.pos.vx * cell.span / at.depth, work.pos.vz, cell,
                                             isDark && !tint ? DARK : tint);
    if (!tint) {
        SetSemiTrans(sprite, 0); // solid, until it fades
    }
}

void _drawTinted(const EffectWork& work, const GfxCoord* frame, s32 variant, s32 level) {
    const u8 grey = static_cast<u8>(level);
    const u8 tint[3] = {grey, grey, grey};
    _effectDrawGravityParticle(work, frame, variant, tint);
}

void _begin(Task* task, EffectWork& work, GfxCoord* frame) {
    const u32 argument = task->spawnArg1.unsignedValue;
    // The position is kept but the turn is dropped, so that movement isn't rotated by whatever
    // spawned the chip.
    frame->coord = unturnedAt(frame->coord.t[0], frame->coord.t[1], frame->coord.t[2]);
    work.pos.vx = argument & 0xFFF;
    work.scale = EFFECT_GRAVITY_PARTICLE_INITIAL_SPEED;
    // A value of 0 means that the cell never changes; the flight code tests for it before it takes
    // a remainder.
    work.pos.vy = randomNext() & 7;
    work.index = randomNext() & 7;
    work.pos.vz = randomNext() & 0xFFF;
    // The spin lies between -511 and 512, so chips turn either way.
    work.period = static_cast<s16>(EFFECT_GRAVITY_PARTICLE_SPIN_BIAS -
                                   (randomNext() & EFFECT_GRAVITY_PARTICLE_SPIN_MASK));
    // A spawner may have set a direction already. Only a zero one is replaced, with components
    // from -127 to 128, as it could not be normalised.
    if (!(work.move.vx | work.move.vy | work.move.vz)) {
        for (s16* component : {&work.move.vx, &work.move.vy, &work.move.vz}) {
            *component = static_cast<s16>(EFFECT_GRAVITY_PARTICLE_RANDOM_COMPONENT_BIAS -
                                          (randomNext() & EFFECT_GRAVITY_PARTICLE_RANDOM_COMPONENT_MASK));
        }
    }
    VectorNormalSS(&work.move, &work.move);
    effectRecompose(frame);
    task->state = EFFECT_GRAVITY_PARTICLE_FLIGHT;
    // From here on the argument holds only the variant, so the size must have been copied out
    // first: 0x20064 leaves size 100 in the record and variant 2 here.
    task->spawnArg1 = static_cast<s32>(argument >> 16) & EFFECT_GRAVITY_PARTICLE_VARIANT_MASK;
}

void _bounce(Task* task, EffectWork& work, GfxCoord* frame, const SVECTOR& normal) {
    const s32 variant = task->spawnArg1.value;
    // Half the old direction is mixed with the normal, which counts in full on y but by half on x
    // and z. A fall of (0, 4096, 0) on a normal of (0, -4096, 0) gives -2048 on y, and normalising
    // turns that into a full rebound.
    work.move = shortVector((work.move.vx >> 1) + (normal.vx >> 1), (work.move.vy >> 1) + normal.vy,
                            (work.move.vz >> 1) + (normal.vz >> 1));
    VectorNormalSS(&work.move, &work.move);
    work.scale >>= 1;
    work.period >>= 1;
    // The blocked step was not taken; this shorter one along the new direction replaces it.
    effectMoveBy(frame, effectScaled(work.move, work.scale));

    // About half the bounces let out a puff, and the chip's size goes into the low bits of its
    // argument.
    if (randomNext() & 1) {
        const bool isDark = variant == EFFECT_GRAVITY_PARTICLE_SUBTRACT_VARIANT;
        effectSpawn(
            isDark ? EFFECT_SMOKE_PUFF : EFFECT_HIT_PUFF, frame,
            (isDark ? EFFECT_GRAVITY_PARTICLE_SMOKE_ARGUMENT : EFFECT_GRAVITY_PARTICLE_PUFF_ARGUMENT) +
                work.pos.vx,
            nullptr);
    }
    // It settles only if it is slow and the last bounce was under 8 ticks ago. The cast keeps the
    // difference right when it wraps round 16 bits.
    if (static_cast<u16>(work.age - work.step) >= EFFECT_GRAVITY_PARTICLE_SETTLE_INTERVAL ||
        work.scale >= EFFECT_GRAVITY_PARTICLE_SETTLE_SPEED) {
        work.step = work.age;
        return;
    }
    task->state = EFFECT_GRAVITY_PARTICLE_SETTLED_RAW + variant;
    // These fields change their meaning here. Scale and period must start from zero, because the
    // resting code counts stain cells and grows the stain's half size in them.
    work.scale = 0;
    work.angle = EFFECT_GRAVITY_PARTICLE_BRIGHTNESS;
    work.period = 0;
}

void _fly(Task* task, EffectWork& work, GfxCoord* frame) {
    // A chip that hasn't settled by tick 80 vanishes without a fade or a stain.
    if (work.age > EFFECT_GRAVITY_PARTICLE_FLIGHT_TICKS) {
        effectKillTask(&work, task);
        return;
    }
    work.pos.vz += work.period;
    // The cell advances every pos.vy ticks. The index may run past 7, since it is masked when
    // drawn.
    if (work.pos.vy && work.age % work.pos.vy == 0) {
        work.index++;
    }
    const SVECTOR step = effectScaled(work.move, work.scale);
    SVECTOR normal;
    if (effectIsBlocked(frame, step, &normal)) {
        _bounce(task, work, frame, normal);
    } else {
        // The step uses the old direction, and gravity bends the next one. Positive y is down: at
        // speed 256 a tick adds 256, at 64 it adds 1024. The speed check avoids a division by
        // zero.
        effectMoveBy(frame, step);
        if (work.scale) {
            work.move.vy += EFFECT_GRAVITY_PARTICLE_GRAVITY_NUMERATOR / work.scale;
        }
    }
    // A bounce may have settled the chip just now; it is still drawn here, and the resting code
    // takes over on the next turn.
    const s32 variant = task->spawnArg1.value;
    if (variant == EFFECT_GRAVITY_PARTICLE_TINTED_VARIANT) {
        _drawTinted(work, frame, variant, EFFECT_GRAVITY_PARTICLE_BRIGHTNESS);
    } else {
        _effectDrawGravityParticle(work, frame, variant, nullptr);
    }
}

// It rests until tick 51, then fades. The dark variant simply goes; the others spread a stain
// while they fade and then play it out. A chip that settles after tick 51 starts to fade on its
// next turn.
void _lie(Task* task, EffectWork& work, GfxCoord* frame) {
    const s32 variant = task->spawnArg1.value;
    if (work.age < EFFECT_GRAVITY_PARTICLE_FADE_START_TICK) {
        if (task->state == EFFECT_GRAVITY_PARTICLE_SETTLED_TINTED) {
            _drawTinted(work, frame, variant, work.angle);
        } else {
            _effectDrawGravityParticle(work, frame, variant, nullptr);
        }
        return;
    }
    // Brightness runs 128, 112 and so on down to 16, which makes eight fading frames before this
    // is true.
    const bool isGone = work.angle < EFFECT_GRAVITY_PARTICLE_FADE_STEP;
    if (task->state == EFFECT_GRAVITY_PARTICLE_SETTLED_SUBTRACT) {
        if (isGone) {
            effectKillTask(&work, task);
            return;
        }
        _drawTinted(work, frame, variant, work.angle);
        work.angle -= EFFECT_GRAVITY_PARTICLE_FADE_STEP;
        return;
    }
    if (isGone) {
        // Cell 0 was shown during the fade, so this plays cells 1 to 7, one a tick, and kills the
        // task in place of an eighth.
        if (++work.scale > LAST_STAIN_FRAME) {
            effectKillTask(&work, task);
        } else {
            _effectDrawAnimatedGroundQuad(frame, work.period, static_cast<u32>(work.scale), 0);
        }
        return;
    }
    _drawTinted(work, frame, variant, work.angle);
    // Over the eight fading frames the stain reaches about half the chip's size: 320 adds 20 a
    // tick and ends at 160.
    work.period += work.pos.vx >> 4;
    if (randomNext() % 3 == 0) {
        effectSpawn(EffectRow::effectSpriteTaskA7, frame, work.pos.vx, nullptr);
    }
    _effectDrawAnimatedGroundQuad(frame, work.period, 0, 0);
    work.angle -= EFFECT_GRAVITY_PARTICLE_FADE_STEP;
}

} // namespace

void effectGravityParticleTask(Task* task) {
    // Outside a moving turn nothing is drawn either, so chips are not seen while effects stand
    // still.
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    // Counted before the state is looked at, so the setup turn, which draws nothing, is tick 1.
    work.age++;
    if (task->state == EFFECT_GRAVITY_PARTICLE_NEW) {
        _begin(task, work, frame);
    } else if (task->state == EFFECT_GRAVITY_PARTICLE_FLIGHT) {
        _fly(task, work, frame);
    } else {
        _lie(task, work, frame);
    }
}
