// Energyball: up to three green balls rise around the heroine, swarm about her and burst on the creatures
// that they touch.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "cy/shared/shot_body.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Each ball runs its own task through a few states, while the cast task just places new balls on a
// ring and ends on its second run. A ball makes its shot body, grows as it rises, then steers
// about the heroine until it touches an enemy and bursts, or fizzles out when the battle ends. The
// balls share gEnergyBallInFlightCount and the id of the hum: the ball that raises the count from
// zero starts the hum, and the release callback that brings it back to zero stops it. Each raise
// therefore needs exactly one release.
struct EnergyballLevelTuning {
    s16 fullSize, sizeStep;
};
// Indexed by cast level less one. Full size is sixteen steps in each row (1024 / 64, 1152 / 72,
// 1280 / 80), so growing takes equally long at each level as long as that ratio is kept.
constexpr EnergyballLevelTuning _gEnergyballLevelTuning[] = {{1024, 64}, {1152, 72}, {1280, 80}};

s16 _gEnergyballChargeBandFrameOffsets[RING_SEGMENTS];

// --- The hum, from the first ball to the last

constexpr s32 SOUND_IMPACT = 1, SOUND_HUM = 2;
// Kept because a later cast of another level has another hum, and the stop must name the one that
// was started.
s32 _gEnergyballHum; // of the first ball's cast

// Installed by _energyballAppear only after the count was raised, so a ball that never got its
// body doesn't lower it. The body is unlinked here too because a ball can be killed in mid-flight,
// without passing through the unlink in _energyballFly.
void _energyballRelease(Task* task) {
    gEnergyBallInFlightCount = std::max(gEnergyBallInFlightCount - 1, 0);
    if (gEnergyBallInFlightCount == 0) {
        sndEvtRequestScriptStop(_gEnergyballHum, 1);
    }
    worldCollisionUnlinkBody(&shotBodyOf(task)->damage);
    effectRelease(task);
}

// --- A ball. EffectWork::scale is its size, `pos` where it steers.

enum EnergyballState : s32 { APPEARS, GROWS, FLIES, BURSTS, FIZZLES };
constexpr s16 BRIGHTNESS = 192;

/// Those that fly survive a cast that adds to them.
bool _energyballIsCutOff() {
    constexpr u16 ATTACHMENT_ID_ENERGY_BALL_FAMILY = 43;
    // A cancel ends the balls whatever is attached. A mere cut-off spares them while the attached
    // id is in 430 to 439, since the division drops the last digit: 433 / 10 = 43.
    return gRoomEffectState->cyEffectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN ||
           (powerIsCutOff() && gAttachmentState.attachId / 10 != ATTACHMENT_ID_ENERGY_BALL_FAMILY);
}

/// False when memory is out.
bool _energyballAppear(Task* task, EffectWork& ball) {
    // Comes before anything is counted or started: on failure the state stays APPEARS, and the
    // task tries again in its next frame.
    if (!makeShotBody(task)) {
        return false;
    }
    if (gEnergyBallInFlightCount++ == 0) {
        _gEnergyballHum = castSound(SOUND_HUM);
        sndEvtRequestScriptStart(_gEnergyballHum);
    }
    task->release = _energyballRelease;
    task->state = GROWS;
    // The level is fixed here for the ball's whole life, so a later cast of another level doesn't
    // change its size or speed.
    ball.index = static_cast<s16>(attachmentCastLevel() - 1);
    ball.angle = randomAngle();
    return true;
}

void _energyballTakeOff(Task* task, EffectWork& ball) {
    constexpr s32 SPEED = 32;
    // Gives -2047 to 2048, so the three together point anywhere; VectorNormalSS then evens out the
    // length, and only the direction stays random.
    const auto any = [] { return static_cast<s16>(2048 - (randomNext() & 0xFFF)); };
    const s16 x = any(), y = any(), z = any();
    const SVECTOR course = {x, y, z, 0};
    SVECTOR direction;
    VectorNormalSS(&course, &direction);
    ball.move = effectScaled(direction, SPEED);
    // A first target straight above, in force until _energyballFly next takes the way to the
    // heroine.
    ball.pos = {0, static_cast<s16>(-_gEnergyballLevelTuning[ball.index].sizeStep), 0, 0};
    // The body can hit only from here on, with half the final size as its radius: 512 for a ball
    // of 1024.
    armShot(task, ball.scale / 2, attachmentAttackKey());
    task->state = FLIES;
}

