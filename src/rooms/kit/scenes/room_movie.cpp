#include "rooms/kit/scenes/room_movie.h"

#include "gameplay/views/view.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"

#include <cstdio>
#include <cstring>

namespace {

enum StreamedSceneState : s32 {
    STREAMED_SCENE_PREPARE,
    STREAMED_SCENE_START,
    STREAMED_SCENE_WAIT_READY,
    STREAMED_SCENE_PLAY,
    STREAMED_SCENE_WAIT_IDLE,
    STREAMED_SCENE_RESTORE_GAME,
    STREAMED_SCENE_HOLD,
};

/// In the task's spawnArg1.
enum MoviePart : s32 { PART_FIRST, PART_SECOND, PART_SKIPPED };

/// What the room begins is its own: the movie's tasks end with the movie.
void _tellRoom(void (*what)()) {
    if (what) {
        TaskNode* const movies = taskGetActiveList();
        taskSetActiveList(&gTaskDefaultList);
        what();
        taskSetActiveList(movies);
    }
}

/// By its number on the disc that is in the drive.
u8 _numberOf(const RoomMovie& movie, bool isSecond) {
    constexpr s8 SECOND_DISC = 2;
    const u8 number = isSecond ? movie.secondView : movie.view;
    const bool isMoved = movie.viewOnSecondDisc && gGameMainPersistentState.discNumber == SECOND_DISC;
    return static_cast<u8>(isMoved ? number + movie.viewOnSecondDisc - movie.view : number);
}

/// False when the disc has none.
bool _start(const RoomMovie& movie, bool isSecond) {
    GameLocationKey location = gGameSession->location;
    location.view = _numberOf(movie, isSecond);
    const s16 slot = streamFindMovieSlot(&location, movie.subId, 0);
    if (slot < 0) {
        std::fprintf(stderr, "[movie] %u is missing\n", location.view);
        return false;
    }
    gCdCmdQueue.movieReady = 0; // the last movie may have left it
    const u8 args[4] = {static_cast<u8>(slot)};
    cdCmdEnqueue(CD_CMD_PLAY_MOVIE, nullptr, args);
    return true;
}

/// Once. extraState: the frames until then, below 0 when it has been.
void _playCue(Task* task, const RoomMovie& movie, bool isOver) {
    s32& framesLeft = task->extraState.value;
    if (movie.cue && framesLeft >= 0 && (isOver || !framesLeft)) {
        framesLeft = 0;
        _tellRoom(movie.cue);
    }
    framesLeft--;
}

/// Gives the next state.
s32 _play(Task* task, const RoomMovie& movie) {
    if (cdCmdIsIdle()) {
        SetDispMask(0);
        if (movie.secondView && task->spawnArg1.value == PART_FIRST) {
            task->spawnArg1 = PART_SECOND;
            return STREAMED_SCENE_START;
        }
    } else if (padIsStartPressed()) {
        SetDispMask(0);
        cdCmdRequestCancel();
        task->spawnArg1 = PART_SKIPPED;
    } else {
        return STREAMED_SCENE_PLAY;
    }
    return STREAMED_SCENE_WAIT_IDLE;
}

/// Until the room has drawn itself. The buffers still hold the movie's last pictures.
void _showBlack() {
    for (DRAWENV& buffer : gDisplayState.drawEnv) {
        ClearImage(&buffer.clip, 0, 0, 0);
    }
    DrawSync(0);
    SetDispMask(1);
}

/// Runs in place of the room. Gives the next state, or the same one to wait.
s32 _step(Task* task, const RoomMovie& movie) {
    const s32 next = task->state + 1;
    switch (task->state) {
    case STREAMED_SCENE_PREPARE:
        SetDispMask(0);
        // The disc's work uses the memory that the movie is about to take.
        if (task->killCountdown++ < movie.before || !cdCmdIsIdle()) {
            return task->state;
        }
        task->killCountdown = 0;
        task->extraState.value = movie.cueFrame;
        _tellRoom(movie.start);
        streamPrepareMovieWorkspace(1);
        return next;
    case STREAMED_SCENE_START:
        if (!_start(movie, task->spawnArg1.value == PART_SECOND)) {
            task->spawnArg1 = PART_SKIPPED;
            return STREAMED_SCENE_WAIT_IDLE;
        }
        return next;
    case STREAMED_SCENE_WAIT_READY:
        if (!gCdCmdQueue.movieReady && !cdCmdIsIdle()) {
            return task->state;
        }
        SetDispMask(1);
        return next;
    case STREAMED_SCENE_PLAY:
        _playCue(task, movie, false);
        return _play(task, movie);
    case STREAMED_SCENE_WAIT_IDLE:
        if (!cdCmdIsIdle()) {
            return task->state;
        }
        streamResetGameRestore();
        return next;
    case STREAMED_SCENE_RESTORE_GAME:
        if (!streamPollGameRestore(movie.selectsAuxiliary, movie.keepsSprites)) {
            return task->state;
        }
        _playCue(task, movie, true);
        return next;
    default:
        return task->state;
    }
}

void streamedScenePlay(Task* task) {
    const RoomMovie& movie = *static_cast<const RoomMovie*>(task->spawnArg2.pointer);
    task->state = _step(task, movie);
    if (task->state != STREAMED_SCENE_HOLD) {
        return;
    }
    if (task->spawnArg1.value != PART_SKIPPED && task->killCountdown++ < movie.after) {
        return;
    }
    _showBlack();
    _tellRoom(movie.end);
    taskKill(task);
    displayResumeGameLoop();
}
TaskDesc _gMovieTaskDesc = taskRow(TASK_PRIORITY_PROP, streamedScenePlay);

/// Waits for the screen, which a new view may have.
void _startMovieTask(Task* task) {
    if (!displaySpawnTaskFromTable(&_gMovieTaskDesc, 0, 0, task->spawnArg2.pointer)) {
        return;
    }
    gDisplayState.control.flags.flipMode = DISPLAY_FLIP_TASK_ONLY;
    viewQueueCurrentCameraAndPackets();
    taskKill(task);
}
TaskDesc _gStartMovieTaskDesc = taskRow(TASK_PRIORITY_EFFECT, _startMovieTask);

} // namespace

void roomMoviePlay(const RoomMovie& movie) {
    roomChildSpawn(_gStartMovieTaskDesc, 0, &movie);
}

void roomMovieClearPicture() {
    std::memset(gFsImageWorkspacePtr, 0, DISPLAY_PICTURE_BYTES);
}
