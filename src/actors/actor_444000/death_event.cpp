// The incinerator's glutton is dead: an alarm, and it burns here. On the lift she watches it sink, else she
// fights on with nobody until it has melted.
#include "actors/actor_341900/incinerator_stage.h"
#include "actors/shelter_scenes.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_script.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/kit/creature.h"
#include "shared/scene/scene_task.h"
#include "stages/shelter/shelter_rooms.h"

using namespace incinerator_stage;

namespace {

// Plays the scene that follows the glutton's death, as one task whose spawn argument picks the
// pair of scripts. On the lift the script starts as soon as the work is allocated; elsewhere the
// task first counts the melting out, ends the battle and gives her a moment to stand. The work
// keeps the scene's phase and one Ending, which the task and the functions called by the scripts
// share. Both scenes finish in _burn, which sets the room on fire and kills the task.
struct EventWork {
    ScenePhase phase;
    Ending ending;
};

// --- What the scripts ask for

Ending& _ending() {
    // The scripts call plain functions without a task, so the work is reached through whichever
    // task conducts the scene. It has to be one with an EventWork.
    return workOf<EventWork>(sceneConductor()).ending;
}
void _endBattle() {
    stageEndBattle(_ending());
}
void _soundAlarm() {
    stageSoundAlarm(_ending());
}
void _stand() {
    constexpr s32 BLEND_FRAMES = 10;
    scenePlayerStands(BLEND_FRAMES);
}
void _watch() {
    constexpr s32 BLEND_FRAMES = 10;
    scriptEndEffects();
    scenePlayerPlays(gHerEndingClips, SHE_LOOKS_DOWN, BLEND_FRAMES);
}
void _hearAlarm() {
    scenePlayerPlays(gHerEndingClips, SHE_LISTENS);
    _soundAlarm();
}
void _sendChasersAway() {
    glutton::tellChasers(glutton::CHASERS_VANISH);
}
void _showFire() {
    shelterB3GarbageIncineratorShowFire(INCINERATOR_PIT_AS_IT_IS);
}

// --- Both ends

// clang-format off
EvsCommand _gActor444000DescentScript[] = {
    scriptSkipKeepsSound(), scriptCaptions(8), scriptRun(_watch), scriptPause(), scriptPause(), scriptPause(),

    scriptViewBack(), scriptRun(_endBattle), scriptPause(), scriptWait(20), scriptRun(_hearAlarm),
    scriptPause(),

    scriptRun(scenePlayerHide), scriptRun(_stand), scriptPause(), scriptRun(scenePlayerShow),

    scriptViewBack(), scriptWait(15), scriptRun(_showFire), scriptBlendPictures(true), scriptWait(15),
    scriptBlendPictures(false), scriptPause(), scriptWait(15), scriptLetGo(), scriptEnd(),
};
// A skip can come before or after the full script has run _endBattle and _soundAlarm; both get the
// same Ending either way. It may also cut the melting short, hence the message that puts the
// glutton into its melted state.
EvsCommand _gActor444000DescentSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptViewBack(), scriptRun(_showFire),
    scriptRun(stageTellGlutton, GLUTTON_IS_MELTED), scriptRun(scenePlayerShow), scriptWait(2),
    scriptBlackBack(), scriptWait(8), scriptCleanUp(), scriptRun(_endBattle), scriptWait(15),
    scriptRun(_soundAlarm), scriptLetGo(), scriptEnd(),
};

// Doesn't call _endBattle: the task has done so on leaving IT_MELTS, before this script starts.
EvsCommand _gActor444000PostBossAlertScript[] = {
    scriptSkipKeepsSound(), scriptCaptions(4), scriptRun(_stand), scriptRun(_soundAlarm),
    scriptRun(_sendChasersAway), scriptRun(scenePlayerHide), scriptPause(), scriptPause(), scriptPause(),
    scriptRun(scenePlayerShow),

    scriptViewBack(), scriptWait(15), scriptRun(_showFire), scriptBlendPictures(true), scriptWait(15),
    scriptBlendPictures(false), scriptPause(), scriptMusicStop(60), scriptLetGo(), scriptEnd(),
};
EvsCommand _gActor444000PostBossAlertSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(_sendChasersAway), scriptViewBack(), scriptRun(_showFire),
    scriptRun(scenePlayerShow), scriptWait(2), scriptBlackBack(), scriptWait(8), scriptCleanUp(),
    scriptMusicStop(10), scriptRun(_soundAlarm), scriptLetGo(), scriptEnd(),
};
// clang-format on

void _burn(Task* scene) {
    // The task goes last, since the scene's work belongs to it.
    gShelterB3GarbageIncineratorDoorEventSuspended = false;
    shelterB3GarbageIncineratorSetOnFire();
    taskKill(scene);
}
// This path skips IT_MELTS, where the other one changes her control, so begin has to do it.
constexpr ConductedScene _gOnLift = {.script = _gActor444000DescentScript,
                                     .skipScript = _gActor444000DescentSkipScript,
                                     .cues = {},
                                     .begin = [](Task*) { playerActorSetScriptedControl(false); },
                                     .end = _burn};
constexpr ConductedScene _gOnItsWay = {.script = _gActor444000PostBossAlertScript,
                                       .skipScript = _gActor444000PostBossAlertSkipScript,
                                       .cues = {},
                                       .end = _burn};

// --- Its task. The argument: whether it has died on the lift. `killCountdown`: frames.

enum Step : s32 { BEGINS, IT_MELTS, SHE_STANDS, PLAYS };

bool _isHeld() {
    // While this holds, no state runs and no counter moves: the 700 frames of melting don't
    // include time spent in a menu.
    return gGameSession->sceneUpdatesPaused || gAttachmentState.menuOpen || gSceneCombatState.actorControl;
}

void _eventTask(Task* task) {
    constexpr s16 MELTS_FRAMES = 700, STANDS_FRAMES = 20;
    const bool isOnLift = task->spawnArg1.value;
    if (_isHeld()) {
        return;
    }
    switch (task->state) {
    case BEGINS:
        // The allocation stands last, so it is tried only once the other two conditions are met.
        // If it fails, the task stays in BEGINS and tries again next frame.
        if (gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN && !gDisplayState.pendingMode &&
            enemyAllocWork<EventWork>(nullptr, task)) {
            task->state = isOnLift ? PLAYS : IT_MELTS;
        }
        break;
    case IT_MELTS:
        // Counts first and compares with >, so the step comes in the 701st frame that isn't held.
        if (++task->killCountdown > MELTS_FRAMES) {
            playerActorSetScriptedControl(false);
            stageEndBattle(workOf<EventWork>(task).ending);
            // SHE_STANDS uses the same counter and would be over at once without this.
            task->killCountdown = 0;
            task->state = SHE_STANDS;
        }
        break;
    case SHE_STANDS:
        if (++task->killCountdown > STANDS_FRAMES) {
            task->state = PLAYS;
        }
        break;
    case PLAYS:
        // The scene's end kills this task, so nothing may touch it or its work after this call.
        sceneConduct(task, workOf<EventWork>(task).phase,
                     isOnLift ? _gOnLift : _gOnItsWay); // it may end here
        break;
    }
}

} // namespace

TaskDesc gActor444000IncineratorEventTaskDesc = taskRow(TASK_PRIORITY_PROP, _eventTask);
