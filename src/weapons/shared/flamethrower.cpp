/*
 * Runs two effect tasks frame by frame: a nozzle that burns a pilot flame or throws balls, and a
 * ball that flies, drifts after a wall and dies of age. Orders reach the nozzle in its spawnArg1,
 * which it rewrites itself after a changeover. A frame of fire spawns one ball and hands over the
 * nozzle's EffectWork::scale as its speed; the ball then keeps its own size in its own `scale`. A
 * held nozzle throws nothing.
 */
#include "weapons/shared/flamethrower.h"

#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "cy/shared/shot_body.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"
#include "weapons/shared/weapon_glow.h"

namespace {

constexpr u16 PALETTE_PILOT = 0x430D, PALETTE_SPLASH = 0x430F;

// --- The nozzle. EffectWork::scale is the speed of the next ball.

constexpr SVECTOR NOZZLE = {0, 512, 64, 0}; // of the weapon
constexpr s16 BALL_SPEED_STEP = 64, BALL_SPEED_MAX = 384;

// The sprite shrinks with distance: at depth 496 its half side is 3968 / 496 = 8.
void _drawPilotFlame(const GfxCoord* nozzle, s32 age) {
    constexpr s32 HALF_SIDE = 3968; // on the screen at depth 1
    EffectPoint centre;
    if (effectProject(nozzle, &centre)) {
        effectAddUprightSprite(centre, HALF_SIDE / centre.depth,
                               effectCell(EFFECT_CELLS_SMALL_FLAME, age % EFFECT_CELLS_SMALL_FLAME.count,
                                          PALETTE_PILOT, BLEND_ADD),
                               nullptr);
    }
}

// Raises the speed before using it. After a pilot frame has left 64, the balls get 128, 192, 256,
// 320 and 384, and from then on 384.
void _throwBall(Task* task, EffectWork& work, const Flamethrower& thrower) {
    if (work.scale < BALL_SPEED_MAX) {
        work.scale += BALL_SPEED_STEP;
    }
    spawnWithPower(task, thrower.flame, work.scale);
}

// --- The ball. EffectWork: `scale` is its size, `angle` its spin.

enum FlameBallState : s32 { FLAME_BALL_STARTS, FLAME_BALL_FLIES, FLAME_BALL_DRIFTS };

constexpr s16 LAST_AGE = 20;
constexpr s32 SIZE_BIAS = 384, SPEED_JITTER = 63;
constexpr s16 FLIGHT_GROWTH = 16, DRIFT_GROWTH = 64, FALL = 8;

void _drawBall(const GfxCoord* frame, const EffectWork& work) {
    const s32 picture = (work.age / 2 + 1) % EFFECT_CELLS_FLAME_BALL.count;
    drawSpriteQuad(frame, work.scale, work.angle,
                   effectCell(EFFECT_CELLS_FLAME_BALL, picture,
                              static_cast<u16>(EFFECT_PALETTE_FLAME_BALL + picture), BLEND_ADD));
}

/// A glow on the floor, in about one of three frames.
void _lightFloor(GfxCoord* frame, s32 size) {
    constexpr u8 RGB[3] = {64, 64, 64};
    if (randomNext() % 3 == 0) {
        drawPictureBelow(frame, 2 * size / 3, effectCell(EFFECT_CELLS_WATER, 0, PALETTE_SPLASH, BLEND_ADD),
                         RGB);
    }
}

// False when there is no body to be had; the ball then stays in FLAME_BALL_STARTS and tries again.
// A speed of 384 gives a size of 768 and passes half of it, 384, to the attack. The random 0 to 63
// slows the flight but leaves the size alone.
bool _start(Task* task, EffectWork& work, const GfxCoord* frame, s32 key) {
    if (!makeShotBody(task)) {
        return false;
    }
    const s32 speed = task->spawnArg1.value;
    work.move = effectTurned(frame, {0, static_cast<s16>(speed - (randomNext() & SPEED_JITTER)), 0, 0});
    work.scale = static_cast<s16>(speed + SIZE_BIAS);
    work.angle = randomAngle();
    armShot(task, work.scale / 2, key);
    task->state = FLAME_BALL_FLIES;
    return true;
}

/// It has met a wall, and floats wherever chance leads it.
void _startDrift(Task* task, EffectWork& work) {
    constexpr s32 SLOWNESS = 256;
    worldCollisionUnlinkBody(&shotBodyOf(task)->damage);
    task->state = FLAME_BALL_DRIFTS;
    // rcos() and rsin() reach 4096, so the drift is at most 16 units a frame along an axis. x and
    // y follow the spin angle, z a fresh one.
    work.move =
        shortVector(rcos(work.angle) / SLOWNESS, rsin(work.angle) / SLOWNESS, rsin(randomAngle()) / SLOWNESS);
}

void _fly(Task* task, EffectWork& work, GfxCoord* frame) {
    work.scale += FLIGHT_GROWTH;
    work.move.vy += FALL;
    effectRecompose(frame);
    // Asked before the move, because the test is about the step still ahead.
    const bool meetsWall = effectIsBlocked(frame, work.move, nullptr);
    effectMoveBy(frame, work.move);
    _drawBall(frame, work);
    _lightFloor(frame, work.scale);
    // A creature counts before a wall: the ball ends on it at once instead of drifting.
    if (takeShotContact(task) == WORLD_COLLISION_KIND_ENEMY) {
        effectKillTask(&work, task);
    } else if (meetsWall) {
        _startDrift(task, work);
    } else if (work.age > LAST_AGE) {
        effectKillTask(&work, task);
    }
}

} // namespace

