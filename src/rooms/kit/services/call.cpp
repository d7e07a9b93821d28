/*
 * Runs a telephone call as a task that advances by at most one step a frame. roomCall spawns it
 * with the record, _step maps the current step to the next one, and _end gives the actors back.
 * The ringing is a second task that _isRinging waits for, and gRoomCutsceneSoundTask links the
 * two. What is said, and whether a question follows, depends on story flags that the call itself
 * also moves on, so the flags have to be written before the caption that reads them is started.
 */
#include "rooms/kit/services/call.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/direction.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/sounds.h"
#include "stages/meridane/meridane_areas.h"

/// What the first call from the square changes.
extern const AreaApplyRec gMeridaneSquarePostCutsceneAreaUpdates[];

namespace {

// --- The telephone rings twice

enum RingState : s32 { RING_FIRST = 0, RING_SECOND = 80, RING_ENDS = 120 };

// The state doubles as a clock that grows by one a run: the sound starts at 0 and again at 80, and
// at 120 the task asks for its own end. It stays at 120 from then on, so a further run would only
// ask again.
void _roomCutsceneSoundTask(Task* task) {
    if (task->state == RING_ENDS) {
        taskRequestKill(task, 0);
        return;
    }
    if (task->state == RING_FIRST || task->state == RING_SECOND) {
        sndEvtRequestStageScriptStart(task->spawnArg2.value, 0, 0);
    }
    task->state++;
}
TaskDesc _gRingTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _roomCutsceneSoundTask);
Task* gRoomCutsceneSoundTask;

// True while the call has to go on waiting. Confirm or cancel cuts the ringing short; otherwise it
// lasts until taskPollKill reports the end of the sound task. Either way the pointer is cleared,
// so the ended task isn't polled again.
bool _isRinging(const RoomCutsceneRec& call) {
    if (!gRoomCutsceneSoundTask) {
        return false;
    }
    if (padIsPressed(gPadConfirmButtonMask | gPadCancelButtonMask)) {
        // The sound was started by its number within the stage, while this stop takes a resolved
        // id, hence the conversion.
        sndEvtRequestScriptStop(sndScriptResolveStageId(call.sceneSound), 1);
        taskKill(gRoomCutsceneSoundTask);
    } else if (!taskPollKill(gRoomCutsceneSoundTask, nullptr)) {
        return true;
    }
    gRoomCutsceneSoundTask = nullptr;
    return false;
}

// --- Which call it is

constexpr s32 CALL_WITH_NEWS = 9, CALL_WITH_QUESTION = 14;
constexpr s32 STORY_CAPTIONS = 16; // that of call 0

// An index of 9 gives caption 25, and 14 gives caption 30.
s32 _storyCaption() {
    return gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX) + STORY_CAPTIONS;
}

void _say(const RoomCutsceneRec& call) {
    // The news of the memo replaces whatever call was due, once, as GAME_FLAG_MEMO_CALL_MADE shuts
    // this branch afterwards. It has to come before the caption is started, because _storyCaption
    // reads the index that is set here.
    if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) == CHAPTER_ISLAND &&
        gameFlagGetNibble(GAME_FLAG_MEMO_READ) && !gameFlagGetNibble(GAME_FLAG_MEMO_CALL_MADE)) {
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_WITH_NEWS);
        gameFlagSetNibble(GAME_FLAG_MEMO_CALL_MADE, 1);
    }
    capRunCommand(call.capSlot == ROOM_CALL_OF_THE_STORY ? _storyCaption() : call.capSlot,
                  CAP_PLAYBACK_IN_PLACE);
    // Moving the progress from 2 to 3 makes this happen on one call only. The progress counts from
    // any telephone, but the area updates and the objective are applied just when the call is made
    // in the square.
    if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) != CHAPTER_TOWER ||
        gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) != 2) {
        return;
    }
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 3);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 4);
    const GameLocationKey& here = gGameSession->location;
    if (isAt(here, STAGE_MERIDANE, area::MeridaneSquare)) {
        areaApplySavedUpdates(gMeridaneSquarePostCutsceneAreaUpdates);
        objectiveSet(OBJECTIVE_MERIDANE_CALL_MADE);
    }
}

