// The incinerator's pit shuts: its doors close over the glutton, which sinks, or over what is left of it.
#include "actors/actor_341900/incinerator_stage.h"
#include "actors/shelter_scenes.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/timed_caption.h"
#include "shared/scene/heroine.h"
#include "shared/scene/scene_task.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

using namespace incinerator_stage;

namespace {

CY_MODEL_FLAT("actor_444000_model_1C814", gActor444000Model1C814, 1);
CY_MODEL_FLAT("actor_444000_model_1D36C", gActor444000Model1D36C, 1);
TaskDesc _gDoors[] = {taskRowWithModel(TASK_PRIORITY_PROP, stageDoorTask, &gActor444000Model1C814),
                      taskRowWithModel(TASK_PRIORITY_PROP, stageDoorTask, &gActor444000Model1D36C)};

constexpr EvsSceneKey _gSceneKey = {4, 20, 11};

struct SceneWork {
    ScenePhase phase;
    Ending ending;
    // doors[0] is the western half, doors[1] the eastern. The glutton stays null when the pit
    // shuts without it.
    Task *glutton, *doors[2];
    s16 width; // of the glutton, between the doors
    // Counts how long she has stood still in _walkBack() or, without the glutton, how long the
    // doors have been closing. A scene takes one way or the other, so the two uses don't meet.
    s16 frames;
    u8 viewBefore;
    bool areDoorsHeard;
};
SceneWork& _workOf(const Task* scene) {
    return workOf<SceneWork>(scene);
}

// --- The doors, from both sides

constexpr s32 MIDDLE = 14000, HALF_PIT = 2800, DOOR_STEP = 5;

/// So far from the middle. What shakes moves along the other way, too.
void _placeDoors(const Task* scene, s32 apart, s32 shake = 0) {
    constexpr s32 Y = 20, Z = -18000; // just below the floor
    constexpr s16 EASTWARD = 0, WESTWARD = 2048;
    // The clamp keeps a half from growing past its full 2800 when `apart` has run below 0. At 1500
    // apart a half reaches 1300, which stageSlide() makes 1901 of 4096.
    const s32 reach = HALF_PIT - std::max(apart, 0);
    const auto& [west, east] = _workOf(scene).doors;
    stagePlace(west, {MIDDLE - HALF_PIT, Y, Z + shake});
    stageSlide(west, EASTWARD, reach, HALF_PIT);
    stagePlace(east, {MIDDLE + HALF_PIT, Y, Z - shake});
    stageSlide(east, WESTWARD, reach, HALF_PIT);
}
void _showDoors(const Task* scene, bool areShown) {
    for (Task* const door : _workOf(scene).doors) {
        stageShow(door, areShown);
    }
}
void _removeDoors(Task* scene) {
    for (Task*& door : _workOf(scene).doors) {
        stageEnd(door);
    }
}

void _hearDoors(const Task* scene, bool areHeard) {
    constexpr s32 SOUND_DOORS = 0x5428000B, DIES_AWAY = 1;
    bool& wereHeard = _workOf(scene).areDoorsHeard;
    if (areHeard) {
        // Asked for again even if it has been heard already: without the glutton this happens at
        // the start and once more when she turns to look.
        sndEvtRequestScriptStart(SOUND_DOORS);
    } else if (wereHeard) {
        // Stopped just once, since the flag falls below. A scene that stands still while she burns
        // comes by here on every run.
        sndEvtRequestScriptStop(SOUND_DOORS, DIES_AWAY);
    }
    wereHeard = areHeard;
}

// --- The stage

enum StageCue : s32 { IT_SINKS = 1, IT_IS_ALONE, DOORS_SHAKE, DOORS_MEET };

/// It is taller than the lift lies deep, so it has to go on down.
constexpr VECTOR3 IT_STARTS = {MIDDLE, 2000, -16600}, IT_IS_DEEP = {MIDDLE, 4300, -16600};

void _squeeze(SceneWork& work) {
    constexpr s16 STEP = 4;
    // The width carries on from cue to cue, so the glutton narrows without a jump when the picture
    // changes: 256 frames after _sink() began it is 3072, three quarters. Nothing but the first
    // frame of _sink() sets it back to ONE.
    work.width = static_cast<s16>(work.width - STEP);
    stageSqueeze(work.glutton, work.width);
}

bool _sink(Task* scene, s32 frame) {
    constexpr s32 FAR_APART = 2500, STEP = 14, CRIES_AFTER = 60, BLEND_FRAMES = 10;
    SceneWork& work = _workOf(scene);
    if (frame == 0) {
        stageShow(work.glutton, true);
        _showDoors(scene, true);
        work.width = ONE;
    } else if (frame == CRIES_AFTER) {
        stagePlay(work.glutton, glutton::CLIP_CALLS, BLEND_FRAMES);
    }
    _squeeze(work);
    // Frames count from 0, so the first one already moves a step: 2495 apart. By frame 499 the
    // doors have met, and _placeDoors() holds them there.
    _placeDoors(scene, FAR_APART - (frame + 1) * DOOR_STEP);
    // Down is positive y. The 2300 units take 165 frames at 14 each, and std::min() cuts the last
    // step short, from 4310 to 4300.
    stagePlace(work.glutton,
               {IT_STARTS.vx, std::min(IT_STARTS.vy + (frame + 1) * STEP, IT_IS_DEEP.vy), IT_STARTS.vz});
    return true;
}

bool _beAlone(Task* scene, s32 frame) {
    SceneWork& work = _workOf(scene);
    if (frame == 0) {
        _showDoors(scene, false);
        stagePlay(work.glutton, glutton::CLIP_STANDS);
        // Put at the bottom outright, however far _sink() had come when this cue took its place.
        stagePlace(work.glutton, IT_IS_DEEP);
    }
    _squeeze(work);
    return true;
}

bool _shakeDoors(Task* scene, s32 frame) {
    constexpr s32 APART = 1500, WAY = 20;
    SceneWork& work = _workOf(scene);
    if (frame == 0) {
        _showDoors(scene, true);
        stagePlace(work.glutton, IT_IS_DEEP);
    }
    _squeeze(work);
    // The closing starts afresh from 1500 and doesn't go on from where _sink() stopped. On even
    // frames the halves are 20 off their line, in opposite directions, and on odd ones back on it,
    // which makes the rattle.
    _placeDoors(scene, APART - (frame + 1) * DOOR_STEP, gDisplayState.animFrame & 1 ? 0 : WAY);
    return true;
}

bool _meet(Task* scene, s32 frame) {
    constexpr s32 APART = 100;
    // Falls from 95 to 0 in 20 frames. The last of them still places the doors, then shakes the
    // room and ends the cue, so the shake comes once and the doors stay shut until the script
    // removes them.
    const s32 apart = APART - (frame + 1) * DOOR_STEP;
    if (frame == 0) {
        _showDoors(scene, true);
    }
    _placeDoors(scene, apart);
    if (apart > 0) {
        return true;
    }
    stageShake();
    return false;
}

// --- Kesra

enum HerCue : s32 {
    // Numbered from 1, because the scripts use cue 0 to clear a track.
    SHE_IS_BEYOND_PIT = 1,
    SHE_WALKS_BACK,
    SHE_STANDS_THERE,
    SHE_TURNS,
    SHE_WAITS,
    SHE_IS_HOT,
    SHE_HEARS_ALARM,
};
constexpr ActorTransform _gBeyondPit = {{15000, 0, -24500, 0}, {}}, _gAtExit = {{13700, 0, -21600, 0}, {}};

void _beginHers(Task*) {
    scriptEndEffects();
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gBeyondPit);
}
/// Once she is there, she looks down for a while.
bool _walkBack(Task* scene, s32 frame) {
    constexpr s16 LOOKS_AFTER = 11;
    s16& frames = _workOf(scene).frames;
    if (frame == 0) {
        // Reset here, as the count must start when she arrives and not when the scene does.
        frames = 0;
        tellHeroine(GAME_ACTOR_MESSAGE_MOVE_TO, &_gAtExit);
        return true;
    }
    // While she walks, the count isn't touched, because || stops at the first true. She then
    // stands for ten frames, and on the eleventh the clip starts.
    if (isHeroineOnHerWay() || ++frames < LOOKS_AFTER) {
        return true;
    }
    scenePlayerPlays(gHerEndingClips, SHE_LOOKS_DOWN);
    return false;
}
// A table of cues needs plain functions, so the clip is a template argument and not a parameter.
template <HerEndingClip CLIP> void _plays(Task*) {
    scenePlayerPlays(gHerEndingClips, CLIP, 10);
}

