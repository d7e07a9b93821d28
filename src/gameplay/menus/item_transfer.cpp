// The transfer screen: two lists, between which things move and change places.
#include "gameplay/menus/item_transfer.h"

#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_preview.h"
#include "main/memory/stages.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/text/panel_row.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace transfer {
namespace {

/// Of a pane's task.
enum PaneMode : s32 { PANE_NEW, PANE_BROWSE, PANE_CHOOSE_PARTNER };

// What the screen, its panes and their rows know in common. The panes are indexed by Side, and a
// null pointer means that the panel has yet to be opened. swapPane and swapRow name the row that
// waits, from ANSWER_SWITCH on; swapPartnerRow lies in the focused pane. exitMenuIsDue stays set
// until the menu has really been opened.
struct ItemMenuMoveWork {
    UiObject* panes[SIDES];
    UiObject* prompt;
    s32 focusedPane;
    s32 swapPane, swapRow, swapPartnerRow;
    bool exitMenuIsDue;
};
// There is one for all, because the row callback gets no pointer to it: two transfer screens at
// once would overwrite each other's panes and rows.
ItemMenuMoveWork _gItemMenuMoveWork;

// --- The rows of both lists

/// What speaks against a row as the other half of a switch between the panes; -1 for nothing.
s32 _refusePartner(s32 argument, s32 itemId) {
    // The order decides which notice appears when more than one reason holds.
    if (isBound(argument, itemId)) {
        return ITEM_MENU_NOTICE_CANNOT_SWITCH_WITH;
    }
    // Beside a box, ammunition goes over by way of the choice of how much, not by a switch. On the
    // battle field it moves as a whole stack and may be switched as well.
    if (itemIsConsumable(itemId) && !(argument & ON_BATTLE_FIELD)) {
        return ITEM_MENU_NOTICE_SWITCHES_WITH_AMMO;
    }
    return isEquipped(argument & SIDE_MASK, itemId) ? ITEM_MENU_NOTICE_SWITCHES_WITH_EQUIPPED : -1;
}

// Ends the choice that "Switch" began. A refusal sets no result, so both panes stay in
// PANE_CHOOSE_PARTNER and another row can be tried.
void _choosePartner(UiObject* pane, s32 argument, s32 rowIndex, s32 itemId) {
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    ItemMenuMoveWork& work = _gItemMenuMoveWork;
    const bool isSamePane = (argument & SIDE_MASK) == work.swapPane;
    // Within one pane nothing changes hands, so bound, worn and consumable things may all change
    // places there.
    const s32 refusal = isSamePane ? -1 : _refusePartner(argument, itemId);
    if (refusal >= 0) {
        itemMenuSpawnNotice(pane, refusal, 0, 1);
        return;
    }
    // Must be set along with the answer, since _switchRows() reads it when the screen takes
    // ANSWER_PARTNER.
    work.swapPartnerRow = rowIndex;
    pane->result = ANSWER_PARTNER;
}

// The commands get the argument of the pane, and so know the side and whether this is a battle
// field. If the panel can't be opened, there is neither sound nor change.
void _openActions(const UiList* list, UiObject* pane, s32 argument) {
    UiObject* const actions = panelOpen(pane, gItemMenuTransferPanelDescriptors[PANEL_ACTIONS], argument);
    if (!actions) {
        return;
    }
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    const UiPanel& panel = pane->panel;
    // Bounds don't count from the content, so the origin of the content is added to the place of
    // the row. _itemMenuTransferActionsTask() later raises the panel if it would reach too far
    // down.
    actions->panel.bounds.x = static_cast<s16>(panel.contentOriginX.s + panel.contentLeft.s + 20);
    actions->panel.bounds.y = static_cast<s16>(panel.contentOriginY.s + list->rowTextY.s - 20);
}

// Draws one row and, where the list lets it have input, acts on the buttons as well. What
// confirming does depends on the state of the pane's task: it opens the commands or names the
// partner of a switch.
void itemMenuDrawTransferInventoryRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* const pane = uiObjectOf(panel);
    const s32 argument = pane->owner->spawnArg1.value, side = argument & SIDE_MASK;
    const bool choosesPartner = pane->owner->state == PANE_CHOOSE_PARTNER;
    const ItemMenuMoveWork& work = _gItemMenuMoveWork;
    InventoryItemRow* const row = inventoryGetRow(&rangeOf(side), item);