void _energyballHit(Task* task, EffectWork& ball) {
    // A sixth of a turn apart (4096 / 6 is about 682), so the three rings cross evenly: each looks
    // the same after half a turn.
    constexpr s32 TILTS[] = {0, 682, 1364};
    for (const s32 tilt : TILTS) {
        spawnWithPower(task, EffectRow::energyballImpactRingTask, tilt);
    }
    sndEvtRequestScriptStart(castSound(SOUND_IMPACT));
    // The burst grows on from exactly full size, which is what _energyballMove measures its end
    // by.
    ball.scale = _gEnergyballLevelTuning[ball.index].fullSize;
    task->state = BURSTS;
}

void _energyballFly(Task* task, EffectWork& ball, GfxCoord* frame) {
    constexpr s16 COURSE_FRAMES = 8;
    // The target is renewed every eighth frame and steered for on odd ones, so the ball swings
    // past her rather than sticking to her. A way taken at age 24 is first used at 25, then at 27,
    // 29 and 31. The factor on the speed rises with the level: 2560, 2944, 3328.
    if (ball.age % COURSE_FRAMES == 0) {
        ball.pos = wayToHeroine(frame);
        ball.move = effectScaled(ball.move, 2560 + 384 * ball.index);
    }
    if (ball.age & 1) {
        steerTowards(ball.move, ball.pos);
    }
    effectMoveBy(frame, ball.move);
    // Contact is looked at first, so a ball that hits in the frame in which the battle ends still
    // bursts.
    if (takeShotContact(task) == WORLD_COLLISION_KIND_ENEMY) {
        _energyballHit(task, ball);
    } else if (gRoomEffectState->battleState != ROOM_EFFECT_BATTLE_ENGAGED) {
        task->state = FIZZLES;
    }
    // Whichever way the flight ended, the body goes at once, or the burst could strike again while
    // it spreads.
    if (task->state != FLIES) {
        worldCollisionUnlinkBody(&shotBodyOf(task)->damage);
    }
}

void _energyballLightRoom(const Task* task) {
    constexpr s32 FIRST_LIGHT = 4, LIGHT_FRAMES = 2;
    // Flickers between 0x800 and 0xF00 in steps of 0x100, with red and blue at half of the green.
    const s16 green = static_cast<s16>(0x800 + (randomNext() & 7) * 0x100), half = green / 2;
    // The argument is the ball's number within its cast, 0 to 2, which gives lights 4 to 6.
    effectLightRoom(FIRST_LIGHT + task->spawnArg1.value, effectCoordOf(task), LIGHT_FRAMES,
                    {half, green, half, 256, 4096});
}

/// False when it is gone.
bool _energyballMove(Task* task, EffectWork& ball) {
    const EnergyballLevelTuning& tuning = _gEnergyballLevelTuning[ball.index];
    GfxCoord* const frame = effectCoordOf(task);
    switch (task->state) {
    case GROWS:
        ball.scale += tuning.sizeStep;
        effectMoveBy(frame, {0, static_cast<s16>(-tuning.sizeStep), 0, 0});
        _energyballLightRoom(task);
        // Tested after the step, so the ball takes off in the frame in which it reaches full size
        // and first flies in the next one.
        if (ball.scale >= tuning.fullSize) {
            _energyballTakeOff(task, ball);
        }
        return true;
    case FLIES:
        _energyballFly(task, ball, frame);
        _energyballLightRoom(task);
        return true;
    case BURSTS:
        ball.scale += tuning.sizeStep;
        // Ends past double size: from 1024 in steps of 64 it's drawn sixteen times, the last at
        // 2048.
        return ball.scale <= 2 * tuning.fullSize;
    // FIZZLES. The ball is gone once less than one step is left, so the size never falls below
    // zero.
    default:
        ball.scale -= tuning.sizeStep;
        return ball.scale >= tuning.sizeStep;
    }
}

// --- Its looks

void _spriteQuadDrawFlicker(const GfxCoord* frame, const EffectWork& ball) {
    constexpr u8 GREEN[3] = {64, 192, 96};
    // Two cells take turns frame by frame; only the second is tinted green.
    if (ball.age & 1) {
        drawSpriteQuad(frame, ball.scale, ball.angle,
                       effectCell(EFFECT_CELLS_FLARE, 0, EFFECT_PALETTE_FLARE, BLEND_ADD));
    } else {
        drawSpriteQuad(frame, ball.scale, ball.angle,
                       effectCell(EFFECT_CELLS_FLARE, 1, EFFECT_PALETTE_FLARE_HOT, BLEND_ADD), GREEN);
    }
}

void _energyballDrawGlowDisc(const GfxCoord* frame, s32 size) {
    constexpr u8 FULL = BRIGHTNESS / 4;
    constexpr u8 GREEN[3] = {FULL / 2, FULL, FULL / 2};
    effectDrawGouraudDisc(frame, size, GREEN);
}

