// From power-on to the title: the drive, the first pictures, and the title's return after a soft reset.
#include "main/flow/boot.h"

#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/mem.h"
#include "main/pictures/mdec.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "title/title.h"
#include "vantic/kernel.h"
#include "vantic/libcd.h"
#include "vantic/libpress.h"

#include <cstring>

namespace {

constexpr u8 DRIVE_MODE_PLAIN = CdlModeSpeed;
/// Sectors come with their headers, by which the file system knows them.
constexpr u8 DRIVE_MODE_FILES = CdlModeSpeed | CdlModeSize1;

constexpr FsFileLoadKey TITLE_FILE = {.fileIndex = 1, .fileIdHundreds = 0, .fileGroup = 0, .stage = 0};

constexpr s16 FADE_STEP = 8;
constexpr s16 LOGO_FRAMES = 90;

void _setDriveMode(u8 mode) {
    CdControlB(CdlSetmode, &mode, nullptr);
}

void _loadTitleFile() {
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &TITLE_FILE, nullptr);
}

// The values index _gColdStartStates, so both must keep the same order.
enum ColdStartState : s32 {
    COLD_START_LOAD,
    COLD_START_FADE_IN,
    COLD_START_HOLD,
    COLD_START_FADE_OUT,
    COLD_START_FINISH,
};

// Does the first load in one call with the screen masked, stepping the image decoder itself until
// the picture is done. The title file is queued only then and loads while the logo is up. From
// here on killCountdown holds the darkness, and during the hold a frame count.
void _coldStartLoad(Task* task) {
    displayConfigureFramebuffers(DISPLAY_SETUP_DEFAULT | DISPLAY_SETUP_KEEP_CLEAR_COLOR |
                                 DISPLAY_SETUP_KEEP_VIEW);
    // Comes before the directory scan, since the file system needs the sector headers.
    _setDriveMode(DRIVE_MODE_FILES);
    SetDispMask(0);
    fsScanIsoDirectory(1);
    gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_BACKGROUND;
    cdCmdEnqueue(CD_CMD_WAIT_HEADER, nullptr, nullptr);
    memConfigureImageMemory(0, 0);
    while (gCdCmdQueue.imageLoadStatus != CD_IMAGE_IDLE) {
        mdecStepImageDecode();
    }
    _loadTitleFile();
    task->killCountdown = 255;
    fadeDrawDark(task->killCountdown);
    task->state = COLD_START_FADE_IN;
}

// The level falls from 255 to 7 in 31 calls. The 32nd would give -1, so it becomes 0 and the hold
// begins.
void _coldStartFadeIn(Task* task) {
    SetDispMask(1);
    task->killCountdown -= FADE_STEP;
    if (task->killCountdown > 0) {
        fadeDrawDark(task->killCountdown);
    } else {
        task->killCountdown = 0;
        task->state = COLD_START_HOLD;
    }
}

// Counts 90 calls up from 0, then stays for as long as the queue still has the title file to load.
void _coldStartHold(Task* task) {
    if (task->killCountdown < LOGO_FRAMES) {
        task->killCountdown++;
    } else if (cdCmdIsIdle()) {
        task->killCountdown = 0;
        task->state = COLD_START_FADE_OUT;
    }
}

void _coldStartFadeOut(Task* task) {
    task->killCountdown += FADE_STEP;
    if (task->killCountdown < 256) {
        fadeDrawDark(task->killCountdown);
        return;
    }
    // The 32nd step reaches 256, which is drawn as 255. The picture is wiped under this full dark
    // because the next state draws none.
    fadeDrawDark(255);
    std::memset(gFsImageWorkspacePtr, 0, DISPLAY_PICTURE_BYTES);
    task->state = COLD_START_FINISH;
}

void _coldStartFinish(Task* task) {
    taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_TITLE_INTRO, 0, 0);
    taskKill(task);
    SetDispMask(1);
    gDisplayState.debugMode = 0;
}

constexpr TaskFunc _gColdStartStates[] = {
    _coldStartLoad, _coldStartFadeIn, _coldStartHold, _coldStartFadeOut, _coldStartFinish,
};

} // namespace

void bootInitCd() {
    CdInit();
    _setDriveMode(DRIVE_MODE_PLAIN);
    cdAudioInit();
    cdCmdResetState();
}

void bootInitCdAudio() {
    cdAudioInit();
}

// The drive is quieted first: commands flushed, three blanks waited, reading paused. The decoder
// and the stream ring are shut down only if a movie was under way. The mode is set again after the
// reset, and the request queue is cleared last.
void bootResetCd(s32 resetMode) {
    CdFlush();
    VSync(3);
    CdControlB(CdlPause, nullptr, nullptr);
    if (gCdCmdQueue.movieStep) {
        DecDCTReset(0);
        StClearRing();
        StUnSetRing();
        gCdCmdQueue.movieStep = 0;
    }
    CdReset(resetMode);
    _setDriveMode(DRIVE_MODE_PLAIN);
    cdCmdResetState();
}

void bootColdStartTask(Task* task) {
    _gColdStartStates[task->state](task);
}

// The first call masks the screen and queues the title file. Later calls do nothing until the
// queue is idle, then show the screen and spawn the title's startup task.
void bootReloadTitleTask(Task* task) {
    if (task->state == 0) {
        _setDriveMode(DRIVE_MODE_FILES);
        SetDispMask(0);
        _loadTitleFile();
        task->state = 1;
    } else if (cdCmdIsIdle()) {
        SetDispMask(1);
        memConfigureImageMemory(0, 0);
        taskSpawnFromTable(gTitleStartupTaskDescriptors, TITLE_STARTUP_INTRO, 0, 0);
        taskKill(task);
        gDisplayState.debugMode = 0;
    }
}
