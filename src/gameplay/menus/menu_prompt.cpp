/*
 * Keeps the explaining panel at the lower edge and, as its parent, swaps the screens above it. The
 * caption task opens a first screen, waits for its answer, lets it close and then opens the screen
 * which the answer names. The answer travels in resultValue from the screen to the prompt object,
 * where the next state reads it. A cancelled screen, or one that cannot be opened, ends the whole
 * menu. The main screen is one such child, a list of commands whose answers it passes up.
 */
#include "gameplay/menus/menu_prompt.h"

#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_kit.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/text/text_draw.h"

#include <iterator>

// The spawn argument is either a number or a pointer, told apart by size: above 0xFFFF it is taken
// as text of two lines. 0x305 lies in the range of the abilities and shows a description, while
// 0x200 draws nothing.
void itemMenuDrawTaskPrompt(UiObject* object, Task* task) {
    constexpr s64 FIRST_POWER = 0x300, LAST_POWER = 0x3FF, TEXTS = 0xFFFF;
    const TaskSpawnArg prompt = task->spawnArg1;
    if (prompt.whole > TEXTS) {
        const u8* const text = static_cast<const u8*>(prompt.pointer);
        const s32 x = object->panel.contentLeft.s + 2, top = object->panel.contentTop.s;
        const u32 color = uiGetTextColor(object, 1);
        textDrawUiLine(object, x, top + 15, text, color, 1, 0);
        textDrawUiLine(object, x, top + 30, textSkipLines(text, 1), color, 1, 0);
    } else if (prompt.whole >= FIRST_POWER && prompt.whole <= LAST_POWER) {
        itemMenuDrawAbilityDescription(object, prompt.value);
    }
}

