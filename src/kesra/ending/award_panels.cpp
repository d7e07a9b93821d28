// The panels that sum up a finished game. They close by themselves after a while.
#include "kesra/ending/award_panels.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_text.h"
#include "kesra/ending/awards.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <algorithm>
#include <iterator>

namespace {

// Most of the tasks below take one off this per run, while endingUnlockedItemPanelTask takes off
// gDisplayState.frameTicks, so the same number can last a different number of runs there.
constexpr s16 ENDING_PANEL_HOLD_TICKS = 188;

/// Places count from the middle of the panel's content.
void _drawText(const UiObject* object, s32 x, s32 y, const char* text) {
    textDrawUiLine(object, x, y, textBytes(text), TEXT_COLOR, 1, PANEL_TEXT_LEFT);
}

// The number is aligned to the right, `inset` pixels in from the content's right edge, so digits
// line up in a column whatever their count. The 16 bytes hold the longest s32, eleven characters
// with its sign, and the terminator.
void _drawNumber(const UiObject* object, s32 y, s32 value, s32 inset = 2) {
    u8 text[16];
    textItoaSigned(text, value);
    textDrawUiLine(object, object->panel.contentRight.s - inset, y, text, TEXT_COLOR, 1, PANEL_TEXT_RIGHT);
}

void _close(UiObject* object) {
    object->result = UI_RESULT_CONFIRMED;
}

// Both buttons share one mask, and _close answers UI_RESULT_CONFIRMED for either, so cancelling a
// panel leads on to the next one just as confirming does.
bool _isClosedByPlayer(const UiObject* object) {
    return panelIsPressed(&object->panel, gPadConfirmButtonMask | gPadCancelButtonMask);
}

// --- The items that she has kept, and what they are worth

constexpr s32 VISIBLE_ROWS = 9;
constexpr s16 ROLL_DELAY_FRAMES = 60;
// Both are added to the panel's height after it has been fitted to the rows. The first also pushes
// the rows down as the list's topInset, and the second is withheld from the list in
// _updateCompleteBonusList.
constexpr s32 HEADINGS_HEIGHT = 15, TOTAL_HEIGHT = 19;

/// Lists count up to 255.
u16 _gItemIds[255];

// Drawing a row has a side effect: the item is marked as identified first. The list supplies the
// text position, and the bounty ends where the "BONUS BP" heading does, because both leave
// PANEL_LIST_ARROW_WIDTH free.
void _endingDrawCurrentItemRow(UiList* list, UiPanel* panel, s32 index) {
    UiObject* const object = uiObjectOf(panel);
    const s32 itemId = _gItemIds[index];
    itemSetIdentified(itemId, 1);
    itemMenuDrawItemRow(object, list->rowTextX.s, list->rowTextY.s, itemId, TEXT_COLOR, 0);
    _drawNumber(object, list->rowTextY.s, endingItemBounty(itemId), PANEL_LIST_ARROW_WIDTH);
}
// One entry serves all rows, which goes together with UI_LIST_ONE_CALLBACK in _openCompleteBonus.
UiListRowCallback _gEndingCompleteBonusRowCallbacks[] = {_endingDrawCurrentItemRow};
// The list outlives the panel, so _openCompleteBonus has to set the count, flags and scroll
// position again whenever a panel opens.
UiList _gCompleteBonusList = {.rowCallbacks = _gEndingCompleteBonusRowCallbacks,
                              .rowHeight = ui::LINE_HEIGHT};

// Besides setting up the list, this fills gEndingTotals through endingCountTotals. The balance,
// the choice of shop items and the new record all read those sums, so this panel has to run before
// them.
void _openCompleteBonus(Task* task, UiPanel* panel) {
    UiList& list = _gCompleteBonusList;
    itemMenuClearPreviewItems();
    const s32 count = endingCollectItems(_gItemIds, std::size(_gItemIds));
    endingCountTotals(_gItemIds, count);
    // The array's 255 places are passed as the capacity, so the count fits a u8 without loss.
    list.itemCount = static_cast<u8>(count);
    list.visibleRowCount.u = VISIBLE_ROWS;
    uiFitPanelToList(&list, panel);
    panel->bounds.h = static_cast<s16>(panel->bounds.h + HEADINGS_HEIGHT + TOTAL_HEIGHT);
    // The height was changed by hand on the line before, so the content edges must be worked out
    // again before anything is placed by them.
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
    list.flags = UI_LIST_ONE_CALLBACK;
    list.topInset = HEADINGS_HEIGHT;
    // The list opens on its last page. With 20 items the first visible row is 11, and rows 11 to
    // 19 show; with 9 items or fewer it is 0, and nothing rolls.
    list.selectedItemIndex = std::max(0, count - VISIBLE_ROWS);
    list.firstVisibleItemIndex.u = static_cast<u8>(list.selectedItemIndex);
    task->killCountdown = ROLL_DELAY_FRAMES;
}

/// Towards the first row, one after the other.
void _rollUp(Task* task) {
    UiList& list = _gCompleteBonusList;
    // The caller must have checked that this is not 0, since the unsigned index would wrap round.
    list.firstVisibleItemIndex.u--;
    list.selectedItemIndex = list.firstVisibleItemIndex.u;
    list.scrollDirection = -1;
    list.scrollPixelsRemaining = list.rowHeight;
    itemMenuPlay(ITEM_MENU_SOUND_CURSOR);
    // The next row follows after as many runs as a row has pixels.
    task->killCountdown = list.rowHeight;
}

/// The player can't move the list, which leaves room for the total.
void _updateCompleteBonusList(UiPanel* panel) {
    // The list gets a panel without control and with its bottom 19 pixels higher. Both values are
    // put back afterwards, because drawing the total and asking for a button press use the same
    // panel.
    const s32 control = panel->control;
    const s16 bottom = panel->contentBottom.s;
    panel->control = 0;
    panel->contentBottom.s = static_cast<s16>(bottom - TOTAL_HEIGHT);
    uiUpdateList(&_gCompleteBonusList, panel);
    panel->control = control;
    panel->contentBottom.s = bottom;
}

/// The points grow as the list rolls.
s32 _shownBp() {
    // The sum covers the rows from the first visible one to the end. With 20 items worth 150 each
    // it starts at 9 * 150 = 1350 above her own points and reaches 3000 above them at row 0. There
    // it covers the same items, with the same cap, as totalBp in endingCountTotals.
    s32 bp = gPlayerStatus.bp;
    for (s32 i = _gCompleteBonusList.firstVisibleItemIndex.u; i != _gCompleteBonusList.itemCount; i++) {
        bp += endingItemBounty(_gItemIds[i]);
    }
    return std::min(bp, ENDING_BP_MAX);
}

void _drawCompleteBonus(UiObject* object) {
    UiPanel* const panel = &object->panel;
    const s32 left = panel->contentLeft.s, right = panel->contentRight.s;
    const s32 top = panel->contentTop.s, bottom = panel->contentBottom.s;
    uiDrawTitle(panel, "Complete Bonus");
    panelDrawHeading(panel, 2, 8, "GET ITEM");
    panelDrawHeading(panel, panelContentWidth(panel) - PANEL_LIST_ARROW_WIDTH, 8, "BONUS BP",
                     PANEL_TEXT_RIGHT);
    uiDrawHorizontalSeparator(panel, left, right, top + 12);
    uiDrawHorizontalSeparator(panel, left, right, bottom - 16);
    // This line and the separator above it lie within the bottom 19 pixels that the list was
    // denied.
    _drawText(object, left + 2, bottom - 2, "TOTAL BP");
    _drawNumber(object, bottom - 2, _shownBp(), PANEL_LIST_ARROW_WIDTH);
}

enum BonusState : s32 { BONUS_OPEN, BONUS_ROLL, BONUS_HOLD };

// One countdown serves three waits: 60 runs before the first roll, a row's height between rows,
// and the final hold once row 0 is reached. Setting up and drawing happen in the same run, and a
// button press closes the panel in any state, even while the list still rolls.
void endingCompleteBonusPanelTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    if (task->state == BONUS_OPEN) {
        _openCompleteBonus(task, &object->panel);
        task->state = BONUS_ROLL;
    }
    _updateCompleteBonusList(&object->panel);
    _drawCompleteBonus(object);
    if (--task->killCountdown <= 0) {
        if (task->state == BONUS_HOLD) {
            _close(object);
        } else if (_gCompleteBonusList.firstVisibleItemIndex.u) {
            _rollUp(task);
        } else {
            task->killCountdown = ENDING_PANEL_HOLD_TICKS;
            task->state = BONUS_HOLD;
        }
    }
    if (_isClosedByPlayer(object)) {
        _close(object);
    }
}

