// How every list of items shows one: its picture, its name and how many there are. Places count from the
// middle of the panel's content, and (x, y) is the picture's lower left corner.
#pragma once

#include "main/text/ui.h"

struct InventoryItemRow;

/// itemMenuDrawItemIcon()
constexpr s32 ITEM_ICON_IDENTIFIED = 0x1; // also when she doesn't know the thing
constexpr s32 ITEM_ICON_ENLARGED = 0x2;
constexpr s32 ITEM_ICON_DIMMED = 0x4;
constexpr s32 ITEM_ICON_MARKED = 0x8; // on a light ground

void itemMenuDrawItemIcon(UiObject* panel, s32 x, s32 y, s32 itemId, s32 flags);
inline void itemMenuDrawDefaultItemIcon(UiObject* panel, s32 x, s32 y, s32 itemId) {
    itemMenuDrawItemIcon(panel, x, y, itemId, 0);
}
/// The level of a power, at the end of its row.
void itemMenuDrawCindralEnergyLevel(UiObject* panel, s32 x, s32 y, s32 level, u32 colorRgb);

/// What an item is just now; the letter stands in its picture's corner.
constexpr s32 ITEM_ATTACHMENT_LOOSE = 1;
constexpr s32 ITEM_ATTACHMENT_IN_SLOT = 2;
void itemMenuDrawEquipmentMarker(UiObject* panel, s32 x, s32 y, s32 itemId, s32 attachmentState);

/// With an `attachmentState` of 0 the row has no marker.
void itemMenuDrawItemRow(UiObject* panel, s32 x, s32 y, s32 itemId, u32 colorRgb, s32 attachmentState);
/// Draws the item as the list's current row.
void _gpDrawItemName(const UiList* list, UiObject* object, s32 itemId, s32 attachmentState);
/// As itemMenuDrawItemRow(), with a frame round the picture. The frame is there without an item, too.
void itemMenuDrawItemSlotRow(UiObject* object, s32 x, s32 y, s32 itemId, u32 colorRgb, s32 attachmentState);

/// Draws how many there are, in a box at the end of the row at (x, y).
void itemMenuDrawQuantity(UiObject* panel, s32 x, s32 y, s32 quantity, u32 colorRgb);
/// Draws how much of an ammunition no weapon has loaded; nothing for other items.
void itemMenuDrawUnloadedConsumableQuantity(UiObject* object, s32 x, s32 y, const InventoryItemRow* row,
                                            u32 colorRgb);
