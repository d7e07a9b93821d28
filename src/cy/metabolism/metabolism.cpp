// Metabolism clears the heroine's ailments and wards her against new ones for a while: a green light with
// rays spreads from her, full of sparkles that sink.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "cy/shared/water_glow.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"

namespace {

// Plays the light of one cast and asks once, on its first frame, for the effects on its targets.
// The cast task follows her chest, starts and spreads within the same frame, then fades and ends,
// with the level's row setting size and brightness. While it spreads, it drops sparkles at the
// current radius; these run as tasks of their own and count their own frames. The ray bearings are
// shared by all casts and filled when one starts.
struct MetabolismLevelTuning {
    s16 wedgeCount; // rays
    GlowGrowth growth;
    s16 secondRing;
};
constexpr MetabolismLevelTuning _gMetabolismLevelTuning[] = {
    {8, {128, 32, 1024}, 0},
    {12, {176, 48, 1280}, 512},
    {16, {224, 64, 1536}, 512},
};
s16 _gMetabolismFanWedgeBearings[POWER_RAYS];

enum MetabolismState : s32 { STARTS, SPREADS, FADES, IS_DARK };

// Two random angles place each sparkle: one turns the cast's frame, the other picks a point on the
// wheel of that radius. The frame is composed again after each turn, before anything is spawned
// from it.
void _metabolismSpawnSparkles(Task* task, s32 radius, s32 size) {
    constexpr s32 SPARKLES = 3;
    GfxCoord* const frame = effectCoordOf(task);
    for (s32 i = 0; i < SPARKLES; i++) {
        gfxRotMatrixY(&frame->coord, randomAngle(), 0);
        effectRecompose(frame);
        const SVECTOR place = pointOnWheel(radius, randomAngle());
        spawnWithPower(task, EffectRow::metabolismSparkleTask, size, place);
    }
}

void _metabolismDraw(const GfxCoord* frame, const EffectWork& work, const MetabolismLevelTuning& tuning) {
    // With a scale of 128 these are 64 and 128, and quarter is 32. The brightest row has 224,
    // which still fits a byte.
    const u8 half = static_cast<u8>(work.scale / 2), full = static_cast<u8>(work.scale);
    const u8 quarter = half / 2;
    const bool isOdd = gDisplayState.animFrame & 1;
    // Follows the display's frame counter, not the age of the cast: at 128 the rays alternate
    // between 64, 128, 64 and 64, 128, 128, green and then cyan.
    const u8 rayColor[3] = {half, full, isOdd ? half : full};
    drawGlowRays(frame, work.angle, _gMetabolismFanWedgeBearings, tuning.wedgeCount, rayColor);
    drawWaterGlow(frame, work, {{{quarter, full, half}}, {{quarter, half, full}}, tuning.secondRing});
}

} // namespace

void metabolismCastTask(Task* task) {
    constexpr s32 BEARING_STEP = 1024; // twice around her and more
    // Once the power is cut off the task must not be worked on any further, so this comes before
    // everything else.
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    // The level must be 1 to 3, as the rows count from 0.
    const MetabolismLevelTuning& tuning = _gMetabolismLevelTuning[attachmentCastLevel() - 1];
    followHeroinesChest(task);
    work.age++;
    // No return follows, so the first frame already spreads, spawns sparkles and draws.
    if (task->state == STARTS) {
        task->state = SPREADS;
        beginGlow(work);
        spreadRays(_gMetabolismFanWedgeBearings, tuning.wedgeCount, BEARING_STEP, BEARING_STEP);
        requestTargetEffects();
        startCastSound(1, effectCoordOf(task));
    }
    switch (task->state) {
    case SPREADS:
        if (!spreadGlow(work, tuning.growth)) {
            task->state = FADES;
        }
        _metabolismSpawnSparkles(task, work.angle, tuning.growth.radiusLimit);
        break;
    case FADES:
        if (!fadeGlow(work, tuning.growth)) {
            // The frame that ends the fading is still drawn; the task is killed on the next one,
            // through the default case.
            task->state = IS_DARK;
        }
        break;
    default:
        effectKillTask(&work, task);
        return;
    }
    _metabolismDraw(effectCoordOf(task), work, tuning);
}

/// The argument is its size. At the highest level one in three is a star that fades.
void metabolismSparkleTask(Task* task) {
    // Positive y is down.
    constexpr SVECTOR SINKS = {0, 8, 0, 0};
    constexpr s32 SIZE_MASK = 0xFFF, PICTURES = 8;
    constexpr s16 STAR_BRIGHTNESS = 192, STAR_FADE_STEP = 24;
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        work.angle = randomAngle();
        // A nonzero scale is also what marks a star, so plain sparkles keep 0.
        work.scale = attachmentCastLevel() == 3 && randomNext() % 3 == 0 ? STAR_BRIGHTNESS : s16{0};
    }
    effectMoveBy(frame, SINKS);
    work.age++;
    // The sparkle ends on frame 16, two frames for each of its eight pictures.
    if (work.age >= 2 * PICTURES) {
        effectKillTask(&work, task);
        return;
    }
    const s16 size = static_cast<s16>(task->spawnArg1.value & SIZE_MASK);
    const s32 picture = flickeringPicture(work.age);
    if (picture >= 0 && work.scale) {
        effectDrawModulatedBillboard(frame, picture, size, work.scale);
        // From 192 in steps of 24 the brightness lasts for eight pictures. At 0 the branch below
        // would take over and draw a plain sparkle, so a longer life needs a smaller step.
        work.scale -= STAR_FADE_STEP;
    } else if (picture >= 0) {
        // A negative picture means that nothing is drawn in this frame, which gives the flicker.
        effectDrawSpinningBillboard(frame, picture, size, work.angle);
    }
}
