/*
 * Gives the menus' panels their common frame: opening panels below one another, passing focus and
 * answers between them, and the helpers that list rows share. A panel has the focus through
 * panel.control; opening a child clears it in the parent, and panelTakeAnswers gives it back once
 * the child has confirmed. Answers travel upwards in UiObject::result, which panelBegin clears at
 * the start of each frame, so a parent must read a child's answer before the child runs again.
 * Neighbouring panes hand the focus sideways with passFocus and panelTakesFocus.
 */
#include "gameplay/menus/panel_kit.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_preview.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/text/text_draw.h"

namespace {

/// `visit` may close the panel that it gets, which takes it out of the ring.
template <typename Visit> void _forEachPanelBelow(const Task* task, Visit visit) {
    // Siblings form a ring, so the walk ends where the next one is the first child again. The next
    // is read before the visit, because afterwards the child may no longer be linked.
    for (Task* child = task->firstChild; child;) {
        Task* const next = child->nextSibling != task->firstChild ? child->nextSibling : nullptr;
        // Other tasks can hang below a panel too, and they have no UiObject to hand to the
        // visitor.
        if (child->callback == _uiDispatchPanelLifecycle) {
            visit(uiObjectOf(child));
        }
        child = next;
    }
}

UiObject* _spawn(UiObject* parent, const UiObjectDesc& descriptor, TaskSpawnArg argument, s32 control,
                 s32 openingDelay) {
    // A descriptor without a content callback opens nothing, and the caller gets null.
    return descriptor.contentCallback ? uiSpawnObject(&descriptor, argument, control, openingDelay, parent)
                                      : nullptr;
}

/// Gives up the focus; what opens takes it.
UiObject* _giveWay(UiObject* parent, UiObject* opened) {
    // When nothing opened, the parent keeps the focus; otherwise no panel would be left to take
    // buttons.
    if (parent && opened) {
        parent->panel.control = 0;
    }
    return opened;
}

} // namespace

void itemMenuPlay(ItemMenuSound sound) {
    sndEvtRequestScriptStart(sound);
}

// --- A frame of a panel

UiObject* panelBegin(Task* task) {
    UiObject* const object = uiObjectOf(task);
    object->result = 0;
    return object;
}

// True once, for a task whose state is still 0, and then moves it to 1. A task that keeps its own
// states must not return to 0, or it would be set up again.
bool panelIsNew(Task* task) {
    const bool isNew = task->state == 0;
    task->state += isNew;
    return isNew;
}

bool panelIsPressed(const UiPanel* panel, s32 buttons) {
    return panelHasFocus(panel) && padIsPressed(buttons);
}

