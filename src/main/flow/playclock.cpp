// Counts the minutes of play, drives the display over the room, and ends the game when the player has died.
#include "main/flow/playclock.h"

#include "main/disc/cdqueue.h"
#include "main/flow/gameflow.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <cstring>

s32 gPlayClockPendingTicks;

extern TaskDesc gGameOverTaskDescriptors[];
extern TaskDesc gEndingCreditsTaskDescriptors[];

namespace {

constexpr s32 TICKS_PER_MINUTE = 60 * 60;
constexpr u16 PLAY_TIME_MAX = 59999;

constexpr s32 SOUND_TYPE_WEAPONS = 0x20000000, SOUND_TYPE_AMBIENCE = 0x60000000;
constexpr s32 ALL_BUT_AMBIENCE = static_cast<s32>(0x80000000);
constexpr s16 FADE_STEP = 4, FADE_BLACK = 255;
constexpr s16 FALL_FRAMES = 30; // of an ordinary death, before it gets dark
constexpr u8 GAME_OVER_SONG = 98;
constexpr s32 DISPLAY_KIND_GAME_OVER = 9; // its pictures, by deathVariant

enum ClockState : s32 { CLOCK_BEGIN, CLOCK_RUN, CLOCK_DYING };

void _countMinutes() {
    if (gCdCmdQueue.pausePlayClock) {
        return;
    }
    u16& minutes = gMcSaveData[0].state.playTime;
    gPlayClockPendingTicks += gDisplayState.frameTicks;
    if (gPlayClockPendingTicks >= TICKS_PER_MINUTE) {
        gPlayClockPendingTicks -= TICKS_PER_MINUTE;
        minutes = std::min<u16>(minutes + 1, PLAY_TIME_MAX);
    }
}

// --- The end of the game

bool _keepsPicture() {
    return gGameSession->restartMode == GAME_SESSION_RESTART_PRESERVE_DISPLAY;
}

/// The last scenes ask for the credits while she lives.
bool _gameIsWon() {
    return gGameSession->restartMode == GAME_SESSION_RESTART_ENDING;
}

/// In an event nobody dies.
bool _playerHasDied() {
    if (gGameSession->suppressDeathChecks || gPlayerStatus.hp > 0 ||
        !gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        return false;
    }
    if (gGameSession->eventState) {
        gPlayerStatus.hp = 1;
        return false;
    }
    return true;
}

void _beginDeath(Task* clock) {
    attachmentCancel();
    roomEffectRequestCancelAll();
    if (!_keepsPicture()) {
        gGameSession->deathVariant = static_cast<u8>(1 + (randomNext() & 1));
        if (!_gameIsWon()) {
            cdCmdEnqueueDisplayResource(DISPLAY_KIND_GAME_OVER, gGameSession->deathVariant, 3);
            s16& frames = gGameSession->deathFadeFrames;
            frames = frames ? frames : FALL_FRAMES;
        }
        sndEvtRequestScriptStop(SOUND_TYPE_WEAPONS, 0);
    }
    displayAcquireMenuHold();
    clock->killCountdown = 0;
    clock->state = CLOCK_DYING;
}

enum EndState : s32 { END_SILENCE, END_LOAD, END_BEGIN, END_WAIT };

/// The awards behind the credits restart the game.
void _rollCredits(Task* task) {
    if (task->state == END_LOAD) {
        cdCmdEnqueueDisplayResource(1, 63, 3);
        task->state = END_BEGIN;
    } else if (cdCmdIsIdle()) {
        taskSpawnFromTable(gEndingCreditsTaskDescriptors, 0, 0, 0);
        taskKill(task);
    }
}

/// The song, and what goes on in the room until somebody stops it: wind, water, engines.
void _silenceRoom() {
    sndEvtRequestMidiStop(0, 1);
    sndEvtRequestScriptStop(ALL_BUT_AMBIENCE, 1);
    sndEvtRequestScriptStop(SOUND_TYPE_AMBIENCE, 1);
}

/// Loads the song of the lost game, plays its screen and goes back to the title.
void _gameEndTask(Task* task) {
    if (task->state == END_SILENCE) {
        _silenceRoom();
        task->state = END_LOAD;
    } else if (task->state == END_LOAD && midiIsSequenceBusy(0)) {
        return; // the next song's file takes its place in sound memory
    } else if (_gameIsWon()) {
        _rollCredits(task);
    } else if (task->state == END_LOAD) {
        const FsFileLoadKey song = {
            .fileIndex = GAME_OVER_SONG, .fileIdHundreds = 0, .fileGroup = 4, .stage = 0};
        const CdCmdFileLoadArgs args = {
            .fileIdHundreds = 1, .loadMode = FS_LOAD_NORMAL, .imageXPageOffset = 0, .imageYOffset = 0};
        cdCmdEnqueue(CD_CMD_LOAD_FILE, &song, &args);
        task->state = END_BEGIN;
    } else if (task->state == END_BEGIN) {
        if (!cdCmdIsIdle()) {
            return;
        }
        taskSetParentReference(task, taskSpawnFromTable(gGameOverTaskDescriptors, 0, 0, 0));
        sndEvtRequestMidiStart(GAME_OVER_SONG, 0);
        task->state = END_WAIT;
    } else if (!task->parent || taskPollKill(task->parent, nullptr)) {
        SetDispMask(1);
        gDisplayState.gameMode = DISPLAY_GAME_RESTART;
    }
}
TaskDesc _gGameEndTaskDesc[] = {taskRow(TASK_PRIORITY_PROP, _gameEndTask)};

void _leaveRoom(Task* clock) {
    if (!_keepsPicture()) {
        SetDispMask(0);
        std::memset(gFsImageWorkspacePtr, 0, DISPLAY_PICTURE_BYTES);
    }
    gDisplayState.stopTaskWalk = TASK_WALK_STOP_REQUESTED;
    taskKill(clock);
    gameFlowEndTasks();
    taskSpawnFromTable(_gGameEndTaskDesc, 0, 0, 0);
}

/// Creatures that kill in a way of their own say how long it is to be seen.
void _stepDeath(Task* clock) {
    GameSession& session = *gGameSession;
    const bool isWaiting = session.deathRestartDelay > 0;
    session.deathRestartDelay -= isWaiting;
    if (session.deathFadeFrames > 0) {
        session.deathFadeFrames--;
        return;
    }
    if (!_keepsPicture()) {
        clock->killCountdown = std::min<s16>(clock->killCountdown + FADE_STEP, FADE_BLACK);
        const u32 level = static_cast<u32>(clock->killCountdown);
        fadeDrawDark(level);
        if (clock->killCountdown < FADE_BLACK) {
            return;
        }
    }
    if (!isWaiting && cdCmdIsIdle()) {
        _leaveRoom(clock);
    }
}

} // namespace

void playClockResetMinuteTicks() {
    gPlayClockPendingTicks = 0;
}

void playClockUpdateTask(Task* task) {
    if (task->state == CLOCK_BEGIN) {
        task->work = hudAllocState();
        if (!task->work) {
            return;
        }
        task->state = CLOCK_RUN;
        sceneStartRoomTasks();
    }
    _countMinutes();
    stageMusicUpdateAreaAmbient();
    padInputUpdate();
    hudUpdateAndDraw(static_cast<HudState*>(task->work));
    if (task->state == CLOCK_DYING) {
        _stepDeath(task);
    } else if (_gameIsWon() || _playerHasDied()) {
        _beginDeath(task);
    }
}
