// Lifedrain strikes the creatures around the heroine and gives her what they lose. Each of them sends motes
// to her; once one has come, the light that they bring spreads from her.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "cy/shared/water_glow.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect.h"
#include "gameplay/heroine/player_state.h"
#include "main/frame/blend_mode.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"

namespace {

// Runs one drain as a cast task helped by bands, motes and sparks. The cast registers itself as
// the collector, asks for effects on its targets and waits while each mote adds its argument to
// the cast's own. At frame 30 a nonzero count heals her and lets the glow spread and fade; a zero
// count ends the cast. Healing must happen once, so a cast that is cut off pays out only while it
// still waits. The cast level picks the tuning row that the cast and its bands share.
struct LifedrainLevelTuning {
    s16 wedgeCount; // rays
    GlowGrowth growth;
    s16 outerOffset; // of a second ring
};
constexpr LifedrainLevelTuning _gLifedrainLevelTuning[] = {
    {8, {128, 64, 1024}, 256},
    {12, {176, 72, 1280}, 512},
    {16, {224, 80, 1536}, 768},
};
// Levels count from 1 and rows from 0, so the cast level must be 1 to 3 whenever this is called.
const LifedrainLevelTuning& _lifedrainTuning() {
    return _gLifedrainLevelTuning[attachmentCastLevel() - 1];
}

s16 _gLifedrainWedgeYaws[POWER_RAYS];
/// The cast that waits for motes, or null.
Task* _gLifedrainCollectorTask;

constexpr s32 TRUNK = 1; // the part of her model at which she gets them

GlowColor _blue(s32 level) {
    return {{static_cast<u8>(level / 2), static_cast<u8>(level / 2), static_cast<u8>(level)}};
}

// --- The cast. Its argument counts the motes, EffectWork::period is the brightness of the whole screen.

enum LifedrainState : s32 { STARTS, WAITS, ABSORBS, FADES, ENDS };

// Release hook of the cast. A newer cast may have registered itself by then, so the pointer is
// cleared only if it still names this task; otherwise the newer one would miss its motes. The hook
// has to call effectRelease() itself.
void _lifedrainForgetCollector(Task* task) {
    if (_gLifedrainCollectorTask == task) {
        _gLifedrainCollectorTask = nullptr;
    }
    effectRelease(task);
}

void _lifedrainStart(Task* task, EffectWork& work, const LifedrainLevelTuning& tuning) {
    constexpr s32 YAW_STEP = 1024; // twice around her and more
    // A turn has 4096 units, so these are about 0, 60 and 120 degrees.
    constexpr s32 TILTS[] = {0, 682, 1364};
    task->state = WAITS;
    task->spawnArg1 = 0;
    // The count is zeroed and the cast registered before requestTargetEffects() below, so a mote
    // finds its collector and no count is wiped afterwards.
    _gLifedrainCollectorTask = task;
    task->release = _lifedrainForgetCollector;
    beginGlow(work);
    // Two countdowns start from the same value: scale dims the tint during WAITS, period does it
    // again during ABSORBS.
    work.scale = work.period = tuning.growth.brightness;
    spreadRays(_gLifedrainWedgeYaws, tuning.wedgeCount, YAW_STEP, YAW_STEP);
    for (const s32 tilt : TILTS) {
        spawnWithPower(task, EffectRow::lifedrainExpandingGlowBandTask, tilt);
    }
    requestTargetEffects();
}

// Lowers the field it is handed, then draws with the new value. The starting values 128, 176 and
// 224 are multiples of 16, so it stops exactly at 0 after 8, 11 or 14 frames. Another value would
// step below 0 and turn into a bright byte in _blue().
void _dimScreen(s16& level) {
    constexpr s16 STEP = 16;
    if (level > 0) {
        level -= STEP;
        effectDrawScreenTint(_blue(level).rgb, BLEND_ADD);
    }
}

// The count is looked at twice. A mote that reports after frame 3 comes too late for the choice of
// sound but still brings the heal at frame 30.
void _lifedrainWait(Task* task, EffectWork& work) {
    constexpr s16 SOUND_FRAME = 3, LAST_FRAME = 30;
    constexpr s32 SOUND_EMPTY = 1, SOUND_COLLECTED = 2;
    const bool hasCollected = task->spawnArg1.value;
    _dimScreen(work.scale);
    if (work.age == SOUND_FRAME) {
        startCastSound(hasCollected ? SOUND_COLLECTED : SOUND_EMPTY, effectCoordOf(task));
    } else if (work.age == LAST_FRAME && hasCollected) {
        // The amount comes from the combat state; the count of the motes only decides whether
        // there is a heal.
        playerStateHeal(gSceneCombatState.lifeDrainHp);
        task->state = ABSORBS;
    } else if (work.age == LAST_FRAME) {
        task->state = ENDS;
    }
}

void _lifedrainDraw(const GfxCoord* frame, const EffectWork& work, const LifedrainLevelTuning& tuning) {
    constexpr s32 CORE = 128, BEYOND = 768;
    const s32 level = attachmentCastLevel();
    const GlowColor color = _blue(work.scale);
    drawGlowRays(frame, work.angle, _gLifedrainWedgeYaws, tuning.wedgeCount, color.rgb);
    // Level 1 passes 0 here although its row holds 256, which serves the starting bands alone.
    drawWaterGlow(frame, work, {color, color, level > 1 ? tuning.outerOffset : 0});
    if (level == 3 && work.age & 1) {
        effectDrawOuterGlowBand(frame, CORE, work.angle + BEYOND, color.divided(4).rgb);
    }
}

// Turns the cast's own frame at random before it picks the place. _lifedrainDraw() uses the same
// frame later in that step, so the rays turn with it.
void _lifedrainSpawnSpark(Task* task, s32 radius, s32 size) {
    GfxCoord* const frame = effectCoordOf(task);
    gfxRotMatrixY(&frame->coord, randomAngle(), 0);
    effectRecompose(frame);
    const SVECTOR place = pointOnWheel(radius, randomAngle());
    spawnWithPower(task, EffectRow::lifedrainRisingSparkTask, size, place);
}

} // namespace

