#include "gameplay/menus/item_notice.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/panel_row.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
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

constexpr s16 ITEM_MENU_NOTICE_TIMEOUT_TICKS = 188;
/// Of the content argument: the notice answers UI_RESULT_CONFIRMED.
constexpr s32 NOTICE_RETURNS_CONFIRMATION = 0x10000;

constexpr UiObjectDesc gItemMenuNoticeDesc = uiPanelRow(UI_STYLE_TITLED, {0, 0, 1, 1}, 8, itemMenuNoticeTask);
constexpr UiObjectDesc gItemMenuDialogDesc = uiPanelRow(0, {0, 0, 48, 32}, 4, itemMenuDialogTask);

// --- The rows of a question

void _answer(UiList* list, ItemMenuAnswer answer, ItemMenuSound sound) {
    sndEvtRequestScriptStart(sound, 0, 0);
    list->commandResult.s = answer;
    list->actionResult = UI_RESULT_CONFIRMED;
}

/// Draws the row; true when the pad works on it.
bool _drawRow(const UiList* list, UiPanel* panel, const char* text) {
    textDrawUiLine(uiObjectOf(panel), list->rowTextX.s, list->rowTextY.s, textBytes(text), list->colorRgb, 1,
                   0);
    return list->rowInputEnabled;
}

void itemMenuDrawYesRow(UiList* list, UiPanel* panel, s32) {
    if (!_drawRow(list, panel, "Yes")) {
        return;
    }
    if (padCheckButtons(0, 1, gPadConfirmButtonMask)) {
        _answer(list, ITEM_MENU_ANSWER_YES, ITEM_MENU_SOUND_CONFIRM);
    } else if (padCheckButtons(0, 1, gPadCancelButtonMask)) {
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_CURSOR, 0, 0);
        list->navigationStep = 1;
        list->actionResult = UI_LIST_STEP_OVER_ROW;
    }
}

void itemMenuDrawNoRow(UiList* list, UiPanel* panel, s32) {
    if (_drawRow(list, panel, "No") && padCheckButtons(0, 1, gPadConfirmButtonMask | gPadCancelButtonMask)) {
        _answer(list, ITEM_MENU_ANSWER_NO, ITEM_MENU_SOUND_CANCEL);
    }
}

void itemMenuDrawCancelRow(UiList* list, UiPanel* panel, s32) {
    if (_drawRow(list, panel, "Cancel") && padCheckButtons(0, 1, gPadConfirmButtonMask)) {
        _answer(list, ITEM_MENU_ANSWER_CANCEL, ITEM_MENU_SOUND_CONFIRM);
    }
}

void itemMenuDrawOkRow(UiList* list, UiPanel* panel, s32) {
    if (_drawRow(list, panel, "OK") && padCheckButtons(0, 1, gPadConfirmButtonMask)) {
        _answer(list, ITEM_MENU_ANSWER_OK, ITEM_MENU_SOUND_CONFIRM);
    }
}

/// The low four bits of a question's argument.
enum DialogKind : s32 { DIALOG_YES_NO, DIALOG_OK, DIALOG_CANCEL, DIALOG_NO_YES };
constexpr s32 DIALOG_KIND_MASK = 0xF;
constexpr s32 DIALOG_SYSTEM_SOUND = 0x10;

UiListRowCallback gItemMenuDialogRowCallbacks[2];
UiList gItemMenuDialogList = {.rowCallbacks = gItemMenuDialogRowCallbacks, .rowHeight = ui::LINE_HEIGHT};

void _openDialog(UiPanel* panel, s32 argument) {
    const s32 kind = argument & DIALOG_KIND_MASK;
    const bool isSingle = kind == DIALOG_OK || kind == DIALOG_CANCEL;
    gItemMenuDialogRowCallbacks[0] = kind == DIALOG_OK       ? itemMenuDrawOkRow
                                     : kind == DIALOG_CANCEL ? itemMenuDrawCancelRow
                                                             : itemMenuDrawYesRow;
    gItemMenuDialogRowCallbacks[1] = isSingle ? nullptr : itemMenuDrawNoRow;
    UiList& list = gItemMenuDialogList;
    list.itemCount = list.visibleRowCount.u = isSingle ? 1 : 2;
    uiFitPanelToList(&list, panel);
    panel->bounds.y = static_cast<s16>(panel->bounds.y - panel->bounds.h / 2);
    list.firstVisibleItemIndex.u = 0;
    list.selectedItemIndex = kind == DIALOG_NO_YES;
    uiSetListSystemCursorSound(&list, argument & DIALOG_SYSTEM_SOUND);
}

/// At the parent's lower right corner.
UiObject* _spawnDialog(UiObject* parent, DialogKind kind) {
    UiObjectDesc descriptor = gItemMenuDialogDesc;
    const UiPanel& below = parent->panel;
    descriptor.bounds.x =
        static_cast<s16>(below.contentOriginX.s + below.contentRight.s - descriptor.bounds.w + 10);
    descriptor.bounds.y = static_cast<s16>(below.contentBottom.s + below.contentOriginY.s);
    UiObject* const dialog = uiSpawnObject(&descriptor, kind, 1, 2, parent);
    if (dialog) {
        parent->resultValue = 0;
        parent->panel.control = 0;
    }
    return dialog;
}

