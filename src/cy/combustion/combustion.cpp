// Combustion: fans of flames sweep over the ground before the heroine, one from each side.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"

#include <initializer_list>

namespace {

// Builds a flame attack out of four kinds of task. The cast spawns one fan for each side and ends
// on its next run. A fan lays down one flame a frame, each lower and farther out, then asks for
// the hit and turns. The flames are spawned with the fan's age, which decides their size and look,
// and while they burn they throw off embers that live on their own. Tuning rows are indexed by
// level from 0, though a flame keeps its level from 1.
struct CombustionLevelTuning {
    s16 flameDropStep, flameReachStep; // from one flame to the next
    s16 narrowFlameFrames;             // then the fan is complete, strikes and turns
    s16 emitterFrames;
};
constexpr CombustionLevelTuning _gCombustionLevelTuning[3] = {
    {96, 288, 7, 21},
    {85, 391, 8, 23},
    {76, 499, 9, 25},
};
constexpr s32 BEST_LEVEL = 3;

// --- The fan. Its `index` is the level from 0, `move` the place of its last flame.

enum EmitterState : s32 { EMITTER_STARTS = 0, EMITTER_SPRAYS = 1, EMITTER_SWEEPS = 2 };

/// 1 or -1. Alone, the fan begins like the first of two.
s32 _side(const Task* task) {
    // An argument of 0 counts as the first side.
    return task->spawnArg1.value < 0 ? -1 : 1;
}

void _start(Task* task, EffectWork& fan, GfxCoord* frame) {
    constexpr s32 HEIGHT = 1024, ASIDE = 512, IGNITION_SOUND = 2;
    fan.index = static_cast<s16>(attachmentCastLevel() - 1);
    frame->coord.t[1] = -HEIGHT;
    // The fan starts turned to its own side. The sweep turns with the opposite sign, so the two
    // fans cross in front of her.
    gfxRotMatrixY(&frame->coord, ASIDE * _side(task), 1);
    effectRecompose(frame);
    // The first step is added before a flame is spawned. At level 1 the first flame lies 96 down
    // and 800 out, the seventh 672 down and 2528 out.
    fan.move = {0, 0, 512, 0};
    startCastSound(IGNITION_SOUND, frame);
    flashForCast();
    vibrateForCast(_gCombustionLevelTuning[fan.index].emitterFrames);
    task->state = EMITTER_SPRAYS;
}

void _spray(Task* task, EffectWork& fan, const CombustionLevelTuning& tuning) {
    fan.move.vy += tuning.flameDropStep;
    fan.move.vz += tuning.flameReachStep;
    spawnWithPower(task, EffectRow::combustionFlameTask, fan.age, fan.move);
    // The flame that trips this was spawned with an age above the limit too, which is how it knows
    // that it is the outermost one.
    if (fan.age > tuning.narrowFlameFrames) {
        task->state = EMITTER_SWEEPS;
    }
}

void _sweep(Task* task, EffectWork& fan, GfxCoord* frame, const CombustionLevelTuning& tuning) {
    constexpr s32 TURN_STEP = -80;
    gfxRotMatrixY(&frame->coord, TURN_STEP * _side(task), 0);
    effectRecompose(frame);
    // At level 1 the fan sprays at ages 2 to 8 and turns at ages 9 to 22.
    if (fan.age > tuning.emitterFrames) {
        effectKillTask(&fan, task);
    }
}

// --- Flames

void _drawFlame(const GfxCoord* frame, s32 size, const EffectStrip& strip, s32 picture, u16 palette) {
    EffectPoint centre;
    // Nothing is drawn when the point can't be projected, and the depth is divided by only after
    // this check.
    if (effectProject(frame, &centre)) {
        // Size falls with distance: at twice the depth the sprite is half as large.
        effectAddUprightSprite(centre, size * (strip.width - 1) / centre.depth,
                               effectCell(strip, picture, palette, BLEND_ADD), nullptr);
    }
}

void _combustionDrawSmallFlame(const GfxCoord* frame, s32 size, s32 clock) {
    _drawFlame(frame, size, EFFECT_CELLS_SMALL_FLAME, clock % EFFECT_CELLS_SMALL_FLAME.count,
               EFFECT_PALETTE_JET);
}

void _drawLargeFlame(const GfxCoord* frame, s32 size, s32 clock) {
    constexpr u16 FIRST_PALETTE = 0x4300; // each picture has its own
    const s32 picture = clock % EFFECT_CELLS_LARGE_FLAME.count;
    _drawFlame(frame, size, EFFECT_CELLS_LARGE_FLAME, picture, static_cast<u16>(FIRST_PALETTE + picture));
}

void _drawFlare(const GfxCoord* frame, s32 size, s32 clock) {
    constexpr u8 DARKER[3] = {192, 112, 64};
    const bool isOdd = clock & 1;
    const u16 palette = isOdd ? EFFECT_PALETTE_FLARE : EFFECT_PALETTE_FLARE_HOT;
    // Odd frames show picture 0 darkened, even ones picture 1 with the hot palette at full
    // strength.
    drawSpriteQuad(frame, size, 0, effectCell(EFFECT_CELLS_FLARE, !isOdd, palette, BLEND_ADD),
                   isOdd ? DARKER : nullptr);
}

} // namespace

