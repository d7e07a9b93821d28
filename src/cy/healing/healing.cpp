// Healing gives the heroine hit points, outside battles, too: a blue light turns around her, and its sparkles
// shed sparks.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "cy/shared/water_glow.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "vantic/libgte.h"

namespace {

// The aura task follows the heroine's chest and turns, spreads and fades a shared water glow, with
// one sparkle spawned in each frame of the spreading. The healing itself is requested once, in the
// first frame, even if the power is already cut off by then. Sparkles are tasks of their own that
// hang from the aura and spawn rising sparks, so the aura outlasts its light until they are gone.
// Aura and sparkles look up the tuning by the current cast level every frame.
struct HealingLevelTuning {
    GlowGrowth growth;
    s16 secondRing;
};
constexpr HealingLevelTuning _gHealingLevelTuning[] = {
    {{128, 64, 1024}, 0},
    {{176, 72, 1280}, 512},
    {{224, 80, 1536}, 512},
};
const HealingLevelTuning& _healingTuning() {
    return _gHealingLevelTuning[attachmentCastLevel() - 1];
}

enum HealingState : s32 { STARTS, SPREADS, FADES, TURNS_ON };
/// The last sparkles hang from the aura, which turns on without its light as long as they live.
constexpr s16 SPARKLE_FRAMES = 30;

void _healingSpawnSparkle(Task* task, s32 radius, s32 size) {
    const s32 height = randomAngle(), bearing = randomAngle();
    // The product is formed before the shift, since rcos and rsin give 4096 for one. The sparkle
    // lies at one and a half times the glow's radius: 1000 gives a reach of 1500. Its z is a share
    // of x, so it's never further out than x.
    const s32 reach = radius * 3 / 2, x = reach * rcos(height) >> 12;
    const SVECTOR place = shortVector(x, reach * rsin(height) >> 12, x * rsin(bearing) >> 12);
    spawnWithPower(task, EffectRow::healingSparkleTask, size, place);
}

void _healingDrawGlow(const GfxCoord* frame, const EffectWork& work, s32 secondRing) {
    const s32 level = work.scale;
    // Level 128 gives 32, 64, 128.
    const GlowColor blue = {{static_cast<u8>(level / 4), static_cast<u8>(level / 2), static_cast<u8>(level)}};
    drawWaterGlow(frame, work, {blue, blue, secondRing});
}

} // namespace

void healingAuraTask(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    if (powerIsCutOff()) {
        if (task->state == STARTS) {
            requestTargetEffects(); // it is paid for
        }
        effectKillTask(&work, task);
        return;
    }
    const HealingLevelTuning& tuning = _healingTuning();
    GfxCoord* const frame = effectCoordOf(task);
    followHeroinesChest(task);
    work.age++;
    if (task->state == STARTS) {
        task->state = SPREADS;
        beginGlow(work);
        requestTargetEffects();
        startCastSound(1, frame);
    }
    // Turned before recomposing, so that this frame's glow already shows the new angle.
    gfxRotMatrixY(&frame->coord, -2 * tuning.growth.radiusStep, 0);
    effectRecompose(frame);
    switch (task->state) {
    case SPREADS:
        // The frame that finishes the spreading still sheds a sparkle and draws; fading begins in
        // the next.
        if (!spreadGlow(work, tuning.growth)) {
            task->state = FADES;
        }
        _healingSpawnSparkle(task, work.angle, tuning.growth.radiusLimit);
        _healingDrawGlow(frame, work, tuning.secondRing);
        break;
    case FADES:
        if (!fadeGlow(work, tuning.growth)) {
            task->state = TURNS_ON;
            work.period = SPARKLE_FRAMES;
        }
        _healingDrawGlow(frame, work, tuning.secondRing);
        break;
    default:
        // Counts 30 down to 0 and ends on the 31st run, while a sparkle ends at age 30.
        if (work.period-- == 0) {
            effectKillTask(&work, task);
        }
        break;
    }
}

/// The argument is its size.
void healingSparkleTask(Task* task) {
    constexpr SVECTOR SINKS = {0, 4, 0, 0};
    constexpr s16 FADE_FROM = 16, FADE_STEPS = 16, SPARK_INTERVAL = 8;
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const s16 brightness = _healingTuning().growth.brightness;
    if (task->state == 0) {
        task->state = 1;
        work.scale = brightness;
        // Done on the first run only, before the first move.
        effectStayWithParent(task, false);
    }
    effectMoveBy(frame, SINKS);
    work.age++;
    if (work.age >= SPARKLE_FRAMES) {
        effectKillTask(&work, task);
        return;
    }
    const s32 size = task->spawnArg1.value;
    // True at ages 1, 9, 17 and 25, so a sparkle sheds four sparks.
    if (work.age % SPARK_INTERVAL == 1) {
        spawnWithPower(task, EffectRow::healingRisingSparkTask, size);
    }
    // Even frames draw nothing, which makes the sparkle flicker. They skip the fading too, so it
    // takes place at the odd ages 17 to 29: seven steps, which bring a brightness of 128 down to
    // 72.
    if (!(work.age & 1)) {
        return;
    }
    if (work.age >= FADE_FROM) {
        work.scale -= brightness / FADE_STEPS;
    }
    if (attachmentCastLevel() == 3) {
        drawGlowingSparkle(frame, work.age, size, work.scale);
    } else {
        effectDrawModulatedBillboard(frame, work.age, size, work.scale);
    }
}

void healingRisingSparkTask(Task* task) {
    driftAsSpark(task);
}