/// `visit` may close the panel that it gets, which takes it out of the ring.
template <typename Visit> void _forEachPanelBelow(const Task* task, Visit visit) {
    for (Task* child = task->firstChild; child;) {
        Task* const next = child->nextSibling != task->firstChild ? child->nextSibling : nullptr;
        if (child->callback == _uiDispatchPanelLifecycle) {
            visit(uiObjectOf(child));
        }
        child = next;
    }
}

} // namespace

// --- Notices

void itemMenuStartNotice(Task* task) {
    task->killCountdown = ITEM_MENU_NOTICE_TIMEOUT_TICKS;
}

bool itemMenuNoticeIsOver(Task* task, bool buttonsEndIt) {
    if (task->killCountdown > 0) {
        task->killCountdown--;
    }
    if (uiObjectOf(task)->panel.control != 1) {
        return false;
    }
    return task->killCountdown == 0 ||
           (buttonsEndIt && padCheckButtons(0, 1, gPadConfirmButtonMask | gPadCancelButtonMask));
}

void itemMenuNoticeTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    const char* const text = gItemMenuNoticeTexts[task->spawnArg1.halves.low];
    if (task->state == 0) {
        task->state = 1;
        uiSizePanelForTextDefault(&object->panel, textBytes(text));
        itemMenuStartNotice(task);
    }
    uiDrawPanelLabel(&object->panel, "Notice");
    itemMenuDrawLine(object, 2, 15, text);
    if (itemMenuNoticeIsOver(task)) {
        const bool endsAlone = task->spawnArg1.value & NOTICE_RETURNS_CONFIRMATION;
        object->result = endsAlone ? UI_RESULT_CONFIRMED : ITEM_MENU_RESULT_COMMAND_DONE;
    } else if (object->panel.control == 1 && padCheckButtons(0, 1, gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    }
}

UiObject* itemMenuSpawnNotice(UiObject* parent, s32 noticeId, s32, s32 returnConfirmation) {
    const s32 argument = noticeId | (returnConfirmation ? NOTICE_RETURNS_CONFIRMATION : 0);
    return uiSpawnObject(&gItemMenuNoticeDesc, argument, 1, 1, parent);
}

void itemMenuSizeWordAndItem(UiPanel* panel, const char* word, s32 itemId) {
    constexpr s32 FULL_STOP = 11;
    const s32 name = textMeasureLineWidth(itemGetText(itemId, ITEM_TEXT_NAME, 0)) + FULL_STOP;
    uiSetPanelContentSize(panel, std::max(name, textMeasureLineWidth(textBytes(word))) + 5,
                          uiGetTextRowsHeight(2) + 1);
    panel->bounds.x = static_cast<s16>(-panel->bounds.w / 2);
}

void itemMenuDrawWordAndItem(UiObject* object, const char* word, s32 itemId) {
    itemMenuDrawLine(object, 2, 15, word);
    const s32 x = object->panel.contentLeft.s + 2, y = object->panel.contentTop.s + 30;
    const u8* const name = itemGetText(itemId, ITEM_TEXT_NAME, 0);
    const s32 end = textDrawUiLine(object, x, y, name, ITEM_MENU_HIGHLIGHT_COLOR, 1, 0);
    textDrawUiLine(object, end, y, textBytes("."), ITEM_MENU_TEXT_COLOR, 1, 0);
}

void itemMenuDrawLine(const UiObject* object, s32 x, s32 y, const char* text) {
    textDrawUiLines(object, object->panel.contentLeft.s + x, object->panel.contentTop.s + y, textBytes(text),
                    ITEM_MENU_TEXT_COLOR, 1, 0);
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
    if (task->state == 0) {
        task->state = 1;
        _openDialog(&object->panel, task->spawnArg1.value);
    }
    uiUpdateList(&gItemMenuDialogList, &object->panel);
    if (gItemMenuDialogList.actionResult == UI_RESULT_CONFIRMED) {
        object->resultValue = gItemMenuDialogList.commandResult.s;
        object->result = UI_RESULT_CONFIRMED;
    }
}

// --- The answers of the panels below

void itemMenuApplyChildDialogResults(UiObject* object, Task* ownerTask) {
    _forEachPanelBelow(ownerTask, [object](UiObject* child) {
        if (child->result == UI_RESULT_CONFIRMED) {
            uiStartTreeClosing(child, child->owner);
            object->panel.control = 1;
        } else if (child->result == UI_RESULT_CANCELLED || child->result == ITEM_MENU_RESULT_COMMAND_DONE) {
            object->result = child->result;
        }
    });
}

UiObject* itemMenuAnsweringChild(const Task* task) {
    UiObject* answering = nullptr;
    _forEachPanelBelow(task, [&answering](UiObject* child) {
        if (!answering && child->result) {
            answering = child;
        }
    });
    return answering;
}