bool panelAnswerButtons(UiObject* object, s16 onCancel) {
    // An answer already given in this frame stands, and the button is not looked at.
    if (object->result) {
        return false;
    }
    if (panelIsPressed(&object->panel, gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
        // The menu button leaves everything, so a move that still waits for its destination is
        // dropped too. The cancel button leaves the mode alone and answers what the caller chose.
        gItemMenuDestinationSelectionMode = 0;
    } else if (panelIsPressed(&object->panel, gPadCancelButtonMask)) {
        itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
        object->result = onCancel;
    }
    // With an `onCancel` of 0 this is false even though the cancel button was pressed and heard.
    return object->result;
}

void panelDrawText(const UiPanel* panel, s32 x, s32 y, const u8* text, u32 colorRgb, s8 font,
                   PanelTextAlignment alignment, s8 drawMode) {
    if (panel->state == UI_PANEL_HIDDEN) {
        return;
    }
    TextDrawReq request = {.x = static_cast<s16>(panel->contentOriginX.s + x),
                           .y = static_cast<s16>(panel->contentOriginY.s + y),
                           .otIndex = panel->otIndex.s + 1,
                           .colorRgb = colorRgb,
                           .glyphTable = font,
                           .alignment = alignment,
                           .drawMode = drawMode,
                           .vBias = 0};
    textDrawString(&request, text);
}

void panelDrawNumber(const UiPanel* panel, s32 x, s32 y, s32 number, u32 colorRgb, s8 font,
                     PanelTextAlignment alignment, s8 drawMode) {
    u8 digits[12];
    textItoaSigned(digits, number);
    panelDrawText(panel, x, y, digits, colorRgb, font, alignment, drawMode);
}

void panelDrawSeparator(const UiPanel* panel, s32 fromTop) {
    // Counts from the top edge of the content, whereas the text functions count from its origin.
    uiDrawHorizontalSeparator(panel, panel->contentLeft.s, panel->contentRight.s,
                              panel->contentTop.s + fromTop);
}

// --- Panels below a panel

UiObject* panelOpen(UiObject* parent, const UiObjectDesc& descriptor, TaskSpawnArg argument,
                    s32 openingDelay) {
    // The 1 gives the new panel the focus; panelShow passes 0 instead and leaves the focus with
    // the parent.
    return _giveWay(parent, _spawn(parent, descriptor, argument, 1, openingDelay));
}

UiObject* panelOpen(UiObject* parent, ItemMenuPanel row, TaskSpawnArg argument, s32 openingDelay) {
    return panelOpen(parent, gItemMenuPanelDescriptors[row], argument, openingDelay);
}

UiObject* panelOpenBeside(const UiList* list, UiPanel* parent, ItemMenuPanel row, TaskSpawnArg argument) {
    UiObject* const opened = panelOpen(uiObjectOf(parent), row, argument);
    if (opened) {
        uiPositionRowDialog(&opened->panel, list, parent);
    }
    return opened;
}

UiObject* panelShow(UiObject* parent, ItemMenuPanel row, TaskSpawnArg argument, s32 openingDelay) {
    return _spawn(parent, gItemMenuPanelDescriptors[row], argument, 0, openingDelay);
}

// Deals with what the panels below have answered and returns the last answer that was not 0, or 0.
s16 panelTakeAnswers(UiObject* object, s16 commandDone) {
    s16 last = 0;
    _forEachPanelBelow(object->owner, [object, commandDone, &last](UiObject* child) {
        const s16 answer = child->result;
        last = answer ? answer : last;
        // These answers end only the child: it closes, and this panel takes the focus back.
        if (answer == UI_RESULT_CONFIRMED || answer == ITEM_MENU_RESULT_MOVE) {
            uiStartTreeClosing(child, child->owner);
            object->panel.control = 1;
            object->panel.style &= ~UI_STYLE_TRANSLUCENT;
        } else if (answer == UI_RESULT_CANCELLED) {
            // Passed on without closing anything here, so a cancellation climbs from panel to
            // panel as each one takes its answers.
            object->result = answer;
        } else if (answer == ITEM_MENU_RESULT_COMMAND_DONE && commandDone) {
            // The caller picks the answer under which a finished command goes further up; with 0
            // it is only reported through the return value.
            object->result = commandDone;
            object->resultValue = child->resultValue;
        }
    });
    return last;
}

UiObject* itemMenuAnsweringChild(const Task* task) {
    UiObject* answering = nullptr;
    _forEachPanelBelow(task, [&answering](UiObject* child) {
        // Keeps the first child with an answer and changes nothing, unlike panelTakeAnswers.
        if (!answering && child->result) {
            answering = child;
        }
    });
    return answering;
}

void panelHideForDetail(UiObject* object) {
    constexpr s32 FRAMES_UNTIL_BACK = 16;
    if (gItemMenuEquipmentDetailOpen) {
        // Called in every frame, so hiding is started only once; when the detail has gone, only a
        // panel that is fully hidden is brought back.
        if (!uiIsPanelHidingOrHidden(object)) {
            uiStartPanelHiding(object, object->owner);
        }
    } else if (object->panel.state == UI_PANEL_HIDDEN) {
        uiLimitHiddenDelayOrOpen(&object->panel, object->owner, FRAMES_UNTIL_BACK);
    }
}

// --- The focus moves to a neighbour

void passFocus(UiObject* from, UiObject* to, s32 screenY) {
    itemMenuPlay(ITEM_MENU_SOUND_CURSOR);
    from->panel.control = 0;
    // The new owner is marked as arriving, and its resultValue carries the screen height until
    // panelTakesFocus turns it into a row's place and sets the focus for good.
    to->panel.control = PANEL_CONTROL_ARRIVING;
    to->resultValue = static_cast<s16>(screenY);
}

s32 panelCursorY() {
    // The position is one word with the height in its upper half: 0x00500020 gives 0x50, which is
    // 80.
    return uiGetCursorPositionWord() >> 16;
}

bool panelTakesFocus(UiObject* object, s32* fromTop) {
    UiPanel& panel = object->panel;
    // `fromTop` is written only when the focus arrives. A height of 100, with the origin at 120
    // and the content's top at -60, gives 100 - 120 + 60 = 40.
    if (panel.control != PANEL_CONTROL_ARRIVING) {
        return false;
    }
    *fromTop = object->resultValue - panel.contentOriginY.s - panel.contentTop.s;
    object->resultValue = 0;
    panel.control = 1;
    return true;
}

// --- Rows of lists

bool isSelectedRow(const UiList* list, const UiPanel* panel) {
    return list->currentItemIndex == list->selectedItemIndex && panelShowsFocus(panel);
}

void showPrompt(const UiList* list, const UiPanel* panel, const char* text) {
    if (isSelectedRow(list, panel)) {
        uiSetPromptText(textBytes(text), 0, 0);
    }
}

void showSelected(const UiList* list, const UiPanel* panel, s32 itemId, const char* ifNone) {
    // During a move the prompt asks for a destination, whatever the row holds. An empty row shows
    // `ifNone` if there is one; without it, the description is asked for with the empty id.
    if (gItemMenuDestinationSelectionMode) {
        showPrompt(list, panel, "Select destination.");
    } else if (itemId == INVENTORY_ITEM_NONE && ifNone) {
        showPrompt(list, panel, ifNone);
    } else if (isSelectedRow(list, panel)) {
        itemMenuSetItemDescriptionPrompt(itemId);
        itemMenuSetPreviewItem(itemId, 0);
    }
}

bool rowIsConfirmed(const UiList* list) {
    return list->rowInputEnabled && padIsPressed(gPadConfirmButtonMask);
}

void barRow(UiList* list, UiPanel* panel) {
    list->colorRgb = uiGetTextColor(uiObjectOf(panel), 2);
    // Makes the cursor pass over a barred row. This must read rowInputEnabled before the next line
    // clears it, which also keeps the row from being confirmed.
    list->actionResult = list->rowInputEnabled ? UI_LIST_STEP_OVER_ROW : list->actionResult;
    list->rowInputEnabled = 0;
}

bool openInfo(UiObject* parent, s32 itemId, s32 flags) {
    // The order matters: the panel opens only for a real item and a press of the button, and the
    // sound follows only if it did open. The flags share the argument with the id, so they must
    // use other bits.
    if (itemId == INVENTORY_ITEM_NONE || !panelIsPressed(&parent->panel, PAD_TRIANGLE) ||
        !panelOpen(parent, ITEM_MENU_PANEL_INFO, itemId | flags)) {
        return false;
    }
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    return true;
}

bool itemMenuOpenInfoOnTriangle(UiObject* parent) {
    return gItemMenuSelectedRow && openInfo(parent, gItemMenuSelectedRow->itemId);
}

bool commandRow(const UiList* list, UiPanel* panel, const CommandRow& row) {
    UiObject* const object = uiObjectOf(panel);
    if (row.font) {
        panelDrawText(panel, list->rowTextX.s, list->rowTextY.s, textBytes(row.label), list->colorRgb,
                      row.font);
    } else {
        textDrawUiLine(object, list->rowTextX.s, list->rowTextY.s, textBytes(row.label), list->colorRgb, 1,
                       0);
    }
    if (row.prompt) {
        showPrompt(list, panel, row.prompt);
    }
    // The label and prompt are done in each frame; true comes only in the frame of the
    // confirmation.
    if (!rowIsConfirmed(list)) {
        return false;
    }
    itemMenuPlay(row.sound);
    // A row without an answer leaves the object's result alone, so its caller can open a panel
    // instead.
    if (row.answer) {
        object->result = row.answer;
        object->resultValue = row.value;
    }
    return true;
}

InventoryItemRow* nthRow(const InventoryItemRange* range, InventoryRowTest test, s32 n) {
    for (s32 i = 0; i != range->rowCount; i++) {
        InventoryItemRow* const row = inventoryGetRow(range, i);
        // `n` goes down only on rows that pass the test. With n = 1 the first match lowers it to 0
        // and the second is returned; past the last match the result is null.
        if (test(*row) && n-- == 0) {
            return row;
        }
    }
    return nullptr;
}

s32 countRows(const InventoryItemRange* range, InventoryRowTest test) {
    s32 count = 0;
    // The count is the first number for which no row is found. Each step searches from the start
    // again, which suits the short ranges of an inventory.
    while (nthRow(range, test, count)) {
        count++;
    }
    return count;
}
