// Tobrin's offer of a course: she picks a song, a weapon and a course, and is sent into the range.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/menus/menu_root.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/flow/stagemode.h"
#include "main/frame/displaymode.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/services/jukebox.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"

namespace {

using namespace gallery_scenes;

/// What he says.
enum Slot : s32 {
    SLOT_ACCEPTED = 7,
    SLOT_DECLINED = 8,
    SLOT_MUSIC = 9,
    SLOT_WEAPON = 10,
    SLOT_LEVEL = 11, // followed by one for each course
    SLOT_FIRST_OFFER = 21,
    SLOT_FIRST_ACCEPTED = 24,
    SLOT_FIRST_DECLINED = 25,
    SLOT_OFFER = 28,
};

/// Since the program began. Before the first one he speaks differently.
s32 _gCoursesBegun;

void _say(s32 slot) {
    capStartSequenceSlot(slot, CAP_PLAYBACK_IN_PLACE, 0);
}
// The choice turns only on whether a course was begun before. The count rises when he sends her
// off, so declining, however often, leaves him with the first wording.
void _say(Slot first, Slot later) {
    _say(_gCoursesBegun ? later : first);
}

// --- Which course? He waits with her, nods, and rests again. killCountdown: frames until then.

constexpr s16 NOD_AFTER = 27, REST_AFTER = 22;

void _tobrinPlays(s32 clip) {
    if (Task* const tobrin = sceneFindPlacedActor(GALLERY_TOBRIN)) {
        taskMessageDispatch(tobrin, ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(scriptPose(clip)), 0);
    }
}

enum TobrinClip : s32 { TOBRIN_RESTS = 18, TOBRIN_ASKS_LEVEL = 23, TOBRIN_NODS = 24 };

// The countdown starts at 27 + 22 = 49. After 27 calls of _nodOrRest it stands at 22 and he nods;
// after 22 more it is 0 and he rests.
void _askLevel(Task* menu) {
    playerActorPlayArmed(PLAYER_ANIMATION_AIM_IDLE, 0);
    _tobrinPlays(TOBRIN_ASKS_LEVEL);
    menu->killCountdown = NOD_AFTER + REST_AFTER;
    _say(SLOT_LEVEL);
}

/// Unless she has answered before.
void _nodOrRest(Task* menu) {
    // Zero means that nothing is pending: either he rests already or _takeLevel has ended the
    // wait. Without this return the count would run on below zero.
    if (menu->killCountdown == 0) {
        return;
    }
    menu->killCountdown--;
    if (menu->killCountdown == REST_AFTER) {
        _tobrinPlays(TOBRIN_NODS);
    } else if (menu->killCountdown == 0) {
        _tobrinPlays(TOBRIN_RESTS);
    }
}

// Anything outside the courses becomes course 1, so the result can be added to SLOT_LEVEL and,
// less one, handed on as a course index. A key of 0 gives level 1 and thus index 0.
s32 _chosenLevel() {
    const s32 level = capGetVariantKey();
    return level >= 1 && level <= BRIN_SHOOTING_GALLERY_COURSES ? level : 1;
}

// --- Step by step. spawnArg1: whether he asks first; spawnArg2: the course.

/// Nothing else happens in the room between his questions.
void _holdScene() {
    gGameSession->eventState = 1;
}

void _begin(Task* task) {
    if (shootingGalleryTobrinIsTraining()) {
        taskKill(task);
    } else if (task->spawnArg1.value) {
        _say(SLOT_FIRST_OFFER, SLOT_OFFER);
        play(OFFER_MENU);
    } else {
        play(PREPARE_MENU);
    }
}

// Where no question was put there is no answer to read, and the steps simply go on to the music.
// Otherwise key 0 declines and ends the task here; any other key accepts.
void _hearAnswer(Task* task) {
    if (!task->spawnArg1.value) {
        return;
    }
    if (capGetVariantKey() == 0) {
        _say(SLOT_FIRST_DECLINED, SLOT_DECLINED);
        play(TRAINING_DECLINED);
        taskKill(task);
    } else {
        _say(SLOT_FIRST_ACCEPTED, SLOT_ACCEPTED);
        play(WAIT_FOR_ACCEPTANCE);
    }
}

void _askMusic(Task*) {
    _holdScene();
    _say(SLOT_MUSIC);
}
void _askWeapon(Task*) {
    _say(SLOT_WEAPON);
}

TaskDesc _gWeaponMenuTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, menuRootTask);
void _openWeaponMenu(Task*) {
    displayQueueModeTask(&_gWeaponMenuTaskDesc, MENU_ROOT_GALLERY, nullptr, STAGE_ENTRY_RELOAD);
}