void burnNozzle(Task* task, const Flamethrower& thrower) {
    // While the weapon isn't seen, the nozzle's setup, age and request all wait.
    if (!isWeaponGlowSeen(thrower.holder)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const nozzle = effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        work.pos = NOZZLE;
        effectStayWithParent(task, false);
        return;
    }
    const bool isHeld = gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_PAUSED;
    work.age += !isHeld;
    switch (s32& request = task->spawnArg1.value; request) {
    case FLAMETHROWER_PILOT:
        if (!isHeld) {
            effectRecompose(nozzle);
            flickerOrange(nozzle, {thrower.light, 1024, 128, 1024});
            work.scale = BALL_SPEED_STEP;
        }
        // Drawn even when held, from the place last composed. Read as a u16, the age can't make
        // the picture number negative.
        _drawPilotFlame(nozzle, static_cast<u16>(work.age));
        break;
    case FLAMETHROWER_FIRE:
        if (!isHeld) {
            effectRecompose(nozzle);
            _throwBall(task, work, thrower);
            flickerOrange(nozzle, {thrower.light, 2048, 1024, 16384});
        }
        break;
    case FLAMETHROWER_TO_PILOT:
        request = FLAMETHROWER_PILOT;
        break;
    case FLAMETHROWER_TO_OFF:
        request = FLAMETHROWER_OFF;
        break;
    case FLAMETHROWER_ENDS:
        effectKillTask(&work, task);
        break;
    }
}

void burnFlameBall(Task* task, const Flamethrower& thrower) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (turn != EFFECT_TURN_MOVES) {
        effectRecompose(frame);
        _drawBall(frame, work);
        return;
    }
    work.age++;
    // A ball that starts also flies in this same frame. One that gets no body goes back to age 0,
    // so that waiting costs it none of its life.
    if (task->state == FLAME_BALL_STARTS && !_start(task, work, frame, thrower.key)) {
        work.age = 0;
        return;
    }
    if (task->state == FLAME_BALL_FLIES) {
        _fly(task, work, frame);
        return;
    }
    work.scale += DRIFT_GROWTH;
    effectMoveBy(frame, work.move);
    _drawBall(frame, work);
    // The age runs on from the flight: a ball that meets a wall at 15 drifts for six more frames
    // and ends at 21.
    if (work.age > LAST_AGE) {
        effectKillTask(&work, task);
    }
}
