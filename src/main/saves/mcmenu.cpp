// Questions with their answers, and the list of the games saved on a card.
#include "main/saves/mcmenu.h"

#include "main/pads/pad.h"
#include "main/saves/mcdialog.h"
#include "main/saves/mcsave.h"
#include "main/sound/menu_sounds.h"
#include "main/sound/sound.h"
#include "main/tasks/task_types.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

namespace {

// Ends the question. `result` turns to confirmed last, so whoever finds it confirmed also finds
// the value in place. The value is cut to 16 bits.
void _answer(UiPanel* panel, s32 value, s32 sound) {
    sndEvtRequestScriptStart(sound);
    uiObjectOf(panel)->resultValue = static_cast<s16>(value);
    uiObjectOf(panel)->result = UI_RESULT_CONFIRMED;
}

// --- Answers

/// Draws the row; true when the pad works on it.
bool _drawAnswer(const UiList* list, UiPanel* panel, const char* text) {
    textDrawUiLine(uiObjectOf(panel), list->rowTextX.s, list->rowTextY.s, textBytes(text), list->colorRgb, 1,
                   0);
    return list->rowInputEnabled;
}

void _mcMenuOkRow(UiList* list, UiPanel* panel, s32) {
    if (_drawAnswer(list, panel, "OK") && padIsPressed(gPadConfirmButtonMask)) {
        _answer(panel, MC_ANSWER_YES, ITEM_MENU_SOUND_SYSTEM_CONFIRM);
    }
}

// Pressing this row reports MC_ANSWER_YES just as OK does, and only the sound differs. The opener
// has to know from its own prompt what was acknowledged.
void _mcMenuCancelRow(UiList* list, UiPanel* panel, s32) {
    if (_drawAnswer(list, panel, "Cancel") && padIsPressed(gPadConfirmButtonMask)) {
        _answer(panel, MC_ANSWER_YES, ITEM_MENU_SOUND_SYSTEM_BACK);
    }
}

void _mcMenuYesRow(UiList* list, UiPanel* panel, s32) {
    if (!_drawAnswer(list, panel, "Yes")) {
        return;
    }
    if (padIsPressed(gPadConfirmButtonMask)) {
        _answer(panel, MC_ANSWER_YES, ITEM_MENU_SOUND_SYSTEM_CONFIRM);
    } else if (padIsPressed(gPadCancelButtonMask)) {
        // Cancel gives no answer here. It asks the list for a step of one row, towards "No", and
        // leaves `result` untouched, so the question stays open until a row answers it.
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_SYSTEM_CURSOR);
        list->navigationStep = 1;
        list->actionResult = UI_LIST_STEP_OVER_ROW;
    }
}

void _mcMenuNoRow(UiList* list, UiPanel* panel, s32) {
    // Takes both buttons, so a player who pressed cancel on "Yes" can press it again here to
    // decline.
    if (_drawAnswer(list, panel, "No") && padIsPressed(gPadConfirmButtonMask | gPadCancelButtonMask)) {
        _answer(panel, MC_ANSWER_NO, ITEM_MENU_SOUND_SYSTEM_BACK);
    }
}

UiListRowCallback _gMcMenuOkRows[] = {_mcMenuOkRow};
UiListRowCallback _gMcMenuCancelRows[] = {_mcMenuCancelRow};
UiListRowCallback _gMcMenuYesNoRows[] = {_mcMenuYesRow, _mcMenuNoRow};

// The lists are shared globals and not part of a panel. Selection and scroll position outlive a
// closed panel, which is why the first update of a new one sets them again.
UiList _gMcMenuOkList = {.rowCallbacks = _gMcMenuOkRows, .itemCount = 1, .rowHeight = 15};
UiList _gMcMenuCancelList = {.rowCallbacks = _gMcMenuCancelRows, .itemCount = 1, .rowHeight = 15};
UiList _gMcMenuYesNoList = {.rowCallbacks = _gMcMenuYesNoRows, .itemCount = 2, .rowHeight = 15};

// MC_PROMPT_YES_NO and MC_PROMPT_NO_YES both end at the last list, with its rows in the same
// order. They differ only in the row that is selected at the start.
UiList* _listOf(s32 prompt) {
    return prompt == MC_PROMPT_OK       ? &_gMcMenuOkList
           : prompt == MC_PROMPT_CANCEL ? &_gMcMenuCancelList
                                        : &_gMcMenuYesNoList;
}

