// The panels that the memory card dialogs open: questions with their answers, and the list of saved games.
#pragma once

#include "main/text/ui.h"

enum McPrompt : s32 {
    MC_PROMPT_YES_NO = 0,
    MC_PROMPT_OK = 1,
    MC_PROMPT_CANCEL = 2,
    MC_PROMPT_NO_YES = 3, // begins at "No"
};

// What a panel leaves in `resultValue` once its `result` is UI_RESULT_CONFIRMED.
constexpr s16 MC_ANSWER_YES = 1; // also OK and Cancel
constexpr s16 MC_ANSWER_NO = -1;
constexpr s16 MC_NO_FILE_CHOSEN = -1;

/// Opens a question's answers at the dialog's lower right corner.
UiObject* mcMenuOpenPrompt(UiObject* dialog, McPrompt prompt);
/// Opens the list of the dialog's saved games; the answer is a row's number. A row beyond them is a new file.
UiObject* mcMenuOpenFileList(UiObject* dialog, s32 rows);
