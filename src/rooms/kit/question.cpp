/*
 * Asks the player a yes-or-no question from within a task, and builds a way out of the room on top
 * of it. roomAsk() is called every turn and keeps its step in the task's `extraState`; a refusal
 * frees the heroine and kills the task, while a yes leaves her held for what follows. The way out
 * then waits, darkens the screen, plays a sound and leaves once that has ended.
 */
#include "rooms/kit/question.h"

#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "main/flow/room_hooks.h"
#include "main/memory/gameflags.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "rooms/kit/room_captions.h"

namespace {

/// A close-up hides and holds them all until closeUpEnd().
bool _isInCloseUp() {
    return gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN;
}

void _setControl(bool isTheirs) {
    playerActorSetScriptedControl(isTheirs);
    companionSetScriptedControl(isTheirs);
    gSceneCombatState.actorControl = isTheirs ? SCENE_COMBAT_ACTORS_RUNNING : SCENE_COMBAT_ACTORS_PAUSED;
}

} // namespace

void roomHoldHeroine() {
    // In a close-up the control is left alone: setting it would overwrite the hidden state that
    // _isInCloseUp() looks for.
    if (!_isInCloseUp()) {
        _setControl(false);
    }
}

void roomReleaseHeroine() {
    if (!_isInCloseUp()) {
        _setControl(true);
    }
}

namespace {

// Static because the fade task is given its address, which must still hold after roomDarken()
// returns. There is one for all fades, so a new call overwrites it.
ScreenFade _gDarkness;

} // namespace

void roomDarken(s16 frames) {
    _gDarkness = {.blend = SCREEN_FADE_SUBTRACT, .rampFrames = frames};
    taskSpawnOnDefaultList(TASK_BANK_OBJECT, OBJECT_TASK_SCREEN_FADE, 0, &_gDarkness);
}

// --- Questions

namespace {

enum QuestionStep : s32 { QUESTION_BEGINS, QUESTION_ASKED, QUESTION_ACCEPTED };

bool _isYes(const RoomQuestion& question) {
    const s32 answer = question.isByPlace ? gCapConfirmedChoiceIndex : capGetVariantKey();
    // When `yes` lists any answers, only those count as a yes; otherwise everything does that
    // isn't listed in `no`.
    return question.yes.count ? question.yes.has(answer) : !question.no.has(answer);
}

/// False when there is nothing to answer: the last answer given elsewhere must not count.
bool _begin(const RoomQuestion& question) {
    constexpr u8 ROW = 5; // longer than any
    roomHoldHeroine();
    captionPlay(question.caption, question.playback, question.text);
    gCapPreserveActorControl = 1;
    if (question.isSideBySide) {
        gCapChoiceRowStride = ROW;
    }
    return capIsBusy();
}

} // namespace

// Must start with QUESTION_BEGINS in `extraState`. False means still waiting or refused, and after
// a refusal the task has been killed, so the caller has to return at once. After a yes it stays
// true in every later call.
bool roomAsk(Task* task, const RoomQuestion& question) {
    s32& step = task->extraState.value;
    bool isRefused = false;
    switch (step) {
    case QUESTION_BEGINS:
        if (!capIsBusy()) { // another caption comes first
            // No caption on show after the start counts as a refusal, so the heroine isn't left
            // held.
            isRefused = !_begin(question);
            step = QUESTION_ASKED;
        }
        break;
    case QUESTION_ASKED:
        if (!capIsBusy()) {
            isRefused = !_isYes(question);
            step = QUESTION_ACCEPTED;
        }
        break;
    }
    if (isRefused) {
        roomReleaseHeroine();
        // 0 leaves the present value as it is.
        if (question.rearmUpdates) {
            gDirectionInteractionRearmUpdates = question.rearmUpdates;
        }
        if (question.refused) {
            // Called before the task is killed and with the heroine already released.
            question.refused();
        }
        taskKill(task);
        return false;
    }
    return step == QUESTION_ACCEPTED;
}

void roomAskAgain(Task* task) {
    task->extraState.value = QUESTION_BEGINS;
}

// --- Ways out

namespace {

constexpr s16 WAY_OUT_YES = 10;

enum WayOutState : s32 { WAY_OUT_BEGINS, WAY_OUT_PAUSE, WAY_OUT_DARK, WAY_OUT_SOUND };

// A copy, so the passage's message needn't last until the room is left. All ways out share it.
GameLocationKey _gWayOutPlace;

void _wayOutTask(Task* task) {
    const WayOut& way = *static_cast<const WayOut*>(task->spawnArg1.pointer);
    if (!roomAsk(task, {.caption = way.caption, .yes = WAY_OUT_YES, .rearmUpdates = way.rearmUpdates})) {
        return;
    }
    switch (task->state) {
    case WAY_OUT_BEGINS:
        task->killCountdown = way.pauseFrames;
        task->state = WAY_OUT_PAUSE;
        [[fallthrough]];
    case WAY_OUT_PAUSE:
        // With a pause of 2, two turns wait and the third goes on. It falls through, so the same
        // turn already takes the first frame off the quiet time.
        if (task->killCountdown-- > 0) {
            break;
        }
        sceneQueueBattleEscapeResult();
        roomDarken();
        task->killCountdown = way.quietFrames;
        task->state = WAY_OUT_DARK;
        [[fallthrough]];
    case WAY_OUT_DARK:
        if (task->killCountdown-- <= 0) {
            sndEvtRequestScriptStart(way.sound);
            task->state = WAY_OUT_SOUND;
        }
        break;
    case WAY_OUT_SOUND:
        // Looked at from the turn after the request on, and the room is left once the sound is no
        // longer active.
        if (!sndScriptHasActiveId(way.sound)) {
            roomLeave(_gWayOutPlace, way.leaving | ROOM_LEAVING_AFTER_BATTLE);
            taskKill(task);
        }
        break;
    }
}
TaskDesc _gWayOutTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _wayOutTask);

} // namespace

// `way` is passed on by address and must last as long as the task; only the place is copied.
void wayOutAsk(const WayOut& way, const RoomEventMsg& passage) {
    _gWayOutPlace = {.roomState = static_cast<u8>(passage.roomState),
                     .area = static_cast<u8>(passage.areaId),
                     .warp = passage.warp};
    taskSpawnFromTableOnDefaultList(&_gWayOutTaskDesc, 0, &way, 0);
}