// The first run, in state 0, lays out the panel and returns before the list is updated. Later runs
// leave the rows and the pad to uiUpdateList, so the press that opened a question can't answer it
// in that first run.
void _mcMenuUpdatePromptChoices(Task* task) {
    UiPanel* const panel = &uiObjectOf(task)->panel;
    const s32 prompt = task->spawnArg1.value;
    UiList* const list = _listOf(prompt);
    if (task->state == 0) {
        task->state = 1;
        uiFitPanelToList(list, panel);
        // mcMenuOpenPrompt gives the middle of the panel as y. Half the height comes off after the
        // fit, so that the fitted height counts: y 100 and h 32 put the top at 84.
        panel->bounds.y = static_cast<s16>(panel->bounds.y - panel->bounds.h / 2);
        list->firstVisibleItemIndex.u = 0;
        // The comparison itself gives the row: 1, "No", for MC_PROMPT_NO_YES and 0 for the others.
        list->selectedItemIndex = prompt == MC_PROMPT_NO_YES;
        uiSetListSystemCursorSound(list, 1);
        return;
    }
    uiUpdateList(list, panel);
}

constexpr UiObjectDesc gMcMenuPromptDesc = uiPanelRow(0, {0, 0, 75, 32}, 16, _mcMenuUpdatePromptChoices);

// --- The saved games

constexpr u32 WARNING_COLOR = 0x037A78;
// The index of "Cleared Game" in gMcSavePointPreviewLabels, so a change in the order of that table
// has to be followed here.
constexpr u8 SAVE_POINT_CLEARED = 15;

constexpr const char* _gGameModeLabels[] = {"Replay", "Bounty", "Scavenger", "Nightmare"};

/// Draws the lines of one saved game.
struct PreviewPen {
    UiObject* object;
    s32 left, top;

    void draw(s32 x, s32 y, const char* text) const {
        textDrawUiLine(object, left + x, top + y, textBytes(text), TEXT_COLOR, 1, 0);
    }
    void drawNumber(s32 x, s32 y, s32 value) const {
        char text[16];
        std::snprintf(text, sizeof text, "%d", value);
        draw(x, y, text);
    }
};

void _drawCorruptNotice(const PreviewPen& pen, bool isLoading) {
    const char* const notice = isLoading ? "Save data corrupted.\nLoad aborted." : "Save data corrupted.";
    textDrawUiLines(pen.object, pen.left + 8, pen.top + 17, textBytes(notice),
                    isLoading ? WARNING_COLOR : TEXT_COLOR, 1, 0);
}

// `savePoint` indexes the label table without a check. The preview must have passed
// _mcVerifySavePreviewChecksum first, which also keeps it within the table.
void _drawSavedGame(const PreviewPen& pen, const McSavePreview& save) {
    constexpr s32 NAME_Y = 17, POINTS_Y = 31, TIME_Y = 45;
    const bool isCleared = save.savePoint == SAVE_POINT_CLEARED;
    char name[64];
    std::snprintf(name, sizeof name, "%s (%d)", gMcSavePointPreviewLabels[save.savePoint], save.saveNumber);
    pen.draw(4, NAME_Y, name);

    pen.draw(8, POINTS_Y, "EXP");
    pen.draw(136, POINTS_Y, "BP");
    if (isCleared) {
        pen.draw(44, POINTS_Y, "---");
        pen.draw(164, POINTS_Y, "---");
    } else {
        pen.drawNumber(44, POINTS_Y, save.playerExp);
        pen.drawNumber(164, POINTS_Y, save.playerBp);
    }

    u8 playTime[16];
    pen.draw(8, TIME_Y, "TIME");
    pen.draw(44, TIME_Y, reinterpret_cast<const char*>(textFormatPlayTime(playTime, save.playTime)));
    if (save.clearCount > 0) {
        pen.draw(136, TIME_Y, "CLEAR");
        pen.drawNumber(180, TIME_Y, save.clearCount);
        // A matching checksum says nothing about the range of the mode, so it is tested before the
        // lookup: 3 shows "Nightmare", 4 shows nothing.
        if (!isCleared && save.gameMode >= 0 && save.gameMode < s32{std::size(_gGameModeLabels)}) {
            pen.draw(206, TIME_Y, _gGameModeLabels[save.gameMode]);
        }
    }
}

// Rows count from 0: with three saved games, rows 0 to 2 show them and row 3 is a new file.
bool _isNewFile(s32 row) {
    return row >= _gMcDialogWork.entryCount;
}

