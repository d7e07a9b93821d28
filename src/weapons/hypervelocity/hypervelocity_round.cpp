// The hypervelocity's round: a ball of light in a tunnel of flames. It goes through creatures, and walls
// end it.
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "cy/shared/shot_body.h"
#include "cy/shared/shot_flight.h"
#include "gameplay/combat/damage_tables.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "weapons/shared/weapon_glow.h"

namespace {

// Flies the charged round and draws what it leaves behind, as three kinds of task. The round gets
// a collision body and an aim, takes the same step each frame, and ends by age or shrinks away at
// a wall. It spawns one shock ring as it leaves and a pair of leaning walls in each frame of
// flight before its age limit; these grow and fade on their own. Rounds and walls read one table
// of picture offsets, which each new round shuffles for them all.
constexpr u8 JET_RGB[3] = {48, 48, 48};

/// Where each segment of the tunnel begins in its strip of pictures. The last round's.
s16 _gHypervelocityConeTextureFrameOffsets[RING_SEGMENTS];

// --- The round. EffectWork: `scale` is its brightness, `angle` its radius, `period` the turn of its picture.

enum RoundState : s32 { ROUND_LEAVES, ROUND_FLIES, ROUND_COLLAPSES };

constexpr s32 HYPERVELOCITY_ROUND_COLLISION_RADIUS = 2048;
// Age is 1 in the frame the round leaves, so it moves at ages 2 to 21: at most 20 steps of 1024,
// or 20480 units.
constexpr s16 HYPERVELOCITY_ROUND_SPEED = 1024, HYPERVELOCITY_ROUND_LIFETIME_TICKS = 21;
constexpr s16 HYPERVELOCITY_ROUND_BRIGHTNESS = 192, HYPERVELOCITY_ROUND_VISUAL_RADIUS = 1280;
constexpr s32 HYPERVELOCITY_ROUND_SPARK_ARGUMENT = 1024;
constexpr s16 HYPERVELOCITY_ROUND_COLLAPSE_STEP = 64, HYPERVELOCITY_ROUND_COLLAPSE_MIN_RADIUS = 128;

constexpr FlickeringLight _gRoundLight = {.slot = 0, .least = 2048, .inner = 512, .outer = 8192};

// Brightness 192 gives the disc 48, 48, 96, a dim blue. The lowest bit of the age switches the
// flare between two pictures.
void _drawRound(const EffectWork& work, const GfxCoord* frame) {
    const u8 half = static_cast<u8>(work.scale / 2), quarter = static_cast<u8>(work.scale / 4);
    const u8 rgb[3] = {quarter, quarter, half};
    drawSpriteQuad(frame, work.angle, work.period,
                   effectCell(EFFECT_CELLS_FLARE, work.age & 1, EFFECT_PALETTE_FLARE, BLEND_ADD));
    effectDrawGouraudDisc(frame, work.angle, rgb);
}

// Both bands trail behind the round and lengthen with its age. From age 2 to age 20 the faint edge
// of the first goes from -1312 to -1600, that of the second from -3072 to -7680.
void _jetConeDraw(const EffectWork& work, const GfxCoord* frame) {
    const RingBand bands[] = {
        {.bright = {64, 0}, .faint = {2048, -(work.angle + 16 * work.age)}, .axis = RING_AXIS_Z},
        {.bright = {128, 0}, .faint = {1536, -(2 * work.angle + 256 * work.age)}, .axis = RING_AXIS_Z},
    };
    for (const RingBand& band : bands) {
        drawRingBand(frame, band, _gHypervelocityConeTextureFrameOffsets, work.age, RING_PALETTE_PALE,
                     JET_RGB);
    }
}

void _groundGlowDraw(const EffectWork& work, GfxCoord* frame) {
    drawPictureBelow(
        frame, work.angle,
        effectCell(EFFECT_CELLS_GROUND_GLOW, gDisplayState.animFrame & 1, EFFECT_PALETTE_FLARE, BLEND_ADD),
        JET_RGB);
}

void _leave(Task* task, EffectWork& work, GfxCoord* frame) {
    // Without a body the round stays in this state and tries again in its next turn. The age goes
    // back to 0, so the wait doesn't shorten the flight.
    if (!makeShotBody(task)) {
        work.age = 0;
        return;
    }
    task->state = ROUND_FLIES;
    aimShotAhead(task);
    constexpr SVECTOR AHEAD = {0, 0, HYPERVELOCITY_ROUND_SPEED, 0};
    // Worked out once, from the frame as the aim has left it; the flight then repeats this step
    // unchanged.
    work.move = effectTurned(frame, AHEAD);
    shuffleBand(_gHypervelocityConeTextureFrameOffsets);
    work.period = randomAngle();
    work.scale = HYPERVELOCITY_ROUND_BRIGHTNESS;
    work.angle = HYPERVELOCITY_ROUND_VISUAL_RADIUS;
    armShot(task, HYPERVELOCITY_ROUND_COLLISION_RADIUS,
            weaponAttackKey(PLAYER_ACTOR_WEAPON_HYPERVELOCITY, WEAPON_ATTACK_HYPERVELOCITY));
    spawnWithPower(task, EffectRow::hypervelocityShockRingTask, 0);
    flickerBlue(frame, _gRoundLight);
    _drawRound(work, frame);
}

void _fly(Task* task, EffectWork& work, GfxCoord* frame) {
    // Asked before the move, for the step about to be taken. The round takes that step even when
    // it is blocked, and collapses where it ends.
    const bool meetsWall = effectIsBlocked(frame, work.move, nullptr);
    effectMoveBy(frame, work.move);
    _drawRound(work, frame);
    _jetConeDraw(work, frame);
    _groundGlowDraw(work, frame);
    // False at age 21, the last frame of flight, which leaves nothing new behind.
    if (work.age < HYPERVELOCITY_ROUND_LIFETIME_TICKS) {
        effectSpawn(EFFECT_FLASH_BURST, frame, HYPERVELOCITY_ROUND_SPARK_ARGUMENT, nullptr);
        spawnWithPower(task, EffectRow::hypervelocityDischargeConeTask, 0);
    }
    flickerBlue(frame, _gRoundLight);
    // The wall is looked at before the age, so one met in the last frame still gives a collapse.
    // The body is unlinked at once: what shrinks afterwards is only light.
    if (meetsWall) {
        worldCollisionUnlinkBody(&shotBodyOf(task)->damage);
        task->state = ROUND_COLLAPSES;
    } else if (work.age < HYPERVELOCITY_ROUND_LIFETIME_TICKS) {
        // Reached at ages 2 to 20. Nothing in this function ends the flight on a hit.
        takeShotContact(task);
    } else {
        effectKillTask(&work, task);
    }
}

// The round stays where its last step left it and shrinks from 1280 by 64 a frame. At 128, in the
// 18th frame, it still throws off a burst; at 64, in the 19th, it is drawn once more and ends.
void _collapse(Task* task, EffectWork& work, GfxCoord* frame) {
    effectRecompose(frame);
    work.angle -= HYPERVELOCITY_ROUND_COLLAPSE_STEP;
    _drawRound(work, frame);
    if (work.angle >= HYPERVELOCITY_ROUND_COLLAPSE_MIN_RADIUS) {
        effectSpawn(EFFECT_FLASH_BURST, frame, HYPERVELOCITY_ROUND_SPARK_ARGUMENT, nullptr);
    } else {
        effectKillTask(&work, task);
    }
}

// --- What it leaves behind. EffectWork: `scale` is the brightness, `angle` the size.

constexpr s16 HYPERVELOCITY_SHOCK_RING_INITIAL_BRIGHTNESS = 240, HYPERVELOCITY_SHOCK_RING_FADE_STEP = 16;
constexpr s16 HYPERVELOCITY_SHOCK_RING_INITIAL_RADIUS = 256, HYPERVELOCITY_SHOCK_RING_RADIUS_STEP = 64;

constexpr s16 HYPERVELOCITY_DISCHARGE_CONE_INITIAL_BRIGHTNESS = 128,
              HYPERVELOCITY_DISCHARGE_CONE_FADE_STEP = 8, HYPERVELOCITY_DISCHARGE_CONE_MIN_BRIGHTNESS = 6;
constexpr s16 HYPERVELOCITY_DISCHARGE_CONE_INITIAL_HALF_EXTENT = 512,
              HYPERVELOCITY_DISCHARGE_CONE_HALF_EXTENT_STEP = 96;
constexpr s32 HYPERVELOCITY_DISCHARGE_CONE_INITIAL_FLARE = 512, HYPERVELOCITY_DISCHARGE_CONE_GROWTH = 128;
constexpr s32 HYPERVELOCITY_DISCHARGE_CONE_INITIAL_MOUTH_HEIGHT = 1536,
              HYPERVELOCITY_DISCHARGE_CONE_COLLAR_HEIGHT = 1792;

/// False when it isn't drawn in this frame.
bool _beginFrame(Task* task, s16 brightness, s16 size) {
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return false;
    }
    EffectWork& work = *effectWorkOf(task);
    // The walls are drawn from the coord's composed matrix, so it has to be brought up to date
    // before the caller draws.
    effectRecompose(effectCoordOf(task));
    // Brightness and size are set in the first drawn frame alone. The age is already 1 when the
    // caller reads it there.
    if (work.age++ == 0) {
        work.scale = brightness;
        work.angle = size;
    }
    return true;
}

