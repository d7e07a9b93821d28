// Tobrin runs the gallery: he introduces it, begins the courses, asks whoever wants to leave one, and talks.
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/question.h"
#include "shared/kit/creature.h"
#include "shared/moves/steering.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

/// The course that she has chosen.
struct Training {
    // From 1 up, one more than the course's number.
    s32 level;
    bool isRunning;
    bool isExitBlocked; // until she stands in the range
    s16 exitCooldown;   // frames until she may be asked again
};
Training _gTraining;

constexpr s32 COOLDOWN_FRAMES = 60;

void _fadeMusicOut() {
    constexpr s32 ALL_SONGS = 0, FADE_TICKS = 30;
    sndEvtRequestMidiStop(ALL_SONGS, FADE_TICKS);
}

/// No results follow, and her weapon stays as it is.
void _dropBattle() {
    gGameSession->battleResetPending = 1;
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
}

/// She may leave the range again.
void _openRange() {
    // isExitBlocked is set again together with the lowered barrier. The pair must stay in step,
    // because the exit check raises the barrier only while the flag is set.
    brinShootingGallerySetTrainingBarrierLowered(true);
    _gTraining.isExitBlocked = true;
}

/// Shows the range from elsewhere after a course in which she couldn't walk.
void _leaveFixedView() {
    wantedView() = GALLERY_RETURN_VIEW;
    brinShootingGallerySelectRoomLights(false);
}

// --- She wants to leave a course in which she walks about. spawnArg1: where she comes then.

enum ExitKind : s32 { EXIT_COURSE, EXIT_ROOM_AFTER_QUESTION, EXIT_ROOM };

// The first asks whether she wants to leave. The second is said on the way out when Tobrin is no
// longer here.
constexpr s32 CAPTION_LEAVE = 20, CAPTION_ALONE = 23;
constexpr RoomQuestion _gLeaveQuestion = {.caption = CAPTION_LEAVE, .no = 1};

// The door's request is copied, since she leaves only after an answer or a caption, frames after
// the request was made.
RoomEventMsg _gPassage;

void _endCourse() {
    _gTraining.isRunning = false;
    brinShootingGalleryEndCourse();
    _openRange();
    _dropBattle();
    _fadeMusicOut();
}

/// Into her own clothes again, and to the hall.
void _leaveRange() {
    constexpr s32 SOUND_DOOR = 0x51140005;
    // The door did not change her clothes, because the host had taken the request over. So it has
    // to be done here before she goes.
    brinShootingGalleryLeaveRange();
    roomLeave({.roomState = static_cast<u8>(_gPassage.roomState),
               .area = static_cast<u8>(_gPassage.areaId),
               .warp = _gPassage.warp});
    sndEvtRequestScriptStart(SOUND_DOOR);
}

// Serves all three kinds of leaving. EXIT_COURSE asks, ends the course and lets her walk on in the
// range. EXIT_ROOM_AFTER_QUESTION asks, ends the course and then takes her through the door.
// EXIT_ROOM has no course to end and asks nothing.
void _exitDecisionTask(Task* task) {
    const s32 kind = task->spawnArg1.value;
    if (kind != EXIT_ROOM && !roomAsk(task, _gLeaveQuestion)) {
        return;
    }
    if (kind == EXIT_COURSE) {
        _endCourse();
        // Gives back the hold taken in _askToLeave(). The other two kinds do not release her here,
        // as she is about to change rooms.
        roomReleaseHeroine();
        taskKill(task);
        return;
    }
    // State 0 is for what must happen once. After that the task only waits for the caption to
    // close before she goes, and with none to wait for she can go in the same frame.
    if (task->state == 0) {
        task->state = 1;
        if (kind == EXIT_ROOM_AFTER_QUESTION) {
            _endCourse();
        }
        if (gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT)) {
            capRunCommandWithTransition(CAPTION_ALONE);
        }
    }
    if (!capIsBusy()) {
        _leaveRange();
        taskKill(task);
    }
}
TaskDesc _gExitDecisionTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _exitDecisionTask);

void _askToLeave(ExitKind kind) {
    // One question at a time: as long as its task lives, pushing the door again neither holds her
    // twice nor asks twice.
    if (!roomChild(_exitDecisionTask)) {
        roomHoldHeroine();
        roomChildSpawn(_gExitDecisionTaskDesc, kind, 0);
    }
}

// --- She wants to stop a course in which she can't walk. The boards go on while she is asked.

enum AbortState : s32 { ABORT_ASKS, ABORT_HOLDS_HER, ABORT_LETS_HER_GO };

