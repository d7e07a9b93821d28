// The task in the session's slot for captions: through it event scripts play captions, choose the streamed
// scene and hide the status display.
#include "gameplay/scripts/cap_playback.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/cdqueue.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <algorithm>

namespace {

// After so many frames a script no longer waits for a cue that no caption will give.
constexpr s32 PATIENCE_WITHOUT_TEXT = 30;
constexpr s32 PATIENCE_AFTER_TEXT = 300; // a room may still have to give one

/// 0: whoever made the script wait also lets it go on.
s32 _gCuePatience;
s32 _gCueWaitFrames;

// Lets a script go on whose cue isn't coming. After a start without text the patience is 30, so
// the thirtieth waiting frame in a row clears the flag.
void _watchCues() {
    if (!evsIsScriptRunning()) {
        _gCuePatience = 0;
    } else if (capIsBusy() && !_gCuePatience) {
        // A caption that the control task didn't start, say one from a room, also gives the script
        // a patience.
        _gCuePatience = PATIENCE_AFTER_TEXT;
    }
    // A busy caption sets the count back to 0, so the patience is measured from the caption's end.
    if (!(gCapControlFlags & CAP_CONTROL_WAIT_FOR_CUE) || capIsBusy() || !_gCuePatience) {
        _gCueWaitFrames = 0;
    } else if (++_gCueWaitFrames >= _gCuePatience) {
        _gCueWaitFrames = 0;
        gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE);
    }
}

// --- The status display

constexpr s32 HUD_SLIDE_OUT = -1, HUD_SLIDE_BACK = 1;
constexpr s32 HUD_SLIDE_STEPS = 8, HUD_SLIDE_LINES = 2;

Task* _gHudSlide;

// Runs however the slide ends, so the pointer doesn't outlive its task. A slide that is no longer
// the current one leaves the pointer alone.
void _forgetHudSlide(Task* task) {
    if (_gHudSlide == task) {
        _gHudSlide = nullptr;
    }
}

s32 _capHideEventHud(Task*, s32, TaskMessageWord, TaskMessageWord) {
    gGameSession->hideHud = 1;
    if (_gHudSlide) {
        // A slide on its way back turns round where it is, instead of a second one starting.
        _gHudSlide->spawnArg1 = HUD_SLIDE_OUT;
        return 0;
    }
    _gHudSlide = taskSpawn(TASK_BANK_SCRIPT, SCRIPT_TASK_HUD_SLIDE, 0, 0);
    if (_gHudSlide) {
        _gHudSlide->release = _forgetHudSlide;
    }
    return 0;
}

s32 _capReleaseEventHud(Task*, s32, TaskMessageWord, TaskMessageWord) {
    gGameSession->hideHud = 0;
    // The first run of the slide sets its direction to out, so a turn back given before that would
    // be lost.
    if (_gHudSlide && _gHudSlide->state == 0) {
        taskKill(_gHudSlide); // it has yet to begin
    } else if (_gHudSlide) {
        _gHudSlide->spawnArg1 = HUD_SLIDE_BACK;
    }
    return 0;
}

// Puts the display back at once, without the steps of the slide.
s32 _capAbortEventHud(Task*, s32, TaskMessageWord, TaskMessageWord) {
    gGameSession->hideHud = 0;
    gGameSession->hudShakeY = 0;
    if (_gHudSlide) {
        taskKill(_gHudSlide);
    }
    return 0;
}

// --- Captions

/// A script has the screen for itself: its caption takes the place of another one.
s32 _capStartForScript(Task*, s32, TaskMessageWord command, TaskMessageWord) {
    // Needed first, as capStartScripted() gives 0 and starts nothing while a caption is busy.
    capAbortPlayback();
    const s32 result = capStartScripted(static_cast<s32>(command));
    _gCuePatience = result < 0 ? PATIENCE_WITHOUT_TEXT : PATIENCE_AFTER_TEXT;
    return result;
}

s32 _capResumeTimedRecord(Task*, s32, TaskMessageWord, TaskMessageWord) {
    capResumeRecord();
    return 0;
}

s32 _capAbortForScript(Task*, s32, TaskMessageWord, TaskMessageWord) {
    // Captions that a room or a command began are left alone, and the script gets -1.
    return capIsScripted() ? capAbortPlayback() : -1;
}

s32 _capAnswerBusy(Task*, s32, TaskMessageWord, TaskMessageWord) {
    return capIsBusy();
}

s32 _capSelectScene(Task*, s32, TaskMessageWord key, TaskMessageWord) {
    const EvsSceneKey* const scene = reinterpret_cast<const EvsSceneKey*>(key);
    return scene ? cdCmdSelectScene(scene->group, scene->streamId, scene->subId) : 0;
}

s32 _capBeginSceneSync(Task*, s32, TaskMessageWord, TaskMessageWord) {
    capBeginSceneSync();
    return 0;
}

constexpr TaskMessageEntry _gCapControlMessages[] = {
    {CAP_CONTROL_MESSAGE_START, _capStartForScript},
    {CAP_CONTROL_MESSAGE_RESUME_TIMED_RECORD, _capResumeTimedRecord},
    {CAP_CONTROL_MESSAGE_ABORT, _capAbortForScript},
    {CAP_CONTROL_MESSAGE_IS_BUSY, _capAnswerBusy},
    {CAP_CONTROL_MESSAGE_HIDE_HUD, _capHideEventHud},
    {CAP_CONTROL_MESSAGE_SHOW_HUD, _capReleaseEventHud},
    {CAP_CONTROL_MESSAGE_SELECT_SCENE, _capSelectScene},
    {CAP_CONTROL_MESSAGE_BEGIN_SCENE_SYNC, _capBeginSceneSync},
    {CAP_CONTROL_MESSAGE_SHOW_HUD_ABORT, _capAbortEventHud},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _capControlTask(Task*) {
    _watchCues();
}

} // namespace

void capTell(s32 message, TaskMessageWord argument) {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_CAP_CONTROL), message, argument, 0);
}

// Clears what is left over before the first frame, then hands the task to _capControlTask(), so
// this setup isn't run again by the same task.
void capInitializeControlTask(Task* task) {
    task->msgTable = _gCapControlMessages;
    gameSetTaskSlot(task, GAME_TASK_SLOT_CAP_CONTROL);
    gGameSession->hudShakeY = 0;
    // What the last room or game has left.
    _gCuePatience = 0;
    gCapControlFlags = gCapUseDirectViewIndex = gCapSuppressViewChanges = 0;
    capSetTextUpdateCallback(nullptr);
    capReset();
    task->callback = _capControlTask;
}

// Counts steps in `killCountdown`, from 0 for in place to 8 for fully out, which is 16 lines. The
// first run only sets this up.
void capHudSlideTask(Task* task) {
    if (task->state == 0) {
        task->killCountdown = 0;
        task->spawnArg1 = HUD_SLIDE_OUT;
        task->state = 1;
        return;
    }
    // Out is -1, so subtracting it counts up: from step 3, out leads to 4 and back to 2.
    const s32 step = task->killCountdown - task->spawnArg1.value;
    // Fully out, the count stays at 8 and the task lives on until it is turned back. Going back
    // from 0 gives -1, which ends it.
    task->killCountdown = static_cast<s16>(std::min(step, HUD_SLIDE_STEPS));
    if (step < 0) {
        gGameSession->hudShakeY = 0;
        taskKill(task);
    } else {
        gGameSession->hudShakeY = static_cast<s8>(task->killCountdown * HUD_SLIDE_LINES);
    }
}
