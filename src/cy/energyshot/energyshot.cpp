// Energyshot lets the heroine's weapons do more damage for a while: a violet flash over her head, and beams
// that rise from the floor. Then its aura takes over.
#include "cy/shared/earth_burst.h"
#include "cy/shared/power_cast.h"
#include "cy/shared/power_effects.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/memory/random.h"

namespace {

// A cast is driven by the shared earth burst: each frame stepEarthBurst advances the size and
// brightness in EffectWork, and the drawing here adds light bands around it. The state from before
// the step is kept, because both the sparks and the width of the widest band depend on it. Target
// effects are requested in the first frame, and the aura is spawned once the burst reports itself
// complete. The ray and band tables serve every cast and must be filled before the first draw.
struct EnergyshotLevelTuning {
    EarthBurst burst;
    u16 ringHeight;
};
constexpr EnergyshotLevelTuning _gEnergyshotLevelTuning[] = {
    {{8, 144, 5}, 1024},
    {{12, 192, 6}, 1280},
    {{16, 240, 7}, 1536},
};

s16 _gEnergyshotWedgeYaws[POWER_RAYS];
s16 _gEnergyshotBeamBandFrameOffsets[RING_SEGMENTS];

void _energyshotDrawBeamBand(const GfxCoord* frame, s32 growth, s32 height, const u8* rgb) {
    // The band opens upwards: with a growth of 600 its foot has radius 556 and its faint upper
    // edge 1624.
    const RingBand band = {.bright = {growth / 2 + 256, 0}, .faint = {growth + 1024, -height}};
    drawRingBand(frame, band, _gEnergyshotBeamBandFrameOffsets, gDisplayState.animFrame, RING_PALETTE_PALE,
                 rgb);
}

void _energyshotDraw(const Task* task, EarthBurstState was, const EnergyshotLevelTuning& tuning) {
    constexpr s32 WIDE = 8, NARROW = 4, COMMON = 6;
    constexpr s32 WIDE_HEIGHT = 768, FADE_WIDER = 56;
    const EffectWork& work = *effectWorkOf(task);
    const GfxCoord* const frame = effectCoordOf(task);
    const s32 level = attachmentCastLevel(), size = work.period, height = tuning.ringHeight;
    // Red and blue at full and green at half make the violet; the brightness must fit a byte.
    const u8 full = static_cast<u8>(work.scale), half = full / 2;
    const u8 violet[3] = {full, half, full};
    drawEarthBurst(task, tuning.burst, height, _gEnergyshotWedgeYaws, violet);
    // Each level adds a band: level 1 has the common one, level 2 also a tall narrow one, level 3
    // also a low wide one. Their heights at level 3 are 1280, 3072 and 768.
    if (level == 3) {
        // Once growth is over, the widest band is set 56 further out at its upper edge and 28 at
        // its foot.
        const s32 wider = was == EARTH_BURST_GROWS ? 0 : FADE_WIDER;
        _energyshotDrawBeamBand(frame, WIDE * size + wider, WIDE_HEIGHT, violet);
    }
    if (level > 1) {
        _energyshotDrawBeamBand(frame, NARROW * size, 2 * height, violet);
    }
    _energyshotDrawBeamBand(frame, COMMON * size, height - 256, violet);
}

} // namespace

void energyshotCastTask(Task* task) {
    constexpr s32 SPARK_RING = 6, SPARK_RANDOM_PALETTE = 0x8000;
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const EnergyshotLevelTuning& tuning = _gEnergyshotLevelTuning[attachmentCastLevel() - 1];
    effectRecompose(frame);
    work.age++;
    if (task->state == EARTH_BURST_STARTS) {
        task->state = EARTH_BURST_GROWS;
        requestTargetEffects();
        gRoomEffectState->burstRequest = 0;
        gRoomEffectState->cyFxFlags &= ~ROOM_EFFECT_CY_ENERGY_SHOT_AURA; // ends that of the last cast
        spreadEarthRays(_gEnergyshotWedgeYaws, tuning.burst);
        shuffleBand(_gEnergyshotBeamBandFrameOffsets);
        startCastSound(1, frame);
    }
    // Read after the start has set GROWS, so the first frame already grows, and before the step,
    // which may move the state on.
    const EarthBurstState was = static_cast<EarthBurstState>(task->state);
    // The end is acted on one frame late, so the frame that reached it is still drawn.
    if (was == EARTH_BURST_ENDS) {
        effectKillTask(&work, task);
        return;
    }
    const bool isComplete = stepEarthBurst(task, tuning.burst);
    if (was == EARTH_BURST_GROWS) {
        const SVECTOR place = pointOnFloorRing(SPARK_RING * work.period, randomAngle());
        // The heights, 1024 to 1536, stay below 0x8000, so the flag can share the argument with
        // them.
        effectSpawn(EFFECT_RISING_ENERGY_SPARK, frame, tuning.ringHeight | SPARK_RANDOM_PALETTE, &place);
    }
    if (isComplete) {
        effectSpawn(EffectRow::effectEnergyShotAuraTask, frame, 0, nullptr);
    }
    _energyshotDraw(task, was, tuning);
}

void energyshotRisingBillboardTask(Task* task) {
    constexpr s32 SIZE = 1024, PICTURES = 8, PICTURE_FRAMES = 4;
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        // Rises by 16 to 79 units a frame, a different speed for each.
        work.move.vy = static_cast<s16>(-16 - (randomNext() & 63));
        work.angle = randomAngle();
    }
    effectMoveBy(frame, work.move);
    // Age is raised before the division, so picture 0 shows for three frames and the others for
    // four; at age 32 the billboard ends.
    const s32 picture = ++work.age / PICTURE_FRAMES;
    if (picture >= PICTURES) {
        effectKillTask(&work, task);
    } else {
        effectDrawSpinningBillboard(frame, picture, SIZE, work.angle);
    }
}