    showSelected(list, panel, row->itemId);
    // The row that waits keeps its highlight while the cursor looks for a partner, even from the
    // other pane.
    const bool waits = choosesPartner && side == work.swapPane && item == work.swapRow;
    const u32 color = waits ? ITEM_MENU_HIGHLIGHT_COLOR : list->colorRgb;
    const s32 x = list->rowTextX.s, y = list->rowTextY.s;
    if (itemIsConsumable(row->itemId)) {
        itemMenuDrawQuantity(pane, x, y, row->qty, color);
    }
    // Things in the container get no attachment mark; a carried row is marked as in a slot when
    // its attachSlot is above INVENTORY_ATTACHMENT_NONE, and as loose otherwise.
    const s32 state = side == CONTAINER                             ? 0
                      : row->attachSlot > INVENTORY_ATTACHMENT_NONE ? ITEM_ATTACHMENT_IN_SLOT
                                                                    : ITEM_ATTACHMENT_LOOSE;
    itemMenuDrawItemRow(pane, x, y, row->itemId, color, state);

    if (!list->rowInputEnabled) {
        return;
    }
    // The commands work on this row, so it has to be set before they open. An empty row becomes
    // null, which _selectedItem() turns back into INVENTORY_ITEM_NONE.
    gItemMenuSelectedRow = row->itemId == INVENTORY_ITEM_NONE ? nullptr : row;
    if (choosesPartner) {
        if (rowIsConfirmed(list)) {
            _choosePartner(pane, argument, item, row->itemId);
        }
    } else if (rowIsConfirmed(list)) {
        _openActions(list, pane, argument);
    } else {
        itemMenuOpenInfoOnTriangle(pane);
    }
}

// --- A pane

UiListRowCallback _gTransferRow[] = {itemMenuDrawTransferInventoryRow};
// One list for each side, kept outside the panes: the screen reads the selected row from here when
// a switch begins.
UiList gItemMenuTransferPaneLists[SIDES] = {{.rowCallbacks = _gTransferRow, .rowHeight = 15},
                                            {.rowCallbacks = _gTransferRow, .rowHeight = 15}};

// The container lies on the left and is left with right, the carried things the other way round;
// L2 and R2 work from both. While up or down is held nothing counts, so a slanted press doesn't
// change the pane in the middle of scrolling.
bool _isOtherPaneAsked(const UiPanel* panel, s32 side) {
    return !padIsHeld(PAD_UP | PAD_DOWN) &&
           panelIsPressed(panel, (side == CONTAINER ? PAD_RIGHT : PAD_LEFT) | PAD_L2 | PAD_R2);
}

void _readPaneButtons(UiObject* pane, s32 side, bool choosesPartner) {
    // A row may have answered in this same run, and its answer goes first.
    if (pane->result) {
        return;
    }
    if (panelIsPressed(&pane->panel, gPadCancelButtonMask | gPadMenuButtonMask)) {
        // While a partner is sought, cancelling gives up the switch and the pane keeps its control
        // until _focusPane() hands it back. Otherwise cancelling asks to leave, and the pane lets
        // go of control.
        pane->result = choosesPartner ? s16{ANSWER_KEEP_ROW} : UI_RESULT_CANCELLED;
        pane->panel.control = choosesPartner;
    } else if (_isOtherPaneAsked(&pane->panel, side)) {
        itemMenuPlay(choosesPartner ? ITEM_MENU_SOUND_NONE : ITEM_MENU_SOUND_CURSOR);
        pane->result = ANSWER_OTHER_PANE;
    }
}

