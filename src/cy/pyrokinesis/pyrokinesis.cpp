// Pyrokinesis: a fireball flies from her hand and bursts on the first creature. The best level throws three.
#include "cy/shared/flames.h"
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "cy/shared/shot_body.h"
#include "cy/shared/shot_flight.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"

namespace {

/// Where each segment of the jets begins its pictures.
s16 _gPyrokinesisConeFrameOffsets[RING_SEGMENTS];

struct Orange {
    u8 rgb[3];
    // Full red, half green, quarter blue: 192 gives 192, 96, 48. The level must fit a byte.
    explicit constexpr Orange(s32 level)
        : rgb{static_cast<u8>(level), static_cast<u8>(level / 2), static_cast<u8>(level / 4)} {}
};

// True means that the caller must return at once, since the task may have been ended. The cut-off
// is tested first, so a held power can still be ended.
bool _waits(Task* task) {
    return endCutOffPower(task) || powerIsHeld();
}

// --- The fireball. Its `scale` is the radius, `index` the level from 0, `period` the brightness.

enum FireballState : s32 {
    // The values index _gFireballStates, so the two must keep the same order.
    FIREBALL_STARTS = 0,
    FIREBALL_FLIES = 1,
    FIREBALL_FADES = 2,
    FIREBALL_BURSTS = 3,
    FIREBALL_GLOWS = 4,
};
enum FireballVariant : s16 {
    FIREBALL_PLAIN = 0,
    FIREBALL_WITH_JETS = 1,
    FIREBALL_LAST = 2, // with jets, too, and it glows after its burst
};
constexpr s16 RADIUS_STEP = 64, RADIUS_MIN = 128, START_RADIUS = 1280, WALL_RADIUS = START_RADIUS / 8;
constexpr s16 BURST_GROWTH = 512;
constexpr s16 START_BRIGHTNESS = 192;
constexpr s16 TRAIL_FRAMES = 30; // no ball flies longer

// 896, 1408 or 1920 for levels 0 to 2.
constexpr s16 _flightRadius(s32 level) {
    return static_cast<s16>(896 + 512 * level);
}

// Levels count from 0 here: the middle one has jets, and at the best one the third shot is the
// last. Any other shot is plain.
FireballVariant _variant(s32 level, s32 shot) {
    return level == 1 ? FIREBALL_WITH_JETS : shot == 2 ? FIREBALL_LAST : FIREBALL_PLAIN;
}

// The drawn size and the damage radius change together, so the ball burns as far as it is seen.
void _setRadius(Task* task, s32 radius) {
    effectWorkOf(task)->scale = static_cast<s16>(radius);
    shotBodyOf(task)->damage.radius = static_cast<u16>(radius);
}

void _disarm(Task* task) {
    worldCollisionUnlinkBody(&shotBodyOf(task)->damage);
    worldCollisionUnlinkBody(&shotBodyOf(task)->wall);
}

void _drawSprite(const EffectWork& ball, const GfxCoord* frame) {
    // The lowest bit of the age swaps between two pictures each frame.
    drawSpriteQuad(frame, ball.scale, ball.angle,
                   effectCell(EFFECT_CELLS_FLARE, ball.age & 1, EFFECT_PALETTE_FLARE_HOT, BLEND_ADD));
}

void _drawBall(const EffectWork& ball, const GfxCoord* frame) {
    _drawSprite(ball, frame);
    effectDrawGouraudDisc(frame, ball.scale, Orange(ball.period / 2).rgb);
}

/// Two funnels behind the ball: a wide one, and a long one that grows.
void _drawJets(const EffectWork& ball, const GfxCoord* frame) {
    const s32 radius = ball.scale, age = ball.age;
    // The ball flies along positive z, so the negative ends trail behind it. With radius 1408 at
    // age 2 the funnels are 1440 and 3328 long, and each frame adds 16 and 256.
    const RingBand jets[] = {
        {.bright = {64, 0}, .faint = {1152, -(radius + 16 * age)}, .axis = RING_AXIS_Z},
        {.bright = {128, 0}, .faint = {512, -(2 * radius + 256 * age)}, .axis = RING_AXIS_Z},
    };
    for (const RingBand& jet : jets) {
        drawRingBand(frame, jet, _gPyrokinesisConeFrameOffsets, age, EFFECT_PALETTE_JET, nullptr);
    }
}

void _lightRoom(const EffectWork& ball, const GfxCoord* frame) {
    constexpr s32 EFFECT_LIGHT = 0, FRAMES = 4;
    // Red jumps between 2048 and 3840 from frame to frame, so the light flickers.
    const s16 red = static_cast<s16>(0x800 + 0x100 * (randomNext() & 7));
    const s32 inner = 512 * (1 + ball.index);
    effectLightRoom(EFFECT_LIGHT, frame, FRAMES,
                    {red, static_cast<s16>(red / 2), static_cast<s16>(red / 4), inner, 16 * inner});
}

// Disarming comes first, so the ball can't strike again while it bursts. The radius is set anew
// because fading may have shrunk it, and three rings open about 60 degrees apart.
void _burst(Task* task) {
    constexpr s32 RINGS = 3, TILT = 682;
    _disarm(task);
    EffectWork& ball = *effectWorkOf(task);
    ball.scale = _flightRadius(ball.index);
    for (s32 i = 0; i < RINGS; i++) {
        spawnWithPower(task, EffectRow::pyrokinesisFlameRingTask, TILT * i);
    }
    task->state = FIREBALL_BURSTS;
}

/// Against a wall it fades, but still burns whoever it touches.
void _meet(Task* task, u16 touched) {
    switch (touched) {
    case WORLD_COLLISION_KIND_ENEMY:
        _burst(task);
        break;
    // Only the wall body goes. The damage body stays linked, so _fade() can still meet a creature
    // and burst.
    case WORLD_COLLISION_KIND_GRID:
        worldCollisionUnlinkBody(&shotBodyOf(task)->wall);
        task->state = FIREBALL_FADES;
        break;
    }
}

// Needs a shot body first; if there is none, the state stays and the age returns to 0, so the next
// frame tries again. Aiming comes before the velocity, which is turned by the aimed frame.
void _start(Task* task, EffectWork& ball, GfxCoord* frame) {
    constexpr s32 FIRST_SOUND = 2; // one a shot

    if (!makeShotBody(task)) {
        ball.age = 0;
        return;
    }
    // The argument is the number of the shot, from 0. It picks the variant and the sound, 2, 3 or
    // 4.
    const s32 level = attachmentCastLevel() - 1, shot = task->spawnArg1.value;
    aimShotAhead(task);
    ball.move = effectTurned(frame, {0, 0, static_cast<s16>(512 + 64 * level), 0});
    ball.period = START_BRIGHTNESS;
    ball.angle = randomAngle();
    ball.index = static_cast<s16>(level);
    ball.step = _variant(level, shot);
    shuffleBand(_gPyrokinesisConeFrameOffsets);
    startCastSound(FIRST_SOUND + shot, frame);
    vibrateForCast(8 + 2 * level);
    armShot(task, START_RADIUS, attachmentAttackKey());
    watchWalls(task, WALL_RADIUS);
    _setRadius(task, START_RADIUS);
    effectSpawn(EffectRow::pyrokinesisLaunchConeTask, frame, 0, nullptr);
    flashForCast();
    _drawBall(ball, frame);
    task->state = FIREBALL_FLIES;
}

void _fly(Task* task, EffectWork& ball, GfxCoord* frame) {
    constexpr u8 GROUND_GLOW[3] = {48, 32, 32};
    constexpr s32 RANGE_PER_FRAME = 6;
    // The first flying frame replaces the starting 1280 with the level's own radius, which is
    // smaller at the lowest level and larger at the others.
    _setRadius(task, _flightRadius(ball.index));
    const u16 touched = flyShot(task, ball.move);
    _drawBall(ball, frame);
    if (ball.step != FIREBALL_PLAIN) {
        _drawJets(ball, frame);
    }
    if (ball.age < TRAIL_FRAMES) {
        spawnWithPower(task, EffectRow::pyrokinesisFlamePuffTask, 0);
    }
    drawGlowBelow(frame, ball.scale, GROUND_GLOW);
    _lightRoom(ball, frame);
    _meet(task, touched);
    // A contact has already chosen the next state. Going on would let the range or the age
    // overrule a burst.
    if (task->state != FIREBALL_FLIES) {
        return;
    }
    // Six units of range count for each frame: an extent of 60 ends the flight at age 11, as 66 is
    // the first above it. From an extent of 186 on, the age limit comes first and the ball
    // vanishes at age 31 without fading.
    if (RANGE_PER_FRAME * ball.age >
        gAttachmentAreaTable[ATTACHMENT_INDEX_PYROKINESIS][ball.index].area.extent) {
        // Out of range, unlike at a wall, it loses its damage body too.
        _disarm(task);
        task->state = FIREBALL_FADES;
    } else if (ball.age > TRAIL_FRAMES) {
        effectKillTask(&ball, task);
    }
}

void _fade(Task* task, EffectWork& ball, GfxCoord* frame) {
    // From 896 the radius drops by 64 to 128, which is twelve drawn frames; the next one ends the
    // ball.
    _setRadius(task, ball.scale - RADIUS_STEP);
    if (ball.scale < RADIUS_MIN) {
        effectKillTask(&ball, task);
        return;
    }
    _drawBall(ball, frame);
    if (ball.scale > RADIUS_MIN) {
        spawnWithPower(task, EffectRow::pyrokinesisFlamePuffTask, 0);
    }
    // Takes the contact without flying on, so the ball stays where it began to fade.
    _meet(task, takeShotContact(task));
}

void _explode(Task* task, EffectWork& ball, GfxCoord* frame) {
    _drawSprite(ball, frame);
    effectDrawGouraudDisc(frame, 2 * ball.scale, Orange(ball.period).rgb);
    ball.scale += RADIUS_STEP;
    // Growth by 64 passes 512 on the ninth frame, whatever the level.
    if (ball.scale <= _flightRadius(ball.index) + BURST_GROWTH) {
        return;
    }
    if (ball.step == FIREBALL_LAST) {
        task->state = FIREBALL_GLOWS;
    } else {
        effectKillTask(&ball, task);
    }
}

// Only the disc remains, at the size that the burst reached. The brightness falls from 192 by 8,
// so it is drawn 22 times and the task ends on frame 23.
void _glow(Task* task, EffectWork& ball, GfxCoord* frame) {
    constexpr s16 FADE_STEP = 8;
    ball.period -= FADE_STEP;
    if (ball.period <= FADE_STEP) {
        effectKillTask(&ball, task);
        return;
    }
    effectDrawGouraudDisc(frame, 2 * ball.scale, Orange(ball.period).rgb);
}

// One handler runs a frame. A handler that changes the state takes effect on the next frame, so
// the start doesn't fly yet.
constexpr void (*_gFireballStates[])(Task*, EffectWork&, GfxCoord*) = {_start, _fly, _fade, _explode, _glow};

} // namespace

