// The first ride in the deep elevator: Kesra and her companion talk while the car shakes.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/scene_clips.h"
#include "shared/kit/creature_messages.h"
#include "stages/shelter/scene_updates.h"
#include "stages/shelter/shelter_areas.h"
#include "vantic/libgte.h"

namespace {

// --- The car

enum ShakePhase : s32 { CAR_RESTS, CAR_SHAKES, CAR_IS_TO_REST, CAR_CALMS_DOWN };
// Shared by the script, which sets it through _setShake, and by _shakeTask, which reads it each
// frame. The script asks for CAR_IS_TO_REST; the task itself goes on from there to CAR_CALMS_DOWN
// and CAR_RESTS.
s32 _gShake;

/// Its `killCountdown` is the time, `spawnArg1` the frames of calming down that are left.
void _shakeTask(Task* task) {
    // A sine from rsin reaches 4096, so the picture moves by at most 4096 / 1024 = 4 pixels up and
    // down. At time 15 the angle is 15 * 4096 / 60 = 1024, a quarter turn, which gives the full 4.
    constexpr s32 PERIOD = 60, STRENGTH = 1024;
    constexpr s32 CALMING_FRAMES = 20;
    // Shaking takes 60 frames for a swing, calming down 60 / 5 = 12.
    constexpr s16 STEP = 1, CALMING_STEP = 5;
    // A reference into the task, so the count lasts from one frame to the next.
    s32& left = task->spawnArg1.value;
    // Happens once. The time is left as it is, so the calming down goes on from the offset the car
    // has just then.
    if (_gShake == CAR_IS_TO_REST) {
        _gShake = CAR_CALMS_DOWN;
        left = CALMING_FRAMES;
    }
    s32 offset = rsin(task->killCountdown * FULL_TURN / PERIOD) / STRENGTH;
    if (_gShake == CAR_SHAKES) {
        task->killCountdown = static_cast<s16>(task->killCountdown + STEP);
    } else if (_gShake == CAR_CALMS_DOWN) {
        task->killCountdown = static_cast<s16>(task->killCountdown + CALMING_STEP);
        // The swing shrinks in proportion to the frames left: an offset of 4 with 10 of 20 frames
        // left becomes 2. In the last frame 4 * 1 / 20 is 0, so the picture does not jump when the
        // task ends.
        offset = offset * left / CALMING_FRAMES;
        if (--left == 0) {
            _gShake = CAR_RESTS;
        }
    } else {
        // Reached one frame after the calming down has ended, or when the skip script sets
        // CAR_RESTS in the middle of the shaking. Returning here keeps a last offset from being
        // written; shakeY is left to _endShake.
        taskKill(task);
        return;
    }
    gDisplayState.shakeY = static_cast<s16>(offset);
}
/// However it ends, the picture stands where it stood.
void _endShake(Task*) {
    gDisplayState.shakeY = 0;
}

void _setShake(s32 phase) {
    // Set before the task is spawned: if it found CAR_RESTS in its first frame, it would kill
    // itself.
    _gShake = phase;
    if (phase != CAR_SHAKES) {
        return;
    }
    // Row 1 of the table is _shakeTask. If no task can be had, the ride goes on without shaking,
    // and the later phases merely change _gShake.
    if (Task* const shake = taskSpawnFromTable(gActor142900TaskTable, 1, 0, 0)) {
        shake->release = _endShake;
    }
}

// --- The talk

SCENE_CLIPS(_gHers, PlayerClip, 48, "actor_142900", KESRA_PARTS, //
            (SHE_STANDS, _gElevatorPlayerStandClip),             //
            (SHE_BEGINS_TO_TALK, _gElevatorPlayerTalkStartClip), //
            (SHE_TALKS, _gElevatorPlayerTalkClip),               //
            (SHE_HAS_TALKED, _gElevatorPlayerTalkEndClip),       //
            (SHE_ASKS, _gElevatorPlayerAskClip),                 //
            (SHE_LISTENS, _gElevatorPlayerListenClip),           //
            (SHE_NODS, _gElevatorPlayerNodClip),                 //
            (SHE_LOOKS_UP, _gElevatorPlayerLookUpClip),          //
            (SHE_REACTS, _gElevatorPlayerReactClip));
SCENE_CLIPS(_gHis, CompanionClip, 48, "actor_142900", 20,       //
            (HE_STANDS, _gElevatorDarroStandClip),              //
            (HE_BEGINS_TO_TALK, _gElevatorDarroTalkStartClip),  //
            (HE_TALKS, _gElevatorDarroTalkClip),                //
            (HE_HAS_TALKED, _gElevatorDarroTalkEndClip),        //
            (HE_EXPLAINS, _gElevatorDarroExplainClip),          //
            (HE_LISTENS, _gElevatorDarroListenClip),            //
            (HE_NODS, _gElevatorDarroNodClip),                  //
            (HE_SHAKES_HIS_HEAD, _gElevatorDarroShakeHeadClip), //
            (HE_LOOKS_AROUND, _gElevatorDarroLookAroundClip),   //
            (HE_POINTS, _gElevatorDarroPointClip),              //
            (HE_ANSWERS, _gElevatorDarroAnswerClip),            //
            (HE_RESTS, _gElevatorDarroRestClip));

/// To both sides of where one comes into the car.
constexpr ActorTransform _gHerPlace = {{11500, 0, -800, 0}, {}},
                         _gHisPlace = {{11500, 0, -200, 0}, {0, 2048, 0, 0}};
// The script starts SOUND_CAR together with the shaking, and both scripts have to stop it;
// SOUND_ARRIVES is only started.
constexpr s32 SOUND_CAR = 0x541A0003, SOUND_ARRIVES = 0x541A0001;
// Sent once, after both have been placed and before the picture fades back in.
constexpr s32 ROOM_OPENS_DOORS = 5100; // a message of this room

// Expands to several script rows separated by commas, without one at the end, so it stands in a
// script like a single row. The wait gives the first clip its time before the talking clip
// replaces it.
#define HE_SAYS_IT he(HE_BEGINS_TO_TALK), scriptWait(9), he(HE_TALKS), scriptPause(), he(HE_HAS_TALKED)
#define SHE_SAYS_IT                                                                                          \
    she(SHE_BEGINS_TO_TALK), scriptWait(14), she(SHE_TALKS), scriptPause(), she(SHE_HAS_TALKED)

void _reloadElevatorHall() {
    if (!sceneIsShownAlone()) {
        // The updates and the companion's schedule are written before roomLeave, so they are in
        // place when the hall is entered again. A scene shown alone changes nothing and stays
        // where it is.
        areaApplySavedUpdates(gShelterB2ElevatorSceneSavedAreaUpdates);
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
        roomLeave({.roomState = 1, .area = area::ShelterB2ElevatorHall, .warp = 2});
    }
}

} // namespace