// --- Experience and points, now and for the next game

void endingBalancePanelTask(Task* task) {
    // The same task runs both balance panels, told apart by the spawn argument. "Balance" opens
    // the other as its child when its time is up, then waits for it, so the two stand together and
    // close together.
    UiObject* const object = uiObjectOf(task);
    UiPanel* const panel = &object->panel;
    const bool isNext = task->spawnArg1.value == ENDING_BALANCE_NEXT;
    // This is a reference into the task, so the child's pointer is kept from run to run. It has to
    // be null when the task starts.
    UiObject*& next = reinterpret_cast<UiObject*&>(task->extraState.pointer);
    if (panelIsNew(task)) {
        task->killCountdown = ENDING_PANEL_HOLD_TICKS;
    }
    const s32 left = panel->contentLeft.s + 2, top = panel->contentTop.s;
    uiDrawTitle(panel, isNext ? "NEXT REPLAY BONUS" : "Balance");
    _drawText(object, left, top + 17, "EXP");
    _drawNumber(object, top + 17, isNext ? gEndingTotals.nextExp : gPlayerStatus.exp);
    _drawText(object, left, top + 34, "BP");
    // The left-hand case is what she takes into the next game, the other what this one has
    // brought. The points already include the items' bounties, while EXP above is her unspent
    // experience.
    _drawNumber(object, top + 34, isNext ? gEndingTotals.nextBp : gEndingTotals.totalBp);

    if (next) {
        if (next->result) {
            _close(object);
        }
    } else if (_isClosedByPlayer(object)) {
        // A press here closes the first panel at once, so the next game's panel is then never
        // opened.
        _close(object);
    } else if (--task->killCountdown <= 0) {
        next = isNext ? nullptr
                      : uiSpawnObject(&gEndingNextEndingPanelDescriptor, ENDING_BALANCE_NEXT, 1, 1, object);
        // Control passes to the child, so that a press is meant for it alone. If nothing was
        // spawned, as for the second panel, this one closes.
        if (next) {
            panel->control = 0;
        } else {
            _close(object);
        }
    }
}

