/*
 * Runs the small panels that tell the player something or ask a question. A notice counts down in
 * its task's killCountdown and, while it has the focus, sets the panel's result when the time is
 * up or a button is pressed. A question is a list of one or two rows: a row leaves its answer in
 * the list, and the dialog's task then copies it to the panel. All questions share one list and
 * one table of row callbacks, which a dialog fills in its first frame, so only one question can be
 * open at a time.
 */
#include "gameplay/menus/item_notice.h"

#include "gameplay/items/item_catalog.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <algorithm>

// With the spelling that players know.
const char* const gItemMenuNoticeTexts[] = {
    "You do not habe the correct ammo.",
    "You cannot discard this item.",
    "You cannot discard equipped items.",
    "You cannot discard loaded ammo.",
    "No applicable weapon equipped.",
    "Cannot move this item here.",
    "Destination full.",
    "Cannot move equipped items.",
    "Cannot switch with ammunition.",
    "Cannot switch equiped items.",
    "Cannot switch with equipped items.",
    "Cannot move loaded ammunition.",
    "Insufficient EXP.",
    "Max level.",
    "Insufficient MP.",
    "Save cancelled.",
    "Really discard?",
    "Save complete.",
    "No use for this now.",
    "I don't no how to use this.",
    "I have no other weapons.",
    "I have no other armor.",
    "MP5A5 required.",
    "M4A1 required.",
    "AS12 required.",
    "P08 required.",
    "No further modifications.",
    "Empty slot required.",
    "Maximum HP increased.",
    "Maximum MP increased.",
    "Cannot move this item.",
    "Cannot switch this item.",
    "Cannot switch with this item.",
};

