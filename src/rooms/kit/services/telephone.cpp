// The telephones: the player saves there, and after a finished game finds its statistics. They are the same
// in all rooms that have one.
#include "gameplay/items/pickup_dispatch.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/saves/mcdialog.h"
#include "main/tasks/session.h"
#include "main/text/panel_row.h"
#include "main/text/ui_frame.h"
#include "rooms/kit/services/telephone_data.h"

#include <algorithm>
#include <iterator>

namespace {

struct TelephonePlace {
    u8 stage, area;
    bool operator==(const TelephonePlace&) const = default;
};
constexpr TelephonePlace _gTelephonePlaces[] = {
    {1, 1},  {1, 15}, {1, 19},                            // the tower, headquarters
    {2, 1},  {2, 17}, {2, 27}, {2, 30},                   // Saltreach
    {3, 1},  {3, 17}, {3, 27}, {3, 30},                   // by night
    {4, 6},  {4, 16}, {4, 20}, {4, 31}, {4, 41}, {4, 47}, // the mine and the shelter
    {5, 22}, {5, 28},
};

bool _hasTelephone(const GameLocationKey& location) {
    return std::ranges::find(_gTelephonePlaces, TelephonePlace{location.stage, location.area}) !=
           std::end(_gTelephonePlaces);
}

enum TelephoneState : s32 {
    TELEPHONE_OPEN,
    TELEPHONE_SAVE,        // also while the menu waits for the player
    TELEPHONE_DATA,        // a page is open, or the notice behind a save
    TELEPHONE_LAST_NOTICE, // without a menu to go back to
    TELEPHONE_HUNG_UP,
};

/// Before the first cleared game the telephone only saves.
bool _hasMenu() {
    constexpr s8 DEMO_WITH_STATISTICS = 1;
    const McSaveState& game = gMcSaveData[0].state;
    return game.demoScene == DEMO_WITH_STATISTICS || game.clearCount > 0;
}

// --- The menu. A row that opens something answers UI_RESULT_CONFIRMED: the menu hides.

void _giveWay(UiObject* telephone, TelephoneState state) {
    telephone->panel.control = 0;
    telephone->result = UI_RESULT_CONFIRMED;
    telephone->owner->state = state;
}

void _telephoneSaveMenuRow(UiList* list, UiPanel* panel, s32) {
    constexpr s32 WITHOUT_ASKING = 1;
    UiObject* const telephone = uiObjectOf(panel);
    list->rowInputEnabled = list->rowInputEnabled && cdCmdIsIdle();
    if (commandRow(list, panel, {.label = "Save", .sound = ITEM_MENU_SOUND_SYSTEM_CONFIRM}) &&
        panelOpen(telephone, gMcDialogDescriptors[MC_DIALOG_SAVE], WITHOUT_ASKING)) {
        gDisplayState.gameMode = DISPLAY_GAME_MODAL;
        _giveWay(telephone, TELEPHONE_SAVE);
    }
}

void _dataRow(const UiList* list, UiPanel* panel, const char* label, const UiObjectDesc& page, s32 argument) {
    UiObject* const telephone = uiObjectOf(panel);
    if (commandRow(list, panel, {.label = label, .sound = ITEM_MENU_SOUND_SYSTEM_CONFIRM}) &&
        panelOpen(telephone, page, argument)) {
        _giveWay(telephone, TELEPHONE_DATA);
    }
}

void _telephonePlayDataMenuRow(UiList* list, UiPanel* panel, s32) {
    _dataRow(list, panel, "Play Data", _gTelephonePlayDataPanelDescriptor, 0);
}
void _telephoneWeaponDataMenuRow(UiList* list, UiPanel* panel, s32) {
    _dataRow(list, panel, "Weapon Data", _gTelephoneUsagePanelDescriptor, TELEPHONE_USAGE_WEAPONS);
}
void _telephoneCyDataMenuRow(UiList* list, UiPanel* panel, s32) {
    _dataRow(list, panel, "CY Data", _gTelephoneUsagePanelDescriptor, TELEPHONE_USAGE_POWERS);
}

UiListRowCallback _gTelephoneMenuRows[] = {_telephoneSaveMenuRow, _telephonePlayDataMenuRow,
                                           _telephoneWeaponDataMenuRow, _telephoneCyDataMenuRow};
UiList _gTelephoneMenuList = {.rowCallbacks = _gTelephoneMenuRows,
                              .itemCount = std::size(_gTelephoneMenuRows),
                              .visibleRowCount = {std::size(_gTelephoneMenuRows)},
                              .wrapNavigation = 1,
                              .rowHeight = ui::LINE_HEIGHT};

void _openMenu(UiObject* telephone, Task* task) {
    uiFitPanelToList(&_gTelephoneMenuList, &telephone->panel);
    uiSetListSystemCursorSound(&_gTelephoneMenuList, 1);
    telephone->panel.control = 1;
    gGameSession->uiOpen = 1;
    itemMenuClearPreviewItems();
    gItemMenuInfoPanel = nullptr;
    gUiPromptObject = nullptr;
    task->state = TELEPHONE_SAVE;
}

// --- The call

/// The telephone itself stays unseen: the dialog has the screen.
void _openSaveDialog(UiObject* telephone, Task* task) {
    if (!uiSpawnObject(&gMcDialogDescriptors[MC_DIALOG_SAVE], 0, 1, 0, telephone)) {
        return; // until there is room for it
    }
    gGameSession->uiOpen = 1;
    telephone->panel.control = 0;
    telephone->panel.style |= UI_STYLE_FRAMELESS;
    task->state = TELEPHONE_SAVE;
}

void _hangUp(UiObject* telephone, Task* task) {
    gGameSession->uiOpen = 0;
    telephone->resultValue = ITEM_MENU_ANSWER_NO; // there is nothing to take
    telephone->result = UI_RESULT_CANCELLED;
    task->state = TELEPHONE_HUNG_UP;
}

void _tellResult(UiObject* telephone, Task* task, UiObject* dialog) {
    const bool isSaved = dialog->resultValue == MC_GAME_SAVED;
    uiStartTreeClosing(dialog, dialog->owner);
    if (itemMenuSpawnNotice(telephone, isSaved ? ITEM_MENU_NOTICE_SAVED : ITEM_MENU_NOTICE_SAVE_CANCELLED, 0,
                            1)) {
        task->state = _hasMenu() ? TELEPHONE_DATA : TELEPHONE_LAST_NOTICE;
    } else {
        _hangUp(telephone, task);
    }
}

void _readAnswer(UiObject* telephone, Task* task, UiObject* child) {
    if (task->state == TELEPHONE_SAVE) {
        _tellResult(telephone, task, child);
    } else if (child->result == UI_RESULT_CONFIRMED && task->state == TELEPHONE_DATA) {
        uiStartTreeClosing(child, child->owner);
        itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_BACK);
        uiStartPanelOpening(&telephone->panel, task);
        telephone->panel.control = 1;
    } else {
        _hangUp(telephone, task);
    }
}