// Carries the answers of the panels above a pane one step further: the switch and both ways of
// leaving become the pane's own result, which _answerPane() handles.
void _takePaneAnswers(UiObject* pane, bool isBattleField) {
    const s16 answer = panelTakeAnswers(pane, 0);
    if (answer == ANSWER_SWITCH || answer == ANSWER_TAKE_ALL || answer == ANSWER_LEAVE) {
        pane->result = answer;
    } else if (answer == UI_RESULT_CANCELLED) {
        UiObject* const child = itemMenuAnsweringChild(pane->owner);
        uiStartTreeClosing(child, child->owner);
        // The battle field is left by its own menu only.
        pane->panel.control = isBattleField;
        pane->result = isBattleField ? s16{0} : UI_RESULT_CANCELLED;
    }
}

// The ranges must be set before a pane first runs, because its list takes the number of rows from
// them.
void _itemMenuTransferPaneTask(Task* task) {
    constexpr u8 VISIBLE_ROWS = 10;
    UiObject* const pane = panelBegin(task);
    UiPanel* const panel = &pane->panel;
    const s32 side = task->spawnArg1.value & SIDE_MASK;
    const bool isBattleField = task->spawnArg1.value & ON_BATTLE_FIELD;
    UiList& list = gItemMenuTransferPaneLists[side];
    if (panelIsNew(task)) {
        list.itemCount = rangeOf(side).rowCount;
        // A container of 6 rows shows 6, one of 30 shows 10 and scrolls.
        list.visibleRowCount.u = std::min(list.itemCount, VISIBLE_ROWS);
        list.selectedItemIndex = 0;
        list.firstVisibleItemIndex.u = 0;
        uiFitPanelToList(&list, panel);
    }
    uiDrawPanelLabel(panel, side == CARRIED ? "Player Item" : isBattleField ? "Battle Field" : "Item Box");
    uiRefreshListViewport(&list, panel);
    list.flags = UI_LIST_ONE_CALLBACK;
    uiUpdateList(&list, panel);
    // The rows have run by now, so a confirmed row comes before the buttons; the answers of the
    // panels above the pane come last.
    _readPaneButtons(pane, side, task->state == PANE_CHOOSE_PARTNER);
    _takePaneAnswers(pane, isBattleField);
}

// --- Rows change places

/// Within a pane the slots of her armour go along.
void _switchRows(const ItemMenuMoveWork& work) {
    const auto rowOf = [](s32 side, s32 index) { return inventoryGetRow(&rangeOf(side), index); };
    InventoryItemRow* const first = rowOf(work.swapPane, work.swapRow);
    InventoryItemRow* const second = rowOf(work.focusedPane, work.swapPartnerRow);
    if (work.swapPane == work.focusedPane) {
        std::swap(*first, *second);
        return;
    }
    // Both rows are emptied before either is filled. Between the panes just the item and its
    // quantity go over, so a slot of her armour is not taken along.
    const InventoryItemRow fromFirst = std::exchange(*first, {}), fromSecond = std::exchange(*second, {});
    const auto place = [](s32 side, s32 index, const InventoryItemRow& item) {
        // Nothing is placed for an empty partner: the switch is then a plain move.
        if (item.itemId != INVENTORY_ITEM_NONE) {
            inventoryPlaceItemAtRow(&rangeOf(side), index, item.itemId, item.qty);
        }
    };
    place(work.swapPane, work.swapRow, fromSecond);
    place(work.focusedPane, work.swapPartnerRow, fromFirst);
    equipmentClearRemovableLoads((work.swapPane == CARRIED ? fromSecond : fromFirst).itemId);
}

// Needs room for everything, because the row is emptied without looking at what
// inventoryGiveItem() answers. The exit menu bars "All" when there isn't enough. Rows are emptied
// where they are, so the index stays right.
void _takeAll() {
    for (s32 i = 0; i != rangeOf(CONTAINER).rowCount; i++) {
        InventoryItemRow* const row = inventoryGetRow(&rangeOf(CONTAINER), i);
        if (row->itemId != INVENTORY_ITEM_NONE) {
            inventoryGiveItem(&rangeOf(CARRIED), row->itemId, row->qty);
            *row = {};
        }
    }
}

// --- The screen

void _setPaneMode(const ItemMenuMoveWork& work, PaneMode mode) {
    // Both panes change together, since the partner may come from either.
    for (const UiObject* const pane : work.panes) {
        pane->owner->state = mode;
    }
}