// clang-format off
EvsCommand gActor142900ElevatorFirstVisitScript[] = {
    scriptCaptions(1), scriptFadeOut(1), scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis),
    scriptHideWeapons(SCRIPT_BOTH), scriptAt(PLAYER, &_gHerPlace),
    scriptAt(COMPANION, &_gHisPlace), she(SHE_STANDS), he(HE_STANDS),
    scriptPause(), scriptTell(GAME_TASK_SLOT_ROOM, ROOM_OPENS_DOORS), scriptFadeBack(30), scriptPause(),
    scriptRun(_setShake, CAR_SHAKES), scriptSound(SOUND_CAR),

    SHE_SAYS_IT, he(HE_LISTENS), scriptPause(), HE_SAYS_IT, she(SHE_ASKS), scriptPause(), he(HE_EXPLAINS),
    scriptPause(), she(SHE_LISTENS), HE_SAYS_IT, scriptPause(), she(SHE_REACTS), scriptPause(),
    he(HE_SHAKES_HIS_HEAD), scriptPause(), SHE_SAYS_IT, he(HE_ANSWERS), scriptPause(), she(SHE_NODS),
    he(HE_NODS), scriptPause(),

    // They are there.
    scriptRun(_setShake, CAR_IS_TO_REST), scriptSoundStop(SOUND_CAR, 20),
    scriptSound(SOUND_ARRIVES), she(SHE_LOOKS_UP), he(HE_LOOKS_AROUND), scriptPause(), he(HE_POINTS),
    scriptPause(), scriptFadeOut(30), scriptWait(30), scriptRestoreWeapons(SCRIPT_BOTH), scriptEndSkipping(),
    scriptRun(_reloadElevatorHall), scriptWait(60), scriptLetGo(COMPANION), scriptLetGo(), scriptEnd(),
};
// Sets CAR_RESTS at once instead of calming down, which is harmless if the shaking has not begun.
// It runs _reloadElevatorHall too, so the story stands the same after skipping; the scene itself
// ends skipping before that call, so it is not made twice.
EvsCommand gActor142900ElevatorFirstVisitSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(_setShake, CAR_RESTS), scriptCleanUp(),
    scriptSoundStop(SOUND_CAR, 8), scriptCaptions(2), scriptRestoreWeapons(SCRIPT_BOTH),
    scriptRun(_reloadElevatorHall), scriptWait(60), scriptLetGo(COMPANION), scriptLetGo(), scriptEnd(),
};
// clang-format on

TaskDesc gActor142900TaskTable[] = {taskRow(TASK_PRIORITY_PROP, taskKill),
                                    taskRow(TASK_PRIORITY_CONTROLLER, _shakeTask), TASK_ROW_END};
