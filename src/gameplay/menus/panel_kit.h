// What all panels of the menus do the same way. A panel's content task runs once a frame:
//
//     void itemMenuExampleTask(Task* task) {
//         UiObject* const object = panelBegin(task);
//         if (panelIsNew(task)) {
//             uiFitPanelToList(&_gExampleList, &object->panel);
//         }
//         uiDrawPanelLabel(&object->panel, "Example");
//         uiUpdateList(&_gExampleList, &object->panel);
//         panelAnswerButtons(object, UI_RESULT_CONFIRMED);
//         panelTakeAnswers(object, UI_RESULT_CONFIRMED);
//     }
#pragma once

#include "gameplay/menus/item_menu.h"
#include "main/sound/menu_sounds.h"
#include "main/tasks/task_types.h"
#include "main/text/text_draw.h"

struct InventoryItemRange;

constexpr u32 ITEM_MENU_HIGHLIGHT_COLOR = 0x037A78;

void itemMenuPlay(ItemMenuSound sound);

// --- A frame of a panel

/// The task's panel, with the last frame's answer cleared.
UiObject* panelBegin(Task* task);
/// True in the panel's first frame, which puts `state` from 0 to 1.
bool panelIsNew(Task* task);
inline bool panelHasFocus(const UiPanel* panel) {
    return panel->control == 1;
}
/// As panelHasFocus(), but also while the panel opens or hides, and takes no input.
inline bool panelShowsFocus(const UiPanel* panel) {
    return panel->control == 1 || panel->modes.suspended == 1;
}
/// True when one of the buttons is pressed now and the panel has the focus.
bool panelIsPressed(const UiPanel* panel, s32 buttons);
/// The menu buttons close the whole menu, cancel answers `onCancel` with its sound. Not when there is an
/// answer already, or without the focus. Gives whether one was pressed.
bool panelAnswerButtons(UiObject* object, s16 onCancel);

/// Small text, in `font` 0 or 5 of TextDrawReq. Places count from the middle of the panel's content.
enum PanelTextAlignment : s8 { PANEL_TEXT_LEFT = 0, PANEL_TEXT_CENTRED = 1, PANEL_TEXT_RIGHT = 2 };
void panelDrawText(const UiPanel* panel, s32 x, s32 y, const u8* text, u32 colorRgb, s8 font,
                   PanelTextAlignment alignment = PANEL_TEXT_LEFT, s8 drawMode = 1);
void panelDrawNumber(const UiPanel* panel, s32 x, s32 y, s32 number, u32 colorRgb, s8 font = 0,
                     PanelTextAlignment alignment = PANEL_TEXT_LEFT, s8 drawMode = 3);
/// Draws a line across the content, `fromTop` below its top.
void panelDrawSeparator(const UiPanel* panel, s32 fromTop);

// --- Panels below a panel

/// Opens a panel of the table and gives it the focus, which `parent` gives up. Null, and nothing has changed,
/// when there is no room for it or the row is free.
UiObject* panelOpen(UiObject* parent, ItemMenuPanel row, TaskSpawnArg argument, s32 openingDelay = 1);
UiObject* panelOpen(UiObject* parent, const UiObjectDesc& descriptor, TaskSpawnArg argument,
                    s32 openingDelay = 1);
/// As panelOpen(), beside the list's current row.
UiObject* panelOpenBeside(const UiList* list, UiPanel* parent, ItemMenuPanel row, TaskSpawnArg argument);
/// As panelOpen(), but the panel takes no input and `parent` keeps the focus.
UiObject* panelShow(UiObject* parent, ItemMenuPanel row, TaskSpawnArg argument, s32 openingDelay);

/// Reads what the panels below have answered. One that is done (UI_RESULT_CONFIRMED, ITEM_MENU_RESULT_MOVE)
/// closes and gives the focus back; UI_RESULT_CANCELLED is passed on; ITEM_MENU_RESULT_COMMAND_DONE becomes
/// `commandDone`, with its `resultValue`, or nothing for 0. Gives the last answer, also one that it leaves to
/// the caller, or 0.
s16 panelTakeAnswers(UiObject* object, s16 commandDone = ITEM_MENU_RESULT_COMMAND_DONE);
/// The first panel below with an answer, or null.
UiObject* itemMenuAnsweringChild(const Task* task);

/// Hides while the panel of what is equipped is open, and comes back afterwards.
void panelHideForDetail(UiObject* object);

// --- The focus moves to a neighbour, which gets the cursor's height in `resultValue`

constexpr s32 PANEL_CONTROL_ARRIVING = 23;
/// Gives the focus to a neighbour, with the cursor's sound.
void passFocus(UiObject* from, UiObject* to, s32 screenY);
s32 panelCursorY();
/// To be called last: else the press that has moved the focus counts here, too.
/// True in the frame in which the focus arrives; `fromTop` is then the cursor's place below the content's
/// top.
bool panelTakesFocus(UiObject* object, s32* fromTop);

// --- Rows of lists

/// True for the selected row of a panel that shows the focus: the prompt is about it.
bool isSelectedRow(const UiList* list, const UiPanel* panel);
/// The selected row shows its item in the prompt and as the preview; other rows do nothing. While an item
/// waits for its destination the prompt asks for it. `ifNone` is the prompt where there is no item.
void showSelected(const UiList* list, const UiPanel* panel, s32 itemId, const char* ifNone = nullptr);
/// Shows the text as the prompt, if the row is the selected one.
void showPrompt(const UiList* list, const UiPanel* panel, const char* text);
/// True when the row has the input and confirm is pressed.
bool rowIsConfirmed(const UiList* list);

/// Bars the row before it is drawn: it is grey, the cursor steps over it, and it can't be confirmed.
void barRow(UiList* list, UiPanel* panel);

/// Opens the item's information on Triangle, while `parent` has the focus. `flags` are ItemInfoFlag.
bool openInfo(UiObject* parent, s32 itemId, s32 flags = 0);
/// As openInfo(), about gItemMenuSelectedRow.
bool itemMenuOpenInfoOnTriangle(UiObject* parent);

/// A row that is a word: what it says, and what it does when it is confirmed.
struct CommandRow {
    const char* label;
    const char* prompt = nullptr; // none: the prompt stays
    s16 answer = 0;               // the panel's `result`, with `value`
    s16 value = 0;
    ItemMenuSound sound = ITEM_MENU_SOUND_CONFIRM;
    s8 font = 0; // TextDrawReq::glyphTable
};
/// Gives whether it was confirmed, for rows that do more.
bool commandRow(const UiList* list, UiPanel* panel, const CommandRow& row);

/// The n-th row, from 0, of which `test` is true; null past the last.
using InventoryRowTest = bool (*)(const InventoryItemRow& row);
InventoryItemRow* nthRow(const InventoryItemRange* range, InventoryRowTest test, s32 n);
s32 countRows(const InventoryItemRange* range, InventoryRowTest test);
