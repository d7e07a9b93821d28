/*
 * Runs a full-screen panel as a state machine that its RoomPanel describes. The first call of
 * panelRun() takes memory, a pointer and the holds on menus and scene; later ones work the panel
 * until Cancel or the panel itself ends it. A press leads to the item menu and back through
 * answer(), with the place kept in PanelWork::chosen. panelOpen() adds a keeper task that polls
 * for the end, and panelUseKeyItem() finds the panel through that keeper.
 */
#include "rooms/kit/panels/panel.h"

#include "gameplay/areas/room.h"
#include "gameplay/doors/direction.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/displaymode.h"
#include "main/memory/mem.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/close_up.h"
#include "shared/scene/room_child.h"

#include <algorithm>

const ActionPromptHotspot* actionPromptHitTest(std::span<const ActionPromptHotspot> places,
                                               ActionPromptCursorPos at) {
    const auto found = std::ranges::find_if(places, [at](const ActionPromptHotspot& place) {
        return at.x >= place.x && at.x <= place.x + place.w && at.y >= place.y && at.y <= place.y + place.h;
    });
    // This points into the caller's table. The panel keeps it in chosen over several frames, so
    // the places have to outlive the panel.
    return found == places.end() ? nullptr : &*found;
}

namespace {

// Half of what the pointer's reset gives: with a direction key 128 * 4096 >> 9 = 1024, or 2 pixels
// in a frame of one tick.
constexpr s16 SPEED = 128;

ActionPrompt& _pointer() {
    return gActionPromptSlots[0];
}

// A quick second press at the same place arrives as PRESSED_AGAIN and doesn't count here, so a
// double press doesn't choose twice.
bool _isPressed(ActionPromptButtonSlot button) {
    return _pointer().buttons[button].state == ACTION_PROMPT_BUTTON_PRESSED;
}

// --- Beginning and end

/// However it ends.
void _giveMenusBack(Task*) {
    displayReleaseMenuHold();
    gGameSession->cutsceneHold = 0;
}

/// Its pointer ends with it.
bool _spawnPointer(Task* panel) {
    Task* const pointer =
        taskSpawnFromTableOnDefaultList(&gActionPromptTaskDesc, 0, ACTION_PROMPT_FIRST_PAD, 0);
    if (pointer) {
        taskReparent(panel, pointer);
    }
    return pointer;
}

bool _open(Task* panel, const RoomPanel& what, u32 workBytes) {
    panel->work = memCalloc(workBytes, false);
    // Nothing is held yet at this point and release isn't set, so a failure has just the player to
    // give back.
    if (!panel->work || !_spawnPointer(panel)) {
        playerActorSetScriptedControl(1); // the room has taken her
        playerActorSetDrawMode(1);
        taskRequestKill(panel, 0);
        return false;
    }
    panel->msgTable = what.messages;
    displayAcquireMenuHold();
    panel->release = _giveMenusBack;
    gGameSession->cutsceneHold = 1;
    closeUpBegin(what.view);
    if (what.begin) {
        what.begin(panel);
    }
    // Set after begin(), so a state chosen there would be overwritten.
    panel->state = what.firstState;
    return true;
}

void _close(Task* panel, const RoomPanel& what) {
    gDirectionInteractionRearmUpdates = REARM_UPDATES;
    if (what.viewAfter) {
        gCapRestoreView = what.viewAfter;
    }
    closeUpEnd();
    panelHandOver(panel, 0);
}

// --- Each frame

void _work(Task* panel, const RoomPanel& what) {
    gGameSession->hideHud = gGameSession->eventState = 1;
    if (capIsBusy()) {
        panelHidePointer();
        return;
    }
    ActionPrompt& pointer = _pointer();
    const ActionPromptHotspot* const place = actionPromptHitTest(what.places, pointer.screen);
    // panelHidePointer() sets the speed to 0 while captions run or the menu is asked for, so it is
    // given again in each frame of work.
    pointer.cursorSpeed = SPEED;
    pointer.mode = place ? ACTION_PROMPT_MODE_HIGHLIGHTED : ACTION_PROMPT_MODE_NORMAL;
    if (place && _isPressed(ACTION_PROMPT_CONFIRM)) {
        // When press() returns true, the state stays as press() left it; otherwise the place is
        // kept and the next run opens the menu.
        if (!what.press || !what.press(panel, *place)) {
            panelHidePointer();
            static_cast<PanelWork*>(panel->work)->chosen = place;
            panel->state = PANEL_ASKS;
        }
        return;
    }
    if (place && what.hover) {
        what.hover(*place);
    }
    if (_isPressed(ACTION_PROMPT_CANCEL) && (!what.mayLeave || what.mayLeave(panel))) {
        panel->state = PANEL_CLOSES;
    }
}

void _step(Task* panel, const RoomPanel& what) {
    const ActionPromptHotspot* const chosen = static_cast<PanelWork*>(panel->work)->chosen;
    ActionPrompt& pointer = _pointer();
    if (capIsBusy()) {
        gCapPreserveActorControl = 1; // nobody comes back with its end
    }
    switch (panel->state) {
    case PANEL_SHOWS_POINTER:
        pointer.cursorSpeed = SPEED;
        pointer.mode = ACTION_PROMPT_MODE_NORMAL;
        pointer.screen = {0, 0};
        panel->state = PANEL_IS_WORKED;
        break;
    case PANEL_IS_WORKED:
        _work(panel, what);
        break;
    case PANEL_ASKS:
        panelHidePointer();
        itemMenuOpenHotspotCommands(pointer.screen.x, pointer.screen.y, chosen->promptKind);
        panel->state = PANEL_ANSWERS;
        break;
    case PANEL_ANSWERS:
        panelHidePointer();
        // Set before answer(), which may then put another state in its place.
        panel->state = PANEL_IS_WORKED;
        what.answer(panel, *chosen, itemMenuIsHotspotActionConfirmed() != 0);
        break;
    case PANEL_CLOSES:
        _close(panel, what);
        break;
    default:
        // A panel's own states count from PANEL_OWN_STATES = 6, so state 7 calls states[1]. The
        // index isn't checked: states needs an entry for each one that the panel goes to.
        what.states[static_cast<size_t>(panel->state - PANEL_OWN_STATES)](panel);
    }
}

} // namespace