void _focusPane(ItemMenuMoveWork& work, s32 side) {
    // Off first, then on: this way it also works when the side has the focus already, as when a
    // switch within one pane is given up.
    work.panes[work.focusedPane]->panel.control = 0;
    work.focusedPane = side;
    work.panes[side]->panel.control = 1;
}

// The result also stops the screen's task, which from then on returns before it touches the panes.
void _leave(UiObject* screen) {
    gGameSession->uiOpen = 0;
    gUiPromptObject = nullptr; // it closes, too
    screen->result = UI_RESULT_CANCELLED;
}

void _answerPane(UiObject* screen, ItemMenuMoveWork& work, s16 answer, bool isBattleField) {
    switch (answer) {
    case ANSWER_OTHER_PANE:
        _focusPane(work, otherSide(work.focusedPane));
        break;
    case ANSWER_SWITCH:
        // The row has to be noted before the focus moves on, as both lines read focusedPane.
        work.swapPane = work.focusedPane;
        work.swapRow = gItemMenuTransferPaneLists[work.focusedPane].selectedItemIndex;
        _setPaneMode(work, PANE_CHOOSE_PARTNER);
        _focusPane(work, otherSide(work.focusedPane));
        break;
    case ANSWER_KEEP_ROW:
        _setPaneMode(work, PANE_BROWSE);
        _focusPane(work, work.swapPane);
        break;
    case ANSWER_PARTNER:
        // The focused pane is the one in which the partner was picked, and it keeps the focus
        // afterwards.
        _switchRows(work);
        _setPaneMode(work, PANE_BROWSE);
        break;
    case UI_RESULT_CANCELLED:
        if (isBattleField && inventoryCountOccupiedRows(&rangeOf(CONTAINER))) {
            itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
            // The exit menu hangs on the container's pane and answers there. The field is set
            // directly, without _focusPane(), so that no pane gets control under the menu.
            work.focusedPane = CONTAINER;
            work.exitMenuIsDue = true;
        } else {
            _leave(screen);
        }
        break;
    case ANSWER_TAKE_ALL:
        _takeAll();
        _leave(screen);
        break;
    case ANSWER_LEAVE:
        _leave(screen);
        break;
    default:
        break;
    }
}

/// False while a panel is missing.
bool _openPanels(UiObject* screen, ItemMenuMoveWork& work, bool isBattleField) {
    // Opens what is still missing and stops at the first failure; what has been opened stays, and
    // the next run goes on from there.
    const s32 flag = isBattleField ? ON_BATTLE_FIELD : 0;
    const auto open = [screen](UiObject** panel, s32 row, s32 argument, s32 control) {
        if (!*panel) {
            *panel = uiSpawnObject(&gItemMenuTransferPanelDescriptors[row], argument, control, 1, screen);
        }
        return *panel != nullptr;
    };
    // On a battle field the container starts without control, because the exit menu comes up
    // first.
    return open(&work.panes[CARRIED], CARRIED, CARRIED | flag, 0) &&
           open(&work.prompt, ITEM_TRANSFER_PANEL_PROMPT, 0, 0) &&
           open(&work.panes[CONTAINER], CONTAINER, CONTAINER | flag, !isBattleField);
}

/// Asks each time whether there is room for all: what is left behind is lost.
void _openExitMenu(ItemMenuMoveWork& work) {
    const UiObjectDesc& menu = gItemMenuTransferPanelDescriptors[PANEL_EXIT];
    // A menu that couldn't be opened stays due. Its argument says whether everything fits, and
    // bars "All" when it doesn't.
    work.exitMenuIsDue = !uiSpawnObject(&menu, itemMenuCanMoveAllItems(), 1, 1, work.panes[CONTAINER]);
}

/// False for a box that there isn't.
bool _openContainer() {
    // The low byte is the number of the box: 0x703 gives 3.
    const size_t number = gItemPickupPublishedKind & 0xFF;
    if (number >= std::size(gInventoryContainerRanges)) {
        return false;
    }
    rangeOf(CONTAINER) = gInventoryContainerRanges[number];
    rangeOf(CARRIED) = *inventoryCarriedRange();
    // The container alone is sorted; what she carries keeps its order.
    inventorySortItems(&rangeOf(CONTAINER));
    return true;
}

