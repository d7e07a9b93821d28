/*
 * Ends an item on any control but running, where powers tell being held from being cancelled.
 */
#include "cy/shared/item_effect.h"

#include "gameplay/combat/attachment_state.h"
#include "main/sound/sound.h"

bool endCutOffItem(Task* task, s32 sound) {
    if (gAttachmentState.effectPhase != ATTACHMENT_PHASE_ARMED &&
        gRoomEffectState->cyEffectControl == ROOM_EFFECT_CONTROL_RUNNING) {
        return false;
    }
    sndEvtRequestScriptStop(sound, 1);
    effectKillTask(effectWorkOf(task), task);
    return true;
}
