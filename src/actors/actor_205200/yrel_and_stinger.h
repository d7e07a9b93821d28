// What the masked Yrel and the training room's stinger have in common: they tell each other how they fare,
// and throw back whoever touches them.
#pragma once

#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "shared/grips/throw.h"
#include "shared/kit/creature.h"

/// Whether the other one has given a signal (SCENE_COMBAT_PAIRED_...). It is heard once.
inline bool hearPairedSignal(u8 signal) {
    const bool isGiven = gSceneCombatState.pairedEnemySignals & signal;
    gSceneCombatState.pairedEnemySignals &= static_cast<u8>(~signal);
    return isGiven;
}

/// `clips` are the heroine's: she falls forwards or backwards, and gets up from either.
constexpr ThrowSpec pairedThrow(AnimationSet** clips) {
    return {.clips = clips, .falls = {1, 2}, .getsUp = {3, 4}, .speed = 100, .flies = 16, .lies = {16, 14}};
}

/// She has touched `task`. The pad shakes for `frames`, and `flash` is the effect on her.
inline void throwHerBack(const Task* task, PlayerThrow& thrown, const ThrowSpec& how, s16 frames, s32 flash) {
    constexpr SVECTOR HER_CHEST = {0, -1000, 0, 0};
    constexpr s32 SOUND_SHE_IS_THROWN = 7; // her own
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    if (!thrown.isOn() && thrown.away(how, placeOf(rootOf(task).coord))) {
        GfxCoord& her = rootOf(thrown.hold.whom());
        padScriptSpawnVariableMotorRamp(frames, 255, 128);
        worldCoordPlaySound(&her, SOUND_SHE_IS_THROWN);
        effectSpawn(flash, &her, 0, &HER_CHEST);
    }
}