namespace {

/// Of the content argument: the notice answers UI_RESULT_CONFIRMED.
constexpr s32 NOTICE_RETURNS_CONFIRMATION = 0x10000;

// The size of 1 by 1 is only a start: itemMenuRunNotice() fits the panel to its text in the first
// frame.
constexpr UiObjectDesc gItemMenuNoticeDesc = uiPanelRow(UI_STYLE_TITLED, {0, 0, 1, 1}, 8, itemMenuNoticeTask);
constexpr UiObjectDesc gItemMenuDialogDesc = uiPanelRow(0, {0, 0, 48, 32}, 4, itemMenuDialogTask);
/// In front of the panels that lie before a room. A menu's own ordering table has no such entries.
constexpr s16 DIALOG_BEFORE_ROOM = -20;

// --- The rows of a question

void _answer(UiList* list, ItemMenuAnswer answer) {
    // itemMenuDialogTask() reads both after uiUpdateList(): actionResult says that there is an
    // answer, commandResult which one.
    list->commandResult.s = answer;
    list->actionResult = UI_RESULT_CONFIRMED;
}

bool _isCancelled(const UiList* list) {
    return list->rowInputEnabled && padIsPressed(gPadCancelButtonMask);
}

// Cancel does not answer here. It asks the list to step one row on, from Yes in row 0 to No in row
// 1, where a second press gives the answer.
void itemMenuDrawYesRow(UiList* list, UiPanel* panel, s32) {
    if (commandRow(list, panel, {.label = "Yes"})) {
        _answer(list, ITEM_MENU_ANSWER_YES);
    } else if (_isCancelled(list)) {
        itemMenuPlay(ITEM_MENU_SOUND_CURSOR);
        list->navigationStep = 1;
        list->actionResult = UI_LIST_STEP_OVER_ROW;
    }
}

void itemMenuDrawNoRow(UiList* list, UiPanel* panel, s32) {
    const bool isConfirmed = commandRow(list, panel, {.label = "No", .sound = ITEM_MENU_SOUND_CANCEL});
    // Confirm and cancel both mean No. Only the cancel branch plays the sound itself, as
    // commandRow() was given the same sound for a confirm.
    if (!isConfirmed && _isCancelled(list)) {
        itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
        _answer(list, ITEM_MENU_ANSWER_NO);
    } else if (isConfirmed) {
        _answer(list, ITEM_MENU_ANSWER_NO);
    }
}

void itemMenuDrawCancelRow(UiList* list, UiPanel* panel, s32) {
    if (commandRow(list, panel, {.label = "Cancel"})) {
        _answer(list, ITEM_MENU_ANSWER_CANCEL);
    }
}

void itemMenuDrawOkRow(UiList* list, UiPanel* panel, s32) {
    if (commandRow(list, panel, {.label = "OK"})) {
        _answer(list, ITEM_MENU_ANSWER_OK);
    }
}

/// The low four bits of a question's argument.
enum DialogKind : s32 { DIALOG_YES_NO, DIALOG_OK, DIALOG_CANCEL, DIALOG_NO_YES };
constexpr s32 DIALOG_KIND_MASK = 0xF;
// Lies just above the bits of the kind, so both fit one argument: 0x12 is DIALOG_CANCEL with the
// system sound.
constexpr s32 DIALOG_SYSTEM_SOUND = 0x10;

UiListRowCallback gItemMenuDialogRowCallbacks[2];
UiList gItemMenuDialogList = {.rowCallbacks = gItemMenuDialogRowCallbacks, .rowHeight = ui::LINE_HEIGHT};

// Sets every field that differs between kinds, since the shared list still holds the state of the
// question before it.
void _openDialog(UiPanel* panel, s32 argument) {
    const s32 kind = argument & DIALOG_KIND_MASK;
    const bool isSingle = kind == DIALOG_OK || kind == DIALOG_CANCEL;
    gItemMenuDialogRowCallbacks[0] = kind == DIALOG_OK       ? itemMenuDrawOkRow
                                     : kind == DIALOG_CANCEL ? itemMenuDrawCancelRow
                                                             : itemMenuDrawYesRow;
    // A single row leaves the second entry null, and the item count of 1 below keeps the list from
    // reaching it.
    gItemMenuDialogRowCallbacks[1] = isSingle ? nullptr : itemMenuDrawNoRow;
    UiList& list = gItemMenuDialogList;
    list.itemCount = list.visibleRowCount.u = isSingle ? 1 : 2;
    uiFitPanelToList(&list, panel);
    // Moves the panel up by half its height, so that its middle lies on the y it was spawned at.
    // This has to follow the fitting, which settles the height: one of 32 moves up by 16.
    panel->bounds.y = static_cast<s16>(panel->bounds.y - panel->bounds.h / 2);
    list.firstVisibleItemIndex.u = 0;
    // The rows keep their order in both Yes/No kinds. DIALOG_NO_YES only starts at index 1, which
    // is No.
    list.selectedItemIndex = kind == DIALOG_NO_YES;
    uiSetListSystemCursorSound(&list, argument & DIALOG_SYSTEM_SOUND);
}

/// At the parent's lower right corner.
UiObject* _spawnDialog(UiObject* parent, DialogKind kind) {
    UiObjectDesc descriptor = gItemMenuDialogDesc;
    // Without a display owner the room is being drawn, and the dialog has to go in front of its
    // panels.
    if (!gDisplayState.displayOwner) {
        descriptor.otIndexSeed = static_cast<u16>(DIALOG_BEFORE_ROOM);
    }
    const UiPanel& below = parent->panel;
    descriptor.bounds.x =
        static_cast<s16>(below.contentOriginX.s + below.contentRight.s - descriptor.bounds.w + 10);
    descriptor.bounds.y = static_cast<s16>(below.contentBottom.s + below.contentOriginY.s);
    UiObject* const dialog = uiSpawnObject(&descriptor, kind, 1, 2, parent);
    // Only a dialog that did open takes the focus. If the spawn fails, the parent keeps its
    // control and its old resultValue, and the caller gets null.
    if (dialog) {
        parent->resultValue = 0;
        parent->panel.control = 0;
    }
    return dialog;
}

} // namespace

// --- Notices

void noticeStart(Task* task, s16 time) {
    task->killCountdown = time;
}

