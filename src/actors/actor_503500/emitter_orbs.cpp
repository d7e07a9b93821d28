// The shoulders throw large orbs, the belly a fan of small ones.
#include "actors/actor_503500/emitter.h"
#include "actors/actor_503500/emitter_kind.h"
#include "actors/actor_503500/shot.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <iterator>

namespace actor_503500 {

namespace {

enum Step : u8 { BEGINS, GATHERS, HAS_THROWN };

// --- Large orbs: from the front of the shoulder, from behind it, or from both

constexpr s32 SHOULDER_PALETTES = 253, KEPT_PALETTES = 261; // rows of video memory

// Launches are written for the right shoulder; the left one gets the mirror image.
void _throwLargeOrb(const Task* task, const Launch& launch) {
    constexpr s32 SPEED = 160 << 16;
    launchShot(spawnAttack(ATTACK_LINGERING_SHOT, LINGERING_SHOT_LARGE_ORB, SPEED), rootOf(task),
               isLeft(slotOf(task)) ? mirrored(launch) : launch);
}

// Ranges of bearing, where 1024 is a quarter turn. For the right shoulder shift is -300: it throws
// from the front between -724 and 1324, and from behind above 724 or below -1324. So 1000 gives
// two orbs, 0 gives one, and between -1324 and -724 there is none. The left shoulder has the same
// ranges with the signs turned.
void _throwWhereSheIs(const Task* task) {
    constexpr Launch AHEAD = {.at = {2000, 0, 1000, 0}, .turn = {-750, 900, 0, 0}},
                     BEHIND = {.at = {2000, 0, -1000, 0}, .turn = {-750, 1100, 0, 0}};
    constexpr s32 SIDE = 1024, OVERLAP = 300;
    const s32 bearing = measurePlayerBearing(torsoTask()), shift = isLeft(slotOf(task)) ? OVERLAP : -OVERLAP;
    if (bearing > -SIDE - shift && bearing < SIDE - shift) {
        _throwLargeOrb(task, AHEAD);
    }
    if (bearing > SIDE + shift || bearing < shift - SIDE) {
        _throwLargeOrb(task, BEHIND);
    }
}

bool _attackWithLargeOrbs(Task* task, Emitter& shoulder) {
    constexpr s16 LEAVES_AFTER = 127;
    if (shoulder.step == BEGINS) {
        playTorso(TORSO_LARGE_ORBS);
        shoulder.step = GATHERS;
        return true;
    }
    if (shoulder.step == GATHERS && ++shoulder.frames > LEAVES_AFTER) {
        _throwWhereSheIs(task);
        shoulder.step = HAS_THROWN;
    }
    // This is asked while it gathers too, so a clip that ends before the 128th count ends the
    // attack without an orb. The first frame returns above, before the clip is asked about.
    return !isTorsoClipOver(TORSO_LARGE_ORBS);
}

void _sprayShoulder(const Task* task, Emitter& shoulder) {
    constexpr s32 PUFF = 0x1800, SMOKE = static_cast<s32>(0x80008600), POINTS = 9;
    constexpr s16 OUTWARD = 10, UPWARD = 20, IS_BURNT = 19;
    const bool isOnLeft = isLeft(slotOf(task));
    if (reserveEffects(slotOf(task), 3)) {
        SVECTOR at = emitterPoint(task, shoulder.frames % POINTS);
        // The points drift outward and up as frames pass, up being negative y: on the left, frame
        // 5 moves them by 50 and -100.
        at.vx = static_cast<s16>(at.vx + (isOnLeft ? OUTWARD : -OUTWARD) * shoulder.frames);
        at.vy = static_cast<s16>(at.vy - UPWARD * shoulder.frames);
        // Each point is used twice, the second time with z turned round, so front and back of the
        // shoulder spray alike.
        for (s32 side = 0; side != 2; side++, at.vz = static_cast<s16>(-at.vz)) {
            effectSpawn(EFFECT_HIT_PUFF, &rootOf(task), PUFF, &at);
            effectSpawn(EFFECT_SMOKE_PUFF, &rootOf(task), SMOKE, &at);
        }
    }
    if (shoulder.frames == IS_BURNT) {
        // The burnt picture lies 32 to the right of the one it covers: 608 over 576 on the left,
        // 480 over 448 on the right.
        emitterRepaint({static_cast<s16>(isOnLeft ? 608 : 480), 256, 32, 64}, isOnLeft ? 576 : 448, 256);
    }
}

constexpr EmitterKind _gLargeOrbEmitter = {
    .right = {.middle = {300, 0, 0, 0}, .radius = 1500, .isTarget = true, .isHittable = true},
    .reach = 1600,
    .attack = _attackWithLargeOrbs,
    .die = [](Enemy* enemy, Task* task, Emitter& shoulder) {
        return emitterSprays(enemy, task, shoulder, {.frames = 31, .spray = _sprayShoulder});
    }};

// --- Small orbs

constexpr s16 FAN_BEGINS = 66; // frames after the clip

/// From the inner edge of the way round the water to its corners, and two of them straight ahead.
constexpr struct {
    s16 speed, yaw;
} _gFan[] = {{2650, -341}, {3000, -190}, {2450, -40}, {3050, 40}, {2750, 190}, {2500, 341}};

/// The higher she stands, the harder it throws.
s32 _speedForHerHeight() {
    constexpr s32 STEEP_TO = 127, BEYOND = 1300;
    // y grows downward, hence the minus. 127 is the largest value that << 24 leaves within an s32.
    // Up to there each unit of height adds about 16777, above it 1300: a height of 1000 gives
    // 2130706 + 873 * 1300 = 3265606. Below -127 the result stays at -2130706.
    const s32 height = -playerActorPlace().vy, steep = std::clamp(height, -STEEP_TO, STEEP_TO);
    return (steep << 24) / 1000 + std::max(height - STEEP_TO, 0) * BEYOND;
}

void _throwSmallOrb(const Task* task, s32 number) {
    constexpr s16 UP = 341;
    const auto& orb = _gFan[number];
    // 2650 * 4096 is 165.6 in 16.16, close to the 160 << 16 of the large orb.
    const s32 speed = orb.speed * 4096 + _speedForHerHeight();
    launchShot(spawnAttack(ATTACK_BALLISTIC_SHOT, BALLISTIC_SHOT_SMALL_ORB, speed), rootOf(task),
               {.at = {0, 400, 2400, 0}, .turn = {UP, orb.yaw, 0, 0}});
}

bool _attackWithSmallOrbs(Task* task, Emitter& belly) {
    switch (belly.step) {
    case BEGINS:
        playTorso(TORSO_SMALL_ORBS);
        belly.step = GATHERS;
        return true;
    case GATHERS:
        // One orb a frame: count 66 throws number 0 and count 71 number 5. The stage has to change
        // with the last one, as _throwSmallOrb doesn't check its index.
        if (++belly.frames >= FAN_BEGINS) {
            _throwSmallOrb(task, belly.frames - FAN_BEGINS);
            if (belly.frames - FAN_BEGINS == std::ssize(_gFan) - 1) {
                belly.step = HAS_THROWN;
            }
        }
        return true;
    default:
        return !isTorsoClipOver(TORSO_SMALL_ORBS);
    }
}

void _sprayBelly(const Task* task, Emitter& belly) {
    constexpr s32 PUFF = 0x1001C00, DRIFTS = 0x4404600, POINTS = 9;
    constexpr s16 IS_BURNT = 8;
    if (reserveEffects(SLOT_SMALL_ORB_EMITTER, 3)) {
        const SVECTOR at = emitterPoint(task, belly.frames % POINTS);
        effectSpawn(EFFECT_HIT_PUFF, &rootOf(task), PUFF, &at);
        if (belly.frames & 1) {
            const SVECTOR any = emitterPoint(task, randomNext() % POINTS);
            effectSpawn(EFFECT_SHELTER_R48_DRIFT_SPRITE, &rootOf(task), DRIFTS, &any);
        }
    }
    if (belly.frames == IS_BURNT) {
        emitterRepaint({358, 480, 25, 31}, 321, 298);
    }
}

constexpr EmitterKind _gSmallOrbEmitter = {
    .right = {.middle = {0, 800, 2000, 0}, .radius = 1000, .isTarget = true, .isHittable = true},
    .reach = 600,
    .attack = _attackWithSmallOrbs,
    .die = [](Enemy* enemy, Task* task, Emitter& belly) {
        return emitterSprays(enemy, task, belly, {.frames = 32, .spray = _sprayBelly});
    }};

} // namespace

void largeOrbEmitterTask(Task* task) {
    if (task->state == 0) { // a torn-off left arm needs them as they were
        // Here emitterRepaint is a plain copy within video memory: a row of 256 from 253 to 261.
        // The tasks of both shoulders make it.
        emitterRepaint({0, SHOULDER_PALETTES, 256, 1}, 0, KEPT_PALETTES);
    }
    emitterStep(task, _gLargeOrbEmitter);
}
void smallOrbEmitterTask(Task* task) {
    emitterStep(task, _gSmallOrbEmitter);
}

} // namespace actor_503500