void pyrokinesisCastTask(Task* task) {
    if (_waits(task)) {
        return;
    }
    EffectWork& ball = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    ball.age++;
    effectRecompose(frame);
    _gFireballStates[task->state](task, ball, frame);
}

/// Throws the three balls of the best level.
void pyrokinesisVolleyTask(Task* task) {
    constexpr s32 SHOTS = 3, FRAMES_BETWEEN = 8;
    if (_waits(task)) {
        return;
    }
    EffectWork& volley = *effectWorkOf(task);
    // Shots not yet thrown are dropped when the battle is no longer engaged.
    if (gRoomEffectState->battleState != ROOM_EFFECT_BATTLE_ENGAGED) {
        effectKillTask(&volley, task);
        return;
    }
    volley.age++;
    const s32 shot = volley.index;
    // The age is already 1 when shot 0 is due, so 8 * 0 would never match and it needs its own
    // test. The others follow at ages 8 and 16.
    if (shot == 0 || volley.age == FRAMES_BETWEEN * shot) {
        effectSpawn(EffectRow::pyrokinesisCastTask | EFFECT_WITHOUT_LIMIT, effectCoordOf(task), shot,
                    nullptr);
        volley.index++;
    }
    // Checked after the throw, so the volley ends in the same frame as its third shot.
    if (volley.index == SHOTS) {
        effectKillTask(&volley, task);
    }
}

