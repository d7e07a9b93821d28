// The panel from which the factory's lift is moved. While it moves one sees it from elsewhere.
#include "rooms/kit/panels/panel.h"

#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/saltreach_factory/factory.h"

using namespace factory;

namespace {

constexpr u8 VIEW_PANEL = 5, VIEW_PANEL_WITHOUT_POWER = 12, VIEW_LIFT = 18, VIEW_LIFT_AND_OPEN_BARRIER = 19,
             VIEW_AFTERWARDS = 3;
constexpr s32 SOUND_BUTTON = 0x52170009;

// The number picks the caption from _gCaptions, so both lists keep one order: BUTTON_TURN is 2 and
// says caption 10.
enum Place : s16 { BUTTON_UP, BUTTON_DOWN, BUTTON_TURN, LAMP, LABEL };
constexpr u8 PUSH = 1;
constexpr ActionPromptHotspot _gPlaces[] = {
    {-68, -63, 16, 16, BUTTON_UP, PUSH},
    {-27, -63, 16, 16, BUTTON_DOWN, PUSH},
    {13, -63, 16, 16, BUTTON_TURN, PUSH},
    {46, -80, 34, 32, LAMP},
    {-38, 0, 72, 48, LABEL},
};

/// What its places say; a button only when nothing moves.
constexpr s32 _gCaptions[] = {8, 9, 10, 6, 7};

struct LiftPanel : PanelWork {
    s16 rest; // frames until the pointer is back
};
// In the order of _gStates: RESTS belongs to _rest and LIFT_MOVES to _watchLift.
enum State : s32 { RESTS = PANEL_OWN_STATES, LIFT_MOVES };

void _showPanel() {
    wantedView() = isPowered() ? VIEW_PANEL : VIEW_PANEL_WITHOUT_POWER;
}

void _hidePointer() {
    panelHidePointer();
    gGameSession->hideHud = gGameSession->eventState = 1;
}

void _beginRest(Task* task) {
    constexpr s16 FRAMES = 10;
    static_cast<LiftPanel*>(task->work)->rest = FRAMES;
    task->state = RESTS;
}

void _rest(Task* task) {
    _hidePointer();
    // Counted down from 10, the rest ends in its tenth frame.
    if (--static_cast<LiftPanel*>(task->work)->rest <= 0) {
        task->state = PANEL_IS_WORKED;
    }
}

void _watchLift(Task* task) {
    _hidePointer();
    if (isLiftAtRest()) {
        _showPanel();
        _beginRest(task);
    }
}

s32 _positionAfter(s32 button, s32 position) {
    switch (button) {
    case BUTTON_UP:
        return position | LIFT_IS_RAISED;
    case BUTTON_DOWN:
        return position & ~LIFT_IS_RAISED;
    default:
        // Up and down set or clear their bit, so a second press changes nothing. Turning flips its
        // bit, so it gives a new position whatever the old one was.
        return position ^ LIFT_IS_TURNED;
    }
}

/// False when the lift has nowhere to go.
bool _orderLift(s32 button) {
    const s32 before = gameFlagGetNibble(GAME_FLAG_FACTORY_LIFT_POSITION);
    // Without power the order equals the old position: the flag is written back unchanged and the
    // answer is false.
    const s32 ordered = isPowered() ? _positionAfter(button, before) : before;
    gameFlagSetNibble(GAME_FLAG_FACTORY_LIFT_POSITION, ordered);
    return ordered != before;
}

void _answer(Task* task, const ActionPromptHotspot& place, bool isConfirmed) {
    // The rest is the way out for a refusal, a caption or a button without effect. An order that
    // moves the lift replaces it with LIFT_MOVES, and _watchLift begins the rest anew once the
    // lift has stopped.
    _beginRest(task);
    if (!isConfirmed) {
        return;
    }
    if (place.promptKind == PUSH) {
        sndEvtRequestStageScriptStart(SOUND_BUTTON, 0, 0);
        if (_orderLift(place.id)) {
            wantedView() =
                gameFlagGetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED) ? VIEW_LIFT_AND_OPEN_BARRIER : VIEW_LIFT;
            task->state = LIFT_MOVES;
            return;
        }
    }
    // A button that changed nothing gets here too and says its caption. The lamp has a second
    // text, number 1, for when there is power.
    capStartSequenceSlot(_gCaptions[place.id], CAP_PLAYBACK_IN_PLACE, place.id == LAMP && isPowered());
}

constexpr TaskFunc _gStates[] = {_rest, _watchLift};
constexpr RoomPanel _gPanel = {.view = VIEW_PANEL,
                               .viewAfter = VIEW_AFTERWARDS,
                               .places = _gPlaces,
                               .begin = [](Task*) { _showPanel(); },
                               .answer = _answer,
                               .states = _gStates};
TaskDesc _gPanelTaskDesc = taskRow(TASK_PRIORITY_PROP, panelTask<LiftPanel, _gPanel>);

} // namespace

void factory::openPanel() {
    panelOpen(_gPanelTaskDesc);
}
