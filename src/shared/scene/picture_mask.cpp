/*
 * Sets the mask bit on the picture in the workspace, on those decoded later, and on what the
 * drawing commands put down.
 */
#include "shared/scene/picture_mask.h"

#include "main/disc/cdqueue.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"

#include <span>

void pictureMaskStart() {
    constexpr u16 MASK_BIT = 0x8000;
    pictureMaskKeep();
    if (gCdCmdQueue.imageDecodePending) {
        return; // it is still packed, and gets the bit with its pixels
    }
    for (u16& pixel : std::span(reinterpret_cast<u16*>(gFsImageWorkspacePtr), DISPLAY_PICTURE_BYTES / 2)) {
        pixel |= MASK_BIT;
    }
}

void pictureMaskKeep() {
    constexpr u8 DECODE_WITH_MASK_BIT = 2;
    gCdCmdQueue.imageMdecMode = DECODE_WITH_MASK_BIT;
}

void pictureMaskDrawn(s32 first, s32 last) {
    // addPrim() links in front of what its entry holds, so `first` is covered from its start. The
    // entries have to differ, or nothing switches the bit off.
    for (const s32 entry : {first, last}) {
        DR_STP* const setting = allocPrim<DR_STP>();
        SetDrawStp(setting, entry == first);
        addPrim(otEntry(entry), setting);
    }
}