void _mcDrawFileRow(UiList* list, UiPanel* panel, s32 row) {
    const McWork& work = _gMcDialogWork;
    const PreviewPen pen = {uiObjectOf(panel), panel->contentLeft.s,
                            panel->contentTop.s + list->rowTextY.s + 7};
    bool isSound = true;
    // Asked first, because a row beyond the saved games has no game whose preview could be
    // checked. `isSound` stays true for it, so it can be chosen.
    if (_isNewFile(row)) {
        pen.draw(8, 17, "New Block");
    } else if (_mcVerifySavePreviewChecksum(&work.previews[row])) {
        _drawSavedGame(pen, work.previews[row]);
    } else {
        isSound = false;
        _drawCorruptNotice(pen, work.isLoading);
    }
    if (!list->rowInputEnabled) {
        return;
    }
    // A damaged game can be overwritten.
    if (padIsPressed(gPadConfirmButtonMask) && (isSound || !work.isLoading)) {
        // The answer is the row's number, from 0 up, so it can't be mistaken for
        // MC_NO_FILE_CHOSEN, which is -1. Row 1 does equal MC_ANSWER_YES, so an answer has to be
        // read according to the panel it came from.
        _answer(panel, row, ITEM_MENU_SOUND_SYSTEM_CONFIRM);
    } else if (padIsPressed(gPadCancelButtonMask)) {
        _answer(panel, MC_NO_FILE_CHOSEN, ITEM_MENU_SOUND_SYSTEM_BACK);
    }
}

UiListRowCallback _gMcFileRows[] = {_mcDrawFileRow};
// The number of rows is missing here because mcMenuOpenFileList sets it for each opening.
UiList _gMcFileList = {.rowCallbacks = _gMcFileRows, .rowHeight = 46};

void _mcMenuUpdateFileList(Task* task) {
    UiPanel* const panel = &uiObjectOf(task)->panel;
    uiDrawPanelLabel(panel, "Select");
    if (task->state == 0) {
        task->state = 1;
        uiInitList(&_gMcFileList, panel);
        _gMcFileList.flags = UI_LIST_ONE_CALLBACK;
        const s32 selected = _gMcDialogWork.selectedSlot;
        _gMcFileList.selectedItemIndex = selected;
        // Scrolls just far enough to make the selected row the last visible one. With 3 visible
        // rows, row 5 gives 3 and shows rows 3 to 5; row 1 would give -1 and is held at 0. The
        // visible count is read after uiInitList, as the list's initializer doesn't set it.
        _gMcFileList.firstVisibleItemIndex.u =
            static_cast<u8>(std::max(0, selected - _gMcFileList.visibleRowCount.u + 1));
        uiSetListSystemCursorSound(&_gMcFileList, 1);
        return;
    }
    uiUpdateList(&_gMcFileList, panel);
    if (panel->control == 1) {
        uiEaseAndDrawCursor(panel, panel->contentLeft.s + 2, panel->contentTop.s + 9);
    }
}

constexpr UiObjectDesc _gMcFileListDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-136, 10, 288, 60}, 12, _mcMenuUpdateFileList);

} // namespace

// Works on a copy of the constant descriptor. The panel's right edge lands 5 beyond the right edge
// of the dialog's content. The y is a middle line, which the first update turns into a top edge,
// so the taller panel with two rows starts from 16 below the content and the others from 8.
UiObject* mcMenuOpenPrompt(UiObject* dialog, McPrompt prompt) {
    const bool isQuestion = prompt == MC_PROMPT_YES_NO || prompt == MC_PROMPT_NO_YES;
    const UiPanel& panel = dialog->panel;
    UiObjectDesc descriptor = gMcMenuPromptDesc;
    RECT& bounds = descriptor.bounds;
    bounds.x = static_cast<s16>(panel.contentOriginX.s + panel.contentRight.s - bounds.w + 5);
    bounds.y = static_cast<s16>(panel.contentOriginY.s + panel.contentBottom.s + (isQuestion ? 16 : 8));
    return uiSpawnObject(&descriptor, prompt, 1, 0, dialog);
}

UiObject* mcMenuOpenFileList(UiObject* dialog, s32 rows) {
    // Has to be set before the panel is spawned, since its updates work on this shared list. The
    // count is kept in 8 bits.
    _gMcFileList.itemCount = static_cast<u8>(rows);
    return uiSpawnObject(&_gMcFileListDescriptor, 0, 1, 0, dialog);
}