/// Two walls beside its way, which lean outwards.
void _hypervelocityDrawDischargeCone(const GfxCoord* frame, s32 age, s32 halfExtent, const u8* rgb) {
    const s32 spread =
        HYPERVELOCITY_DISCHARGE_CONE_GROWTH * age + halfExtent + HYPERVELOCITY_DISCHARGE_CONE_INITIAL_FLARE;
    const s32 mouth =
        HYPERVELOCITY_DISCHARGE_CONE_INITIAL_MOUTH_HEIGHT - HYPERVELOCITY_DISCHARGE_CONE_GROWTH * age;
    for (s32 wall = 0; wall < 2; wall++) {
        // Mirrors x, so both walls come from the same four corners.
        const s32 side = wall == 0 ? -1 : 1;
        const auto corner = [=](s32 x, s32 y, s32 z) { return shortVector(x * side, y, z); };
        const SVECTOR corners[4] = {
            corner(spread, mouth, halfExtent),
            corner(spread, mouth, -halfExtent),
            corner(halfExtent, HYPERVELOCITY_DISCHARGE_CONE_COLLAR_HEIGHT, halfExtent),
            corner(halfExtent, HYPERVELOCITY_DISCHARGE_CONE_COLLAR_HEIGHT, -halfExtent),
        };
        // The walls take entries 0 and 1 of the shared table as their first pictures. The
        // remainder sends the picture back to the start of the strip.
        const s32 picture = (_gHypervelocityConeTextureFrameOffsets[wall] + age) % EFFECT_CELLS_JET.count;
        effectAddQuad(frame->workm, corners,
                      effectCell(EFFECT_CELLS_JET, picture, RING_PALETTE_PALE, BLEND_ADD), rgb);
    }
}

} // namespace

