/*
 * Chooses, loads and draws the pictures of items. Setting an item records its id for one slot,
 * empties the ids of the others, drops a waiting load for that slot from the disc queue and adds
 * the new one. Drawing looks up where the slot's picture lies in video memory and leaves it out
 * while its load is under way. One small number ties this together: it is the slot, the load
 * profile and the low four bits of the drawing flags.
 */
#include "gameplay/menus/item_preview.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/panel_art.h"
#include "main/disc/fs.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/saves/savedata.h"

#include <algorithm>
#include <cstring>

s32 gItemMenuRoomRestorePending;

namespace {

constexpr s32 MAIN_SLOT = 0, SLOT_MASK = 0xF;
/// The last one for which a picture was asked.
s32 _gRequestedSlot;

s32 gItemMenuPreviewItemIds[5] = {ITEM_PREVIEW_EMPTY, ITEM_PREVIEW_EMPTY, ITEM_PREVIEW_EMPTY,
                                  ITEM_PREVIEW_EMPTY, ITEM_PREVIEW_EMPTY};

struct PreviewPlace {
    u16 tpage, clut;
    u8 firstRow;
};
// The last two share texture page 0x8F, one from row 0 and one from row 128. A picture therefore
// has 128 rows at most, and the tall one uses 127.
constexpr PreviewPlace _gPreviewPlaces[ITEM_PREVIEW_SLOTS] = {
    {0x87, 0x3F40, 128}, {0x8F, 0x3F40, 0}, {0x8F, 0x3F80, 128}};

struct PreviewSize {
    s16 width, height;
};

/// In texels.
PreviewSize _pictureSize(s32 flags) {
    return flags & ITEM_PREVIEW_SMALL_PICTURE  ? PreviewSize{80, 60}
           : flags & ITEM_PREVIEW_TALL_PICTURE ? PreviewSize{128, 127}
                                               : PreviewSize{128, 96};
}

/// 4096 is full size.
s32 _scaleOf(s32 flags) {
    constexpr s32 SCALE_MASK = 0xF0;
    switch (flags & SCALE_MASK) {
    case ITEM_PREVIEW_SMALLER:
        return 2560;
    case ITEM_PREVIEW_REDUCED:
        return 2720;
    default:
        return 4096;
    }
}

void _drawPicture(const UiPanel& panel, s32 left, s32 top, PreviewSize shown, s32 flags) {
    const PreviewPlace& place = _gPreviewPlaces[flags & SLOT_MASK];
    const PreviewSize texels = _pictureSize(flags);
    panelDrawStretchedArt(&panel, {static_cast<s16>(left), static_cast<s16>(top), shown.width, shown.height},
                          {.u = 0,
                           .v = place.firstRow,
                           .width = static_cast<u8>(texels.width),
                           .height = static_cast<u8>(texels.height),
                           .clut = place.clut},
                          place.tpage);
}

/// What was there before is another item's. The other slots keep their pictures while one is loading.
bool _hasPicture(s32 flags) {
    // Any work on the disc hides the slot asked for last, not only its own load. A failed read
    // keeps it hidden when the queue is idle again.
    const bool isLoading = (flags & SLOT_MASK) == _gRequestedSlot && (!cdCmdIsIdle() || gFsReadFailed);
    return !(flags & ITEM_PREVIEW_FRAME_ONLY) && !isLoading;
}

// --- The disc's requests

constexpr u8 GROUP_DISPLAY = 2;

/// Which file of the common archive shows the item: its hundreds and its number.
struct PreviewFile {
    s32 kind, index;
};

PreviewFile _powerFile(s32 textId) {
    // Three fields of two bits each. Low bits of 01 10 10 give element 1, power 2 and level 2, so
    // 9 + 6 + 2 = 17. Level 0 shows the picture of level 1.
    const s32 element = textId >> 4 & 3, power = textId >> 2 & 3, level = std::max(textId & 3, 1);
    return {7, 9 * element + 3 * power + level};
}

/// A kind of 0 when there is none.
PreviewFile _fileOf(s32 itemId) {
    constexpr s32 ITEM_IDS = ITEM_FIRST_KEY_ITEM + ITEM_KEY_ITEMS;
    // The ranges are tested from the highest down, and each test relies on those above it having
    // taken the larger ids.
    if (itemId >= ITEM_TEXT_ENEMY_ID_FIRST) {
        return {6, itemId};
    }
    if (itemId >= ITEM_TEXT_PACKED_ID_FIRST) {
        return _powerFile(itemId);
    }
    if (itemId >= ITEM_IDS) {
        return {};
    }
    // Weapons and armor count from 1 within their own kind, so the first weapon is file 1 of kind
    // 1.
    return itemId >= ITEM_ROW_ID_LIMIT ? PreviewFile{2, itemId}
           : itemIsConsumable(itemId)  ? PreviewFile{4, itemId + 97}
           : itemIsWeapon(itemId)      ? PreviewFile{1, itemId - ITEM_FIRST_WEAPON + 1}
           : itemIsArmor(itemId)       ? PreviewFile{5, itemId - ITEM_FIRST_ARMOR + 1}
                                       : PreviewFile{3, itemId};
}

bool _isPreviewFor(const CdCmdEntry& entry, s32 loadProfile) {
    // The hundreds are taken from the entry because they vary with the kind of item. What remains
    // tells the slot, so a waiting picture of any item for that slot matches.
    CdCmdFileLoadArgs args = gCdCmdDisplayProfiles[loadProfile];
    args.fileIdHundreds = entry.args.file.fileIdHundreds;
    return entry.cmd == CD_CMD_LOAD_FILE && entry.stage == 0 && entry.fileGroup == GROUP_DISPLAY &&
           std::memcmp(&args, &entry.args.file, sizeof args) == 0;
}

/// What is being loaded now goes on.
void _dropWaitingPreview(s32 loadProfile) {
    CdCmdEntry kept[CD_CMD_SLOTS];
    s32 count = 0;
    cdCmdResetEntryIterator();
    // Steps over the first entry, the one being worked on, so that it is neither dropped nor
    // queued a second time.
    cdCmdNextQueuedEntry();
    while (const CdCmdEntry* const entry = cdCmdNextQueuedEntry()) {
        if (!_isPreviewFor(*entry, loadProfile)) {
            // Copied by value, as the queue's own entries are dropped before these are added
            // again, in their old order.
            kept[count++] = *entry;
        }
    }
    cdCmdDropQueuedTail();
    for (s32 i = 0; i != count; i++) {
        const CdCmdEntry& entry = kept[i];
        const FsFileLoadKey key = {
            .fileIndex = entry.fileIndex, .fileGroup = entry.fileGroup, .stage = entry.stage};
        cdCmdEnqueue(entry.cmd, &key, &entry.args);
    }
}

} // namespace

