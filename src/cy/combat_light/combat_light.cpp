// The combat light: one flash, which dazzles the creatures around the heroine.
#include "cy/shared/item_effect.h"
#include "cy/shared/power_cast.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "weapons/shared/spiked_flash.h"

namespace {

// Shows a short spiked flash and asks for its effect on the targets. The first run lights the
// flash, picks its size, angle and spikes, makes the request and plays the sound; later runs only
// shrink and dim it before drawing. The spike angles are shared by all such flashes.
constexpr s32 SPIKES = 6;
s16 _gCombatLightConeAzimuths[SPIKES];

void _begin(Task* task, EffectWork& work) {
    constexpr s16 BRIGHTNESS = 224, SIZE = 2560;
    constexpr s32 LIGHT_FRAMES = 6;
    lightSpikedFlash(effectCoordOf(task), LIGHT_FRAMES);
    work.period = BRIGHTNESS;
    work.scale = static_cast<s16>(SIZE + (randomNext() & 0x3FF));
    work.angle = randomAngle();
    for (s32 i = 0; i < SPIKES; i++) {
        // The mask repeats the first kinds: six spikes ask for 0, 1, 2, 3, 0, 1.
        _gCombatLightConeAzimuths[i] = drawSpikeAngle(i & 3);
    }
}

} // namespace

void combatLightEffectTask(Task* task) {
    constexpr s32 SOUND = static_cast<s32>(0xE03F0001);
    constexpr s16 LAST_AGE = 8;
    constexpr SpikedFlash FLASH = {.spikes = _gCombatLightConeAzimuths, .spikeCount = SPIKES, .reach = 2048};
    if (endCutOffItem(task, SOUND)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    if (task->state == 0) {
        task->state = 1;
        _begin(task, work);
        requestTargetEffects();
        worldCoordPlaySound(frame, SOUND);
    } else {
        // The loss grows with age: brightness goes from 224 to 196, then to 160. The ninth drawing
        // is the last.
        work.scale -= (work.age + 1) * (work.scale >> 4);
        work.period -= (work.age + 1) * (work.period >> 4);
    }
    drawSpikedFlash(frame, work, FLASH);
    dimSpikedFlash();
    if (++work.age > LAST_AGE) {
        effectKillTask(&work, task);
    }
}
