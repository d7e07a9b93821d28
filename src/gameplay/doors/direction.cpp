// Watches where the heroine stands: fires the action of the trigger there, and changes the view where she
// crosses from one into another.
#include "gameplay/doors/direction.h"

#include "gameplay/collision/collision.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

s16 gDirectionInteractionRearmUpdates;
u8 gDirectionActionActive;

namespace {

constexpr u8 CAPTION_FOR_ROOM = 255; // parameter1

s32 _tellRoom(s32 messageId, TaskMessageWord first) {
    return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), messageId, first, 0);
}

void _directionDispatchRoomAction(const DirectionTrigger& trigger) {
    const DirectionActionRequest request = {trigger.control, trigger.parameter0, trigger.parameter1};
    _tellRoom(DIRECTION_MESSAGE_ROOM_ACTION, taskMessageWord(&request));
}

void directionDispatchCapInteraction(const DirectionTrigger& trigger) {
    if (trigger.parameter1 == CAPTION_FOR_ROOM) {
        _tellRoom(ROOM_MESSAGE_COMMAND, trigger.parameter0);
    } else {
        capSpawnEventIfIdle(trigger.parameter0, trigger.parameter1);
    }
}

/// The first step of an action that lasts; none for the others.
DirectionStep _fire(DirectionAction& action) {
    const DirectionTrigger& trigger = action.trigger;
    switch (trigger.control & 0xFF) {
    case DIRECTION_ACTION_WARP:
        return {directionQueryWarp};
    case DIRECTION_ACTION_STAIR:
        return {directionStartStairs};
    case DIRECTION_ACTION_CAPTION:
        directionDispatchCapInteraction(trigger);
        break;
    case DIRECTION_ACTION_CALLBACK:
        directionRunCallback(trigger.control >> 8 & 0x3F, trigger.parameter0, trigger.control);
        break;
    case DIRECTION_ACTION_CLEAR:
        worldCollisionClearActionHits();
        break;
    case DIRECTION_ACTION_ROOM:
        _directionDispatchRoomAction(trigger);
        break;
    case DIRECTION_ACTION_WEAPON_CAPTION:
        capSpawnWeaponEventIfIdle(trigger.parameter0, trigger.parameter1);
        break;
    }
    return {};
}

bool _leadsOut(const DirectionTrigger& trigger) {
    const s32 action = trigger.control & 0xFF;
    return action == DIRECTION_ACTION_WARP || action == DIRECTION_ACTION_STAIR;
}

bool _mayFire(const DirectionTrigger& trigger) {
    if ((trigger.control & 0xFF) == DIRECTION_ACTION_NONE) {
        return false;
    }
    // A menu opens in this frame, and can't close again over a caption.
    if (gDisplayState.pendingMode) {
        return false;
    }
    if (trigger.control & DIRECTION_CONTROL_OUTSIDE_BATTLE && sceneIsBattleActive()) {
        return false;
    }
    // Who left now would get nothing for the battle, and meet the same creatures again.
    if (_leadsOut(trigger) && hudHasVictoryToTell()) {
        return false;
    }
    if (trigger.control & DIRECTION_CONTROL_WITHOUT_BUTTON) {
        return true;
    }
    // The button that chose a power on the wheel is still held: it talks to nobody, and opens nothing.
    return gPlayerStatus.interactionPressed && gAttachmentState.mode == ATTACHMENT_MODE_IDLE;
}

void _setStep(DirectionAction& action, DirectionStep next) {
    action.step = next;
    gDirectionActionActive = gGameSession->dirActionBusy = next.run != nullptr;
}

void _watchTriggers(DirectionAction& action) {
    // Read in every frame: an unread hit would stay, wherever she goes.
    DirectionTrigger touched;
    s16 control;
    const bool isTouched = worldCollisionReadActionHit(&control, &touched.parameter0, &touched.parameter1);
    if (gDirectionInteractionRearmUpdates > 0) {
        gDirectionInteractionRearmUpdates--;
        return;
    }
    touched.control = static_cast<u16>(control);
    if (!isTouched || action.step.run || gGameSession->eventState || capIsBusy() || !_mayFire(touched)) {
        return;
    }
    gDirectionInteractionRearmUpdates = REARM_UPDATES;
    action.trigger = touched;
    action.shade = 0;
    _setStep(action, _fire(action));
}

void _watchViews(DirectionAction& action) {
    worldCollisionConsumeViewBoundaryHits();
    const u8 view = wantedView();
    if (action.shownView != view) {
        action.shownView = view;
        gDirectionInteractionRearmUpdates = REARM_UPDATES;
    }
}

void _directionTask(Task* task) {
    auto& action = *static_cast<DirectionAction*>(task->work);
    _watchViews(action);
    _watchTriggers(action);
    // An event that begins while she turns to a door comes first.
    if (action.step.run && !gGameSession->eventState) {
        _setStep(action, action.step.run(action));
    }
}

// After the heroine has read the button, before the creatures.
constexpr u16 PRIORITY_DIRECTION = TASK_PRIORITY_PLAYER + 8;
TaskDesc _gDirectionTaskDesc[] = {taskRow(PRIORITY_DIRECTION, _directionTask), TASK_ROW_END};

} // namespace

Task* directionStart() {
    gDirectionActionActive = 0;
    Task* const task = taskSpawnFromTable(_gDirectionTaskDesc, 0, 0, 0);
    if (task && !(task->work = memCalloc(sizeof(DirectionAction), false))) {
        taskKill(task);
        return nullptr;
    }
    return task;
}