// --- The scene

enum Track : s32 { HER, STAGE };
constexpr SceneCue _gCues[] = {
    {HER, SHE_IS_BEYOND_PIT, _beginHers},
    {HER, SHE_WALKS_BACK, _walkBack},
    {HER, SHE_STANDS_THERE,
     [](Task*) {
         // Brings her to the same end as _walkBack() at once, in case the cut comes before she has
         // arrived.
         tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gAtExit);
         scenePlayerPlays(gHerEndingClips, SHE_LOOKS_DOWN);
     }},
    {HER, SHE_TURNS, _plays<SHE_TURNS_AWAY>},
    {HER, SHE_WAITS, [](Task*) { scenePlayerStands(0); }},
    {HER, SHE_IS_HOT, _plays<SHE_SHIELDS_HER_FACE>},
    {HER, SHE_HEARS_ALARM,
     [](Task* scene) {
         scenePlayerPlays(gHerEndingClips, SHE_LISTENS);
         // Goes through the same flag as _soundAlarm() of the skip script, so skipping after this
         // cue doesn't sound it twice.
         stageSoundAlarm(_workOf(scene).ending);
     }},
    {STAGE, IT_SINKS, _sink},
    {STAGE, IT_IS_ALONE, _beAlone},
    {STAGE, DOORS_SHAKE, _shakeDoors},
    {STAGE, DOORS_MEET, _meet},
};

