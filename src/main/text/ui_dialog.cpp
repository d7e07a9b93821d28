// Small panels that ask for one of several options, and the prompt that menus keep on the screen.
#include "main/pads/pad.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <algorithm>

// Spawns a centred panel sized to a caller's options and runs it through one static list. The row
// callback draws an option and turns a pad press into a result on the object; the task copies that
// into the request and starts the closing. The request and its option chain must therefore stay
// alive until then. The prompt setters at the end are separate: they replace the argument of the
// task that owns the prompt object.
UiObject* gUiPromptObject;

namespace {

constexpr u8 DIALOG_CANCELLABLE = 1;
constexpr s32 DIALOG_STYLE_UNTITLED = 3;
constexpr u16 DIALOG_OT_INDEX = 32;
constexpr s32 DIALOG_EXTRA_WIDTH = 19;

constexpr u32 _gUiTextColors[] = {
    0x0D287F, // orange
    0x606060, // white
    0x38443C, // dim grey
};

void _uiDrawOptionDialogRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* object = uiObjectOf(panel);
    const auto* request = static_cast<const UiOptionDialogRequest*>(object->owner->spawnArg1.pointer);
    const UiDialogOption* option = request->options;
    for (s32 i = 0; i < item && option; i++) {
        option = option->next;
    }
    if (option) {
        textDrawUiLine(object, list->rowTextX.s, list->rowTextY.s, textBytes(option->text), list->colorRgb, 1,
                       0);
    }
    // The list enables input for the selected row alone, so one press gives one answer.
    if (!list->rowInputEnabled) {
        return;
    }
    if (padIsPressed(gPadConfirmButtonMask)) {
        // One-based: the first option answers 1, because 0 in the request means no answer yet.
        object->resultValue = static_cast<s16>(item + 1);
        object->result = UI_RESULT_CONFIRMED;
    } else if (request->flags & DIALOG_CANCELLABLE &&
               padIsPressed(gPadCancelButtonMask | gPadMenuButtonMask)) {
        object->resultValue = UI_RESULT_CANCELLED;
        object->result = UI_RESULT_CANCELLED;
    }
}

UiListRowCallback _gUiOptionDialogRows[] = {_uiDrawOptionDialogRow};
UiList _gUiOptionDialogList = {.rowCallbacks = _gUiOptionDialogRows, .rowHeight = ui::LINE_HEIGHT};

void _uiUpdateOptionDialogTask(Task* task) {
    UiObject* object = uiObjectOf(task);
    // Cleared before the rows run, so a result found after the list update belongs to this frame.
    object->result = 0;
    if (object->panel.state == UI_PANEL_CLOSING) {
        return; // who asked may have freed the request
    }
    auto* request = static_cast<UiOptionDialogRequest*>(task->spawnArg1.pointer);
    if (task->state == 0) {
        task->state = 1;
        _gUiOptionDialogList.itemCount = static_cast<u8>(request->optionCount);
        _gUiOptionDialogList.visibleRowCount.u = _gUiOptionDialogList.itemCount;
        _gUiOptionDialogList.selectedItemIndex = 0;
        uiFitPanelToList(&_gUiOptionDialogList, &object->panel);
        // Must follow the fitting, which clears the list's flags. Without it the second row would
        // index past the one-element callback table.
        _gUiOptionDialogList.flags |= UI_LIST_ONE_CALLBACK;
    }
    if (request->title) {
        uiDrawPanelLabel(&object->panel, request->title);
    }
    uiUpdateList(&_gUiOptionDialogList, &object->panel);
    if (object->panel.control == 1 && object->result) {
        request->result = object->resultValue;
        uiStartTreeClosing(object, task);
    }
}

// Three options, the widest 61 pixels, under a title give 80 by 15 * 3 + 7 + 7 = 59, placed at
// -40, -29 around the screen's centre.
UiObjectDesc _describe(const UiOptionDialogRequest& request) {
    s32 width = 0;
    for (const UiDialogOption* option = request.options; option; option = option->next) {
        width = std::max(width, textMeasureLineWidth(textBytes(option->text)));
    }
    const s32 style = request.title ? UI_STYLE_TITLED : DIALOG_STYLE_UNTITLED;
    const s16 w = static_cast<s16>(width + DIALOG_EXTRA_WIDTH);
    const s16 h =
        static_cast<s16>(ui::LINE_HEIGHT * request.optionCount + ui::BORDER + ui::titleHeight(style));
    return uiPanelRow(style, {static_cast<s16>(-w / 2), static_cast<s16>(-h / 2), w, h}, DIALOG_OT_INDEX,
                      _uiUpdateOptionDialogTask);
}

// Text and item id share this one argument, so the later call wins. Without a prompt object the
// call does nothing.
void _setPromptArgument(TaskSpawnArg argument) {
    if (gUiPromptObject) {
        gUiPromptObject->owner->spawnArg1 = argument;
    }
}

} // namespace

UiObject* uiSpawnOptionDialog(UiOptionDialogRequest* request, s32, s32, s32) {
    request->result = 0;
    // The result is already 0 here, so a request without options reads as unanswered.
    if (request->optionCount <= 0) {
        return nullptr;
    }
    const UiObjectDesc descriptor = _describe(*request);
    return uiSpawnObject(&descriptor, request, 1, 1, nullptr);
}

void uiSetPromptText(const u8* text, s32, s32) {
    _setPromptArgument(text);
}

void uiSetPromptCyItem(s32 cyItemId, s32, s32) {
    _setPromptArgument(cyItemId);
}

// The index must be 0 to 2; it is not checked.
u32 uiGetTextColor(const UiObject*, s32 colorIndex) {
    return _gUiTextColors[colorIndex];
}