// The level is kept in spawnArg2 because the two steps after this one need it again. Clearing the
// countdown keeps a late nod from breaking into the next scene. For level 2 he says slot 11 + 2 =
// 13.
void _takeLevel(Task* task) {
    const s32 level = _chosenLevel();
    task->spawnArg2 = level;
    task->killCountdown = 0;
    brinShootingGalleryPrepareTrainingLoadout(level);
    _say(SLOT_LEVEL + level);
    play(CONFIRM_COURSE);
}

// Levels 1 and 2 start with the fixed view, 3 to 5 with free movement. The course itself begins
// only in the next step, when this scene is over.
void _sendHer(Task* task) {
    const s32 level = task->spawnArg2.value;
    _gCoursesBegun++;
    gAttachmentState.flags |= ATTACHMENT_FLAG_SWAP_LOCK;
    shootingGalleryTobrinBeginCourse(level);
    play(level >= GALLERY_FIRST_LEVEL_WITH_WALKING ? START_FREE_MOVEMENT : START_FIXED_VIEW);
}

void _beginCourse(Task* task) {
    gGameSession->flowFlags &= static_cast<u8>(~GAME_SESSION_FLOW_REEQUIP_WEAPON);
    // Levels count from 1, courses here from 0: level 5 starts course 4.
    brinShootingGalleryStartCourse(task->spawnArg2.value - 1);
    // This was the last step, and the state already points past the end of the table, so the task
    // must not run again.
    taskKill(task);
}

bool _sceneIsOver() {
    return !isPlaying() && !capIsBusy();
}
bool _hasSpoken() {
    return !capIsBusy();
}

/// Each step is taken as soon as what came before it is over.
struct Step {
    bool (*isDue)();
    void (*take)(Task* menu);
};
// The task's state is the index into this table, so the order is the course of the conversation.
// Each condition waits for what the row before it set going: _askLevel, for instance, waits for
// the room to be quiet again after the weapon menu.
constexpr Step _gSteps[] = {
    {_hasSpoken, _begin},      {_sceneIsOver, _hearAnswer},
    {_sceneIsOver, _askMusic}, {_hasSpoken, [](Task*) { jukeboxOpen(); }},
    {roomIsQuiet, _askWeapon}, {_hasSpoken, _openWeaponMenu},
    {roomIsQuiet, _askLevel},  {_hasSpoken, _takeLevel},
    {_sceneIsOver, _sendHer},  {_sceneIsOver, _beginCourse},
};

// At most one step is taken in a call. The state moves on before the step runs, so no step is
// taken twice.
void _trainingMenuTask(Task* task) {
    _nodOrRest(task);
    const Step& step = _gSteps[task->state];
    if (step.isDue()) {
        task->state++;
        step.take(task);
    }
}
TaskDesc _gTrainingMenuTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _trainingMenuTask);

} // namespace

bool shootingGalleryTobrinOffersTraining() {
    return roomChild(_trainingMenuTask) != nullptr;
}

void shootingGalleryTobrinStartTrainingMenu(bool isOffer) {
    // One conversation at a time: a second request while he is still asking changes nothing, not
    // even whether he asks first.
    if (!roomChild(_trainingMenuTask)) {
        roomChildSpawn(_gTrainingMenuTaskDesc, isOffer, 0);
    }
}