void _itemMenuTransferScreenTask(Task* task) {
    UiObject* const screen = uiObjectOf(task);
    ItemMenuMoveWork& work = _gItemMenuMoveWork;
    const bool isBattleField = task->spawnArg1.value;
    screen->resultValue = ITEM_MENU_ANSWER_NO; // a box is never taken itself
    // Once the screen has its result, nothing more is opened or answered.
    if (screen->result) {
        return;
    }
    if (panelIsNew(task)) {
        screen->panel.control = 0;
        gUiPromptObject = nullptr;
        gItemMenuInfoPanel = nullptr;
        gItemMenuSelectedRow = nullptr;
        gItemMenuDestinationSelectionMode = 0;
        itemMenuClearPreviewItems();
        // Sets the panes to null and the focus to CONTAINER, which is 0. On a battle field the
        // exit menu is due from the start.
        work = {.exitMenuIsDue = isBattleField};
        if (!_openContainer()) {
            _leave(screen);
            return;
        }
        gGameSession->uiOpen = 1;
    }
    if (!_openPanels(screen, work, isBattleField)) {
        return;
    }
    for (const UiObject* const pane : work.panes) {
        // An answer may have closed the screen, and then the other pane's no longer counts.
        if (pane->result && !screen->result) {
            _answerPane(screen, work, pane->result, isBattleField);
        }
    }
    if (work.exitMenuIsDue) {
        _openExitMenu(work);
    }
}

void _itemMenuHolderPromptTask(Task* task) {
    UiObject* const holder = uiObjectOf(task);
    if (panelIsNew(task)) {
        gUiPromptObject = holder;
    }
    itemMenuDrawTaskPrompt(holder, task);
}

} // namespace

// Consumables are left out before equipmentIsInUse() is asked, so being loaded doesn't hold
// ammunition back.
bool isEquipped(s32 side, s32 itemId) {
    return side == CARRIED && !itemIsConsumable(itemId) && equipmentIsInUse(itemId);
}

bool isBound(s32 argument, s32 itemId) {
    constexpr u16 BOX_WITH_HANDGUN = 0x703;
    // On a battle field the item's flag decides, for both sides alike. Elsewhere it is a single
    // case: the M93R in box 0x703, as long as the saved stage is STAGE_MERIDANE.
    if (argument & ON_BATTLE_FIELD) {
        return itemId != INVENTORY_ITEM_NONE && itemDescriptor(itemId).flags & ITEM_FLAG_KEPT;
    }
    return itemId == INVENTORY_ITEM_M93R && (argument & SIDE_MASK) == CONTAINER &&
           gItemPickupPublishedKind == BOX_WITH_HANDGUN &&
           gMcSaveData[0].state.location.stage == STAGE_MERIDANE;
}

} // namespace transfer

using namespace transfer;

constexpr UiObjectDesc gItemMenuTransferScreenDescriptor =
    uiPanelRow(UI_STYLE_FRAMELESS, {-100, -30, 200, 60}, 36, _itemMenuTransferScreenTask);

// The first two rows must follow Side, as _openPanels() uses the side as the row. The empty ones
// keep the places of Panel: 4, 5 and 9. The commands have no place of their own here;
// _openActions() gives them one.
constexpr UiObjectDesc gItemMenuTransferPanelDescriptors[] = {
    uiPanelRow(UI_STYLE_TITLED, {-144, -104, 144, 160}, 56, _itemMenuTransferPaneTask),
    uiPanelRow(UI_STYLE_TITLED, {0, -104, 144, 160}, 52, _itemMenuTransferPaneTask),
    {},
    {},
    uiPanelRow(0, {0, 0, 70, 46}, 16, _itemMenuTransferActionsTask),
    uiPanelRow(UI_STYLE_TITLED, {-100, -30, 200, 50}, 8, _itemMenuAmmoSplitTask),
    {},
    {},
    {},
    uiPanelRow(0, {-58, -30, 116, 60}, 16, _itemMenuTransferExitMenuTask),
    uiPanelRow(0, {-144, 64, 288, 40}, 60, _itemMenuHolderPromptTask),
};
