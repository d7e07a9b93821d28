// The loading screen between the title and a game: what the disc's queue steps, and who draws it.
#pragma once

#include "main/disc/cdqueue.h"
#include "vantic/types.h"

struct GameLocationKey;

/// Begins the loading screen for the place ahead, which is shown while the disc works.
void gameFlowBeginLoadScreen(const GameLocationKey* destination, s32 alternateCaption);
void gameFlowEnsureLoadScreenImageStarted();
void gameFlowStepLoadScreen();

struct GameFlowLoadScreenDestination {
    u8 stage, area;
};
extern GameFlowLoadScreenDestination gGameFlowLoadScreenDestination;
extern s32 gGameFlowLoadAlternateCaption;

/// The queue's slot of the screen's picture, set by gameFlowStartLoadScreenImage().
extern s32 gGameFlowLoadImageSlot;
extern s32 gGameFlowLoadPresentationStep;
/// Texts for text_draw.h, or null. Nobody sets them: the disc's aren't known.
extern const u8* gGameFlowLoadCaption;
extern const u8* gGameFlowLegacySecondaryLoadCaption;

void gameFlowStartLoadScreenImage();
void gameFlowStepLoadScreenPresentation(const u8* caption, const u8* secondaryCaption);
