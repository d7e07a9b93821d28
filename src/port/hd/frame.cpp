// The way of a frame through the layers: its beginning, where it plays, and the room's picture.
#include "port/hd/hd_internal.h"

#include "vantic/os.h"

#include <algorithm>
#include <iterator>

namespace host {
namespace {

/// These need the picture's key also where nothing is drawn in high definition.
bool _isObserved() {
    constexpr const char* VARIABLES[] = {"CY2_DUMP_BACKGROUNDS", "CY2_DUMP_FRAME", "CY2_SURVEY_TARGET",
                                         "CY2_CAPTURE_FRAME_COUNT"};
    // One variable that is set is enough to make cyBackgroundDraw() work out the key.
    return std::any_of(std::begin(VARIABLES), std::end(VARIABLES), envGet);
}

} // namespace

// Both slots are searched before one is taken over, so a row never holds two. Rows 0 and 272 fill
// the first and the second; a further row would replace the second.
FrameSlot& chooseFrameSlot(s32 row) {
    auto& [first, second] = gHd.frameInfo;
    for (FrameSlot* slot : {&first, &second}) {
        if (slot->row == row) {
            return *slot;
        }
    }
    FrameSlot& slot = first.row < 0 ? first : second;
    // The key becomes 0, which hides the slot from findFrameSlot() until cyBackgroundDraw() fills
    // it.
    slot = {.row = row};
    return slot;
}

const FrameSlot* findFrameSlot(s32 row) {
    const auto* const slot =
        std::find_if(std::begin(gHd.frameInfo), std::end(gHd.frameInfo),
                     [row](const FrameSlot& each) { return each.row == row && each.key != 0; });
    return slot == std::end(gHd.frameInfo) ? nullptr : slot;
}

} // namespace host

using namespace host;

void cyBackgroundSetLocation(s32 stage, s32 area, s32 view, s32 roomState, s32 warp, s32 variant) {
    const HdLocation location = {stage, area, view, roomState, warp, variant};
    // Compares before the new location is stored: the flag survives only an unchanged location,
    // and a changed one clears it.
    gHd.locationDirty &= location == gHd.location;
    gHd.location = location;
}

s32 cyBackgroundGetFrameInfo(s32 row, CyBackgroundFrameInfo* info) {
    const FrameSlot* const slot = findFrameSlot(row);
    if (!slot) {
        return 0;
    }
    const HdLocation& at = slot->location;
    *info = {slot->key, {at.stage, at.area, at.view, at.roomState, at.warp, at.variant}};
    return 1;
}

s32 cyBackgroundBeginFrame(s32 row) {
    gHd.nativeFrameRequired = cyBackgroundConsumeNativeFrame(row) != 0;
    if (gHd.nativeFrameRequired) {
        cyBackgroundSetCoverage(row, 0, PICTURE_WIDTH);
    }
    gHd.drawFrameIndex++;
    gHd.reflectionUsed[row != 0] = 0;
    // Drops the row's earlier picture, so cyBackgroundGetFrameInfo() gives 0 until a new one is
    // taken.
    chooseFrameSlot(row) = {.row = row};
    beginGpuAudit(row);
    gHd.foregroundDrawn = 0;
    gHd.materialPresented = false;
    return gHd.audit.isComplete;
}

s32 cyBackgroundDraw(const u16* pixels, s32 stripOrder, s32 row, s32 offsetY) {
    gHd.materialPresented = false;
    // Has to precede packIsWanted(), which looks at the folder that this call may settle.
    readyPacks();
    // With no picture, or nobody who needs its key, the hashing is skipped and the slot stays as
    // it was.
    if (!pixels || !(gHd.requestedWidescreen || packIsWanted() || _isObserved())) {
        cyBackgroundSetCoverage(row, 0, PICTURE_WIDTH);
        return 0;
    }
    const u64 key = takeNativePicture(pixels, stripOrder);
    // Filled whether or not a pack has this picture, so the key can be asked for in either case.
    chooseFrameSlot(row) = {row, key, gHd.location};
    observePicture(key);
    drawPicture(row, key, offsetY);
    return 0;
}
