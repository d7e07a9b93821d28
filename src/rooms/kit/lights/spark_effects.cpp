// Sparks, bursts and trails that rooms have for their creatures.
#include "cy/shared/power_draw.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "rooms/kit/lights/effect_shade.h"
#include "rooms/kit/lights/orange_burst.h"
#include "vantic/libgte.h"
#include "weapons/shared/swing_trail.h"

// --- A golem's sword

void roomVisualEffectsTwinTrailTask(Task* task) {
    constexpr SwingTrail SWORD = {.edges = {{0, 190, -15, 0}, {0, 1085, 180, 0}}, .color = {1, 2, 3}};
    // This call has the whole frame's work; no turn is taken here.
    stepCreatureSwingTrail(task, SWORD);
}

// --- A golem's grenade: a ring of fire, or smoke when the argument isn't 0

void roomVisualEffectsSparkBurstTask(Task* task) {
    // The first turn starts it, turns 2 to 7 smoke or show the ring, and turn 8 ends it. Here
    // `angle` is the ring's brightness and `scale` its radius, the other way round than in the
    // orange burst.
    enum : s32 { BURST_START, BURST_SMOKES, BURST_RING, BURST_ENDS };
    constexpr s16 LAST_FRAME = 7;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    work.age++;
    switch (task->state) {
    case BURST_START:
        effectSpawn(EFFECT_IMPACT_FLASH, frame, 0x400, nullptr);
        if (task->spawnArg1.value != 0) {
            effectSpawn(EFFECT_SMOKE_PUFF, frame, 0x80004600, nullptr);
            task->state = BURST_SMOKES;
        } else {
            effectSpawn(EFFECT_BOUNCING_SPARK, frame, 0x100, nullptr);
            effectSpawn(EFFECT_BOUNCING_SPARK, frame, 0x100, nullptr);
            work.angle = 192;
            work.scale = 256;
            task->state = BURST_RING;
        }
        return;
    case BURST_SMOKES: {
        const auto anyWay = [] { return static_cast<s16>(256 - (randomNext() & 511)); };
        const SVECTOR place = {anyWay(), anyWay(), anyWay(), 0};
        // The low nine bits of 0x82003400 are clear, so a random 0 to 511 fits in without touching
        // the rest.
        effectSpawn(EFFECT_SMOKE_PUFF, frame, static_cast<u32>(randomNext() & 511) | 0x82003400, &place);
        break;
    }
    case BURST_RING: {
        // Six turns take the brightness from 160 to 0 and the radius from 304 to 544.
        work.angle -= 32;
        work.scale += 48;
        const EffectColor color(SHADE_ORANGE, work.angle);
        effectDrawOuterGlowBand(frame, 256, 256, color.rgb);
        effectDrawOuterGlowBand(frame, work.scale, work.scale, color.rgb);
        break;
    }
    default:
        effectKillTask(&work, task);
        return;
    }
    if (work.age >= LAST_FRAME) {
        task->state = BURST_ENDS;
    }
}

// --- Where a fireball lands

namespace {

/// A ball of fire, and a fainter one around it.
void _drawFire(const GfxCoord* frame, s32 halfSize) {
    constexpr u16 AROUND = 0x4312; // and the next one
    constexpr u8 DIMMER[3] = {160, 128, 96};
    EffectPoint centre;
    if (!effectProject(frame, &centre)) {
        return;
    }
    // Odd and even frames differ in cell, palette and tint, so the fire flickers: even ones take
    // cell 1 with the hot palette, untinted, odd ones cell 0, dimmed.
    const s32 odd = gDisplayState.animFrame & 1;
    const EffectCell ball = effectCell(EFFECT_CELLS_FLARE, !odd,
                                       odd ? EFFECT_PALETTE_FLARE : EFFECT_PALETTE_FLARE_HOT, BLEND_ADD);
    effectAddUprightSprite(centre, halfSize * ball.span / centre.depth, ball, odd ? DIMMER : nullptr);
    const EffectCell around = effectCell(EFFECT_CELLS_GLOW, 0, static_cast<u16>(AROUND + odd), BLEND_ADD);
    effectAddUprightSprite(centre, halfSize * 3 / 2 * around.span / centre.depth, around, nullptr);
}

} // namespace

