// The player's options. They lie in the save record, so they are saved and loaded with a game. A new game
// begins a new record and takes only the vibration over, so the title offers no other option.
#include "options/options.h"

#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/sound/menu_sounds.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui.h"

#include <cstddef>
#include <iterator>

namespace {

// The values stand in a fixed column, while the labels follow the list's own text position.
constexpr s32 VALUE_X = 16;
constexpr u32 VALUE_COLOR = 0x0D287F;

// A stored 0 means "On", the first choice. Turning the vibration on shakes the pad at once,
// turning it off does nothing here.
void _shakePad() {
    constexpr s32 LARGE_MOTOR = 1;
    if (!gMcSaveData[0].state.vibration) {
        padPostVibrationRequest(0, LARGE_MOTOR, 255, 4);
    }
}

void _applySound() {
    sndOutputSetStereo(gMcSaveData[0].state.soundMode != 1);
}

void _applyMusicVolume() {
    midiApplyMusicVolume(0);
}

// The stored byte is the index into both `choices` and `help`, so the two must have the same
// order, and `choiceCount` may be 3 at most.
struct OptionRow {
    const char* label;
    size_t field; // a byte of the save record
    s32 choiceCount;
    const char* choices[3];
    void (*apply)();     // null when whoever needs the option reads the record
    const char* help[3]; // by choice
};

// The list's item number is the index into this table. Each field must be a single byte, since
// that is how the value is read and written.
constexpr OptionRow _gOptionRows[] = {
    {"Vibration",
     offsetof(McSaveState, vibration),
     2,
     {"On", "Off"},
     _shakePad,
     {"The pad shakes with what hits her.", "The pad keeps still."}},
    {"Movement",
     offsetof(McSaveState, moveMode),
     2,
     {"Walk", "Run"},
     nullptr,
     {"She walks. Hold the button, and she runs.", "She runs. Hold the button, and she walks."}},
    {"Buttons",
     offsetof(McSaveState, buttonLayout),
     3,
     {"Type A", "Type B", "Type C"},
     nullptr,
     {"Square aims, R1 fires, triangle opens\nthe wheel of powers, circle runs.",
      "Circle aims, R1 fires, triangle opens\nthe wheel of powers, square runs.",
      "R1 aims, square fires, R2 opens\nthe wheel of powers, circle runs."}},
    {"Sound",
     offsetof(McSaveState, soundMode),
     2,
     {"Stereo", "Mono"},
     _applySound,
     {"For two speakers, or headphones.", "For one speaker."}},
    {"Music",
     offsetof(McSaveState, musicVolume),
     3,
     {"Normal", "Low", "Off"},
     _applyMusicVolume,
     {"How loud the music is.", "How loud the music is.", "How loud the music is."}},
    {"Cursor",
     offsetof(McSaveState, cursorMode),
     2,
     {"Stays", "Returns"},
     nullptr,
     {"Lists open where you left them.", "Lists open at their first row."}},
};
// The reset row comes right after the options, so its number is the count of them.
constexpr s32 OPTION_RESET = std::size(_gOptionRows);

u8& _valueOf(const OptionRow& option) {
    return reinterpret_cast<u8*>(&gMcSaveData[0].state)[option.field];
}

void _change(const OptionRow& option, s32 step) {
    u8& value = _valueOf(option);
    // The count is added so that a step of -1 does not go below zero: with three choices, 0 - 1 +
    // 3 gives 2, the last one.
    value = static_cast<u8>((value + step + option.choiceCount) % option.choiceCount);
    sndEvtRequestScriptStart(ITEM_MENU_SOUND_CURSOR);
    // Comes after the store, because the callbacks read the new value from the record.
    if (option.apply) {
        option.apply();
    }
}

void _drawOption(UiList* list, UiPanel* panel, s32 item) {
    const UiObject* object = uiObjectOf(panel);
    const OptionRow& option = _gOptionRows[item];
    // The remainder keeps a stored byte that is too large from reading past the choices: 5 of
    // three choices shows as 2.
    const s32 value = _valueOf(option) % option.choiceCount;
    textDrawUiLine(object, list->rowTextX.s, list->rowTextY.s, textBytes(option.label), list->colorRgb, 1, 0);
    textDrawUiLine(object, VALUE_X, list->rowTextY.s, textBytes(option.choices[value]), VALUE_COLOR, 1, 0);
    if (!list->rowInputEnabled) {
        return;
    }
    // Set before the pad is read, so after a change the new help appears with the next drawing.
    uiSetPromptText(textBytes(option.help[value]), 0, 0);
    if (padIsPressed(PAD_LEFT)) {
        _change(option, -1);
    } else if (padIsPressed(PAD_RIGHT | gPadConfirmButtonMask)) {
        // The confirm button steps on like right does, so every choice can be reached with it,
        // going round.
        _change(option, 1);
    }
}

void _drawReset(UiList* list, UiPanel* panel, s32) {
    const UiObject* object = uiObjectOf(panel);
    textDrawUiLine(object, list->rowTextX.s, list->rowTextY.s, textBytes("Default settings"), list->colorRgb,
                   1, 0);
    if (!list->rowInputEnabled) {
        return;
    }
    uiSetPromptText(textBytes("All as it was in the beginning."), 0, 0);
    if (padIsPressed(gPadConfirmButtonMask)) {
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_CONFIRM);
        mcResetOptions();
    }
}

