// The dialogs that save and load games.
#pragma once

#include "main/saves/memcard.h"
#include "main/saves/savedata.h"
#include "main/text/ui.h"

/// One for both dialogs: only one is open at a time.
struct McWork {
    bool isLoading;
    s16 closeAnswer;
    UiObject* child; // the open question or list
    s32 promptId;    // the message shown

    s32 channel;
    s32 cardTimer; // frames of a delay, or those in which the card hasn't answered
    s32 afterDelay;
    s32 syncResult;

    McDirectoryEntry directory[MEMCARD_BLOCKS]; // this game's files
    McSavePreview previews[MEMCARD_BLOCKS];
    s32 entryCount;
    s32 foreignBlockCount;
    s32 selectedSlot;
    s32 currentSlot; // whose preview is being read

    bool isNewFile;
    bool isLastFile; // saved or loaded last: it may already hold some sections
    s32 slotWriteMask;
    s32 section;
    s32 sectorOffset;
};
extern McWork _gMcDialogWork;

// What the save dialog leaves in `resultValue`.
constexpr s16 MC_GAME_SAVED = 51;
constexpr s16 MC_GAME_NOT_SAVED = 52;

enum McDialog : s32 { MC_DIALOG_LOAD, MC_DIALOG_SAVE };
/// A dialog that is done has the `result` UI_RESULT_CANCELLED. With a content argument the save dialog begins
/// without asking.
extern UiObjectDesc gMcDialogDescriptors[2];

void mcSaveDialogTask(Task* task);
void mcLoadDialogTask(Task* task);
