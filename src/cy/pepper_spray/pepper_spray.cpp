// The pepper spray: a cone of sparks out of the heroine's hand, which bothers whoever stands before her.
#include "cy/shared/item_effect.h"
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

// Times the spray and sends out its sparks. The emitter plays the sound on its first frame, asks
// for the effects on its targets on frame 8 and spawns a spark on each of frames 1 to 19, then
// stays idle until frame 36. The sparks are tasks of their own that set their course once and fly
// it to the end of their pictures. What strikes the targets is the request, not a touch by a
// spark.
void pepperSprayEffectTask(Task* task) {
    constexpr s32 SOUND = static_cast<s32>(0xE03E0001);
    constexpr s16 SPRAY_FRAMES = 20, RELEASE_FRAME = 8, FRAMES = 36;
    constexpr s32 SPARK_SIZE = 1664;
    if (endCutOffItem(task, SOUND)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    work.age++;
    if (task->state == 0) {
        task->state = 1;
        worldCoordPlaySound(effectCoordOf(task), SOUND);
    }
    if (work.age == RELEASE_FRAME) {
        requestTargetEffects();
    }
    if (work.age < SPRAY_FRAMES) {
        // Sizes run from 1664 to 2175, inside the 12 bits that the spark keeps.
        spawnWithPower(task, EffectRow::pepperSpraySparkTask, SPARK_SIZE + (randomNext() & 0x1FF));
    } else if (work.age >= FRAMES) {
        effectKillTask(&work, task);
    }
}

/// The argument is its size. EffectWork::scale is the side to which it flies.
void pepperSpraySparkTask(Task* task) {
    constexpr s32 SIZE_MASK = 0xFFF;
    constexpr s16 SPEED = 256, PICTURE_FRAMES = 2;
    constexpr u16 PALETTE = 0x4311;
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        // Her rotation has to be in the frame before the velocity is turned by it. Without her
        // matrix the frame keeps the rotation it has.
        if (const MATRIX* const heroine = playerStatusCoordMtx()) {
            gfxCopyRotationWords(heroine, &frame->coord);
        }
        work.period = static_cast<s16>(task->spawnArg1.value & SIZE_MASK);
        work.scale = randomAngle();
        // The sideways speed follows from the size: 1664 gives 52 and 2175 gives 67. Against 256
        // forwards this opens the cone by about 11 to 15 degrees, the larger sparks outermost.
        work.angle = work.period >> 5;
        work.move = effectTurned(frame, {static_cast<s16>(work.angle * rsin(work.scale) >> 12),
                                         static_cast<s16>(work.angle * rcos(work.scale) >> 12), SPEED, 0});
    }
    effectMoveBy(frame, work.move);
    // The age is raised first, so picture 0 shows for one frame and the later ones for two.
    work.index = ++work.age / PICTURE_FRAMES;
    if (work.index >= EFFECT_CELLS_PUFF.count) {
        effectKillTask(&work, task);
    } else {
        // The random side also serves as the turn of the sprite.
        drawSpriteQuad(frame, work.period, work.scale,
                       effectCell(EFFECT_CELLS_PUFF, work.index, PALETTE, BLEND_ADD));
    }
}
