// Antibody lets the heroine take less damage for a while: a yellow flash, and motes that gather at her feet
// and rise in her. Then its aura takes over.
#include "cy/shared/earth_burst.h"
#include "cy/shared/power_cast.h"
#include "cy/shared/power_effects.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/models/angles.h"

namespace {

// Runs the cast of a protective power and the motes that belong to it. The cast task spreads the
// rays once, then steps and draws the burst each frame, sends out motes in waves during its first
// frames and spawns the aura when the burst reports that it is time. Each mote is a task of its
// own that drifts towards the heroine and may turn into a spark on the way. Both tasks take their
// numbers from the row for the current cast level.
struct AntibodyLevelTuning {
    EarthBurst burst;
    s16 moteSpawnSize, moteRerollSizeBase, moteSpawnRadius, moteSpawnInterval;
};
constexpr AntibodyLevelTuning _gAntibodyLevelTuning[] = {
    {{8, 144, 5}, 512, 128, 1536, 8},
    {{12, 192, 6}, 768, 256, 1792, 6},
    {{16, 240, 7}, 1024, 384, 2048, 4},
};
// The cast level must be 1 to 3 here, as nothing clamps it: level 1 reads row 0.
const AntibodyLevelTuning& _antibodyTuning() {
    return _gAntibodyLevelTuning[attachmentCastLevel() - 1];
}

// One set for all casts. It is filled when a cast starts and read by each later draw, so a new
// cast overwrites the rays of the one before.
s16 _gAntibodyWedgeYaws[POWER_RAYS];

/// One in each quarter turn around her.
void _antibodySpawnMotes(Task* task, s32 radius) {
    for (s32 quarter = 0; quarter < 4; quarter++) {
        // The mask yields 0 to QUARTER_TURN - 1 only because a quarter turn is a power of two.
        const s32 angle = QUARTER_TURN * quarter + (randomNext() & (QUARTER_TURN - 1));
        spawnWithPower(task, EffectRow::antibodyMoteTask, 0, pointOnFloorRing(radius, angle));
    }
}

void _antibodyDraw(const Task* task, const AntibodyLevelTuning& tuning) {
    constexpr s32 HEIGHT = 1024, RING_RADIUS = 8, RING_WIDTH = 128;
    const EffectWork& work = *effectWorkOf(task);
    // The burst's scale doubles as brightness: 200 gives a yellow of 200, 200, 100 and a dimmed
    // one of 100, 100, 50.
    const u8 full = static_cast<u8>(work.scale), half = full / 2, quarter = full / 4;
    const u8 yellow[3] = {full, full, half}, dimmed[3] = {half, half, quarter};
    const GfxCoord chest = drawEarthBurst(task, tuning.burst, HEIGHT, _gAntibodyWedgeYaws, yellow);
    if (attachmentCastLevel() > 1) {
        effectDrawOuterGlowBand(&chest, RING_RADIUS * work.period, RING_WIDTH, dimmed);
    }
}

} // namespace

void antibodyCastTask(Task* task) {
    constexpr s16 MOTE_FRAMES = 20;
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const AntibodyLevelTuning& tuning = _antibodyTuning();
    effectRecompose(frame);
    work.age++;
    // There is no return after the setup, so the first wave of motes can leave in this same frame.
    if (task->state == EARTH_BURST_STARTS) {
        task->state = EARTH_BURST_GROWS;
        gRoomEffectState->cyFxFlags &= ~ROOM_EFFECT_CY_ANTIBODY_AURA; // ends that of the last cast
        requestTargetEffects();
        spreadEarthRays(_gAntibodyWedgeYaws, tuning.burst);
        startCastSound(1, frame);
    }
    if (task->state == EARTH_BURST_ENDS) {
        effectKillTask(&work, task);
        return;
    }
    // With an interval of 8, waves leave at ages 1, 9 and 17, which makes 12 motes. An interval of
    // 4 adds ages 5 and 13, for 20 motes. The burst must still be growing.
    if (task->state == EARTH_BURST_GROWS && work.age < MOTE_FRAMES &&
        work.age % tuning.moteSpawnInterval == 1) {
        _antibodySpawnMotes(task, tuning.moteSpawnRadius);
    }
    if (stepEarthBurst(task, tuning.burst)) {
        effectSpawn(EffectRow::effectAntibodyAuraTask, frame, 0, nullptr);
    }
    _antibodyDraw(task, tuning);
}

// --- A mote. EffectWork::scale is its size.

namespace {

enum MoteState : s32 { MOTE_APPEARS, MOTE_GATHERS, MOTE_SPARKS };

void _antibodyDrawSpark(const GfxCoord* frame, const EffectWork& work) {
    constexpr s32 PICTURES = EFFECT_CELLS_CLOUD.count;
    drawSpriteQuad(
        frame, work.scale, work.angle,
        effectCell(EFFECT_CELLS_CLOUD, work.age % PICTURES, EFFECT_PALETTE_CLOUD_SPARK, BLEND_ADD));
    // She stands where the motes gather.
    const SVECTOR heroine = shortVector(-frame->coord.t[0], -frame->coord.t[1], -frame->coord.t[2]);
    drawBoltStrip(frame, heroine, work.scale, work.age, EFFECT_PALETTE_BOLT);
}

// Covers a sixteenth of the remaining floor distance each frame, so it slows as it nears her: from
// 1600 away it moves 100, then 93. From age 16 it also rises by 128 a frame.
void _gather(GfxCoord* frame, s16 age) {
    constexpr s32 SHARE = 16;
    constexpr s16 LAST_LEVEL_FRAME = 15;
    constexpr SVECTOR RISES = {0, -128, 0, 0};
    const s32* const place = frame->coord.t;
    effectMoveBy(frame, {static_cast<s16>(-place[0] / SHARE), 0, static_cast<s16>(-place[2] / SHARE), 0});
    if (age > LAST_LEVEL_FRAME) {
        effectMoveBy(frame, RISES);
    }
}

} // namespace

void antibodyMoteTask(Task* task) {
    constexpr s16 FRAMES = 21;
    constexpr u16 PALETTE = 0x42C6;
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const AntibodyLevelTuning& tuning = _antibodyTuning();
    if (task->state == MOTE_APPEARS) {
        task->state = MOTE_GATHERS;
        effectStayWithParent(task, false);
        work.scale = tuning.moteSpawnSize;
        work.period = tuning.moteRerollSizeBase;
    }
    // Checked before drawing, so a mote is last seen at age 20.
    if (++work.age >= FRAMES) {
        effectKillTask(&work, task);
        return;
    }
    // About one frame in eight changes size and angle. At level 1 the size then lies between 128
    // and 639.
    if ((randomNext() & 7) == 0) {
        work.scale = static_cast<s16>(work.period + (randomNext() & 511));
        work.angle = randomAngle();
    }
    if (task->state == MOTE_GATHERS) {
        _gather(frame, work.age);
        if ((randomNext() & 15) == 0) {
            // There is no way back from here: a spark stops moving, and its later sizes start from
            // twice the base. It is already drawn as a spark in this frame.
            task->state = MOTE_SPARKS;
            work.period *= 2;
        }
    } else {
        effectRecompose(frame);
    }
    if (task->state == MOTE_SPARKS) {
        _antibodyDrawSpark(frame, work);
    } else {
        drawSpriteQuad(frame, work.scale, work.angle,
                       effectCell(EFFECT_CELLS_MOTE, work.age % EFFECT_CELLS_MOTE.count, PALETTE, BLEND_ADD));
    }
}