void itemMenuEnqueuePreviewLoad(s32 itemId, s32 loadProfile) {
    constexpr u8 DEMO_WITH_PREVIEWS = 12;
    const bool isBarred =
        gDisplayState.debugMode == -1 && gMcSaveData[0].state.demoScene != DEMO_WITH_PREVIEWS;
    const PreviewFile file = _fileOf(itemId);
    // When called through itemMenuSetPreviewItem(), the id is already recorded by now, so a
    // refused load is not tried again while the same item stays selected.
    if (itemId == INVENTORY_ITEM_NONE || file.kind == 0 || isBarred || gCdCmdQueue.scenePayloadAvailable) {
        return;
    }
    if (loadProfile != MAIN_SLOT) {
        gItemMenuRoomRestorePending = 1;
    }
    // Scrolling quickly through a list would otherwise queue a picture for every item passed. This
    // way only the newest choice waits.
    _dropWaitingPreview(loadProfile);
    _gRequestedSlot = loadProfile;
    cdCmdEnqueueDisplayResource(file.kind, file.index, loadProfile);
}

void itemMenuSetPreviewItem(s32 itemId, s32 loadProfile) {
    if (gItemMenuPreviewItemIds[loadProfile] == itemId) {
        return;
    }
    // Only one slot names an item at a time, so going back to another slot loads its picture
    // again, even for the item it had before.
    std::fill_n(gItemMenuPreviewItemIds, ITEM_PREVIEW_SLOTS, ITEM_PREVIEW_EMPTY);
    gItemMenuPreviewItemIds[loadProfile] = itemId;
    itemMenuEnqueuePreviewLoad(itemId, loadProfile);
}

void itemMenuClearPreviewItems() {
    std::ranges::fill(gItemMenuPreviewItemIds, ITEM_PREVIEW_EMPTY);
}

s32 itemMenuGetPrimaryPreviewItem() {
    return gItemMenuPreviewItemIds[MAIN_SLOT];
}

void itemMenuDrawPreview(UiObject* object, s32 left, s32 top, s32 flags) {
    constexpr u32 FRAME_COLOR = 0x081008;
    const UiPanel& panel = object->panel;
    const s32 x = panel.contentLeft.s + left, y = panel.contentTop.s + top;
    const PreviewSize whole = _pictureSize(flags);
    const s32 scale = _scaleOf(flags);
    // The scale has 12 fraction bits and the result is rounded down: 128 by 96 becomes 80 by 60 at
    // 2560, and 85 by 63 at 2720.
    const PreviewSize shown = {static_cast<s16>(whole.width * scale >> 12),
                               static_cast<s16>(whole.height * scale >> 12)};
    if (_hasPicture(flags)) {
        _drawPicture(panel, x, y, shown, flags);
    }
    // Drawn with or without a picture, starting one pixel outside it, so the place keeps its shape
    // during a load.
    uiDrawRecessedRect(&panel, x - 1, y - 1, shown.width + 1, shown.height + 1, FRAME_COLOR);
}