/// A column of light over the ball that becomes thinner as it grows.
void _energyballDrawColumn(const GfxCoord* frame, const EffectWork& ball) {
    constexpr s32 RADIUS = 384;
    // Must fit a byte: the brightest is the first step of level 3, (1280 - 80) / 5 = 240. A larger
    // full size needs a larger divisor.
    const u8 full = static_cast<u8>((_gEnergyballLevelTuning[ball.index].fullSize - ball.scale) / 5);
    const u8 half = full / 2, rgb[3] = {half, full, half};
    drawRingBand(frame, {.bright = {RADIUS, 0}, .faint = {RADIUS, -2 * ball.scale}},
                 _gEnergyballChargeBandFrameOffsets, gDisplayState.animFrame, RING_PALETTE_PALE, rgb);
}

void _energyballDraw(const Task* task, const EffectWork& ball) {
    constexpr u8 GROUND_COLOR[3] = {32, 48, 32};
    GfxCoord* const frame = effectCoordOf(task);
    _spriteQuadDrawFlicker(frame, ball);
    _energyballDrawGlowDisc(frame, ball.scale);
    drawGlowBelow(frame, ball.scale, GROUND_COLOR);
    if (task->state == GROWS) {
        _energyballDrawColumn(frame, ball);
    } else if (task->state == BURSTS) {
        _energyballDrawGlowDisc(frame, 2 * ball.scale);
    }
}

} // namespace

void energyballCastTask(Task* task) {
    constexpr s32 BALLS_MAX = 3, ANGLE_STEP = 1365, ANGLE_BACK = 682;
    // The state is 0 only on the first run, so the balls are placed once.
    if (task->state != 0) {
        effectKillTask(effectWorkOf(task), task);
        return;
    }
    task->state = 1;
    const s32 level = attachmentCastLevel();
    shuffleBand(_gEnergyballChargeBandFrameOffsets);
    // A ball raises the count only when its own task runs, so `i` stands for those just spawned.
    // With one in flight, a level 3 cast adds two.
    for (s32 i = 0; i < level && gEnergyBallInFlightCount + i < BALLS_MAX; i++) {
        // Centres the balls on angle 0: level 1 gives 0, level 2 gives -682 and 683, level 3 gives
        // -1364, 1 and 1366.
        const SVECTOR place = pointOnFloorRing(512 + 256 * level, ANGLE_STEP * i - ANGLE_BACK * (level - 1));
        effectSpawn(EffectRow::energyballProjectileTask, effectCoordOf(task), i, &place);
    }
}

/// The argument tells its light.
void energyballProjectileTask(Task* task) {
    EffectWork& ball = *effectWorkOf(task);
    if (_energyballIsCutOff()) {
        effectKillTask(&ball, task);
        return;
    }
    // A held ball neither ages nor moves, but is still drawn below, in the same phase of its
    // flicker.
    if (powerIsHeld()) {
        effectRecompose(effectCoordOf(task));
    } else {
        if (task->state == APPEARS && !_energyballAppear(task, ball)) {
            return;
        }
        ball.age++;
        if (!_energyballMove(task, ball)) {
            effectKillTask(&ball, task);
            return;
        }
    }
    if (task->state != APPEARS) {
        _energyballDraw(task, ball);
    }
}

/// The argument is its tilt.
void energyballImpactRingTask(Task* task) {
    constexpr s16 FIRST_BRIGHTNESS = 128, FADE_STEP = 8, FIRST_RADIUS = 256, RADIUS_STEP = 128;
    constexpr s32 WIDTH = 384;
    // Any other control value leaves the ring undrawn and unchanged, so it goes on from the same
    // size later.
    if (gRoomEffectState->cyEffectControl != ROOM_EFFECT_CONTROL_RUNNING) {
        return;
    }
    EffectWork& ring = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        gfxRotMatrixZ(&frame->coord, task->spawnArg1.value, 0);
        // `scale` holds the brightness and `angle` the radius. The ring is drawn fifteen times,
        // from 128 at radius 256 down to 16 at radius 2048.
        ring.scale = FIRST_BRIGHTNESS;
        ring.angle = FIRST_RADIUS;
    }
    effectRecompose(frame);
    const u8 full = static_cast<u8>(ring.scale), half = full / 2, rgb[3] = {half, full, half};
    effectDrawInnerGlowBand(frame, ring.angle, WIDTH, rgb);
    ring.angle += RADIUS_STEP;
    ring.scale -= FADE_STEP;
    if (ring.scale <= FADE_STEP) {
        effectKillTask(&ring, task);
    }
}
