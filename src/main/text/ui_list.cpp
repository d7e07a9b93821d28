// Lists inside panels: rows that draw themselves, the selection that the pad moves, scrolling and the
// pointing cursor.
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/sound/menu_sounds.h"
#include "main/sound/sound.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <algorithm>

namespace {

// Runs a list for one frame: it moves a scroll on, calls the visible rows, then draws the
// highlight, reads the pad and eases the cursor. The state lives in the caller's UiList, but the
// cursor position is shared by the lists. Rows run before the pad moves the selection, so a move
// shows in the next frame. A row callback can answer through actionResult, which the owner reads
// after uiUpdateList. The item count must be set and the list initialised before the first update,
// and flags set after that, because fitting clears them.
constexpr s8 ROW_HEIGHT_DEFAULT = 10;
constexpr s8 ROW_HEIGHT_PLAIN = 46; // no highlight bar and no cursor

constexpr s32 CONTROL_SELECT_LAST_ROW = 18;
constexpr s32 CONTROL_SELECT_FIRST_ROW = 19;

constexpr s32 SCROLL_PIXELS_PER_TICK = 2;

constexpr u32 HIGHLIGHT_COLOR = 0x01741F;

// Texels of the cursor's six pictures, two rows of three.
constexpr s32 CURSOR_U = 232;
constexpr s32 CURSOR_V = 48;
constexpr s32 CURSOR_SIZE = 8;
constexpr s32 CURSOR_FRAMES_PER_PICTURE = 8;
// A palette id: the line in the upper bits, the column in steps of 16 below.
constexpr u16 CURSOR_CLUT = 240 << 6 | 160 / 16;
constexpr s32 CURSOR_OT_ENTRY = 4;

/// 24.8 fixed point.
s32 _gUiCursorScreenXFixed;
// Both coordinates outlive a panel, so the cursor glides on from where the previous list left it.
s32 _gUiCursorScreenYFixed;

bool _isActive(const UiPanel* panel) {
    return panel->control == 1;
}
bool _isActiveOrAnimating(const UiPanel* panel) {
    return _isActive(panel) || (panel->modes.current == 0 && panel->modes.suspended == 1);
}
// Relies on fitting, which never lets the view hold more rows than there are items.
bool _isScrollable(const UiList* list) {
    return list->itemCount != list->visibleRowCount.u;
}
bool _hasRowsBelow(const UiList* list) {
    return list->firstVisibleItemIndex.u + list->visibleRowCount.u < list->itemCount;
}
/// The first row of a view at the list's end.
s32 _lastView(const UiList* list) {
    return list->itemCount - list->visibleRowCount.u;
}

void _setView(UiList* list, s32 firstItem) {
    list->firstVisibleItemIndex.u = static_cast<u8>(firstItem);
}

// Works out how many rows fit and pulls selection and view back into range. Ten items of height 15
// in 64 pixels show 4 rows, and the last view starts at item 6. At least one row is shown even if
// the height is too small, and an empty list ends with selection 0.
void _fitRows(UiList* list, s32 height) {
    if (!list->rowHeight) {
        list->rowHeight = ROW_HEIGHT_DEFAULT;
    }
    const bool allFit = list->rowHeight * list->itemCount <= height;
    list->visibleRowCount.u =
        allFit ? list->itemCount : static_cast<u8>(std::max(1, height / list->rowHeight));
    list->selectedItemIndex = std::max(0, std::min(list->selectedItemIndex, list->itemCount - 1));
    // A wrapping list may start its view at any item, past the last full view too, so it is left
    // alone unless everything fits.
    if (allFit || !list->wrapNavigation) {
        _setView(list, std::min<s32>(list->firstVisibleItemIndex.u, _lastView(list)));
    }
    // Whoever fits a list must set its flags again afterwards.
    list->flags = 0;
}

s32 _contentHeight(const UiPanel* panel) {
    return panel->contentBottom.s - panel->contentTop.s;
}

/// Distance from the end of a row to the place where its text is drawn.
s32 _textInset(s32 rowHeight) {
    // Height 20 gives 5, heights 11 to 15 give 0, the default 10 gives 3 and smaller rows give 2.
    if (rowHeight > ui::LINE_HEIGHT) {
        return rowHeight - ui::LINE_HEIGHT;
    }
    return rowHeight > ROW_HEIGHT_DEFAULT ? 0 : rowHeight == ROW_HEIGHT_DEFAULT ? 3 : 2;
}

// --- Drawing

void _drawScrollArrow(const UiPanel* panel, s32 tipY, s32 baseY) {
    const s32 right = panel->contentOriginX.s + panel->contentRight.s;
    POLY_G3* arrow = allocPrim<POLY_G3>();
    SetPolyG3(arrow);
    arrow->r0 = 0x60, arrow->g0 = 0xC0, arrow->b0 = 0x60;
    arrow->r1 = arrow->r2 = 0x10, arrow->g1 = arrow->g2 = 0x50, arrow->b1 = arrow->b2 = 0x18;
    arrow->x0 = static_cast<s16>(right - 5);
    arrow->x1 = static_cast<s16>(right - 9);
    arrow->x2 = static_cast<s16>(right);
    arrow->y0 = static_cast<s16>(panel->contentOriginY.s + tipY);
    arrow->y1 = arrow->y2 = static_cast<s16>(panel->contentOriginY.s + baseY);
    addPrim(otEntry(panel->otIndex.s + 1), arrow);
}

void _drawScrollArrows(const UiList* list, const UiPanel* panel) {
    constexpr s32 HEIGHT = 5;
    // Counts 0 to 3, one step per 8 vertical blanks; the upper arrow moves up by it and the lower
    // one down. Without control the arrows stand still.
    const s32 bob = _isActive(panel) ? gDisplayState.vsyncCount >> 3 & 3 : 0;
    if (list->wrapNavigation || list->firstVisibleItemIndex.u > 0) {
        const s32 tip = panel->contentTop.s + 3 - bob;
        _drawScrollArrow(panel, tip, tip + HEIGHT);
    }
    if (list->wrapNavigation || _hasRowsBelow(list)) {
        const s32 tip = panel->contentBottom.s - 3 + bob;
        _drawScrollArrow(panel, tip, tip - HEIGHT);
    }
}

void _drawHighlight(const UiList* list, const UiPanel* panel, s32 rowBottom) {
    const s32 width = panel->contentRight.s - panel->contentLeft.s - 2;
    if (width < 1) {
        return;
    }
    // One pixel less than the row, so neighbouring rows keep a gap: a row of 15 gets a bar of 14
    // that ends at the row's bottom.
    const s32 height = list->rowHeight - 1;
    TILE* bar = allocPrim<TILE>();
    SetTile(bar);
    setPrimColor(bar, HIGHLIGHT_COLOR);
    bar->x0 = static_cast<s16>(panel->contentOriginX.s + panel->contentLeft.s + 1);
    bar->y0 = static_cast<s16>(panel->contentOriginY.s + rowBottom - height);
    bar->w = static_cast<s16>(width);
    bar->h = static_cast<s16>(height);
    addPrim(otEntry(panel->otIndex.s + 2), bar);
}

/// Where the selected row lies, once it is drawn.
struct SelectedRow {
    bool isShown;
    s32 bottom;
};

// Calls the rows from the top down and reports where the selected one lies. The caller must have
// ruled out an empty list, since the item count is a divisor here.
SelectedRow _runRows(UiList* list, UiPanel* panel, s32 bottom, s32 rows) {
    const s32 inset = _textInset(list->rowHeight);
    SelectedRow selected = {};
    for (s32 row = 0; row < rows; row++) {
        // Lets a wrapping view run over the end: with 5 items and a view from item 3, the third
        // row is item 0.
        const s32 item = (list->firstVisibleItemIndex.u + row) % list->itemCount;
        const bool isSelected = item == list->selectedItemIndex;
        list->currentItemIndex = static_cast<s8>(item);
        // Set anew for each row, so a colour changed by one callback does not reach the next row.
        list->colorRgb = TEXT_COLOR;
        // Rows get no input while the list scrolls, so a press cannot act on a row that is still
        // moving.
        list->rowInputEnabled = isSelected && _isActive(panel) && !list->scrollPixelsRemaining;
        list->rowTextY.s = static_cast<s16>(bottom - inset);
        if (isSelected) {
            selected = {true, bottom};
        }
        // With the flag one callback serves every item; otherwise the table needs an entry per
        // item.
        list->rowCallbacks[list->flags & UI_LIST_ONE_CALLBACK ? 0 : item](list, panel, item);
        // A row may take more room than the others.
        bottom = list->rowTextY.s + inset + list->rowHeight;
    }
    return selected;
}

/// Moves a running scroll on. Gives the first row's bottom.
s32 _stepScroll(UiList* list, const UiPanel* panel) {
    // The two directions change the view at opposite ends of a scroll. Downwards the old view
    // stays until the end and its first row slides out; upwards the view has already changed and
    // the new first row slides in. With a height of 15 and 13 pixels remaining, the first bottom
    // is top + 13 going down and top + 2 going up.
    const s32 top = panel->contentTop.s;
    if (!list->scrollPixelsRemaining) {
        return top + list->rowHeight;
    }
    // Scaled by the ticks of the frame, so a slow frame does not slow the scroll.
    const s32 remaining = list->scrollPixelsRemaining - SCROLL_PIXELS_PER_TICK * gDisplayState.frameTicks;
    if (remaining > 0) {
        list->scrollPixelsRemaining = static_cast<s16>(remaining);
        return list->scrollDirection > 0 ? top + remaining : top + list->rowHeight - remaining;
    }
    if (list->scrollDirection > 0) {
        // The row that slid out now leaves the view; the modulo carries a wrapping list back to
        // item 0.
        _setView(list, (list->firstVisibleItemIndex.u + 1) % list->itemCount);
    }
    list->scrollPixelsRemaining = 0;
    list->scrollDirection = 0;
    return top + list->rowHeight;
}

// --- The pad

void _pageUp(UiList* list) {
    // With 5 rows from item 10 and item 12 selected, the view goes to 5 and the selection to 9,
    // the nearest visible row. In the first view it jumps to item 0.
    list->selectedItemIndex--;
    if (list->firstVisibleItemIndex.u == 0) {
        list->selectedItemIndex = 0;
        return;
    }
    _setView(list, std::max(0, list->firstVisibleItemIndex.u - list->visibleRowCount.u));
    list->selectedItemIndex =
        std::min(list->selectedItemIndex, list->firstVisibleItemIndex.u + list->visibleRowCount.u - 1);
}

void _pageDown(UiList* list) {
    // The mirror case: with 5 rows from item 5 and item 7 selected in a list of 20, view and
    // selection both go to 10. In the last view it jumps to the last item.
    list->selectedItemIndex++;
    if (!_hasRowsBelow(list)) {
        list->selectedItemIndex = list->itemCount - 1;
        return;
    }
    _setView(list, std::min(_lastView(list), list->firstVisibleItemIndex.u + list->visibleRowCount.u));
    list->selectedItemIndex = std::max<s32>(list->selectedItemIndex, list->firstVisibleItemIndex.u);
}

struct ListMove {
    s8 step = 0; // 1 down, -1 up
    bool hasSound = false;
};

ListMove _readMove(UiList* list) {
    // A diagonal press therefore does not leave the row.
    if (padIsHeld(PAD_LEFT | PAD_RIGHT)) {
        return {};
    }
    const s32 selected = list->selectedItemIndex;
    if (padIsPressed(PAD_UP)) {
        list->selectedItemIndex--;
        return {-1, true};
    }
    if (padIsPressed(PAD_DOWN)) {
        list->selectedItemIndex++;
        return {1, true};
    }
    // Paging is for lists that scroll and have real ends.
    if (!_isScrollable(list) || list->wrapNavigation) {
        return {};
    }
    if (padIsPressed(PAD_L1)) {
        _pageUp(list);
        // Paging keeps the selection in range itself, so at the list's end it is silent and not
        // reported as a bump.
        return {-1, selected != 0};
    }
    if (padIsPressed(PAD_R1)) {
        _pageDown(list);
        return {1, selected != list->itemCount - 1};
    }
    return {};
}

void _startScroll(UiList* list, s8 direction) {
    list->scrollDirection = direction;
    // One row's height is still to go; _stepScroll uses it up from the next frame on.
    list->scrollPixelsRemaining = list->rowHeight;
}

/// How close to the view's ends the selection may come before the list scrolls.
s32 _scrollMargin(const UiList* list) {
    // 5 visible rows give 0, 8 give 2 and 12 give 3.
    return list->visibleRowCount.u < 8 ? 0 : list->visibleRowCount.u / 4;
}

/// False when the selection has bumped the list's end.
bool _settleDown(UiList* list) {
    const s32 items = list->itemCount;
    bool hasMoved = true;
    if (list->selectedItemIndex >= items) {
        hasMoved = list->wrapNavigation;
        list->selectedItemIndex = hasMoved ? list->selectedItemIndex % items : items - 1;
    }
    // With 8 rows from item 0 of 20 the limit is 8 - 2 = 6: selecting item 6 scrolls while item 7
    // is still visible below it. The modulo serves wrapping lists, where the selection has just
    // been wrapped as well.
    const s32 limit = (list->firstVisibleItemIndex.u + list->visibleRowCount.u - _scrollMargin(list)) % items;
    if (_isScrollable(list) && list->selectedItemIndex >= limit &&
        (list->wrapNavigation || _hasRowsBelow(list))) {
        _startScroll(list, 1);
    }
    return hasMoved;
}

// In a wrapping list of 10, going up from item 0 makes the selection -1; the view then turns to 9
// and the selection follows. Wrapping the selection first would make the comparison fail and leave
// the view behind.
bool _settleUp(UiList* list) {
    const s32 last = list->itemCount - 1;
    const s32 first = list->firstVisibleItemIndex.u;
    // Above the first row the selection is still -1 here: the view turns with it.
    if (_isScrollable(list) && _scrollMargin(list) + first - 1 >= list->selectedItemIndex &&
        (list->wrapNavigation || first > 0)) {
        _setView(list, first > 0 ? first - 1 : last);
        _startScroll(list, -1);
    }
    if (list->selectedItemIndex >= 0) {
        return true;
    }
    list->selectedItemIndex = list->wrapNavigation ? last : 0;
    return list->wrapNavigation;
}

// Moves the selection by pad, or onward when the selected row asked to be passed over. Any other
// answer from a row keeps the pad from being read in this frame.
void _moveSelection(UiList* list, bool stepsOverRow) {
    ListMove move;
    if (stepsOverRow) {
        // Goes on in the direction of the last move, or down if there was none.
        move.step = list->navigationStep ? list->navigationStep : 1;
        list->selectedItemIndex += move.step;
    } else if (!list->actionResult) {
        move = _readMove(list);
    }
    if (!move.step) {
        return;
    }
    list->navigationStep = move.step;
    if (!(move.step > 0 ? _settleDown(list) : _settleUp(list))) {
        list->actionResult = move.step > 0 ? UI_LIST_BUMPED_BOTTOM : UI_LIST_BUMPED_TOP;
        // Turns the direction round so that a row to be passed over at the list's end does not
        // trap the selection. If such a row is last, the step down bumps, and the next frame steps
        // back up.
        list->navigationStep = static_cast<s8>(-move.step);
    } else if (move.hasSound) {
        sndEvtRequestScriptStart(list->flags & UI_LIST_SYSTEM_SOUND ? ITEM_MENU_SOUND_SYSTEM_CURSOR
                                                                    : ITEM_MENU_SOUND_CURSOR);
    }
}

// --- One frame

void _updateEmptyList(const UiList* list, const UiPanel* panel) {
    // Without rows the cursor still gets a place near the top of the content.
    uiEaseAndDrawCursor(panel, list->rowTextX.s - 2, panel->contentTop.s + 7);
}

void _uiUpdateListRows(UiList* list, UiPanel* panel) {
    list->rowTextX.s = static_cast<s16>(panel->contentLeft.s + 2);
    list->actionResult = 0;
    // Leaves before any of the divisions by the item count below.
    if (!list->itemCount) {
        _updateEmptyList(list, panel);
        return;
    }
    if (panel->control == CONTROL_SELECT_LAST_ROW) {
        // The edge of the view, not of the list. A wrapping view of 4 rows from item 8 of 10 ends
        // at 11 % 10 = item 1.
        const s32 lastRow = list->firstVisibleItemIndex.u + list->visibleRowCount.u - 1;
        list->selectedItemIndex = lastRow % list->itemCount;
    } else if (panel->control == CONTROL_SELECT_FIRST_ROW) {
        list->selectedItemIndex = list->firstVisibleItemIndex.u;
    }
    if (list->selectedItemIndex < 0) {
        // A negative selection counts from the end: -1 becomes the last item.
        list->selectedItemIndex += list->itemCount;
    }
    if (_isScrollable(list)) {
        _drawScrollArrows(list, panel);
    }

    const s32 bottom = _stepScroll(list, panel) + list->topInset;
    // Read after the step, which may just have finished the scroll.
    const bool isScrolling = list->scrollPixelsRemaining;
    if (isScrolling) {
        // Lifts the clipping set further down. Added before the rows, it is drawn after anything
        // they put into the same entry.
        ui::addDrawArea(panel->otIndex.s + 1, ui::SCREEN);
    }
    // While scrolling, one row more is partly in sight.
    const SelectedRow selected = _runRows(list, panel, bottom, list->visibleRowCount.u + isScrolling);
    // Any other answer of a row is for the list's owner, who reads it behind this call.
    const bool stepsOverRow = list->actionResult == UI_LIST_STEP_OVER_ROW;
    // The request is used up here, so the owner does not see it and a bump can still be reported.
    if (stepsOverRow) {
        list->actionResult = 0;
    }
    const bool isPlain = list->rowHeight == ROW_HEIGHT_PLAIN;
    if (selected.isShown && _isActive(panel) && !isPlain && !stepsOverRow) {
        _drawHighlight(list, panel, selected.bottom);
    }
    if (isScrolling) {
        // Linked behind the rows, it is in force before they are drawn.
        ui::addDrawArea(panel->otIndex.s + 2, ui::innerRect(panel->bounds));
    } else if (_isActive(panel)) {
        // Comes after the rows, so they and the highlight agree on the selection within a frame.
        _moveSelection(list, stepsOverRow);
    }
    if (selected.isShown && _isActiveOrAnimating(panel) && !isPlain) {
        const s32 middle = (list->rowHeight - 1) / 2;
        // For a height of 15 this is 8 pixels above the row's bottom, for a height of 8 it is 5.
        uiEaseAndDrawCursor(panel, list->rowTextX.s - 2,
                            selected.bottom - 2 + (list->rowHeight != 8) - middle);
    }
}

// Covers a quarter of the remaining way per tick. From 0 to 100 it reaches 25 after one tick and
// 43.75 after two; repeating it per tick keeps the speed the same at lower frame rates.
void _easeCursor(s32* position, s32 target) {
    for (s32 tick = 0; tick < gDisplayState.frameTicks; tick++) {
        *position += ((target << 8) - *position) >> 2;
    }
}

} // namespace

