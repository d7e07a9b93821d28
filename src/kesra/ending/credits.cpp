// Rolls the credits from the first line to the last, with their music, and then hands out the awards.
#include "kesra/ending/credits.h"

#include "kesra/ending/awards.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/pads/pad.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/captions.h"

#include <algorithm>
#include <iterator>

using namespace credits;

namespace {

constexpr s32 DISPLAY_SETUP_CREDITS = 0x1141; // 640 x 480
constexpr s16 FADE_FRAMES = 180, SKIP_FADE_FRAMES = 30;

// --- Fades. Their argument is how many frames they take

void _setBrightness(const Task* task) {
    // Half of a 0 to 255 scale, where the count stands for darkness. With an argument of 180, a
    // count of 180 gives 0, 90 gives (255 - 127) >> 1 = 64 and 0 gives 127. The argument divides,
    // so it must not be 0.
    _gEndingCreditsBrightness = (255 - task->killCountdown * 255 / task->spawnArg1.value) >> 1;
}

void _endingFadeCreditsInTask(Task* task) {
    if (task->state == 0) {
        task->state = 1;
        task->killCountdown = static_cast<s16>(task->spawnArg1.value);
    }
    task->killCountdown--;
    _setBrightness(task);
    if (task->killCountdown <= 0) {
        taskKill(task);
    }
}

void _endingFadeCreditsOutTask(Task* task) {
    // Counts up where the fade in counts down, so the same formula runs from light to dark. The
    // count isn't set here and has to be 0 when the task starts.
    task->killCountdown++;
    _setBrightness(task);
    if (task->killCountdown >= task->spawnArg1.value) {
        taskKill(task);
    }
}

void _fade(Row row, s16 frames) {
    taskSpawnFromTable(gEndingCreditsTaskDescriptors, row, frames, 0);
}

// --- The roll

enum CreditsState : s32 {
    CREDITS_BEGIN,
    CREDITS_START_MUSIC,
    CREDITS_OPENING_HOLD,
    CREDITS_ROLL,
    CREDITS_CLOSING_HOLD,
    CREDITS_GO_DARK,
    CREDITS_RESTORE_DISPLAY,
    CREDITS_REST, // for two frames
    CREDITS_REST_2,
    CREDITS_AWARDS,
    CREDITS_END,
};

u8 _gScrollFraction;

/// The first resource that holds credits.
bool _findFile() {
    for (u32 slot = 0; slot != FS_RESOURCE_SLOTS; slot++) {
        const FsResourceSlot& resource = gFsResourceSlots[slot];
        if (resource.kind == FILE_SYSTEM_RESOURCE_DATA && resource.data &&
            endingReadStf(static_cast<u8*>(resource.data), cyCapGetResourceSize(slot),
                          &_gEndingCreditsFile)) {
            return true;
        }
    }
    return false;
}

void _clearPictures() {
    for (const s16 page : {0, 1}) {
        RECT place = {ENDING_PICTURE_VRAM_X, static_cast<s16>(page * PICTURE_PAGE_LINES),
                      ENDING_PICTURE_WIDTH, ENDING_PICTURE_HEIGHT};
        ClearImage(&place, 0, 0, 0);
    }
}

void _begin(Task* task) {
    _gEndingCreditsPicturePageIndex = _gEndingCreditsCrossFadeFrames = 0;
    _gEndingCreditsPicturePhase = ENDING_PICTURE_IDLE;
    _gEndingCreditsBrightness = 0;
    _gEndingCreditsScrollY = -SCREEN_HEIGHT;
    _gScrollFraction = 0;
    gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_NONE;
    if (!_findFile() || !endingAllocateCreditsGlyphs()) {
        // Without credits or glyph memory the roll is left out, but the states from here on still
        // tidy up and spawn the awards.
        task->state = CREDITS_GO_DARK;
        return;
    }
    displaySetFrameTiming(FRAME_TIMING_MENU);
    SetDispMask(1);
    displayConfigureFramebuffers(DISPLAY_SETUP_CREDITS);
    _clearPictures();
    // Counted only from CREDITS_OPENING_HOLD on, so the wait for the disc doesn't shorten the
    // hold. A startHold of 1 gives 6 frames.
    task->killCountdown = _gEndingCreditsFile.params->startHold * ENDING_STF_HOLD_UNIT_FRAMES;
    cdCmdSelectScene(0, 1, 11);
    cdCmdEnqueueSceneAudioStart();
    task->state = CREDITS_START_MUSIC;
}

void _startMusic(Task* task) {
    if (cdCmdIsIdle()) {
        cdCmdEnqueueScenePlayback();
        task->state = CREDITS_OPENING_HOLD;
    }
}

void _skipWithStart(Task* task) {
    if (padIsStartPressed()) {
        _fade(ROW_FADE_OUT, SKIP_FADE_FRAMES);
        cdCmdCancelScene();
        // Below FADE_FRAMES, so _closingHold never meets the count that would spawn a second fade
        // out. Both callers run this function last, so its state replaces one they may have just
        // set.
        task->killCountdown = SKIP_FADE_FRAMES;
        task->state = CREDITS_CLOSING_HOLD;
    }
}

void _openingHold(Task* task) {
    _endingDrawCreditsFrame();
    if (--task->killCountdown <= 0) {
        _fade(ROW_FADE_IN, FADE_FRAMES);
        task->state = CREDITS_ROLL;
    }
    _skipWithStart(task);
}

void _roll(Task* task) {
    const EndingStfFile& file = _gEndingCreditsFile;
    _endingDrawCreditsFrame();
    // The speed is in 256ths of a pixel and the rest is carried over. At 128 the first step is 128
    // and moves by 0, the second is 256 and moves by 1 with no rest.
    const s32 step = file.params->scrollSpeed + _gScrollFraction;
    _gEndingCreditsScrollY += step >> 8;
    _gScrollFraction = static_cast<u8>(step);
    // Here the last line's bottom edge meets the bottom of the screen: a line at 100 gives -380.
    // The index needs at least one line, which endingReadStf makes sure of.
    const s32 end = file.lines[file.lineCount - 1].y - SCREEN_HEIGHT;
    if (_gEndingCreditsScrollY > end) {
        _gEndingCreditsScrollY = end;
        task->killCountdown = file.params->endHold * ENDING_STF_HOLD_UNIT_FRAMES;
        task->state = CREDITS_CLOSING_HOLD;
    }
    _skipWithStart(task);
}

void _closingHold(Task* task) {
    _endingDrawCreditsFrame();
    // The fade starts with as many frames left as it takes, so both end together. A hold of 180
    // frames or fewer is past this count from the start and spawns none.
    if (--task->killCountdown == FADE_FRAMES) {
        _fade(ROW_FADE_OUT, FADE_FRAMES);
    }
    if (task->killCountdown <= 0) {
        task->state = CREDITS_GO_DARK;
    }
}

void _goDark(Task* task) {
    // A decoder still uploads to video memory, so the display isn't set up anew until it is done.
    // A cross fade isn't waited for: it advances only as frames are drawn, and none are from here
    // on.
    if (_gEndingCreditsPicturePhase != ENDING_PICTURE_DECODING) {
        SetDispMask(0);
        task->state = CREDITS_RESTORE_DISPLAY;
    }
}

void _restoreDisplay(Task* task) {
    streamFinishScene();
    endingFreeCreditsGlyphs();
    displayConfigureFramebuffers(DISPLAY_SETUP_DEFAULT);
    task->state = CREDITS_REST;
}

void _rest(Task* task) {
    task->state++;
}

void _giveAwards(Task* task) {
    endingSpawnReplayAwardScreen();
    task->state = CREDITS_END;
}

void _end(Task* task) {
    SetDispMask(1);
    taskKill(task);
}

// Indexed by CreditsState, in its order. _rest stands here twice and moves on by adding 1, so its
// neighbours matter. The assertion below compares lengths and doesn't notice two entries that
// changed places.
constexpr TaskFunc _gStates[] = {_begin,  _startMusic,     _openingHold, _roll, _closingHold,
                                 _goDark, _restoreDisplay, _rest,        _rest, _giveAwards,
                                 _end};
static_assert(std::size(_gStates) == CREDITS_END + 1);

void _endingCreditsTask(Task* task) {
    _gStates[task->state](task);
}

} // namespace

// In the order of credits::Row, by which these tasks are spawned.
TaskDesc gEndingCreditsTaskDescriptors[] = {
    taskRow(TASK_PRIORITY_PROP, _endingCreditsTask),
    taskRow(TASK_PRIORITY_PROP, _endingFadeCreditsInTask),
    taskRow(TASK_PRIORITY_PROP, _endingFadeCreditsOutTask),
    taskRow(TASK_PRIORITY_PROP, _endingStartCreditsPictureTask),
};