/// Two fans, from the second level on.
void combustionCastTask(Task* task) {
    // The first run spawns the fans, the second ends the task. The state is raised in both.
    if (task->state++ == 0) {
        for (const s32 side : {1, -1}) {
            effectSpawn(EffectRow::combustionFlameEmitterTask | EFFECT_WITHOUT_LIMIT, effectCoordOf(task),
                        side, nullptr);
        }
    } else {
        effectKillTask(effectWorkOf(task), task);
    }
}

void combustionFlameEmitterTask(Task* task) {
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& fan = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectFollowPlayer(task, 0);
    fan.age++;
    if (task->state == EMITTER_STARTS) {
        _start(task, fan, frame);
        return;
    }
    const CombustionLevelTuning& tuning = _gCombustionLevelTuning[fan.index];
    // Two fans strike twice: the second one has to wait for the first one's hit.
    if (!fan.step && fan.age > tuning.narrowFlameFrames) {
        // The answer is kept, so the request is repeated each frame until it is accepted and never
        // made again after that.
        fan.step = requestTargetEffects();
    }
    if (task->state == EMITTER_SPRAYS) {
        _spray(task, fan, tuning);
    } else {
        _sweep(task, fan, frame, tuning);
    }
}

/// Hangs in its fan. The argument is the fan's age: the later, the larger.
void combustionFlameTask(Task* task) {
    constexpr s16 LAST_FRAME = 32, SIZE = 512, SIZE_STEP = 32;
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& flame = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const s32 place = task->spawnArg1.value;
    if (task->state == 0) {
        // The state holds the level, which is never 0 once set. A flame keeps the look it was born
        // with even if the cast level changes later.
        task->state = attachmentCastLevel();
        // Here angle is no rotation but a head start of 0 to 15 pictures, so that neighbouring
        // flames don't flicker in step.
        flame.angle = static_cast<s16>(randomNext() & 15);
        flame.scale = static_cast<s16>(SIZE + SIZE_STEP * place);
        effectStayWithParent(task, false);
    }
    const s32 level = task->state, clock = flame.angle + flame.age++;
    effectRecompose(frame);
    // Only the outermost flame becomes a flare. At level 1 its place is 8, its size 512 + 256 =
    // 768, and it is drawn at 1152.
    if (place > _gCombustionLevelTuning[level - 1].narrowFlameFrames) {
        _drawFlare(frame, level == BEST_LEVEL ? 4 * flame.scale : 3 * flame.scale / 2, clock);
    } else if (level == BEST_LEVEL) {
        _drawLargeFlame(frame, flame.scale, clock);
    } else {
        _combustionDrawSmallFlame(frame, flame.scale, clock);
    }
    if (flame.age > LAST_FRAME) {
        effectKillTask(&flame, task);
    } else if ((randomNext() & 3) == 0) {
        // About one frame in four throws an ember, and the argument picks its kind.
        spawnWithPower(task, EffectRow::combustionEmberTask, randomNext() & 1);
    }
}

/// Rises from a flame. It burns on whatever becomes of the cast.
void combustionEmberTask(Task* task) {
    enum Kind : s32 { STARTS = 0, PUFF = 1, EMBER = 2, SMALL_FLAME = 3 };
    constexpr s32 COMBUSTION_EMBER_FRAME_COUNT = 8, SMALL_FLAME_FRAMES = 5;
    constexpr u16 EMBER_PALETTE = 0x430D;
    EffectWork& ember = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == STARTS) {
        const s32 level = attachmentCastLevel();
        // Gives 1 or 2 below the best level. Only the best level can add one more, so small flames
        // appear there alone, in about one ember out of four.
        task->state = PUFF + task->spawnArg1.value + (level == BEST_LEVEL ? randomNext() & 1 : 0);
        // Up is negative: at level 3 it rises by 128 to 383 a frame.
        ember.move.vy = static_cast<s16>(-(randomNext() & 0xFF) - 64 * (level - 1));
        ember.scale = static_cast<s16>(768 + 256 * (level - 1));
        ember.angle = randomAngle();
    }
    const s32 age = ember.age++;
    effectMoveBy(frame, ember.move);
    // A puff shows each picture for two frames, hence the doubled time and the halved age below.
    const s32 frames = task->state == PUFF    ? 2 * COMBUSTION_EMBER_FRAME_COUNT
                       : task->state == EMBER ? COMBUSTION_EMBER_FRAME_COUNT
                                              : SMALL_FLAME_FRAMES;
    // Checked before drawing, so that the age never runs past an ember's last picture.
    if (age >= frames) {
        effectKillTask(&ember, task);
    } else if (task->state == PUFF) {
        effectDrawSpinningBillboard(frame, age / 2, ember.scale, ember.angle);
    } else if (task->state == EMBER) {
        _drawFlame(frame, ember.scale, EFFECT_CELLS_EMBER, age, EMBER_PALETTE);
    } else {
        _combustionDrawSmallFlame(frame, ember.scale, age);
    }
}