// Script commands call functions without arguments, so the scene is looked up at that moment. If
// none is being conducted, nothing happens.
template <void (*ACT)(Task*)> void _inScene() {
    if (Task* const scene = sceneConductor()) {
        ACT(scene);
    }
}
void _removeGlutton(Task* scene) {
    stageEnd(_workOf(scene).glutton);
}
void _endBattle(Task* scene) {
    stageEndBattle(_workOf(scene).ending);
}
void _soundAlarm(Task* scene) {
    stageSoundAlarm(_workOf(scene).ending);
}
void _shutPit() {
    shelterB3GarbageIncineratorShowFire(INCINERATOR_PIT_IS_SHUT);
}

/// Start leaves all as the scene does.
void _finishSkipped() {
    // The cues go first: a _walkBack() still running could otherwise start her clip after she has
    // been placed.
    sceneDropCues();
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gAtExit);
    scenePlayerStands(0);
    // The script hides her for a while near its end, and a skip may fall into just that time.
    scenePlayerShow();
}

// Both scripts come to rest in this view, so a skipped scene ends on the same picture as a watched
// one.
constexpr u8 VIEW_AT_PIT = 8;
// clang-format off
EvsCommand _gScript[] = {
    scriptSkipKeepsSound(), scriptCaptions(7), scriptPause(),

    scriptCue(HER, SHE_IS_BEYOND_PIT), scriptCue(STAGE, IT_SINKS), sceneSelect(&_gSceneKey),
    sceneLoadSound(), scriptPause(), scriptWait(2), scenePlay(), scriptPause(),

    scriptCue(HER, SHE_WALKS_BACK), scriptPause(), scriptCue(STAGE, IT_IS_ALONE),
    scriptCue(HER, SHE_STANDS_THERE), scriptPause(), scriptCue(STAGE, DOORS_SHAKE), scriptPause(),
    scriptCue(HER, SHE_IS_HOT), scriptPause(), scriptCue(HER, SHE_TURNS), scriptPause(),

    scriptRun(_inScene<_removeGlutton>), scriptCue(STAGE, DOORS_MEET), scriptMusicStop(240), scriptPause(),
    scriptPause(), scriptCue(HER, SHE_WAITS), sceneFinish(), scriptCue(STAGE, 0),
    scriptRun(_inScene<_removeDoors>), scriptPause(),

    scriptRun(_inScene<_endBattle>), scriptWait(20), scriptCue(HER, SHE_HEARS_ALARM), scriptPause(),
    scriptRun(scenePlayerHide), scriptPause(), scriptRun(scenePlayerShow), scriptCue(HER, SHE_WAITS),
    scriptWait(15), scriptRun(_shutPit), scriptView(VIEW_AT_PIT), scriptBlendPictures(true), scriptWait(15),
    scriptBlendPictures(false), scriptPause(),

    scriptCue(HER, 0), scriptRun(shelterB3GarbageIncineratorSetExitCollisionWalls), scriptWait(15),
    scriptLetGo(), scriptEnd(),
};
// Everything is changed behind black: pit, heroine, puppet, doors and walls, and then the view. It
// may start at any point of the main script, so its steps have to bear repeating: stageEnd()
// passes over what is gone, and the Ending flags hold back a second battle's end or alarm. Those
// two need the scene's work, so they come before the clean-up.
EvsCommand _gSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(_shutPit), scriptRun(_finishSkipped),
    scriptRun(_inScene<_removeGlutton>), scriptRun(_inScene<_removeDoors>),
    scriptRun(shelterB3GarbageIncineratorSetExitCollisionWalls), sceneCancel(), scriptView(VIEW_AT_PIT),
    scriptWait(2), scriptBlackBack(), scriptWait(8), scriptMusicStop(10), scriptRun(_inScene<_endBattle>),
    scriptWait(15), scriptRun(_inScene<_soundAlarm>), scriptCleanUp(), scriptLetGo(), scriptEnd(),
};
// clang-format on

