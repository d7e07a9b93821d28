/*
 * Moves a spinning spark straight up or down at a constant speed chosen by chance, and ends it
 * after 32 moving turns, eight cells of four frames each. Turns without movement still draw it.
 */
#include "rooms/kit/particles/rising_sprite.h"

#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"

void risingSpriteRun(Task* task) {
    constexpr s32 CELLS = 8, FRAMES = 4, PALETTES = 6;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (turn == EFFECT_TURN_MOVES) {
        if (task->state == 0) {
            const u32 argument = task->spawnArg1.unsignedValue;
            const s32 speed = 16 + (randomNext() & 63);
            // From 16 to 79 a frame; negative is upwards.
            work.move = {0, static_cast<s16>(argument >> 16 & 1 ? -speed : speed), 0, 0};
            work.angle = static_cast<s16>(randomNext() & 0xFFF);
            work.scale = static_cast<s16>(argument & 0xFFF);
            task->state = 1;
        }
        effectMoveBy(frame, work.move);
        if (++work.age % FRAMES == 0 && ++work.index == CELLS) {
            effectKillTask(&work, task);
            return;
        }
    }
    // The angle fills the low 12 bits and the palette, 0 to 5, goes above them: angle 0x123 with
    // palette 3 makes 0x3123. Each draw takes one random number.
    effectDrawSpinningBillboard(frame, work.index, work.scale, work.angle | randomNext() % PALETTES << 12);
}
