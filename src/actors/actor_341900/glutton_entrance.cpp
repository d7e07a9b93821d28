// The glutton comes into the incinerator: Kesra walks in, doors slide open, and it pushes through.
#include "actors/actor_341900/incinerator_stage.h"
#include "actors/shelter_scenes.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/scene/heroine.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_fade.h"

#include <algorithm>

using namespace incinerator_stage;

namespace {

// Both of Kesra's clips are made for this many parts.
constexpr s32 PARTS = 19;
CY_CLIP_FLAT("actor_341900_animation_01B5C", _gActor341900Animation01B5C, PARTS);
CY_CLIP_FLAT("actor_444000_animation_2E198", gActor444000Animation2E198, PARTS);
// Entry 0 is empty, which is why HerClip counts from 1.
AnimationSet* const _gPlayerClips[] = {nullptr, &_gActor341900Animation01B5C, &gActor444000Animation2E198};
SceneClips _gHers(_gPlayerClips);
enum HerClip : s32 { SHE_TURNS_ROUND = 1, SHE_BACKS_AWAY };

CY_MODEL_FLAT("actor_444000_model_1DC9C", gActor444000Model1DC9C, 1);
CY_MODEL_FLAT("actor_444000_model_1E14C", gActor444000Model1E14C, 1);
// North door first, then south; _sceneTask() and _placeDoors() rely on this order.
TaskDesc _gDoors[] = {taskRowWithModel(TASK_PRIORITY_PROP, stageDoorTask, &gActor444000Model1DC9C),
                      taskRowWithModel(TASK_PRIORITY_PROP, stageDoorTask, &gActor444000Model1E14C)};

constexpr EvsSceneKey _gSceneKey = {4, 19, 11};

// The tasks that the scene spawns for itself. `phase` belongs to sceneConduct(), which gets it
// with every call.
struct SceneWork {
    ScenePhase phase;
    Task *glutton, *doors[2];
};

// --- Kesra

enum HerCue : s32 { SHE_COMES_IN = 1, SHE_WALKS, SHE_HEARS_IT, SHE_SEES_IT, SHE_AIMS, SHE_FIGHTS };

constexpr ActorTransform _gSheComesIn = {{500, 0, -1000, 0}, {0, FACING_EAST, 0, 0}},
                         _gSheWalksTo = {{3000, 0, -1000, 0}, {0, FACING_EAST, 0, 0}},
                         _gSheHearsIt = {{3200, 0, -2500, 0}, {0, FACING_EAST, 0, 0}},
                         _gSheAims = {{1000, 0, -1900, 0}, {0, FACING_WEST, 0, 0}},
                         _gSheFights = {{4000, 0, -1900, 0}, {0, FACING_WEST, 0, 0}};

// The place is a template argument, so each one gives a plain function that fits a row of _gCues.
// The task isn't used, and _finishSkipped() passes null.
template <const ActorTransform& PLACE> void _isAt(Task*) {
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &PLACE);
}
void _aim() {
    playerActorPlayArmed(PLAYER_ANIMATION_AIM_IDLE, 0);
}

// --- The stage

enum StageCue : s32 { IT_ADVANCES = 1, IT_PUSHES_THROUGH, DOORS_ARE_SHUT, DOORS_OPEN };

SceneWork& _workOf(const Task* scene) {
    return workOf<SceneWork>(scene);
}

// Shared by _showGlutton() and _advance(), so the glutton starts to walk from the very spot where
// it appeared.
constexpr VECTOR3 IN_TUNNEL = {-5000, 0, -2450};
// It stands for frames 0 to 16 and then moves 30 a frame: -4970 at frame 17, -3980 at frame 50.
// The place comes from the frame number and is not added up, and true asks for another frame, so
// it walks until the script gives the stage another cue.
bool _advance(Task* scene, s32 frame) {
    constexpr s32 WAITS_FRAMES = 16, STEP = 30, BLEND_FRAMES = 10;
    Task* const glutton = _workOf(scene).glutton;
    // The clip is started once; the later frames only move the glutton.
    if (frame == 0) {
        stagePlay(glutton, glutton::CLIP_WALKS, BLEND_FRAMES);
    }
    const s32 steps = frame > WAITS_FRAMES ? frame - WAITS_FRAMES : 0;
    stagePlace(glutton, {IN_TUNNEL.vx + steps * STEP, IN_TUNNEL.vy, IN_TUNNEL.vz});
    return true;
}

