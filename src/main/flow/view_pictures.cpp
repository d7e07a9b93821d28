#include "main/flow/view_pictures.h"

#include "main/flow/room_hooks.h"
#include "main/frame/displaymode.h"
#include "main/frame/present.h"
#include "main/tasks/task_banks.h"

namespace {

/// Of the common archive: the pictures and texts of items, options and hints.
constexpr u8 GROUP_DISPLAY = 2;

void _enqueueViewPicture() {
    gCdCmdViewSeekPending = 0;
    cdCmdEnqueueAreaFile(viewGetMappedIndex(), FS_LOAD_NORMAL);
}

} // namespace

s32 gCdCmdViewSeekPending;

// The files' pictures lie at (960, 0) and their colours in line 253. A slot moves them 128 rows lower and one
// line on, by pages of 64 words, or both.
const CdCmdFileLoadArgs gCdCmdDisplayProfiles[4] = {
    {.loadMode = FS_LOAD_RELOCATE, .imageXPageOffset = -8, .imageYOffset = -1}, // (448, 128), line 253
    {.loadMode = FS_LOAD_NORMAL},                                               // (960, 0), line 253
    {.loadMode = FS_LOAD_RELOCATE},                                             // (960, 128), line 254
    {.loadMode = FS_LOAD_NORMAL},
};

s32 cdCmdEnqueueDisplayResource(s32 kind, s32 index, s32 profile) {
    if (profile == DISPLAY_PROFILE_VIEW) {
        if (gCdCmdViewSeekPending) {
            _enqueueViewPicture();
        }
        return 0;
    }
    const FsFileLoadKey key = {.fileIndex = static_cast<u8>(index), .fileGroup = GROUP_DISPLAY};
    CdCmdFileLoadArgs args = gCdCmdDisplayProfiles[profile & 3];
    args.fileIdHundreds = static_cast<u8>(kind);
    gCdCmdViewSeekPending = 1;
    return cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
}

void loadingEnqueueAreaImages() {
    cdCmdEnqueueAreaFile(0, FS_LOAD_IMAGES);
}

void loadingRestoreViewImageAndEnqueueResources(s32 withAreaImages) {
    if (withAreaImages) {
        loadingEnqueueAreaImages();
    }
    _enqueueViewPicture();
}

void loadingUploadCachedViewImage() {
    for (s32 buffer = 0; buffer != 2; buffer++) {
        displayUploadBackgroundImage(buffer);
    }
}

Task* loadingRequestViewGraphicsRestore() {
    return displaySpawnTask(TASK_BANK_SYSTEM, SYSTEM_TASK_RESTORE_VIEW_GRAPHICS, 0, nullptr);
}