/// `scale` and `angle` are the disc's brightness and radius, `period` and `step` those of the ring.
void orangeBurstRun(Task* task, const OrangeBurst& burst) {
    // It has two phases. While the ring's brightness is above 24 the ring grows and fades, and the
    // disc keeps its 224. Only then does the disc fade, and the task ends once less than one step
    // is left. `burst.fading` must be above 0, or that end would never come. The disc's radius
    // grows by 16 a turn in both phases.
    constexpr s32 LIGHT = 2;
    constexpr s16 RING_FADES = 24;
    constexpr u8 GROUND[3] = {48, 32, 32};
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        work.scale = work.period = 224;
        work.angle = work.step = burst.radius;
        task->state = 1;
    }
    work.age++;
    effectRecompose(frame);
    effectDrawGouraudDisc(frame, 2 * work.angle + 32, EffectColor(SHADE_ORANGE, work.scale).rgb);
    work.angle += 16;
    // One of eight strengths from 2048 to 3840, in steps of 256; the next two values get a half
    // and a quarter of it.
    const s16 light = static_cast<s16>(2048 + (randomNext() & 0x700));
    effectLightRoom(LIGHT, frame, 2,
                    {light, static_cast<s16>(light / 2), static_cast<s16>(light / 4), 768, 12288});
    _drawFire(frame, work.angle);
    drawGlowBelow(frame, work.angle * 3 / 2, GROUND);
    if (work.period > RING_FADES) {
        effectDrawOuterGlowBand(frame, work.step * 3 / 2, 96, EffectColor(SHADE_ORANGE, work.period).rgb);
        work.period -= RING_FADES;
        work.step += burst.ringGrowth;
        return;
    }
    work.scale -= burst.fading;
    if (work.scale < burst.fading) {
        effectKillTask(&work, task);
    }
}

void roomVisualEffectsOrangeBurstTask(Task* task) {
    // The ring takes nine turns, its brightness from 224 to 32 and `step` from 128 to 512. Nine
    // more bring the disc from 224 to 8, which is below 24, and end it.
    orangeBurstRun(task, {.radius = 128, .ringGrowth = 48, .fading = 24});
}

// --- Sparks

/// Flies from where it appears to the frame that is its argument.
void roomVisualEffectsFlyingSparkTask(Task* task) {
    // The first turn only sets the course, without a move or a picture; these are the turns after
    // it.
    constexpr s16 FRAMES = 20;
    // 20 moves of 204 cover 4080 of 4096, so it ends just short of its goal.
    constexpr s32 STEP = 204; // of 4096
    constexpr s32 SIZE_AND_STRIP = 512 | 1 << 12, BRIGHTNESS = 128;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        MATRIX turn;
        SVECTOR from, to;
        // Both places are taken in the world, as the two frames may hang from different parents.
        // The goal is read just this once: it must exist now, and the spark doesn't follow if it
        // moves later.
        gfxComposeNodeWorldTransform(frame, &turn, &from);
        gfxComposeNodeWorldTransform(static_cast<const GfxCoord*>(task->spawnArg1.pointer), &turn, &to);
        work.move = effectScaled(shortVector(to.vx - from.vx, to.vy - from.vy, to.vz - from.vz), STEP);
        task->state = 1;
        return;
    }
    effectMoveBy(frame, work.move);
    work.age++;
    // Drawn at odd ages alone, with `index` one higher each time, so it blinks.
    if (work.age & 1) {
        effectDrawModulatedBillboard(frame, ++work.index, SIZE_AND_STRIP, BRIGHTNESS);
    }
    if (work.age >= FRAMES) {
        effectKillTask(&work, task);
    }
}

