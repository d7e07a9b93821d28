// The list of the key items, and what happens when she uses one: the room decides.
#include "gameplay/areas/room.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_use.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <algorithm>

namespace {

/// A scene has opened the menu to ask for a thing.
bool _isAsked() {
    return gGameSession->cutsceneHold == 1;
}

// Draws one row and reacts to it. If a scene asks, confirming leads straight to the use panel;
// otherwise the command list opens beside the row first. The confirming sound is played only if a
// panel has really opened.
void itemMenuDrawCollectedItemRow(UiList* list, UiPanel* panel, s32 row) {
    UiObject* const object = uiObjectOf(panel);
    const s32 itemId = inventoryGetCollectedItemId(row);
    _gpDrawItemName(list, object, itemId, 0);
    showSelected(list, panel, itemId);
    if (rowIsConfirmed(list)) {
        const UiObject* const opened =
            _isAsked() ? panelOpen(object, ITEM_MENU_PANEL_KEY_ITEM_USE, 0)
                       : panelOpenBeside(list, panel, ITEM_MENU_PANEL_KEY_ITEM_COMMANDS, itemId);
        itemMenuPlay(opened ? ITEM_MENU_SOUND_CONFIRM : ITEM_MENU_SOUND_NONE);
    } else if (list->rowInputEnabled) {
        openInfo(object, itemId);
    }
}

UiListRowCallback _gCollectedItemRow[] = {itemMenuDrawCollectedItemRow};
UiList gItemMenuCollectedList = {.rowCallbacks = _gCollectedItemRow, .rowHeight = ui::LINE_HEIGHT};

/// What she has may change while the list is open.
void _countKeyItems(const UiPanel* panel) {
    UiList& list = gItemMenuCollectedList;
    // Count and viewport change together, so the selection and the scrolling are fitted to the new
    // number of items.
    list.itemCount = static_cast<u8>(inventoryCountCollectedBits());
    uiRefreshListViewport(&list, panel);
    // The table has a single entry that serves every row, whatever the count.
    list.flags = UI_LIST_ONE_CALLBACK;
}

} // namespace

void itemMenuCollectedItemsTask(Task* task) {
    constexpr s32 ROWS = 10;
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    UiList* const list = &gItemMenuCollectedList;
    // Argument 0 is the list with a preview, which sets its own height for ten rows. With another
    // argument the panel keeps the size it was given.
    const bool hasPreview = task->spawnArg1.value == 0;
    if (panelIsNew(task)) {
        if (hasPreview) {
            uiSetPanelContentSize(panel, 0, uiGetTextRowsHeight(ROWS) + 1);
        }
        // The list outlives its panel, so a new panel has to start again at the top.
        list->selectedItemIndex = 0;
        list->firstVisibleItemIndex.u = 0;
        _countKeyItems(panel);
    }
    void*& preview = task->extraState.pointer;
    // The pointer in the task's extra state keeps the preview from being spawned again each frame.
    if (hasPreview && !preview) {
        preview = uiSpawnObject(&gItemMenuPreviewPanelDesc, 0, 0, 1, object);
    }
    // Compared every frame, because using an item may take it away.
    if (list->itemCount != inventoryCountCollectedBits()) {
        _countKeyItems(panel);
    }
    uiDrawPanelLabel(panel, "Key Item");
    uiUpdateList(list, panel);
    panelAnswerButtons(object, _isAsked() ? UI_RESULT_CANCELLED : UI_RESULT_CONFIRMED);
    object->resultValue = ITEM_MENU_PANEL_MAIN;
    panelTakeAnswers(object);
    panel->control = std::min(panel->control, 1);
}

// --- "Use"

