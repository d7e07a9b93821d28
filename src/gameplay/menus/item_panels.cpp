// What several screens of the item menu draw: meters, the picture beside a list, how much she carries.
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_art.h"
#include "main/disc/cdqueue.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"

#include <algorithm>

// --- Meters

void itemMenuDrawMeter(UiPanel* panel, s32 left, s32 right, s32 centerY, s32 maximum, s32 value,
                       u32 colorRgb) {
    constexpr u16 PAGE = 0x3E, CLUT = 0x3C0B;
    constexpr PanelArt LEFT_END = {152, 104, 8, 8, CLUT}, MIDDLE = {160, 104, 8, 8, CLUT},
                       RIGHT_END = {168, 104, 8, 8, CLUT};
    // An empty or reversed span draws nothing, not even the ends.
    if (left >= right) {
        return;
    }
    const s32 width = right - left - 2;
    // A span from 0 to 102 has an inner width of 100, so 30 of 120 fills 25. A value above the
    // maximum stops at the full width, and a maximum of 0 gives an empty meter instead of a
    // division by zero.
    const s32 filled = maximum > 0 ? std::min(width, value * width / maximum) : 0;
    if (filled > 0) {
        uiFillRectInterior(panel, left, centerY - 2, filled + 1, 3, colorRgb);
    }
    panelDrawArt(panel, left, centerY - 4, LEFT_END, 0x808080);
    panelDrawArt(panel, right - 8, centerY - 4, RIGHT_END, 0x808080);
    // What the two ends of 8 leave over: 86 for a span of 102. From a span of 16 down nothing is
    // left, and the ends alone make the meter.
    const RECT middle = {static_cast<s16>(left + 8), static_cast<s16>(centerY - 4),
                         static_cast<s16>(right - left - 16), 8};
    if (middle.w > 0) {
        panelDrawStretchedArt(panel, middle, MIDDLE, PAGE);
    }
}

// --- Pictures

void itemMenuUpdateSelectionPreview(UiList*, UiObject* object, s32 itemId, s32 loadProfile) {
    // A panel that does not show the focus leaves the chosen item alone, but still draws the
    // picture below.
    if (itemId != INVENTORY_ITEM_NONE && panelShowsFocus(&object->panel)) {
        itemMenuSetPreviewItem(itemId, loadProfile);
    }
    const bool isReady = itemId != INVENTORY_ITEM_NONE && cdCmdIsIdle();
    // The load profile is also the slot to draw, in the low bits of the flags. While the disc is
    // busy or no item is selected, only the frame appears.
    itemMenuDrawPreview(object, 2, 2,
                        loadProfile | ITEM_PREVIEW_SMALLER | (isReady ? 0 : ITEM_PREVIEW_FRAME_ONLY));
}

namespace {

void itemMenuPreviewPanelTask(Task* task) {
    // The picture plus a margin of 2 on each side: 128 + 4 wide, and 96 + 4 or 127 + 4 high.
    constexpr s32 WIDTH = 132, HEIGHT = 100, HEIGHT_OF_TALL = 131;
    UiObject* const object = panelBegin(task);
    const bool isTall = task->spawnArg1.value;
    if (panelIsNew(task)) {
        uiSetPanelContentSize(&object->panel, WIDTH, isTall ? HEIGHT_OF_TALL : HEIGHT);
    }
    itemMenuDrawPreview(object, 2, 2,
                        (isTall ? ITEM_PREVIEW_TALL_PICTURE : 0) |
                            (cdCmdIsIdle() ? 0 : ITEM_PREVIEW_FRAME_ONLY));
}

} // namespace

constexpr UiObjectDesc gItemMenuPreviewPanelDesc =
    uiPanelRow(0, {0, -104, 144, 16}, 36, itemMenuPreviewPanelTask);

// --- The carried rows

void itemMenuInventoryCountTask(Task* task) {
    UiObject* const object = panelBegin(task);
    const UiPanel* const panel = &object->panel;
    panelHideForDetail(object);
    const InventoryItemRange* const carried = inventoryCarriedRange();
    u8 text[16];
    textItoaSigned(text, inventoryCountOccupiedRows(carried));
    // The append returns the end of the text, so the capacity is written right behind the slash,
    // as in "12/40".
    textItoaSigned(textAppendString(text, textBytes("/")), inventoryGetRangeCapacity(carried));
    const s32 top = panel->contentTop.s;
    panelDrawText(panel, panel->contentLeft.s + 2, top + 7, textBytes("TOTAL"), TEXT_COLOR, 5);
    panelDrawText(panel, panel->contentRight.s - 2, top + 10, text, TEXT_COLOR, 0, PANEL_TEXT_RIGHT, 3);
}

void itemMenuDrawSortRow(UiList* list, UiPanel* panel, s32) {
    if (gItemMenuEquipmentDetailOpen) {
        barRow(list, panel);
    }
    if (commandRow(list, panel, {.label = "Sort", .prompt = "Change the order of items carried."})) {
        inventorySortItems(inventoryCarriedRange());
        // The item that waits for its destination may lie in another row now.
        gItemMenuDestinationSelectionMode = 0;
    }
}
