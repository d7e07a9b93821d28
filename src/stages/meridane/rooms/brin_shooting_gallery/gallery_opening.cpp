// How a game begins: with a movie, and for those who have finished one before also with a picture of the mode
// that they have chosen.
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/screen_overlay.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/room_movie.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"
#include "vantic/libgpu.h"

#include <algorithm>

namespace {

// --- The mode's picture. extraState: how far it has come, or gone.

enum PictureState : s32 { PICTURE_LOADS, PICTURE_COMES = 2, PICTURE_STAYS, PICTURE_GOES };

constexpr s32 BLACK = 255, FADED = 256;

/// True when the fade is over.
bool _fade(Task* task) {
    constexpr s32 STEP = 8, DEPTH = 16;
    s32& faded = task->extraState.value;
    const u8 shade = static_cast<u8>(task->state == PICTURE_COMES ? BLACK - faded : faded);
    screenOverlayDraw(DEPTH, BLEND_SUBTRACT, shade, shade, shade);
    faded += STEP;
    return faded >= FADED;
}

void _loadPicture() {
    constexpr u8 FIRST_FILE = 41, MODES = 4;
    const s32 mode = std::clamp<s32>(gMcSaveData[0].state.gameMode, 0, MODES - 1);
    const FsFileLoadKey key = {.fileIndex = static_cast<u8>(FIRST_FILE + mode)};
    SetDispMask(0);
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, nullptr);
}

void _endPicture(Task* task) {
    roomMovieClearPicture();
    SetDispMask(0);
    gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_NONE;
    taskKill(task);
    displayResumeGameLoop();
}

void _modeSplashTask(Task* task) {
    constexpr s32 SHOWN_FROM = 16;
    constexpr s16 FRAMES = 150;
    switch (task->state) {
    case PICTURE_LOADS:
        _loadPicture();
        task->state++;
        break;
    case PICTURE_COMES:
        if (task->extraState.value > SHOWN_FROM) {
            SetDispMask(1);
        }
        if (_fade(task)) {
            task->killCountdown = FRAMES;
            task->state = PICTURE_STAYS;
        }
        break;
    case PICTURE_STAYS:
        if (--task->killCountdown <= 0 || padIsStartPressed()) {
            task->extraState.value = 0;
            task->state = PICTURE_GOES;
        }
        break;
    case PICTURE_GOES:
        if (_fade(task)) {
            _endPicture(task);
        }
        break;
    default:
        if (cdCmdIsIdle()) {
            displaySetTaskDrawMode(DISPLAY_DRAW_OVER_STILL);
            task->state = PICTURE_COMES;
        }
        break;
    }
}
TaskDesc _gModeSplashTaskDesc = taskRow(TASK_PRIORITY_PROP, _modeSplashTask);

// --- One after the other. The room stands still meanwhile.

constexpr RoomMovie _gMovie = {.view = 100, .end = roomMovieClearPicture};

void _openingTask(Task* task) {
    const bool hasMode = gMcSaveData[0].state.clearCount > 0;
    if (hasMode && task->state == 0) {
        // Somebody else may still have the screen.
        task->state = displaySpawnTaskFromTable(&_gModeSplashTaskDesc, 0, 0, nullptr) != nullptr;
        return;
    }
    roomMoviePlay(_gMovie);
    taskKill(task);
}
TaskDesc _gOpeningTaskDesc = taskRow(TASK_PRIORITY_EFFECT, _openingTask);

} // namespace

void brinShootingGalleryPlayOpening() {
    SetDispMask(0);
    roomChildSpawn(_gOpeningTaskDesc, 0, 0);
}
