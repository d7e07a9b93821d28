// The picture of an item, which the disc loads while a screen is open.
#pragma once

#include "main/text/ui.h"

/// Where the picture lies; each slot shows another item.
constexpr s32 ITEM_PREVIEW_SLOTS = 3;
constexpr s32 ITEM_PREVIEW_EMPTY = -1;

/// itemMenuDrawPreview(); the low four bits are the slot.
enum ItemPreviewFlag : s32 {
    ITEM_PREVIEW_SMALLER = 0x10, // 80 x 60
    ITEM_PREVIEW_REDUCED = 0x20, // 85 x 63
    ITEM_PREVIEW_FRAME_ONLY = 0x100,
    ITEM_PREVIEW_SMALL_PICTURE = 0x200, // has 80 x 60 texels instead of 128 x 96
    ITEM_PREVIEW_TALL_PICTURE = 0x400,  // 128 x 127
};

/// Loads the item's picture, if the slot hasn't got it, and forgets those of the other slots.
void itemMenuSetPreviewItem(s32 itemId, s32 loadProfile);
void itemMenuClearPreviewItems();
s32 itemMenuGetPrimaryPreviewItem();
/// From the top left corner of the panel's content. Only the frame until the picture is there, and
/// where the disc hasn't got it.
void itemMenuDrawPreview(UiObject* object, s32 left, s32 top, s32 flags);

/// A later request for the same slot takes the place of one that waits.
void itemMenuEnqueuePreviewLoad(s32 itemId, s32 loadProfile);
/// 1 when a picture lies where the room's own were.
extern s32 gItemMenuRoomRestorePending;