/// Opens where the ball was thrown.
void pyrokinesisLaunchConeTask(Task* task) {
    if (!_waits(task)) {
        stepFlameCone(task);
    }
}

/// Widens around a burst. The argument is its tilt.
void pyrokinesisFlameRingTask(Task* task) {
    if (!_waits(task)) {
        stepFlameRing(task);
    }
}

/// Rises where the ball has passed.
void pyrokinesisFlamePuffTask(Task* task) {
    constexpr s32 PYRO_FLAME_FRAME_COUNT = 8;
    constexpr s16 SIZE = 768;
    if (_waits(task)) {
        return;
    }
    EffectWork& puff = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // Age 0 marks the first frame, so this has to come before the age is raised. The puff rises by
    // 0 to 31 a frame, as negative y is up.
    if (puff.age == 0) {
        puff.angle = randomAngle();
        puff.move.vy = static_cast<s16>(-(randomNext() & 31));
    }
    puff.age++;
    effectMoveBy(frame, puff.move);
    // Eight pictures of two frames each; frame 16 ends the puff.
    if (puff.age >= 2 * PYRO_FLAME_FRAME_COUNT) {
        effectKillTask(&puff, task);
    } else if (const s32 picture = flickeringPicture(puff.age); picture >= 0) {
        effectDrawSpinningBillboard(frame, picture, SIZE, puff.angle);
    }
}