// --- What the shops will have

void endingUnlockedItemPanelTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    if (task->state == 0) {
        // This block must run once. It reads the column from spawnArg1 and then puts the item id
        // with its flag in the same place, so a second pass would take that for a column.
        const s32 itemId = _endingShopItem(task->spawnArg1.value);
        if (!itemId) {
            _close(object);
            return;
        }
        itemMenuSetPreviewItem(itemId, 0);
        task->spawnArg1 = itemId | ITEM_MENU_INFO_NEXT_REPLAY;
        task->killCountdown = ENDING_PANEL_HOLD_TICKS;
    }
    itemMenuInfoTask(task);
    task->killCountdown = static_cast<s16>(task->killCountdown - gDisplayState.frameTicks);
    if (task->killCountdown <= 0) {
        _close(object);
    }
}

void endingExtraBpPanelTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    if (panelIsNew(task)) {
        task->killCountdown = ENDING_PANEL_HOLD_TICKS;
    }
    const s32 y = object->panel.contentTop.s + 18;
    uiDrawTitle(&object->panel, "EXTRA BONUS");
    _drawText(object, object->panel.contentLeft.s + 2, y, "BP");
    _drawNumber(object, y, gEndingTotals.extraBonusBp);
    // The countdown stands still until the panel has control, because the first condition keeps
    // the decrement from being reached.
    if (object->panel.control == 1 && (--task->killCountdown <= 0 || _isClosedByPlayer(object))) {
        _close(object);
    }
}

// --- Before a finished game is lost

constexpr char gEndingQuitWarningText[] =
    "You will lose the game clear\ndata if you quit now. Quit now\nand delete game clear data?";
// This repeats the middle and longest line of the warning, and is there to be measured. If the
// text changes, it has to follow, or the panel's width will no longer fit.
constexpr char gEndingQuitWarningWidthText[] = "data if you quit now. Quit now";

enum WarningState : s32 { WARNING_OPEN, WARNING_ASK, WARNING_WAIT };

void _askToQuit(Task* task, UiObject* object) {
    constexpr s32 SYSTEM_SOUND = 0x10; // of a question's argument
    UiObject* const question = itemMenuSpawnYesNoMenuDefaultNo(object);
    // If the question can't be spawned, the state stays at WARNING_ASK and the next run tries
    // again.
    if (question) {
        question->owner->spawnArg1.value |= SYSTEM_SOUND;
        question->panel.bounds.y = static_cast<s16>(question->panel.bounds.y + 16);
        task->state = WARNING_WAIT;
    }
}

void endingQuitWarningTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    UiPanel* const panel = &object->panel;
    if (task->state == WARNING_OPEN) {
        // The answer stands at No until the question's own answer replaces it.
        object->resultValue = ITEM_MENU_ANSWER_NO;
        uiSetPanelContentSize(panel, textMeasureLineWidth(textBytes(gEndingQuitWarningWidthText)) + 5,
                              uiGetTextRowsHeight(3) + 4);
        task->state = WARNING_ASK;
    } else if (task->state == WARNING_ASK) {
        _askToQuit(task, object);
    }
    uiDrawTitle(panel, "WARNING");
    itemMenuDrawLine(object, 15, gEndingQuitWarningText);
    if (const UiObject* const question = itemMenuAnsweringChild(task)) {
        object->resultValue = question->resultValue;
        _close(object);
    }
}

constexpr RECT SHOP_ITEM_BOUNDS = {-144, -104, 288, 208};

} // namespace

const UiObjectDesc _gEndingCompleteBonusPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-144, -104, 208, 160}, 60, endingCompleteBonusPanelTask);
const UiObjectDesc _gEndingBalancePanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-72, -64, 144, 56}, 48, endingBalancePanelTask);
// It starts at y 8, 16 pixels below the first panel, which ends at -64 + 56 = -8, so neither
// covers the other.
const UiObjectDesc gEndingNextEndingPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-72, 8, 144, 52}, 48, endingBalancePanelTask);
const UiObjectDesc _gEndingExtraBpPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-72, -32, 144, 40}, 44, endingExtraBpPanelTask);
const UiObjectDesc _gEndingFirstAndThirdShopItemPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, SHOP_ITEM_BOUNDS, 44, endingUnlockedItemPanelTask);
const UiObjectDesc _gEndingSecondShopItemPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, SHOP_ITEM_BOUNDS, 40, endingUnlockedItemPanelTask);
const UiObjectDesc _gEndingQuitWarningPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-144, -96, 160, 160}, 60, endingQuitWarningTask);