/// Dust bursts out of its belly.
bool _pushThrough(Task* scene, s32 frame) {
    constexpr s32 BLEND_FRAMES = 10, BURSTS_AFTER = 60, DUST = 0x4402800;
    constexpr SVECTOR PUFFS[] = {
        {0, -100, 4500, 0}, {200, 200, 4500, 0}, {-200, 200, 4500, 0}, {0, 200, 4500, 0}};
    Task* const glutton = _workOf(scene).glutton;
    if (frame == 0) {
        stagePlay(glutton, glutton::CLIP_PUSHES_THROUGH, BLEND_FRAMES);
        // A fixed place, wherever the walk had brought it by then.
        stagePlace(glutton, {-3000, 0, -2450});
    }
    // Without a glutton there is no part to hang the dust on.
    if (frame < BURSTS_AFTER || !glutton) {
        return true;
    }
    for (const SVECTOR& puff : PUFFS) {
        effectSpawn(EFFECT_196, &partOf(glutton, glutton::BELLY), DUST, &puff);
    }
    // False ends the cue, so the four puffs burst out once and not in every frame after the 60th.
    return false;
}

// How far each door reaches when the gate is shut.
constexpr s32 HALF_GATE = 1900;
// The two ends are 3800 apart, twice HALF_GATE, so with a full reach the doors meet in the middle,
// at z -3250. `reach` counts from the end and not from where the door stood last, so each door is
// put back to its end before it slides.
void _placeDoors(const Task* scene, s32 reach) {
    constexpr s16 SOUTHWARD = 1024, NORTHWARD = 3072;
    constexpr VECTOR3 NORTH_END = {-60, 0, -1350}, SOUTH_END = {-60, 0, -5150};
    const auto& [north, south] = _workOf(scene).doors;
    stagePlace(north, NORTH_END);
    stageSlide(north, SOUTHWARD, reach, HALF_GATE);
    stagePlace(south, SOUTH_END);
    stageSlide(south, NORTHWARD, reach, HALF_GATE);
}
void _shutDoors(Task* scene) {
    _placeDoors(scene, HALF_GATE);
    for (Task* const door : _workOf(scene).doors) {
        stageShow(door, true);
    }
}
// The reach shrinks by 20 a frame, from 1880 at frame 0 to 20 at frame 93, and stays there, so an
// edge of each door is left in the gate. It goes on returning true until the script clears the
// stage's cue, which it does just before it removes the doors.
bool _openDoors(Task* scene, s32 frame) {
    constexpr s32 STEP = 20;
    _placeDoors(scene, std::max(HALF_GATE - (frame + 1) * STEP, STEP));
    return true;
}

// The script calls this without a task, so the scene is looked up; when there is none, nothing
// happens. The same holds for the two functions below.
void _showGlutton() {
    if (const Task* const scene = sceneConductor()) {
        stagePlace(_workOf(scene).glutton, IN_TUNNEL);
        stageShow(_workOf(scene).glutton, true);
    }
}
void _removeDoors() {
    if (const Task* const scene = sceneConductor()) {
        // By reference, so that stageEnd() gets the scene's own pointer and not a copy.
        for (Task*& door : _workOf(scene).doors) {
            stageEnd(door);
        }
    }
}
// The full script tells the room's glutton to come in right after this, with no wait between, so
// one takes the place of the other.
void _removeGlutton() {
    if (const Task* const scene = sceneConductor()) {
        stageEnd(_workOf(scene).glutton);
    }
}

// --- The scene

enum Track : s32 { HER, STAGE };
// Kesra and the stage have a track each, so a new cue for one leaves the other's running. Cues
// count from 1, and the script gives 0 to clear a track. The functions with a frame number go on
// over many frames, the others do their work at once.
constexpr SceneCue _gCues[] = {
    {HER, SHE_COMES_IN,
     [](Task* scene) {
         _isAt<_gSheComesIn>(scene);
         scenePlayerStands(0);
     }},
    {HER, SHE_WALKS, [](Task*) { tellHeroine(GAME_ACTOR_MESSAGE_MOVE_TO, &_gSheWalksTo); }},
    {HER, SHE_HEARS_IT,
     [](Task* scene) {
         // She is moved first, then the clip starts at the new place.
         _isAt<_gSheHearsIt>(scene);
         scenePlayerPlays(_gHers, SHE_TURNS_ROUND);
     }},
    {HER, SHE_SEES_IT, [](Task*) { scenePlayerPlays(_gHers, SHE_BACKS_AWAY, 10); }},
    {HER, SHE_AIMS,
     [](Task* scene) {
         _aim();
         _isAt<_gSheAims>(scene);
     }},
    {HER, SHE_FIGHTS, _isAt<_gSheFights>},
    {STAGE, IT_ADVANCES, _advance},
    {STAGE, IT_PUSHES_THROUGH, _pushThrough},
    {STAGE, DOORS_ARE_SHUT, _shutDoors},
    {STAGE, DOORS_OPEN, _openDoors},
};