namespace {

void itemMenuDrawKeyItemUseRow(UiList* list, UiPanel* panel, s32) {
    if (commandRow(list, panel, {.label = "Use"})) {
        // No item id is passed: the panel reads it from the list's selection, which must not
        // change in between.
        panelOpen(uiObjectOf(panel), ITEM_MENU_PANEL_KEY_ITEM_USE, 0);
    }
}

UiListRowCallback _gKeyItemUseRow[] = {itemMenuDrawKeyItemUseRow};
// One fixed row, so unlike the item commands it needs no counting.
UiList gItemMenuKeyItemCommandList = {
    .rowCallbacks = _gKeyItemUseRow, .itemCount = 1, .visibleRowCount = {1}, .rowHeight = ui::LINE_HEIGHT};

constexpr const char* USED = "Used";

/// Of itemMenuUseKeyItemTask(), beside 0.
enum UseState : s32 { USE_REFUSED = 1, USE_ACCEPTED, USE_LEFT_TO_ROOM };

// Sends the item to the room's task and turns the answer into a state. Without a room, or with an
// answer not named here, the use is refused.
UseState _ask(s32 itemId) {
    Task* const room = gameGetTaskSlot(GAME_TASK_SLOT_ROOM);
    // What the room begins with its answer outlives this menu.
    TaskNode* const menu = taskGetActiveList();
    // Tasks started during the message go to the default list instead of the menu's. The menu's
    // list must be active again before this returns, since the menu goes on with it.
    taskSetActiveList(&gTaskDefaultList);
    const s32 answer =
        room ? taskMessageDispatch(room, ROOM_MESSAGE_USE_KEY_ITEM, itemId, 0) : ROOM_KEY_ITEM_USE_REFUSED;
    taskSetActiveList(menu);
    switch (answer) {
    case ROOM_KEY_ITEM_USE_NO_NOTICE:
        return USE_LEFT_TO_ROOM;
    case ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE:
        return USE_ACCEPTED;
    default:
        return USE_REFUSED;
    }
}

void _useSelected(Task* task, UiObject* object) {
    constexpr s16 HIDDEN_FRAMES = 100;
    UiPanel* const panel = &object->panel;
    const s32 itemId = inventoryGetCollectedItemId(gItemMenuCollectedList.selectedItemIndex);
    // Stored before the room is asked: if the item is removed, the same index would name another
    // one, or none, when the notice is drawn.
    task->extraState.value = itemId; // the room may take it away
    // Every result is other than 0, so the room is asked once and not again in the next frame.
    task->state = _ask(itemId);
    if (task->state == USE_LEFT_TO_ROOM) {
        // The room shows what happens, so this panel hides without a notice and returns before the
        // frame is switched on.
        panel->animationTicks = HIDDEN_FRAMES;
        uiStartPanelHiding(object, task);
        return;
    }
    if (task->state == USE_ACCEPTED) {
        // Each notice sizes the panel for its own text, so this has to agree with what
        // itemMenuUseKeyItemTask() draws.
        itemMenuSizeWordAndItem(panel, USED, itemId);
    } else {
        uiSizePanelForTextDefault(panel, textBytes(gItemMenuNoticeTexts[ITEM_MENU_NOTICE_NO_USE]));
    }
    panel->style &= ~UI_STYLE_FRAMELESS;
    noticeStart(task);
}

} // namespace

void itemMenuKeyItemCommandTask(Task* task) {
    constexpr s16 WIDTH = 96;
    UiObject* const object = panelBegin(task);
    if (panelIsNew(task)) {
        object->panel.bounds.w = WIDTH;
        // The list gives the height, which the step after it needs to keep the panel above the
        // prompt.
        uiFitPanelToList(&gItemMenuKeyItemCommandList, &object->panel);
        panelKeepAbovePrompt(&object->panel);
    }
    uiUpdateList(&gItemMenuKeyItemCommandList, &object->panel);
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
    panelTakeAnswers(object, UI_RESULT_CONFIRMED);
}

void itemMenuUseKeyItemTask(Task* task) {
    UiObject* const object = panelBegin(task);
    // The first frame asks and goes on below with the new state, so notice or closing begins in
    // that same frame.
    if (task->state == 0) {
        _useSelected(task, object);
    }
    if (task->state == USE_LEFT_TO_ROOM) {
        object->result = UI_RESULT_CANCELLED;
        return;
    }
    // An accepted use leaves the menu. A refused one returns to it: CONFIRMED when a scene has
    // asked, so that another thing can be offered, and otherwise the answer of a finished command.
    s16 answer = UI_RESULT_CANCELLED;
    if (task->state == USE_ACCEPTED) {
        itemMenuDrawWordAndItem(object, USED, task->extraState.value);
    } else {
        itemMenuDrawLine(object, 15, gItemMenuNoticeTexts[ITEM_MENU_NOTICE_NO_USE]);
        answer = _isAsked() ? UI_RESULT_CONFIRMED : ITEM_MENU_RESULT_COMMAND_DONE;
    }
    noticeUpdate(task, {.label = "Notice", .answer = answer, .clock = NOTICE_CLOCK_TICKS});
}
