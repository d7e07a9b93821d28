// The commands of the main screen. Each names the screen that takes its place.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_kit.h"
#include "main/disc/cdqueue.h"
#include "main/text/text_draw.h"

namespace {

// The mark that the options row leaves in its task's first argument; the disc request itself is
// given other numbers.
constexpr s32 PICTURE_OF_OPTIONS = 2;

// Choosing the row answers UI_RESULT_CONFIRMED with the screen's number as the value. The exit row
// does not come through here, since it answers with a cancel and names no screen.
void _command(const UiList* list, UiPanel* panel, const char* label, const char* prompt, s16 screen) {
    commandRow(list, panel,
               {.label = label,
                .prompt = prompt,
                .answer = UI_RESULT_CONFIRMED,
                .value = screen,
                .font = FONT_SMALL});
}

} // namespace

void itemMenuDrawUseAttachCommandRow(UiList* list, UiPanel* panel, s32) {
    _command(list, panel, "Use", "Use and attach items.", ITEM_MENU_PANEL_ITEMS);
}

void itemMenuDrawKeyItemCommandRow(UiList* list, UiPanel* panel, s32) {
    _command(list, panel, "Key Item", "Use key items.", ITEM_MENU_PANEL_KEY_ITEMS);
}

void itemMenuDrawCyCommandRow(UiList* list, UiPanel* panel, s32) {
    if (!attachmentIsTrainingMode()) {
        _command(list, panel, "C.Energy", "Release Cindral Energy.", ITEM_MENU_PANEL_POWERS);
        return;
    }
    // In training mode the row is plain text in another colour and does not go through commandRow,
    // so it has no answer to give.
    panelDrawText(panel, list->rowTextX.s, list->rowTextY.s, textBytes("C.Energy"),
                  uiGetTextColor(uiObjectOf(panel), 2), FONT_SMALL);
    // Asks the list to step over the row only while the row being drawn is the selected one;
    // otherwise the cursor would move although it stands elsewhere.
    if (list->currentItemIndex == list->selectedItemIndex) {
        list->actionResult = UI_LIST_STEP_OVER_ROW;
    }
}

void itemMenuDrawMapCommandRow(UiList* list, UiPanel* panel, s32) {
    _command(list, panel, "Map", "Check the map.", ITEM_MENU_SCREEN_MAP);
}

void itemMenuDrawOptionsCommandRow(UiList* list, UiPanel* panel, s32) {
    // Its picture is asked for once, as long as the row stays selected.
    Task* const task = uiObjectOf(panel)->owner;
    // The row is drawn again and again, so the mark in the task's argument turns the test into a
    // single request. Any other value there lets it ask anew.
    if (isSelectedRow(list, panel) && task->spawnArg1.value != PICTURE_OF_OPTIONS) {
        cdCmdDropQueuedTail();
        cdCmdEnqueueDisplayResource(1, 0, 0);
        itemMenuClearPreviewItems();
        task->spawnArg1 = PICTURE_OF_OPTIONS;
    }
    _command(list, panel, "Option", "Customize game settings.", ITEM_MENU_PANEL_OPTIONS);
}

void itemMenuDrawExitCommandRow(UiList* list, UiPanel* panel, s32) {
    // A cancelled result leaves the menu, so the value keeps its default.
    commandRow(list, panel,
               {.label = "Exit",
                .prompt = "Return to the game.",
                .answer = UI_RESULT_CANCELLED,
                .sound = ITEM_MENU_SOUND_NONE,
                .font = FONT_SMALL});
}