constexpr u8 PIT_IS_SHUT = 2; // of incineratorExitPhase
void _end(Task* scene) {
    shelterB3GarbageIncineratorSetOnFire();
    gGameSession->incineratorExitPhase = PIT_IS_SHUT;
    // Must be the last step, since the work goes with the task.
    taskKill(scene);
}
constexpr ConductedScene _gScene = {.script = _gScript,
                                    .skipScript = _gSkipScript,
                                    .cues = _gCues,
                                    .begin = [](Task*) { playerActorSetScriptedControl(false); },
                                    .end = _end};

// --- Without the glutton it burns already. She goes on, and looks round only at the end.

enum Step : s32 { BEGINS, PLAYS, DOORS_CLOSE, SHE_LOOKS, DOORS_ARE_SEEN, DOORS_ARE_SHUT, IS_OVER };

void _closeDoors(Task* scene) {
    constexpr s32 FAR_APART = 2500;
    constexpr u8 VIEW_BESIDE = 15;
    _showDoors(scene, gGameSession->location.view != VIEW_BESIDE);
    // Counts and places in one go, so this may run just once a frame. After 421 frames the doors
    // are 395 apart, after 484 they are 80 apart.
    _placeDoors(scene, FAR_APART - ++_workOf(scene).frames * DOOR_STEP);
}

