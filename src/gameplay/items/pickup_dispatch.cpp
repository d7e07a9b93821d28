/*
 * Runs the screen of a published thing, either for a caption or as a mode of its own. Both ways
 * publish the thing first, let _prepareScreen() choose a panel by its kind, and judge the answer
 * with _accept(). The caption's task steps through open, wait and close and reports through its
 * CapActionRequest; the mode hands its open and close functions to menuModeTask(). The published
 * kind is shared global state, so it must still describe the same thing when the answer comes.
 */
#include "gameplay/items/pickup_dispatch.h"

#include "gameplay/items/item_publish.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/menus/menu_mode.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scripts/cap_player.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/frame/frame_pacing.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "main/text/panel_row.h"

constexpr UiObjectDesc gTelephoneMenuDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-64, -32, 128, 64}, 60, telephoneDispatchMenuTask);

namespace {

constexpr s16 CLOSING_FRAMES = 12;

const UiObjectDesc* _prepareScreen() {
    const u16 kind = gItemPickupPublishedKind;
    if (itemPickupIsItem(kind)) {
        return &gItemMenuPanelDescriptors[ITEM_MENU_PANEL_PICKUP];
    }
    stageEnsureHeapTaskPrimitiveBuffer();
    if (!itemPickupIsSavePoint(kind)) {
        return &gItemMenuTransferScreenDescriptor;
    }
    // Her position and points are captured before the telephone's menu can write a save. The low
    // byte of the kind is the save point's number: 0x804 gives 4.
    playerCaptureSaveState();
    gMcSaveData[0].state.savePoint = static_cast<s8>(kind & 0xFF);
    return &gTelephoneMenuDescriptor;
}

/// The panel has its answer.
bool _isDone(const UiObject* screen) {
    return screen->result == UI_RESULT_CANCELLED || screen->result == UI_RESULT_CONFIRMED;
}

/// Gives whether the player took the thing, or saved. A box stays what it is.
bool _accept(const UiObject* screen) {
    const bool isItem = itemPickupIsItem(gItemPickupPublishedKind);
    // A box never counts as accepted, even after a yes. Only an item is marked as taken; a
    // telephone stays for the next time.
    const bool isAccepted = screen->resultValue == ITEM_MENU_ANSWER_YES &&
                            (isItem || itemPickupIsSavePoint(gItemPickupPublishedKind));
    if (isAccepted && isItem) {
        itemPickupMarkTaken();
    }
    return isAccepted;
}

// --- A caption asks

enum PromptState : s32 { PROMPT_OPEN, PROMPT_WAIT, PROMPT_CLOSE };

CapActionRequest& _requestOf(const Task* task) {
    return *static_cast<CapActionRequest*>(task->spawnArg2.pointer);
}

// Every way out of the prompt ends here, also when no screen could open. The caller waits for
// done, so it must be set before the task goes.
void _endPrompt(Task* task) {
    displaySetFrameTiming(FRAME_TIMING_ROOM);
    gDisplayState.gameMode = 0;
    stageReleaseTaskPrimitiveBuffer();
    _requestOf(task).done = 1;
    taskKill(task);
}

void _openPrompt(Task* task) {
    CapActionRequest& request = _requestOf(task);
    const UiObjectDesc* const descriptor =
        itemPickupPublishPlacedObject(request.actionId) ? _prepareScreen() : nullptr;
    if (!descriptor) {
        _endPrompt(task);
        return;
    }
    // With this flag set the thing is handed over without a question, so defaultPrompt gets the
    // opposite value.
    const bool takesAtOnce = gItemPickupPublishedPlaceState & AREA_OBJECT_PLACE_PROMPT;
    request.accepted = 0;
    request.defaultPrompt = !takesAtOnce;
    displaySetFrameTiming(FRAME_TIMING_MENU);
    if (itemPickupIsSavePoint(gItemPickupPublishedKind)) {
        gDisplayState.gameMode = DISPLAY_GAME_MODAL;
    }
    UiObject* const screen = uiSpawnObject(descriptor, takesAtOnce, 1, 1, nullptr);
    if (!screen) {
        _endPrompt(task);
        return;
    }
    taskReparent(task, screen->owner);
    task->extraState.pointer = screen;
    task->state = PROMPT_WAIT;
}

void _waitForPrompt(Task* task) {
    UiObject* const screen = static_cast<UiObject*>(task->extraState.pointer);
    if (!_isDone(screen)) {
        return;
    }
    // Judged once, before the screen starts to close, because _accept() also marks the item as
    // taken.
    _requestOf(task).accepted = _accept(screen);
    uiStartTreeClosing(screen, screen->owner);
    task->killCountdown = CLOSING_FRAMES;
    task->state = PROMPT_CLOSE;
}

void _closePrompt(Task* task) {
    // Twelve calls pass with CLOSING_FRAMES at 12, and the twelfth ends the prompt.
    if (--task->killCountdown <= 0) {
        _endPrompt(task);
    }
}

// Indexed by task->state, so the order must follow PromptState.
constexpr TaskFunc _gPromptStates[] = {_openPrompt, _waitForPrompt, _closePrompt};

// --- A thing opens by itself

UiObject* _openThing(Task* task) {
    constexpr u16 NUMBER_MASK = 0xFF;
    const Enemy* const thing = enemyOf(task);
    // Only the low byte of the place key is the thing's number: 0xF211 gives 17.
    itemPickupPublish(thing->placeKey & NUMBER_MASK, thing->workType);
    gUiPromptObject = nullptr;
    return uiSpawnObject(_prepareScreen(), 0, 0, 0, nullptr);
}

void _closeThing(Task* task, UiObject* screen) {
    // _accept() stands first because it must run whatever the result was: it marks the item as
    // taken.
    if (_accept(screen) && screen->result == UI_RESULT_CANCELLED) {
        enemyOf(task)->workType = 0; // it is empty now
    }
    gUiPromptObject = nullptr;
}

constexpr MenuMode _gItemPickupMode = {
    .open = _openThing, .closingFrames = CLOSING_FRAMES, .close = _closeThing};

} // namespace

void itemPickupActionPromptTask(Task* task) {
    _gPromptStates[task->state](task);
}

void itemPickupTask(Task* task) {
    menuModeTask(task, _gItemPickupMode);
}