void hypervelocityRoundTask(Task* task) {
    // A turn that doesn't move neither ages nor draws the round, so its lifetime counts only the
    // frames it really flies.
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    work.age++;
    switch (task->state) {
    case ROUND_LEAVES:
        _leave(task, work, frame);
        break;
    case ROUND_FLIES:
        _fly(task, work, frame);
        break;
    case ROUND_COLLAPSES:
        _collapse(task, work, frame);
        break;
    }
}

// Drawn 15 times, from brightness 240 and radius 256 to brightness 16 and radius 1152. The task
// ends as soon as less than one step of brightness is left, so 0 is never drawn.
void hypervelocityShockRingTask(Task* task) {
    if (!_beginFrame(task, HYPERVELOCITY_SHOCK_RING_INITIAL_BRIGHTNESS,
                     HYPERVELOCITY_SHOCK_RING_INITIAL_RADIUS)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    const u8 full = static_cast<u8>(work.scale), half = full / 2;
    const u8 rgb[3] = {half, half, full};
    effectDrawRaisedGlowBand(effectCoordOf(task), work.angle, rgb);
    work.scale -= HYPERVELOCITY_SHOCK_RING_FADE_STEP;
    work.angle += HYPERVELOCITY_SHOCK_RING_RADIUS_STEP;
    if (work.scale < HYPERVELOCITY_SHOCK_RING_FADE_STEP) {
        effectKillTask(&work, task);
    }
}

// Drawn 16 times, from brightness 128 to 8, while the half extent grows from 512 to 1952. A round
// spawns one in each frame from age 2 to age 20, so up to 16 of them are alive at once.
void hypervelocityDischargeConeTask(Task* task) {
    if (!_beginFrame(task, HYPERVELOCITY_DISCHARGE_CONE_INITIAL_BRIGHTNESS,
                     HYPERVELOCITY_DISCHARGE_CONE_INITIAL_HALF_EXTENT)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    const u8 grey = static_cast<u8>(work.scale);
    const u8 rgb[3] = {grey, grey, grey};
    _hypervelocityDrawDischargeCone(effectCoordOf(task), work.age, work.angle, rgb);
    work.scale -= HYPERVELOCITY_DISCHARGE_CONE_FADE_STEP;
    work.angle += HYPERVELOCITY_DISCHARGE_CONE_HALF_EXTENT_STEP;
    if (work.scale < HYPERVELOCITY_DISCHARGE_CONE_MIN_BRIGHTNESS) {
        effectKillTask(&work, task);
    }
}