s32 _closeAlone(Task* scene, s32 step) {
    constexpr s16 CLOSE_FRAMES = 421, LOOK_FRAMES = 2, SEEN_FRAMES = 61, CRASH_FRAMES = 2;
    constexpr u8 VIEW_OF_DOORS = 33;
    constexpr s32 SOUND_CRASH = 0x5428000C, BLEND_FRAMES = 10;
    SceneWork& work = _workOf(scene);
    // Once shut, the doors are gone and `frames` counts towards the crash instead, so the closing
    // must not touch it any more.
    if (step != DOORS_ARE_SHUT) {
        _closeDoors(scene);
    }
    switch (step) {
    case DOORS_CLOSE:
        if (work.frames < CLOSE_FRAMES) {
            return step;
        }
        // Kept before the look at the doors changes the view, so that the player gets the same one
        // back afterwards.
        work.viewBefore = gGameSession->location.view;
        scenePlayerStands(BLEND_FRAMES);
        _hearDoors(scene, true);
        return SHE_LOOKS;
    case SHE_LOOKS:
        // The limits add up, because the count runs on through three steps: she stops at 421, the
        // view changes at 423, and the doors vanish at 484.
        if (work.frames < CLOSE_FRAMES + LOOK_FRAMES) {
            return step;
        }
        wantedView() = VIEW_OF_DOORS;
        return DOORS_ARE_SEEN;
    case DOORS_ARE_SEEN:
        if (work.frames < CLOSE_FRAMES + LOOK_FRAMES + SEEN_FRAMES) {
            return step;
        }
        _removeDoors(scene);
        wantedView() = work.viewBefore;
        _shutPit();
        stageTellGlutton(GLUTTON_HIDES);
        // From here the count starts over, for the two frames until the crash.
        work.frames = 0;
        return DOORS_ARE_SHUT;
    default:
        // Reached in DOORS_ARE_SHUT. The first run merely counts; the second stops the rumble,
        // crashes, puts up the exit walls, gives her back to the player and notes the phase for
        // the session.
        if (++work.frames == CRASH_FRAMES) {
            _hearDoors(scene, false);
            sndEvtRequestScriptStart(SOUND_CRASH);
            stageShake();
            shelterB3GarbageIncineratorSetExitCollisionWalls();
            tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
            gGameSession->incineratorExitPhase = PIT_IS_SHUT;
            return IS_OVER;
        }
        return step;
    }
}

// --- Its task

s32 _begin(Task* scene) {
    constexpr s32 CAPTION_DOORS = 23, NOTICE_FRAMES = 60;
    SceneWork* const work = enemyAllocWork<SceneWork>(nullptr, scene);
    if (!work) {
        // Without memory the event is dropped: the caller kills the task on IS_OVER.
        return IS_OVER;
    }
    work->doors[0] = stageDoor(scene, _gDoors[0], 0);
    work->doors[1] = stageDoor(scene, _gDoors[1], 0);
    // The fork between the two ways: with this flag the doors close while she walks about freely,
    // otherwise the conducted scene plays with a puppet.
    if (gGameSession->skipEventIntro) {
        timedCaptionShow(CAPTION_DOORS, 0, NOTICE_FRAMES);
        _hearDoors(scene, true);
        return DOORS_CLOSE;
    }
    // The real glutton has to be out of sight before its puppet appears, or there would be two.
    stageTellGlutton(GLUTTON_HIDES);
    work->glutton = stageGlutton(scene, FACING_SOUTH);
    return PLAYS;
}

bool _isHeld() {
    return gShelterB3GarbageIncineratorDoorEventSuspended || gGameSession->sceneUpdatesPaused ||
           gAttachmentState.menuOpen || gSceneCombatState.actorControl;
}

void _sceneTask(Task* task) {
    // Nothing is counted or moved while held, so the scene later goes on from the same frame.
    if (_isHeld()) {
        return;
    }
    // BEGINS is left out because the work that _hearDoors() reads is made in that step. Afterwards
    // a cull zone other than 0 freezes the scene: the state stays as it is and the doors fall
    // silent.
    if (task->state != BEGINS && gGameSession->enemyCullZone) {
        _hearDoors(task, false); // she burns
        return;
    }
    if (task->state == PLAYS) {
        // _end() kills this task from inside, so neither the task nor its work may be used after
        // the call.
        sceneConduct(task, _workOf(task).phase, _gScene); // it may end here
        return;
    }
    // The steps just return what comes next, and the state is written here alone. IS_OVER is never
    // stored; it ends the task instead.
    const s32 next = task->state == BEGINS ? _begin(task) : _closeAlone(task, task->state);
    if (next == IS_OVER) {
        taskKill(task);
    } else {
        task->state = next;
    }
}

} // namespace

TaskDesc gActor342000IncineratorEventTaskDescs[] = {taskRow(TASK_PRIORITY_PROP, _sceneTask), TASK_ROW_END};
