/*
 * Hangs effects on a weapon's task and makes lights flicker in the two color mixes that weapons
 * use. Each flicker function draws one random step, adds it to the light's least brightness and
 * derives the other two channels from the sum, so the hue stays the same while the brightness
 * jumps.
 */
#include "weapons/shared/weapon_glow.h"

#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/models/model_object.h"
#include "main/models/tmd.h"
#include "main/tasks/task.h"

namespace {

constexpr s32 LIGHT_FRAMES = 4;

} // namespace

EffectWork* spawnOnWeapon(Task* weapon, s32 effect, s32 argument) {
    EffectWork* const work =
        weapon ? effectSpawn(effect, modelObjectFrameOf(weapon), argument, nullptr) : nullptr;
    if (work) {
        taskReparent(weapon, work->task);
    }
    return work;
}

bool isWeaponGlowSeen(s32 holder) {
    const Task* const task = gameGetTaskSlot(holder);
    // The slot can be empty, so the task is tested before its model's flags are read.
    return task && !(task->extra.tmd->flags & TMD_HIDDEN) &&
           gRoomEffectState->effectControl <= ROOM_EFFECT_CONTROL_PAUSED;
}

void flickerOrange(const GfxCoord* frame, const FlickeringLight& light) {
    const s16 red = static_cast<s16>(light.least + drawFlicker());
    effectLightRoom(light.slot, frame, LIGHT_FRAMES,
                    {red, static_cast<s16>(red / 2), static_cast<s16>(red / 4), light.inner, light.outer});
}

void flickerBlue(const GfxCoord* frame, const FlickeringLight& light) {
    const s16 blue = static_cast<s16>(light.least + drawFlicker());
    const s16 half = blue / 2;
    effectLightRoom(light.slot, frame, LIGHT_FRAMES, {half, half, blue, light.inner, light.outer});
}

s16 drawFlicker() {
    // Keeps three bits, which gives eight steps of 256 from 0 to 1792. With a least brightness of
    // 2048 the light lies between 2048 and 3840.
    return static_cast<s16>(randomNext() & 0x700);
}