// The end is spread over three frames: first the course goes, then she is held while the view
// changes, and in the last one the battle is dropped and she gets her control back.
void _abortDecisionTask(Task* task) {
    constexpr s32 ANSWER_STOP = 2;
    switch (task->state) {
    case ABORT_ASKS:
        if (capIsBusy()) {
            break;
        }
        // Since the boards go on during the question, the time may run out before she answers.
        // Then isRunning is already false, and the course keeps its regular end with results,
        // whatever she says.
        if (capGetVariantKey() != ANSWER_STOP || !_gTraining.isRunning) {
            taskKill(task);
            break;
        }
        brinShootingGalleryEndCourse();
        task->state = ABORT_HOLDS_HER;
        break;
    case ABORT_HOLDS_HER:
        playerActorSetScriptedControl(0);
        _leaveFixedView();
        task->state = ABORT_LETS_HER_GO;
        break;
    case ABORT_LETS_HER_GO:
        _dropBattle();
        _fadeMusicOut();
        _gTraining.isRunning = false;
        playerActorSetScriptedControl(1);
        taskKill(task);
        break;
    }
}
TaskDesc _gAbortDecisionTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _abortDecisionTask);

// --- The range's back door

/// She presses against the door in the range's corner.
bool _wantsOut(const Task* player) {
    constexpr s32 DOOR_X = -6151, DOOR_SOUTH = 4301, DOOR_NORTH = 5699;
    const MATRIX& root = rootOf(player).coord;
    if (root.t[0] > DOOR_X || root.t[2] < DOOR_SOUTH || root.t[2] > DOOR_NORTH) {
        return false;
    }
    // ratan2() counts 4096 to a full turn and gives negative angles for one half; the mask makes
    // -1024 into 3072.
    const s32 yaw = ratan2(root.m[0][2], root.m[2][2]) & YAW_MASK;
    const u16 held = gGameSession->padHeld;
    // Both cases push her the same way, towards smaller x: forwards when she faces about 3072, or
    // backwards when she faces about 1024, each with 511 to either side.
    return (held & PAD_UP && yaw >= 2561 && yaw <= 3583) || (held & PAD_DOWN && yaw >= 513 && yaw <= 1535);
}

// Whatever already holds her or the screen puts the question off. It is not lost, because the
// check is repeated each frame while she keeps pushing.
bool _isFree(const Task* player) {
    return gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED && !capIsBusy() &&
           !_gTraining.isExitBlocked && !gPlayerActorStateTickHeld &&
           gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN && !gDisplayState.pendingMode;
}

// --- The introduction, when a game begins

enum IntroductionState : s32 {
    INTRODUCTION_BEGINS,
    INTRODUCTION_RUNS,
    INTRODUCTION_OFFERS,
    INTRODUCTION_IS_OVER
};

void _introductionTask(Task* task) {
    using namespace gallery_scenes;
    constexpr s32 SLOT_DECLINED = 8, SLOT_ACCEPTED = 7;
    // The first step waits for the choice of mode, each later one until the scene and its captions
    // are over.
    const bool isReady =
        task->state == INTRODUCTION_BEGINS ? brinShootingGalleryAskMode() : !isPlaying() && !capIsBusy();
    if (!isReady) {
        return;
    }
    // The state moves on before the step is carried out, so each step runs once and the next call
    // that is ready finds the following one.
    switch (task->state++) {
    case INTRODUCTION_BEGINS:
        gGameSession->hideHud = 1;
        // Whoever has seen the introduction goes straight to the menu of courses.
        if (gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN)) {
            shootingGalleryTobrinStartTrainingMenu(false);
            taskKill(task);
            break;
        }
        gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1);
        objectiveSet(OBJECTIVE_BRIN_SHOOTING_GALLERY_START);
        play(INTRODUCTION);
        break;
    case INTRODUCTION_RUNS:
        play(TRAINING_OFFER);
        break;
    case INTRODUCTION_OFFERS:
        // Answer 0 declines: he says so and the introduction ends without the menu. Any other
        // answer plays one more scene, after which the menu opens.
        if (capGetVariantKey() == 0) {
            capStartSequenceSlot(SLOT_DECLINED, CAP_PLAYBACK_IN_PLACE, 0);
            play(TRAINING_DECLINED);
            taskKill(task);
        } else {
            capStartSequenceSlot(SLOT_ACCEPTED, CAP_PLAYBACK_IN_PLACE, 0);
            play(INTRODUCTION_ACCEPTED);
        }
        break;
    case INTRODUCTION_IS_OVER:
        shootingGalleryTobrinStartTrainingMenu(false);
        taskKill(task);
        break;
    }
}
TaskDesc _gIntroductionTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _introductionTask);

} // namespace

// --- For the room

bool shootingGalleryTobrinIsTraining() {
    return _gTraining.isRunning;
}

void shootingGalleryTobrinForgetTraining() {
    _gTraining = {};
}