void lifedrainCastTask(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    if (powerIsCutOff()) {
        // Pays out early what frame 30 would have given. In later states she has already been
        // healed, so without the test for WAITS she would get it twice.
        if (task->state == WAITS && task->spawnArg1.value) {
            playerStateHeal(gSceneCombatState.lifeDrainHp);
        }
        effectKillTask(&work, task);
        return;
    }
    const LifedrainLevelTuning& tuning = _lifedrainTuning();
    effectFollowPlayer(task, TRUNK);
    work.age++;
    if (task->state == STARTS) {
        _lifedrainStart(task, work, tuning);
    }
    switch (task->state) {
    case WAITS:
        _lifedrainWait(task, work);
        // Leaves before the drawing, because scale is still the screen tint here and not the
        // brightness of the glow.
        return;
    case ABSORBS:
        _dimScreen(work.period);
        if (!spreadGlow(work, tuning.growth)) {
            task->state = FADES;
        }
        _lifedrainSpawnSpark(task, work.angle, tuning.growth.radiusLimit);
        break;
    case FADES:
        if (!fadeGlow(work, tuning.growth)) {
            task->state = ENDS;
        }
        break;
    default:
        effectKillTask(&work, task);
        return;
    }
    _lifedrainDraw(effectCoordOf(task), work, tuning);
}

/// The argument is its tilt. A new cast doesn't end it.
void lifedrainExpandingGlowBandTask(Task* task) {
    constexpr s16 FIRST_RADIUS = 128, FADE_STEP = 8;
    if (effectTakeTurn(task, gRoomEffectState->cyEffectControl) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const LifedrainLevelTuning& tuning = _lifedrainTuning();
    if (task->state == 0) {
        task->state = 1;
        gfxRotMatrixZ(&frame->coord, task->spawnArg1.value, 0);
        // At level 1 the brightness falls from 128 by 8 a frame, so the band lasts 15 frames,
        // while angle grows by 42 and period by 64. Here angle holds a radius, not a turn.
        work.scale = tuning.growth.brightness;
        work.angle = FIRST_RADIUS;
        work.period = tuning.outerOffset;
    }
    effectRecompose(frame);
    effectDrawInnerGlowBand(frame, work.angle, work.period, _blue(work.scale).rgb);
    work.angle += tuning.growth.brightness / 3;
    work.period += tuning.growth.brightness / 2;
    work.scale -= FADE_STEP;
    if (work.scale <= FADE_STEP) {
        effectKillTask(&work, task);
    }
}

/// What a struck creature sends. The argument is how much it counts.
void lifedrainMoteTask(Task* task) {
    constexpr s16 FREE_FRAMES = 15, FRAMES = 30;
    constexpr s32 SIZE = 1024, BRIGHTNESS = 224;
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        // Sideways speeds run from -63 to 64 and the vertical one from -32 to -95. Negative y is
        // up, so each mote first leaps upwards.
        work.move.vx = static_cast<s16>(64 - (randomNext() & 127));
        work.move.vy = static_cast<s16>(-32 - (randomNext() & 63));
        work.move.vz = static_cast<s16>(64 - (randomNext() & 127));
        // The mote counts on its first frame, not on arrival, so its flight is only for show.
        // Without a collector it still flies but adds nothing.
        if (_gLifedrainCollectorTask) {
            _gLifedrainCollectorTask->spawnArg1.value += task->spawnArg1.value;
            taskReparent(_gLifedrainCollectorTask, task);
        }
    }
    // The old age is compared, so frames 1 to 15 fly free and frame 16 is the first to steer. The
    // mote dies on frame 30.
    if (work.age++ >= FREE_FRAMES) {
        steerTowards(work.move, wayToHeroine(frame));
    }
    effectMoveBy(frame, work.move);
    if (work.age >= FRAMES) {
        effectKillTask(&work, task);
    } else if (work.age & 1) {
        drawGlowingSparkle(frame, work.age, SIZE, BRIGHTNESS);
    }
}

void lifedrainRisingSparkTask(Task* task) {
    driftAsSpark(task);
}