void _runMenu(UiObject* telephone, Task* task) {
    uiDrawPanelLabel(&telephone->panel, "Telephone");
    uiUpdateList(&_gTelephoneMenuList, &telephone->panel);
    if (telephone->result == UI_RESULT_CONFIRMED) {
        telephone->result = 0;
        uiStartPanelHiding(telephone, task);
    } else if (panelIsPressed(&telephone->panel, gPadCancelButtonMask)) {
        itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_BACK);
        _hangUp(telephone, task);
    }
}

/// At the end of a call the view is still that of the telephone. A saved game begins in that of the room.
void _returnView() {
    if (gGameSession->eventState && gCapRestoreView) {
        wantedView() = gCapRestoreView;
    }
}

} // namespace

void telephoneDispatchMenuTask(Task* task) {
    UiObject* const telephone = uiObjectOf(task);
    if (task->state == TELEPHONE_HUNG_UP) {
        return;
    }
    if (!_hasTelephone(gMcSaveData[0].state.location)) {
        // The line is dead.
        if (panelIsPressed(&telephone->panel, gPadCancelButtonMask)) {
            _hangUp(telephone, task);
        }
        return;
    }
    telephone->result = 0;
    if (task->state == TELEPHONE_OPEN) {
        _returnView();
        (_hasMenu() ? _openMenu : _openSaveDialog)(telephone, task);
        return;
    }
    if (_hasMenu()) {
        _runMenu(telephone, task);
    }
    if (UiObject* const child = itemMenuAnsweringChild(task)) {
        _readAnswer(telephone, task, child);
    }
}