/// Start leaves all as the scene does.
void _finishSkipped() {
    // The pose and the place are those of SHE_AIMS and SHE_FIGHTS, the last two cues of the full
    // script.
    _aim();
    _isAt<_gSheFights>(nullptr);
}

// clang-format off
EvsCommand _gScript[] = {
    scriptView(17), scriptCaptions(6), scriptFade<screenFadeInTask>(9), scriptCue(HER, SHE_COMES_IN),
    scriptCue(STAGE, DOORS_ARE_SHUT), sceneSelect(&_gSceneKey), sceneLoadSound(), scriptPause(),
    scriptWait(2), scenePlay(), scriptPause(),

    scriptCue(HER, SHE_WALKS), scriptWait(2), scriptPause(), scriptCue(STAGE, DOORS_OPEN), scriptPause(),

    scriptHideWeapons(SCRIPT_PLAYERS), scriptCue(HER, SHE_HEARS_IT), scriptPause(), scriptCue(STAGE, 0),
    scriptRun(_removeDoors), scriptCue(HER, SHE_SEES_IT), scriptPause(),

    scriptRun(scenePlayerHide), scriptRun(_showGlutton), scriptPause(), scriptMusic(10),
    scriptCue(STAGE, IT_ADVANCES), scriptPause(),

    scriptRun(scenePlayerShow), scriptPause(), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptCue(STAGE, IT_PUSHES_THROUGH), scriptCue(HER, SHE_AIMS), scriptPause(),

    scriptRun(sceneEngageBattle), scriptRun(_removeGlutton), scriptCue(HER, SHE_FIGHTS),
    scriptRun(stageTellGlutton, GLUTTON_COMES_IN), sceneFinish(), scriptPause(), scriptPause(),
    scriptCue(STAGE, 0), scriptPause(),

    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2), scriptWait(3), scriptEnd(),
};
// The cues are dropped before the glutton and the doors are removed, because _advance(),
// _pushThrough() and _openDoors() work on those tasks. A skip may come while Kesra is hidden or
// her weapons are put away, so both are restored whether needed or not. As in the full script, the
// room's glutton is told to come in and the battle is engaged.
EvsCommand _gSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(sceneDropCues), scriptRun(stageTellGlutton, GLUTTON_COMES_IN),
    scriptRun(_removeGlutton), scriptRun(_removeDoors), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptRun(scenePlayerShow), scriptRun(_finishSkipped), sceneCancel(), scriptView(17), scriptWait(2),
    scriptView(2), scriptWait(2), scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptMusic(10),
    scriptRun(sceneEngageBattle), scriptWait(1), scriptLetGo(GAME_TASK_SLOT_PLAYER, 2), scriptEnd(),
};
// clang-format on

void _startMusic(Task*) {
    constexpr u16 BATTLE_MUSIC = 4;
    constexpr s32 EVENT = 12;
    gStageCountdownMusicEntry = BATTLE_MUSIC;
    scriptSetSceneEvent(EVENT);
}
// Runs when the scene is over, and kills the task that is conducting it.
void _end(Task* scene) {
    gameFlagSetNibble(GAME_FLAG_DUMPING_HOLE_EXIT_OPEN, 2);
    taskKill(scene);
}
constexpr ConductedScene _gScene = {
    .script = _gScript, .skipScript = _gSkipScript, .cues = _gCues, .begin = _startMusic, .end = _end};

void _sceneTask(Task* task) {
    // The first run builds the cast; from the next one on the scene is conducted.
    if (task->state != 0) {
        // Nothing may use the task after this call, since _end() can have killed it.
        sceneConduct(task, _workOf(task).phase, _gScene); // it may end here
        return;
    }
    SceneWork* const work = enemyAllocWork<SceneWork>(nullptr, task);
    if (!work) {
        return;
    }
    // The room's own glutton is out of sight before the scene's one is made, so that there are
    // never two.
    stageTellGlutton(GLUTTON_HIDES);
    work->glutton = stageGlutton(task, FACING_EAST);
    constexpr s8 BEHIND_ALL = 31;
    work->doors[0] = stageDoor(task, _gDoors[0], BEHIND_ALL);
    work->doors[1] = stageDoor(task, _gDoors[1], BEHIND_ALL);
    gGameSession->flowFlags |= GAME_SESSION_FLOW_SKIP_ENDING_MUSIC | GAME_SESSION_FLOW_KEEP_AREA_MUSIC;
    // Set last, so that sceneConduct() never sees a scene without its glutton and doors set up.
    task->state = 1;
}

} // namespace

TaskDesc gActor341900GluttonEntranceTaskDescs[] = {taskRow(TASK_PRIORITY_PROP, _sceneTask), TASK_ROW_END};
