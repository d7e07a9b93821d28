// The telephones, where the player saves: the same in all rooms that have one.
#include "gameplay/items/pickup_dispatch.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/panel_row.h"
#include "main/pads/pad.h"
#include "main/saves/mcdialog.h"
#include "main/tasks/session.h"

#include <algorithm>
#include <iterator>

namespace {

struct TelephonePlace {
    u8 stage, area;
    bool operator==(const TelephonePlace&) const = default;
};
// Stage first, then area. Both must match, so area 17 has a telephone in stages 2 and 3 but not in
// stage 4.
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

// The steps of a call, in order. If the notice can't be opened, the call goes from TELEPHONE_SAVE
// straight to TELEPHONE_HUNG_UP.
enum TelephoneState : s32 { TELEPHONE_OPEN, TELEPHONE_SAVE, TELEPHONE_NOTICE, TELEPHONE_HUNG_UP };

/// The telephone itself stays unseen: the dialog has the screen.
void _openSaveDialog(UiObject* telephone, Task* task) {
    // The state is still TELEPHONE_OPEN on this way out, so the next frame tries again.
    if (!uiSpawnObject(&gMcDialogDescriptors[MC_DIALOG_SAVE], 0, 1, 0, telephone)) {
        return; // until there is room for it
    }
    // Stays set through the dialog and the notice, until _hangUp clears it.
    gGameSession->uiOpen = 1;
    telephone->panel.control = 0;
    telephone->panel.style |= UI_STYLE_FRAMELESS;
    task->state = TELEPHONE_SAVE;
}

// Each call ends here, saved or not, and so does a dead line: the result is cancelled in all
// cases.
void _hangUp(UiObject* telephone, Task* task) {
    gGameSession->uiOpen = 0;
    telephone->resultValue = ITEM_MENU_ANSWER_NO; // there is nothing to take
    telephone->result = UI_RESULT_CANCELLED;
    task->state = TELEPHONE_HUNG_UP;
}

void _tellResult(UiObject* telephone, Task* task, UiObject* dialog) {
    // The answer is read before the dialog starts to close.
    const bool isSaved = dialog->resultValue == MC_GAME_SAVED;
    uiStartTreeClosing(dialog, dialog->owner);
    if (itemMenuSpawnNotice(telephone, isSaved ? ITEM_MENU_NOTICE_SAVED : ITEM_MENU_NOTICE_SAVE_CANCELLED, 0,
                            1)) {
        task->state = TELEPHONE_NOTICE;
    } else {
        // With no notice there would be no child left to answer, and the call would never end.
        _hangUp(telephone, task);
    }
}

} // namespace

// Runs in each frame and takes at most one step of the call. Once hung up, no branch fits any more
// and the result stays.
void telephoneDispatchMenuTask(Task* task) {
    UiObject* const telephone = uiObjectOf(task);
    if (!_hasTelephone(gMcSaveData[0].state.location)) {
        // The line is dead.
        if (telephone->panel.control == 1 && padCheckButtons(0, 1, gPadCancelButtonMask)) {
            _hangUp(telephone, task);
        }
        return;
    }
    if (task->state == TELEPHONE_OPEN) {
        _openSaveDialog(telephone, task);
        return;
    }
    // Null as long as the player has not answered; then nothing changes in this frame. The state
    // tells whether the child is the dialog or the notice.
    UiObject* const child = itemMenuAnsweringChild(task);
    if (child && task->state == TELEPHONE_SAVE) {
        _tellResult(telephone, task, child);
    } else if (child && task->state == TELEPHONE_NOTICE) {
        _hangUp(telephone, task);
    }
}