void shootingGalleryTobrinStartIntroduction() {
    brinShootingGalleryForgetMode();
    roomChildSpawn(_gIntroductionTaskDesc, 0, 0);
}

// During a course, or while Tobrin is outside, the door is reported as handled, so the room lets
// nobody through directly. That answer is also given to a mere query, but only a real request
// stores the passage and starts the task.
s32 shootingGalleryTobrinResolveGalleryExit(const RoomEventMsg& request) {
    const bool isOutside = gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT);
    if (!_gTraining.isRunning && !isOutside) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (!request.queryOnly) {
        _gPassage = request;
        _askToLeave(_gTraining.isRunning ? EXIT_ROOM_AFTER_QUESTION : EXIT_ROOM);
    }
    return ROOM_VARIANT_TRANSITION_HANDLED;
}

void shootingGalleryTobrinCheckGalleryExitInput() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Only for courses in which she walks. The others are stopped through
    // shootingGalleryTobrinRequestGalleryAbort().
    if (!_gTraining.isRunning || _gTraining.level < GALLERY_FIRST_LEVEL_WITH_WALKING || !player) {
        return;
    }
    // The barrier comes up only once the range's own view shows that she is inside; raised
    // earlier, it could shut her out.
    if (_gTraining.isExitBlocked && gGameSession->location.view == GALLERY_RANGE_VIEW) {
        brinShootingGallerySetTrainingBarrierLowered(false);
        _gTraining.isExitBlocked = false;
    }
    // An armed or charging power starts the wait afresh, so that steps made while fighting near
    // the door don't bring up the question. Once it is lowered, 60 frames count down and the 61st
    // may ask.
    if (gAttachmentState.mode == ATTACHMENT_MODE_ARMED || gAttachmentState.mode == ATTACHMENT_MODE_CHARGING) {
        _gTraining.exitCooldown = COOLDOWN_FRAMES;
    } else if (_gTraining.exitCooldown) {
        _gTraining.exitCooldown--;
    } else if (_isFree(player) && _wantsOut(player)) {
        _askToLeave(EXIT_COURSE);
    }
}

void shootingGalleryTobrinHandleGalleryAction() {
    constexpr s32 CAPTION_LOOK = 17;
    if (_gTraining.isRunning) {
        brinShootingGallerySignalAction();
    } else {
        capSpawnEventIfIdle(CAPTION_LOOK, CAP_EVENT_PAUSE_ACTORS);
    }
}

void shootingGalleryTobrinStartTobrinConversation() {
    using namespace gallery_scenes;
    constexpr Scene TALKS[] = {FIRST_TALK, SECOND_TALK, REPEATED_TALK};
    constexpr s32 LAST = 2;
    // Progress 0 gives the first talk, 1 the second, and from 2 on the repeated one. The stored
    // value stops at 2, so the index stays within TALKS.
    const s32 talk = std::min(gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_TALK_PROGRESS), LAST);
    gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_TALK_PROGRESS, std::min(talk + 1, LAST));
    play(TALKS[talk]);
}

// --- For the courses

void shootingGalleryTobrinBeginCourse(s32 level) {
    // Starts blocked, with the barrier still down, until she is seen in the range.
    _gTraining = {.level = level, .isRunning = true, .isExitBlocked = true};
}

void shootingGalleryTobrinFinishGalleryCourse() {
    _gTraining.isRunning = false;
    // Results follow here, so unlike the other ends this one doesn't drop the battle. What differs
    // by level is the way back: a walking course reopens the range, a standing one changes the
    // view.
    if (_gTraining.level >= GALLERY_FIRST_LEVEL_WITH_WALKING) {
        _openRange();
    } else {
        _leaveFixedView();
    }
    gAttachmentState.flags &= static_cast<u8>(~ATTACHMENT_FLAG_SWAP_LOCK);
    _fadeMusicOut();
}

void shootingGalleryTobrinRequestGalleryAbort() {
    constexpr s32 CAPTION_STOP = 29;
    // The last level ends without a question. Levels below the first one with walking ask, and for
    // those in between nothing happens here, because they are left by the door.
    if (_gTraining.level == GALLERY_LAST_LEVEL) {
        _gTraining.isRunning = false;
        _openRange();
        _dropBattle();
        _fadeMusicOut();
    } else if (_gTraining.level < GALLERY_FIRST_LEVEL_WITH_WALKING && !roomChild(_abortDecisionTask) &&
               !capIsBusy()) {
        capRunCommand(CAPTION_STOP, CAP_PLAYBACK_CLEAR_IF_UNSTARTED);
        if (capIsBusy()) { // else the last answer given elsewhere would count
            roomChildSpawn(_gAbortDecisionTaskDesc, 0, 0);
        }
    }
}
