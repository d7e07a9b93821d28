// Keeps the picture of the room while a mode owns the screen.
#include "main/flow/area_frame.h"

#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "port/hd/background.h"
#include "vantic/video.h"

#include <cstring>

namespace {

/// The video layer's own copy has its resolution and width; `native` tells whether the game changed the
/// picture since.
struct SavedAreaDisplay {
    s32 valid;
    s32 stage;
    s32 area;
    // Columns that the background covered in the saved row, or 0 to DISPLAY_WIDTH when no coverage
    // is reported.
    s32 left;
    s32 right;
    u8 native[DISPLAY_PICTURE_BYTES];
} savedAreaDisplay;

/// Where the last capture lies.
u8* _gAreaPicture;

RECT _bufferRect(s32 row) {
    return {0, static_cast<s16>(row), DISPLAY_WIDTH, DISPLAY_HEIGHT};
}

// Runs once the picture has reached _gAreaPicture, which it copies for the later comparison. When
// the video copy fails, the other fields keep their old contents, and `valid` stops them from
// being used.
void _saveDisplay(s32 stageId, s32 areaId, s32 row) {
    SavedAreaDisplay& saved = savedAreaDisplay;
    saved.valid = Vantic_VideoCopyMenuFrame(row, 0);
    if (saved.valid) {
        if (!cyBackgroundGetCoverage(row, &saved.left, &saved.right)) {
            saved.left = 0;
            saved.right = DISPLAY_WIDTH;
        }
        saved.stage = stageId;
        saved.area = areaId;
        std::memcpy(saved.native, _gAreaPicture, sizeof saved.native);
    }
}

// The copy back stands last in the chain, so it happens only after stage, area and every byte of
// the picture have matched. A picture changed by gfxGrayAreaFrame() fails the comparison and stays
// as LoadImage() brought it.
bool _restoreDisplay(s32 stageId, s32 areaId, s32 row) {
    const SavedAreaDisplay& saved = savedAreaDisplay;
    return saved.valid && saved.stage == stageId && saved.area == areaId &&
           std::memcmp(saved.native, _gAreaPicture, sizeof saved.native) == 0 &&
           Vantic_VideoCopyMenuFrame(row, 1);
}

} // namespace

void* gfxCaptureAreaFrame(s32 stageId, s32 areaId, s32 bufferIndex, s32 auxHeapOffsetBytes) {
    memConfigureImageMemory(stageId, areaId);
    _gAreaPicture = gGpuPrimitiveBufferBase;

    // For the same index, capture and restore use opposite buffers: 0 reads row 272 here, but
    // gfxRestoreAreaFrame() writes row 0.
    const s32 shownRow = bufferIndex ? 0 : 272;
    const RECT rect = _bufferRect(shownRow);
    StoreImage(&rect, _gAreaPicture);
    // The transfer must be over before _saveDisplay() copies the pixels.
    DrawSync(0);
    _saveDisplay(stageId, areaId, shownRow);

    // The rest of the area's memory is the mode's. Its heap is the end of the primitive buffer.
    gGpuPrimitiveBufferBase = _gAreaPicture + DISPLAY_PICTURE_BYTES;
    gMemActiveAuxHeap = gGpuPrimitiveBufferBase + auxHeapOffsetBytes;
    gMemActiveAuxHeapBytes = gGpuPrimitiveBufferBytes - auxHeapOffsetBytes;
    gMemSavedImageRegion = gMemSavedAuxHeap = gMemActiveAuxHeap;
    gMemSavedImageRegionBytes = gMemSavedAuxHeapBytes = gMemActiveAuxHeapBytes;
    return gMemActiveAuxHeap;
}

void gfxRestoreAreaFrame(s32 stageId, s32 areaId, s32 bufferIndex) {
    if (!_gAreaPicture) {
        return;
    }
    const s32 row = bufferIndex ? 272 : 0;
    const RECT rect = _bufferRect(row);
    LoadImage(&rect, _gAreaPicture);
    if (_restoreDisplay(stageId, areaId, row)) {
        cyBackgroundSetCoverage(row, savedAreaDisplay.left, savedAreaDisplay.right);
    } else {
        // The plain picture has only DISPLAY_WIDTH columns, so a wider coverage from before must
        // not stay in force.
        cyBackgroundSetCoverage(row, 0, DISPLAY_WIDTH);
    }
}

void gfxGrayAreaFrame() {
    u16* pixels = reinterpret_cast<u16*>(_gAreaPicture);
    for (s32 i = 0; i < DISPLAY_WIDTH * DISPLAY_HEIGHT; i++) {
        const u32 red = pixels[i] & 31;
        const u32 green = pixels[i] >> 5 & 31;
        const u32 blue = pixels[i] >> 10 & 31;
        // The weights add up to 256, so the shift leaves 0 to 31. Pure green gives 31 * 150 >> 8 =
        // 18 and ends as 13; black ends as 31.
        const u32 gray = 31 - ((red * 77 + green * 150 + blue * 29) >> 8);
        pixels[i] = static_cast<u16>((pixels[i] & 0x8000) | gray << 10 | gray << 5 | gray);
    }
}
