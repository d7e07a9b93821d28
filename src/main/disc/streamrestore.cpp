// Gives a movie that fills the screen the room's memory, and the room its memory back.
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"

namespace {

/// Parts of video memory that a movie overwrites, and where they lie meanwhile.
struct SavedImage {
    RECT rect;
    s16 savedX;
};
constexpr s16 SAVED_Y = 0;
constexpr SavedImage _gSavedImages[] = {{{320, 0, 160, 256}, 704}, {{320, 256, 160, 256}, 864}};
// Set while copies wait to be put back, so a restore without them leaves video memory alone.
bool _gHasSavedImages;

enum RestoreStep { RESTORE_BEGIN, RESTORE_WAIT, RESTORE_DONE };
RestoreStep _gRestoreStep;

void _restoreImages() {
    for (const SavedImage& image : _gSavedImages) {
        const RECT saved = {image.savedX, SAVED_Y, image.rect.w, image.rect.h};
        MoveImage(&saved, image.rect.x, image.rect.y);
    }
    _gHasSavedImages = false;
}

} // namespace

void streamPrepareMovieWorkspace(s32 preserve) {
    gpuResetAndInvalidateModelBuffers();
    // The region has to be selected and initialised before the workspace can be taken from it.
    memSelectAuxHeapRegion(false);
    memInitAuxHeap();
    gStreamMovieWorkspace = static_cast<u8*>(memMalloc(MOVIE_WORKSPACE_BYTES, true));
    // Without it the flag keeps its value, so copies from an earlier call are still put back.
    if (preserve) {
        for (const SavedImage& image : _gSavedImages) {
            MoveImage(&image.rect, image.savedX, SAVED_Y);
        }
        _gHasSavedImages = true;
    }
    gCdCmdQueue.blockGamePause = 1;
    gCdCmdQueue.movieOwnsScreen = 1;
    _gRestoreStep = RESTORE_BEGIN;
}

void streamResetGameRestore() {
    // Needed before a new restore, since a finished one answers 1 without doing anything.
    _gRestoreStep = RESTORE_BEGIN;
}

s32 streamPollGameRestore(s32 selectAux, s32 reloadSprites) {
    const GameLocationKey& location = gGameSession->location;
    switch (_gRestoreStep) {
    case RESTORE_BEGIN:
        if (_gHasSavedImages) {
            _restoreImages();
        }
        memConfigureImageMemory(location.stage, location.area);
        if (selectAux) {
            memSelectAuxHeapRegion(true);
        }
        tmdResetAuxHeapAndRestoreBuffers();
        cdCmdSelectMovieWorkspace();
        if (reloadSprites) {
            cdCmdEnqueueAreaFile(0, FS_LOAD_IMAGES);
        }
        _gRestoreStep = RESTORE_WAIT;
        return 0;
    // Waits for the whole queue, not just the images requested above. Pausing stays blocked and
    // the screen stays taken until then.
    case RESTORE_WAIT:
        if (!cdCmdIsIdle()) {
            return 0;
        }
        gCdCmdQueue.blockGamePause = gCdCmdQueue.movieOwnsScreen = 0;
        _gRestoreStep = RESTORE_DONE;
        return 1;
    default:
        return 1;
    }
}
