// Steps the loading screen beside the disc's queue.
#include "main/flow/loadflow.h"

#include "main/frame/display.h"
#include "main/frame/gamemain.h"
#include "main/saves/savedata.h"

#include <cstring>

GameFlowLoadScreenDestination gGameFlowLoadScreenDestination;
s32 gGameFlowLoadAlternateCaption;
s32 gGameFlowLoadImageSlot;
s32 gGameFlowLoadPresentationStep;
const u8* gGameFlowLoadCaption;
const u8* gGameFlowLegacySecondaryLoadCaption;

namespace {

enum LoadScreenPhase : s32 { LOAD_SCREEN_IDLE, LOAD_SCREEN_READING, LOAD_SCREEN_SHOWN };
s32 gGameFlowLoadScreenPhase;

} // namespace

// Registers the step function as the queue's waiting callback, blanks the picture and goes back to
// the idle phase. The steps then do nothing until gameFlowEnsureLoadScreenImageStarted() has asked
// for the image.
void gameFlowBeginLoadScreen(const GameLocationKey* destination, s32 alternateCaption) {
    cdCmdSetWaitingCallback(gameFlowStepLoadScreen);
    gCdCmdQueue.bootLoadActive = 1;
    gGameFlowLoadScreenDestination = {destination->stage, destination->area};
    gGameFlowLoadAlternateCaption = alternateCaption;
    std::memset(gFsImageWorkspacePtr, 0, DISPLAY_PICTURE_BYTES);
    displaySetFrameTiming(1);
    gGameFlowLoadScreenPhase = LOAD_SCREEN_IDLE;
}

// May be called repeatedly: only the first call after gameFlowBeginLoadScreen() finds the idle
// phase and starts the image.
void gameFlowEnsureLoadScreenImageStarted() {
    if (gGameFlowLoadScreenPhase == LOAD_SCREEN_IDLE) {
        gameFlowStartLoadScreenImage();
        gGameFlowLoadScreenPhase = LOAD_SCREEN_READING;
    }
}

// The image counts as read once its queue slot is empty. That call only resets the presentation
// step; the captions are handed on from the next call.
void gameFlowStepLoadScreen() {
    if (gGameFlowLoadScreenPhase == LOAD_SCREEN_READING && cdCmdIsSlotEmpty(gGameFlowLoadImageSlot)) {
        gGameFlowLoadScreenPhase = LOAD_SCREEN_SHOWN;
        gGameFlowLoadPresentationStep = 0;
    } else if (gGameFlowLoadScreenPhase == LOAD_SCREEN_SHOWN) {
        gameFlowStepLoadScreenPresentation(gGameFlowLoadCaption, gGameFlowLegacySecondaryLoadCaption);
    }
}