// The result doubles as the sign that the notice is over, so `answer` must not be 0. With the
// default time of 188 and the tick clock, a game at 2 ticks a frame shows the notice for 94
// frames.
bool noticeUpdate(Task* task, const Notice& notice) {
    UiObject* const object = uiObjectOf(task);
    UiPanel& panel = object->panel;
    if (notice.label) {
        uiDrawPanelLabel(&panel, notice.label);
    }
    if (notice.clock != NOTICE_CLOCK_FOCUS_FRAMES || panelHasFocus(&panel)) {
        const s32 step = notice.clock == NOTICE_CLOCK_TICKS ? gDisplayState.frameTicks : 1;
        // Stops at 0 because the end is tested with == 0: with 1 left and a step of 2 the count
        // would otherwise pass it.
        task->killCountdown = static_cast<s16>(std::max(task->killCountdown - step, 0));
    }
    // Time may run out behind another panel, but the notice ends only once it has the focus. A
    // result already set is not replaced.
    if (!panelHasFocus(&panel) || object->result) {
        return object->result;
    }
    // Tested before the menu buttons, so in the frame in which time runs out the answer wins over
    // UI_RESULT_CANCELLED.
    if (task->killCountdown == 0 ||
        (notice.endsWithButtons && padIsPressed(gPadConfirmButtonMask | gPadCancelButtonMask))) {
        object->result = notice.answer;
    } else if (notice.endsWithButtons && padIsPressed(gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    }
    return object->result;
}

void itemMenuRunNotice(Task* task, ItemMenuNotice noticeId, s16 answer) {
    UiObject* const object = uiObjectOf(task);
    const char* const text = gItemMenuNoticeTexts[noticeId];
    if (panelIsNew(task)) {
        uiSizePanelForTextDefault(&object->panel, textBytes(text));
        noticeStart(task);
    }
    itemMenuDrawLine(object, 15, text);
    noticeUpdate(task, {.label = "Notice", .answer = answer});
}

// The low half of the argument is the index of the text and bit 16 the flag: 0x10011 shows text
// 17, "Save complete.", and answers UI_RESULT_CONFIRMED.
void itemMenuNoticeTask(Task* task) {
    const bool endsAlone = task->spawnArg1.value & NOTICE_RETURNS_CONFIRMATION;
    itemMenuRunNotice(task, static_cast<ItemMenuNotice>(task->spawnArg1.halves.low),
                      endsAlone ? UI_RESULT_CONFIRMED : ITEM_MENU_RESULT_COMMAND_DONE);
}

UiObject* itemMenuSpawnNotice(UiObject* parent, s32 noticeId, s32, s32 returnConfirmation) {
    return panelOpen(parent, gItemMenuNoticeDesc,
                     noticeId | (returnConfirmation ? NOTICE_RETURNS_CONFIRMATION : 0));
}

// The wider line decides the width, and the name counts with its full stop: a name of 80 and a
// word of 50 give 80 + 11 + 5 = 96.
void itemMenuSizeWordAndItem(UiPanel* panel, const char* word, s32 itemId) {
    constexpr s32 FULL_STOP = 11;
    const s32 name = textMeasureLineWidth(itemGetText(itemId, ITEM_TEXT_NAME, 0)) + FULL_STOP;
    uiSetPanelContentSize(panel, std::max(name, textMeasureLineWidth(textBytes(word))) + 5,
                          uiGetTextRowsHeight(2) + 1);
    // Centres the panel on x 0, which needs the width that was set just before.
    panel->bounds.x = static_cast<s16>(-panel->bounds.w / 2);
}

void itemMenuDrawWordAndItem(UiObject* object, const char* word, s32 itemId) {
    itemMenuDrawLine(object, 15, word);
    const s32 x = object->panel.contentLeft.s + 2, y = object->panel.contentTop.s + 30;
    const u8* const name = itemGetText(itemId, ITEM_TEXT_NAME, 0);
    // Gives the x at which the name ends, so the full stop follows it directly, in the plain
    // colour.
    const s32 end = textDrawUiLine(object, x, y, name, ITEM_MENU_HIGHLIGHT_COLOR, 1, 0);
    textDrawUiLine(object, end, y, textBytes("."), TEXT_COLOR, 1, 0);
}

void itemMenuDrawLine(const UiObject* object, s32 y, const char* text) {
    constexpr s32 MARGIN = 2;
    textDrawUiLines(object, object->panel.contentLeft.s + MARGIN, object->panel.contentTop.s + y,
                    textBytes(text), TEXT_COLOR, 1, 0);
}

// --- Questions

UiObject* itemMenuSpawnYesNoMenu(UiObject* parent) {
    return _spawnDialog(parent, DIALOG_YES_NO);
}
UiObject* itemMenuSpawnYesNoMenuDefaultNo(UiObject* parent) {
    return _spawnDialog(parent, DIALOG_NO_YES);
}
UiObject* itemMenuSpawnOkMenu(UiObject* parent) {
    return _spawnDialog(parent, DIALOG_OK);
}

void itemMenuDialogTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    if (panelIsNew(task)) {
        // Has to come before the update, which would otherwise run on the rows of the last
        // question.
        _openDialog(&object->panel, task->spawnArg1.value);
    }
    uiUpdateList(&gItemMenuDialogList, &object->panel);
    // actionResult also carries UI_LIST_STEP_OVER_ROW, which is no answer and leaves the dialog
    // open.
    if (gItemMenuDialogList.actionResult == UI_RESULT_CONFIRMED) {
        object->resultValue = gItemMenuDialogList.commandResult.s;
        object->result = UI_RESULT_CONFIRMED;
    }
}

void itemMenuApplyChildDialogResults(UiObject* object, Task*) {
    panelTakeAnswers(object);
}
