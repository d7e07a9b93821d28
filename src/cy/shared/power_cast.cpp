/*
 * Answers from two shared states whether a cast goes on, stands still or ends, and passes its hits
 * on through a flag. The control value is read as a range: running, then the held values, then
 * from ROOM_EFFECT_CONTROL_CANCEL_MIN upwards the cancelled ones, so no value is both held and
 * cancelled. An armed phase cuts off whatever the control says.
 */
#include "cy/shared/power_cast.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/pad_script.h"
#include "main/frame/blend_mode.h"
#include "main/sound/sound.h"

#include <cstring>

bool powerIsCutOff() {
    return gAttachmentState.effectPhase == ATTACHMENT_PHASE_ARMED ||
           gRoomEffectState->cyEffectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN;
}

bool powerIsHeld() {
    const s16 control = gRoomEffectState->cyEffectControl;
    return control > ROOM_EFFECT_CONTROL_RUNNING && control < ROOM_EFFECT_CONTROL_CANCEL_MIN;
}

bool endCutOffPower(Task* task) {
    if (!powerIsCutOff()) {
        return false;
    }
    effectKillTask(effectWorkOf(task), task);
    return true;
}

bool requestTargetEffects() {
    // A flag that is still up is not counted twice, so two requests before it is cleared make one
    // hit.
    if (gAttachmentState.flags & ATTACHMENT_FLAG_APPLY_EFFECTS) {
        return false;
    }
    gAttachmentState.flags |= ATTACHMENT_FLAG_APPLY_EFFECTS;
    return true;
}

void vibrateForCast(s32 frames) {
    constexpr s32 STRONGEST = 255, WEAKEST = 8;
    padScriptSpawnVariableMotorRamp(frames, STRONGEST, WEAKEST);
}

void flashForCast() {
    constexpr u8 ORANGE[3] = {255, 127, 63};
    effectDrawScreenTint(ORANGE, BLEND_ADD);
}

void gfxCopyRotationWords(const MATRIX* from, MATRIX* to) {
    // Copies the rotation alone; the translation in the target stays as it was.
    std::memcpy(to->m, from->m, sizeof(to->m));
}