// --- The scene

void _setActors(bool areHere) {
    playerActorSetScriptedControl(areHere);
    companionSetScriptedControl(areHere);
    gGameSession->hideHud = gGameSession->eventState = !areHere;
    gSceneCombatState.actorControl = areHere ? SCENE_COMBAT_ACTORS_RUNNING : SCENE_COMBAT_ACTORS_HIDDEN;
}

/// Each caption gives the actors back at its end, also those that the room says by itself.
void _keepActorsHidden() {
    if (capIsBusy()) {
        gCapPreserveActorControl = 1;
    }
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
}

void _showActors(s32 drawMode) {
    playerActorSetDrawMode(drawMode);
    companionSetDrawMode(drawMode);
}

void _begin(const RoomCutsceneRec& call) {
    gRoomCutsceneSoundTask = nullptr;
    // A reference, so the current view has to be saved before the assignment below overwrites it.
    // With call.view 8 while view 3 is wanted, 3 is kept for later and 8 is shown; with -5 the
    // view stays and 5 is kept.
    u8& view = wantedView();
    gCapRestoreView = call.view > 0 ? view : static_cast<u8>(-call.view);
    if (call.view > 0) {
        view = static_cast<u8>(call.view);
    }
    _setActors(false);
    _showActors(0);
    startRoomSound(call.startSound);
}

void _openTexts(const RoomCutsceneRec& call) {
    constexpr s32 USUAL_PAGE_X = 960;
    // Without a file of its own the call uses the texts that are already selected, and _end skips
    // capReset for the same reason.
    if (!call.capFile) {
        return;
    }
    gCapFile = nullptr;
    capSelectLoadedFile(call.capFile);
    // An x of 0 selects the usual page as a whole, so capTPageY is ignored then.
    if (call.capTPageX) {
        capSetTexturePage(call.capTPageX, call.capTPageY);
    } else {
        capSetTexturePage(USUAL_PAGE_X, 0);
    }
}

void _ring(const RoomCutsceneRec& call) {
    constexpr s32 RINGS = 99; // the variant of the caption
    gRoomCutsceneSoundTask = taskSpawnFromTable(&_gRingTaskDesc, 0, 0, call.sceneSound);
    // The slot is used as it stands, so a call of the story rings with slot 1; only _say replaces
    // it by the story's caption.
    capStartSequenceSlot(call.capSlot, CAP_PLAYBACK_IN_PLACE, RINGS);
}

void _end(const RoomCutsceneRec& call) {
    startRoomSound(call.endSound);
    _setActors(true);
    if (call.capFile) {
        capReset();
    }
    gDirectionInteractionRearmUpdates = REARM_UPDATES;
}

/// One a frame; those that aren't handled only take their frame.
enum CallStep : s32 {
    // Many steps simply return the next number, so the order of these values is the order of the
    // scene. The gaps are pauses: 1 and 2 before the texts, 10 before the view returns, 12 and 13
    // before control does. The question has its own range from 20, which is entered and left by
    // explicit jumps.
    CALL_BEGINS = 0,
    CALL_TEXTS = 3,
    CALL_RINGS,
    CALL_RINGING,
    CALL_ANSWERED,
    CALL_SPEAKS,
    CALL_SPEAKING,
    CALL_FOLLOW_UP,
    CALL_VIEW_RETURNS = 11,
    CALL_ENDS = 14,
    CALL_QUESTION = 20,
    CALL_QUESTION_ASKED,
    CALL_QUESTION_ANSWERED,
    CALL_QUESTION_REPEATS,
};

// Runs when the caption is over. For call 14 with a counter of 0 it first branches to the
// question, and sets the counter to 1 so that this can't happen twice. _hearNoMore leads back to
// CALL_SPEAKING, and with the counter now at 2 the same function starts the closing caption.
CallStep _followUp(const Task* task) {
    if (gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX) == CALL_WITH_QUESTION &&
        !gameFlagGetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER)) {
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 1);
        return CALL_QUESTION;
    }
    capRunCommandWithTransition(task->spawnArg1.value);
    return CALL_FOLLOW_UP;
}

