// The chasers' entrance: they dig at the foot of the tower, and find that they aren't alone.
#include "actors/actor_421600/tower_chasers.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_water_tower/run.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_task.h"

using namespace water_tower;

namespace {

constexpr s32 FIRST = 0, SECOND = 1; // their placements
constexpr s32 CLIP_DIGS = 13, CLIP_LOOKS_ON = 14, CLIP_NOTICES = 15;
constexpr s32 CAPTIONS = 1, VIEW_AFTERWARDS = 4;
constexpr EvsSceneKey _gKey = {2, 16, 11};

// A full turn is 4096, so her yaw of 3072 is half a turn from their 1024: she looks the opposite
// way.
constexpr ActorTransform _gFirstAt = {{-4465, -1, 0, 0}, {0, 1024, 0, 0}},
                         _gSecondAt = {{-4465, -1, 1000, 0}, {0, 1024, 0, 0}},
                         _gHerPlace = {{-700, -1, -4500, 0}, {0, 3072, 0, 0}};

// Both scripts run _beginBattle, and a skip may come after the first has done so; this keeps the
// command from going out twice.
bool _gHasBegun; // the battle, in this scene

// A placement without an actor is passed over. The message carries only the address of the place,
// so hand in something that outlives the call, as the constants above do.
void _show(s32 placement, const ActorTransform& where, s32 clip) {
    if (Task* const chaser = sceneFindPlacedActor(placement)) {
        taskMessageDispatch(chaser, ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
        taskMessageDispatch(chaser, ACTOR_MESSAGE_PLACE, taskMessageWord(&where), 0);
        taskMessageDispatch(chaser, ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(scriptPose(clip)), 0);
    }
}
void _showChasers() {
    _show(FIRST, _gFirstAt, CLIP_DIGS);
    _show(SECOND, _gSecondAt, CLIP_LOOKS_ON);
}

/// The second one looks on until the first is dead, or she comes near.
void _beginBattle() {
    if (!_gHasBegun) {
        _gHasBegun = true;
        sceneCommandActors(waterTowerCommand(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_BATTLE));
    }
}

EvsCommand _gEntranceScript[] = {
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptCaptions(CAPTIONS),
    sceneSelect(&_gKey),
    sceneLoadSound(),
    scriptPause(),
    scriptHide(GAME_TASK_SLOT_PLAYER),
    scriptRun(_showChasers),
    scenePlay(),
    scriptPause(),
    scriptActorPlays(FIRST, scriptClip(CLIP_NOTICES)),
    scriptPause(),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    sceneFinish(),
    scriptRun(_beginBattle),
    scriptView(VIEW_AFTERWARDS),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// It has to leave what the full script leaves: the chasers in place, her shown at _gHerPlace, the
// battle begun and view 4. _showChasers is repeated since a skip may come before the first script
// has run it.
EvsCommand _gEntranceSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    sceneCancel(),
    scriptRun(_showChasers),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    scriptRun(_beginBattle),
    scriptViewAnew(VIEW_AFTERWARDS),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};
constexpr ConductedScene _gEntrance = {
    .script = _gEntranceScript, .skipScript = _gEntranceSkipScript, .cues = {}, .begin = [](Task*) {
        constexpr s32 BLEND_FRAMES = 10;
        scenePlayerStands(BLEND_FRAMES);
    }};

ScenePhase _gPhase;
// A battle already going on holds back only the start. Once the phase has left SCENE_WAITS the
// scene is conducted regardless, since its own script begins a battle before it ends.
void _entranceTask(Task* task) {
    if (_gPhase != SCENE_WAITS || !sceneIsBattleActive()) {
        sceneConduct(task, _gPhase, _gEntrance);
    }
}
TaskDesc _gEntranceTaskDesc = taskRow(TASK_PRIORITY_PROP, _entranceTask);

} // namespace

// Phase and flag may still hold an earlier visit's values, so they are reset before the task is
// spawned.
void water_tower::playEntrance() {
    _gPhase = SCENE_WAITS;
    _gHasBegun = false;
    roomChildSpawn(_gEntranceTaskDesc, 0, 0);
}

// Also true if no entrance was played: with no chaser there, act() enters STEP_ENTRANCE without a
// task, and updateRun passes on at its next turn.
bool water_tower::isEntranceOver() {
    return !roomChild(_entranceTask);
}
