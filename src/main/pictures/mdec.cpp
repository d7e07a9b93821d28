// Decodes the still pictures that files bring, each at once and in place.
#include "main/pictures/mdec.h"

#include "main/disc/cdqueue.h"
#include "main/disc/fs_read.h"
#include "main/disc/fs_sinks.h"
#include "main/frame/display.h"
#include "main/pictures/vlc.h"
#include "vantic/libpress.h"

#include <cstring>

namespace {

constexpr u8 IMAGE_WAITING = 1;
constexpr s32 MACROBLOCK = 16;

// Apart from the picture's own memory, so that the strips may overwrite the compressed data they
// come from.
u32 _gRunLengths[VLC_RUN_LENGTH_WORDS];

} // namespace

bool mdecDecodePicture(const void* data, u32 bytes, s32 width, s32 height, s32 mode, void* strips) {
    if (!vlcDecodePicture(data, bytes, _gRunLengths)) {
        return false;
    }
    // Rounded up: a width of 250 takes 16 columns.
    const s32 columns = (width + MACROBLOCK - 1) / MACROBLOCK;
    const s32 rows = (height + MACROBLOCK - 1) / MACROBLOCK;
    DecDCTReset(0);
    DecDCTin(_gRunLengths, mode);
    // The size counts 32-bit words of two pixels each: 320 by 240 makes 20 * 15 * 256 / 2 = 38400.
    DecDCTout(static_cast<u32*>(strips), columns * rows * MACROBLOCK * MACROBLOCK / 2);
    return DecDCToutSync(0) == 0;
}

// The codes' table never changes here: no memory that rooms borrow has to hold it.
void mdecRequestImageVlcRebuild() {}

// Just notes the request; mdecStepImageDecode does the work, on gFsImageWorkspacePtr and not on
// the argument.
void mdecRequestImageDecode(u8*) {
    gCdCmdQueue.imageLoadStatus = IMAGE_WAITING;
    gCdCmdQueue.imageDecodePending = 1;
}

void mdecStepImageDecode() {
    if (gCdCmdQueue.imageDecodePending) {
        gCdCmdQueue.imageDecodePending = 0;
        u8* const workspace = gFsImageWorkspacePtr;
        // Has to be read before decoding, which overwrites these bytes. Two zeros count as no
        // picture, which turns black without a warning.
        const bool isThere = workspace[0] || workspace[1];
        if (!mdecDecodePicture(workspace, FS_IMAGE_WORKSPACE_BYTES, DISPLAY_WIDTH, DISPLAY_HEIGHT,
                               gCdCmdQueue.imageMdecMode, workspace)) {
            std::memset(workspace, 0, DISPLAY_PICTURE_BYTES);
            if (isThere) {
                fsWarn("its picture is broken and stays black");
            }
        }
        gDisplayImageLayout = DISPLAY_IMAGE_STRIPS;
    }
    gCdCmdQueue.imageLoadStatus = CD_IMAGE_IDLE;
}
