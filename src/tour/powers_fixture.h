// Whoever fights for long uses her powers, too, as long as she has the energy: they mend her, let her shots
// hit harder, and take the edge off blows.
#pragma once

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/attachments.h"

/// As the wheel does it. A blow breaks it off.
constexpr s32 POWER_FRAMES = 45;
inline bool beginsPower(s32 index) {
    const bool begins = attachmentGetLearnedLevels()[index] && !_attachmentIsCastBlocked(index);
    if (begins) {
        attachmentQueueIndex(index);
    }
    return begins;
}
inline bool beginsHealing() {
    return beginsPower(ATTACHMENT_INDEX_HEALING);
}
/// Those that last a while, when they are over.
inline bool renewsPowers() {
    return (!gAttachmentState.energyShotTicks && beginsPower(ATTACHMENT_INDEX_ENERGYSHOT)) ||
           (!gAttachmentState.antibodyTicks && beginsPower(ATTACHMENT_INDEX_ANTIBODY));
}
