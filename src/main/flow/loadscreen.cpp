// Loads the pictures of the view and of the menus, shows the loading screen, and asks for the other disc.
#include "main/flow/loadscreen.h"

#include "main/disc/cdsync.h"
#include "main/flow/loadflow.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/gamemain.h"
#include "main/tasks/task_banks.h"
#include "main/text/text_draw.h"
#include "main/text/text_fonts.h"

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

// --- The loading screen: text on black

namespace {

constexpr s16 CAPTION_X = -136;
constexpr s16 CAPTION_Y = 72;
constexpr s16 CAPTION_LINE = 16;
constexpr s16 FONT_COLORS_X = 256;
constexpr s16 FONT_COLORS_Y = 243;

struct Caption {
    TextStream stream;
    u8 phase;
    s16 framesLeft;
} _gCaptions[2];

void _stepCaption(Caption& caption, const u8* text, s16 y) {
    if (!text) {
        return;
    }
    if (gGameFlowLoadPresentationStep == 0) {
        caption = {.stream = {.x = CAPTION_X,
                              .y = y,
                              .tpageX = FONT_PAGE_X,
                              .tpageY = FONT_PAGE_Y,
                              .clutX = FONT_COLORS_X,
                              .clutY = FONT_COLORS_Y,
                              .chars = const_cast<u8*>(text),
                              .glyphs = gTextCaptionGlyphCells,
                              .lineHeight = CAPTION_LINE,
                              .delayReload = INT16_MAX}};
    }
    textDrawStream(&caption.stream, &caption.phase, &caption.framesLeft, 0);
}

} // namespace

// There is no picture to be read: the texts come as soon as all that was asked for before is there.
void gameFlowStartLoadScreenImage() {
    gGameFlowLoadImageSlot = (gCdCmdQueue.writeIdx + CD_CMD_SLOTS - 1) % CD_CMD_SLOTS;
}

void gameFlowStepLoadScreenPresentation(const u8* caption, const u8* secondaryCaption) {
    _stepCaption(_gCaptions[0], caption, CAPTION_Y);
    _stepCaption(_gCaptions[1], secondaryCaption, CAPTION_Y + CAPTION_LINE);
    gGameFlowLoadPresentationStep = 1;
}

// --- The other disc

bool loadUiPollDiskSwap(s32* step) {
    enum { ASK, READ_TABLES };
    if (*step == ASK) {
        if (!cdSyncHasDisc() || !fsGetRequiredStageDisc()) {
            return true;
        }
        if (cdSyncWaitForDiscSwap()) {
            gDisplayState.gameMode = DISPLAY_GAME_RESTART; // the player quits, or nobody could be asked
            return false;
        }
        fsScanIsoDirectory(0);
        cdCmdEnqueue(CD_CMD_WAIT_HEADER, nullptr, nullptr);
        *step = READ_TABLES;
    }
    return cdCmdIsIdle();
}
