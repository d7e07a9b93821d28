// The Cindral power that is being cast.
#include "gameplay/combat/attachment_state.h"

#include "main/flow/room_hooks.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"

AttachmentState gAttachmentState;

bool attachmentIsTrainingMode() {
    constexpr u8 TRAINING = 4;
    const GameLocationKey& location = gGameSession->location;
    return isAt(location, STAGE_MERIDANE, area::BrinShootingGallery) &&
           gPlayerStatus.resourceVariant == TRAINING;
}

void attachmentCancel() {
    AttachmentState& state = gAttachmentState;
    // Only a power that is armed or charging announces its cancelling; an open wheel just closes.
    // The mode must be looked at before it is set to 0 below. The power's id, charge and flags
    // stay as they are.
    if (state.mode >= ATTACHMENT_MODE_ARMED) {
        state.effectPhase = ATTACHMENT_PHASE_CANCELLED;
    }
    state.queuedIndex = state.mode = state.previewSound = state.soundStep = 0;
}
