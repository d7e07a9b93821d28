// The breezeway's ambush: the wall gives way, and a chaser stands between her and the gate. The one that is
// seen coming isn't the one that fights.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_breezeway/breezeway.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_task.h"

using namespace breezeway;

namespace {

constexpr s32 SEEN_COMING = 0, FIGHTER = 1; // their placements
constexpr s32 CAPTIONS = 6, VIEW_AT_GATE = 4;
constexpr s32 CLIP_STARTS_BACK = 9, BLEND_FRAMES = 10, WEAPON_READY = 2;

// The order matters: a command's value, 0 to 2, is the last number that _command hands to
// gScriptCommand.
enum ChaserCommand : u16 { CHASERS_HIDE, CHASER_LANDS, FIGHTER_TAKES_OVER };
// Gives a reference to a lasting object, since the scripts store its address and read it long
// after they were set up.
template <ChaserCommand COMMAND> constexpr const ActorCommand& _command() {
    return gScriptCommand<2, 22, COMMAND>;
}

constexpr ActorTransform _gChaserLands = {{17000, 0, 3000, 0}, {0, 2560, 0, 0}};
// One spot, two directions: she is put there at yaw 1024 and turns to 512. The chaser lands at
// 2560, which is 512 + 2048, half a turn from hers, so the two end up facing each other.
constexpr ActorTransform _gSheTurns[] = {{{16500, 0, 1500, 0}, {0, 1024, 0, 0}},
                                         {{16500, 0, 1500, 0}, {0, 512, 0, 0}}};

// Both chasers are put at _gChaserLands, so FIGHTER takes the place of SEEN_COMING on the same
// spot. The battle is engaged before she is let go, so she can't walk off while no fight is on.
EvsCommand _gAmbushScript[] = {
    scriptCaptions(CAPTIONS),
    sceneTellActors(&_command<CHASER_LANDS>()),
    scriptActorAt(SEEN_COMING, &_gChaserLands),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gSheTurns[0]),
    scriptTurnTo(GAME_TASK_SLOT_PLAYER, &_gSheTurns[1]),
    scriptView(VIEW_AT_GATE),
    scriptWait(3),
    scriptPause(),
    scriptPause(),
    scriptPlayerPlays(&gScriptRequest<CLIP_STARTS_BACK, BLEND_FRAMES>),
    scriptPause(),
    sceneTellActors(&_command<FIGHTER_TAKES_OVER>()),
    scriptActorAt(FIGHTER, &_gChaserLands),
    scriptRun(sceneEngageBattle),
    scriptWait(3),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, WEAPON_READY),
    scriptEnd(),
};
// Brings about the same end without the landing: behind black, she gets her final direction and
// FIGHTER its spot. Whoever changes how the long script ends has to change this one too, or
// skipping leads to another fight.
EvsCommand _gAmbushSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gSheTurns[1]),
    scriptPlayerPlays(&gScriptRequest<CLIP_STARTS_BACK, BLEND_FRAMES>),
    sceneTellActors(&_command<FIGHTER_TAKES_OVER>()),
    scriptActorAt(FIGHTER, &_gChaserLands),
    scriptViewAnew(VIEW_AT_GATE),
    scriptWait(3),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, WEAPON_READY),
    scriptWait(3),
    scriptEnd(),
};
constexpr ConductedScene _gAmbush = {.script = _gAmbushScript,
                                     .skipScript = _gAmbushSkipScript,
                                     .cues = {},
                                     .begin = [](Task*) { scenePlayerStands(BLEND_FRAMES); }};

ScenePhase _gPhase;
void _ambushTask(Task* task) {
    sceneConduct(task, _gPhase, _gAmbush);
}
TaskDesc _gAmbushTaskDesc = taskRow(TASK_PRIORITY_PROP, _ambushTask);

} // namespace

void breezeway::hideChasers() {
    sceneCommandActors(_command<CHASERS_HIDE>());
}

void breezeway::startAmbush() {
    // Set before the spawn, because the task hands _gPhase to sceneConduct from its first run, and
    // the variable still holds whatever an earlier ambush left in it.
    _gPhase = SCENE_WAITS;
    roomChildSpawn(_gAmbushTaskDesc, 0, 0);
}
