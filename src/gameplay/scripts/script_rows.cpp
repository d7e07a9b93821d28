// What rows of scripts call that isn't a command of its own.
#include "gameplay/scripts/script_rows.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/cap_player.h"
#include "port/assets/captions.h"

void scriptEndEffects() {
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    roomEffectRequestCancelAll();
}

void scriptUseCaptionFile(s32 fileAndLetters) {
    const s32 file = fileAndLetters >> 24;
    if (!file) {
        capReset();
        return;
    }
    gCapFile = nullptr;
    capSetTextUpdateCallback(nullptr);
    capSelectLoadedFile(file);
    capSetTexturePage(fileAndLetters >> 12 & 0xFFF, fileAndLetters & 0xFFF);
}