// Keeps an earlier selection and view, as far as they still fit, unless the saved cursor mode asks
// for a start at the top. It also clears the top inset, so set that afterwards and then refresh
// the viewport.
void uiInitList(UiList* list, const UiPanel* panel) {
    list->topInset = 0;
    _fitRows(list, _contentHeight(panel));
    list->scrollPixelsRemaining = 0;
    list->scrollDirection = 0;
    list->rowInputEnabled = 0;
    if (gMcSaveData[0].state.cursorMode) {
        list->selectedItemIndex = 0;
        _setView(list, 0);
    }
}

// For a list whose items or space have changed; unlike uiInitList it respects the top inset and
// does not stop a running scroll.
void uiRefreshListViewport(UiList* list, const UiPanel* panel) {
    _fitRows(list, _contentHeight(panel) - list->topInset);
}

void uiFitPanelToList(UiList* list, UiPanel* panel) {
    constexpr s32 RIGHT_LIMIT = 152;
    constexpr s32 BOTTOM_LIMIT = 112;
    if (!list->rowHeight) {
        list->rowHeight = ROW_HEIGHT_DEFAULT;
    }
    // A row count set beforehand is taken as the wanted size, 0 as all items; more rows than items
    // are never given room.
    const s32 asked = list->visibleRowCount.u ? list->visibleRowCount.u : list->itemCount;
    uiSetPanelContentSize(panel, 0, list->rowHeight * std::min<s32>(asked, list->itemCount));
    RECT& bounds = panel->bounds;
    // Shifts the panel without shrinking it: at x = 80 with width 100 it moves to 52.
    bounds.x = static_cast<s16>(std::min<s32>(bounds.x, RIGHT_LIMIT - bounds.w));
    bounds.y = static_cast<s16>(std::min<s32>(bounds.y, BOTTOM_LIMIT - bounds.h));
    // Must come before uiInitList, which reads the content's top and bottom to count the rows.
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
    uiInitList(list, panel);
}