// One callback for each option, in the table's order, then the reset row.
UiListRowCallback _gOptionsRowCallbacks[] = {
    _drawOption, _drawOption, _drawOption, _drawOption, _drawOption, _drawOption, _drawReset,
};
// Catches an option added to the table without its callback. It compares the counts, not the
// order.
static_assert(std::size(_gOptionsRowCallbacks) == OPTION_RESET + 1);
UiList _gOptionsList = {.rowCallbacks = _gOptionsRowCallbacks,
                        .itemCount = std::size(_gOptionsRowCallbacks),
                        .wrapNavigation = 1,
                        .rowHeight = 15};
// Shares the callbacks of the full menu but stops after one item, so vibration must stay the first
// row of the table.
UiList _gVibrationList = {.rowCallbacks = _gOptionsRowCallbacks, .itemCount = 1, .rowHeight = 15};

// Runs at every update for both menus. The result is cleared first, so an answer stands until the
// next update, and whoever waits for it must read it before then.
void _updateMenu(Task* task, UiList* list) {
    constexpr s16 BACK_TO_MAIN_MENU = 1;
    UiObject* object = uiObjectOf(task);
    UiPanel* panel = &object->panel;
    object->result = 0;
    // The list is set up once, at the first update; later ones keep the selection.
    if (task->state == 0) {
        uiInitList(list, panel);
        task->state = 1;
    }
    uiDrawPanelLabel(panel, "OPTIONS");
    uiUpdateList(list, panel);
    // Without control the menu is still drawn but cannot be left.
    if (panel->control != 1) {
        return;
    }
    // The menu button is asked first and wins if both are pressed. Cancel counts as confirmed,
    // with a value that names the way back.
    if (padIsPressed(gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    } else if (padIsPressed(gPadCancelButtonMask)) {
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_CANCEL);
        object->resultValue = BACK_TO_MAIN_MENU;
        object->result = UI_RESULT_CONFIRMED;
    }
}

/// The panel opens when its picture is there: until then its animation stands still.
bool _waitsForPicture(Task* task) {
    if (cdCmdIsIdle()) {
        return false;
    }
    UiPanel& panel = uiObjectOf(task)->panel;
    if (panel.state == UI_PANEL_OPENING) {
        // Gives back the ticks that the frame takes from the animation, so its count stays the
        // same.
        panel.animationTicks = static_cast<s16>(panel.animationTicks + gDisplayState.frameTicks);
    }
    // Also true for a panel in any other state, so its menu is neither drawn nor given input while
    // the disc is busy.
    return true;
}

// --- The panel over the title

void _updateVibrationMenu(Task* task) {
    if (!_waitsForPicture(task)) {
        _updateMenu(task, &_gVibrationList);
    }
}

constexpr UiObjectDesc _gUiVibrationOptionsDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-144, -104, 288, 144}, 56, _updateVibrationMenu);

// The title's task goes through these in order: it spawns the panel, waits for its answer, then
// lets it shrink.
enum OptionsState : s32 { OPTIONS_OPEN, OPTIONS_WAIT, OPTIONS_CLOSE };
constexpr s16 CLOSING_TICKS = 10;

} // namespace

TaskDesc gOptionsTaskDescriptors[] = {taskRow(TASK_PRIORITY_PROP, _uiVibrationOptionsTask)};

void optionsUpdateMenuTask(Task* task) {
    _updateMenu(task, &_gOptionsList);
}

void uiUpdateOptionsAfterLoadTask(Task* owningTask) {
    if (!_waitsForPicture(owningTask)) {
        optionsUpdateMenuTask(owningTask);
    }
}

void _uiVibrationOptionsTask(Task* task) {
    if (task->state == OPTIONS_OPEN) {
        gUiPromptObject = nullptr;
        task->extraState.pointer = uiSpawnObject(&_gUiVibrationOptionsDescriptor, 1, 1, 2, nullptr);
        // If no panel could be made, the task stays in its first state and tries again at the next
        // update.
        task->state = task->extraState.pointer ? OPTIONS_WAIT : OPTIONS_OPEN;
    } else if (task->state == OPTIONS_WAIT) {
        UiObject* object = static_cast<UiObject*>(task->extraState.pointer);
        // Both ways out of the menu lead back to the title, so the value is not looked at.
        if (object->result == UI_RESULT_CANCELLED || object->result == UI_RESULT_CONFIRMED) {
            task->killCountdown = CLOSING_TICKS;
            task->state = OPTIONS_CLOSE;
            // From here on the task no longer touches the object, which may be gone before the
            // countdown ends.
            uiStartTreeClosing(object, task);
        }
    } else {
        // Counts in ticks, not updates: at 2 ticks a frame the ten are over after five updates.
        // The test below allows for a last frame that goes past zero.
        task->killCountdown = static_cast<s16>(task->killCountdown - gDisplayState.frameTicks);
        if (task->killCountdown <= 0) {
            // The title is started before this task ends itself.
            taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_TITLE, 0, 0);
            taskCallExit(task);
        }
    }
}