namespace {

/// The argument of a mote.
struct MoteArgument {
    u16 extentPalette; // 12 bits for its size, two of which are also the flags below, and 4 for its palette
    u8 verticalSpeed;
    s8 lifetime;
};
constexpr u16 ROOM_VISUAL_EFFECTS_MOTE_STEADY = 1, ROOM_VISUAL_EFFECTS_MOTE_STEADY_UP = 2;
constexpr u16 ROOM_VISUAL_EFFECTS_MOTE_HALF_EXTENT_MASK = 0xFFF;

MoteArgument _moteArgument(const Task* task) {
    const u32 word = task->spawnArg1.unsignedValue;
    // 0x30080401 gives 0x0401 for size and palette, a speed of 8 and a lifetime of 48.
    return {static_cast<u16>(word), static_cast<u8>(word >> 16), static_cast<s8>(word >> 24)};
}

enum MoteState : s32 { MOTE_START, MOTE_RISES, MOTE_IS_STEADY };

void _startMote(Task* task) {
    const MoteArgument argument = _moteArgument(task);
    EffectWork& work = *effectWorkOf(task);
    constexpr u16 STEADY = ROOM_VISUAL_EFFECTS_MOTE_STEADY | ROOM_VISUAL_EFFECTS_MOTE_STEADY_UP;
    // Steady ones start at full brightness with the exact speed, down or up. The others start dim
    // and add 0 to 63 to their speed, so that they spread out. Up is negative y.
    if (argument.extentPalette & STEADY) {
        const bool isUp = argument.extentPalette & ROOM_VISUAL_EFFECTS_MOTE_STEADY_UP;
        work.scale = 128;
        work.move.vy = static_cast<s16>(isUp ? -argument.verticalSpeed : argument.verticalSpeed);
        task->state = MOTE_IS_STEADY;
    } else {
        work.scale = 32;
        work.move.vy = static_cast<s16>(-(argument.verticalSpeed + (randomNext() & 63)));
        task->state = MOTE_RISES;
    }
}

} // namespace

/// `scale` is its brightness.
void roomVisualEffectsMoteTask(Task* task) {
    constexpr s32 FADING_FRAMES = 8;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // Counted before the start as well, so the first turn belongs to the lifetime.
    work.age++;
    if (task->state == MOTE_START) {
        _startMote(task);
        return;
    }
    const MoteArgument argument = _moteArgument(task);
    effectMoveBy(frame, work.move);
    if (work.age & 1) {
        const s32 strip = task->state == MOTE_RISES;
        // The flag bits stay in the size: 0x401 gives 0x401, not 0x400.
        const s32 size = argument.extentPalette & ROOM_VISUAL_EFFECTS_MOTE_HALF_EXTENT_MASK;
        effectDrawModulatedBillboard(frame, ++work.index, size | strip << 12,
                                     work.scale | argument.extentPalette >> 12 << 12);
    }
    // Eight steps of 16 take 128 to 0: with a lifetime of 30 that is ages 23 to 30. A rising mote
    // reaches 128 at age 4, so one with a lifetime below 12 starts to fade before that and ends
    // early.
    if (work.age > argument.lifetime - FADING_FRAMES) {
        work.scale -= 16;
    } else if (task->state == MOTE_RISES && work.scale < 128) {
        work.scale += 32;
    }
    if (work.scale <= 0) {
        effectKillTask(&work, task);
    }
}

/// Motes around a column, each higher than the one before. `angle` is the heading of the last one.
void roomVisualEffectsSparkEmitterTask(Task* task) {
    constexpr s16 FRAMES = 20;
    constexpr s32 MOTE = 0x30080401; // steady, for 48 frames
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    if (++work.age > FRAMES) {
        effectKillTask(&work, task);
        return;
    }
    // Goes on by an eighth to almost a quarter of a circle each time; 4096 is a full turn.
    work.angle = static_cast<s16>((work.angle + 512 + (randomNext() & 511)) & 4095);
    // rcos() and rsin() reach 4096, so the column's radius is 768. The height goes from 128 to
    // 2560 above the frame.
    const SVECTOR place = shortVector(3 * rcos(work.angle) >> 4, -128 * work.age, 3 * rsin(work.angle) >> 4);
    effectSpawn(gRoomEffectMoteId, frame, MOTE, &place);
}