void panelRun(Task* panel, const RoomPanel& what, u32 workBytes) {
    if (panel->state != PANEL_OPENS) {
        _step(panel, what);
    } else if (!_open(panel, what, workBytes)) {
        return;
    }
    if (what.draw) {
        what.draw(panel);
    }
}

// --- Panels that a room only opens

namespace {

Task* _panelOf(const Task* keeper) {
    return static_cast<Task*>(keeper->spawnArg1.pointer);
}

/// Sees to the panel's end.
void _keeperTask(Task* task) {
    if (taskPollKill(_panelOf(task), nullptr)) {
        taskKill(task);
    }
}
TaskDesc _gKeeperTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _keeperTask);

} // namespace

void panelOpen(TaskDesc& panel) {
    Task* const opened = taskSpawnFromTableOnDefaultList(&panel, 0, 0, 0);
    Task* const keeper = opened ? roomChildSpawn(_gKeeperTaskDesc, opened, 0) : nullptr;
    if (keeper) {
        taskReparent(keeper, opened);
    } else if (opened) {
        taskKill(opened);
    }
}

s32 panelUseKeyItem(s32 item) {
    Task* const keeper = roomChild(_keeperTask);
    return keeper ? taskMessageDispatch(_panelOf(keeper), ROOM_MESSAGE_USE_KEY_ITEM, item, 0)
                  : s32{ROOM_KEY_ITEM_USE_REFUSED};
}

void panelHidePointer() {
    _pointer().mode = ACTION_PROMPT_MODE_HIDDEN;
    _pointer().cursorSpeed = 0;
}

void panelHandOver(Task* panel, s32 result) {
    // _giveMenusBack() is called by hand here. With release cleared first, the end of the task
    // doesn't give the one menu hold back a second time.
    panel->release = nullptr;
    _giveMenusBack(panel);
    taskRequestKill(panel, result);
}