namespace {

constexpr s32 SCREEN_DELAY = 8;

// The panel grows upwards from a fixed lower edge, so the height has to be set first: a height of
// 20 puts the top at 84.
void _fitRows(UiPanel* panel, s32 rows) {
    constexpr s32 LOWER_EDGE = 104;
    uiSetPanelContentSize(panel, 0, uiGetTextRowsHeight(rows) + 1);
    panel->bounds.y = static_cast<s16>(LOWER_EDGE - panel->bounds.h);
}

void _closeMenu(UiObject* object) {
    object->result = UI_RESULT_CANCELLED;
    gUiPromptObject = nullptr;
}

// Indexes gItemMenuCaptionStates, so both must keep the same order.
enum CaptionState : s32 { CAPTION_BEGIN, CAPTION_SCREEN, CAPTION_CHANGE };

/// A scene that asks for a thing gets the key items at once.
void itemMenuInitializeCaptionTask(UiObject* object, Task* task) {
    const bool isAsked = gGameSession->cutsceneHold == 1;
    const UiObjectDesc& screen =
        gItemMenuPanelDescriptors[isAsked ? ITEM_MENU_PANEL_KEY_ITEMS : ITEM_MENU_PANEL_MAIN];
    gUiPromptObject = object;
    if (!screen.contentCallback) {
        _closeMenu(object);
        return;
    }
    if (isAsked) {
        itemMenuClearPreviewItems();
    }
    // If nothing could be spawned, the state stays CAPTION_BEGIN and the next frame tries again.
    if (uiSpawnObject(&screen, 0, 1, SCREEN_DELAY, object)) {
        _fitRows(&object->panel, isAsked ? 2 : 1);
        task->state = CAPTION_SCREEN;
    }
}

void _itemMenuUpdatePromptTask(UiObject* object, Task* task) {
    constexpr s16 FRAMES_BETWEEN_SCREENS = 16;
    itemMenuDrawTaskPrompt(object, task);
    UiObject* const screen = itemMenuAnsweringChild(task);
    if (!screen) {
        return;
    }
    if (screen->result == UI_RESULT_CANCELLED) {
        _closeMenu(object);
    } else if (screen->result == UI_RESULT_CONFIRMED) {
        // Copied before the screen closes, because the answer is needed again when the countdown
        // has run out.
        object->resultValue = screen->resultValue;
        uiStartTreeClosing(screen, screen->owner);
        uiStartPanelHiding(object, task);
        displaySetFrameTiming(FRAME_TIMING_MENU);
        if (object->resultValue == ITEM_MENU_SCREEN_MAIN_FROM_MAP) {
            itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
        }
        task->killCountdown = FRAMES_BETWEEN_SCREENS;
        task->state = CAPTION_CHANGE;
    }
}

// The defaults describe the usual screen, and _screenOf names just what differs from them.
struct Screen {
    const UiObjectDesc* panel; // null where nothing can open
    s32 control = 1;           // 0 where the screen itself chooses who takes the input
    s32 promptRows = 2;        // 0 where the prompt stays hidden
    bool isBeforeRoom = true;  // on the darkened picture of the room
};

Screen _screenOf(s32 answer) {
    const auto row = [](s32 number) {
        // Answers need not be rows of the table. One outside it yields null here, and the
        // dispatcher then closes the menu.
        const bool isThere = number >= 0 && number < ITEM_MENU_PANELS;
        return isThere ? &gItemMenuPanelDescriptors[number] : nullptr;
    };
    switch (answer) {
    case ITEM_MENU_PANEL_COUNT:
        return {.panel = row(answer), .isBeforeRoom = false};
    case ITEM_MENU_PANEL_ITEMS:
    case ITEM_MENU_PANEL_POWERS:
        return {.panel = row(answer), .control = 0};
    case ITEM_MENU_PANEL_WEAPON_SELECTION:
    case ITEM_MENU_PANEL_ATTACH_NOTICE:
        return {.panel = row(answer), .promptRows = 0, .isBeforeRoom = false};
    case ITEM_MENU_SCREEN_MAP:
        return {.panel = &gMenuMapPanelDesc, .promptRows = 0, .isBeforeRoom = false};
    case ITEM_MENU_PANEL_MAIN:
    case ITEM_MENU_SCREEN_MAIN_FROM_MAP:
        return {.panel = row(ITEM_MENU_PANEL_MAIN), .promptRows = 1};
    default:
        return {.panel = row(answer)};
    }
}

/// Without a screen nobody would take the player's buttons any more.
void itemMenuDispatchCommand(UiObject* object, Task* task) {
    itemMenuDrawTaskPrompt(object, task);
    // Set to 16 when the screen answered, so the sixteenth call goes on. Until then just the
    // prompt text is drawn.
    if (--task->killCountdown > 0) {
        return;
    }
    const s32 answer = object->resultValue;
    const Screen screen = _screenOf(answer);
    // Back to waiting before the spawn is tried. On failure _closeMenu sets the result instead.
    task->state = CAPTION_SCREEN;
    if (screen.isBeforeRoom) {
        displaySetTaskDrawMode(DISPLAY_DRAW_OVER_ROOM);
    }
    if (!screen.panel || !screen.panel->contentCallback ||
        !uiSpawnObject(screen.panel, 0, screen.control, SCREEN_DELAY, object)) {
        _closeMenu(object);
        return;
    }
    if (answer == ITEM_MENU_SCREEN_MAP) {
        gItemMenuRoomRestorePending = 1;
    }
    // The prompt was hidden when the last screen answered. It is opened again with an empty text,
    // or stays hidden for screens with 0 rows.
    if (screen.promptRows) {
        uiSetPromptText(gItemMenuEmptyPromptText, 0, 0);
        uiStartPanelOpening(&object->panel, task);
    }
    _fitRows(&object->panel, screen.promptRows == 1 ? 1 : 2);
}

constexpr void (*gItemMenuCaptionStates[])(UiObject*, Task*) = {
    itemMenuInitializeCaptionTask, _itemMenuUpdatePromptTask, itemMenuDispatchCommand};

// --- The main screen

UiListRowCallback _gItemMenuMainCommandRowCallbacks[] = {
    itemMenuDrawUseAttachCommandRow, itemMenuDrawKeyItemCommandRow, itemMenuDrawCyCommandRow,
    itemMenuDrawMapCommandRow,       itemMenuDrawOptionsCommandRow, itemMenuDrawExitCommandRow,
};

// Count and visible rows come from the same array, so the list does not scroll. It wraps: up from
// the first command reaches the last.
UiList gItemMenuMainCommandList = {.rowCallbacks = _gItemMenuMainCommandRowCallbacks,
                                   .itemCount = std::size(_gItemMenuMainCommandRowCallbacks),
                                   .visibleRowCount = {std::size(_gItemMenuMainCommandRowCallbacks)},
                                   .wrapNavigation = 1,
                                   .rowHeight = 8};

} // namespace

void itemMenuCaptionTask(Task* task) {
    gItemMenuCaptionStates[task->state](panelBegin(task), task);
}

void itemMenuMainPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    if (panelIsNew(task)) {
        panelShow(object, ITEM_MENU_PANEL_PLAYER_SUMMARY, 0, 4);
        uiFitPanelToList(&gItemMenuMainCommandList, panel);
    }
    uiUpdateList(&gItemMenuMainCommandList, panel);
    // A row may have answered during the list update just above, and a cancel in the same frame
    // must not overwrite that.
    if (!object->result && panelIsPressed(panel, gPadCancelButtonMask | gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    }
    panelTakeAnswers(object, UI_RESULT_CONFIRMED);
}