CallStep _hearNoMore() {
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 2);
    return CALL_SPEAKING;
}

/// She may hear it all once more.
CallStep _answer() {
    constexpr s32 REPEAT = 11, EXPLAIN = 12; // by the keys of the answers
    constexpr s32 CAPTION_REPEAT = 32, CAPTION_EXPLAIN = 33;
    // Read only after the question's caption has ended. Key 11 plays caption 32 and key 12 caption
    // 33, and both lead back to the question; any other key goes on to the end of the call.
    const s32 answer = capGetVariantKey();
    if (answer == REPEAT || answer == EXPLAIN) {
        capRunCommand(answer == EXPLAIN ? CAPTION_EXPLAIN : CAPTION_REPEAT, CAP_PLAYBACK_IN_PLACE);
        return CALL_QUESTION_REPEATS;
    }
    return _hearNoMore();
}

// Returns the step for the next frame. A step that waits returns itself, and a call with skipScene
// jumps from CALL_TEXTS to CALL_ANSWERED, past both ringing steps.
s32 _step(const Task* task, const RoomCutsceneRec& call) {
    const s32 next = task->state + 1;
    switch (task->state) {
    case CALL_BEGINS:
        _begin(call);
        return next;
    case CALL_TEXTS:
        _openTexts(call);
        return call.skipScene ? CALL_ANSWERED : CALL_RINGS;
    case CALL_RINGS:
        _ring(call);
        return next;
    case CALL_RINGING:
        return _isRinging(call) ? CALL_RINGING : next;
    case CALL_ANSWERED:
        // Ends the caption of the ringing, which may still play when a button has cut the ringing
        // short.
        capAbortPlayback();
        return next;
    case CALL_SPEAKS:
        if (!call.skipScene) {
            startRoomSound(call.afterSceneSound);
        }
        _say(call);
        return next;
    case CALL_SPEAKING:
        return capIsBusy() ? CALL_SPEAKING : _followUp(task);
    case CALL_FOLLOW_UP:
        return capIsBusy() ? CALL_FOLLOW_UP : next;
    case CALL_VIEW_RETURNS:
        _showActors(1);
        wantedView() = gCapRestoreView;
        return next;
    case CALL_QUESTION:
        capRunCommand(_storyCaption(), CAP_PLAYBACK_IN_PLACE);
        return capIsBusy() ? next : _hearNoMore(); // without a text an older answer would count, for ever
    case CALL_QUESTION_ASKED:
        return capIsBusy() ? CALL_QUESTION_ASKED : next;
    case CALL_QUESTION_ANSWERED:
        return _answer();
    case CALL_QUESTION_REPEATS:
        return capIsBusy() ? CALL_QUESTION_REPEATS : CALL_QUESTION;
    default:
        return next;
    }
}

void _roomCutsceneTask(Task* task) {
    const RoomCutsceneRec& call = *static_cast<const RoomCutsceneRec*>(task->spawnArg2.pointer);
    // The last step returns without _keepActorsHidden, which would hide the actors again that _end
    // has just released.
    if (task->state == CALL_ENDS) {
        _end(call);
        taskKill(task);
    } else {
        task->state = _step(task, call);
        // After the step, so that a caption started in it is covered from its first frame.
        _keepActorsHidden();
    }
}
TaskDesc _gCallTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _roomCutsceneTask);

} // namespace

void roomCall(const RoomCutsceneRec& call, s32 followUp) {
    // The follow-up arrives as spawnArg1 and the record as spawnArg2. Only the record's address is
    // passed, and it is read anew in each frame.
    taskSpawnFromTableOnDefaultList(&_gCallTaskDesc, 0, followUp, &call);
}

bool telephoneUse(const RoomTelephone& telephone) {
    if (telephone.knownFlag && !gameFlagGetNibble(telephone.knownFlag)) {
        gameFlagSetNibble(telephone.knownFlag, 1);
        captionSay(telephone.firstLook, telephone.firstLookWay);
        return false;
    }
    roomCall(telephone.call, telephone.followUp);
    return true;
}