void uiUpdateList(UiList* list, UiPanel* panel) {
    _uiUpdateListRows(list, panel);
}

// Call it after the list has been initialised or refreshed, as both clear this flag.
void uiSetListSystemCursorSound(UiList* list, s32 enabled) {
    list->flags =
        static_cast<u8>(enabled ? list->flags | UI_LIST_SYSTEM_SOUND : list->flags & ~UI_LIST_SYSTEM_SOUND);
}

void uiEaseAndDrawCursor(const UiPanel* panel, s32 contentX, s32 contentY) {
    _easeCursor(&_gUiCursorScreenXFixed, panel->contentOriginX.s + contentX);
    _easeCursor(&_gUiCursorScreenYFixed, panel->contentOriginY.s + contentY);
    // The position has been moved on by now, so a panel that gains control later finds the cursor
    // already on its way.
    if (!_isActive(panel)) {
        return;
    }
    // Picture 4, for example, is the second of the lower row, at 232 + 8 and 48 + 8.
    const s32 picture = gDisplayState.vsyncCount / CURSOR_FRAMES_PER_PICTURE % 6;
    SPRT_8* cursor = allocPrim<SPRT_8>();
    SetSprt8(cursor);
    SetShadeTex(cursor, 1);
    cursor->r0 = cursor->g0 = cursor->b0 = 128;
    cursor->x0 = static_cast<s16>((_gUiCursorScreenXFixed >> 8) - 8);
    cursor->y0 = static_cast<s16>((_gUiCursorScreenYFixed >> 8) - 2);
    cursor->u0 = static_cast<u8>(CURSOR_U + picture % 3 * CURSOR_SIZE);
    cursor->v0 = static_cast<u8>(CURSOR_V + picture / 3 * CURSOR_SIZE);
    cursor->clut = CURSOR_CLUT;
    addPrim(otEntry(CURSOR_OT_ENTRY), cursor);
    uiQueueTexturePage(CURSOR_OT_ENTRY, 0);
}

s32 uiGetCursorPositionWord() {
    // The line is in the upper half, the column in the lower. The mask keeps the sign bits of a
    // negative column out of the line: -1 and 2 give 0x0002FFFF.
    return (_gUiCursorScreenYFixed >> 8) << 16 | (_gUiCursorScreenXFixed >> 8 & 0xFFFF);
}

void uiPositionRowDialog(UiPanel* dialogPanel, const UiList* list, const UiPanel* listPanel) {
    constexpr s32 RIGHT_LIMIT = 150;
    constexpr s32 BOTTOM_LIMIT = 90;
    RECT& bounds = dialogPanel->bounds;
    const s32 x = list->rowTextX.s + listPanel->contentOriginX.s + 8;
    // The row text position is that of the row run last, so to place a dialog at a certain row,
    // call this from that row's callback.
    const s32 y = list->rowTextY.s + listPanel->contentOriginY.s - 2;
    bounds.x = static_cast<s16>(std::min(x, RIGHT_LIMIT - bounds.w));
    // A dialog that would pass 90 ends at 88: at y = 60 with height 40 it moves up to 48.
    bounds.y = static_cast<s16>(y + bounds.h > BOTTOM_LIMIT ? BOTTOM_LIMIT - 2 - bounds.h : y);
}
