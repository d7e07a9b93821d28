// What rows of scripts call that isn't a command of its own.
#include "gameplay/scripts/script_rows.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "port/assets/captions.h"

// Small functions that callback rows run while a script plays: they change state shared with the
// rest of the game, namely the combat, the saved game, the session and the captions.
void scriptEndEffects() {
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    roomEffectRequestCancelAll();
}

void scriptSetSceneEvent(s32 event) {
    gMcSaveData[0].state.sceneEvent = static_cast<s8>(event);
}

void scriptSetHerHeld(s32 isHeld) {
    gPlayerActorStateTickHeld = static_cast<u8>(isHeld);
}

void scriptAddFlowFlags(s32 flags) {
    gGameSession->flowFlags |= static_cast<u8>(flags);
}

void scriptSetViewDirty(s32 isDirty) {
    gGameSession->viewDirty = static_cast<u8>(isDirty);
}

void scriptUseCaptionFile(s32 fileAndLetters) {
    // The number is packed as 8, 12 and 12 bits: 2 << 24 | 320 << 12 | 256 gives file 2, letters
    // at 320, 256.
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
